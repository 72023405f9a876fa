/*
 * Keeps what has been said, private talks by the other player and the rest by channel. A list from
 * the server replaces the conversation it belongs to, while pushed and missed messages are added
 * one by one and announced. Both ways fill each record from its batch, parse it and store it
 * through add. Newest messages are chosen by time, and ChatCom sends their ids to catch up on what
 * was missed.
 */
#include "ui/chat/ChatDB.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/core/Log.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/chat/FriendDB.h"
#include "ui/role/PlayerDB.h"

using engine::Value;
using namespace E_CHAT_CHANNEL;

static const GameModule chatDBModule("ui.chat.ChatDB", &GameClass::chatDB);

namespace {

/// The server tells channel and player once for all messages of a batch.
Value::List messagesIn(const Value& batch) {
  // Works on a copy of the list. With channel and object written into each record, parseOneMsg and
  // the listeners of Cmd::chat need nothing of the batch itself.
  Value::List messages = batch["content"].items();
  for (Value& message : messages) {
    message.set("channel", batch["channel"]);
    message.set("object_id", batch["object_id"]);
  }
  return messages;
}

bool hasChannel(const Value& batch) {
  const Value& channel = batch["channel"];
  // Both ends of the range are allowed. The check for a number comes first, so that toInt is not
  // reached with anything else.
  const bool isKnown = channel.isNumber() && channel.toInt() >= CN_WORLD && channel.toInt() <= NOTICE;
  if (!isKnown) engine::printRelease("chat messages of the unknown channel %s", channel.print());
  return isKnown;
}

}  // namespace

// --- what the server says ---

/// The pause after sharing goes on: it is this client's, not the account's.
void ChatDB::clear() {
  channels_.clear();
  private_.clear();
  unread_.clear();
  seen_ = 0;
}

void ChatDB::onProtocol(int command, const Value& batch) {
  if (hasChannel(batch)) {
    if (command == Cmd::chat_list) {
      initMsgList(batch);
    } else {
      // ChatCom leads both pushed and missed messages here, so what was missed is announced like
      // new talk.
      onNewMsg(batch);
    }
  }
  // Goes out after the batch is stored, and also when its channel was refused and nothing has
  // changed.
  Game->dispatchCustomEvent(GlobalEvent::ON_CHAT_REFRESH);
}

void ChatDB::initMsgList(const Value& batch) {
  const int channel = batch["channel"].toInt<int>();
  // What was there is erased before the new messages are added, so an empty list leaves an empty
  // conversation. For private chats only the talk with this one player is replaced.
  if (channel == CN_FRIEND) {
    private_.erase(batch["object_id"].toInt());
  } else {
    channels_.erase(channel);
  }
  for (const Value& message : messagesIn(batch)) add(parseOneMsg(message));
}

void ChatDB::onNewMsg(const Value& batch) {
  for (const Value& record : messagesIn(batch)) {
    const ChatMsgData message = parseOneMsg(record);
    add(message);
    if (message.channel == CN_FRIEND) {
      Game->friendDB->updateNewMsgId(message.object_id, message.msg_id);
      // Who writes has read what there was.
      const bool isOwn = Game->playerDB->isPlayerSelf(message.uid);
      if (isOwn) Game->friendDB->updateMsgId(message.object_id, message.msg_id);
    }
    // Sent once for each message and only after it is stored, so a listener already finds it in
    // the database.
    Game->notify(Cmd::chat, record);
  }
}

// Only world messages are matched by id; those of private talks and other channels are appended in
// the order they arrive.
void ChatDB::add(const ChatMsgData& message) {
  if (message.channel == CN_WORLD) {
    updateWorldMsgByID(message);
  } else if (message.channel == CN_FRIEND) {
    private_[message.object_id].push_back(message);
  } else {
    channels_[message.channel].push_back(message);
  }
}

/// What was caught up on can come again.
void ChatDB::updateWorldMsgByID(const ChatMsgData& message) {
  Messages& messages = channels_[CN_WORLD];
  // A known message is overwritten where it stands: if 5, 6 and 7 are there and 6 comes again, the
  // order remains and nothing is added.
  const auto known = std::ranges::find(messages, message.msg_id, &ChatMsgData::msg_id);
  if (known == messages.end()) {
    messages.push_back(message);
  } else {
    *known = message;
  }
}

// --- what has been said ---

const ChatDB::Messages& ChatDB::listOf(int channel) const {
  // Static, so that a reference to it can be returned for a channel without messages.
  static const Messages kNone;
  const auto found = channels_.find(channel);
  return found == channels_.end() ? kNone : found->second;
}

ChatDB::Messages ChatDB::getPrivateChatData(std::int64_t uid) const {
  const auto found = private_.find(uid);
  if (found == private_.end()) return {};
  Messages messages = found->second;
  // Only the returned copy is sorted, the stored list keeps its order of arrival. The sort is
  // stable, so messages of the same time stay in that order too.
  std::ranges::stable_sort(messages, {}, &ChatMsgData::time);
  return messages;
}

// Null for an empty list, and also if even the latest time is 0 or less. The pointer leads into
// the given list, so it must not be kept beyond a change to that list.
const ChatMsgData* ChatDB::newestOf(const Messages& messages) {
  const auto newest = std::ranges::max_element(messages, {}, &ChatMsgData::time);
  return newest == messages.end() || newest->time <= 0 ? nullptr : &*newest;
}

const ChatMsgData* ChatDB::getNewMsgData() const {
  const ChatMsgData* newest = nullptr;
  for (const ChatMsgData* message : {getLastNewWorldMsg(), getLastNewLeagueMsg(), getLastNewSystemMsg()}) {
    // Only a strictly later time wins, so on a tie the order of the list above decides: with 50
    // for world, 50 for league and 40 for system, the world message is returned. Private talks
    // take no part.
    if (message && (!newest || message->time > newest->time)) newest = message;
  }
  return newest;
}

int ChatDB::getUnreadMsgNum(int channel) const {
  // Looking the channel up with find adds no entry for it; one without an entry counts as 0.
  const auto found = unread_.find(channel);
  return found == unread_.end() ? 0 : found->second;
}
