#pragma once

#include <deque>
#include <memory>
#include <string>

#include "ui/common/UIer.h"
#include "ui/wards/DrawShow.h"
#include "util/Hold.h"

namespace engine {
class ListView;
class ScrollView;
}  // namespace engine
struct Triple;

/// The recruitment hall: the pools that companions are drawn from, and on its other page those who can be
/// recruited by rank.
class TavernUI : public UIer {
 public:
  explicit TavernUI(int page);
  void destroy(const engine::Callback& afterClose = {}) override;

  void notify(const engine::Value& command, const engine::Value& data) override;
  bool isReady() const override { return !isPlayingSpineAction(); }
  bool isPlayingSpineAction() const { return !untold_.isNothing(); }

  /// Draws once or five times, if the limit allows it and the player agrees to the price and can pay it. The
  /// button, if there is one, rests for a moment.
  void onBtnLuckClicked(int pool, int count, engine::Widget* button = nullptr);
  /// The pool of the last draw, 0 before the first one.
  int getCurChooseType() const { return drawnPool_; }

 private:
  struct Card {
    int tid;
    bool isOwned;
  };

  void choosePage(int page);
  void showPage();
  void showResources();
  void showPools();
  void showRanks();
  void onSecondEvent() override;

  bool CheckDrawCost(int pool, int count) const;
  static std::string questionAbout(const Triple& cost, int count);
  void sendDraw(int pool, int count, engine::Widget* button);
  void showDraw(const engine::Value& reply);
  void presentNext();

  int page_;
  int drawnPool_ = 0;
  std::unique_ptr<DrawShow> show_;
  engine::Value untold_;    // the reply of a draw, until its rewards show
  std::deque<Card> cards_;  // those in it whose companions haven't presented themselves yet
  Hold messages_;           // until they have

  std::shared_ptr<engine::Widget> panTabs_;
  std::shared_ptr<engine::Widget> panRes_;
  std::shared_ptr<engine::Widget> btnConvert_;
  std::shared_ptr<engine::ListView> lv_;
  std::shared_ptr<engine::ScrollView> scvRanks_;
  std::shared_ptr<engine::Widget> panItem_;
  std::shared_ptr<engine::Widget> panRecruitItem_;
  std::shared_ptr<engine::Widget> panRank_;
  std::shared_ptr<engine::Widget> panAtandList_;
};
