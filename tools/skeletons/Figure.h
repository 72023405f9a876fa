#pragma once

#include <map>
#include <string>
#include <vector>

#include "FigureKit.h"
#include "SkeletonFile.h"
#include "engine/core/Geometry.h"

/// One figure: its skeleton, its pictures and its portrait.
class Figure {
 public:
  Figure(const FigureKit& kit, Look look);

  /// Writes PATH.skel, PATH.atlas and PATH.png.
  void writeSkeleton(const std::string& path) const;
  /// Head and shoulders on a clear ground.
  void writePortrait(const std::string& path) const;

 private:
  struct Slot {
    std::string bone;
    std::string part;
  };
  bool isOfStance(const engine::Value& part) const;
  Stand getStand(const std::string& bone, const engine::Value& stand) const;
  /// In a pose, which names the bones that leave the stance or, when it adds, move from there.
  Stand getStand(const std::string& bone, const engine::Value& pose, bool adds) const;
  /// From the bone's drawings to the ground, for somebody who stands upright with hanging arms.
  engine::Affine getPlace(const std::string& bone) const;
  void addBones(SkeletonFile& file) const;
  Movement makeMovement(const engine::Value& move) const;

  const FigureKit& kit_;
  Look look_;
  const engine::Value& body_;
  const engine::Value& stance_;
  std::vector<Slot> slots_;
};
