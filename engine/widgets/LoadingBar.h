#pragma once

#include <string>

#include "engine/widgets/Panel.h"

namespace engine {

/// A fill that shows a share of the whole, from left to right. The panel's ground is the track that it fills.
class LoadingBar : public Panel {
 public:
  LoadingBar();
  void setUp(Attributes& attributes) override;

  /// The picture of the fill.
  void loadTexture(const std::string& path);
  void setFillInsets(const Insets& insets);
  /// How far the fill keeps from the track's edges.
  void setPadding(float padding);
  /// 0 to 100.
  virtual void setPercent(float percent);
  float getPercent() const { return percent_; }

 protected:
  void draw(Renderer& renderer) override;

 private:
  Picture fill_;
  Insets fillInsets_;
  float padding_ = 0;
  float percent_ = 100;
};

}  // namespace engine
