#include "engine/widgets/ListView.h"

#include <algorithm>

namespace engine {

void ListView::pushBackCustomItem(std::shared_ptr<Widget> item) {
  insertCustomItem(std::move(item), items_.size());
}

void ListView::insertCustomItem(std::shared_ptr<Widget> item, std::size_t index) {
  getContainer().addChild(item);
  items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(std::min(index, items_.size())),
                std::move(item));
  doLayout();
}

void ListView::removeItem(std::size_t index) {
  if (index >= items_.size()) return;
  items_[index]->removeSelf();
  items_.erase(items_.begin() + static_cast<std::ptrdiff_t>(index));
  doLayout();
}

void ListView::removeAllItems() {
  for (const auto& item : std::exchange(items_, {})) item->removeSelf();
  doLayout();
}

Widget* ListView::getItem(std::size_t index) const {
  return index < items_.size() ? items_[index].get() : nullptr;
}

void ListView::setItemsMargin(float margin) {
  margin_ = margin;
  doLayout();
}

void ListView::onSizeChanged() {
  ScrollView::onSizeChanged();
  doLayout();
}

void ListView::doLayout() {
  const bool horizontal = getDirection() == ScrollDirection::Horizontal;
  float length = 0;
  for (const auto& item : items_) {
    if (!item->isVisible()) continue;
    const Size size = item->getContentSize();
    length += (horizontal ? size.width : size.height) + (length > 0 ? margin_ : 0);
  }
  setInnerSize(horizontal ? Size{length, getContentHeight()} : Size{getContentWidth(), length});

  float place = horizontal ? 0 : getInnerSize().height;
  for (const auto& item : items_) {
    if (!item->isVisible()) continue;
    const Size size = item->getContentSize();
    const Vec2 anchor = item->getAnchorPoint();
    if (horizontal) {
      item->setPosition({place + size.width * anchor.x, size.height * anchor.y});
      place += size.width + margin_;
    } else {
      place -= size.height;
      item->setPosition({size.width * anchor.x, place + size.height * anchor.y});
      place -= margin_;
    }
  }
}

}  // namespace engine
