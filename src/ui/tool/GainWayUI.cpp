#include <algorithm>

#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/tool/ToolType.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// An item that becomes what is wanted, or a system that gives it.
struct Way {
  int tool = 0;  // 0 for a system
  Jump jump = {};
  GameSystemData system = {};
  bool isOpen = true;
};

/// Tells where to get a thing, and leads there.
class GainWayUI : public UIer {
 public:
  /// What no table has isn't wanted in a number.
  GainWayUI(const AttrData& thing, const std::optional<Triple>& wanted);

 private:
  std::vector<Way> findWays() const;
  void showWays();
  void showWay(Widget& cell, const Way& way);
  void showTool(Widget& cell, int tid);
  void showSystem(Widget& cell, const Way& way);
  void useTool(int tid);
  void go(const Way& way);

  AttrData thing_;
  std::optional<Triple> wanted_;
  std::shared_ptr<engine::ScrollView> _scvWays;
  std::shared_ptr<Widget> _panTool;
  std::shared_ptr<Widget> _panSystem;
  std::shared_ptr<Text> _txtEmpty;
};

GainWayUI::GainWayUI(const AttrData& thing, const std::optional<Triple>& wanted)
    : UIer("GainWayUI", Game->toolCom), thing_(thing), wanted_(wanted) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/tool/gainWayUI.csb");
  bindWidgetList(*_root, {
                             {"panMain/scvWays", _scvWays},
                             {"panMain/panTool", _panTool},
                             {"panMain/panSystem", _panSystem},
                             {"panMain/txtEmpty", _txtEmpty},
                         });
  _txtEmpty->setString(stringCfgCom.content("tool_gain_way_none"));
  auto& panItem = get<Widget>(*_root, "panMain/panItem");
  if (wanted_) {
    showThing(panItem, {wanted_->type, wanted_->id});
  } else {
    get<engine::ImageView>(panItem, "imgIcon").loadTexture(thing_.icon);
    write(panItem, {{"labName", thing_.name}, {"labDes", thing_.desc}});
  }
  redrawOn({{{13004, 22012}, [this] { showWays(); }}});
}

/// Places that are still closed come last.
std::vector<Way> GainWayUI::findWays() const {
  std::vector<Way> ways;
  if (Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::TOOL)) {
    for (const std::int64_t tool : thing_.related_tool) {
      const int tid = static_cast<int>(tool);
      if (Game->toolDB->isHaveTool(tid)) ways.push_back({.tool = tid});
    }
  }
  const auto firstSystem = static_cast<std::ptrdiff_t>(ways.size());
  for (const Jump& jump : thing_.gain_type) {
    GameSystemData system = Game->gameSystemCom->getGameSystemData(jump.system, jump.argument);
    if (system.id == 0) continue;
    const bool isOpen = Game->gameSystemCom->checkConditionListAndTips(system.condition, {}, false);
    ways.push_back({.jump = jump, .system = std::move(system), .isOpen = isOpen});
  }
  std::stable_partition(ways.begin() + firstSystem, ways.end(), [](const Way& way) { return way.isOpen; });
  return ways;
}

void GainWayUI::showWays() {
  showList(*_scvWays, {this, [this](const Way& way) { return way.tool ? _panTool : _panSystem; }}, findWays(),
           {this, [this](Widget& cell, const Way& way) { showWay(cell, way); }}, {.hint = _txtEmpty.get()});
}

void GainWayUI::showWay(Widget& cell, const Way& way) {
  if (way.tool) return showTool(cell, way.tool);
  showSystem(cell, way);
}

void GainWayUI::showTool(Widget& cell, int tid) {
  const ToolData tool = Game->toolDB->getToolDataByTid(tid);
  addToolAttr(get<Widget>(cell, "cell"), {E_ROLE_ATTR_TYPE::TOOL, tid, static_cast<double>(tool.tool_num)});
  get<Text>(cell, "labDes").setString(tool.tool_desc);
  bindWidgetList(cell, {{"btnUse", {this, [this, tid] { useTool(tid); }}}});
  get<Widget>(cell, "btnUse").setVisible(tool.use_in_bag);
}

void GainWayUI::showSystem(Widget& cell, const Way& way) {
  std::string conditions;
  for (const Triple& condition : way.system.condition)
    conditions += Game->gameSystemCom->getConditionStr(condition);
  get<engine::ImageView>(cell, "img").loadTexture(way.system.icon);
  write(cell, {{"labName", way.system.name}, {"labCondition", way.isOpen ? way.system.desc : conditions}});
  bindWidgetList(cell, {{"btnGo", {this, [this, way] { go(way); }}}});
  changeEnabled(get<Widget>(cell, "btnGo"), way.isOpen);
}

/// What can become one of several things becomes the one that is wanted.
void GainWayUI::useTool(int tid) {
  const ToolData tool = Game->toolDB->getToolDataByTid(tid);
  const bool isExchanged = wanted_ && tool.tool_type == E_TOOL_TYPE::UNIVERSAL && tool.tool_subtype == 1;
  if (!isExchanged) {
    Game->toolCom->useTool(tool);
    return;
  }
  Triple missing = *wanted_;
  missing.amount =
      std::max(wanted_->amount - static_cast<double>(Game->getNum(wanted_->type, wanted_->id)), 0.0);
  if (tool.tool_num > 1) Game->toolCom->openUseToolUI(tool.id, missing);
  if (tool.tool_num == 1) Game->toolCom->reqToExchange(tid, 1, missing);
}

/// The screen leaves first: what opens may need this one itself.
void GainWayUI::go(const Way& way) {
  if (!Game->gameSystemCom->checkConditionListAndTips(way.system.condition)) return;
  const Jump jump = way.jump;
  destroy();
  Game->notify(GlobalEvent::GAINWAY_GOTO_DESTROY);
  Game->gameSystemCom->jump(jump);
}

bool openOnce(const AttrData& thing, const std::optional<Triple>& wanted) {
  if (Game->uiManager->isOpen("GainWayUI")) {
    Game->tipMsg(stringCfgCom.contentfmt("common_cant_buy", thing.name));
    return false;
  }
  std::make_shared<GainWayUI>(thing, wanted)->addToScene();
  return true;
}

/// Buildings grow in the city.
void askToBuild(const Triple& building) {
  constexpr int kMainBuilding = 1007;  // the system
  const int level = static_cast<int>(building.amount);
  const auto* row = SlgBuildLvConfig.find(building.id * 100 + level);
  const std::string question =
      stringCfgCom.contentfmt("slg_building_goto_tips", row ? row->name : std::string(), level);
  askFirst(question, {Game->toolCom, [level] { Game->gameSystemCom->Goto({kMainBuilding, level}); }});
}

}  // namespace

static const ScreenEntry screenEntry("ui.tool.GainWayUI", "GainWayUI", [] {
  Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, 10077});
});

bool ToolCom::openGainWayUI(const Triple& wanted) {
  if (wanted.type == E_ROLE_ATTR_TYPE::BUILDING) {
    askToBuild(wanted);
    return false;
  }
  return openOnce(Game->attrCom->getAttrData(wanted), wanted);
}

bool ToolCom::openGainWayFor(const AttrData& thing) { return openOnce(thing, {}); }
