#pragma once

#include <deque>
#include <string>

#include "engine/core/Value.h"
#include "server/Player.h"
#include "types/ContentType.h"

namespace server {

/// Who has won something of late, the latest first, as clients show it.
class WinnersLog {
 public:
  /// The second is a parameter of messages, an `E_CONTENT_TYPE` with its values. Answers with the entry.
  engine::Value add(const Player& winner, int type, engine::Value::List values) {
    constexpr std::size_t kMost = 20;
    const engine::Value who = winner.describe();
    const auto param = [](int kind, engine::Value::List list) {
      return engine::Value::record({{"type", kind}, {"value", std::move(list)}});
    };
    const engine::Value entry = engine::Value::record(
        {{"id", ++last_},
         {"param",
          engine::Value::list({param(E_CONTENT_TYPE::PLAYER_NAME, {who["id"], who["nick"], who["dh"]}),
                               param(type, std::move(values))})}});
    entries_.push_front(entry);
    if (entries_.size() > kMost) entries_.pop_back();
    return engine::Value::list({entry});
  }
  engine::Value::List list() const { return {entries_.begin(), entries_.end()}; }

 private:
  int last_ = 0;
  std::deque<engine::Value> entries_;
};

}  // namespace server
