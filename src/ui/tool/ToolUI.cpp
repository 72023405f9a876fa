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
  std::shared_ptr<engine::ScrollView> _scvTools;
  std::shared_ptr<Widget> _panEquip;
  std::shared_ptr<Widget> _tool;
  std::shared_ptr<engine::Text> _txtEmpty;
  RadioDecorator* tabs_ = nullptr;
};

ToolUI::ToolUI(int page) : UIer("toolUI", Game->toolCom), page_(page) {
  loadFullCsb("ui/tool/toolUI.csb");
  bindWidgetList(*_root, {
                             {"panMain/scvTools", _scvTools},
                             {"panMain/panEquip", _panEquip},
                             {"panMain/tool", _tool},
                             {"panMain/txtEmpty", _txtEmpty},
                         });
  _txtEmpty->setString(stringCfgCom.content("tool_empty"));
  const auto choose = [this](engine::CheckBox& tab, bool) { choosePage(tab.getTag()); };
  tabs_ = &RadioDecorator::decorate(get<Widget>(*_root, "panMain/panTabs"), {.callback = {this, choose}});
  redrawOn({
      {{GlobalEvent::ON_TOOL_UPDATE}, [this] { showPage(); }},
      {{GlobalEvent::ON_TOOL_UPDATE, 13050, 13052, GlobalEvent::ON_COMPOSE_NUM_CHANGE},
       [this] { showTabs(); }},
  });
}

void ToolUI::choosePage(int page) {
  page_ = page;
  showPage();
  _scvTools->jumpToPercent({0, 0});
  showTabs();
}

void ToolUI::showPage() {
  constexpr int kRoom = 300;
  const bool isEquip = page_ == EQUIP;
  const std::vector<ToolData> tools = Game->toolDB->getToolListByPage(page_);
  const std::size_t count = Game->toolDB->getToolListByPage(ALL).size();
  write(*_root, {{"panMain/txtCount", isEquip ? "" : engine::formatText("%d/%d", count, kRoom)}});
  _scvTools->setVisible(!tools.empty());
  const auto showEmpty = [](Widget& cell) { get<Widget>(cell, "panShow").setVisible(false); };
  showList(*_scvTools, *_tool, tools, {this, showTool},
           {.perRow = 5, .empty = {this, showEmpty}, .hint = isEquip ? nullptr : _txtEmpty.get()})
      .setGuide(&ToolData::tool_tid);
  _panEquip->setVisible(isEquip);
  if (isEquip) showEquip();
}

/// Equipment has a page of its own, which stays once it is there.
void ToolUI::showEquip() {
  _txtEmpty->setVisible(false);
  if (_panEquip->getChildren().empty()) Game->equipCom->openEquipToolUI(*_panEquip);
}

void ToolUI::showTabs() {
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    const int page = tab->getTag();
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
  const bool isComposed = ToolDB::isShowComposeInBag(tid);
  const bool isReady =
      isComposed ? tool.tool_num >= ToolDB::getComposeCost(tid) : ItemConfig.use_mark(tid) != 0;
  get<Widget>(shown, "imgRed").setVisible((isComposed || tool.use_in_bag) && isReady);
  bindWidgetList(shown, {{"imgIcon", {&cell, [tool] { Game->toolCom->openToolDetailUI(tool); }}}});
}

}  // namespace

static const ScreenEntry screenEntry("ui.tool.toolUI", "toolUI", [] { Game->toolCom->openToolUI(); });

void ToolCom::openToolUI(int page) {
  reqToolList(opening([page] { std::make_shared<ToolUI>(page == 0 ? ATTENDANT : page)->addToScene(); }));
}
