#pragma once

#include <map>
#include <string>

#include "engine/anim/AnimationTrack.h"
#include "engine/anim/SkeletonData.h"
#include "engine/scene/Node.h"

namespace engine {

/// Shows a skeleton that moves. Its own point (0, 0) is where a figure stands; the content size stays empty.
/// Outside the screen only its time goes on.
class Skeleton : public Node {
 public:
  /// `scale` stretches the skeleton itself and leaves the node's scale free.
  explicit Skeleton(SkeletonDataPtr data, float scale = 1);

  /// Other bones and pictures. What plays goes on, and its listeners stay.
  void setData(SkeletonDataPtr data, float scale);

  // --- animations; those of higher tracks lie over those of lower ones ---
  /// Plays it at once, in place of what the track plays and keeps waiting. One that the skeleton lacks shows
  /// the bones at rest and counts as completed once, on the next frame.
  void setAnimation(const std::string& name, bool loop, int track = 0);
  /// Plays it after what the track plays and keeps waiting.
  void addAnimation(const std::string& name, bool loop, int track = 0);
  void clearTracks();
  /// What a track plays, or nothing.
  std::string getAnimation(int track = 0) const;
  /// Hears when animations start, when they complete a round, or when they reach an event that they name.
  /// Replaces the listener before of the same kind.
  void setListener(AnimationReport::Kind kind, Handler<void(const AnimationReport&)> listener) {
    listeners_[kind] = std::move(listener);
  }
  void setTimeScale(double scale) { timeScale_ = scale; }

  // --- look ---
  /// Other pictures on the same bones; a name that there isn't gives the usual ones.
  void setSkin(const std::string& name);
  /// Draws the pictures' outlines and the bones over the skeleton.
  void setDebugDraw(bool pictures, bool bones);
  void toggleDebugDraw() { setDebugDraw(!showsPictures_, !showsBones_); }

  // --- places, in the node's own space ---
  /// Where a bone is now; (0, 0) when there is none.
  Vec2 getBonePosition(std::string_view name);
  /// What the skeleton covers at rest.
  Rect getBounds() const;

 protected:
  void draw(Renderer& renderer) override;

 private:
  void update(double dt);
  void updatePose();
  void drawDebug(Renderer& renderer, const Affine& transform);

  SkeletonDataPtr data_;
  float scale_;
  const std::vector<SkeletonData::Slot>* slots_;
  std::string skin_;
  std::map<int, AnimationTrack> tracks_;
  std::map<AnimationReport::Kind, Handler<void(const AnimationReport&)>> listeners_;
  int orders_ = 0;  // how often an animation was set; reports from before are dropped
  double timeScale_ = 1;
  bool seen_ = true;
  bool poseStale_ = true;
  bool showsPictures_ = false;
  bool showsBones_ = false;
  std::vector<Pose> poses_;
  std::vector<Affine> places_;
};

}  // namespace engine
