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
  if (near == far) return 0.5F;
  return near ? 0 : 1;
}

}  // namespace

Text::Text() : label_(std::make_shared<Label>()) { addChild(label_); }

void Text::setUp(Attributes& a) {
  setAnchorPoint({anchorFor(a.has("left"), a.has("right")), anchorFor(a.has("bottom"), a.has("top"))});
  Widget::setUp(a);
  changeLabel([&a](Label& label) {
    setUpLabel(label, a);
    label.setAlignment(a.choice("align", kAligns, TextAlign::Left),
                       a.choice("valign", kVerticalAligns, TextVAlign::Top));
  });
  maxWidth_ = a.number("maxWidth", maxWidth_);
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
  adopt();
}

void Text::onSizeChanged() {
  const Size size = getContentSize();
  const Size own = getOwnSize();
  if (size == own) return;
  Size area = label_->getTextArea();
  if (size.width != own.width) area.width = size.width;
  if (size.height != own.height) area.height = size.height;
  setTextArea(area);
}

void Text::adopt() {
  const float width = label_->getContentWidth();
  label_->setScale(maxWidth_ > 0 && width > maxWidth_ ? maxWidth_ / width : 1);
  setContentSize(getOwnSize());
}

Size Text::getOwnSize() const {
  const Size size = label_->getContentSize();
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
  label.setOutline(a.color("outline", label.getOutlineColor()),
                   a.number("outlineWidth", a.has("outline") ? 2 : label.getOutlineWidth()));
}

}  // namespace engine
