#pragma once

#include "engine/widgets/ListView.h"

namespace engine {

/// A list that always rests on one whole page. Each page is as large as the view.
class PageView : public ListView {
 public:
  using TurnFunction = Handler<void(PageView&, std::size_t page)>;

  PageView();

  void addPage(std::shared_ptr<Widget> page);
  std::size_t getCurrentPage() const { return page_; }
  void setCurrentPage(std::size_t page);
  void scrollToPage(std::size_t page);
  /// Called when another page has been turned to.
  void setTurnFunction(TurnFunction function) { turned_ = std::move(function); }

 protected:
  Vec2 restingPlace(Vec2 position, Vec2 speed) const override;
  void onSizeChanged() override;

 private:
  Vec2 placeOf(std::size_t page) const;
  void turnTo(std::size_t page);
  void watch();

  std::size_t page_ = 0;
  TurnFunction turned_;
};

}  // namespace engine
