#include "server/Letters.h"

#include <utility>

#include "lib/protocol/Commands.h"
#include "server/Player.h"

using engine::Value;

namespace server {

Value describe(const Letter& letter) {
  Value parameters;
  if (letter.type == E_MAIL_TYPE::SLGREPORT) parameters = letter.params;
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

Letter& keepLetter(Player& owner, Letter letter, double time) {
  Letters& box = owner.of<Letters>();
  letter.id = ++box.lastId;
  letter.time = time;
  return box.all.emplace_back(std::move(letter));
}

void deliver(Player& owner, Letter letter, double time) {
  owner.push(Cmd::mail_new,
             Value::record({{"mail_info", describe(keepLetter(owner, std::move(letter), time))}}));
}

}  // namespace server
