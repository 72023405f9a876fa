/*
 * Keeps what the server has told of the devil town and answers questions on it. A run is a hall
 * and the stage that comes next: beginning a run sets both, and later news moves the stage forward
 * by comparing places in the hall's stage list. The cards are held apart from the record, so a new
 * record leaves them as they were.
 */
#include "ui/devilTown/DevilTownDB.h"

#include <algorithm>

#include "config/EliteDupConfig.h"

using engine::Value;

namespace {

std::vector<int> idsOf(const Value& list) {
  std::vector<int> ids;
  for (const Value& id : list.items()) ids.push_back(id.toInt<int>());
  return ids;
}

// A hall without a row gives the empty list, so callers can search it without a check. It is
// static because a reference to it is returned.
const std::vector<std::int64_t>& stagesOf(int hall) {
  static const std::vector<std::int64_t> none;
  const auto* row = EliteDupConfig.find(hall);
  return row ? row->dup_id_list : none;
}

bool contains(const std::vector<int>& halls, int hall) {
  return std::ranges::find(halls, hall) != halls.end();
}

}  // namespace

DevilTownData::DevilTownData(const Value& record)
    : eli_dup_id(record["eli_dup_id"].toInt<int>()),
      dup_id(record["dup_id"].toInt<int>()),
      beat_id(idsOf(record["beat_id"])),
      enter_id(idsOf(record["enter_id"])),
      left_time(record["left_time"].toInt<int>()),
      hp_max(record["hp_max"].toInt()),
      hp_left(record["hp_left"].toInt()),
      mon_hp_max(record["mon_hp_max"].toInt()),
      mon_hp_left(record["mon_hp_left"].toInt()) {}

void DevilTownDB::setEliDupId(int hall) {
  const auto& stages = stagesOf(hall);
  data_.eli_dup_id = hall;
  data_.dup_id = stages.empty() ? 0 : static_cast<int>(stages.front());
}

void DevilTownDB::setDupId(int stage) {
  const int hall = data_.eli_dup_id;
  // With stages 21, 22, 23 and 22 next, news of 21 compares 1 with 2 and is dropped. A stage of
  // another hall has place 0, which is above nothing.
  if (getPlace(hall, stage) > getPlace(hall, data_.dup_id)) data_.dup_id = stage;
}

int DevilTownDB::getPlace(int hall, int stage) {
  const auto& stages = stagesOf(hall);
  const auto found = std::ranges::find(stages, stage);
  return found == stages.end() ? 0 : static_cast<int>(found - stages.begin()) + 1;
}

void DevilTownDB::onChallenge(int hall) {
  if (!contains(data_.enter_id, hall)) data_.enter_id.push_back(hall);
}

// A cleared hall counts as entered even when the list of entered halls lacks it.
bool DevilTownDB::isEntered(int hall) const { return contains(data_.enter_id, hall) || isPass(hall); }

bool DevilTownDB::isPass(int hall) const { return contains(data_.beat_id, hall); }

void DevilTownDB::setExtraAwards(const Value& record) {
  const Value& cards = record["awards"].size() > 0 ? record["awards"] : record["draw_awards"];
  if (cards.size() == 0) return;
  const std::vector<Triple> awards = gainsOf(cards);
  extraAwards_.clear();
  // Pairs by index, so `gainsOf` has to give one entry for each card in the same order.
  for (std::size_t i = 0; i < awards.size(); ++i) {
    extraAwards_.push_back({awards[i], cards[i]["state"].toInt<int>()});
  }
}
