/*
 * Shows a tip whose plate unfolds from no height, holds and folds up again, all in one sequence of
 * actions. With the default hold of 0.6 the end comes after 0.2 + 0.6 + 0.2 = 1 second.
 */
#include "ui/common/MsgTipUI.h"

#include "engine/scene/Action.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenEntry.h"

namespace action = engine::action;

static const ScreenEntry msgTipUIEntry("ui.common.MsgTipUI", "MsgTipUI",
                                       [] { MsgTipUI::showMsg("云深不知处，且随鹿鸣行", 3); });

void MsgTipUI::showMsg(const std::string& text, double hold, const engine::Callback& onClose,
                       const engine::Callback& afterClose) {
  constexpr double kFold = 0.2;
  const auto tip = std::make_shared<MsgTipUI>(text);
  tip->addToScene(UIZorder::MsgTips);
  // Holds a plain pointer, because a shared one inside the tip's own action would make the tip own
  // itself.
  const auto close = [view = tip.get(), onClose, afterClose] {
    onClose();
    view->destroy(afterClose);
  };
  engine::Widget& plate = tip->panContent_;
  plate.setScale(1, 0);
  plate.runSeq({action::scaleTo(kFold, 1.0F, 1.0F), action::delay(hold), action::scaleTo(kFold, 1.0F, 0.0F),
                action::call({tip.get(), close})});
}
