/*
 * Keeps the league's gifts in step with the server and the clock. A full message replaces the
 * list, while an update overwrites entries with the same id and then removes the ids in del_list.
 * The periodic updateGiftList drops expired gifts and rechecks the flag that, together with a
 * non-empty list, decides the red mark.
 */
#include "ui/league/LeagueGifts.h"

#include "GameClass.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "rules/Leagues.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

void LeagueGifts::onLeagueGiftInfo(const Value& data) {
  last_quit_time_ = data["last_quit_time"].toReal();
  readProgress(data);
  tgiftList_.clear();
  addGifts(data["gift_list"]);
  // Forced, since last_quit_time_ may have changed and a flag that is already true has to be
  // judged again.
  calcCanOpenGiftFlag(true);
}

void LeagueGifts::onLeagueGiftUpdate(const Value& data) {
  readProgress(data);
  addGifts(data["gift_list"]);
  for (const Value& id : data["del_list"].items()) delGiftById(id.toInt());
}

void LeagueGifts::readProgress(const Value& data) {
  main_gift_id_ = data["main_gift_id"].toInt<int>();
  giftScore_ = data["gift_score"].toInt();
  giftProgress_ = data["gift_progress"].toInt();
}

void LeagueGifts::addGifts(const Value& gifts) {
  for (const Value& gift : gifts.items()) {
    const std::int64_t id = gift["id"].toInt();
    tgiftList_[id] = {.id = id,
                      .tid = gift["tid"].toInt<int>(),
                      .time = gift["time"].toReal(),
                      .player_name = gift["player_name"].toText(),
                      .player_dh = gift["player_dh"].toInt<int>(),
                      .award = gainsOf(gift["award"])};
  }
}

bool LeagueGifts::updateGiftList() {
  const double now = TimeUtil->getCurTimeStamp();
  const auto isOver = [now](const auto& entry) {
    const LeagueGiftData& gift = entry.second;
    return gift.time > 0 && gift.time + kLeagueGiftTime <= now;
  };
  const bool hasEnded = std::erase_if(tgiftList_, isOver) > 0;
  // The flag is worked out on the left of ||, so it is refreshed even when gifts have just ended.
  return calcCanOpenGiftFlag(false) || hasEnded;
}

bool LeagueGifts::calcCanOpenGiftFlag(bool forced) {
  if (!Game->playerDB->isInLeague()) {
    canOpenGiftFlags_ = false;
    return false;
  }
  if (!forced && canOpenGiftFlags_) return false;
  canOpenGiftFlags_ = getsLeagueGifts(last_quit_time_, TimeUtil->getCurTimeStamp());
  return canOpenGiftFlags_;
}
