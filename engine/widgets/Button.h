#pragma once

#include "engine/draw/NineSlice.h"
#include "engine/text/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

/// A face that can be pressed, with a title in its middle.
class Button : public Widget {
 public:
  Button();

  /// Faces that are missing are shown as the normal one. The button takes that one's size unless it has its
  /// own.
  void loadTextures(const std::string& normal, const std::string& pressed = {},
                    const std::string& disabled = {});
  void setInsets(const Insets& insets);
  void setOwnSize(bool ownSize) { takesPictureSize_ = !ownSize; }
  /// How far the title sinks with the pressed face.
  void setPressedDepth(float depth) { pressedDepth_ = depth; }
  /// Moves the title off the middle, where a face has a thick lower edge.
  void setTitleOffset(Vec2 offset);

  void setTitleString(const std::string& title);
  const std::string& getTitleString() const { return title_->getString(); }
  Label& getTitle() { return *title_; }

 protected:
  void draw(Renderer& renderer) override;
  void onSizeChanged() override { placeTitle(); }
  void onLookChanged() override;

 private:
  void placeTitle();

  std::shared_ptr<Label> title_;
  Picture normal_;
  Picture pressed_;
  Picture disabled_;
  Insets insets_;
  Vec2 titleOffset_;
  float pressedDepth_ = 0;
  bool takesPictureSize_ = true;
};

}  // namespace engine
