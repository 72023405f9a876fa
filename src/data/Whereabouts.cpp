#include "data/Whereabouts.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "types/CommType.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

UIer* findFront() {
  const std::vector<UIer*> shown = Game->uiManager->getShowViewByDrawOrder();
  return shown.empty() ? nullptr : shown.front();
}

}  // namespace

Whereabouts::Whereabouts()
    : scene_(Game->getScenceIdx()), screen_(findFront()), time_(engine::deviceClock().steady()) {}

bool Whereabouts::isStillThere() const {
  constexpr double kCovered = 6;  // the loading wait comes after a second and goes after five
  const auto scene = Game->getScenceIdx();
  if (scene != scene_ && scene == SCENCE_ID::BATTLE) return false;
  return engine::deviceClock().steady() - time_ < kCovered || screen_.get() == findFront();
}
