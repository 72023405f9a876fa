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
    engine::Value animations;  // an effect each: its name, or a record with another "colour" or "event"
    Layers layers;
  };
  std::vector<Job> getJobs() const;
  void write(const Job& job, const std::string& folder) const;

 private:
  struct Writing;
  void addEffect(Writing& writing, const std::string& name, const engine::Value& choice) const;
  void addLayer(Writing& writing, const engine::Value& effect, const engine::Value& layer,
                const std::string& color) const;
  double getUnit(const engine::Value& effect) const;
  const engine::Value& getEffect(const engine::Value& choice) const;

  engine::Value effects_;
  engine::Value skeletons_;
  std::map<std::string, std::string> parts_;
};
