#include "engine/widgets/PageView.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr double kTurn = 0.3;
constexpr float kFlick = 300;  // units a second that turn a page even when it was moved little

}  // namespace

PageView::PageView() {
  setDirection(ScrollDirection::Horizontal);
  setScrollFunction({this, [this] { watch(); }});
}

void PageView::addPage(std::shared_ptr<Widget> page) {
  page->setContentSize(getContentSize());
  pushBackCustomItem(std::move(page));
}

void PageView::onSizeChanged() {
  for (const auto& page : getItems()) page->setContentSize(getContentSize());
  ListView::onSizeChanged();
  setCurrentPage(page_);
}

Vec2 PageView::placeOf(std::size_t page) const {
  const auto turned = static_cast<float>(page);
  return getDirection() == ScrollDirection::Horizontal
             ? Vec2{-turned * (getContentWidth() + getItemsMargin()), 0}
             : firstPosition() + Vec2{0, turned * (getContentHeight() + getItemsMargin())};
}

void PageView::setCurrentPage(std::size_t page) {
  stopScrolling();
  if (page < getItems().size()) moveContainer(placeOf(page));
}

void PageView::scrollToPage(std::size_t page) {
  if (page < getItems().size()) glideTo(placeOf(page), kTurn);
}

Vec2 PageView::restingPlace(Vec2 position, Vec2 speed) const {
  if (getItems().empty()) return position;
  const bool horizontal = getDirection() == ScrollDirection::Horizontal;
  const float step =
      horizontal ? getContentWidth() + getItemsMargin() : getContentHeight() + getItemsMargin();
  const float moved = horizontal ? -position.x : position.y - firstPosition().y;
  const float towards = horizontal ? -speed.x : speed.y;
  float page = std::round(moved / step);
  if (std::abs(towards) > kFlick) page = towards > 0 ? std::ceil(moved / step) : std::floor(moved / step);
  const auto last = static_cast<float>(getItems().size() - 1);
  return placeOf(static_cast<std::size_t>(std::clamp(page, 0.0F, last)));
}

void PageView::watch() {
  if (getItems().empty()) return;
  const Vec2 resting = restingPlace(getContainer().getPosition(), {});
  for (std::size_t page = 0; page < getItems().size(); ++page) {
    if (placeOf(page) == resting) turnTo(page);
  }
}

void PageView::turnTo(std::size_t page) {
  if (std::exchange(page_, page) != page) turned_(*this, page);
}

}  // namespace engine
