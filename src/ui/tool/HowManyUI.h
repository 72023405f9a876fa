#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "ui/common/UIer.h"

/// Base of the windows that ask how many of something to use, compose, exchange or buy. Their layout has the
/// group "panCount" of `ui/tool/howMany.xml`.
class HowManyUI : public UIer {
 protected:
  HowManyUI(const std::string& className, const std::string& layout);

  /// Lets the player choose from none up to the most.
  void ask(std::int64_t most, std::int64_t start);
  int getCount() const { return count_; }
  engine::Widget& getButton() const { return *btnConfirm_; }

  /// The player has chosen another number. None can't be confirmed.
  virtual void onCount();
  /// What the button does; the window closes by itself.
  virtual void confirm() = 0;

 private:
  void setCount(int count);

  int count_ = 0;
  int most_ = 0;
  std::shared_ptr<engine::Widget> btnConfirm_;
};
