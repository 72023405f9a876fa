#pragma once

#include <string>
#include <vector>

#include "NotBuilt.h"
#include "engine/widgets/Widget.h"
#include "types/ActorType.h"

/// An effect or a figure: a picture, a skeleton or particles.
class Actor : public engine::Widget {
 public:
  struct Params {
    std::string ani = {};
    double scale = 1;
    ActorType::Type animType = ActorType::spine;
  };

  explicit Actor(std::string file, Params params) : _file(std::move(file)), _params(std::move(params)) {}

  /// With `force` an animation that plays already starts again.
  void changeAnimation(const std::string& /*name*/, bool /*loop*/, bool /*force*/ = false) { NOT_BUILT(); }
  /// One after another; the last one can go on for ever.
  void playSeq(const std::vector<std::string>& /*names*/, bool /*loopLast*/) { NOT_BUILT(); }
  /// Multiplies its colours: 1 is the usual look, less is darker.
  void setGrayNum(float /*amount*/) { NOT_BUILT(); }

 private:
  std::string _file;
  Params _params;
};
