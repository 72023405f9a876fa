#pragma once

#include <string>

#include "engine/draw/NineSlice.h"
#include "engine/widgets/Widget.h"

namespace engine {

/// A fill that shows a share of the whole, from left to right.
class LoadingBar : public Widget {
 public:
  void loadTexture(const std::string& path);
  void setInsets(const Insets& insets);
  /// 0 to 100.
  void setPercent(float percent);
  float getPercent() const { return percent_; }

 protected:
  void draw(Renderer& renderer) override;

 private:
  Picture fill_;
  Insets insets_;
  float percent_ = 100;
};

}  // namespace engine
