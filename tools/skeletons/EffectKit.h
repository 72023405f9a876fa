#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Value.h"

class Atlas;
class SkeletonFile;

/// The effects of art/effects and the skeletons that are made of them.
class EffectKit {
 public:
  explicit EffectKit(const std::string& folder);

  /// Effects around figures come in two skeletons, what lies over the figure and what lies under it.
  enum class Layers { All, Front, Behind };
  struct Job {
    std::string path;
    /// An effect each: its name, or a record with another "colour" or "event", "raised" above its place, or
    /// with a ground "on" which it plays.
    engine::Value animations;
    Layers layers;
  };
  std::vector<Job> getJobs() const;
  void write(const Job& job, const std::string& folder) const;

 private:
  struct Writing;
  void addEffect(Writing& writing, const std::string& name, const engine::Value& choice) const;
  void addGround(Writing& writing, const engine::Value& choice) const;
  void addLayer(Writing& writing, const engine::Value& effect, const engine::Value& layer,
                const std::string& color) const;
  /// The bone of a picture at its place. Animations share bones as long as they show them in the same order.
  std::string placePicture(Writing& writing, const engine::Value& layer, const engine::Value& place,
                           const std::string& picture) const;
  /// The colours that stand in the drawings for those of a tone.
  std::map<std::string, std::string> getColors(const std::string& tone) const;
  double getUnit(const engine::Value& effect) const;
  const engine::Value& getEffect(const engine::Value& choice) const;

  engine::Value effects_;
  engine::Value skeletons_;
  std::map<std::string, std::string> parts_;
  std::map<std::string, std::string> grounds_;  // what effects can play on, such as buildings
};
