/*
 * Puts letters into a player's box and tells his client of them. `deliver` first lets `keepLetter`
 * number, date and store the letter, then pushes its description, so the client gets the final id
 * and time; `sendLeft` composes its letter and goes the same way.
 */
#include "server/Letters.h"

#include <utility>

#include "lib/protocol/Commands.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/ContentType.h"

using engine::Value;

namespace server {

Value describe(const Letter& letter) {
  Value parameters;
  if (letter.type == E_MAIL_TYPE::SLGREPORT) parameters = letter.params;
  // Two flags are easy to misread: is_read is 1 while the letter is unread, and is_extract is 1
  // while gifts wait to be taken.
  return Value::record({{"id", letter.id},
                        {"type", letter.type},
                        {"is_read", letter.isRead ? 0 : 1},
                        {"is_attach", letter.gifts.empty() ? 0 : 1},
                        {"is_extract", letter.isWaiting() ? 1 : 0},
                        {"time", letter.time},
                        {"title", letter.title},
                        {"send_name", letter.sender},
                        {"is_lock", letter.isLocked ? 1 : 0},
                        {"param", parameters},
                        {"sender_id", letter.senderId}});
}

/// Letters from players push out only each other, so that nobody can wash away what the world has written.
Letter& keepLetter(Player& owner, Letter letter, double time) {
  constexpr std::size_t kMost = 100;
  const auto isFromPlayer = [](const Letter& one) {
    return one.type == E_MAIL_TYPE::USERMAIL || one.type == E_MAIL_TYPE::MYSENDMAIL;
  };
  const bool pushesAny = !isFromPlayer(letter);
  Letters& box = owner.of<Letters>();
  letter.id = ++box.lastId;
  letter.time = time;
  box.all.push_back(std::move(letter));
  // Locked letters and those with gifts not yet taken are no candidates, whoever wrote them. A
  // letter from the world may displace either sort, one from a player just USERMAIL and
  // MYSENDMAIL.
  forgetOldest(box.all, kMost, [&](const Letter& old) {
    return !old.isLocked && !old.isWaiting() && (pushesAny || isFromPlayer(old));
  });
  return box.all.back();
}

void sendLeft(Player& owner, const std::string& ended, const std::vector<Triple>& rewards, double time) {
  std::vector<Triple> gifts;
  addTriples(gifts, rewards);
  if (gifts.empty()) return;
  // `ended` becomes the first parameter, which the text names as [1].
  deliver(owner,
          {.title = "未领的赏赐",
           .sender = "执事堂",
           .content = "[1]已经收场。你应得而未领的，执事堂都替你收着，今随信奉上。",
           .gifts = gifts,
           .params = {param(E_CONTENT_TYPE::STRING, {ended})}},
          time);
}

void deliver(Player& owner, Letter letter, double time) {
  owner.push(Cmd::mail_new,
             Value::record({{"mail_info", describe(keepLetter(owner, std::move(letter), time))}}));
}

}  // namespace server
