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
    : _file(file.empty() ? kNoFile : std::move(file)), _params(std::move(params)) {
  createDisplayNode();
  setPosition({_params.x.value_or(0), _params.y.value_or(0)});
  if (_params.animType != ActorType::spine) setScale(_params.scale);
  if (_params.zorder) setZOrder(*_params.zorder);
  if (_params.tag) setTag(*_params.tag);
}

std::shared_ptr<Actor> Actor::create(const std::string& effect, Params params) {
  const EffMgrConfigRow* row = EffMgrConfig.find(effect);
  return std::make_shared<Actor>(row ? row->file_name : "", std::move(params));
}

void Actor::createDisplayNode() {
  if (_params.animType == ActorType::spine) {
    createSpine();
  } else if (_params.animType == ActorType::image) {
    const auto image = std::make_shared<engine::ImageView>();
    image->loadTexture(_file);
    image->setName(kDisplayNode);
    addChild(image);
    _actor = image;
  } else if (_params.animType == ActorType::particle) {
    doSthDelay({this,
                [this] {
                  _actor = std::make_shared<engine::Particles>(_file);
                  _actor->setName(kDisplayNode);
                  addChild(_actor);
                }},
               _params.animDelayTime);
  }
}

void Actor::createSpine() {
  const auto spine = spine_util::createSpine(
      _file, {.scale = _params.scale, .handle = _params.handle, .isBattleActor = _params.isBattleActor},
      this);
  _actor = spine.node;
  _actor->setName(kDisplayNode);
  player_.setSkeleton(spine.node.get());
  look_.setNode(_actor.get());
  fitToDisplay();
  if (_params.initPos) doSthDelay({this, [this] { refreshInfo(); }}, 0.001);
  if (!_params.ani.empty()) changeAnimation(_params.ani, _params.isLoop, {}, true);
  if (!spine.isPlaceholder) return;
  if (Game) Game->subPkgHandler->checkFilePathForDL(_file);
  awaitFiles();
}

void Actor::awaitFiles() {
  constexpr double kPause = 1;
  const auto look = [this](double) {
    if (!engine::Skeletons::exists(_file)) return;
    awaitFiles_.stop();
    const auto spine = spine_util::findSpine(_file, _params.scale, _params.isBattleActor);
    getSkeleton()->setData(spine.data, spine.scale);
    fitToDisplay();
  };
  // Not a timer of the node, which rests while the actor is paused and ends with its actions.
  awaitFiles_ = engine::realTimeScheduler().every(kPause, {this, look});
}

engine::Skeleton* Actor::getSkeleton() const { return dynamic_cast<engine::Skeleton*>(_actor.get()); }

// --- animations ---

void Actor::changeAnimation(const std::string& name, bool loop, const std::string& next, bool force) {
  if (getSkeleton() && (force || name != getState())) player_.change(name, loop, next);
}

void Actor::addAnimation(const std::string& name, bool loop) { player_.add(name, loop); }

void Actor::playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd, bool loopLast) {
  player_.playSeq(names, onEnd, loopLast);
}

void Actor::pause() {
  if (_actor) _actor->setPaused(true);
}

void Actor::resume() {
  if (_actor) _actor->setPaused(false);
}

// --- what shows ---

engine::Rect Actor::getDisplayBounds() const {
  if (engine::Skeleton* skeleton = getSkeleton())
    return skeleton->getTransform().bounds(skeleton->getBounds());
  const engine::Size size = _actor->getContentSize();
  return _actor->getTransform().bounds({0, 0, size.width, size.height});
}

void Actor::fitToDisplay() {
  const engine::Rect bounds = getDisplayBounds();
  setContentSize({bounds.width, bounds.height});
  _actor->alignCenter();
  if (_front) _front->setPosition(_actor->getPosition());
}

engine::Size Actor::getBoundSize(bool keep) {
  if (!keep && _actor) fitToDisplay();
  return getContentSize();
}

void Actor::refreshInfo(bool force) {
  if (!getSkeleton()) return;
  const bool isPlaced = _actor->getPositionX() > 0 || _actor->getPositionY() > 0;
  if (force || !isPlaced || _file == kAlwaysFitted) fitToDisplay();
}

void Actor::hideFirstFrame() { spine_util::hideFirstFrame(*this); }

void Actor::removeActor() {
  if (_actor) _actor->removeSelf();
}

void Actor::changeTexture(const std::string& texture) {
  if (auto* image = dynamic_cast<engine::ImageView*>(_actor.get())) fitIconSize(*image, texture);
  if (engine::Skeleton* skeleton = getSkeleton()) skeleton->setSkin(texture);
}

void Actor::addShadow(int model) {
  const ModelLayout* layout = ModelCfg.find(model);
  if (!_actor || !layout) return;
  constexpr float kSize = 1.9F * SpineScale::other;
  const auto shadow = std::make_shared<engine::Sprite>("gameres/common/other_footshadow.png");
  shadow->setScale(kSize * layout->EM_shadow_x, kSize * layout->EM_shadow_y);
  shadow->setPosition(layout->EM_shadow_pos);
  _actor->addChild(shadow, -1);
}

void Actor::setOpacity(int opacity) {
  if (_actor) _actor->setOpacity(opacity);
}

void Actor::doActOpacity(double seconds, int opacity) {
  if (_actor) _actor->runAction(action::fadeTo(seconds, opacity));
}

// --- speech and touches ---

engine::Node& Actor::front() {
  if (!_front) {
    _front = std::make_shared<engine::Node>();
    if (_actor) _front->setPosition(_actor->getPosition());
    addChild(_front, kFront);
  }
  return *_front;
}

void Actor::addChatWidget(std::shared_ptr<engine::Widget> widget, const std::string& content,
                          std::optional<engine::Vec2> place, int z) {
  if (_widgetChat) return;
  if (!widget) widget = engine::layouts().load("ui/common/role_chat.csb");
  const engine::Skeleton* skeleton = getSkeleton();
  const engine::Rect bounds = skeleton ? skeleton->getBounds() : engine::Rect();
  widget->setAnchorPoint({0.5F, 0});
  widget->setPosition(place.value_or(engine::Vec2{0, std::max(kLowestBubble, bounds.y + bounds.height)}));
  widget->setScale(0);
  widget->setVisible(false);
  _widgetChat = widget.get();
  _widgetChatContent = &engine::get<engine::Text>(*widget, content);
  front().addChild(widget, z);
}

void Actor::chat(const std::string& text, double seconds, double delay, const std::string& animation,
                 const engine::Callback& done) {
  constexpr double kGrowth = 0.3;
  addChatWidget();
  engine::Widget& bubble = *_widgetChat.get();
  if (engine::Text* content = _widgetChatContent.get()) {
    const float room = bubble.getContentHeight() - content->getContentHeight();
    content->setString(text);
    bubble.setContentHeight(content->getContentHeight() + room);
    bubble.refreshLayout();
  }
  bubble.stopAllActions();
  bubble.setScale(0);
  bubble.setVisible(true);
  bubble.runSeq({action::delay(delay), action::scaleTo(kGrowth, 1), action::delay(seconds),
                 action::scaleTo(kGrowth, 0), action::hide(), action::call(done)});
  if (!animation.empty()) changeAnimation(animation, true, getState());
}

void Actor::onTouch(TouchFunction function, const engine::Rect& area, bool swallow) {
  if (_touchPanel) _touchPanel->removeSelf();
  if (!function) return;
  const auto panel = std::make_shared<engine::Panel>();
  panel->setAnchorPoint({0, 0});
  panel->setContentSize({area.width, area.height});
  panel->setPosition({area.x, area.y});
  panel->setSwallowTouches(swallow);
  panel->setTouchEnabled(true);
  panel->setTouchFunction(std::move(function));
  _touchPanel = panel.get();
  front().addChild(panel);
}
