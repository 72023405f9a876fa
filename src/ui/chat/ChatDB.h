#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "ui/chat/ChatMsgData.h"

/// What has been said, on each channel and with each player.
class ChatDB : public Module {
 public:
  using Messages = std::vector<ChatMsgData>;

  void clear() override;
  void onProtocol(int command, const engine::Value& batch);

  // --- in the order in which they came ---
  const Messages& getWorldMsg() const { return listOf(E_CHAT_CHANNEL::CN_WORLD); }
  const Messages& getLeagueMsg() const { return listOf(E_CHAT_CHANNEL::CN_LEAGUE); }
  const Messages& getSystemMsg() const { return listOf(E_CHAT_CHANNEL::CN_SYSTEM); }
  const Messages& getNoticeMsg() const { return listOf(E_CHAT_CHANNEL::NOTICE); }
  /// With one player, by time.
  Messages getPrivateChatData(std::int64_t uid) const;
  void clearLeagueMsg() { channels_.erase(E_CHAT_CHANNEL::CN_LEAGUE); }

  // --- the newest ones; null when there is none ---
  const ChatMsgData* getLastNewWorldMsg() const { return newestOf(getWorldMsg()); }
  const ChatMsgData* getLastNewLeagueMsg() const { return newestOf(getLeagueMsg()); }
  const ChatMsgData* getLastNewSystemMsg() const { return newestOf(getSystemMsg()); }
  /// Of these three channels together.
  const ChatMsgData* getNewMsgData() const;

  // --- what the player hasn't seen, by channel ---
  int getUnreadMsgNum(int channel) const;
  void addUnreadMsgNum(int channel) { ++unread_[channel]; }
  void clearUnreadMsgNum(int channel) { unread_.erase(channel); }
  /// The newest message when the player last looked into the chat.
  std::int64_t getCurCheckMsgId() const { return seen_; }
  void setCurCheckMsgId(std::int64_t message) { seen_ = message; }

  /// The channel on which the chat opens.
  int getCurMsgChannel() const { return channel_; }
  void setCurMsgChannel(int channel) { channel_ = channel; }
  /// When the player last shared a battle record; 0 for never.
  double getShareCD() const { return shared_; }
  void setShareCD(double stamp) { shared_ = stamp; }

 private:
  void initMsgList(const engine::Value& batch);
  void onNewMsg(const engine::Value& batch);
  void add(const ChatMsgData& message);
  void updateWorldMsgByID(const ChatMsgData& message);

  const Messages& listOf(int channel) const;
  static const ChatMsgData* newestOf(const Messages& messages);

  std::map<int, Messages> channels_;
  std::map<std::int64_t, Messages> private_;  // by the other player
  std::map<int, int> unread_;
  std::int64_t seen_ = 0;
  int channel_ = E_CHAT_CHANNEL::CN_WORLD;
  double shared_ = 0;
};
