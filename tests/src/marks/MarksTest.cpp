#include <set>

#include "config/GameSystemConfig.h"
#include "data/SystemKind.h"
#include "engine/scene/EventDispatcher.h"
#include "support/MarkWalk.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

namespace {

std::set<int> markedSystems() {
  std::set<int> types;
  for (const auto& [type, walk] : MarkWalk::all()) types.insert(type);
  return types;
}

/// Marks that don't go are marks that nobody looks at.
TEST_P(MarkTest, GoesByTaps) {
  MarkWalk::all().at(GetParam())(*this);
  Game->uiManager->closeAllView();
  play(1);
  EXPECT_EQ(waiting(), 0);
  // What shows is what the stores say.
  const auto marks = visibleMarks();
  engine::events().dispatch(GlobalEvent::NOTIFY_HUD);
  play(1);
  EXPECT_EQ(marks, visibleMarks());
}
INSTANTIATE_TEST_SUITE_P(Systems, MarkTest, testing::ValuesIn(markedSystems()));

TEST(MarkWalkTest, EachSystemThatCountsHasOne) {
  const TestEngine engine;
  loadShippedTables();
  for (const GameSystemConfigRow& row : GameSystemConfig.getRows()) {
    const int type = static_cast<int>(row.type);
    if (type == E_SYSTEM_TYPE::QUICK_FIGHT) continue;  // leads nowhere but in a test of buttons
    EXPECT_TRUE(!systemKind(type).waiting || MarkWalk::all().contains(type))
        << row.name << " counts what waits: a MarkWalk in tests/src/marks/ should tap it away";
  }
}

}  // namespace
