/*
 * Ties requests to the tap behind them. While a click or the follow-up of an answer runs, present
 * names its tap, and requests begun then share ownership of that tap. The list unanswered holds
 * plain pointers to the open ones, which the queries search.
 */
#include "data/TapRequest.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "data/Whereabouts.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/Scheduler.h"
#include "engine/widgets/Widget.h"

using engine::Widget;

class TapRequest::Tap : public engine::Object {
 public:
  explicit Tap(Widget& widget) : widget_(&widget) {
    constexpr double kPatience = 0.2;  // most answers come sooner, and nothing flickers
    fade_ = engine::realTimeScheduler().after(kPatience, {this, [this] { fade(); }});
  }
  ~Tap() override {
    // An opacity_ of 0 means that nothing was faded, so there is nothing to restore.
    if (widget_ && opacity_ > 0) widget_->setOpacity(opacity_);
  }
  bool isOn(const Widget& widget) const { return widget_.get() == &widget; }
  std::shared_ptr<const Whereabouts> askedFrom() const { return askedFrom_; }
  /// The click may have opened or closed a screen.
  void end() { *askedFrom_ = Whereabouts(); }

 private:
  void fade() {
    // The widget may be gone before the timer fires, hence the weak pointer.
    if (!widget_) return;
    opacity_ = widget_->getOpacity();
    widget_->setOpacity(opacity_ / 2);
  }

  engine::Weak<Widget> widget_;
  engine::Timer fade_;
  std::shared_ptr<Whereabouts> askedFrom_ = std::make_shared<Whereabouts>();
  int opacity_ = 0;  // the widget's own, while it is faded
};

namespace {

std::shared_ptr<TapRequest::Tap> present;  // while the click's function runs, or what follows its answers
bool isAnswering = false;                  // the latter
std::vector<const TapRequest*> unanswered;

}  // namespace

void TapRequest::click(Widget& widget, const engine::Callback& onClick) {
  const auto tap = std::make_shared<Tap>(widget);
  // Without a request nothing else owns the tap, so it ends with this function and a quick click
  // doesn't fade.
  run(tap, false, [&onClick] { onClick(); });
  tap->end();
}

void TapRequest::run(const std::shared_ptr<Tap>& tap, bool isAnswer, const std::function<void()>& act) {
  // The old values are kept and put back, so that runs can nest.
  const auto before = std::exchange(present, tap);
  const bool wasAnswering = std::exchange(isAnswering, isAnswer);
  if (tap) {
    tap->askedFrom()->follow(act);
  } else {
    engine::guarded(act);
  }
  present = before;
  isAnswering = wasAnswering;
}

bool TapRequest::isBusy(const Widget& widget) {
  return std::ranges::any_of(unanswered,
                             [&](const TapRequest* request) { return request->tap_->isOn(widget); });
}

std::shared_ptr<const Whereabouts> TapRequest::askedFrom() {
  return present ? present->askedFrom() : std::make_shared<Whereabouts>();
}

bool TapRequest::isRepeated(int command, const engine::Value& payload) {
  // What follows an answer may send the same request again; a fresh tap may not.
  return present && !isAnswering && std::ranges::any_of(unanswered, [&](const TapRequest* request) {
           return request->isFirst_ && request->command_ == command && request->payload_ == payload;
         });
}

bool TapRequest::isUnanswered(int command) {
  return std::ranges::any_of(unanswered, [&](const TapRequest* request) {
    return request->isFirst_ && request->command_ == command;
  });
}

std::shared_ptr<TapRequest> TapRequest::begin(int command, const engine::Value& payload) {
  return present ? std::make_shared<TapRequest>(present, command, payload) : nullptr;
}

void TapRequest::end(const std::shared_ptr<TapRequest>& request, const std::function<void()>& follow) {
  // Taken off the list before follow runs, so the answered request no longer counts as open there.
  if (request) std::erase(unanswered, request.get());
  run(request ? request->tap_ : nullptr, true, follow);
}

TapRequest::TapRequest(std::shared_ptr<Tap> tap, int command, const engine::Value& payload)
    : tap_(std::move(tap)), command_(command), payload_(payload), isFirst_(!isAnswering) {
  // The list doesn't own the request; the destructor removes the pointer if end never came.
  unanswered.push_back(this);
}

TapRequest::~TapRequest() { std::erase(unanswered, this); }
