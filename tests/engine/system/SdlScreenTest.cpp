/*
 * Feeds made-up SDL events to the screen and checks what arrives in the scene: touches in design
 * coordinates, key events and the wish to quit. Events wait in SDL's queue until poll() hands them
 * to the engine, without a frame. The fixture's listener keeps the position of each touch that
 * begins, moves or ends in single, in that order.
 */
#include <SDL.h>

#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/system/SdlScreen.h"
#include "support/OffscreenScreen.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

/// 40 × 80 pixels that show a design space of half that size.
class SdlScreenTest : public testing::Test {
 protected:
  SdlScreenTest() : engine(makeOffscreenScreen({40, 80})) {
    director().setVisibleSize({20, 40});
    scene = std::make_shared<Scene>();
    director().replaceScene(scene);
    const auto keep = [this](const Touch& touch) { single.push_back(touch.position); };
    scene->setTouchListener({.began = {scene.get(),
                                       [keep](const Touch& touch) {
                                         keep(touch);
                                         return true;
                                       }},
                             .moved = {scene.get(), keep},
                             .ended = {scene.get(), keep}});
  }

  static void pushMouse(SDL_EventType type, int x, int y) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
      event.motion.x = x;
      event.motion.y = y;
    } else {
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = x;
      event.button.y = y;
    }
    SDL_PushEvent(&event);
  }

  // SDL gives finger positions as parts of the window from 0 to 1, counted from the top left,
  // where the mouse has pixels.
  static void pushFinger(SDL_EventType type, int finger, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    event.tfinger.y = y;
    SDL_PushEvent(&event);
  }

  static void poll() { screen().pollInput(Engine::get()); }

  TestEngine engine;
  ScenePtr scene;
  std::vector<Vec2> single;
};

TEST_F(SdlScreenTest, TheMouseTouchesInDesignCoordinates) {
  pushMouse(SDL_MOUSEBUTTONDOWN, 30, 20);
  pushMouse(SDL_MOUSEMOTION, 32, 20);
  pushMouse(SDL_MOUSEBUTTONUP, 32, 80);
  poll();
  // Two pixels make one unit and y counts from the bottom: the pixel (30, 20) becomes 30 / 2 = 15
  // and (80 - 20) / 2 = 30.
  EXPECT_THAT(single, testing::ElementsAre(Vec2{15, 30}, Vec2{16, 30}, Vec2{16, 0}));
}

TEST_F(SdlScreenTest, ThePictureStandsInTheMiddleOfAWindowOfAnotherShape) {
  // The height allows a scale of only 40 / 40 = 1, so the picture is 20 pixels wide with (100 -
  // 20) / 2 = 40 free on each side. The pixel x = 40 is its left edge and 60 its right.
  SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 100, 40);
  pushMouse(SDL_MOUSEBUTTONDOWN, 40, 40);
  pushMouse(SDL_MOUSEBUTTONUP, 60, 0);
  pushFinger(SDL_FINGERDOWN, 1, 0.5F, 0.5F);
  poll();
  EXPECT_THAT(single, testing::ElementsAre(Vec2{0, 0}, Vec2{20, 40}, Vec2{10, 20}));
}

TEST_F(SdlScreenTest, FingersThatMoveWithinAFrameCountOnceEach) {
  std::vector<Touches> moves;
  // Works on a copy, so the single-touch callbacks stay and allMoved joins them.
  TouchListener listener = *scene->getTouchListener();
  listener.allMoved = {scene.get(), [&moves](const Touches& together) { moves.push_back(together); }};
  scene->setTouchListener(listener);
  pushFinger(SDL_FINGERDOWN, 1, 0, 0);
  pushFinger(SDL_FINGERDOWN, 2, 1, 1);
  for (const float way : {0.25F, 0.5F}) {
    pushFinger(SDL_FINGERMOTION, 1, way, way);
    pushFinger(SDL_FINGERMOTION, 2, 1 - way, 1 - way);
  }
  poll();
  ASSERT_EQ(moves.size(), 1U);
  ASSERT_EQ(moves[0].size(), 2U);
  // The step starts where the finger was before both moves, (0, 40), and not at (5, 30), where the
  // first one took it.
  EXPECT_EQ(moves[0][0].previous, (Vec2{0, 40}));
  EXPECT_EQ(moves[0][0].position, (Vec2{10, 20}));
  EXPECT_EQ(moves[0][1].previous, (Vec2{20, 0}));
}

/// The player chooses by them among words.
TEST_F(SdlScreenTest, AnInputMethodKeepsTheKeysUntilTheWordIsThere) {
  int keys = 0;
  events().listen(EngineEvent::kKeyPressed, {scene.get(), [&keys](const Value&) { ++keys; }});
  // Tells whether a key press got through, and sets the count back for the next one.
  const auto press = [&keys] {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_RETURN;
    SDL_PushEvent(&event);
    poll();
    return std::exchange(keys, 0) > 0;
  };
  // Sets only the first character of the text, in the field that belongs to the type; '\0' makes
  // it empty.
  const auto compose = [](SDL_EventType type, char letter) {
    SDL_Event event{};
    event.type = type;
    (type == SDL_TEXTEDITING ? event.edit.text : event.text.text)[0] = letter;
    SDL_PushEvent(&event);
  };
  EXPECT_TRUE(press());
  for (const SDL_EventType end : {SDL_TEXTEDITING, SDL_TEXTINPUT}) {  // given up, or chosen
    compose(SDL_TEXTEDITING, 'q');
    EXPECT_FALSE(press());
    // An empty editing text gives the word up and an input text delivers it. Either way the keys
    // have to work again.
    compose(end, end == SDL_TEXTINPUT ? 'q' : '\0');
    EXPECT_TRUE(press());
  }
  compose(SDL_TEXTEDITING, 'q');
  poll();
  // Ending the text input must end the unfinished word too, or the keys would stay withheld.
  screen().stopTextInput();
  EXPECT_TRUE(press());
}

TEST_F(SdlScreenTest, KeysAreNamedAndClosingTheWindowQuits) {
  std::string key;
  events().listen(EngineEvent::kKeyReleased,
                  {scene.get(), [&key](const Value& data) { key = data.toText(); }});
  SDL_Event event{};
  event.type = SDL_KEYUP;
  event.key.keysym.sym = SDLK_ESCAPE;
  SDL_PushEvent(&event);
  event = {.type = SDL_QUIT};
  SDL_PushEvent(&event);
  // Both events are handled in one go, and the key is still reported although the window closes.
  poll();
  EXPECT_EQ(key, "Escape");
  EXPECT_TRUE(Engine::get().isQuitting());
}

}  // namespace
}  // namespace engine
