#pragma once

#include "engine/widgets/Panel.h"

namespace engine {

enum class ScrollDirection { Vertical, Horizontal, Both };

/// A window on a container that can be larger than itself. It is dragged, goes on by its own speed and comes
/// back from beyond its ends. Children belong into the container.
class ScrollView : public Panel {
 public:
  ScrollView();

  /// What is scrolled. Its upper left corner shows first.
  Panel& getContainer() { return *container_; }
  /// At least as large as the view itself.
  void setInnerSize(Size size);
  Size getInnerSize() const { return container_->getContentSize(); }
  void setDirection(ScrollDirection direction) { direction_ = direction; }
  ScrollDirection getDirection() const { return direction_; }
  void setBounceEnabled(bool enabled) { bounces_ = enabled; }
  void setScrollBarEnabled(bool enabled);
  bool isScrollBarEnabled() const { return showsBar_; }

  /// 0 is the left and upper end, 100 the other one.
  void jumpToPercent(Vec2 percent);
  void scrollToPercent(Vec2 percent, double seconds);
  Vec2 getPercent() const;
  void stopScrolling();
  bool isScrolling() const { return motion_.isRunning(); }
  /// Called whenever the container has moved.
  void setScrollFunction(Callback function) { scrolled_ = std::move(function); }

  /// For the widgets inside: follows a touch that began on one of them, and answers whether the view has
  /// taken it, because the finger drags.
  bool follow(TouchPhase phase, const Touch& touch);

 protected:
  void onSizeChanged() override;
  void onTouch(TouchPhase phase, const Touch& touch) override;
  void onExit() override { stopScrolling(); }
  ScrollView* getScrollView() const override { return nullptr; }
  /// Where the container comes to rest when it is let go with this speed; by itself the nearest place inside.
  virtual Vec2 restingPlace(Vec2 position, Vec2 speed) const;
  void moveContainer(Vec2 position);
  /// Glides there and stays.
  void glideTo(Vec2 position, double seconds);
  /// Positions of the container at the upper left and at the lower right end.
  Vec2 firstPosition() const;
  Vec2 lastPosition() const;

 private:
  void drag(const Touch& touch);
  void letGo();
  Vec2 allowed(Vec2 offset) const;
  void placeBar();

  std::shared_ptr<Panel> container_;
  std::shared_ptr<Panel> bar_;
  ScrollDirection direction_ = ScrollDirection::Vertical;
  bool bounces_ = true;
  bool showsBar_ = false;
  bool dragging_ = false;
  Vec2 speed_;
  double lastDrag_ = 0;
  Timer motion_;
  Callback scrolled_;
};

}  // namespace engine
