#include "data/Whereabouts.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "types/CommType.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// Widgets are tapped without a game as well, in tests.
std::optional<int> findScene() { return Game ? Game->getScenceIdx() : std::nullopt; }

UIer* findFront() {
  if (!Game || !Game->uiManager) return nullptr;
  const std::vector<UIer*> shown = Game->uiManager->getShowViewByDrawOrder();
  return shown.empty() ? nullptr : shown.front();
}

}  // namespace

Whereabouts::Whereabouts()
    : scene_(findScene()), screen_(findFront()), time_(engine::deviceClock().steady()) {}

bool Whereabouts::isStillThere() const {
  constexpr double kCovered = 6;  // the loading wait comes after a second and goes after five
  const auto scene = findScene();
  if (scene != scene_ && scene == SCENCE_ID::BATTLE) return false;
  return engine::deviceClock().steady() - time_ < kCovered || screen_.get() == findFront();
}
