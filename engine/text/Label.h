#pragma once

#include <optional>
#include <string>

#include "engine/scene/Node.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextStyle.h"

namespace engine {

enum class TextAlign { Left, Center, Right };
enum class TextVAlign { Top, Center, Bottom };

/// A text on the screen. Its content size is right at once after every change: as large as the text, or as
/// the text area where one is given.
class Label : public Node {
 public:
  explicit Label(std::string text = {}, TextStyle style = {});

  void setString(std::string text);
  const std::string& getString() const { return text_; }
  void setStyle(TextStyle style);
  const TextStyle& getStyle() const { return style_; }
  void setFontSize(float size);
  float getFontSize() const { return style_.size; }

  /// A width wraps the text, 0 doesn't; a height of 0 is that of the lines.
  void setTextArea(Size area);
  Size getTextArea() const { return area_; }
  void setAlignment(TextAlign horizontal, TextVAlign vertical);

  /// The colour of the letters alone; `setColor` tints the label with its edges and children.
  void setTextColor(Color color);
  Color getTextColor() const { return textColor_; }
  /// A line around the letters; a width of 0 takes it away.
  void setOutline(Color color, float width);
  Color getOutlineColor() const { return outlineColor_; }
  float getOutlineWidth() const { return outlineWidth_; }
  /// A copy of the letters under them, soft when there is a blur.
  void setShadow(Color color, Vec2 offset, float blur = 0);
  /// Light around the letters.
  void setGlow(Color color);
  void removeShadow();

 protected:
  void draw(Renderer& renderer) override;

 private:
  struct Shadow {
    Color color;
    Vec2 offset;
    float growth;
    float blur;
    bool operator==(const Shadow&) const = default;
  };

  void arrange();
  void setShadow(std::optional<Shadow> shadow);
  void drawLetters(Renderer& renderer, Color color, Vec2 offset, float growth, float blur) const;

  std::string text_;
  TextStyle style_;
  const Font* font_;
  TextLayout layout_;
  Size area_;
  TextAlign align_ = TextAlign::Left;
  TextVAlign verticalAlign_ = TextVAlign::Top;
  Color textColor_;
  Color outlineColor_;
  float outlineWidth_ = 0;
  std::optional<Shadow> shadow_;
};

}  // namespace engine
