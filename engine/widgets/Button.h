#pragma once

#include "engine/draw/NineSlice.h"
#include "engine/text/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

/// A face that can be pressed, with a title in its middle.
class Button : public Widget {
 public:
  Button();
  void setUp(Attributes& attributes) override;

  /// Faces that are missing are shown as the normal one. The button takes that one's size unless it has its
  /// own.
  void loadTextures(const std::string& normal, const std::string& pressed = {},
                    const std::string& disabled = {});
  bool hasPressedPicture() const { return static_cast<bool>(pressed_); }
  void setInsets(const Insets& insets);
  /// How much larger the button is while it is pressed, as a share of its size.
  void setPressedZoom(float zoom) { pressedZoom_ = zoom; }
  /// How far the title sinks with the pressed face.
  void setPressedDepth(float depth) { pressedDepth_ = depth; }

  void setTitleString(const std::string& title);
  const std::string& getTitleString() const { return title_->getString(); }
  Label& getTitle() { return *title_; }
  /// Until it is given, the title of a disabled button keeps its colour.
  void setDisabledTitleColor(Color color);

  void visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
             float parentOpacity) override;

 protected:
  void draw(Renderer& renderer) override;
  void onSizeChanged() override { placeTitle(); }
  void onLookChanged() override;

 private:
  void placeTitle();
  void switchTitleColor();

  std::shared_ptr<Label> title_;
  Picture normal_;
  Picture pressed_;
  Picture disabled_;
  Insets insets_;
  bool titleIsEnabled_ = true;
  std::optional<Color> otherTitleColor_;  // for when the button is enabled or disabled next
  float pressedZoom_ = 0;
  float pressedDepth_ = 0;
};

}  // namespace engine
