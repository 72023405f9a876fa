/*
 * Declares a window that keeps its own copy of the caller's parameters and the time it opened,
 * next to a shared hold on its frame.
 */
#pragma once

#include <memory>

#include "data/GameCom.h"
#include "ui/common/UIer.h"

/// A framed window around what the caller has built.
class ComAwardContent : public UIer {
 public:
  ComAwardContent(const AwardContentParams& params, const std::shared_ptr<engine::Node>& content);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void addTitle(engine::Widget& place) const;
  void onMainClicked();

  AwardContentParams params_;
  double openedAt_;
  std::shared_ptr<engine::Widget> frame_;
};
