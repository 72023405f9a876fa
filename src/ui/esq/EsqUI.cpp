/*
 * Runs a floating button that can be dragged, slides to the nearest screen edge when released, and
 * opens a panel on a tap. While isSliding_ is set, drag() leaves the button alone and release()
 * starts no second slide. The resting place is stored in `Game->esqCom`, from where the
 * constructor reads it for the next button.
 */
#include "ui/esq/EsqUI.h"

#include <algorithm>
#include <iterator>

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "framework/Display.h"
#include "ui/esq/EsqCom.h"
#include "util/common_util/Nodes.h"

using engine::Touch;
using engine::Vec2;

namespace action = engine::action;

namespace {

constexpr float kSpeed = 500;  // a second
// A touch that ends 30 from its start counts as a tap and opens the panel; one that ends 80 away
// doesn't.
constexpr float kTapReach = 50;

}  // namespace

EsqUI::EsqUI() : button_(std::make_shared<engine::ImageView>()) {
  button_->loadTexture("gameres/general/button/Login_zhdl01.png");
  button_->setAnchorPoint({0.5F, 0.5F});
  button_->setPosition(Game->esqCom->getEsqPos());
  addChild(button_);
  setTouchListener({.began = {this, [this](const Touch& touch) { return button_->contains(touch.position); }},
                    .moved = {this, [this](const Touch& touch) { drag(touch); }},
                    .ended = {this, [this](const Touch& touch) { release(touch); }},
                    .swallows = false});
}

void EsqUI::addToScene(int z) { Game->addLayer(shared_from_this(), z); }

void EsqUI::drag(const Touch& touch) {
  if (isSliding_) return;
  const Vec2 before = button_->getPosition();
  // The button is moved first because the test looks at where it stands. A step that would leave
  // the screen is taken back.
  button_->setPosition(touch.position);
  if (!common_util::isInScreen(*button_)) button_->setPosition(before);
}

void EsqUI::release(const Touch& touch) {
  if (!button_->contains(touch.position)) return;
  if (!isSliding_) slideToEdge();
  if ((touch.position - touch.start).length() <= kTapReach) Game->esqCom->openEsqUI();
}

void EsqUI::slideToEdge() {
  struct Way {
    float length;
    Vec2 direction;
  };
  // The position is the button's middle, so the corners are needed to measure the gaps to the
  // edges.
  const Vec2 low = button_->convertToWorld({0, 0});
  const Vec2 high = button_->convertToWorld({button_->getContentWidth(), button_->getContentHeight()});
  const engine::Size screen = display().size;
  // On a screen 1000 wide, a button from x 700 to 800 has 700 free on the left and 200 on the
  // right. If the vertical gaps are larger, it moves 200 to the right in 0.4 seconds.
  const Way ways[] = {
      {low.x, {-1, 0}}, {screen.width - high.x, {1, 0}}, {low.y, {0, -1}}, {screen.height - high.y, {0, 1}}};
  const Way& nearest = *std::min_element(std::begin(ways), std::end(ways),
                                         [](const Way& a, const Way& b) { return a.length < b.length; });
  const auto arrive = [this] {
    Game->esqCom->setEsqPos(button_->getPosition());
    isSliding_ = false;
  };
  // Set before the slide starts and cleared by arrive() once the final place is stored.
  isSliding_ = true;
  button_->runSeq({action::moveBy(nearest.length / kSpeed, nearest.direction * nearest.length),
                   action::call({this, arrive})});
}
