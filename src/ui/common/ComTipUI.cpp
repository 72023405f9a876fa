/*
 * Asks the player a question with one or two buttons and runs the action of the one tapped. The
 * free functions complete the texts and go through showComTip, which opens a new tip unless the
 * open one must be answered first. That one then keeps the newcomers in waiting_ and shows them
 * when it closes.
 */
#include "ui/common/ComTipUI.h"

#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/common/DialogSheet.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"

static const ScreenEntry comTipUIEntry("ui.common.ComTipUI", "ComTipUI", [] {
  showConfirmTip({.sTip = "确定退出？", .fCallBack2 = {Game, [] {}}});
});

namespace {

void setDefault(std::string& text, const char* key) {
  if (text.empty()) text = stringCfgCom.content(key);
}

}  // namespace

void showComTip(const ComTip& tip, int z) {
  auto* const open = Game->uiManager->getLayer<ComTipUI>("ComTipUI");
  if (!open || !open->makesWait(tip, z)) std::make_shared<ComTipUI>(tip)->addToScene(z);
}

void showConfirmTip(ComTip tip, int z) {
  // Has to come before the defaults, which would give the second button a name and so keep it
  // visible.
  tip.boBtn2NotVisible |= !tip.fCallBack2 && tip.sBtnName2.empty();
  tip.firstConfirms = true;
  if (tip.sTip.empty()) tip.sTip = "确定退出？";
  setDefault(tip.sBtnName1, "ensure");
  setDefault(tip.sBtnName2, "cancel");
  showComTip(tip, z);
}

void takeBackTip(const std::string& question) {
  if (auto* const open = Game->uiManager->getLayer<ComTipUI>("ComTipUI")) open->takeBack(question);
}

void askFirst(const std::string& question, const engine::Callback& action) {
  // The second button has no action here, so naming it is what keeps it from being hidden.
  showConfirmTip({.sTip = question, .sBtnName2 = stringCfgCom.content("cancel"), .fCallBack1 = action});
}

ComTipUI::ComTipUI(ComTip tip) : UIer("ComTipUI"), tip_(std::move(tip)) {
  setDefault(tip_.sTip, "lord_choose_time_above_need_time");
  setDefault(tip_.sBtnName1, "cancel");
  setDefault(tip_.sBtnName2, "ok");
  // A tip whose second button is hidden uses the confirming layout too, since the first is then
  // the only one to tap.
  const bool firstConfirms = tip_.firstConfirms || tip_.boBtn2NotVisible;
  loadFullCsb(firstConfirms ? "ui/common/confirmTipUI.csb" : "ui/common/comTipUI.csb");
  bindWidgetList(*root_, {
                             {"panContent/panColumn/labTip", labTip_},
                             {"panContent/btn1", btn1_, {this, [this] { answer(tip_.fCallBack1); }}},
                             {"panContent/btn2", btn2_, {this, [this] { answer(tip_.fCallBack2); }}},
                         });
  if (tip_.blankClose) bindWidgetList(*root_, {{"panShade", {this, [this] { close(); }}}});
  setViewType(ViewType::modal);
  fill();
}

void ComTipUI::fill() {
  labTip_->setString(tip_.sTip);
  if (tip_.fontSize > 0) {
    labTip_->changeLabel([this](engine::Label& label) {
      engine::TextStyle style = label.getStyle();
      style.size = static_cast<float>(tip_.fontSize);
      label.setStyle(style);
    });
  }
  btn1_->setTitleString(tip_.sBtnName1);
  btn2_->setTitleString(tip_.sBtnName2);
  btn1_->setVisible(!tip_.boBtn1NotVisible);
  btn2_->setVisible(!tip_.boBtn2NotVisible);
  if (tip_.boBtn1NotVisible) btn2_->alignCenter(Center::Horizontal);
  if (tip_.boBtn2NotVisible) btn1_->alignCenter(Center::Horizontal);
  fitDialog(engine::get<engine::Widget>(*root_, "panContent"));
  // Closing by time runs neither button's action.
  if (tip_.delay > 0) doSthDelay({this, [this] { close(); }}, tip_.delay);
}

bool ComTipUI::makesWait(const ComTip& other, int z) {
  // Once answered, the tip holds nothing back, so a question asked by its action opens directly.
  if (!tip_.mustAnswer || isAnswered_) return false;
  const auto asksTheSame = [&](const auto& waiting) { return waiting.first.sTip == other.sTip; };
  // Questions are compared by their text alone. A repeated one is dropped together with its
  // actions, and true still tells the caller not to open it.
  if (tip_.sTip != other.sTip && std::none_of(waiting_.begin(), waiting_.end(), asksTheSame)) {
    waiting_.emplace_back(other, z);
  }
  return true;
}

void ComTipUI::takeBack(const std::string& question) {
  // Removed before closing, because close shows whatever still waits. No action of the withdrawn
  // question runs.
  std::erase_if(waiting_, [&](const auto& waiting) { return waiting.first.sTip == question; });
  if (tip_.sTip == question) close();
}

void ComTipUI::answer(const engine::Callback& action) {
  isAnswered_ = true;  // the action may ask anew
  action();
  close();
}

void ComTipUI::close() {
  // Moved to a local first, so the loop doesn't need the members after destroy. The tips reopen in
  // the order they came, and if the first must be answered, the next ones wait behind it through
  // showComTip.
  const auto waiting = std::exchange(waiting_, {});
  destroy();
  for (const auto& [tip, z] : waiting) showComTip(tip, z);
}
