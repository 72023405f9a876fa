#pragma once

#include <map>
#include <string>
#include <vector>

#include "FigureKit.h"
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
  /// How a bone stands: x and y downwards, turned clockwise, in the kit's units.
  struct Stand {
    double x = 0;
    double y = 0;
    double turn = 0;
    double stretchX = 1;
    double stretchY = 1;
  };
  Stand getStand(const std::string& bone, const engine::Value& stand) const;
  /// In a pose, which names the bones that leave the stance or, when it adds, move from there.
  Stand getStand(const std::string& bone, const engine::Value& pose, bool adds) const;
  /// At rest, from the bone's drawings to the ground.
  engine::Affine getPlace(const std::string& bone) const;
  std::string writeBones() const;
  std::string writeSlots() const;
  std::string writeMove(const engine::Value& move) const;

  const FigureKit& kit_;
  Look look_;
  const engine::Value& body_;
  const engine::Value& stance_;
  std::vector<Slot> slots_;
};
