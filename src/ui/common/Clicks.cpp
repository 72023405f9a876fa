/*
 * Turns raw touches into clicks. bindClickFunc first offers the function to controls with an event
 * of their own and gives other widgets a Clicker, which lives in the widget's touch function and
 * follows a press from Began to Ended or Canceled. The Clickers share lastPressed: a press sets
 * it, a click by release or repetition needs it to name the same widget, and endPress clears it to
 * call off what is pending.
 */
#include "ui/common/Clicks.h"

#include "GameClass.h"
#include "data/TapRequest.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Slider.h"
#include "framework/RadioTab.h"
#include "framework/TextInput.h"
#include "framework/TouchHighlight.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "util/common_util/Sound.h"

using engine::TouchPhase;
using engine::Value;
using engine::Widget;

namespace {

/// With several fingers only the widget that was pressed last clicks.
engine::Weak<Widget> lastPressed;

class Clicker : public engine::Object, public std::enable_shared_from_this<Clicker> {
 public:
  Clicker(Widget& widget, const engine::Callback& onClick, const TouchOptions& options)
      : widget_(widget), onClick_(onClick), options_(options) {
    if (!options_.longPress) return;
    const auto stopForGuide = [this](const Value& visible) {
      if (visible.toBool()) repeat_.stop();
    };
    engine::events().listen(GlobalEvent::on_guide_visible, {this, stopForGuide});
  }

  void onTouch(TouchPhase phase) {
    if (phase == TouchPhase::Began) press();
    if (phase == TouchPhase::Canceled) options_.touchCancel();
    // Both ends of a touch drop the highlight and the timers, but only Ended can click. After a
    // long press that has repeated, letting go adds one more click, unless endPress or a press on
    // another widget came between.
    if (phase != TouchPhase::Ended && phase != TouchPhase::Canceled) return;
    highlight(UI_TouchHighLight::No_HL);
    hold_.stop();
    repeat_.stop();
    if (phase == TouchPhase::Ended && lastPressed.get() == &widget_) click();
  }

 private:
  void press() {
    constexpr double kHold = 0.5;
    constexpr double kRepeat = 0.3;
    options_.touchBegan();
    if (options_.longPress) {
      // A hold of 0.5 seconds starts this timer, which then clicks every 0.3 seconds. A shorter
      // press gives just the click of its release.
      const auto startRepeating = [this] {
        repeat_ = widget_.schedule({this, [this](double) { repeat(); }}, kRepeat);
      };
      hold_ = widget_.doSthDelay({this, startRepeating}, kHold);
    }
    lastPressed = &widget_;
    highlight(dynamic_cast<engine::Button*>(&widget_) ? UI_TouchHighLight::Normal_HL
                                                      : UI_TouchHighLight::Widget_HL);
    // Goes out at the press, before it is known whether a click will follow. The extra data
    // "__dispatch" set to false keeps the widget quiet.
    if (widget_.getExData("__dispatch").toBool(true)) {
      engine::events().dispatch(GlobalEvent::on_widget_clicked, &widget_);
    }
  }

  void repeat() {
    if (lastPressed.get() == &widget_) return click();
    repeat_.stop();
  }

  void highlight(float brightness) {
    if (auto* light = widget_.getPart<TouchHighlight>()) light->setBright(brightness);
  }

  void click() {
    if (TapRequest::isBusy(widget_)) return;
    // The touch function holds the lasting pointer to this Clicker, and a new binding drops it
    // while onClick_ may still be running.
    const auto self = shared_from_this();  // what is called may bind the widget anew
    if (Game && Game->opCom) Game->opCom->requestUpdate();
    common_util::playSoundByConfig(widget_.getName() == "btnClose" ? "all>close" : "all>click");
    // A disabled widget, or one without a function, still plays the sound but sends no click
    // event.
    if (!onClick_ || !widget_.isEnabled()) return;
    const Value clicked =
        Value::record({{"name", widget_.getName()}, {"tag", widget_.getTag()}, {"addr", &widget_}});
    engine::events().dispatch("CMD_CLICK_EVENT", clicked);
    TapRequest::click(widget_, onClick_);
  }

  Widget& widget_;
  engine::Callback onClick_;
  TouchOptions options_;
  engine::Timer hold_;
  engine::Timer repeat_;
};

/// Answers whether the widget has an event of its own to call the function at.
bool bindOwnEvent(Widget& widget, const engine::Callback& function) {
  if (auto* box = dynamic_cast<engine::CheckBox*>(&widget)) {
    RadioTab::of(*box).onEvent(function);
  } else if (auto* slider = dynamic_cast<engine::Slider*>(&widget)) {
    slider->setSlideFunction(function);
  } else if (auto* field = dynamic_cast<engine::TextField*>(&widget)) {
    TextInput::of(*field).onEvent(function);
  } else if (auto* pages = dynamic_cast<engine::PageView*>(&widget)) {
    // Asked before the scroll view, so that a page view reports its turns even if it counts as a
    // scroll view too.
    pages->setTurnFunction(function);
  } else if (auto* view = dynamic_cast<engine::ScrollView*>(&widget)) {
    view->setScrollFunction(function);
  } else {
    return false;
  }
  return true;
}

}  // namespace

void bindClickFunc(Widget& widget, const engine::Callback& onClick, const TouchOptions& options) {
  // For these controls the touch options have no effect, and neither sound nor highlight is set up
  // here.
  if (bindOwnEvent(widget, onClick)) return;
  const auto* button = dynamic_cast<engine::Button*>(&widget);
  if (button && !button->hasPressedPicture()) keepTouchHightLight(widget);
  widget.setTouchEnabled(true);
  const auto clicker = std::make_shared<Clicker>(widget, onClick, options);
  widget.setTouchFunction({&widget, [clicker](Widget&, TouchPhase phase) { clicker->onTouch(phase); }});
}

void endPress(const Widget& widget) {
  if (lastPressed.get() == &widget) lastPressed = nullptr;
}
