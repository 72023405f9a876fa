/*
 * Sends raw touches to the floating button and checks where it comes to rest and whether the panel
 * opens. The button reads and stores its place through the owner, so the tests need only look
 * there.
 */
#include "engine/scene/TouchDispatcher.h"
#include "support/TestGame.h"
#include "ui/esq/EsqCom.h"
#include "ui/esq/EsqUI.h"

namespace {

using engine::Vec2;

struct Owner : EsqCom {
  Vec2 getEsqPos() const override { return place; }
  void setEsqPos(Vec2 position) override { place = position; }
  void openEsqUI() override { ++opened; }

  Vec2 place{100, 100};
  int opened = 0;
};

/// A button of 72 by 72.
class EsqUITest : public ::testing::Test {
 protected:
  EsqUITest() {
    Game->esqCom = &owner_;
    game_.enterScene();
    std::make_shared<EsqUI>()->addToScene();
  }

  void drag(std::initializer_list<Vec2> way) {
    engine::touches().began(0, *way.begin());
    for (const Vec2 place : way) engine::touches().moved({{0, place}});
    engine::touches().ended(0, *(way.end() - 1));
  }
  void expectAt(Vec2 place) const {
    EXPECT_NEAR(owner_.place.x, place.x, 0.01);
    EXPECT_NEAR(owner_.place.y, place.y, 0.01);
  }

  // Declared before the game, so it is destroyed after it and the game's pointer to it stays
  // valid.
  Owner owner_;
  TestGame game_;
};

TEST_F(EsqUITest, SlidesToTheNearestEdge) {
  drag({{100, 100}, {300, 600}, {500, 600}});
  game_.engine.play(0.1);
  expectAt({100, 100});  // still on its way
  game_.engine.play(0.3);
  // The button's centre rests half its width from the edge: 640 - 36 = 604.
  expectAt({604, 600});
  EXPECT_EQ(owner_.opened, 0);
  drag({{604, 600}, {200, 200}});  // as far to the left as to the bottom
  game_.engine.play(1);
  expectAt({36, 200});
}

TEST_F(EsqUITest, ATapOpensThePanel) {
  drag({{90, 110}});
  drag({{90, 110}});  // while it slides
  game_.engine.play(1);
  EXPECT_EQ(owner_.opened, 2);
  expectAt({36, 110});
  // The button now rests around x = 36, so a touch at 200 misses it.
  drag({{200, 110}});
  EXPECT_EQ(owner_.opened, 2);
}

TEST_F(EsqUITest, StaysOnTheScreen) {
  // The last move would leave the screen and is dropped whole, or x would end at 330. From 320,
  // 1090 the top is nearest.
  drag({{100, 100}, {320, 1090}, {330, 1120}});
  game_.engine.play(1);
  expectAt({320, 1100});
}

}  // namespace
