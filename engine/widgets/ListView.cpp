/*
 * Keeps its items both as children of the container and in `items_`, which gives their order. Each
 * change ends in `refreshLayout`, which drops items that have left the container, hands the inner
 * size to the scroll view and sets the places. Offsets for scrolling are worked out from those
 * places, so the layout must be up to date by then.
 */
#include "engine/widgets/ListView.h"

#include <algorithm>

#include "engine/widgets/Attributes.h"

namespace engine {

void ListView::setUp(Attributes& a) {
  ScrollView::setUp(a);
  setItemsMargin(a.number("gap", margin_));
}

void ListView::pushBackCustomItem(std::shared_ptr<Widget> item) {
  insertCustomItem(std::move(item), items_.size());
}

void ListView::insertCustomItem(std::shared_ptr<Widget> item, std::size_t index) {
  // The item has to be in the container before `refreshLayout`, which would drop it otherwise.
  getContainer().addChild(item);
  items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(std::min(index, items_.size())),
                std::move(item));
  refreshLayout();
}

void ListView::removeItem(std::size_t index) {
  if (index >= items_.size()) return;
  // The entry in `items_` stays until `refreshLayout` finds that the item has left the container.
  items_[index]->removeSelf();
  refreshLayout();
}

void ListView::removeAllItems() {
  for (const auto& item : std::exchange(items_, {})) item->removeSelf();
  refreshLayout();
}

Widget* ListView::getItem(std::size_t index) const {
  return index < items_.size() ? items_[index].get() : nullptr;
}

void ListView::setItemsMargin(float margin) {
  margin_ = margin;
  refreshLayout();
}

float ListView::getItemsLength() const {
  float length = 0;
  for (const auto& item : items_) {
    if (!item->isVisible()) continue;
    const Size size = item->getContentSize();
    length += (getDirection() == ScrollDirection::Horizontal ? size.width : size.height) +
              (length > 0 ? margin_ : 0);
  }
  return length;
}

void ListView::refreshLayout() {
  // Items can also leave by themselves.
  std::erase_if(items_, [this](const auto& item) { return item->getParent() != &getContainer(); });
  ScrollView::refreshLayout();

  const bool horizontal = getDirection() == ScrollDirection::Horizontal;
  std::vector<float> lengths;
  for (const auto& item : items_) {
    if (!item->isVisible()) continue;
    // A gap counts to the item before it, so the last length has none.
    if (!lengths.empty()) lengths.back() += margin_;
    lengths.push_back(horizontal ? item->getContentWidth() : item->getContentHeight());
  }
  const float more = getGapToShowMore(lengths, horizontal ? getContentWidth() : getContentHeight());
  const float gap = margin_ + more;
  // There is one gap fewer than visible items; the `max` keeps the unsigned count from wrapping
  // below zero when none is visible.
  const float length =
      getItemsLength() + more * static_cast<float>(std::max<std::size_t>(lengths.size(), 1) - 1);
  setInnerSize(horizontal ? Size{length, 0} : Size{0, length});

  // Heights count upwards, so a vertical list begins at the top: with 300 inside, a first item 50
  // high and anchored at 0.5 gets y 275.
  float place = horizontal ? 0 : getInnerSize().height;
  for (const auto& item : items_) {
    if (!item->isVisible()) continue;
    const Size size = item->getContentSize();
    const Vec2 anchor = item->getAnchorPoint();
    const LayoutRules& rules = item->getLayoutRules();
    Vec2 position = item->getPosition();
    if (horizontal) {
      position.x = place + size.width * anchor.x;
      if (!rules.giveY()) position.y = size.height * anchor.y;
      place += size.width + gap;
    } else {
      place -= size.height;
      position.y = place + size.height * anchor.y;
      if (!rules.giveX()) position.x = size.width * anchor.x;
      place -= gap;
    }
    item->setPosition(position);
  }
}

void ListView::scrollToItem(std::size_t index, double seconds) {
  if (const Widget* item = getItem(index)) scrollTo(offsetOf(*item), seconds);
}

void ListView::bringIntoView(const Widget& item) {
  constexpr double kSeconds = 0.15;  // it is there before a second tap stops it
  const auto nearest = [](float now, float start, float length, float view) {
    // For an item 100 long at 500 in a view of 400, `beside` is 50: from 0 it goes to 250, from
    // 600 back to 450. The `min` comes last, so the item's beginning wins when not all fits.
    const float beside = length / 2;
    return std::min(std::max(now, start + length + beside - view), start - beside);
  };
  const Vec2 first = offsetOf(item);
  const Vec2 now = getOffset();
  const Vec2 to = within({nearest(now.x, first.x, item.getContentWidth(), getContentWidth()),
                          nearest(now.y, first.y, item.getContentHeight(), getContentHeight())});
  if (to != now) scrollTo(to, kSeconds);
}

Vec2 ListView::offsetOf(const Widget& item) const {
  // The item's top left corner in the container. Its height counts up from the bottom but an
  // offset down from the top, hence the subtraction.
  const Vec2 corner = item.getTransform().apply({0, item.getContentHeight()});
  return {corner.x, getInnerSize().height - corner.y};
}

}  // namespace engine
