/*
 * Attaches player and role figures to panels of real layouts and checks how they look, speak and
 * act. The player's own figure takes its look from the game's record and refreshes on events,
 * while other figures keep the look they were given until initPlayer replaces it. A role loads its
 * model after being attached, so time has to pass before it shows.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/common/Actor.h"
#include "ui/common/PlayerComp.h"
#include "ui/common/RoleComp.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::get;
using engine::Value;
using engine::Widget;

/// Figures on panels of a layout.
class FiguresTest : public PlayTest {
 protected:
  FiguresTest() { engine::director().replaceScene(scene_); }
  std::shared_ptr<Widget> show(const std::string& layout) {
    auto panel = engine::layouts().load(layout);
    scene_->addChild(panel);
    return panel;
  }

  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
};

TEST_F(FiguresTest, ThePlayersFigureFollowsHisRecord) {
  becomeNewcomer();
  const auto panel = show("ui/common/player.csb");
  // An empty look makes this figure follow the player's record, which holds no role yet, so the
  // panel stays hidden.
  auto& own = panel->attach<PlayerComp>(PlayerLook{});
  EXPECT_FALSE(panel->isVisible()) << "the role isn't made yet";

  const auto other = show("ui/common/player.csb");
  auto& friendly = other->attach<PlayerComp>(PlayerLook{.uid = 77, .dh = 3100, .name = "云海", .sex = 1});
  Game->playerCom->c2sCreateRole(2, "青衣");
  play();
  // These events tell figures that the record has changed. The figure with uid 77 hears them too
  // and must keep its own name.
  engine::events().dispatch(GlobalEvent::create_role_event);
  engine::events().dispatch(GlobalEvent::ON_GET_PLAYER_DATA);
  EXPECT_TRUE(panel->isVisible());
  EXPECT_EQ(own.getPlayerName(), "青衣");
  EXPECT_EQ(get<engine::Text>(*other, "txtName").getString(), "云海");

  own.move();
  EXPECT_EQ(own.getSpine()->getState(), "afloat");
  // A look with sex 0 can't be shown and hides the figure. The next look makes the same component
  // visible again and adds one title.
  friendly.initPlayer({.uid = 78, .sex = 0});
  EXPECT_FALSE(other->isVisible());
  friendly.initPlayer({.uid = 79, .sex = 2, .title = 3002});
  EXPECT_TRUE(other->isVisible()) << "a figure can be used for somebody else";
  EXPECT_EQ(get<Widget>(*other, "title").getChildren().size(), 1);
}

TEST_F(FiguresTest, ARoleSpeaksAndActs) {
  const auto panel = show("ui/common/role.csb");
  auto& role = panel->attach<RoleComp>(RoleComp::Args{.path = "battle/model/2105/skeleton"});
  auto& bubble = get<Widget>(*panel, "bubble");
  const auto& board = get<Widget>(bubble, "board");
  EXPECT_FALSE(panel->isVisible());
  play(0.2);
  EXPECT_TRUE(panel->isVisible());

  role.speak("");
  EXPECT_FALSE(bubble.isVisible());
  role.speak("且慢");
  // The width for a short text, to compare with the longer one: the board grows with its text, but
  // to no more than 190.
  const float width = board.getContentWidth();
  play(2);
  role.speak("这位道友，前面是云梦泽，夜里莫要独行。");
  EXPECT_GT(board.getContentWidth(), width);
  EXPECT_LE(board.getContentWidth(), 190);
  // The second text is now 2 s old, while the first one's time would have run out one second into
  // it. The bubble goes when the second text reaches about 3 s.
  play(2);
  EXPECT_TRUE(bubble.isVisible()) << "each text has its time";
  play(1.1);
  EXPECT_FALSE(bubble.isVisible());

  int ended = 0;
  role.playAnim("attack", {this, [&] { ++ended; }});
  // Six seconds would leave room for the animation to end more than once if it were repeated; the
  // callback has to come a single time.
  play(6);
  EXPECT_EQ(ended, 1);
}

}  // namespace
