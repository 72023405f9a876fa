#include "ui/recharge/RechargeDB.h"

#include <algorithm>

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
    case 15001:
      __rcgLst.clear();
      for (const Value& card : data["info"].items()) {
        __rcgLst.push_back({.type = card["type"].toInt<int>(),
                            .time = card["time"].toReal(-1),
                            .state = card["state"].toInt<int>(CardRecord::kNotBought)});
      }
      __rcged = readIds(data["recharged"]);
      break;
    case 15003:
      __totalRcg = data["accu_num"].toInt();
      __gotAwardLst = readIds(data["accu_award"]);
      break;
    case 11102:
      __gotGiftLst = readIds(data["log"]);
      break;
    case 11212:
      __dhEnabled = data["is_open_exchge"].toInt() == 1;
      __rcgEnabled = data["is_open_rarge"].toInt() == 1;
      break;
    case 21060: {
      const std::set<int> awards = readIds(data["got_award"]);
      __remain = data["bought"].toInt();
      __awardLst.assign(awards.begin(), awards.end());
      break;
    }
    default:
      break;
  }
}

CardRecord RechargeDB::getDataByType(int type) const {
  const auto found = std::ranges::find(__rcgLst, type, &CardRecord::type);
  return found == __rcgLst.end() ? CardRecord{.type = type} : *found;
}
