/*
 * Shows one tip of a stack for its time, then fades it out and closes it. The tip joins the stack
 * on entering the scene and leaves it on exit, however it was closed.
 */
#include "ui/common/MsgTip.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenEntry.h"

namespace action = engine::action;

static const ScreenEntry msgTipEntry("ui.common.MsgTip", "MsgTip",
                                     [] { Game->tinyCom->push({.content = "山门已开", .dur = 3}); });

MsgTip::MsgTip(TipStack& stack, const TipMessage& message)
    : TipPlate("MsgTip", message.content), stack_(&stack), callback_(message.callback) {
  setRepeat(true);
  panContent_.setScale(message.scale);
  // A negative duration leaves the tip standing until something else closes it.
  if (message.dur < 0) return;
  panContent_.runSeq(
      {action::delay(message.dur), action::fadeOut(0.5), action::call({this, [this] { destroy(); }})});
}

// The height as seen: 60 at a scale of 1.5 counts as 90.
float MsgTip::getHeight() const { return panContent_.getContentHeight() * panContent_.getScaleY(); }

void MsgTip::onEnter() {
  TipPlate::onEnter();
  if (stack_) stack_->add(*this);
}

void MsgTip::onExit() {
  TipPlate::onExit();
  if (stack_) stack_->remove(*this);
  // Called after the stack has let go of this tip, so a tip pushed from here doesn't meet it
  // there.
  callback_();
}
