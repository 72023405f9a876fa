/*
 * Runs a window and its GLES 2 context through SDL: the queue of events becomes touches, keys and
 * text for the scene, and the director's scene is drawn into the middle of the window. Three
 * measures meet here: the scene's units with y upwards, the picture's size in `pixels_`, and the
 * window's present size, which the user may change; getPlace and toScene lead from one to the
 * other. render fills the back buffer and show swaps it, so whatever is to be read from the card
 * must be read between the two.
 */
#include "engine/system/SdlScreen.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <memory>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/draw/GlRenderer.h"
#include "engine/draw/Png.h"
#include "engine/draw/Programs.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Node.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {
namespace {

/// What the card has drawn, rows from the top.
Image readPixels(Size size) {
  Image image{static_cast<int>(size.width), static_cast<int>(size.height), {}};
  const std::size_t row = static_cast<std::size_t>(image.width) * 4;
  image.pixels.resize(row * static_cast<std::size_t>(image.height));
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  // GL gives the lowest row first, so rows change places from both ends towards the middle. Of 5
  // rows, 0 and 4 are swapped, then 1 and 3; after that `foot - top` is one row and the middle one
  // stays.
  for (auto top = image.pixels.begin(), foot = image.pixels.end();
       foot - top >= 2 * static_cast<long>(row);) {
    foot -= static_cast<long>(row);
    std::swap_ranges(top, top + static_cast<long>(row), foot);
    top += static_cast<long>(row);
  }
  return image;
}

/// The size itself, or the largest of its shape for which the display has room.
Size fitToDisplay(Size pixels) {
  constexpr int kTitleBar = 40;
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) != 0) return pixels;
  // The 1 keeps a small window from being enlarged. 640 x 1136 where 1920 x 1040 is free gives a
  // scale of 1000 / 1136, and so 563 x 1000.
  const float scale = std::min({1.0F, static_cast<float>(room.w) / pixels.width,
                                static_cast<float>(room.h - kTitleBar) / pixels.height});
  return {std::round(pixels.width * scale), std::round(pixels.height * scale)};
}

}  // namespace

SdlScreen::SdlScreen(const std::string& title, Size pixels, bool visible)
    : pixels_(pixels), visible_(visible) {
  // SDL chooses its driver while the video part starts, so this hint has to come before
  // SDL_InitSubSystem.
  if (!visible) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  // Otherwise SDL would catch SIGINT and SIGTERM and turn them into SDL_QUIT events.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // an input method shows the letters that become a word
  const auto require = [](bool isOk) {
    if (!isOk) throw Error(std::string("there can be no window: ") + SDL_GetError());
  };
  require(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0);
  // Without a display SDL is content to draw where nobody sees it.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (visible && (driver == "offscreen" || driver == "dummy")) throw Error("there is no display");
  // These attributes count for windows and contexts made after them, so they stand before
  // SDL_CreateWindow.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  // Only a visible window is bound to the display's room; an off-screen one keeps the size that
  // was asked for.
  if (visible) pixels_ = fitToDisplay(pixels);
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                             static_cast<int>(pixels_.width), static_cast<int>(pixels_.height),
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
  require(window_ != nullptr);
  SDL_StopTextInput();  // until a field asks for it
  context_ = SDL_GL_CreateContext(window_);
  require(context_ != nullptr);
  SDL_GL_SetSwapInterval(0);  // the engine keeps the pace
  // GL objects need a current context, which SDL_GL_CreateContext has just provided. The renderer
  // is built on the programs and so comes second.
  programs_ = std::make_unique<Programs>();
  renderer_ = std::make_unique<GlRenderer>(*programs_);
}

SdlScreen::~SdlScreen() {
  // The reverse of the order in which they were made: the renderer goes before its programs, and
  // both while the context still exists.
  renderer_.reset();
  programs_.reset();
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size SdlScreen::getWindowSize() const {
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(window_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

// The largest rectangle of the picture's shape that fits the window, centred on whole pixels. A
// picture of 640 x 1136 in a window of 1280 x 1136 has scale 1 and stands at x = 320, y = 0.
Rect SdlScreen::getPlace() const {
  const Size window = getWindowSize();
  const float scale = std::min(window.width / pixels_.width, window.height / pixels_.height);
  const Size size{std::round(pixels_.width * scale), std::round(pixels_.height * scale)};
  return {std::floor((window.width - size.width) / 2), std::floor((window.height - size.height) / 2),
          size.width, size.height};
}

// Turns y over, as the window counts downwards and the scene upwards. With the picture at x = 320,
// 640 x 1136 large, and a scene of 320 x 568, pixel (640, 284) becomes (160, 426). Points beside
// the picture give places outside the scene; they are not clamped.
Vec2 SdlScreen::toScene(Vec2 pixel) const {
  const Rect place = getPlace();
  const Size scene = director().getVisibleSize();
  return {(pixel.x - place.x) / place.width * scene.width,
          (1 - (pixel.y - place.y) / place.height) * scene.height};
}

void SdlScreen::pollInput(Engine& engine) {
  std::map<int, Vec2> moved;  // where each finger is by now
  // Hands on all gathered moves in one call and leaves the map empty, so that none is sent twice.
  // It runs before an event of another kind, so that a finger's last move is known before it is
  // lifted, and once after the loop for what is left.
  const auto flushMoves = [&moved] {
    std::vector<TouchDispatcher::Finger> fingers;
    for (const auto& [id, position] : std::exchange(moved, {})) fingers.push_back({id, position});
    if (!fingers.empty()) touches().moved(fingers);
  };
  const auto mouse = [this](int x, int y) { return toScene({static_cast<float>(x), static_cast<float>(y)}); };
  // SDL gives a finger's place as a fraction of the window, from 0 to 1, but the mouse's in window
  // coordinates.
  const auto finger = [this](const SDL_TouchFingerEvent& touch) {
    const Size window = getWindowSize();
    return toScene({touch.x * window.width, touch.y * window.height});
  };
  SDL_Event event;
  while (SDL_PollEvent(&event) != 0) {
    // Moves that follow one another in the queue count as one event, so that a pinch stays whole.
    if (event.type != SDL_FINGERMOTION && event.type != SDL_MOUSEMOTION) flushMoves();
    switch (event.type) {
      case SDL_QUIT:
        engine.quit();
        break;
      case SDL_FINGERDOWN:
        touches().began(static_cast<int>(event.tfinger.fingerId), finger(event.tfinger));
        break;
      case SDL_FINGERMOTION:
        moved[static_cast<int>(event.tfinger.fingerId)] = finger(event.tfinger);
        break;
      case SDL_FINGERUP:
        touches().ended(static_cast<int>(event.tfinger.fingerId), finger(event.tfinger));
        break;
      case SDL_MOUSEBUTTONDOWN:
        // SDL also makes mouse events out of touches. Without the check for SDL_TOUCH_MOUSEID one
        // tap would begin two touches.
        if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID) {
          touches().began(Touch::kMouse, mouse(event.button.x, event.button.y));
        }
        break;
      case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
          moved[Touch::kMouse] = mouse(event.motion.x, event.motion.y);
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID) {
          touches().ended(Touch::kMouse, mouse(event.button.x, event.button.y));
        }
        break;
      case SDL_MOUSEWHEEL: {
        int x = 0;
        int y = 0;
        SDL_GetMouseState(&x, &y);
        touches().turnWheel(mouse(x, y), {event.wheel.preciseX, event.wheel.preciseY});
        break;
      }
      case SDL_TEXTEDITING:
        // An empty text means that the composition is over, for example when it was cancelled, and
        // keys count again.
        isComposing_ = event.edit.text[0] != '\0';
        break;
      case SDL_TEXTINPUT:
        isComposing_ = false;
        events().dispatch(EngineEvent::kTextTyped, event.text.text);
        break;
      case SDL_KEYDOWN:
        // While letters are being put together the keys belong to the input method; a backspace
        // would otherwise reach the field too. Releases are reported all the same.
        if (isComposing_) break;
        // The pasted text is dispatched before the key press that caused it.
        if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL) != 0) paste();
        events().dispatch(EngineEvent::kKeyPressed, SDL_GetKeyName(event.key.keysym.sym));
        break;
      case SDL_KEYUP:
        events().dispatch(EngineEvent::kKeyReleased, SDL_GetKeyName(event.key.keysym.sym));
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_EXPOSED ||
            event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
          // draw does nothing while the scene is unchanged, so a window that was uncovered or
          // resized has to ask for a new picture.
          director().redraw();
        } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
          events().dispatch(EngineEvent::kBackground);
        } else if (event.window.event == SDL_WINDOWEVENT_RESTORED) {
          events().dispatch(EngineEvent::kForeground);
        }
        break;
      default:
        break;
    }
  }
  flushMoves();
}

// SDL wants the upper left corner in window coordinates, while the field's y is its lower edge in
// the scene. With a scene 568 high, scale 2 and the picture at 0, a field at y = 500 with height
// 30 starts at (568 - 500 - 30) * 2 = 76.
void SdlScreen::startTextInput(const Rect& field) {
  const Size scene = director().getVisibleSize();
  const Rect picture = getPlace();
  const float scale = picture.width / scene.width;
  const auto toPixels = [scale](float from, float length) { return static_cast<int>(from + length * scale); };
  const SDL_Rect place{toPixels(picture.x, field.x),
                       toPixels(picture.y, scene.height - field.y - field.height), toPixels(0, field.width),
                       toPixels(0, field.height)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

void SdlScreen::stopTextInput() {
  // A composition may be cut off here without a closing event; left set, the flag would go on
  // holding back key presses.
  isComposing_ = false;
  SDL_StopTextInput();
}

void SdlScreen::paste() {
  if (SDL_IsTextInputActive() == SDL_FALSE) return;
  // The clipboard's text is a copy that belongs to the caller and must go back through SDL_free.
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  if (text) events().dispatch(EngineEvent::kTextTyped, text.get());
}

void SdlScreen::copyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

// Answers whether anything was drawn. GL counts the viewport from the bottom, so the offset is the
// space below the picture: in a window 1337 high, a picture 1136 high at y = 100 has 101 below it.
bool SdlScreen::render() {
  const Size scene = director().getVisibleSize();
  const Rect place = getPlace();
  renderer_->begin({0, 0, scene.width, scene.height}, {place.width, place.height},
                   {place.x, getWindowSize().height - place.y - place.height});
  if (!director().draw(*renderer_)) return false;
  renderer_->finish();
  return true;
}

void SdlScreen::show() {
  if (visible_) SDL_GL_SwapWindow(window_);
}

void SdlScreen::draw(Engine&) {
  // Swapped only after drawing, since the back buffer's content is undefined after a swap.
  if (render()) show();
}

bool SdlScreen::saveScreenshot(const std::string& path) {
  // Once it was shown, a picture may be gone from the card.
  director().redraw();
  render();
  // Takes the whole window, with the strips beside the picture, from the back buffer before show
  // gives it away.
  const Image image = readPixels(getWindowSize());
  show();
  std::ofstream file(path, std::ios::binary);
  file << writePng(image);
  // Flushing brings out a failed write; a file that couldn't be opened ends here too, as the
  // stream stays failed.
  if (file.flush()) return true;
  printError("The screenshot can't be written to %s", path);
  return false;
}

// Uses the picture's density, whatever size the window has now: 640 pixels for a scene 320 wide
// make 2, and a node 50.3 wide gets 101 pixels, rounded up so that no edge is lost.
TexturePtr SdlScreen::capture(Node& node) {
  const float density = pixels_.width / director().getVisibleSize().width;
  const Size size{std::ceil(node.getContentWidth() * density), std::ceil(node.getContentHeight() * density)};
  auto texture = std::make_shared<Texture>(static_cast<int>(size.width), static_cast<int>(size.height));
  unsigned target = 0;
  unsigned stencil = 0;
  glGenFramebuffers(1, &target);
  glBindFramebuffer(GL_FRAMEBUFFER, target);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->getCardId(), 0);
  // A framebuffer object comes without a stencil, so it gets one of the texture's size.
  glGenRenderbuffers(1, &stencil);
  glBindRenderbuffer(GL_RENDERBUFFER, stencil);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, static_cast<int>(size.width),
                        static_cast<int>(size.height));
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);

  GlRenderer renderer(*programs_);
  renderer.begin({0, 0, node.getContentWidth(), node.getContentHeight()}, size);
  // The inverse stands where the parent's transform would and cancels the node's own, so the node
  // lands in the texture's corner wherever it is in the scene.
  node.visit(renderer, node.getTransform().inverse(), {}, 1);
  renderer.finish(true);

  // Framebuffer 0 is the window's, where the next render has to draw. The texture outlives the
  // framebuffer it was attached to.
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glDeleteFramebuffers(1, &target);
  glDeleteRenderbuffers(1, &stencil);
  return texture;
}

}  // namespace engine
