#pragma once

#include <memory>

#include "ui/common/UIer.h"

namespace engine {
class TextField;
}

/// A line for a comment on the world boss, with emojis.
class ComInputUI : public UIer {
 public:
  ComInputUI();

 private:
  void fillEmojis();
  void add(int emoji);
  void send();

  std::shared_ptr<engine::Widget> panEmoji_;
  std::shared_ptr<engine::TextField> tf_;
};
