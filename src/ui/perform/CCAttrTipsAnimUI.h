#pragma once

#include <memory>
#include <vector>

#include "data/AttrHelper.h"
#include "engine/scene/Node.h"

namespace engine {
class Widget;
}

/// Changes of attributes that rise one after another. It leaves the scene with the last of them.
class CCAttrTipsAnimUI : public engine::Node {
 public:
  CCAttrTipsAnimUI();
  void playerAttrTip(const std::vector<AttrTip>& tips);

 private:
  void addTip(const AttrTip& tip);

  std::shared_ptr<engine::Widget> root_;
  int inFlight_ = 0;
};
