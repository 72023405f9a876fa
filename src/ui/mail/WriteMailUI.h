#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/common/UIer.h"

namespace engine {
class Button;
class Text;
class TextField;
}  // namespace engine

/// Writes a mail to chosen players.
class WriteMailUI : public UIer {
 public:
  /// A receiver of 0 is still to be chosen. An answer names the title of the mail that it answers.
  WriteMailUI(std::int64_t receiver, const std::string& name, const std::string& answered);

 private:
  void setReceivers(const engine::Value& players);
  /// The key of the text that says why the mail can't go; empty when it can.
  std::string findFault() const;
  void send();

  std::vector<std::int64_t> receivers_;
  std::shared_ptr<engine::Text> _txtReceivers;
  std::shared_ptr<engine::TextField> _tfTitle;
  std::shared_ptr<engine::TextField> _tfContent;
  std::shared_ptr<engine::Button> _btnSend;
};
