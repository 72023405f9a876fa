#include "engine/text/Label.h"

#include <cmath>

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

}  // namespace

Label::Label(std::string text, TextStyle style)
    : text_(std::move(text)), style_(std::move(style)), font_(&fonts().get(style_.font, style_.bold)) {
  arrange();
}

void Label::setString(std::string text) {
  if (text_ == text) return;
  text_ = std::move(text);
  arrange();
}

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

void Label::arrange() {
  layout_.set(text_, *font_, style_, area_.width);
  const Size size = layout_.getSize();
  setContentSize({area_.width > 0 ? area_.width : size.width, area_.height > 0 ? area_.height : size.height});
  changed();
}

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

void Label::setGlow(Color color) { setShadow(Shadow{color, {}, style_.size / 16, style_.size / 6}); }

void Label::removeShadow() { setShadow(std::nullopt); }

void Label::draw(Renderer& renderer) {
  if (shadow_) {
    drawLetters(renderer, shadow_->color, shadow_->offset, outlineWidth_ + shadow_->growth, shadow_->blur);
  }
  if (outlineWidth_ > 0) drawLetters(renderer, outlineColor_, {}, outlineWidth_, 0);
  drawLetters(renderer, textColor_, {}, 0, 0);
}

void Label::drawLetters(Renderer& renderer, Color color, Vec2 offset, float growth, float blur) const {
  // Letters are drawn pixel by pixel at their size on the screen. A text that is neither turned nor scaled
  // also stands on whole pixels, or it would look soft.
  const float scale = screen().getPixelSize().width / director().getVisibleSize().width;
  const Affine toDesign{1 / scale, 0, 0, 1 / scale, 0, 0};
  const Affine& place = drawTransform();
  const bool upright = place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1;
  const Affine transform = upright ? toDesign : place * toDesign;
  const Vec2 origin = (offset + (upright ? Vec2{place.tx, place.ty} : Vec2{})) * scale;

  auto& letters = fonts().glyphs().getSheet(*font_, {style_.size * scale, growth * scale, blur * scale});
  const Color tinted = color * drawColor();
  const float above = (getContentHeight() - layout_.getSize().height) * share(verticalAlign_);
  float baseline = getContentHeight() - above - TextLayout::getBaseline(style_);
  for (const TextLayout::Line& line : layout_.getLines()) {
    const float left = (getContentWidth() - line.width) * share(align_);
    const float y = origin.y + baseline * scale;
    for (std::size_t i = line.begin; i < line.end; ++i) {
      const TextLayout::Letter& letter = layout_.getLetters()[i];
      const GlyphPicture& picture = letters.get(letter.character);
      if (!picture.texture) continue;
      const float x = origin.x + (left + letter.left) * scale;
      renderer.quad(
          transform,
          {(upright ? std::round(x) : x) + picture.offset.x, (upright ? std::round(y) : y) + picture.offset.y,
           picture.area.width, picture.area.height},
          picture.texture, picture.area, tinted, drawOpacity());
    }
    baseline -= TextLayout::getLineHeight(style_);
  }
}

}  // namespace engine
