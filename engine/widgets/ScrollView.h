#pragma once

#include <deque>
#include <span>

#include "engine/widgets/Panel.h"

namespace engine {

enum class ScrollDirection { Vertical, Horizontal, Both };

/// What a scroll view reports: it moved, reached or passed an end, or came to rest by itself.
enum class ScrollEvent { Moved, ToTop, ToBottom, ToLeft, ToRight, Ended };

/// A window on a container that can be larger than itself. It is dragged, goes on by its own speed and comes
/// back from beyond its ends. Children belong into the container.
///
/// The offset tells how far the view has moved over the container, to the right and down.
class ScrollView : public Panel {
 public:
  using ScrollFunction = Handler<void(ScrollView&, ScrollEvent)>;

  ScrollView();
  void setUp(Attributes& attributes) override;
  void addContent(std::shared_ptr<Widget> child) override;
  void refreshLayout() override;

  Panel& getContainer() { return *container_; }
  /// The container is at least as large as the view itself. What shows stays in its place when so much has
  /// come before it, also while it moves.
  void setInnerSize(Size size, Vec2 before = {});
  Size getInnerSize() const { return container_->getContentSize(); }
  void setDirection(ScrollDirection direction) { direction_ = direction; }
  ScrollDirection getDirection() const { return direction_; }
  /// Whether the container can be pulled beyond its ends; so it is at first.
  void setBounceEnabled(bool enabled) { bounces_ = enabled; }
  void setScrollBarEnabled(bool enabled);
  bool isScrollBarEnabled() const { return showsBar_; }
  /// How wide the bar is, how far it keeps from the edge beside it, and from both ends.
  void setScrollBarPlace(float width, float fromSide, float fromEnds);

  Vec2 getOffset() const { return offset_; }
  /// Goes no farther than the ends.
  void jumpTo(Vec2 offset);
  enum class Pace { Slowing, Even };
  void scrollTo(Vec2 offset, double seconds = 0.3, Pace pace = Pace::Slowing);
  /// The offset that shows a point of the container in the middle, as far as the ends allow.
  Vec2 centerOn(Vec2 point) const;
  /// 0 is the left and upper end, 100 the other one.
  Vec2 getPercent() const;
  void jumpToPercent(Vec2 percent);
  void scrollToPercent(Vec2 percent, double seconds = 0.3);
  /// Goes so far in a moment, as for the wheel of a mouse. Answers false where the view can't.
  virtual bool roll(Vec2 way);
  void stopScrolling() { motion_.stop(); }
  bool isScrolling() const { return motion_.isRunning(); }
  void setScrollFunction(ScrollFunction function) { scrolled_ = std::move(function); }
  /// For who fills the container as the view needs it: called whenever another part of it may show.
  void setFillFunction(Callback function) { fills_ = std::move(function); }

 protected:
  void onSizeChanged() override;
  void onTouch(TouchPhase phase, const Touch& touch) override;
  bool followsChildren() const override { return true; }
  bool letsTouchesIn(Vec2 world) const override;
  bool onWheel(Vec2 position, Vec2 steps) override;
  /// Brings the view to rest after a finger has left it at this speed.
  virtual void letGo(Vec2 speed);
  /// The nearest offset between the ends.
  Vec2 within(Vec2 offset) const;

 private:
  void moveTo(Vec2 offset);
  void placeContainer();
  void placeBar();
  void startDrag(const Touch& touch);
  void drag(const Touch& touch);
  Vec2 getThrow();
  /// The offset at the lower right end.
  Vec2 getEnd() const;
  /// The part of a movement that goes along the view's direction.
  Vec2 along(Vec2 movement) const;

  struct Sample {
    double time;
    Vec2 offset;
  };

  std::shared_ptr<Panel> container_;
  std::shared_ptr<Panel> bar_;
  ScrollDirection direction_ = ScrollDirection::Vertical;
  Size innerSize_;
  Vec2 offset_;
  bool bounces_ = true;
  bool showsBar_ = false;
  float barWidth_ = 6;
  float barFromSide_ = 0;
  float barFromEnds_ = 0;
  bool dragging_ = false;
  bool disturbed_ = false;    // a finger has stopped or moved the view
  std::deque<Sample> trail_;  // where a finger has dragged it lately
  Vec2 start_;
  Vec2 target_;
  Timer motion_;
  ScrollFunction scrolled_;
  Callback fills_;
};

/// How much farther apart rows have to stand so that the end of the view cuts through one: it tells the
/// player that the list goes on. 0 where they do so by themselves, or all fit.
float getGapToShowMore(std::span<const float> lengths, float view);

}  // namespace engine
