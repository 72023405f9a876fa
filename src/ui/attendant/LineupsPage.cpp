/*
 * Lets the player browse recommended lineups by type and shows the companions and talismans of the
 * chosen one. Two rows of radio buttons steer it: the first sets type_, the second sets lineup_,
 * and both carry their ids as widget tags. Control runs down from chooseType() through show(),
 * which rebuilds the titles, to showLineup(), which fills the lists. Data commands and the closing
 * of the detail view enter at show(), so the current choice survives a redraw.
 */
#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/TalismanData.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The lineups that the game recommends, and whom and what the player still needs for them.
class LineupsPage : public UIer {
 public:
  LineupsPage();

 private:
  void chooseType(int type);
  void show();
  void showLineup();
  static void showTalismanCard(Widget& cell, int tid);
  static void open(const TalismanData& talisman);

  int type_ = 1;
  int lineup_ = 1;
  // Both are set in the constructor and used by show(), so they must be in place before the first
  // redraw.
  RadioDecorator* types_ = nullptr;
  RadioDecorator* titles_ = nullptr;
  std::shared_ptr<engine::CheckBox> btnCombiItem_;
  std::shared_ptr<engine::ScrollView> lvRecommend_;
  std::shared_ptr<Widget> itemAttendant_;
  std::shared_ptr<engine::ScrollView> panTalismasItem_;
  std::shared_ptr<Widget> itemTalisman_;
};

LineupsPage::LineupsPage() : UIer("LineupsPage", Game->attendantCom) {
  loadFullCsb("ui/attendant/lineupsPage.csb");
  const auto showTips = [] { common_util::openComContentUI(stringCfgCom.content("recommend_tips_2")); };
  bindWidgetList(*root_, {
                             {"btnRecommendTips", {this, showTips}},
                             {"btnCombiItem", btnCombiItem_},
                             {"lvRecommend", lvRecommend_},
                             {"ItemAttendant", itemAttendant_},
                             {"panTalismasItem", panTalismasItem_},
                             {"ItemTalisman", itemTalisman_},
                         });
  const auto onTitle = [this](engine::CheckBox& title, bool) {
    // The tag was set to the lineup's id when show() filled the title.
    lineup_ = title.getTag();
    showLineup();
  };
  types_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panRecommendType"),
      {.callback = {this, [this](engine::CheckBox& type, bool) { chooseType(type.getTag()); }}});
  titles_ = &RadioDecorator::decorate(get<Widget>(*root_, "lvRcmdTitle"), {.callback = {this, onTitle}});
  types_->setRadioSelected(type_, false);
  redrawOn({{{Cmd::companion_list, Cmd::tavern, Cmd::update_tool, Cmd::talisman_list, Cmd::new_talismans,
              Cmd::update_talismans, GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE},
             [this] { show(); }}});
}

void LineupsPage::chooseType(int type) {
  type_ = type;
  const auto lineups = AttendantDB::getRecommendListByType(type);
  // Ids of the old type don't belong to the new one, so the choice moves to the first lineup. A
  // type without lineups keeps the old id.
  if (!lineups.empty()) lineup_ = lineups.front().id;
  show();
}

void LineupsPage::show() {
  const auto fill = [](engine::CheckBox& title, const RecommendedLineup& lineup, std::size_t) {
    setTitleString(title, lineup.name);
    title.setTag(lineup.id);
    get<Widget>(title, "imgRecommend").setVisible(lineup.is_recommend);
  };
  // The titles are made from btnCombiItem_ and depend on the type, so they must be rebuilt before
  // lineup_ can be selected among them.
  titles_->updateRadioItems(AttendantDB::getRecommendListByType(type_), {this, fill}, *btnCombiItem_);
  titles_->setRadioSelected(lineup_, false);
  // Called directly, so the lists are refreshed even when the same lineup stays selected.
  showLineup();
}

void LineupsPage::showLineup() {
  AttendantDB& companions = *Game->attendantDB;
  // A redraw may also happen while the page is hidden behind its parent; the red mark then stays,
  // since the player has not seen the lineup.
  const bool isSeen = getParent() && getParent()->isVisible();
  if (isSeen && companions.checkRecommendIdShowRed(lineup_)) companions.clearRecommendIdRed(lineup_);

  const RecommendedLineup lineup = AttendantDB::parseRecommendData(lineup_);
  const auto showMember = [](Widget& cell, int tid) {
    showCompanionCard(get<Widget>(cell, "card"), *Game->attendantDB->getAttendantDataByTid(tid),
                      {.isMarked = false});
  };
  // Both lists have three cells to a row, cloned from their item template.
  showList(*lvRecommend_, *itemAttendant_, lineup.attendant_list, {this, showMember}, {.perRow = 3});
  showList(*panTalismasItem_, *itemTalisman_, lineup.talisman_tid_list, {this, showTalismanCard},
           {.perRow = 3});
  write(*root_, {{"panDesc/labRecommendDesc", lineup.desc}});
}

/// As good as it can become.
void LineupsPage::showTalismanCard(Widget& cell, int tid) {
  // A copy, so the change of star below affects only this card.
  TalismanData talisman = TalismanDB::parseMaxTalismanDataByTid(tid);
  const bool isOwned = Game->talismanDB->existTidTalisman(tid);
  auto& shown = get<Widget>(cell, "panShow");
  // Lets the guide find this card by its talisman's tid.
  shown.setExData(guideKey, tid);
  if (!isOwned) talisman.star = 1;  // a dark shape without light
  showTalisman(shown, talisman);
  setWidgetIsDark(get<Widget>(shown, "panTalisman"), !isOwned);
  // Chips matter only until the talisman is owned. With 30 needed, 30 or more in the bag also
  // light panEffectChip; with 29 it stays off.
  auto& chips = get<Widget>(shown, "pan");
  showTalismanChips(chips, talisman);
  if (isOwned) chips.setVisible(false);
  const bool canCombine = Game->toolDB->getToolNum(talisman.chip_id) >= talisman.need_chip_num;
  get<Widget>(shown, "panEffectChip").setVisible(!isOwned && canCombine);
  // Parsed again at the tap, because the local copy may have had its star lowered to 1. The
  // callback is tied to the cell, not to the page, as this function is static.
  bindClickFunc(shown, {&cell, [tid] { open(TalismanDB::parseMaxTalismanDataByTid(tid)); }});
}

// Tries three cases in order: an owned talisman opens its own details by id, enough chips are used
// to combine it, and otherwise only the general view of the talisman opens. The state is read at
// the tap, so it may differ from what the card showed when drawn.
void LineupsPage::open(const TalismanData& talisman) {
  const auto& owned = Game->talismanDB->getTailsmanList();
  const auto own = std::ranges::find(owned, talisman.tid, &TalismanData::tid);
  if (own != owned.end()) {
    Game->talismanCom->openTalismanDetailUI(own->id);
  } else if (Game->toolDB->getToolNum(talisman.chip_id) >= talisman.need_chip_num) {
    Game->toolCom->reqToUseItemByTid(talisman.chip_id, 1);
  } else {
    Game->talismanCom->openTalismanShareUI(talisman);
  }
}

}  // namespace

// Opens the whole companion view on its lineup tab, as this page needs a host.
static const ScreenEntry lineupsPageEntry("ui.attendant.LineupsPage", "LineupsPage",
                                          [] { Game->attendantCom->openAttendantUI(AttendantCom::LINEUPS); });

void AttendantCom::openLineupsPage(engine::Node& host) { std::make_shared<LineupsPage>()->addToPage(host); }
