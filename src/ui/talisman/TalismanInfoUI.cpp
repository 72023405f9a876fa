/*
 * Shows one talisman by its id and lets the player raise its level with dust. A press copies the
 * record, sends the request and, on the reply, compares that copy with the record now in
 * TalismanDB; the bar then runs from the old state, and show() draws the new one at its end. The
 * record is looked up on each use because it may have changed or gone, so the methods check for
 * null. While the upgrade button is busy, the redraw for changed talismans is held back, since it
 * would show the result before the bar has moved.
 */
#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/TalismanStrengthenConfig.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/common/Actor.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Reveal.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployDB.h"
#include "ui/forum/ForumCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanPage.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Numbers.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr int kDust = BaseTalismanConfigTable::LevelUpItemId;

/// How far a talisman has come on its level.
struct LevelProgress {
  explicit LevelProgress(const TalismanData& talisman) {
    const auto startOf = [&](int level) {
      return TalismanStrengthenConfig.pre_streng_cost(talisman.quality, talisman.is_master, level);
    };
    // Both exp and the cost table count from the very beginning, so the start of the level is
    // subtracted. If the level starts at 1000, the next at 1500 and exp is 1250, done is 250, span
    // is 500 and percent() gives 50.
    done = talisman.exp - startOf(talisman.level);
    // At least 1, so that percent() does not divide by zero when the table gives two levels the
    // same start.
    span = std::max<std::int64_t>(startOf(talisman.level + 1) - startOf(talisman.level), 1);
  }
  double percent() const {
    // Capped, because exp may lie beyond the start of the next level.
    return std::min(100.0, static_cast<double>(done) / static_cast<double>(span) * 100);
  }

  std::int64_t done;
  std::int64_t span;
};

/// The page on which a talisman is strengthened, locked, shown to others and commented.
class TalismanInfoUI : public TalismanPage {
 public:
  explicit TalismanInfoUI(std::int64_t id);
  void changeTalisman(std::int64_t id) override;
  void redraw(const Value& trigger) override;

 private:
  const TalismanData* getTalisman() const { return Game->talismanDB->getTailsmanDataById(id_); }
  void show();
  void showProgress(const TalismanData& talisman);
  void showStrength();
  void strengthen();
  void onStrengthened(const TalismanData& before, const Value& reply);
  void fillBar(const TalismanData& before, bool isNextLevel);
  void playSuccess();
  void share(int channel);

  std::int64_t id_;

  std::shared_ptr<Widget> panScene_;
  std::shared_ptr<Widget> panDetail_;
  std::shared_ptr<Widget> panBar_;
  std::shared_ptr<Widget> panShare_;
  std::shared_ptr<Widget> btnUpgrade_;
};

TalismanInfoUI::TalismanInfoUI(std::int64_t id) : TalismanPage("TalismanInfoUI"), id_(id) {
  loadFullCsb("ui/talisman/talismanInfoUI.csb");
  // The handlers look the talisman up when pressed, not when built, because changeTalisman can
  // give the page another id in between.
  const auto showAttrs = [this] {
    if (const TalismanData* talisman = getTalisman()) Game->talismanCom->openTalismanAttrUI(*talisman);
  };
  const auto openComments = [this] {
    if (const TalismanData* talisman = getTalisman())
      Game->forumCom->openForumView({ForumCom::TALISMAN, talisman->tid});
  };
  // Bound to the share button and to the panel itself, so a tap on the open panel closes it again.
  const auto toggleShare = [this] { panShare_->setVisible(!panShare_->isVisible()); };
  bindWidgetList(
      *root_, {
                  {"panMain/panScene", panScene_},
                  {"panMain/panScene/panButton/btnLock",
                   {this, [this] { Game->talismanCom->reqUnlockTalisman({id_}); }}},
                  {"panMain/panScene/panButton/btnUnlock",
                   {this, [this] { Game->talismanCom->reqLockTalisman({id_}); }}},
                  {"panMain/panScene/panButton/btnShare", {this, toggleShare}},
                  {"panMain/panScene/panButton/btnComment", {this, openComments}},
                  {"panMain/panDetail", panDetail_},
                  {"panMain/panDetail/panBar", panBar_},
                  {"panMain/panDetail/btnTips", {this, showAttrs}},
                  {"panMain/btnUpgrade", btnUpgrade_, {this, [this] { strengthen(); }}, {.longPress = true}},
                  {"panMain/panShare", panShare_, {this, toggleShare}},
                  {"panMain/panShare/plate/btnWorld", {this, [this] { share(E_CHAT_CHANNEL::CN_WORLD); }}},
                  {"panMain/panShare/plate/btnLeague", {this, [this] { share(E_CHAT_CHANNEL::CN_LEAGUE); }}},
              });
  floatInPlace(get<Widget>(*panScene_, "panTalisman"));
  initTinyIconAndTips(get<engine::ImageView>(*panDetail_, "imgItemIcon"), {E_ROLE_ATTR_TYPE::TOOL, kDust});
  // The lineup is among the triggers because the armed mark depends on it. A change of items
  // touches no more than the dust count, the button and its mark.
  redrawOn({{{Cmd::talisman_list, Cmd::update_talismans, Cmd::lineup}, [this] { show(); }},
            {{Cmd::update_tool}, [this] { showStrength(); }}});
}

void TalismanInfoUI::changeTalisman(std::int64_t id) {
  id_ = id;
  // A bar still running for the previous talisman would go on writing its numbers over the new
  // one, so it is stopped before the new one is drawn.
  get<Widget>(*panBar_, "pan/loadingBar").stopAllActions();
  show();
}

/// The answer to strengthening shows in its own way what has changed before it.
void TalismanInfoUI::redraw(const Value& trigger) {
  // Just update_talismans is held back; the other commands redraw even while the button is busy.
  if (trigger != Cmd::update_talismans || !TapRequest::isBusy(*btnUpgrade_)) UIer::redraw(trigger);
}

// --- what shows ---

void TalismanInfoUI::show() {
  const TalismanData* talisman = getTalisman();
  if (!talisman) return;
  showTalisman(*panScene_, *talisman);
  get<Widget>(*panScene_, "imgArmed")
      .setVisible(Game->deployDB->checkTalismanIsInDeploy(id_, E_DEPLOY_TYPE::ATTENDANT));
  // Each button shows the present state and asks for the opposite: btnLock is visible on a locked
  // talisman and requests unlocking. One of the two is visible at a time.
  get<Widget>(*panScene_, "panButton/btnLock").setVisible(talisman->is_lock);
  get<Widget>(*panScene_, "panButton/btnUnlock").setVisible(!talisman->is_lock);
  showSkill(get<Widget>(*root_, "panMain/panSkill"), talisman->skill);
  showProgress(*talisman);
  showStrength();
}

void TalismanInfoUI::showProgress(const TalismanData& talisman) {
  const LevelProgress progress(talisman);
  // At the highest level there is no next one to measure against, so the bar shows 1 of 1, which
  // is full, with words in place of numbers. A talisman held at its own max_level below that still
  // shows its real progress.
  const bool isFull = talisman.level >= BaseTalismanConfig.MaxStrengLv;
  write(*panDetail_,
        {{"labLevel", stringCfgCom.contentfmt("talisman_tips_11", talisman.level, talisman.max_level)}});
  Game->componentRender->renderLoadingBar(
      *panBar_, {.nCurNum = isFull ? 1 : progress.done,
                 .nMaxNum = isFull ? 1 : progress.span,
                 .sDes = isFull ? stringCfgCom.content("rcg_lv_full")
                                : engine::formatText("%s/%s", progress.done, progress.span)});
}

void TalismanInfoUI::showStrength() {
  const TalismanData* talisman = getTalisman();
  if (!talisman) return;
  write(*panDetail_, {{"labItemCnt", common_util::unitConvert(Game->toolDB->getToolNum(kDust))}});
  // Hidden at the highest level of all, but not at the talisman's own max_level, where a press
  // tells the player that a star is needed.
  btnUpgrade_->setVisible(talisman->level < BaseTalismanConfig.MaxStrengLv);
  get<Widget>(*btnUpgrade_, "imgRed").setVisible(TalismanDB::checkUpgradeRed(*talisman));
}

// --- strengthening ---

void TalismanInfoUI::strengthen() {
  const TalismanData* talisman = getTalisman();
  if (!talisman) return;
  const bool isFull = talisman->level >= BaseTalismanConfig.MaxStrengLv;
  // Two limits apply. With a max_level of 40 and a MaxStrengLv of 100, level 40 asks for a star,
  // while level 100 is reported as full.
  if (isFull || talisman->level >= talisman->max_level) {
    // The button is bound with longPress, so the press is ended explicitly wherever strengthening
    // cannot go on.
    endPress(*btnUpgrade_);
    return Game->tipMsg(stringCfgCom.content(isFull ? "rcg_lv_full" : "talisman_needs_star"));
  }
  // One piece of dust is enough to send the request. With none, the window that tells where to get
  // it opens instead.
  if (Game->toolDB->getToolNum(kDust) == 0) {
    endPress(*btnUpgrade_);
    Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, kDust, 0});
    return;
  }
  // Copied by value, because the record in TalismanDB may already hold the new level when the
  // reply comes.
  const auto onReply = [this, before = *talisman](const Value& reply) { onStrengthened(before, reply); };
  Game->talismanCom->reqToTalismanStreng(id_, {this, onReply});
}

void TalismanInfoUI::onStrengthened(const TalismanData& before, const Value& reply) {
  const TalismanData* now = getTalisman();
  if (isRefused(reply)) {
    endPress(*btnUpgrade_);
    // The redraw may have been held back while the button was busy, so the page is drawn here.
    return show();
  }
  // The player may have chosen another talisman while the request was under way. The page already
  // shows that one, so nothing is played for the old one.
  if (!now || now->id != before.id) return;
  TalismanCom::showAttrTips(before, *now);
  if (now->level > before.level) playSuccess();
  fillBar(before, now->level > before.level);
}

/// The old level shows until the bar has filled.
void TalismanInfoUI::fillBar(const TalismanData& before, bool isNextLevel) {
  const LevelProgress old(before);
  showProgress(before);
  // On a rise in level the bar runs to its end, not to the share of the new level. From 60 percent
  // it goes to 100, and show() then sets it to where the new level stands. Without a rise it stops
  // at the new share. The caller has checked that the talisman exists.
  const double target = isNextLevel ? 100 : LevelProgress(*getTalisman()).percent();
  auto& words = get<engine::Text>(*panBar_, "pan/labDes");
  const auto count = [&words, old, target](double percent) {
    // The last words are left to show(), which writes the true numbers after the run.
    if (percent >= target) return;
    // Turns the bar's percentage back into points of the old level, rounded up: with a span of
    // 500, 45.1 percent is 225.5 and shows as 226/500.
    const auto done = static_cast<std::int64_t>(std::ceil(percent * static_cast<double>(old.span) / 100));
    words.setString(engine::formatText("%s/%s", done, old.span));
  };
  ActionEx::runLoadingBar(get<engine::LoadingBar>(*panBar_, "pan/loadingBar"),
                          {.ori_precent = old.percent(),
                           .target_percent = target,
                           .action_time = 0.5,
                           .delay_reset_time = 0.1,
                           .callBack = {this, count},
                           .endFunc = {this, [this] { show(); }}});
}

void TalismanInfoUI::playSuccess() {
  common_util::playSoundByConfig("talisman_success");
  auto& place = get<Widget>(*root_, "panMain/panUpgradeSucc");
  // Effects of quick successive rises would pile up here, so the previous one is removed first.
  place.removeAllChildren();
  const auto effect = std::make_shared<Actor>("uieffect/talisman6/skeleton",
                                              Actor::Params{.ani = "animation", .isLoop = false});
  effect->hideFirstFrame();
  effect->setPosition({place.getContentWidth() / 2, 0});
  place.addChild(effect);
}

// --- sharing ---

void TalismanInfoUI::share(int channel) {
  // The league channel needs a league. Without one the panel stays open, so that the world channel
  // can still be picked.
  if (channel == E_CHAT_CHANNEL::CN_LEAGUE && !Game->playerDB->isInLeague()) {
    return Game->tipMsg(stringCfgCom.content("league_shop_tips"));
  }
  panShare_->setVisible(false);
  Game->talismanCom->reqToShareTalisman(id_, channel);
}

}  // namespace

// The page lives inside the detail window, so its entry opens that window, with the info page as
// the default.
static const ScreenEntry talismanInfoUIEntry("ui.talisman.TalismanInfoUI", "TalismanInfoUI",
                                             [] { Game->talismanCom->openTalismanDetailUI(); });

TalismanPage::TalismanPage(const char* className) : UIer(className, Game->talismanCom) {}

// Returned as the base type, so the detail window can hold either page without knowing the class,
// which is local to this file.
std::shared_ptr<TalismanPage> TalismanPage::makeInfo(std::int64_t id) {
  return std::make_shared<TalismanInfoUI>(id);
}
