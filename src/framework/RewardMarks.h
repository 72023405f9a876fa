#pragma once

#include <memory>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class LoadingBar;
class Node;
class Widget;
}  // namespace engine

/// Marks along a loading bar that answer taps, one way once the fill has reached them and another before.
class RewardMarks : public engine::Object {
 public:
  using MarkFunction = engine::Handler<void(engine::Widget& mark)>;

  /// New marks are copies of the template.
  static RewardMarks& decorate(engine::LoadingBar& bar, std::shared_ptr<engine::Widget> tmplt,
                               MarkFunction reached, MarkFunction notReached);
  RewardMarks(engine::Node& bar, std::shared_ptr<engine::Widget> tmplt, MarkFunction reached,
              MarkFunction notReached);

  /// On the upper edge, at a share of the bar's width. Null when there is neither a mark nor a template.
  engine::Widget* addRewardItem(float ratio, std::shared_ptr<engine::Widget> mark = nullptr);
  void removeAllRewards();
  std::size_t getRewardItemNum() const { return marks_.size(); }

 private:
  void onRewardClicked(engine::Widget& mark, float ratio) const;

  engine::LoadingBar& bar_;
  std::shared_ptr<engine::Widget> template_;
  MarkFunction reached_;
  MarkFunction notReached_;
  std::vector<engine::Weak<engine::Widget>> marks_;
};
