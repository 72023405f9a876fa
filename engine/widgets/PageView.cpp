/*
 * Turns the list into pages as large as the view. `page_` changes as soon as a turn begins, not
 * when the view arrives. A finger's release and a roll both end in `scrollToPage`, as a direct
 * call does.
 */
#include "engine/widgets/PageView.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float kFlick = 300;  // units a second that turn a page however little it was moved

}  // namespace

void PageView::addPage(std::shared_ptr<Widget> page) {
  page->setContentSize(getContentSize());
  page->refreshLayout();
  pushBackCustomItem(std::move(page));
}

void PageView::onSizeChanged() {
  for (const auto& page : getItems()) {
    page->setContentSize(getContentSize());
    page->refreshLayout();
  }
  ListView::onSizeChanged();
  // The step between pages has changed with the size, so the view goes to its page again at once;
  // this also ends a running turn.
  jumpTo(placeOf(page_));
}

void PageView::refreshLayout() {
  ListView::refreshLayout();
  // After pages have gone, the last one left counts as current, without a call of `turned_`.
  page_ = getItems().empty() ? 0 : std::min(page_, getItems().size() - 1);
}

bool PageView::roll(Vec2 way) {
  const bool isBack = (getDirection() == ScrollDirection::Horizontal ? way.x : way.y) < 0;
  if (isBack ? page_ == 0 : page_ + 1 >= getItems().size()) return false;
  if (!isScrolling()) scrollToPage(isBack ? page_ - 1 : page_ + 1);
  return true;
}

float PageView::getStep() const {
  const bool horizontal = getDirection() == ScrollDirection::Horizontal;
  // The first page fills the view, so with a margin of 0 or more `getGapToShowMore` adds nothing
  // and the margin is the whole gap.
  return (horizontal ? getContentWidth() : getContentHeight()) + getItemsMargin();
}

Vec2 PageView::placeOf(std::size_t page) const {
  const float place = static_cast<float>(page) * getStep();
  return getDirection() == ScrollDirection::Horizontal ? Vec2{place, 0} : Vec2{0, place};
}

void PageView::scrollToPage(std::size_t page) {
  if (page >= getItems().size()) return;
  scrollTo(placeOf(page));
  turnTo(page);
}

void PageView::letGo(Vec2 speed) {
  if (getItems().empty()) return;
  const bool horizontal = getDirection() == ScrollDirection::Horizontal;
  const float turned = (horizontal ? getOffset().x : getOffset().y) / getStep();
  const float towards = horizontal ? speed.x : speed.y;
  // With a step of 320 an offset of 400 is 1.25 pages: let go slowly it goes back to page 1,
  // faster than `kFlick` forwards to page 2.
  float page = std::round(turned);
  if (std::abs(towards) > kFlick) page = towards > 0 ? std::ceil(turned) : std::floor(turned);
  scrollToPage(static_cast<std::size_t>(std::clamp(page, 0.0F, static_cast<float>(getItems().size() - 1))));
}

void PageView::turnTo(std::size_t page) {
  // `page_` is set before the call, so the handler already sees the new page.
  if (std::exchange(page_, page) != page) turned_(*this, page);
}

}  // namespace engine
