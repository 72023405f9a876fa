/*
 * Moves queued messages onto the screen as tips, one per scheduled look at the queue; a push and a
 * leaving tip each schedule such a look.
 */
#include "ui/common/TipStack.h"

#include "engine/Engine.h"
#include "engine/scene/Scheduler.h"
#include "ui/common/MsgTip.h"

void TipStack::push(TipMessage message) {
  waiting_.push_back(std::move(message));
  showNext();
}

/// A tip may have left because its scene does, so the next one waits for the next frame.
void TipStack::showNext() {
  constexpr std::size_t kMost = 3;
  const auto show = [this] {
    // Checked when the call runs: with three tips up, the message stays queued until a remove.
    if (waiting_.empty() || shown_.size() >= kMost) return;
    const auto tip = std::make_shared<MsgTip>(*this, std::move(waiting_.front()));
    waiting_.pop_front();
    tip->addToScene(UIZorder::MsgTips);
  };
  engine::scheduler().after(0, {this, show});
}

void TipStack::add(MsgTip& tip) {
  shown_.push_back(&tip);
  place();
}

void TipStack::remove(const MsgTip& tip) {
  std::erase(shown_, &tip);
  place();
  showNext();
}

// Heights 40 and 60 give top 100, so the older tip gets y 80 and the newer 30.
void TipStack::place() {
  float top = 0;
  for (const MsgTip* tip : shown_) top += tip->getHeight();
  for (MsgTip* tip : shown_) {
    tip->setPositionY(top - tip->getHeight() / 2);
    top -= tip->getHeight();
  }
}
