#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/anim/Skeleton.h"

/// Makes skeletons from their files and plays their animations. A path names the two files without their
/// extensions.
namespace spine_util {

struct CreateParams {
  std::optional<float> x = {};
  std::optional<float> y = {};
  float scale = 1;       // of the skeleton itself, not of its node
  std::string ani = {};  // an animation to start with
  bool isLoop = false;
  int startIdx = 1;  // the track of that animation
  /// What to do when the skeleton reports something.
  std::map<engine::AnimationReport::Kind, engine::Handler<void(const engine::AnimationReport&)>> handle = {};
  int zorder = 999;            // in the parent
  bool isBattleActor = false;  // a figure or an effect of a battle
};

/// What there is to show for a path.
struct SpineSource {
  std::string path;  // that of the stand-in when files are missing
  engine::SkeletonDataPtr data;
  float scale = 1;
  bool isPlaceholder = false;
};
/// Never without data: what has no files shows a stand-in, and without that one nothing.
SpineSource findSpine(const std::string& path, float scale = 1, bool isBattleActor = false);

struct CreatedSpine {
  std::shared_ptr<engine::Skeleton> node;
  bool isPlaceholder = false;  // a stand-in shows, as files are missing
};
/// Without a path there is no node. In a parent it takes the middle, unless it was given a place.
CreatedSpine createSpine(const std::string& path, const CreateParams& params = {},
                         engine::Node* parent = nullptr);
/// The same without a look at the time that it takes.
CreatedSpine __createSpine(const std::string& path, const CreateParams& params, engine::Node* parent);

/// Plays an animation at once, or once and then the next one. Does nothing without a node or a name.
void changeAnimation(engine::Skeleton* node, const std::string& name, bool loop = false,
                     const std::string& next = {});
/// Plays an animation after the one that plays now.
void addAnimation(engine::Skeleton* node, const std::string& name, bool loop = false);

/// Effects that often show together keep the scale that the first of them was loaded with.
void addSpcialSpineCash(const std::string& path);
void delSpcialSpineCash(const std::string& path);
/// Lets the effects of the last battle go.
void clearBatCache();
/// Ends the node's animations, and forgets the skeletons and pictures that nobody shows.
void release(engine::Skeleton* node = nullptr);

/// Hides the node until the next frame, when it has taken its place.
void hideFirstFrame(engine::Node& node);

}  // namespace spine_util
