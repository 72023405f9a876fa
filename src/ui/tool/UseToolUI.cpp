#include <algorithm>
#include <limits>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Widget;

namespace {

/// What the chosen number is for.
struct Purpose {
  std::optional<Triple> wanted = {};      // what to exchange them for
  engine::Handler<void(int count)> use = {};  // in place of the usual request
  int most = std::numeric_limits<int>::max();
};

/// Asks how many of a stack to use, to compose or to exchange for what is wanted.
class UseToolUI : public UIer {
 public:
  UseToolUI(const ToolData& tool, Purpose purpose);

 private:
  CountRange getRange(const ToolData& tool) const;
  void showCount(int count);
  void confirm();

  int tid_;
  Purpose purpose_;
  CountRange range_;
  std::shared_ptr<Widget> _btnUse;
};

UseToolUI::UseToolUI(const ToolData& tool, Purpose purpose)
    : UIer("useToolUI", Game->toolCom), tid_(tool.tool_tid), purpose_(std::move(purpose)), range_(getRange(tool)) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/tool/useToolUI.csb");
  bindWidgetList(*_root, {{"panMain/btnUse", _btnUse, {this, [this] { confirm(); }}}});
  const std::string action = stringCfgCom.content(purpose_.wanted                            ? "tool_exchange"
                                                  : ToolDB::isShowComposeInBag(tid_) ? "tool_compose"
                                                                                     : "tool_use");
  setTitleString(*_btnUse, action);
  write(*_root, {{"panMain/txtTitle", action}});
  showThing(get<Widget>(*_root, "panMain/panItem"), {E_ROLE_ATTR_TYPE::TOOL, tid_});
  Game->componentRender->renderSlider(get<Widget>(*_root, "panMain/slider"), range_,
                                      {this, [this](int count) { showCount(count); }});
}

CountRange UseToolUI::getRange(const ToolData& tool) const {
  std::int64_t most = Game->toolDB->getToolNum(tid_);
  if (ToolDB::isShowComposeInBag(tid_)) most = tool.tool_num / ToolDB::getComposeCost(tid_);
  const int max = static_cast<int>(std::min<std::int64_t>(most, purpose_.most));
  int start = tool.batch_min ? 1 : max;
  if (purpose_.wanted) start = static_cast<int>(std::clamp(purpose_.wanted->amount, 0.0, static_cast<double>(max)));
  return {.nNum = std::min(start, max), .minNum = 0, .maxNum = max};
}

void UseToolUI::showCount(int count) {
  range_.nNum = count;
  write(*_root, {{"panMain/labSelectedNum", engine::formatText("%d/%d", count, range_.maxNum)}});
  changeEnabled(*_btnUse, count > 0);
}

void UseToolUI::confirm() {
  if (purpose_.use) {
    purpose_.use(range_.nNum);
  } else if (purpose_.wanted) {
    Game->toolCom->reqToExchange(tid_, range_.nNum, *purpose_.wanted);
  } else {
    Game->toolCom->reqToUseItemByTid(tid_, range_.nNum);
  }
  destroy();
}

}  // namespace

static const ScreenEntry screenEntry("ui.tool.useToolUI", "useToolUI", [] {
  const auto tools = Game->toolDB->getToolListByPage(0);
  if (!tools.empty()) Game->toolCom->openUseToolUI(tools.front().id);
});

void ToolCom::openUseToolUI(std::int64_t stack, const std::optional<Triple>& wanted) {
  const ToolData* tool = Game->toolDB->getToolDataById(stack);
  if (tool) std::make_shared<UseToolUI>(*tool, Purpose{.wanted = wanted})->addToScene();
}

void ToolCom::openUseToolFor(std::int64_t stack, int most, engine::Handler<void(int count)> use) {
  const ToolData* tool = Game->toolDB->getToolDataById(stack);
  if (tool) std::make_shared<UseToolUI>(*tool, Purpose{.use = std::move(use), .most = most})->addToScene();
}
