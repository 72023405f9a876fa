/*
 * Shows one stack of the bag with the time left until it can be used and a button to use or
 * compose it. The window works on its own copy of the stack: the constructor fills the head from
 * it, showWait renews the time from it, and use hands it to ToolCom::useTool, whose answer decides
 * whether the window closes.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Widget;

namespace {

/// A stack of the bag, with its button.
class ToolDetailUI : public UIer {
 public:
  explicit ToolDetailUI(ToolData tool);

 private:
  void onSecondEvent() override { showWait(); }
  void showWait();
  void use();

  ToolData tool_;
  std::shared_ptr<engine::Text> labTime_;
};

ToolDetailUI::ToolDetailUI(ToolData tool) : UIer("ToolDetailUI", Game->toolCom), tool_(std::move(tool)) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/tool/toolDetailUI.csb");
  std::shared_ptr<Widget> btnUse;
  std::shared_ptr<Widget> btnCompose;
  // Both buttons share one handler, since useTool itself tells composing from using.
  const engine::Callback onUse{this, [this] { use(); }};
  bindWidgetList(*root_, {
                             {"panMain/labTime", labTime_},
                             {"panMain/panBtn/btnUse", btnUse, onUse},
                             {"panMain/panBtn/btnCompose", btnCompose, onUse},
                         });
  const bool isComposed = ToolDB::isShowComposeInBag(tool_.tool_tid);
  btnCompose->setVisible(isComposed);
  // Composing wins, so the two are never shown together; an item that is neither composed nor
  // usable in the bag shows none.
  btnUse->setVisible(tool_.use_in_bag && !isComposed);
  showThing(get<Widget>(*root_, "panMain/panItem"), tools(tool_.tool_tid, tool_.tool_num));
  // Sets the label at once instead of leaving it until the first second event.
  showWait();
  scheduleUpdate();
}

void ToolDetailUI::showWait() {
  const std::string wait = ToolCom::getWaitText(tool_);
  labTime_->setVisible(!wait.empty());
  labTime_->setString(wait);
}

void ToolDetailUI::use() {
  // After a false, such as for a wait that isn't over, the window stays open.
  if (Game->toolCom->useTool(tool_)) destroy();
}

}  // namespace

static const ScreenEntry toolDetailUIEntry("ui.tool.ToolDetailUI", "ToolDetailUI", [] {
  constexpr int kSilver = 10002;
  Game->toolCom->openToolDetailUI(Game->toolDB->getToolDataByTid(kSilver, 3));
});

void ToolCom::openToolDetailUI(const ToolData& stack) { std::make_shared<ToolDetailUI>(stack)->addToScene(); }
