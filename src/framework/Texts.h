#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Geometry.h"
#include "util/RichMessage.h"

namespace engine {
class Node;
class Text;
class Widget;
}  // namespace engine

// Tags such as `<font color='#E0392F'>` are shown by `Text::setRichText`; a name from outside goes in through
// `engine::escapeMarkup`.

/// Fills texts of a layout that are written once and so need no member:
/// `write(*root_, {{"panMain/txtSubject", mail.title}, {"panMain/txtSender", mail.send_name}})`.
void write(engine::Node& root, std::initializer_list<std::pair<const char*, std::string>> texts);

struct StringOptions {
  bool oneLine = false;  // what is too long ends in dots
  int maxChars = 10;     // of a plain text in one line
};
/// Shows a text with colours and emojis: "#R" up to the next "#" is red, "#012" an emoji. Letters are R, G,
/// B, C (brown), Y, P (purple) and F (pink).
void changeString(engine::Text& label, const std::string& text, const StringOptions& options = {});
/// The pieces of such a text. What has no colour of its own looks like the label.
std::vector<RichElement> parseTable(const engine::Text& label, std::string_view text);
/// Whether the text has such marks, or the label shows a text with any.
bool isRich(std::string_view text);
bool isRich(const engine::Text& label);

enum class ColorMode { C1, C2 };
/// Colours the letters; the palette adds the outline that goes with the colour. C2 gives its colour for light
/// grounds. A tag "C1" or "C2" of the layout comes first.
void changeColor(engine::Text& label, engine::Color color, ColorMode mode = ColorMode::C1);
/// Labels show it by a light outline if they have one, all others in grey.
void setGray(engine::Widget& widget, bool gray);
/// Of all labels from this node down.
void setOutlineColor(engine::Node& node, engine::Color color, float size = 1);

/// "3" in the child "txtNumerator", green once it reaches the total, and "/10" in the label.
void handlePercent(engine::Text& label, const engine::Value& current, const engine::Value& total);

/// Behind what still goes on: one dot to three, another one each second.
std::string growingDots();

/// Makes a label as large as its text, wrapped at a greatest width. With a margin its parent grows to hold
/// it, and it stands in the middle.
void fitText(engine::Text& label, float maxWidth, float margin = 0);
/// Makes a wide node smaller until it fits.
void fitLabelSize(engine::Node& node, float maxWidth = 65, float normalScale = 1);
