#pragma once

#include <deque>
#include <string>

#include "engine/core/Value.h"
#include "server/Kept.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/ContentType.h"

namespace server {

/// Who has won something of late, the latest first, as clients show it.
struct WinnersLog {
  int last = 0;
  std::deque<engine::Value> entries;

  /// The second is a parameter of messages, an `E_CONTENT_TYPE` with its values. Answers with the entry.
  engine::Value add(const Player& winner, int type, engine::Value::List values) {
    constexpr std::size_t kMost = 20;
    const engine::Value entry = engine::Value::record(
        {{"id", ++last}, {"param", engine::Value::list({nameOf(winner), param(type, std::move(values))})}});
    entries.push_front(entry);
    if (entries.size() > kMost) entries.pop_back();
    return engine::Value::list({entry});
  }
  engine::Value::List list() const { return {entries.begin(), entries.end()}; }
};
KEPT(WinnersLog, last, entries)

}  // namespace server
