/*
 * Draws rich elements on a label. Each element becomes one text run; after the label has laid the
 * runs out, emojis and tap areas are added as child widgets over the places of their runs.
 * `createByParams` builds on this: it shortens to one line if asked, makes the label, lets it wrap
 * when it is too wide, and fits the parent and its background to the result. The runs and the
 * elements must stay in the same order, as places are looked up by index.
 */
#include "util/RichTextUtil.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"
#include "engine/widgets/Text.h"
#include "types/SpineScale.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"

using engine::Color;
using engine::TextRun;

static const GameModule richTextUtilModule("util.RichTextUtil", &GameClass::richTextUtil);

namespace {

constexpr float kMargin = 5;  // that lines leave free at their end
// Marks the widgets laid over a label, so that the next `show` finds and removes them.
constexpr const char* kPiece = "__richPiece";
constexpr const char* kVipFont = "gameres/fonts/titlefont.ttc";
constexpr Color kVipColor{255, 214, 102};
constexpr Color kVipOutline{122, 44, 20};

std::string emojiPath(const std::string& code) { return "uieffect/emoji/" + code + "/skeleton"; }

/// Players can write codes that no emoji has; these show as they are.
bool isEmoji(const RichElement& element) {
  // The form of the code is checked before a path is built from it and looked up.
  return element.type == E_CONTENT_TYPE::EMOJI && checkIsEmoji(element.content) &&
         engine::Skeletons::exists(emojiPath(element.content));
}

/// With the blanks at its end, as others follow.
float widthOf(const RichElement& element) {
  const TextRun run = RichTextUtil::parseElement(element);
  // A gap marks an emoji, whose width is fixed and needs no layout.
  if (run.gap > 0) return run.gap;
  engine::TextLayout layout;
  layout.set(run.text, engine::fonts().get(run.style.font, run.style.bold), run.style);
  return layout.getLetters().empty() ? 0 : layout.getLetters().back().right;
}

std::shared_ptr<engine::Widget> makeEmoji(const std::string& code) {
  return std::make_shared<Actor>(emojiPath(code),
                                 Actor::Params{.ani = "animation", .scale = SpineScale::emoji});
}

std::shared_ptr<engine::Widget> makeLink(engine::Size size, const engine::Callback& onTap) {
  auto link = std::make_shared<engine::Widget>();
  link->setContentSize(size);
  bindClickFunc(*link, onTap);
  return link;
}

/// Puts what isn't words into its place on the label.
void addPiece(engine::Text& label, const engine::Rect& area, const std::shared_ptr<engine::Widget>& piece) {
  piece->setName(kPiece);
  // The position is the middle of the area: with x = 10 and a width of 30 it is 25.
  piece->setPosition({area.x + area.width / 2, area.y + area.height / 2});
  label.addChild(piece, 1);
}

}  // namespace

TextRun RichTextUtil::parseElement(const RichElement& element, bool isC2) {
  TextRun run{.text = element.content, .style = {.size = element.fontSize}, .whole = element.whole};
  if (isEmoji(element)) {
    run.gap = G_EMOJI_WIDTH;
  } else if (element.type == E_CONTENT_TYPE::VIP) {
    // This type has a fixed look; the element's own colour and outline are ignored, as is `isC2`.
    run.style.font = kVipFont;
    run.color = kVipColor;
    run.outline = kVipOutline;
    run.outlineWidth = 1;
  } else {
    run.color = isC2 ? ColorConfig.secondOf(element.color) : element.color;
    run.outline = element.outline.value_or(Color());
    // A width of 0 says that the element has no outline, and `show` then puts the label's own in
    // its place.
    run.outlineWidth = element.outline ? 2 : 0;
    run.underlined = static_cast<bool>(element.callBack);
  }
  return run;
}

void RichTextUtil::show(engine::Text& label, const std::vector<RichElement>& elements, bool isC2) {
  while (engine::Node* piece = label.getChildByName(kPiece)) piece->removeSelf();
  // With no elements the work goes on if the label still has runs, as these must be replaced by
  // the empty list.
  if (elements.empty() && !label.getLabel().hasRuns()) return;
  const TextRun own = label.getLabel().getLook();
  std::vector<TextRun> runs;
  for (const RichElement& element : elements) {
    TextRun run = parseElement(element, isC2);
    // Only the VIP look names a font, so the others take the label's. The size stays that of the
    // element.
    if (run.style.font.empty()) run.style.font = own.style.font;
    run.style.bold = own.style.bold;
    run.style.letterSpacing = own.style.letterSpacing;
    run.style.lineSpacing = own.style.lineSpacing;
    if (run.outlineWidth == 0) {
      run.outline = own.outline;
      run.outlineWidth = own.outlineWidth;
    }
    runs.push_back(std::move(run));
  }
  label.changeLabel([&runs](engine::Label& letters) { letters.setRuns(std::move(runs)); });
  // Areas are known only once the runs are set. A run that breaks over two lines has two areas,
  // and a link then gets a tap widget on each.
  for (std::size_t i = 0; i < elements.size(); ++i) {
    for (const engine::Rect& area : label.getLabel().getAreas(i)) {
      // An emoji takes precedence: one with a `callBack` is drawn but gets no tap widget.
      if (isEmoji(elements[i])) {
        addPiece(label, area, makeEmoji(elements[i].content));
      } else if (elements[i].callBack) {
        addPiece(label, area, makeLink({area.width, area.height}, elements[i].callBack));
      }
    }
  }
}

void RichTextUtil::dealWithOneLine(std::vector<RichElement>& elements, float width) {
  constexpr const char* kDots = "...";
  float whole = 0;
  float dotsWidth = 0;
  for (RichElement& element : elements) {
    // Line breaks go even when the text fits, as they would start a second line.
    std::replace(element.content.begin(), element.content.end(), '\n', ' ');
    whole += widthOf(element);
    // Which element gets cut isn't known yet, so room is kept for the widest dots among all
    // styles.
    dotsWidth = std::max(dotsWidth, engine::measureText(kDots, parseElement(element).style).width);
  }
  if (whole <= width) return;

  // With a width of 100, dots of 12 and elements of 60 and 50, the room is 88. The first fits and
  // leaves 28, so the second is cut to 28. The loop needs no check for the end, because the
  // elements together are wider than the room.
  float room = width - dotsWidth;
  std::size_t kept = 0;
  while (widthOf(elements[kept]) <= room) room -= widthOf(elements[kept++]);
  RichElement& cut = elements[kept];
  // Copied before the cut, so the dots look like the words they follow. They lose the `callBack`
  // and can't be tapped.
  RichElement dots = cut;
  dots.content = kDots;  // no code, so no emoji any more
  dots.callBack = {};
  const TextRun run = parseElement(cut);
  // An emoji can't be shown in part and is dropped whole. For words, as much is kept as fits the
  // room.
  cut.content = run.gap > 0 ? "" : std::string(engine::fittingPart(run.text, run.style, room));
  // An element with nothing left is removed as well, so that the dots follow the last one that
  // shows.
  elements.resize(cut.content.empty() ? kept : kept + 1);
  elements.push_back(std::move(dots));
}

void RichTextUtil::createByParams(engine::Node& parentNode, const RichMessage& message,
                                  const RichOptions& options) const {
  createByParams(parentNode, parseContentToTable(message), options);
}

// Takes the elements by value, since shortening to one line changes them.
void RichTextUtil::createByParams(engine::Node& parentNode, std::vector<RichElement> tData,
                                  const RichOptions& options) const {
  parentNode.removeAllChildren();
  // The node's size is an input here: its width is the limit when `max_width` isn't set, and its
  // height is that of a line. Both are overwritten at the end, so a second call on the same node
  // starts from the fitted size.
  const engine::Size before = parentNode.getContentSize();
  const float width = options.max_width > 0 ? options.max_width : before.width;
  const float room = std::max(width - kMargin, 1.0F);
  if (options.is_one_line) dealWithOneLine(tData, room);

  float largest = 0;
  for (const RichElement& element : tData) largest = std::max(largest, element.fontSize);
  const float line = engine::TextLayout::getLineHeight({.size = largest});
  const float lineHeight = before.height > 0 ? before.height : line;
  const auto text = std::make_shared<engine::Text>();
  text->setAnchorPoint({0, 0.5F});
  text->changeLabel([&](engine::Label& label) {
    engine::TextStyle style = label.getStyle();
    // Makes lines stand as far apart as the node is high: at 40, with a natural line of 32, the
    // spacing is 8.
    style.lineSpacing = lineHeight - line;
    label.setStyle(style);
  });
  // Shown first without a limit to learn the natural width. Only a text wider than the room gets
  // an area, and it must then be shown again so that emojis and links move to their new places.
  show(*text, tData, options.bIsC2);
  if (text->getContentWidth() > room) {
    text->setTextArea({room, 0});
    show(*text, tData, options.bIsC2);
  }
  const bool wraps = text->getLabel().getLineCount() > 1;
  parentNode.addChild(text);

  // A wrapped text gets one more line spacing on top of its content height; a single line keeps
  // the height of the node.
  const float height = wraps ? text->getContentHeight() + lineHeight - line : lineHeight;
  const float fitted = wraps ? width : text->getContentWidth();
  parentNode.setContentSize({options.auto_fit_width ? fitted : width, height});
  // The anchor is at the middle of the left edge, hence half the height.
  text->setPosition({0, height / 2});
  if (!options.auto_fit_width || !options.bgNode) return;
  const engine::Size ground = options.bgNode->getContentSize();
  // The background changes by the same amounts as the node and keeps its margins: a width fitted
  // from 300 to 180 takes 120 off it, and added lines make it taller.
  options.bgNode->setContentSize({ground.width - (width - fitted), ground.height - (lineHeight - height)});
}
