/*
 * Keeps one round of fishing and the state it is in. The server's record sets both, and between
 * records the calls for bait, fish, pull and break carry them forward; the words to speak and the
 * settlement are worked out from them on demand.
 */
#include "ui/theme/FishingDB.h"

#include <algorithm>
#include <cmath>

#include "config/FishingAwardConfig.h"
#include "config/FishingDescConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "util/common_util/Text.h"

using engine::Value;
using namespace E_FISHING_STATE;

/// What has bitten, and that the line broke, only knows who was there.
void FishingDB::setData(const Value& record) {
  const auto bait = record["bid"].toInt<int>();
  // Fish and break are not read from the record, so they are carried over as long as the bait is
  // the same; another bait starts with neither.
  const FishingRound seen = round_.bait == bait ? round_ : FishingRound();
  round_ = {.bait = bait,
            .fish = seen.fish,
            .times = record["times"].toInt<int>(),
            .score = std::llround(record["cur_score"].toReal()),
            .isBroken = seen.isBroken};
  if (round_.bait == 0) {
    state_ = IDLE;
  } else if (round_.isBroken) {
    state_ = BROKEN;
  } else {
    // No times left means landed, even if the fish is unknown: bait 3 with 2 times is HOOKED, with
    // 0 times LANDED.
    state_ = round_.times > 0 ? HOOKED : LANDED;
  }
  log_.clear();
  log_.add(record["log"]);
}

void FishingDB::setBaitId(int bait) {
  round_ = {.bait = bait};
  state_ = BAIT;
}

int FishingDB::getTotalTimes() const {
  // The round's own count is the lower bound, so the total never falls below what remains.
  return std::max(round_.times, static_cast<int>(FishingAwardConfig.times(round_.fish)));
}

void FishingDB::setFish(int fish, int score) {
  round_.score = score;
  if (fish != 0) fishing::hook(round_, fish);
  state_ = fish != 0 ? HOOKED : LANDED;
}

void FishingDB::pull(int strength) {
  fishing::pull(round_, strength);
  if (round_.times == 0) state_ = LANDED;
}

void FishingDB::breakLine() {
  round_.isBroken = true;
  state_ = BROKEN;
}

void FishingDB::end() {
  round_ = {};
  state_ = IDLE;
}

std::string FishingDB::getSpeakContent() const {
  constexpr int kIdle = 1;
  constexpr int kLanded = 2;
  constexpr int kPulling = 3;
  const int row = state_ == IDLE ? kIdle : state_ == LANDED && round_.fish != 0 ? kLanded : kPulling;
  const std::vector<std::string>& words = FishingDescConfig.desc(row);
  if (words.empty()) return "";
  const auto place = engine::randomSource().whole(0, std::ssize(words) - 1);
  const std::string& text = words[static_cast<std::size_t>(place)];
  return round_.fish == 0 ? text : common_util::replaceAll(text, "{1}", FishingAwardConfig.name(round_.fish));
}

FishingSettle FishingDB::getSettleData() const {
  const bool isLost = round_.isLost() || round_.isBroken;
  // Nothing bitten gives an empty settlement, which `openFishingAward` recognises by its name; a
  // lost fish goes on, with words in place of name and weight.
  if (round_.fish == 0 && !isLost) return {};  // whatever the cast was worth
  return {.fishName = isLost ? "鱼儿挣脱" : FishingAwardConfig.name(round_.fish),
          .weight = isLost ? "断线" : std::to_string(fishing::weightOf(round_)),
          .score = fishing::scoreOf(round_),
          .award = fishing::awardsOf(round_)};
}
