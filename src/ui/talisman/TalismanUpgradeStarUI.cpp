/*
 * Shows what the next star would bring to a talisman, collects the talismans that must be given up
 * for it and sends the request. Its state is the talisman's record and a list of needs, each with
 * the ids chosen for it. A tap on a need opens the selection screen, whose answer comes back
 * through take and redraws the needs. A full redraw reads the player's data again, and choices
 * that can no longer be used are dropped both when the needs are drawn and just before the
 * request.
 */
#include <algorithm>
#include <set>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/ItemConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Reveal.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanLines.h"
#include "ui/talisman/TalismanPage.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

using Ids = std::set<std::int64_t>;

/// What a star takes, and those that the player has chosen for it.
struct Need {
  TalismanMaterial material;
  // Ids and not records, so that each check looks up the present state of the talisman.
  Ids chosen = {};

  // Exactly the count, not at least: two of two is met, one of two isn't.
  bool isMet() const { return chosen.size() == material.count; }
  std::string getName(const std::string& talisman) const {
    // A tid of 0 accepts any kind, so the name is made of star and position. Otherwise it is made
    // of the star and the name passed in, which here is that of the page's own talisman.
    return material.tid == 0 ? stringCfgCom.contentfmt("talisman_tips_22", material.star,
                                                       TalismanDB::getPosName(material.pos))
                             : stringCfgCom.contentfmt("talisman_tips_22_1", material.star, talisman);
  }
};

/// The page on which a talisman gets another star.
class TalismanUpgradeStarUI : public TalismanPage {
 public:
  explicit TalismanUpgradeStarUI(std::int64_t id);
  void changeTalisman(std::int64_t id) override;

 private:
  void show();
  void showNeeds();
  void showNeed(Widget& cell, std::size_t index);
  void dropUnusable();
  /// Those that the player has chosen for everything else, and the talisman itself.
  Ids getTaken(std::size_t index) const;
  void chooseFor(std::size_t index);
  void take(std::size_t index, const Ids& chosen);
  void upgrade();

  // Holds only the id until the first successful show, which copies the whole record from the
  // database.
  TalismanData talisman_;
  // Empty means that the materials must be listed again, which showNeeds does. Clearing it is
  // therefore the way to forget all choices.
  std::vector<Need> needs_;

  std::shared_ptr<engine::ListView> panMaterial_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<Widget> panUpgrade_;
};

TalismanUpgradeStarUI::TalismanUpgradeStarUI(std::int64_t id) : TalismanPage("TalismanUpgradeStarUI") {
  loadFullCsb("ui/talisman/talismanUpgradeStarUI.csb");
  const auto showHelp = [] { common_util::openComContentUI(stringCfgCom.content("talisman_tips_5")); };
  bindWidgetList(*root_, {
                             {"btnTips", {this, showHelp}},
                             {"panMaterial", panMaterial_},
                             {"panItem", panItem_},
                             {"panUpgrade", panUpgrade_},
                             {"panUpgrade/btnUpgrade", {this, [this] { upgrade(); }}},
                         });
  // Done once here and not in show, which runs again with every update.
  for (const char* star : {"panCurr", "panNext"})
    floatInPlace(get<Widget>(*root_, std::string(star) + "/panTalisman"));
  // Has to be set before the redraw is registered, since show finds the talisman by this id.
  talisman_.id = id;
  redrawOn({{{Cmd::update_tool, Cmd::talisman_list, Cmd::update_talismans}, [this] { show(); }}});
}

void TalismanUpgradeStarUI::changeTalisman(std::int64_t id) {
  talisman_.id = id;
  // The materials and choices belong to the talisman shown before. The comparison of stars in show
  // wouldn't notice the change when both have the same star.
  needs_.clear();
  show();
}

// --- what shows ---

void TalismanUpgradeStarUI::show() {
  const TalismanData* now = Game->talismanDB->getTailsmanDataById(talisman_.id);
  // If the talisman is no longer there, the page keeps showing what it had.
  if (!now) return;
  if (now->star != talisman_.star) needs_.clear();  // the answer that would have closed the page was lost
  // Only after the comparison above, which needs the star that was shown last.
  talisman_ = *now;
  // At the highest star this stays the present one, so both panels show the same state and the
  // text says that the star is full.
  const int nextStar = std::min(talisman_.star + 1, BaseTalismanConfigTable::MaxStartLv);
  const TalismanData next = TalismanDB::parseTalismanData(talisman_.tid, talisman_.level, nextStar);
  showTalisman(*root_, talisman_);
  const auto showStar = [this](const char* panel, const TalismanData& shown) {
    auto& figure = get<Widget>(*root_, panel);
    showTalisman(figure, shown);
    showSkill(get<Widget>(figure, "panSkill"), shown.skill);
  };
  showStar("panCurr", talisman_);
  showStar("panNext", next);
  write(*root_,
        {{"panLimit/txtCurrLimitLv", stringCfgCom.contentfmt("talisman_tips_19", talisman_.max_level)},
         {"panLimit/txtNextLimitLv", stringCfgCom.contentfmt("talisman_tips_19", next.max_level)},
         {"panLvTips/txtCurrLv",
          nextStar == talisman_.star
              ? stringCfgCom.content("talisman_star_full")
              : stringCfgCom.contentfmt("talisman_star_level", talisman_.level, talisman_.max_level)}});
  // The upgrade panel and the level tips exclude each other, so exactly one of them is visible.
  const bool canUpgrade = TalismanDB::checkIsCanUpgradeStar(talisman_);
  panUpgrade_->setVisible(canUpgrade);
  get<Widget>(*root_, "panLvTips").setVisible(!canUpgrade);
  showTalismanLines(*root_, talismanLines(talisman_));
  showNeeds();
}

// --- what it takes ---

void TalismanUpgradeStarUI::showNeeds() {
  const Triple cost = TalismanDB::getUpstarCost(talisman_);
  const std::int64_t held = Game->toolDB->getToolNum(cost.id);
  auto& price = get<Text>(*panUpgrade_, "panCost/labCost");
  price.setString(engine::formatText("%s/%s", held, cost.amount));
  // The amount is compared as a double, so the held number is converted; upgrade makes the same
  // comparison before it sends anything.
  setTextColor(price, colorOfEnough(static_cast<double>(held) >= cost.amount));
  initTinyIconAndTips(get<engine::ImageView>(*panUpgrade_, "panCost/imgCost"), cost);

  // Filled only when empty, so the choices survive a redraw that some unrelated change of items
  // has caused.
  if (needs_.empty()) {
    for (const TalismanMaterial& material : TalismanDB::getMaterialList(talisman_)) {
      needs_.push_back({.material = material});
    }
  }
  // Before the cells are drawn, so that the counters and the red dots don't count talismans that
  // have gone.
  dropUnusable();
  // The cells are made anew each time, which keeps the index bound in each of them in step with
  // needs_.
  removeAllItemsAndResize(*panMaterial_);
  for (std::size_t i = 0; i < needs_.size(); ++i) {
    const auto cell = cloneAndBind(*panItem_);
    showNeed(*cell, i);
    appendItemAndResize(*panMaterial_, cell);
  }
}

void TalismanUpgradeStarUI::showNeed(Widget& cell, std::size_t index) {
  const Need& need = needs_[index];
  const TalismanMaterial& material = need.material;
  auto& shown = get<Widget>(cell, "panImg");
  // Captures the index and not the need, because needs_ can be cleared and filled again while the
  // page lives.
  bindClickFunc(shown, {this, [this, index] { chooseFor(index); }});
  auto& icon = get<engine::ImageView>(shown, "imgIcon");
  icon.loadTexture(material.tid == 0 ? "gameres/talisman/rand_item.png"
                                     : ItemConfig.icon(BaseTalismanConfig.item_id(material.tid)));
  icon.setGray(!need.isMet());
  auto& plus = get<Widget>(shown, "imgAdd");
  plus.setVisible(!need.isMet());
  // The plus sign pulses only while something is still missing; once the need is met it is hidden.
  if (!need.isMet()) {
    ActionEx::FadeInAndFadeOut2(
        plus, {.time = 1, .delay_time_1 = 0, .delay_time_2 = 0, .fromOpacity = 0.3F, .toOpacity = 1});
  }
  write(shown, {{"txtName", need.getName(talisman_.name)},
                {"panNum/labCost", std::to_string(need.chosen.size())},
                {"panNum/labNeedNum", engine::formatText("/%d", material.count)}});
  setTextColor(get<Text>(shown, "panNum/labCost"), colorOfEnough(need.isMet()));

  const Ids taken = getTaken(index);
  // Counts what could fill this need. Talismans chosen for other needs and the page's own are left
  // out, but those already chosen for this one still count.
  const auto left = std::ranges::count_if(Game->talismanDB->getTailsmanList(), [&](const TalismanData& one) {
    return TalismanDB::checkCanUseAsMaterial(one, material) && !taken.contains(one.id);
  });
  // The count is compared with the whole need, not with the rest. If two are needed and one is
  // chosen, one further candidate makes two and the dot shows; without it there is only one and
  // the dot stays off.
  const bool isReady = !need.isMet() && static_cast<std::size_t>(left) >= material.count;
  get<Widget>(shown, "imgRed").setVisible(isReady);
}

/// Some may have been locked, sent out or used up since.
void TalismanUpgradeStarUI::dropUnusable() {
  for (Need& need : needs_) {
    std::erase_if(need.chosen, [&](std::int64_t id) {
      const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id);
      // The same check decides which talismans count as candidates in showNeed, so a choice is
      // kept by the rule that would offer it.
      return !talisman || !TalismanDB::checkCanUseAsMaterial(*talisman, need.material);
    });
  }
}

Ids TalismanUpgradeStarUI::getTaken(std::size_t index) const {
  // For talisman 3 with {5} chosen for need 0 and {7, 8} for need 1, index 0 gives {3, 7, 8}: the
  // need's own choice is left out so that it can be changed.
  Ids taken{talisman_.id};
  for (std::size_t i = 0; i < needs_.size(); ++i) {
    if (i != index) taken.insert(needs_[i].chosen.begin(), needs_[i].chosen.end());
  }
  return taken;
}

void TalismanUpgradeStarUI::chooseFor(std::size_t index) {
  const Need& need = needs_[index];
  // What is taken elsewhere goes in as ignored, so one talisman can't serve two needs. The present
  // choice goes in as selected and can be kept or altered.
  Game->talismanCom->openTalismanSelectUI({.material = need.material,
                                           .ignored = getTaken(index),
                                           .selected = need.chosen,
                                           .desc = need.getName(talisman_.name)},
                                          {this, [this, index](const Ids& chosen) { take(index, chosen); }});
}

/// Precious ones aren't given away by mistake.
void TalismanUpgradeStarUI::take(std::size_t index, const Ids& chosen) {
  // The ids are captured by value, because the dialog may answer long after this call and its
  // argument are gone.
  const auto accept = [this, index, chosen] {
    // The needs may have been listed anew while the selection or the dialog was open, so the index
    // is checked before use.
    if (index < needs_.size()) needs_[index].chosen = chosen;
    // Only the choices have changed, so the needs are redrawn without the rest of the page. This
    // also drops ids that have become unusable in the meantime.
    showNeeds();
  };
  const bool isPrecious = std::ranges::any_of(chosen, [](std::int64_t id) {
    const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id);
    // An id that is no longer found doesn't count as precious.
    return talisman && talisman->isPrecious();
  });
  if (!isPrecious) return accept();
  const auto refuse = [] { Game->tipMsg(stringCfgCom.content("talisman_tips_30")); };
  // The first callback keeps the former choice and only shows a tip; the second stores the new
  // one.
  Game->tinyCom->showModalDialog({.content = stringCfgCom.content("talisman_tips_29"),
                                  .callback1 = {this, refuse},
                                  .callback2 = {this, accept}});
}

void TalismanUpgradeStarUI::upgrade() {
  // The conditions are tested in the order level, price, talismans, and the first that fails ends
  // the attempt with its own answer.
  if (!TalismanDB::checkIsCanUpgradeStar(talisman_)) {
    return Game->tipMsg(stringCfgCom.contentfmt("talisman_tips_16", talisman_.max_level));
  }
  const Triple cost = TalismanDB::getUpstarCost(talisman_);
  if (static_cast<double>(Game->toolDB->getToolNum(cost.id)) < cost.amount) {
    Game->toolCom->openGainWayUI({cost.type, cost.id, 0});
    return;
  }
  // Something may have changed since the last drawing. Dropping it first makes the need unmet, so
  // the ids in question aren't sent.
  dropUnusable();
  // Also true for an empty list, so a star that takes no talismans passes.
  if (!std::ranges::all_of(needs_, &Need::isMet)) {
    return Game->tipMsg(stringCfgCom.content("talisman_tips_24"));
  }
  TalismanCom::Ids same;
  TalismanCom::Ids others;
  for (const Need& need : needs_) {
    // The request takes two lists: needs bound to a tid go into same, needs open to any kind into
    // others.
    TalismanCom::Ids& used = need.material.tid == 0 ? others : same;
    used.insert(used.end(), need.chosen.begin(), need.chosen.end());
  }
  // The page has gone when the answer comes.
  const auto tell = [before = talisman_](const engine::Value&) {
    // The talisman was copied before the request, so the old side of the comparison can't shift
    // with an update. The new side is computed as one star more at the same level and not read
    // from the answer.
    TalismanCom::showAttrTips(before,
                              TalismanDB::parseTalismanData(before.tid, before.level, before.star + 1));
  };
  // The callback is tied to talismanCom and captures nothing of the page.
  Game->talismanCom->reqToTalismanUpStar(talisman_.id, same, others, {Game->talismanCom, tell});
}

}  // namespace

static const ScreenEntry talismanUpgradeStarUIEntry(
    "ui.talisman.TalismanUpgradeStarUI", "TalismanUpgradeStarUI", [] {
      const TalismanData* talisman = Game->talismanDB->getFirstOpendTalisman();
      if (talisman) Game->talismanCom->openTalismanUpgradeStarUI(talisman->id);
    });

// The class is local to its file, so callers get it only through the TalismanPage interface.
std::shared_ptr<TalismanPage> TalismanPage::makeStar(std::int64_t id) {
  return std::make_shared<TalismanUpgradeStarUI>(id);
}
