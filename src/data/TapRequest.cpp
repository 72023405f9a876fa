#include "data/TapRequest.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/widgets/Widget.h"

using engine::Widget;

namespace {

engine::Weak<Widget> clicked;  // while its function runs
std::vector<const TapRequest*> unanswered;

}  // namespace

void TapRequest::click(Widget& widget, const engine::Callback& onClick) {
  const auto before = std::exchange(clicked, &widget);
  engine::guarded(onClick);
  clicked = before;
}

bool TapRequest::isBusy(const Widget& widget) {
  return std::ranges::any_of(unanswered,
                             [&](const TapRequest* request) { return request->widget_.get() == &widget; });
}

bool TapRequest::isRepeated(int command, const engine::Value& payload) {
  return clicked && std::ranges::any_of(unanswered, [&](const TapRequest* request) {
           return request->command_ == command && request->payload_ == payload;
         });
}

std::shared_ptr<TapRequest> TapRequest::begin(int command, const engine::Value& payload) {
  return clicked ? std::make_shared<TapRequest>(*clicked.get(), command, payload) : nullptr;
}

TapRequest::TapRequest(Widget& widget, int command, const engine::Value& payload)
    : widget_(&widget), command_(command), payload_(payload) {
  constexpr double kPatience = 0.2;  // most answers come sooner, and nothing flickers
  unanswered.push_back(this);
  const auto fade = [this] {
    if (!widget_) return;
    opacity_ = widget_->getOpacity();
    widget_->setOpacity(opacity_ / 2);
  };
  fade_ = engine::realTimeScheduler().after(kPatience, {this, fade});
}

TapRequest::~TapRequest() {
  std::erase(unanswered, this);
  if (widget_ && opacity_ > 0) widget_->setOpacity(opacity_);
}
