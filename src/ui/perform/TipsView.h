#pragma once

#include <memory>
#include <string>

#include "ui/common/UIer.h"

namespace engine {
class ListView;
}

/// Toasts, one below the other, and the panel for tips of the server.
class TipsView : public UIer {
 public:
  explicit TipsView(BaseCom* owner);
  void showMsg(const std::string& text, const engine::Callback& done, double hold);
  void showTips(const std::string& text, const std::string& icon);
  bool isIdle() const;

 private:
  std::shared_ptr<engine::ListView> lv_;
  std::shared_ptr<engine::Widget> item_;
  std::shared_ptr<engine::Widget> tips_;
};
