#include "data/Whereabouts.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "types/CommType.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// Widgets are tapped without a game as well, in tests.
std::optional<int> findScene() { return Game ? Game->getScenceIdx() : std::nullopt; }

UIer* findFront() { return Game && Game->uiManager ? Game->uiManager->getWatched() : nullptr; }

int taps = 0;
// The latest of them that has changed the screen in front, and what that is since any of them did.
int leading = 0;
engine::Weak<UIer> ledTo;

}  // namespace

Whereabouts::Whereabouts()
    : scene_(findScene()), screen_(findFront()), time_(engine::deviceClock().steady()), tap_(++taps) {}

/// He may have waited where an earlier tap's late answer has led him meanwhile, or another answer to his own.
bool Whereabouts::isStillThere() const {
  constexpr double kCovered = 6;  // the loading wait comes after a second and goes after five
  const auto scene = findScene();
  if (scene != scene_ && scene == SCENCE_ID::BATTLE) return false;
  const UIer* const front = findFront();
  if (front == screen_.get()) return true;
  if (tap_ < leading) return false;
  return front == ledTo.get() || engine::deviceClock().steady() - time_ < kCovered;
}

void Whereabouts::follow(const std::function<void()>& act) const {
  const engine::Weak<UIer> before(findFront());
  engine::guarded(act);
  UIer* const front = findFront();
  if (before.get() == front) return;
  leading = std::max(leading, tap_);
  ledTo = front;
}
