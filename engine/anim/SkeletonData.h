#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/core/Geometry.h"
#include "engine/draw/Texture.h"

namespace engine {

class Value;

/// Where a bone stands in its parent, y upwards, turned clockwise in degrees, and how much its pictures show.
struct Pose {
  Vec2 position;
  float turn = 0;
  Vec2 stretch{1, 1};
  float opacity = 1;
};

/// What one bone does in one way during an animation.
struct Timeline {
  enum class Kind { Move, Turn, Stretch, Fade };
  struct Key {
    float time;
    Vec2 value;
    Curve curve;  // on the way to the next key
  };
  std::size_t bone;
  Kind kind;
  std::vector<Key> keys;

  /// Moves and turns are added to the bone's rest, stretches multiply it, opacities replace it.
  void apply(float time, const Pose& rest, Pose& pose) const;
};

struct Animation {
  struct Event {
    float time;
    std::string name;
  };
  float length = 0;
  float stillFrom = 0;  // nothing moves from then on
  std::vector<Timeline> timelines;
  std::vector<Event> events;
};

/// Bones, the pictures on them and their movements, shared by all that show the same skeleton. The format is
/// described in docs/skeletons.md.
struct SkeletonData {
  struct Bone {
    std::string name;
    int parent = -1;  // stands before its children
    Pose rest;
  };
  /// A part of the texture, in pixels; its pivot, from the part's top left corner, lies on the bone.
  struct Area {
    Rect area;
    Vec2 pivot;
  };
  struct Slot {
    std::size_t bone;
    const Area* picture;  // null for none
    bool additive = false;
  };

  SkeletonData() = default;
  SkeletonData(const SkeletonData&) = delete;
  SkeletonData& operator=(const SkeletonData&) = delete;

  std::vector<Bone> bones;
  std::vector<Slot> slots;                                      // from back to front
  std::map<std::string, std::vector<Slot>, std::less<>> skins;  // other pictures for the same slots
  std::map<std::string, Animation, std::less<>> animations;
  std::map<std::string, std::string, std::less<>> aliases;  // further names of animations
  std::map<std::string, Area, std::less<>> areas;
  TexturePtr texture;
  float density = 1;  // pixels to a unit of the skeleton
  Rect restBounds;    // what the pictures cover at rest
  Rect reach;         // and in any animation

  /// Null when there is none.
  const Animation* findAnimation(std::string_view name) const;
  /// -1 when there is none.
  int findBone(std::string_view name) const;
};
using SkeletonDataPtr = std::shared_ptr<const SkeletonData>;

/// From the JSON of a ".skel" and an ".atlas" file. What refers to nothing is left out, with a log line that
/// names the skeleton.
SkeletonDataPtr readSkeleton(const std::string& name, const Value& skeleton, const Value& atlas,
                             TexturePtr texture);

/// The bones' transforms from the skeleton's own space, for these poses.
void placeBones(const SkeletonData& data, const std::vector<Pose>& poses, std::vector<Affine>& places);
/// The rectangle that a slot's picture fills in the space of its bone.
Rect pictureRect(const SkeletonData::Area& picture, float density);

}  // namespace engine
