#include "engine/widgets/Text.h"

namespace engine {

Text::Text() : label_(std::make_shared<Label>()) { addChild(label_); }

void Text::setString(const std::string& text) {
  label_->setString(text);
  adopt();
}

void Text::setTextArea(Size area) {
  label_->setTextArea(area);
  adopt();
}

void Text::onSizeChanged() {
  const Size size = getContentSize();
  const Size own = label_->getContentSize();
  if (size == own) return;
  Size area = label_->getTextArea();
  if (size.width != own.width) area.width = size.width;
  if (size.height != own.height) area.height = size.height;
  setTextArea(area);
}

void Text::adopt() { setContentSize(label_->getContentSize()); }

}  // namespace engine
