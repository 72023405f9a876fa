/*
 * Plays animations on shared skeleton data and draws the result. Updates only move the tracks and
 * mark the pose as stale; the bones are placed when drawing or a question about a bone needs them.
 * That way a skeleton out of view costs little while its time and reports go on.
 */
#include "engine/anim/Skeleton.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/draw/Renderer.h"

namespace engine {

// The data must not be null. slots_ points into data_, which is declared before it and so is
// already set.
Skeleton::Skeleton(SkeletonDataPtr data, float scale)
    : data_(std::move(data)), scale_(scale), slots_(&data_->slots) {
  // Not a timer of the node, as stopping a node's actions doesn't stop its animation.
  scheduler().every(0, {this, [this](double dt) { update(dt); }}, this);
}

void Skeleton::setData(SkeletonDataPtr data, float scale) {
  data_ = std::move(data);
  scale_ = scale;
  // Tracks and slots_ still point into the old data, which may be gone by now. Nothing may use
  // them before change and setSkin have set them anew.
  for (auto& [index, track] : tracks_) track.change(*data_);
  poseStale_ = true;
  setSkin(skin_);
}

// --- animations ---

void Skeleton::setAnimation(const std::string& name, bool loop, int track) {
  tracks_[track].set(name, data_->findAnimation(name), loop);
  // Makes an update that is under way drop the reports it has not yet delivered.
  ++orders_;
  poseStale_ = true;
  changed();
}

void Skeleton::addAnimation(const std::string& name, bool loop, int track) {
  // The animation shown stays the same for now, so neither the pose nor pending reports are
  // touched.
  tracks_[track].add(name, data_->findAnimation(name), loop);
}

void Skeleton::clearTracks() {
  tracks_.clear();
  ++orders_;
  poseStale_ = true;
  changed();
}

std::string Skeleton::getAnimation(int track) const {
  const auto found = tracks_.find(track);
  return found == tracks_.end() ? std::string() : found->second.getName();
}

void Skeleton::update(double dt) {
  // Collected first and delivered after the loop, because a listener may set or clear animations
  // and so change the map that the loop walks through.
  std::vector<AnimationReport> reports;
  bool moved = false;
  for (auto& [index, track] : tracks_) moved |= track.step(dt * timeScale_, reports);
  poseStale_ |= moved;
  if (moved && seen_) changed();
  const int orders = orders_;
  for (const AnimationReport& report : reports) {
    // Once a listener sets an animation or clears the tracks, the remaining reports belong to what
    // no longer plays.
    if (orders_ == orders) listeners_[report.kind](report);
  }
}

void Skeleton::updatePose() {
  if (!std::exchange(poseStale_, false)) return;
  poses_.clear();
  // Begins from rest each time, as a timeline writes only its own part of one bone.
  for (const auto& bone : data_->bones) poses_.push_back(bone.rest);
  // The map goes through tracks by rising number, so where two tracks move the same part of a
  // bone, the higher one wins.
  for (const auto& [index, track] : tracks_) track.apply(*data_, poses_);
  placeBones(*data_, poses_, places_);
}

// --- look ---

void Skeleton::setSkin(const std::string& name) {
  // Kept even if this data lacks the skin, so that setData can look for it in the next data.
  skin_ = name;
  const auto skin = data_->skins.find(name);
  slots_ = skin == data_->skins.end() ? &data_->slots : &skin->second;
  changed();
}

void Skeleton::setDebugDraw(bool pictures, bool bones) {
  showsPictures_ = pictures;
  showsBones_ = bones;
  changed();
}

void Skeleton::draw(Renderer& renderer) {
  const Affine transform = drawTransform() * Affine{scale_, 0, 0, scale_, 0, 0};
  seen_ = transform.bounds(data_->reach).intersects(renderer.getVisibleArea());
  // The pose stays stale, so it is worked out at the first draw in view.
  if (!seen_) return;
  updatePose();
  for (const auto& slot : *slots_) {
    const float opacity = poses_[slot.bone].opacity * drawOpacity();
    if (!slot.picture || opacity <= 0) continue;
    renderer.quad(transform * places_[slot.bone], pictureRect(*slot.picture, data_->density),
                  data_->texture.get(), slot.picture->area, drawColor(), opacity,
                  slot.additive ? Blend::Additive : Blend::Normal);
  }
  if (showsPictures_ || showsBones_) drawDebug(renderer, transform);
}

void Skeleton::drawDebug(Renderer& renderer, const Affine& transform) {
  constexpr Color kPicture{0x3B, 0x7A, 0xA3};
  constexpr Color kBone{0xB5, 0x40, 0x2C};
  if (showsPictures_) {
    for (const auto& slot : *slots_) {
      if (!slot.picture) continue;
      renderer.quad(transform * places_[slot.bone], pictureRect(*slot.picture, data_->density), nullptr, {},
                    kPicture, 0.15F);
    }
  }
  if (showsBones_) {
    // An 8 by 8 square centred on the bone's origin. It turns and stretches with the bone.
    for (const Affine& place : places_)
      renderer.quad(transform * place, {-4, -4, 8, 8}, nullptr, {}, kBone, 1);
  }
}

// --- places ---

Vec2 Skeleton::getBonePosition(std::string_view name) {
  const int bone = data_->findBone(name);
  if (bone < 0) return {};
  // The last draw may lie before the latest step, or may have skipped the pose out of view.
  updatePose();
  const Affine& place = places_[static_cast<std::size_t>(bone)];
  return Vec2{place.tx, place.ty} * scale_;
}

Rect Skeleton::getBounds() const {
  const Rect& rest = data_->restBounds;
  return {rest.x * scale_, rest.y * scale_, rest.width * scale_, rest.height * scale_};
}

}  // namespace engine
