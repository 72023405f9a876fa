#pragma once

#include <deque>
#include <optional>

#include "data/BaseCom.h"
#include "util/RichMessage.h"

/// The server's announcements, which run through a bar above the HUD one after another.
class MsgCom : public BaseCom {
 public:
  MsgCom();

  void onReceiveMsg(const engine::Value& data);
  /// The oldest message that hasn't run yet.
  std::optional<RichMessage> popMsg();

 private:
  std::deque<RichMessage> messages_;
};
