/*
 * Tests the training ground, where companions gain experience from time spent in a place or from
 * cards. begin() sets up the building and two places on the server and fetches city and
 * companions. Orders then go through com_, and the results are read from it and from
 * Game->attendantDB after play() has brought the answers.
 */
#include "config/BreachConfig.h"
#include "server/HomeCity.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

using testing::ElementsAre;
using testing::Pair;
using namespace JLT_ITEM_STATE;

class CCJuLingTaiComTest : public PlayTest {
 protected:
  /// Whose training ground is at a level.
  void begin(int level) {
    // Places 1 and 2 are open and empty whatever the level. This is set on the server, so com_
    // knows of it only after the requests and play().
    auto& city = server_.player().of<server::HomeCity>();
    city.buildings[91].level = level;
    city.training = {{1, {}}, {2, {}}};
    Game->slgCom->reqParams();
    Game->ccBuildingCom->reqBuidingsInfo();
    Game->attendantCom->reqAttendantsList();
    play();
  }
  std::vector<std::pair<int, int>> slots() const {
    std::vector<std::pair<int, int>> list;
    for (const TrainingSlot& slot : com_.getPosDataList()) list.emplace_back(slot.pos, slot.state);
    return list;
  }

  CCJuLingTaiCom& com_ = *Game->ccJuLingTaiCom;
};

TEST_F(CCJuLingTaiComTest, ShowsTheNextPlaceOfEachKind) {
  begin(1);
  // Places 4 and 5 are missing because 3, the next of their kind, is still locked; 6 is the first
  // of the other kind.
  EXPECT_THAT(slots(),
              ElementsAre(Pair(1, NEED_TRAIN), Pair(2, NEED_TRAIN), Pair(3, LOCKED), Pair(6, LOCKED)));
  server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP, 3}});
  play();
  // With VIP 3 place 6 can be unlocked. It moves ahead of the locked 3, and 7 appears as the next
  // of its kind.
  EXPECT_THAT(slots(), ElementsAre(Pair(1, NEED_TRAIN), Pair(2, NEED_TRAIN), Pair(6, NEED_UNLOCK),
                                   Pair(3, LOCKED), Pair(7, LOCKED)));
}

TEST_F(CCJuLingTaiComTest, CompanionsLeaveWithTheirExperience) {
  constexpr int kBeginner = 2107;
  constexpr int kOther = 2210;
  begin(15);
  // Looks the companion up again at each call, so the level is the current one.
  const auto levelOf = [](int tid) { return Game->attendantDB->getAttendantDataByTid(tid)->level; };
  const int before = levelOf(kOther);
  com_.reqUseExpCard(kOther);
  com_.reqSelectToTrain(1, kBeginner);
  play();
  EXPECT_GT(levelOf(kOther), before);
  // One of the two places is taken, and whoever trains there can't be chosen again.
  EXPECT_EQ(com_.getNeedTrainNum(), 1);
  for (const AttendantPtr& other : com_.getSortedAttList()) EXPECT_NE(other->tid, kBeginner);

  game_.engine.play(12 * 3600 + 60, 10);
  EXPECT_EQ(com_.getTrainOverAttNum(), 1);
  // Companion 0 empties place 1, so both places are free afterwards.
  com_.reqSelectToTrain(1, 0);
  play();
  EXPECT_GT(levelOf(kBeginner), 1);
  EXPECT_EQ(com_.getNeedTrainNum(), 2);
}

TEST_F(CCJuLingTaiComTest, NothingIsLearntInVain) {
  constexpr int kBeginner = 2107;  // whose first breakthrough is due at level 10
  begin(15);
  const auto beginner = [] { return Game->attendantDB->getAttendantDataByTid(kBeginner); };
  com_.reqSelectToTrain(1, kBeginner);
  play();
  const std::int64_t before = beginner()->totalExp.value_or(0);
  game_.engine.play(180, 1);
  EXPECT_GT(beginner()->totalExp.value_or(0), before) << "the progress shows while he trains";
  for (int i = 0; i < 10; ++i) com_.reqUseExpCard(kBeginner);
  play();
  // The level at which he is held until the breakthrough, after ten cards have been used on him.
  const int waiting = beginner()->level;
  server::Player& player = server_.player();
  // Grants just what step 0 consumes, so the breakthrough can't fail for want of materials.
  player.grant(BreachConfig.findStep(kBeginner, 0)->consume);
  Game->attendantCom->attendantReqToBreach(kBeginner, 0);
  play();
  EXPECT_GT(beginner()->level, waiting + 1) << "what was left over counts after the breakthrough";
}

}  // namespace
