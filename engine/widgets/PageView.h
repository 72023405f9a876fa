#pragma once

#include "engine/widgets/ListView.h"

namespace engine {

/// A list that always rests on one whole page. Each page is as large as the view.
class PageView : public ListView {
 public:
  using TurnFunction = Handler<void(PageView&, std::size_t page)>;

  PageView() { setDirection(ScrollDirection::Horizontal); }
  void addContent(std::shared_ptr<Widget> child) override { addPage(std::move(child)); }

  void addPage(std::shared_ptr<Widget> page);
  /// The page that the view shows, or turns to.
  std::size_t getCurrentPage() const { return page_; }
  void scrollToPage(std::size_t page);
  /// Called when the view turns to another page.
  void setTurnFunction(TurnFunction function) { turned_ = std::move(function); }
  void refreshLayout() override;
  /// To the next page, however far.
  bool roll(Vec2 way) override;

 protected:
  void onSizeChanged() override;
  void letGo(Vec2 speed) override;

 private:
  float getStep() const;
  Vec2 placeOf(std::size_t page) const;
  void turnTo(std::size_t page);

  std::size_t page_ = 0;
  TurnFunction turned_;
};

}  // namespace engine
