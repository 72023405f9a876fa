/*
 * A dialog that asks for a quantity of one item and passes it on. The constructor derives the
 * caption, the limit and the first count from the item and the `ToolUse`, and `HowManyUI` keeps
 * the count from there. On confirming, the count goes to the caller's function if there is one,
 * otherwise to `ToolCom::useSome`, and the dialog closes.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widget.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/tool/HowManyUI.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

namespace {

/// Asks how many of a stack to use, to compose or to exchange, or how many of an item to buy.
class UseToolUI : public HowManyUI {
 public:
  UseToolUI(const ToolData& tool, ToolUse use);

 private:
  void confirm() override;
  /// Chips are bought for what they make, so how many he has and needs comes first.
  void showHeld();

  int tid_;
  ToolUse use_;
};

UseToolUI::UseToolUI(const ToolData& tool, ToolUse use)
    : HowManyUI("useToolUI", "ui/tool/useToolUI.csb"), tid_(tool.tool_tid), use_(std::move(use)) {
  const bool isComposed = ToolDB::isShowComposeInBag(tid_);
  // Reads `use_`, as the parameter has been moved from. Who brings his own `confirm` names the
  // action too; otherwise the item decides.
  const std::string action = stringCfgCom.content(use_.confirm ? use_.action
                                                  : isComposed ? "tool_compose"
                                                               : "tool_use");
  write(*root_, {{"panMain/txtTitle", action}});
  setTitleString(getButton(), action);
  showThing(engine::get<engine::Widget>(*root_, "panMain/panItem"), {E_ROLE_ATTR_TYPE::TOOL, tid_});
  if (use_.bought != 0) showHeld();
  // A purchase takes the caller's limit as it is. Composing counts whole sets, so 130 chips at 50
  // each allow 2; the cost must not be 0 there. Plain use is capped by what he owns of the item:
  // with 80 owned and a `most` of 50, the limit is 50.
  const std::int64_t most = use_.bought != 0 ? use_.most
                            : isComposed     ? tool.tool_num / ToolDB::getComposeCost(tid_)
                                             : std::min(Game->toolDB->getToolNum(tid_), use_.most);
  ask(most, use_.start.value_or(tool.batch_min ? 1 : most));
}

// Puts its line above the text that `labDes` already has, so it must run after `showThing` and
// just once.
void UseToolUI::showHeld() {
  auto& about = engine::get<engine::Text>(*root_, "panMain/panItem/labDes");
  const std::string held = stringCfgCom.contentfmt("tool_chips_held", Game->toolDB->getToolNum(tid_),
                                                   ToolDB::getComposeCost(tid_));
  about.setString(held + "\n" + about.getString());
}

void UseToolUI::confirm() {
  if (use_.confirm) {
    use_.confirm(getCount());
  } else {
    Game->toolCom->useSome(tid_, getCount());
  }
  destroy();
}

}  // namespace

static const ScreenEntry useToolUIEntry("ui.tool.useToolUI", "useToolUI", [] {
  const auto tools = Game->toolDB->getToolListByPage(0);
  if (!tools.empty()) Game->toolCom->openUseToolUI(tools.front().id);
});

void ToolCom::openUseToolUI(std::int64_t stack, const ToolUse& use) {
  // For a purchase there may be no stack yet, so the item is looked up by its kind and `stack` is
  // ignored.
  if (use.bought != 0) {
    return std::make_shared<UseToolUI>(Game->toolDB->getToolDataByTid(use.bought), use)->addToScene();
  }
  const ToolData* tool = Game->toolDB->getToolDataById(stack);
  // A stack that is not found opens nothing.
  if (tool) std::make_shared<UseToolUI>(*tool, use)->addToScene();
}
