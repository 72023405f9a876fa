/*
 * Builds what an actor displays and keeps its parts in step. The constructor makes the display
 * node, `actor_`, and hands a skeleton on to the animation player and the colour look.
 * `fitToDisplay` gives the widget the node's size, centres the node and moves `front_`, which
 * carries the bubble and the touch area, to the same point. Particles appear after a delay and
 * skeleton files may come later still, so many methods test what is there before they act.
 */
#include "ui/common/Actor.h"

#include <algorithm>

#include "GameClass.h"
#include "config/EffMgrConfig.h"
#include "data/ModelCfg.h"
#include "engine/Engine.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Skeleton.h"
#include "engine/anim/Skeletons.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "lib/SubPkgHandler.h"
#include "types/SpineScale.h"
#include "ui/common/WidgetLooks.h"
#include "util/SpineUtil.h"

namespace action = engine::action;

namespace {

constexpr const char* kDisplayNode = "displayNode";
constexpr const char* kNoFile = "nan.c3b";
/// Its size depends on what it does, so it is taken anew each time.
constexpr const char* kAlwaysFitted = "battle/model/101/skeleton";
constexpr int kFront = 1000;  // above the skeleton
constexpr float kLowestBubble = 300;

}  // namespace

Actor::Actor(std::string file, Params params)
    : file_(file.empty() ? kNoFile : std::move(file)), params_(std::move(params)) {
  createDisplayNode();
  setPosition({params_.x.value_or(0), params_.y.value_or(0)});
  // A skeleton has already received the scale in `createSpine`, so scaling the widget as well
  // would apply it twice.
  if (params_.animType != ActorType::spine) setScale(params_.scale);
  if (params_.zorder) setZOrder(*params_.zorder);
  if (params_.tag) setTag(*params_.tag);
}

std::shared_ptr<Actor> Actor::create(const std::string& effect, Params params) {
  // An unknown effect passes an empty name, which the constructor turns into `kNoFile`.
  const EffMgrConfigRow* row = EffMgrConfig.find(effect);
  return std::make_shared<Actor>(row ? row->file_name : "", std::move(params));
}

void Actor::createDisplayNode() {
  if (params_.animType == ActorType::spine) {
    createSpine();
  } else if (params_.animType == ActorType::image) {
    const auto image = std::make_shared<engine::ImageView>();
    image->loadTexture(file_);
    image->setName(kDisplayNode);
    addChild(image);
    actor_ = image;
  } else if (params_.animType == ActorType::particle) {
    // Until this runs `actor_` is null, so calls such as `setOpacity` made earlier have no effect
    // and aren't repeated.
    doSthDelay({this,
                [this] {
                  actor_ = std::make_shared<engine::Particles>(file_);
                  actor_->setName(kDisplayNode);
                  addChild(actor_);
                }},
               params_.animDelayTime);
  }
}

// The player must have the skeleton before the first animation is started. When the result is a
// placeholder, the download of the files is requested and `awaitFiles` watches for them.
void Actor::createSpine() {
  const auto spine = spine_util::createSpine(
      file_, {.scale = params_.scale, .handle = params_.handle, .isBattleActor = params_.isBattleActor},
      this);
  actor_ = spine.node;
  actor_->setName(kDisplayNode);
  player_.setSkeleton(spine.node.get());
  look_.setNode(actor_.get());
  fitToDisplay();
  if (params_.initPos) doSthDelay({this, [this] { refreshInfo(); }}, 0.001);
  if (!params_.ani.empty()) changeAnimation(params_.ani, params_.isLoop, {}, true);
  if (!spine.isPlaceholder) return;
  if (Game) Game->subPkgHandler->checkFilePathForDL(file_);
  awaitFiles();
}

void Actor::awaitFiles() {
  constexpr double kPause = 1;
  const auto look = [this](double) {
    if (!engine::Skeletons::exists(file_)) return;
    awaitFiles_.stop();
    const auto spine = spine_util::findSpine(file_, params_.scale, params_.isBattleActor);
    // The data is exchanged inside the same node, so the pointers given to `player_` and `look_`
    // stay valid. The new figure may have other bounds, hence the new fit.
    getSkeleton()->setData(spine.data, spine.scale);
    fitToDisplay();
  };
  // Not a timer of the node, which rests while the actor is paused and ends with its actions.
  awaitFiles_ = engine::realTimeScheduler().every(kPause, {this, look});
}

// The cast gives null for images, particles and a null `actor_`, so callers need a single test.
engine::Skeleton* Actor::getSkeleton() const { return dynamic_cast<engine::Skeleton*>(actor_.get()); }

// --- animations ---

void Actor::changeAnimation(const std::string& name, bool loop, const std::string& next, bool force) {
  if (getSkeleton() && (force || name != getState())) player_.change(name, loop, next);
}

void Actor::addAnimation(const std::string& name, bool loop) { player_.add(name, loop); }

void Actor::playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd, bool loopLast) {
  player_.playSeq(names, onEnd, loopLast);
}

void Actor::pause() {
  if (actor_) actor_->setPaused(true);
}

void Actor::resume() {
  if (actor_) actor_->setPaused(false);
}

// --- what shows ---

engine::Rect Actor::getDisplayBounds() const {
  if (engine::Skeleton* skeleton = getSkeleton())
    return skeleton->getTransform().bounds(skeleton->getBounds());
  const engine::Size size = actor_->getContentSize();
  return actor_->getTransform().bounds({0, 0, size.width, size.height});
}

// Needs `actor_`. The size comes first because centring depends on it, and `front_` comes last
// because it copies the centred position.
void Actor::fitToDisplay() {
  const engine::Rect bounds = getDisplayBounds();
  setContentSize({bounds.width, bounds.height});
  actor_->alignCenter();
  if (front_) front_->setPosition(actor_->getPosition());
}

engine::Size Actor::getBoundSize(bool keep) {
  if (!keep && actor_) fitToDisplay();
  return getContentSize();
}

void Actor::refreshInfo(bool force) {
  if (!getSkeleton()) return;
  // Centring in a widget that has a size gives positive coordinates, so a position with neither
  // above 0 counts as not yet fitted.
  const bool isPlaced = actor_->getPositionX() > 0 || actor_->getPositionY() > 0;
  if (force || !isPlaced || file_ == kAlwaysFitted) fitToDisplay();
}

void Actor::hideFirstFrame() { spine_util::hideFirstFrame(*this); }

void Actor::removeActor() {
  if (actor_) actor_->removeSelf();
}

void Actor::changeTexture(const std::string& texture) {
  if (auto* image = dynamic_cast<engine::ImageView*>(actor_.get())) fitIconSize(*image, texture);
  if (engine::Skeleton* skeleton = getSkeleton()) skeleton->setSkin(texture);
}

void Actor::addShadow(int model) {
  const ModelLayout* layout = ModelCfg.find(model);
  if (!actor_ || !layout) return;
  constexpr float kSize = 1.9F * SpineScale::other;
  const auto shadow = std::make_shared<engine::Sprite>("gameres/common/other_footshadow.png");
  shadow->setScale(kSize * layout->EM_shadow_x, kSize * layout->EM_shadow_y);
  shadow->setPosition(layout->EM_shadow_pos);
  actor_->addChild(shadow, -1);
}

void Actor::setOpacity(int opacity) {
  if (actor_) actor_->setOpacity(opacity);
}

void Actor::doActOpacity(double seconds, int opacity) {
  if (actor_) actor_->runAction(action::fadeTo(seconds, opacity));
}

// --- speech and touches ---

engine::Node& Actor::front() {
  if (!front_) {
    front_ = std::make_shared<engine::Node>();
    // The layer is a child of the actor, not of `actor_`, so `setOpacity` and `pause`, which act
    // on `actor_`, don't reach the bubble.
    if (actor_) front_->setPosition(actor_->getPosition());
    addChild(front_, kFront);
  }
  return *front_;
}

void Actor::addChatWidget(std::shared_ptr<engine::Widget> widget, const std::string& content,
                          std::optional<engine::Vec2> place, int z) {
  // While a bubble exists further calls do nothing, which lets `chat` call this each time.
  if (widgetChat_) return;
  if (!widget) widget = engine::layouts().load("ui/common/role_chat.csb");
  const engine::Skeleton* skeleton = getSkeleton();
  const engine::Rect bounds = skeleton ? skeleton->getBounds() : engine::Rect();
  widget->setAnchorPoint({0.5F, 0});
  // Without a given place, a skeleton reaching up to 250 gets its bubble at 300, and one reaching
  // up to 420 gets it at 420.
  widget->setPosition(place.value_or(engine::Vec2{0, std::max(kLowestBubble, bounds.y + bounds.height)}));
  widget->setScale(0);
  widget->setVisible(false);
  widgetChat_ = widget.get();
  widgetChatContent_ = &engine::get<engine::Text>(*widget, content);
  front().addChild(widget, z);
}

void Actor::chat(const std::string& text, double seconds, double delay, const std::string& animation,
                 const engine::Callback& done) {
  constexpr double kGrowth = 0.3;
  addChatWidget();
  engine::Widget& bubble = *widgetChat_.get();
  if (engine::Text* content = widgetChatContent_.get()) {
    // The height around the text is kept: a bubble of 100 with a text of 40 has 60 to spare, so a
    // text of 80 makes it 140.
    const float room = bubble.getContentHeight() - content->getContentHeight();
    content->setString(text);
    bubble.setContentHeight(content->getContentHeight() + room);
    bubble.refreshLayout();
  }
  // A bubble still running is cut short, or its old shrinking and hiding would end the new text
  // early; the earlier `done` isn't called then.
  bubble.stopAllActions();
  bubble.setScale(0);
  bubble.setVisible(true);
  // With the default times this takes 0.05 + 0.3 + 2 + 0.3 = 2.65 seconds before `done`.
  bubble.runSeq({action::delay(delay), action::scaleTo(kGrowth, 1), action::delay(seconds),
                 action::scaleTo(kGrowth, 0), action::hide(), action::call(done)});
  if (!animation.empty()) changeAnimation(animation, true, getState());
}

void Actor::onTouch(TouchFunction function, const engine::Rect& area, bool swallow) {
  // The old panel goes first, so a call with an empty function just removes the area.
  if (touchPanel_) touchPanel_->removeSelf();
  if (!function) return;
  const auto panel = std::make_shared<engine::Panel>();
  panel->setAnchorPoint({0, 0});
  panel->setContentSize({area.width, area.height});
  // The area is measured from the point where the figure stands: the default reaches from -200 to
  // 200 across and from -80 to 220 upwards.
  panel->setPosition({area.x, area.y});
  panel->setSwallowTouches(swallow);
  panel->setTouchEnabled(true);
  panel->setTouchFunction(std::move(function));
  touchPanel_ = panel.get();
  front().addChild(panel);
}
