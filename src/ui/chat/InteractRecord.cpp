/*
 * Turns the server's answer into one sorted list of records. `parseInteractRecords` walks the four
 * groups of the answer and gives each entry to `parseInteractRecord`, which reads the common
 * fields first and then those of its kind.
 */
#include "ui/chat/InteractRecord.h"

#include <algorithm>

using engine::Value;

namespace {

int whole(const Value& entry, const char* field, int otherwise = 0) {
  return entry[field].toInt<int>(otherwise);
}

InteractRecord::Other parseOther(const Value& player) {
  // Takes `player_id` if it is there and `id` otherwise, so both shapes of a player can be read.
  return {.player_id = player["player_id"].toInt(player["id"].toInt()),
          .nick = player["nick"].toText(),
          .dh = whole(player, "dh", 1),
          .avatar = whole(player, "avatar"),
          .pendant = whole(player, "pendant"),
          .title = whole(player, "title")};
}

}  // namespace

InteractRecord parseInteractRecord(int type, const Value& entry) {
  InteractRecord record{.interact_type = type,
                        .id = entry["id"].toInt(),
                        .time = entry["time"].toReal(),
                        .otherinfo = parseOther(entry["otherinfo"]),
                        .award = gainsOf(entry["award"]),
                        .intimate = whole(entry, "intimate")};
  switch (type) {
    case E_INTERACT_TYPE::TRAVEL:
      // A journey without a state counts as one whose award waits, whereas the other kinds keep
      // the `Done` of the struct.
      record.state = whole(entry, "state", InteractRecord::AwardWaits);
      record.invite_type = whole(entry, "type");
      record.times = whole(entry, "times", 1);
      break;
    case E_INTERACT_TYPE::FLOWER:
      record.f_type = whole(entry, "type");
      record.is_read = entry["is_read"].toInt() != 1;
      record.num = whole(entry, "num");
      record.content = entry["lan"].toText();
      break;
    case E_INTERACT_TYPE::FISH:
      // Visits carry the other player in `finfo`, which replaces what was read from `otherinfo`
      // above.
      record.otherinfo = parseOther(entry["finfo"]);
      record.is_visited = entry["is_visited"].toInt() != 0;
      record.event_id = whole(entry, "event");
      record.index = whole(entry, "index");
      break;
    case E_INTERACT_TYPE::CHIP:
      record.c_type = whole(entry, "type");
      // Read a second time for its own default: a shard record without the field counts as 10, not
      // 0.
      record.intimate = whole(entry, "intimate", 10);
      break;
    default:
      break;
  }
  return record;
}

std::vector<InteractRecord> parseInteractRecords(const Value& answer) {
  std::vector<InteractRecord> records;
  const auto add = [&records](int type, const Value& entries) {
    for (const Value& entry : entries.items()) records.push_back(parseInteractRecord(type, entry));
  };
  // Journeys lie deeper than the other kinds, in the `log` of the first element of `travel`.
  add(E_INTERACT_TYPE::TRAVEL, answer["travel"][0]["log"]);
  add(E_INTERACT_TYPE::FLOWER, answer["flower"]);
  add(E_INTERACT_TYPE::FISH, answer["fish"]);
  add(E_INTERACT_TYPE::CHIP, answer["chips"]);
  // A waiting journey of time 100 comes before a flower of time 300, which comes before a finished
  // journey of time 200. Records that tie keep the order in which the groups were added.
  std::stable_sort(records.begin(), records.end(), [](const InteractRecord& a, const InteractRecord& b) {
    const bool aWaits = a.state == InteractRecord::AwardWaits;
    const bool bWaits = b.state == InteractRecord::AwardWaits;
    return aWaits != bWaits ? aWaits : a.time > b.time;
  });
  return records;
}
