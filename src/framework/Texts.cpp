/*
 * Writes, colours and measures the texts of labels. A text with marks is cut by parseTable into
 * elements that RichTextUtil shows, while a plain one goes straight into the label. Changes of
 * colour and outline go through changeLabel, and changeColor looks up the palette row that belongs
 * to the colour. The fitting functions at the end work from the measured size of a node, so they
 * have to run after its text is set.
 */
#include "framework/Texts.h"

#include <algorithm>
#include <map>

#include "config/ColorConfig.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Utf8.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/ColorMarks.h"
#include "util/RichTextUtil.h"

using engine::Color;
using engine::Text;

namespace {

const std::map<char, Color> kColors{{'R', {255, 0, 0}},   {'G', {67, 129, 0}},  {'B', {0, 0, 255}},
                                    {'C', {133, 63, 17}}, {'Y', {255, 255, 0}}, {'P', {138, 0, 255}},
                                    {'F', {255, 42, 139}}};

constexpr Color kGrayOutline{237, 237, 237};
constexpr const char* kOwnOutline = "oriColor";

// Of several such tags the last one counts; without one the caller's mode stays.
ColorMode modeOf(const Text& label, ColorMode otherwise) {
  for (const std::string& tag : label.getUserData()) {
    if (tag == "C1") otherwise = ColorMode::C1;
    if (tag == "C2") otherwise = ColorMode::C2;
  }
  return otherwise;
}

}  // namespace

void write(engine::Node& root, std::initializer_list<std::pair<const char*, std::string>> texts) {
  for (const auto& [path, words] : texts) engine::get<Text>(root, path).setString(words);
}

void changeString(Text& label, const std::string& text, const StringOptions& options) {
  if (isRich(text)) {
    auto elements = parseTable(label, text);
    const float width = label.getLabel().getTextArea().width;
    // Shortening needs a width to measure against, so a label without a text area keeps the whole
    // rich text, and maxChars plays no part here.
    if (options.oneLine && width > 0) RichTextUtil::dealWithOneLine(elements, width);
    RichTextUtil::show(label, elements);
    return;
  }
  RichTextUtil::show(label, {});
  // Counts characters and not bytes, so a letter of several bytes is never cut in two. With a
  // limit of 10, a text of 12 characters shows its first 10 and the dots, while one of exactly 10
  // stays whole.
  const bool isLong = options.oneLine && static_cast<int>(engine::utf8len(text)) > options.maxChars;
  label.setString(isLong ? engine::utf8sub(text, 1, options.maxChars) + "……" : text);
}

std::vector<RichElement> parseTable(const Text& label, std::string_view text) {
  const engine::Label& own = label.getLabel();
  std::vector<RichElement> elements;
  const auto add = [&](std::string_view words, Color color) {
    if (words.empty()) return;
    elements.push_back({.type = E_CONTENT_TYPE::CONTENT_FOR_CHAT,
                        .content = std::string(words),
                        .color = color,
                        .fontSize = own.getFontSize()});
    std::ranges::replace(elements.back().content, kOwnHash, '#');
  };
  // Each pass removes at least one character, which is what ends the loop. "a#Rb#c" gives "a" in
  // the label's colour, "b" in red, and "c" in the label's colour again.
  while (!text.empty()) {
    if (!text.starts_with('#')) {
      const std::string_view plain = text.substr(0, text.find('#'));
      add(plain, own.getTextColor());
      text.remove_prefix(plain.size());
      continue;
    }
    text.remove_prefix(1);
    const auto color = text.empty() ? kColors.end() : kColors.find(text.front());
    // Colour letters are looked up before emojis, so a code that began with one of them would be
    // read as a colour.
    if (color != kColors.end()) {
      text.remove_prefix(1);
      const std::string_view colored = text.substr(0, text.find('#'));
      add(colored, color->second);
      // The closing hash goes too, so it doesn't open a mark: in "#R5#G6" the "G6" is plain text,
      // and a green 6 takes "#R5##G6". At the end of the text the closing hash may be missing, and
      // min keeps the cut within what is left.
      text.remove_prefix(std::min(colored.size() + 1, text.size()));
    } else if (checkIsEmoji(text.substr(0, 3))) {
      add(text.substr(0, 3), Color());
      elements.back().type = E_CONTENT_TYPE::EMOJI;
      text.remove_prefix(3);
    } else {
      // A hash that starts no known mark is shown as it is, and what follows is read on as usual.
      add("#", own.getTextColor());
    }
  }
  return elements;
}

bool isRich(std::string_view text) {
  return std::ranges::any_of(text, [](char letter) { return letter == '#' || letter == kOwnHash; });
}

bool isRich(const Text& label) { return label.getLabel().hasRuns(); }

void changeColor(Text& label, Color color, ColorMode mode) {
  const bool isSecond = modeOf(label, mode) == ColorMode::C2;
  const ColorConfigRow* row = ColorConfig.findColor(color);
  label.changeLabel([&](engine::Label& letters) {
    // A colour without a palette row, or without a second colour in it, is used unchanged.
    letters.setTextColor(isSecond && row ? row->color2.value_or(color) : color);
    // A label that had no outline gets none from the palette.
    if (row && row->outline && letters.getOutlineWidth() > 0) {
      letters.setOutline(*row->outline, static_cast<float>(row->outlineSize));
    }
  });
}

void setGray(engine::Widget& widget, bool gray) {
  auto* label = dynamic_cast<Text*>(&widget);
  if (!label) {
    widget.setGray(gray);
    return;
  }
  const float width = label->getLabel().getOutlineWidth();
  const engine::Value own = label->getExData(kOwnOutline);
  // The stored colour also tells that the label is grey now. A second call with the same state
  // ends here; otherwise the light outline would be saved as the label's own and the real colour
  // lost.
  if (width <= 0 || gray != own.isNothing()) return;
  const Color outline = label->getLabel().getOutlineColor();
  label->setExData(kOwnOutline,
                   gray ? engine::Value::list({outline.r, outline.g, outline.b}) : engine::Value());
  // Reads the copy taken above, since the label's entry has been cleared by the time the colour is
  // put back.
  const auto part = [&own](int index) { return own[index].toInt<std::uint8_t>(); };
  const Color shown = gray ? kGrayOutline : Color{part(0), part(1), part(2)};
  label->changeLabel([&](engine::Label& letters) { letters.setOutline(shown, width); });
}

void setOutlineColor(engine::Node& node, Color color, float size) {
  node.traverseChildren([&](engine::Node& child) {
    if (auto* label = dynamic_cast<Text*>(&child)) {
      label->changeLabel([&](engine::Label& letters) { letters.setOutline(color, size); });
    }
    return true;
  });
}

void handlePercent(Text& label, const engine::Value& current, const engine::Value& total) {
  label.setString(fmt::format("/{}", total.print()));
  auto* numerator = engine::find<Text>(label, "txtNumerator");
  if (!numerator) return;
  numerator->setString(current.print());
  // Compared as numbers, not as the printed text: 3 of 10 is red, 10 of 10 and 12 of 10 are green.
  changeColor(*numerator, current.toReal() >= total.toReal() ? Color{0, 255, 0} : Color{255, 0, 0});
}

std::string growingDots() {
  // Goes by the clock and keeps no state, so the caller has to ask again to see a change: second 7
  // gives 1 + 7 % 3 = 2 dots.
  const auto seconds = static_cast<std::size_t>(engine::deviceClock().steady());
  return std::string(1 + seconds % 3, '.');
}

void fitText(Text& label, float maxWidth, float margin) {
  // Old limits are lifted first, so that the width measured next is that of the unwrapped text.
  label.setMaxWidth(0);
  label.setTextArea({});
  if (label.getContentWidth() > maxWidth) label.setTextArea({maxWidth, 0});
  engine::Node* parent = label.getParent();
  if (margin <= 0 || !parent) return;
  const engine::Size needed{label.getContentWidth() + 2 * margin, label.getContentHeight() + 2 * margin};
  if (parent->getContentHeight() < needed.height) parent->setContentSize(needed);
  const engine::Vec2 anchor = label.getAnchorPoint();
  // Makes up for the anchor, so that the text is centred whatever its anchor is. A label 100 wide
  // with anchor 0 is put 50 left of the middle, one with anchor 0.5 right on it.
  label.setPosition({parent->getContentWidth() / 2 + (anchor.x - 0.5F) * label.getContentWidth(),
                     parent->getContentHeight() / 2 + (anchor.y - 0.5F) * label.getContentHeight()});
}

void fitLabelSize(engine::Node& node, float maxWidth, float normalScale) {
  // A node 130 wide with a limit of 65 gets the scale 0.5; one that fits gets normalScale.
  node.setScale(node.getContentWidth() > maxWidth ? maxWidth / node.getContentWidth() : normalScale);
}
