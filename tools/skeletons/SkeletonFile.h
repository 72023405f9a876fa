#pragma once

#include <map>
#include <string>

/// How a bone stands or moves: x to the right and y downwards as in drawings, turned clockwise.
struct Stand {
  double x = 0;
  double y = 0;
  double turn = 0;
  double stretchX = 1;
  double stretchY = 1;
};

/// What the bones of a skeleton do in one animation. Bones that stay at rest are left out.
class Movement {
 public:
  /// `unit` is what a unit of the drawings measures in the skeleton.
  Movement(double length, double unit) : length_(length), unit_(unit) {}

  /// What the skeleton reports at a moment; there is none at 0.
  void setEvent(double time, const std::string& name) {
    eventTime_ = time;
    event_ = name;
  }

  // Keys of one bone, in the order of time, then its end. A curve leads to the next key.
  void move(double time, double x, double y, const std::string& curve = {});
  void turn(double time, double degrees, const std::string& curve = {});
  void stretch(double time, double x, double y, const std::string& curve = {});
  void fade(double time, double opacity, const std::string& curve = {});
  void endBone(const std::string& name);

 private:
  friend class SkeletonFile;
  struct Channel {
    const char* name;
    bool acts = false;
    std::string keys = {};
    std::string bones = {};
  };
  void add(Channel& channel, bool acts, double time, const std::string& value, const std::string& curve);

  double length_;
  double unit_;
  double eventTime_ = 0;
  std::string event_;
  Channel moves_{"move"};
  Channel turns_{"turn"};
  Channel stretches_{"stretch"};
  Channel fades_{"fade"};
};

/// Writes the ".skel" file of a skeleton.
class SkeletonFile {
 public:
  /// `unit` is what a unit of the drawings measures in the skeleton; the curve is the usual one between keys.
  explicit SkeletonFile(double unit, std::string curve = "both") : unit_(unit), curve_(std::move(curve)) {}

  /// Parents come first.
  void addBone(const std::string& name, const std::string& parent, const Stand& rest, double opacity = 1);
  void addSlot(const std::string& bone, const std::string& picture, bool isLight = false);
  /// Other pictures in place of the usual ones.
  void addSkin(const std::string& name, const std::map<std::string, std::string>& pictures);
  void addAnimation(const std::string& name, const Movement& movement);
  /// Another name for an animation.
  void addAlias(const std::string& name, const std::string& animation);
  void write(const std::string& path) const;

 private:
  double unit_;
  std::string curve_;
  std::string bones_;
  std::string slots_;
  std::string skins_;
  std::string animations_;
};
