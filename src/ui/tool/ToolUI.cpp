/*
 * Draws the bag as a grid of item cells under a row of tabs, with a separate panel for equipment.
 * A tap on a tab runs `choosePage`, which stores the page and redraws the grid and the tabs; the
 * events registered in the constructor redraw the same two parts from the stored page. Lists and
 * badges are read anew from the databases at each redraw, so the screen itself keeps little more
 * than the page number and its widgets.
 */
#include "GameClass.h"
#include "config/ItemConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// The values double as the tags of the tabs in the layout and as the page numbers that `ToolDB`
// understands, so renumbering them breaks both.
enum Page { ALL, ATTENDANT, PELLET, OTHER, EQUIP };

/// The bag. It shows one page at a time.
class ToolUI : public UIer {
 public:
  explicit ToolUI(int page);

 private:
  void choosePage(int page);
  void showPage();
  void showEquip();
  void showTabs();
  static void showTool(Widget& cell, const ToolData& tool);

  int page_;
  std::shared_ptr<engine::ScrollView> scvTools_;
  std::shared_ptr<Widget> panEquip_;
  std::shared_ptr<Widget> tool_;
  std::shared_ptr<engine::Text> txtEmpty_;
  // Null until the constructor has decorated the tabs. `showTabs` uses it without a test, so the
  // decoration has to precede any redraw.
  RadioDecorator* tabs_ = nullptr;
};

ToolUI::ToolUI(int page) : UIer("toolUI", Game->toolCom), page_(page) {
  loadFullCsb("ui/tool/toolUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/scvTools", scvTools_},
                             {"panMain/panEquip", panEquip_},
                             {"panMain/tool", tool_},
                             {"panMain/txtEmpty", txtEmpty_},
                         });
  txtEmpty_->setString(stringCfgCom.content("tool_empty"));
  const auto choose = [this](engine::CheckBox& tab, bool) { choosePage(tab.getTag()); };
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}});
  // Changes of equipment or of what can be composed affect just the badges here, so they redraw
  // the tabs and leave the grid alone.
  redrawOn({
      {{GlobalEvent::ON_TOOL_UPDATE}, [this] { showPage(); }},
      {{GlobalEvent::ON_TOOL_UPDATE, Cmd::equip_list, Cmd::update_equip, GlobalEvent::ON_COMPOSE_NUM_CHANGE},
       [this] { showTabs(); }},
  });
}

void ToolUI::choosePage(int page) {
  page_ = page;
  showPage();
  // The offset of the page before means nothing in another list. A redraw by event goes through
  // `showPage` alone and so skips this jump.
  scvTools_->jumpToPercent({0, 0});
  showTabs();
}

void ToolUI::showPage() {
  constexpr int kRoom = 300;
  const bool isEquip = page_ == EQUIP;
  const std::vector<ToolData> tools = Game->toolDB->getToolListByPage(page_);
  // Counted over page `ALL` whichever page is open: 42 entries read "42/300" on each tab but that
  // of equipment, where the text is blank. The 300 is for display; nothing here enforces it.
  const std::size_t count = Game->toolDB->getToolListByPage(ALL).size();
  write(*root_, {{"panMain/txtCount", isEquip ? "" : engine::formatText("%d/%d", count, kRoom)}});
  scvTools_->setVisible(!tools.empty());
  // Hides the content but leaves the rest of the cell, so an empty place still looks like one.
  // `showTool` has to turn `panShow` on again for a cell that gets an item.
  const auto showEmpty = [](Widget& cell) { get<Widget>(cell, "panShow").setVisible(false); };
  showList(*scvTools_, *tool_, tools, {this, showTool},
           {.perRow = 5, .empty = {this, showEmpty}, .hint = isEquip ? nullptr : txtEmpty_.get()})
      .setGuide(&ToolData::tool_tid);
  panEquip_->setVisible(isEquip);
  if (isEquip) showEquip();
}

/// Equipment has a page of its own, which stays once it is there.
void ToolUI::showEquip() {
  txtEmpty_->setVisible(false);
  // Children in the panel are the sign that it has been filled. `showPage` comes by here at each
  // tool update, and without this test it would open the equipment view again each time.
  if (panEquip_->getChildren().empty()) Game->equipCom->openEquipToolUI(*panEquip_);
}

void ToolUI::showTabs() {
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    const int page = tab->getTag();
    // Selected by tag and not by the tap, so that a page asked for in `openToolUI` gets its tab
    // too.
    if (page == page_) tabs_->setSelectedNode(*tab, false);
    const bool isRed = page == EQUIP ? Game->equipDB->checkEquipToolRedDot()
                                     : Game->toolDB->checkCanComposeRed(page) ||
                                           (page == ATTENDANT && Game->toolDB->checkHasTalismanCanCombine());
    showDot(get<Widget>(*tab, "badge"), isRed);
  }
}

void ToolUI::showTool(Widget& cell, const ToolData& tool) {
  const int tid = tool.tool_tid;
  auto& shown = get<Widget>(cell, "panShow");
  shown.setVisible(true);
  shown.setExData(guideKey, tid);
  addToolAttr(shown, tools(tid, tool.tool_num), ItemTap::nothing);
  // An item that is composed gets the dot once there is enough for one: at a cost of 50, a stack
  // of 49 shows none and one of 50 does. Another item needs both `use_in_bag` and a `use_mark`
  // other than 0.
  const bool isComposed = ToolDB::isShowComposeInBag(tid);
  const bool isReady =
      isComposed ? tool.tool_num >= ToolDB::getComposeCost(tid) : ItemConfig.use_mark(tid) != 0;
  get<Widget>(shown, "imgRed").setVisible((isComposed || tool.use_in_bag) && isReady);
  // Takes `tool` by copy, since the list that it refers to is local to `showPage` and gone by the
  // time of a tap.
  bindWidgetList(shown, {{"imgIcon", {&cell, [tool] { Game->toolCom->openToolDetailUI(tool); }}}});
}

}  // namespace

static const ScreenEntry toolUIEntry("ui.tool.toolUI", "toolUI", [] { Game->toolCom->openToolUI(); });

void ToolCom::openToolUI(int page) {
  // Page 0 is `ALL`, but here it stands for no wish and becomes `ATTENDANT`; other numbers pass
  // unchanged.
  reqToolList(opening([page] { std::make_shared<ToolUI>(page == 0 ? ATTENDANT : page)->addToScene(); }));
}
