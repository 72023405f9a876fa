/*
 * Wraps a label in a widget that takes its size from the words. Changes of words or look go
 * through adopt(), which fits the label into its room and takes over the scaled size. That room is
 * a greatest width or, for a text that keeps clear, what getRoom() measures up to the parent's
 * edges and the neighbours. A size set from outside arrives in onSizeChanged() and becomes the
 * area to wrap in.
 */
#include "engine/widgets/Text.h"

#include "engine/text/Markup.h"
#include "engine/widgets/Attributes.h"

namespace engine {
namespace {

const std::map<std::string, TextAlign> kAligns{
    {"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}};
const std::map<std::string, TextVAlign> kVerticalAligns{
    {"top", TextVAlign::Top}, {"center", TextVAlign::Center}, {"bottom", TextVAlign::Bottom}};

/// A text that hangs on one edge of its parent grows away from it.
float anchorFor(bool near, bool far) {
  // Tied to both edges or to neither, the text is centred on its position.
  if (near == far) return 0.5F;
  return near ? 0 : 1;
}

}  // namespace

Text::Text() : label_(std::make_shared<Label>()) { addChild(label_); }

void Text::setUp(Attributes& a) {
  // Comes before Widget::setUp(), which takes the present anchor as its default, so that an anchor
  // in the layout still wins.
  setAnchorPoint({anchorFor(a.has("left"), a.has("right")), anchorFor(a.has("bottom"), a.has("top"))});
  Widget::setUp(a);
  changeLabel([&a](Label& label) {
    setUpLabel(label, a);
    label.setAlignment(a.choice("align", kAligns, TextAlign::Left),
                       a.choice("valign", kVerticalAligns, TextVAlign::Top));
  });
  maxWidth_ = a.number("maxWidth", maxWidth_);
  keepsClear_ = !a.has("maxWidth") && (a.has("left") || a.has("right") || a.has("x"));
  setString(a.caption("text", "key"));
}

void Text::setString(const std::string& text) {
  label_->setString(text);
  adopt();
}

void Text::setRichText(const std::string& markup) {
  const auto runs = parseMarkup(markup, label_->getLook());
  if (runs) {
    label_->setRuns(*runs);
  } else {
    // Markup that can't be parsed shows with its tags as plain words.
    label_->setString(markup);
  }
  adopt();
}

void Text::setTextArea(Size area) {
  label_->setTextArea(area);
  adopt();
}

void Text::setMaxWidth(float width) {
  maxWidth_ = width;
  // From here on neighbours no longer count; only setUp() can turn this on again.
  keepsClear_ = false;
  adopt();
}

void Text::letGrow() {
  if (keepsClear_) setMaxWidth(0);
}

void Text::onSizeChanged() {
  const Size size = getContentSize();
  const Size own = getOwnSize();
  // After fit() both sizes agree, and stopping here keeps the two methods from calling each other
  // in a circle.
  if (size == own) return;
  Size area = label_->getTextArea();
  // Only a side that differs is taken over: words of 80 by 20 set to 120 by 20 wrap at 120, and
  // the area's height stays as it was.
  if (size.width != own.width) area.width = size.width;
  if (size.height != own.height) area.height = size.height;
  setTextArea(area);
}

void Text::adopt() {
  const float before = getContentWidth();
  fit();
  const Node* parent = getParent();
  // With an anchor of 0 a text grows to the right only, so nothing to the left of it loses room.
  if (!parent || getAnchorPoint().x == 0 || getContentWidth() == before) return;
  // It has grown towards what stands to the left of it.
  for (const NodePtr& child : parent->getChildren()) {
    auto* text = dynamic_cast<Text*>(child.get());
    if (text && text->getAnchorPoint().x == 0) text->fit();
  }
}

void Text::fit() {
  label_->fitInto(keepsClear_ ? getRoom() : maxWidth_);
  setContentSize(getOwnSize());
}

float Text::getRoom() const {
  constexpr float kGap = 4;
  constexpr float kMargin = 12;  // on the side that a text grows to
  const auto* parent = dynamic_cast<const Widget*>(getParent());
  // 0 means no limit, as for maxWidth_.
  if (!parent || parent->getContentWidth() <= 0 || dynamic_cast<const Text*>(parent)) return 0;
  const float start = getPositionX();
  const float anchor = getAnchorPoint().x;
  float end = parent->getContentWidth();
  if (anchor == 0) {
    // kGap comes off again below, so 12 stay free before the parent's edge but 4 before a
    // neighbour.
    end -= kMargin - kGap;
    // What only touches the line's upper or lower edge isn't beside it.
    const float height = getContentHeight();
    const Affine& place = getTransform();
    // Only the middle half of the text's height decides whether a neighbour stands on the same
    // line.
    const float foot = place.apply({0, height / 4}).y;
    const float top = place.apply({0, height * 3 / 4}).y;
    for (const NodePtr& child : parent->getChildren()) {
      const Size size = child->getContentSize();
      const Rect area = child->getTransform().bounds({0, 0, size.width, size.height});
      const bool isBeside = area.x > start && area.y < top && area.y + area.height > foot;
      if (isBeside && size.width > 0) end = std::min(end, area.x);
    }
  }
  // The anchor splits the width between both sides, and the tighter side decides. At 100 in a
  // parent of 300 with anchor 0.5, before is 192 and after 392; a width of 192 then reaches from 4
  // to 196.
  const float before = anchor > 0 ? (start - kGap) / anchor : end;
  const float after = anchor < 1 ? (end - kGap - start) / (1 - anchor) : end;
  // At least 1, because 0 would lift the limit just where there is no room.
  return std::max(std::min(before, after), 1.0F);
}

Size Text::getOwnSize() const {
  const Size size = label_->getContentSize();
  // A label that was shrunk to fit keeps its unscaled content size, so the scale has to be counted
  // in.
  return {size.width * label_->getScaleX(), size.height * label_->getScaleY()};
}

void setUpLabel(Label& label, Attributes& a) {
  TextStyle style = label.getStyle();
  style.font = a.text("font", style.font);
  style.size = a.number("fontSize", style.size);
  style.bold = a.flag("bold", style.bold);
  style.letterSpacing = a.number("letterSpacing", style.letterSpacing);
  style.lineSpacing = a.number("lineSpacing", style.lineSpacing);
  label.setStyle(style);
  label.setTextColor(a.color("textColor", label.getTextColor()));
  // An outline colour without a width gets a width of 2.
  label.setOutline(a.color("outline", label.getOutlineColor()),
                   a.number("outlineWidth", a.has("outline") ? 2 : label.getOutlineWidth()));
}

}  // namespace engine
