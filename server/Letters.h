#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "server/Kept.h"
#include "types/Triple.h"
#include "ui/mail/MailType.h"

namespace server {

class Player;

/// A letter in a player's mailbox.
struct Letter {
  int type = E_MAIL_TYPE::SYSMAIL;
  std::string title;
  std::string sender;
  std::string content = {};
  std::vector<Triple> gifts = {};
  engine::Value::List params = {};  // made by `param`; the text names them as "[1]" and so on
  int senderId = 0;

  int id = 0;
  double time = 0;
  bool isRead = false;
  bool isLocked = false;
  bool isTaken = false;

  bool isWaiting() const { return !gifts.empty() && !isTaken; }
};
KEPT(Letter, type, title, sender, content, gifts, params, senderId, id, time, isRead, isLocked, isTaken)

/// A player's mailbox.
struct Letters {
  std::vector<Letter> all;  // from the oldest to the newest
  int lastId = 0;
};
KEPT(Letters, all, lastId)

/// As the protocol has it. The body comes only once the letter is read, but those from the world map name
/// their report at once.
engine::Value describe(const Letter& letter);

/// Puts a letter into the box without a word, as if it had been written at that time.
Letter& keepLetter(Player& owner, Letter letter, double time);
/// Any feature can write to a player; his client hears of it.
void deliver(Player& owner, Letter letter, double time);
/// What somebody has earned never vanishes in silence: when a day, a round or an activity ends, the rewards
/// that he had reached and not taken follow him. Does nothing when there are none.
void sendLeft(Player& owner, const std::string& ended, const std::vector<Triple>& rewards, double time);

}  // namespace server
