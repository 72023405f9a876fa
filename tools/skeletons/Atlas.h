#pragma once

#include <map>
#include <string>

#include "Drawing.h"

/// Small pictures side by side in a large one.
class Atlas {
 public:
  /// `density` is the pixels to a unit of the drawings.
  explicit Atlas(float density) : density_(density) {}
  void add(const std::string& name, const std::string& svg) { drawings_.try_emplace(name, svg); }
  void add(const std::string& name, Drawing drawing) { drawings_.try_emplace(name, std::move(drawing)); }
  /// Writes PATH.atlas and PATH.png. `unit` is what a unit of the drawings measures in the skeleton.
  void write(const std::string& path, float unit) const;

 private:
  float density_;
  std::map<std::string, Drawing> drawings_;
};
