#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/Value.h"
#include "util/RichMessage.h"

class BattleDB;

/// What players have said of a stage; it passes over the battle there. The stage itself speaks first.
class BattleComments : public engine::Object {
 public:
  using Show = engine::Handler<void(const std::vector<RichElement>& comment, bool isSystem)>;

  explicit BattleComments(const BattleDB& battle) : battle_(battle) {}

  // --- whether the player wants to see them; he does until he says otherwise ---
  void refreshIsOpenBarrage();
  void setOpenBarrageValue(bool open);
  bool getIsOpenBarrage() const { return isOpen_.value_or(true); }

  /// A battle begins, perhaps once more, or has ended: a comment that is still on its way comes too late.
  void restart();
  void onRecvCommentShorts(const engine::Value& content);
  /// The id of the next one to ask the server for, 0 for none. The stage's own comment is shown at once.
  std::int64_t takeNext(const Show& show);
  void onRecvCommentDetail(const engine::Value& content, const Show& show) const;

 private:
  const BattleDB& battle_;
  std::optional<bool> isOpen_;
  std::vector<std::int64_t> shorts_;
  std::size_t next_ = 0;
  bool hasStageSpoken_ = false;
};
