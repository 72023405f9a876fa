/*
 * Shows an album of the configured talismans of one position, three to a row, with tabs to change
 * the position. Opening goes through a system check and a request for the player's talismans,
 * whose callback creates the screen. A cell's look depends on whether the player owns the talisman
 * and on how many of its chips he holds, and its tap depends on the chips alone. Changes of items
 * or talismans rebuild the list, and changes of items also renew the badges on the tabs.
 */
#include <algorithm>
#include <tuple>
#include <vector>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/SystemFuncType.h"
#include "ui/common/Actor.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployDB.h"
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

/// All talismans of a kind, each as the best that it can become, the most precious first.
std::vector<TalismanData> findAll(int pos) {
  // Goes through the configuration and not through the player's talismans, so those he lacks are
  // listed too.
  std::vector<TalismanData> all;
  for (const BaseTalismanConfigRow& row : BaseTalismanConfig.getRows()) {
    if (row.pos == pos) all.push_back(TalismanDB::parseMaxTalismanDataByTid(static_cast<int>(row.id)));
  }
  // The minus puts high quality first, and the smaller tid wins a tie: quality 5 with tid 12,
  // quality 5 with tid 7 and quality 3 with tid 1 come out as tids 7, 12, 1.
  std::ranges::sort(all, {}, [](const TalismanData& one) { return std::tuple(-one.quality, one.tid); });
  return all;
}

/// Runs around what can be had now.
void showLight(Widget& place, bool isShown) {
  place.setVisible(isShown);
  // The light is made at most once for a place. When it is hidden it stays as a child, and showing
  // the place again reuses it instead of stacking a second one.
  if (!isShown || !place.getChildren().empty()) return;
  const auto light = Actor::create("challenge", {.ani = "animation"});
  place.addChild(light);
  light->alignCenter();
}

/// The album of talismans: which of them the player has, and how many chips of the others. A tap makes one of
/// chips, or tells more about it.
class TalismanUI : public UIer {
 public:
  TalismanUI();
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void choosePos(int pos);
  void showAll();
  void showMarks();
  static void showCell(Widget& cell, const TalismanData& talisman);
  static void open(const TalismanData& talisman);

  // Comes from the tag of the chosen tab and is compared with the position in the configuration,
  // so the tags in the layout must be ETalismanPos values.
  int pos_ = ETalismanPos::Main;
  std::shared_ptr<engine::ScrollView> lv_talisman_;
  std::shared_ptr<Widget> pan_;
  RadioDecorator* tabs_ = nullptr;
};

TalismanUI::TalismanUI() : UIer("TalismanUI", Game->talismanCom) {
  loadFullCsb("ui/talisman/talismanUI.csb");
  const auto showHelp = [] { common_util::openComContentUI(stringCfgCom.content("talisman_tips_5")); };
  bindWidgetList(*root_, {
                             {"panMain/lv_talisman", lv_talisman_},
                             {"panMain/pan", pan_},
                             {"panMain/btnTips", {this, showHelp}},
                         });
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTop"),
      {.callback = {this, [this](engine::CheckBox& tab, bool) { choosePos(tab.getTag()); }}});
  tabs_->setRadioSelected(pos_, false);
  // Items stand in both entries because chip counts affect the cells as well as the badges; the
  // talisman commands redraw only the list.
  redrawOn({{{Cmd::update_tool, Cmd::talisman_list, Cmd::new_talismans, Cmd::update_talismans},
             [this] { showAll(); }},
            {{Cmd::update_tool}, [this] { showMarks(); }}});
}

/// The HUD looks again at what waits here.
void TalismanUI::destroy(const engine::Callback& afterClose) {
  // The notice goes out after the base class has done its closing, so listeners don't hear of it
  // too early.
  UIer::destroy(afterClose);
  Game->notify("on_close_talismanUI");
}

// The position has to be stored before showAll reads it. Only a change of tab scrolls to the top
// here; a redraw caused by a command doesn't ask for that.
void TalismanUI::choosePos(int pos) {
  pos_ = pos;
  showAll();
  lv_talisman_->jumpToPercent({0, 0});
}

void TalismanUI::showAll() {
  showList(*lv_talisman_, *pan_, findAll(pos_), {this, showCell}, {.perRow = 3}).setGuide(&TalismanData::tid);
}

void TalismanUI::showMarks() {
  // Each tab's tag is the position that its badge is checked for, just as in choosePos.
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    showDot(get<Widget>(*tab, "badge"), Game->talismanDB->checkHasTalismanCanCombine(tab->getTag()));
  }
}

void TalismanUI::showCell(Widget& cell, const TalismanData& talisman) {
  const bool isOwned = Game->talismanDB->existTidTalisman(talisman.tid);
  const std::int64_t chips = Game->toolDB->getToolNum(talisman.chip_id);
  auto& shown = get<Widget>(cell, "panShow");
  shown.setExData(guideKey, talisman.tid);
  // Only the picture uses this copy. The level, the chips and the tap keep working with the
  // unchanged record.
  TalismanData look = talisman;
  if (!isOwned) look.star = 1;  // a dark shape without light
  showTalisman(shown, look);
  write(shown,
        {{"labLevel", stringCfgCom.contentfmt("talisman_tips_11", talisman.level, talisman.max_level)}});
  get<Widget>(shown, "labLevel").setVisible(isOwned);
  showTalismanChips(get<Widget>(shown, "pan"), talisman);
  // The same test as in open, so a lit cell is one whose tap uses the chips. With 30 needed, 30
  // held light it and 29 don't; owning the talisman makes no difference.
  const bool canCombine = chips >= talisman.need_chip_num;
  showLight(get<Widget>(shown, "panEffectChip"), canCombine);
  setWidgetIsDark(get<Widget>(shown, "panTalisman"), !isOwned);
  // The record is captured by value, because the list that it comes from is built only for this
  // drawing.
  bindClickFunc(shown, {&cell, [talisman] { open(talisman); }});
}

void TalismanUI::open(const TalismanData& talisman) {
  // The chips are counted again at the tap, since the number may have changed after the cell was
  // drawn.
  if (Game->toolDB->getToolNum(talisman.chip_id) >= talisman.need_chip_num) {
    Game->toolCom->reqToUseItemByTid(talisman.chip_id, 1);
  } else {
    Game->talismanCom->openTalismanShareUI(talisman);
  }
}

}  // namespace

static const ScreenEntry talismanUIEntry("ui.talisman.TalismanUI", "TalismanUI",
                                         [] { Game->talismanCom->openTalismanUI(); });

void TalismanCom::openTalismanUI() {
  const auto open = [this] {
    // The screen is created in the callback of this request, so the cells can ask the database
    // what the player owns. The troops are requested next to it, and the screen doesn't wait for
    // them.
    reqToGetTalismanList(opening([] { std::make_shared<TalismanUI>()->addToScene(); }));
    Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::ATTENDANT);
  };
  // The opening is handed to the check instead of being called here, so the check decides whether
  // it runs.
  Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::TALISMAN, {this, open});
}
