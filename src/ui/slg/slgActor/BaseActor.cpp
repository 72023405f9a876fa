/*
 * Builds and changes the view of one object on the world map. The constructor copies the layout
 * item and takes its "panTop" out, so that the name plate can stand in a layer above other
 * objects; from then on the two parts are placed separately, and showTop() brings them together.
 * Pictures are made on first use and kept, whereas skeletons are borrowed from the pool and given
 * back when the name changes or the actor leaves. Setters for the plate do nothing where the
 * layout lacks the widget.
 */
#include "ui/slg/slgActor/BaseActor.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgMapObjPool.h"

using engine::find;
using engine::Text;
using engine::Widget;

namespace {

/// What lies above what in the item.
namespace Z {
// Gaps leave room for subclasses: a castle's shield lies at 30, above the skeleton.
enum { Figure = 10, AreaMark = 11, Skeleton = 20 };
}

}  // namespace

BaseActor::BaseActor(const Widget& item, SlgMapObjPool& pool) : pool_(pool), item_(engine::copyOf(item)) {
  item_->setAnchorPoint({});
  item_->setPosition({});
  addChild(item_);
  setContentSize(item_->getContentSize());
  // The position is thus the middle of the lower edge, on which showTop() relies.
  setAnchorPoint({0.5F, 0});
  constexpr float kAround = 250;  // figure, shield and name plate keep within it
  // For an item 100 wide this goes from -250 to 350.
  const engine::Rect reach{-kAround, -kAround, getContentWidth() + 2 * kAround,
                           getContentHeight() + 2 * kAround};
  setReach(reach);
  // What may not be hidden by others leaves the item for a place above them.
  if (auto* const top = find<Widget>(*item_, "panTop")) {
    // The pointer is taken before the removal, as the item may hold the last other one.
    top_ = std::static_pointer_cast<Widget>(top->shared_from_this());
    top_->removeSelf();
    top_->setReach(reach);
  } else {
    // An empty widget stands in, so `top_` is never null and lookups in it simply find nothing.
    top_ = std::make_shared<Widget>();
  }
  // A plain pointer into `top_`, valid as long as that lives; null without a plate.
  plate_ = find<Widget>(*top_, "panName");
}

BaseActor::~BaseActor() = default;

void BaseActor::showTop(engine::Node& layer) {
  constexpr int kAbove = 5500000;  // all objects and those who march
  // Once in a layer it stays there until onReturn(), even if another layer is passed.
  if (!top_->getParent()) layer.addChild(top_);
  top_->setZOrder(getZOrder() + kAbove);
  // From the middle back to the left edge: 200 wide at x 1000 gives 900. Being no child of the
  // actor, `top_` doesn't follow it, so this must be called again after a move or a change of z
  // order.
  top_->setPosition(getPosition() - engine::Vec2{getContentWidth() / 2, 0});
}

void BaseActor::onReturn() {
  clearActorSpine();
  // It lies in another layer and wouldn't leave with the actor.
  top_->removeSelf();
}

// --- what stands there ---

void BaseActor::showPicture(std::shared_ptr<engine::Sprite>& sprite, const std::string& path, int z) {
  // An empty path only hides the sprite, which is used again for the next picture. `z` counts just
  // when the sprite is made.
  if (sprite) sprite->setVisible(!path.empty());
  if (path.empty()) return;
  if (!sprite) {
    sprite = std::make_shared<engine::Sprite>();
    sprite->setAnchorPoint({0.5F, 0});
    sprite->setPosition({item_->getContentWidth() / 2, 0});
    item_->addChild(sprite, z);
  }
  sprite->setPicture(engine::pictures().load(path));
}

void BaseActor::setActorSprite(const std::string& path) { showPicture(figure_, path, Z::Figure); }

void BaseActor::setWorldAreaSprite(const std::string& path) { showPicture(areaMark_, path, Z::AreaMark); }

void BaseActor::setActorSpine(const std::string& name, float y) {
  // The running skeleton isn't disturbed, but a new `y` is ignored as well.
  if (name == spineName_) return;
  // Noted before the pool is asked, so a name for which it has nothing isn't tried again until
  // another one has been set.
  spineName_ = name;
  if (spine_) pool_.retMapObjToPool(std::exchange(spine_, nullptr));
  if (name.empty()) return;
  spine_ = pool_.getMapObjFromPool<Spine>(SLG_MAP_POOL_OBJ_TYPE::Spine, name);
  if (!spine_) return;
  item_->addChild(spine_, Z::Skeleton);
  spine_->setPosition({item_->getContentWidth() / 2, y});
}

void BaseActor::changeActorSpineAnimation(const std::string& animation) {
  if (spine_) spine_->changeAnimation(animation, true);
}

// --- the name plate ---

void BaseActor::setNamePos(float y) {
  if (plate_) plate_->setPositionY(y);
}

void BaseActor::setNameBg(const std::string& path) {
  if (auto* const ground = find<engine::ImageView>(*top_, "panName/ImgNameBg")) ground->loadTexture(path);
}

void BaseActor::setName(const std::string& name, std::optional<engine::Color> color) {
  auto* const text = find<Text>(*top_, "panName/txtName");
  if (!text) return;
  text->setString(name);
  // Without a colour the text keeps the one it has.
  if (color) changeColor(*text, *color);
}

void BaseActor::setLevel(int level) {
  auto* const text = find<Text>(*top_, "panName/txtLvl");
  if (!text) return;
  text->setVisible(level > 0);
  text->setString(std::to_string(level));
}

void BaseActor::setProgressVisible(bool visible) {
  if (auto* const bar = find<Widget>(*top_, "panName/oProgress")) bar->setVisible(visible);
}

void BaseActor::setProgress(float percent) {
  if (auto* const bar = find<engine::LoadingBar>(*top_, "panName/oProgress")) bar->setPercent(percent);
}

float BaseActor::calcNameContentWidth() const {
  constexpr float kAfterName = 12;
  const auto* const name = find<Text>(*top_, "panName/txtName");
  // With the name at 40 and 80 wide, the plate gets 40 + 80 + 12 = 132. This takes the text to
  // start at its position.
  return name ? name->getPositionX() + name->getContentWidth() + kAfterName : 0;
}

void BaseActor::adjustNamePosX() {
  if (!plate_) return;
  // Measures the text as it is now, so names must be set before. Subclasses can have their say
  // through the virtual call.
  plate_->setContentWidth(calcNameContentWidth());
  plate_->refreshLayout();
}
