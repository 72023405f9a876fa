#include "data/Whereabouts.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "types/CommType.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// Widgets are tapped without a game as well, in tests.
std::optional<int> findScene() { return Game ? Game->getScenceIdx() : std::nullopt; }

/// Notices of the world map come and go by themselves.
bool isNotice(const UIer* screen) {
  return screen->getClassName() == "CCSlgBeAttack" || screen->getClassName() == "CCSlgLogNotify";
}

UIer* findFront() {
  if (!Game || !Game->uiManager) return nullptr;
  const std::vector<UIer*> shown = Game->uiManager->getShowViewByDrawOrder();
  const auto front = std::ranges::find_if_not(shown, isNotice);
  return front == shown.end() ? nullptr : *front;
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
