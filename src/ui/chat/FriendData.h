#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "types/FriendType.h"
#include "ui/chat/ChatMsgData.h"

/// Another player, and what this one has to do with him.
struct FriendData {
  std::int64_t player_id = 0;
  std::string name;
  int state = E_FRIEND_STATE::OTHER;
  int avatar = 101;
  int pendant = 0;
  int title = 0;
  int dh = 1100;  // his rank
  int vip = 0;
  int is_online = E_ONLINE_STATE::NOT_ONLINE;
  int sex = 1;
  std::int64_t league = 0;
  int dup_id = 0;  // how far he has come in the dungeon
  int intimate = 0;

  std::optional<ChatMsgData> msg;  // the newest one between the two when the list was fetched
  std::int64_t msg_id = -1;        // up to which this player has read
  std::int64_t new_msg_id = 0;     // of the newest message

  bool is_invite = true;  // may be invited to travel
  bool is_bless = true;   // may be blessed today
  enum Blessing { Taken = 0, Waiting = 1, None = 2 };
  int is_get_bless = Waiting;  // his blessing of today
  bool is_can_join_league = false;

  // The shards that he wishes for today; no wish has item 0.
  int chip_id = 0;
  int chip_got_num = 0;
  int chip_need_num = 0;
};

FriendData parseFriendData(const engine::Value& entry);
