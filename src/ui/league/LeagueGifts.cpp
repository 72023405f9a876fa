#include "ui/league/LeagueGifts.h"

#include "GameClass.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "rules/Leagues.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

void LeagueGifts::onLeagueGiftInfo(const Value& data) {
  m_last_quit_time = data["last_quit_time"].toReal();
  readProgress(data);
  m_tgiftList.clear();
  addGifts(data["gift_list"]);
  calcCanOpenGiftFlag(true);
}

void LeagueGifts::onLeagueGiftUpdate(const Value& data) {
  readProgress(data);
  addGifts(data["gift_list"]);
  for (const Value& id : data["del_list"].items()) delGiftById(id.toInt());
}

void LeagueGifts::readProgress(const Value& data) {
  m_main_gift_id = data["main_gift_id"].toInt<int>();
  m_giftScore = data["gift_score"].toInt();
  m_giftProgress = data["gift_progress"].toInt();
}

void LeagueGifts::addGifts(const Value& gifts) {
  for (const Value& gift : gifts.items()) {
    const std::int64_t id = gift["id"].toInt();
    m_tgiftList[id] = {.id = id,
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
  const bool hasEnded = std::erase_if(m_tgiftList, isOver) > 0;
  return calcCanOpenGiftFlag(false) || hasEnded;
}

bool LeagueGifts::calcCanOpenGiftFlag(bool forced) {
  if (!Game->playerDB->isInLeague()) {
    m_canOpenGiftFlags = false;
    return false;
  }
  if (!forced && m_canOpenGiftFlags) return false;
  m_canOpenGiftFlags =
      m_last_quit_time == 0 || TimeUtil->getCurTimeStamp() - m_last_quit_time > kLeagueGiftTime;
  return m_canOpenGiftFlags;
}
