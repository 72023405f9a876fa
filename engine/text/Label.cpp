/*
 * Shows a text, in one look or as runs with looks of their own. Changes of text, style or area go
 * through `arrange`, which lets the layout place the letters in design units and takes the content
 * size from it; colours, outline, shadow and alignment leave the layout alone. Drawing walks the
 * same letters span by span, once for each layer, with pictures from the shared glyph cache made
 * at screen size. Runs and layout parts match by index, so `runs_` mustn't change without a new
 * `arrange`.
 */
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/system/Screen.h"
#include "engine/text/Fonts.h"
#include "engine/text/GlyphCache.h"

namespace engine {
namespace {

/// The part of the free room that lies before the text.
float share(TextAlign align) { return static_cast<float>(align) / 2; }
float share(TextVAlign align) { return static_cast<float>(align) / 2; }

/// How much larger than usual the letters of an enlarged text are made, so that they stay sharp. It grows in
/// few steps: each needs letters of its own.
float lettersFor(const Affine& place) {
  constexpr float kStep = std::numbers::sqrt2_v<float>;
  constexpr float kUnseen = 1.1F;
  constexpr float kMost = 4;
  // The length of the x axis after the transform, so that turning alone is no zoom. A zoom of 1.5
  // takes one step to about 1.41 and stops there, as 1.5 is less than 1.1 times that.
  const float zoom = std::hypot(place.a, place.b);
  float larger = 1;
  while (larger < kMost && zoom > larger * kUnseen) larger *= kStep;
  return larger;
}

constexpr const char* kGap = "\uFFFC";  // stands for something that is no letter

}  // namespace

// The font is looked up with `style_`, as the parameter has been moved from; this needs `style_`
// declared before `font_`.
Label::Label(std::string text, TextStyle style)
    : text_(std::move(text)), style_(std::move(style)), font_(&fonts().get(style_.font, style_.bold)) {
  arrange();
}

void Label::setString(std::string text) {
  // While there are runs, even an equal string must go on, or their looks would stay.
  if (text_ == text && runs_.empty()) return;
  text_ = std::move(text);
  runs_.clear();
  arrange();
}

void Label::setRuns(std::vector<TextRun> runs) {
  runs_ = std::move(runs);
  text_.clear();
  for (TextRun& run : runs_) {
    if (run.gap > 0) {
      // One character becomes one letter of the layout, which gets the gap as its width. It stays
      // out of `text_`, so `getString` gives the words alone.
      run.text = kGap;
    } else {
      text_ += run.text;
    }
  }
  arrange();
}

TextRun Label::getLook() const { return {{}, style_, textColor_, outlineColor_, outlineWidth_}; }

void Label::setStyle(TextStyle style) {
  if (style_ == style) return;
  style_ = std::move(style);
  font_ = &fonts().get(style_.font, style_.bold);
  arrange();
}

void Label::setFontSize(float size) {
  TextStyle style = style_;
  style.size = size;
  setStyle(std::move(style));
}

void Label::setTextArea(Size area) {
  if (area_ == area) return;
  area_ = area;
  arrange();
}

void Label::fitInto(float room) {
  constexpr float kLeastSize = 18;
  // An earlier cut has shortened the layout, so the full text is set again before its width is
  // measured.
  if (std::exchange(cutAt_, 0) > 0) arrange();
  const float leastScale = std::min(1.0F, kLeastSize / style_.size);
  const float width = getContentWidth();
  const bool isTooWide = room > 0 && area_.width == 0 && width > room;
  const float scale = isTooWide ? room / width : 1;
  setScale(std::max(scale, leastScale));
  if (scale >= leastScale) return;
  // The cut applies before scaling. At size 24 the least scale is 0.75: a text 200 wide in a room
  // of 100 would need 0.5, so it is cut at 133.3, which shows as 100.
  cutAt_ = room / leastScale;
  arrange();
}

void Label::arrange() {
  const TextLayout::Part whole{text_, *font_, style_};
  std::vector<TextLayout::Part> several;
  for (const TextRun& run : runs_) {
    // A part only refers to the run's text and style, so it must not outlive this call or a change
    // of `runs_`.
    several.push_back({run.text, fonts().get(run.style.font, run.style.bold), run.style, run.whole, run.gap});
  }
  const std::span parts = runs_.empty() ? std::span(&whole, 1) : std::span(std::as_const(several));
  layout_.set(parts, area_.width);
  if (cutAt_ > 0) layout_.cut(parts, cutAt_);
  const Size size = layout_.getSize();
  setContentSize({area_.width > 0 ? area_.width : size.width, area_.height > 0 ? area_.height : size.height});
  changed();
}

// Needs no new `arrange`: alignment enters in `getCorner`, whenever letters are drawn or areas are
// asked for.
void Label::setAlignment(TextAlign horizontal, TextVAlign vertical) {
  if (align_ == horizontal && verticalAlign_ == vertical) return;
  align_ = horizontal;
  verticalAlign_ = vertical;
  changed();
}

void Label::setTextColor(Color color) {
  if (textColor_ == color) return;
  textColor_ = color;
  changed();
}

void Label::setOutline(Color color, float width) {
  if (outlineColor_ == color && outlineWidth_ == width) return;
  outlineColor_ = color;
  outlineWidth_ = width;
  changed();
}

void Label::setShadow(std::optional<Shadow> shadow) {
  if (shadow_ == shadow) return;
  shadow_ = shadow;
  changed();
}

void Label::setShadow(Color color, Vec2 offset, float blur) { setShadow(Shadow{color, offset, 0, blur}); }

// Taken from the size at the time of the call: at 24 the light grows by 1.5 and blurs by 4, and a
// later change of size doesn't adjust it.
void Label::setGlow(Color color) { setShadow(Shadow{color, {}, style_.size / 16, style_.size / 6}); }

// The layout counts down from its top, the label up from its lower edge. With a height of 100,
// lines of 40 and Center, 30 lie above, so the first line's upper edge is at 70.
Vec2 Label::getCorner(const TextLayout::Line& line) const {
  const float above = (getContentHeight() - layout_.getSize().height) * share(verticalAlign_);
  return {(getContentWidth() - line.width) * share(align_), getContentHeight() - above - line.top};
}

std::vector<Rect> Label::getAreas(std::size_t run) const {
  if (run >= layout_.getPartEnds().size()) return {};
  return getAreas(run > 0 ? layout_.getPartEnds()[run - 1] : 0, layout_.getPartEnds()[run]);
}

std::vector<Rect> Label::getAreas(std::size_t begin, std::size_t end) const {
  std::vector<Rect> areas;
  for (const TextLayout::Line& line : layout_.getLines()) {
    const std::size_t first = std::max(begin, line.begin);
    const std::size_t last = std::min(end, line.end);
    if (first >= last) continue;
    const Vec2 corner = getCorner(line);
    const float left = layout_.getLetters()[first].left;
    // Blanks at the end of a line reach beyond its width and are left off.
    const float right = std::min(layout_.getLetters()[last - 1].right, line.width);
    areas.push_back({corner.x + left, corner.y - line.height, right - left, line.height});
  }
  return areas;
}

void Label::draw(Renderer& renderer) {
  const std::size_t count = layout_.getLetters().size();
  if (runs_.empty()) {
    drawSpan(renderer, {*font_, style_, 0, count}, textColor_, outlineColor_, outlineWidth_, false);
    return;
  }
  std::size_t begin = 0;
  for (std::size_t i = 0; i < runs_.size(); ++i) {
    const TextRun& run = runs_[i];
    const Span span{fonts().get(run.style.font, run.style.bold), run.style, begin, layout_.getPartEnds()[i]};
    // Moves on for gaps too, though they draw nothing, or the next run would begin at the wrong
    // letter.
    begin = span.end;
    if (run.gap == 0) drawSpan(renderer, span, run.color, run.outline, run.outlineWidth, run.underlined);
  }
}

void Label::drawSpan(Renderer& renderer, const Span& span, Color color, Color outline, float outlineWidth,
                     bool underlined) const {
  // From back to front: shadow, outline, letters. The shadow grows by the outline's width as well,
  // so that it matches the outlined shape.
  if (shadow_) {
    drawLetters(renderer, span, shadow_->color, shadow_->offset, outlineWidth + shadow_->growth,
                shadow_->blur);
  }
  if (outlineWidth > 0) drawLetters(renderer, span, outline, {}, outlineWidth, 0);
  drawLetters(renderer, span, color, {}, 0, 0);
  if (!underlined) return;
  const float thickness = std::max(1.0F, span.style.size / 16);
  for (const Rect& area : getAreas(span.begin, span.end)) {
    renderer.quad(drawTransform(), {area.x, area.y + span.style.size * 0.2F, area.width, thickness}, nullptr,
                  {}, color * drawColor(), drawOpacity());
  }
}

void Label::drawLetters(Renderer& renderer, const Span& span, Color color, Vec2 offset, float growth,
                        float blur) const {
  // Letters are drawn pixel by pixel at their size on the screen. A text that is neither turned nor scaled
  // also stands on whole pixels, or it would look soft.
  const Affine& place = drawTransform();
  // Picture pixels for one design unit. With 1600 pixels across 800 visible units and no zoom this
  // is 2, so letters of size 24 are made at 48.
  const float scale = screen().getPixelSize().width / director().getVisibleSize().width * lettersFor(place);
  const Affine toDesign{1 / scale, 0, 0, 1 / scale, 0, 0};
  const bool upright = place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1;
  // An upright text has its translation in `origin` instead of the transform, so that rounding
  // below acts on the final pixel position.
  const Affine transform = upright ? toDesign : place * toDesign;
  const Vec2 origin = (offset + (upright ? Vec2{place.tx, place.ty} : Vec2{})) * scale;

  auto& letters =
      fonts().glyphs().getSheet(span.font, {span.style.size * scale, growth * scale, blur * scale});
  const Color tinted = color * drawColor();
  for (const TextLayout::Line& line : layout_.getLines()) {
    const Vec2 corner = getCorner(line);
    // The baseline counts from the top of the text but the corner is that of the line, hence the
    // line's top is taken off.
    const float y = origin.y + (corner.y - (line.baseline - line.top)) * scale;
    const std::size_t end = std::min(line.end, span.end);
    for (std::size_t i = std::max(line.begin, span.begin); i < end; ++i) {
      const TextLayout::Letter& letter = layout_.getLetters()[i];
      const GlyphPicture& picture = letters.get(letter.character);
      if (!picture.texture) continue;
      const float x = origin.x + (corner.x + letter.left) * scale;
      // Only the pen is rounded; the picture's own offset from it is added afterwards, already in
      // pixels.
      renderer.quad(
          transform,
          {(upright ? std::round(x) : x) + picture.offset.x, (upright ? std::round(y) : y) + picture.offset.y,
           picture.area.width, picture.area.height},
          picture.texture, picture.area, tinted, drawOpacity());
    }
  }
}

}  // namespace engine
