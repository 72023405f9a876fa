/*
 * Turns the server's messages into the state that RechargeCom and the screens read. Each command
 * replaces its own part of the data as a whole, so what the server leaves out is forgotten, and
 * commands not listed change nothing.
 */
#include "ui/recharge/RechargeDB.h"

#include <algorithm>

#include "lib/protocol/Commands.h"

using engine::Value;

namespace {

std::set<int> readIds(const Value& ids) {
  std::set<int> read;
  for (const Value& id : ids.items()) read.insert(id.toInt<int>());
  return read;
}

}  // namespace

void RechargeDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::top_up_state:
      rcgLst_.clear();
      for (const Value& card : data["info"].items()) {
        // Fields that are missing fall back to the values of a card never bought.
        rcgLst_.push_back({.type = card["type"].toInt<int>(),
                           .time = card["time"].toReal(-1),
                           .state = card["state"].toInt<int>(CardRecord::kNotBought)});
      }
      rcged_ = readIds(data["recharged"]);
      break;
    case Cmd::top_up_sum:
      totalRcg_ = data["accu_num"].toInt();
      gotAwardLst_ = readIds(data["accu_award"]);
      break;
    case Cmd::vip_log:
      gotGiftLst_ = readIds(data["log"]);
      break;
    case Cmd::top_up_switches:
      // Only 1 switches on; any other number switches off.
      dhEnabled_ = data["is_open_exchge"].toInt() == 1;
      rcgEnabled_ = data["is_open_rarge"].toInt() == 1;
      break;
    case Cmd::top_up_lottery: {
      const std::set<int> awards = readIds(data["got_award"]);
      remain_ = data["bought"].toInt();
      // It comes from a set, so the ids are in rising order and without duplicates.
      awardLst_.assign(awards.begin(), awards.end());
      break;
    }
    default:
      break;
  }
}

CardRecord RechargeDB::getDataByType(int type) const {
  const auto found = std::ranges::find(rcgLst_, type, &CardRecord::type);
  // An unknown card comes back as a record with the time -1, so callers can reckon with it without
  // checking first.
  return found == rcgLst_.end() ? CardRecord{.type = type} : *found;
}
