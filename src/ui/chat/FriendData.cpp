/*
 * Turns one record from the server into a FriendData, for full lists and single changes alike.
 * Missing numbers fall back to defaults, and some fields are derived from others, so their order
 * matters.
 */
#include "ui/chat/FriendData.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"

FriendData parseFriendData(const engine::Value& entry) {
  FriendData data;
  // The current value is the fallback, so an absent field keeps the default from the struct.
  const auto read = [&entry](const char* field, int& number) { number = entry[field].toInt<int>(number); };
  data.player_id = entry["player_id"].toInt();
  data.name = entry["name"].toText();
  read("state", data.state);
  read("avatar", data.avatar);
  read("pendant", data.pendant);
  read("title", data.title);
  read("dh", data.dh);
  read("vip", data.vip);
  read("is_online", data.is_online);
  read("sex", data.sex);
  data.league = entry["league"].toInt();
  read("dup", data.dup_id);
  read("intimate", data.intimate);

  // Without a message new_msg_id stays 0, which FriendDB takes as nothing unread.
  if (const engine::Value& newest = entry["msg"][0]; newest.has("id")) {
    data.msg = parseOneMsg(newest);
    data.msg->channel = E_CHAT_CHANNEL::CN_FRIEND;
    data.msg->object_id = data.player_id;
    data.new_msg_id = data.msg->msg_id;
  }
  data.msg_id = entry["msg_id"].toInt(data.msg_id);

  data.is_invite = entry["is_invite"].toInt(1) != 0;
  data.is_bless = entry["is_pray"].toInt(1) == 1;
  read("is_gpray", data.is_get_bless);
  // Needs dup_id, so it has to come after that has been read.
  data.is_can_join_league = Game->gameSystemCom->checkDupOpen(data.dup_id);

  read("chip_id", data.chip_id);
  read("got_num", data.chip_got_num);
  read("need_num", data.chip_need_num);
  return data;
}
