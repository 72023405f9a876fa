#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextRun.h"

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
  /// The text in parts that each have a look of their own, until the next `setString`.
  void setRuns(std::vector<TextRun> runs);
  bool hasRuns() const { return !runs_.empty(); }
  std::size_t getLineCount() const { return layout_.getLines().size(); }
  /// Where a run stands: one rectangle a line, in the label's own space.
  std::vector<Rect> getAreas(std::size_t run) const;
  /// The label's own look, for runs that only differ in part.
  TextRun getLook() const;
  void setStyle(TextStyle style);
  const TextStyle& getStyle() const { return style_; }
  void setFontSize(float size);
  float getFontSize() const { return style_.size; }

  /// A width wraps the text, 0 doesn't; a height of 0 is that of the lines.
  void setTextArea(Size area);
  Size getTextArea() const { return area_; }
  /// A text that isn't wrapped is shown smaller until the room holds it, and ends in dots before it is too
  /// small to read. 0 is room for any.
  void fitInto(float room);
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

  /// Letters that stand in one look.
  struct Span {
    const Font& font;
    const TextStyle& style;
    std::size_t begin;
    std::size_t end;
  };

  void arrange();
  void setShadow(std::optional<Shadow> shadow);
  void drawSpan(Renderer& renderer, const Span& span, Color color, Color outline, float outlineWidth,
                bool underlined) const;
  void drawLetters(Renderer& renderer, const Span& span, Color color, Vec2 offset, float growth,
                   float blur) const;
  std::vector<Rect> getAreas(std::size_t begin, std::size_t end) const;
  /// Left and upper edge of a line.
  Vec2 getCorner(const TextLayout::Line& line) const;

  std::string text_;
  std::vector<TextRun> runs_;
  TextStyle style_;
  const Font* font_;
  TextLayout layout_;
  Size area_;
  float cutAt_ = 0;  // 0 for nowhere
  TextAlign align_ = TextAlign::Left;
  TextVAlign verticalAlign_ = TextVAlign::Top;
  Color textColor_;
  Color outlineColor_;
  float outlineWidth_ = 0;
  std::optional<Shadow> shadow_;
};

}  // namespace engine
