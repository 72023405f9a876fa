/*
 * Feeds lists of members to a crowd and checks where their figures stand, how they move and who is
 * reported as settled. An update adds figures for new ids, sends known ones walking and takes away
 * those no longer listed. Counters stand in the callbacks for dressing and for holds, so reuse of
 * a figure and release of a hold can be seen from outside.
 */
#include <gmock/gmock.h>

#include "GameClass.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Lookup.h"
#include "support/PlayTest.h"
#include "ui/common/Actor.h"
#include "ui/common/Crowd.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::Vec2;
using engine::Widget;
using testing::ElementsAre;

class CrowdTest : public PlayTest {
 protected:
  CrowdTest() { engine::director().replaceScene(scene_); }

  static CrowdMember member(std::int64_t id, Vec2 place) {
    return {.id = id, .look = {.uid = id, .dh = 1, .name = "道友", .sex = 1, .title = 0}, .place = place};
  }
  void update(const std::vector<CrowdMember>& members) {
    crowd_.update(members, {this, [this](Widget&, std::int64_t id) { settled_.push_back(id); }});
  }
  std::string stateOf(std::int64_t id) {
    return crowd_.find(id)->getPart<PlayerComp>()->getSpine()->getState();
  }

  std::shared_ptr<engine::Scene> scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<Widget> model_ = engine::layouts().load("ui/common/player.csb");
  // These counters are declared above crowd_ and so outlive it; a Hold released when the crowd is
  // destroyed still has a live number to lower.
  int holds_ = 0;
  int dressed_ = 0;
  // Taking a hold raises holds_ and releasing it lowers it again, so holds_ is the number open at
  // the moment.
  Crowd crowd_{*model_, *scene_, {.dress = {this, [this](Widget&) { ++dressed_; }}, .hold = [this] {
                                    return ++holds_, Hold{{this, [this] { --holds_; }}};
                                  }}};
  std::vector<std::int64_t> settled_;
};

TEST_F(CrowdTest, FiguresFollowTheList) {
  update({member(1, {100, 100}), member(2, {200, 100})});
  EXPECT_THAT(settled_, ElementsAre(1, 2)) << "who is new stands at once";
  EXPECT_EQ(crowd_.find(3), nullptr);

  settled_.clear();
  // Member 1 has 300 to go and isn't settled yet, so this update reports just member 2. Half a
  // second later he is near 250, which makes about 300 units a second.
  update({member(1, {400, 100}), member(2, {200, 100})});
  EXPECT_THAT(settled_, ElementsAre(2));
  play(0.5);
  EXPECT_NEAR(crowd_.find(1)->getPositionX(), 250, 20);
  EXPECT_EQ(stateOf(1), "afloat");
  // The walk to 400 is redirected to 280, some 30 units away, and ends within the 0.3 s. Member 2
  // is reported by the update itself and member 1 on arrival, hence 2, 2, 1.
  update({member(1, {280, 100}), member(2, {200, 100})});
  play(0.3);
  EXPECT_EQ(crowd_.find(1)->getPosition(), Vec2(280, 100)) << "a new place replaces the one before";
  EXPECT_EQ(stateOf(1), "idle");
  EXPECT_THAT(settled_, ElementsAre(2, 2, 1));
  EXPECT_EQ(holds_, 0);
}

TEST_F(CrowdTest, WhoLeavesOnHisWayMakesRoomForSomebodyElse) {
  update({member(1, {0, 100})});
  update({member(1, {900, 100})});
  EXPECT_EQ(holds_, 1);
  // This pointer stays usable after the member has left, because the crowd keeps the figure for
  // the next newcomer.
  Widget* const figure = crowd_.find(1);
  update({});
  EXPECT_EQ(holds_, 0);
  EXPECT_FALSE(figure->isRunning());
  update({member(2, {300, 300})});
  // A second would carry the old walk on towards 900 if it had survived. The figure stays at its
  // new place, and the broken-off walk never reports member 1 a second time.
  play(1);
  EXPECT_EQ(crowd_.find(2), figure);
  EXPECT_EQ(figure->getPosition(), Vec2(300, 300));
  // A reused figure is dressed again for its new owner.
  EXPECT_EQ(dressed_, 2);
  EXPECT_THAT(settled_, ElementsAre(1, 2));
}

TEST_F(CrowdTest, ThePlayersOwnFigureIsTheScreensAffair) {
  const std::int64_t self = Game->playerDB->getPlayerUid().toInt();
  update({member(self, {0, 0})});
  EXPECT_EQ(crowd_.find(self), nullptr);
  // The player's own figure gets in by add alone: update neither creates it nor moves it.
  crowd_.add(member(self, {50, 50}));
  update({member(self, {400, 0})});
  play(0.5);
  EXPECT_EQ(crowd_.find(self)->getPosition(), Vec2(50, 50));
}

}  // namespace
