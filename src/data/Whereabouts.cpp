#include "data/Whereabouts.h"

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

UIer* findFront() { return Game && Game->uiManager ? Game->uiManager->getFront() : nullptr; }

int last = 0;
int leading = 0;  // what he has asked for from there has changed the screen in front

}  // namespace

Whereabouts::Whereabouts()
    : scene_(findScene()), screen_(findFront()), time_(engine::deviceClock().steady()), order_(++last) {}

bool Whereabouts::isStillThere() const {
  constexpr double kCovered = 6;  // the loading wait comes after a second and goes after five
  const auto scene = findScene();
  if (scene != scene_ && scene == SCENCE_ID::BATTLE) return false;
  const bool isCovered = order_ >= leading && engine::deviceClock().steady() - time_ < kCovered;
  return isCovered || screen_.get() == findFront();
}

void Whereabouts::follow(const std::function<void()>& act) const {
  const engine::Weak<UIer> before(findFront());
  engine::guarded(act);
  if (before.get() != findFront()) leading = std::max(leading, order_);
}
