#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"

/// What a player may say in a chat, and when. Each chat screen has its own, and with it a pause of its own.
class DelegateChatUI {
 public:
  static constexpr double kLongest = 40;  // an emoji counts as one letter

  /// All three rules, so that each that fails tells the player why.
  bool canSend(const std::string& text) const;
  void send(int channel, std::int64_t object, const std::string& text, ReplyHandler done);

  static bool checkContentLegal(const std::string& text);
  bool isCanClick() const;
  static bool isLevelEnough();

  /// The newest announcement; empty when there is none.
  static std::string getNotice();

 private:
  double lastSendTime_ = 0;
};
