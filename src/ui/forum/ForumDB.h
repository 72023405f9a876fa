#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Value.h"

/// What a player has said about something of the game.
struct Comment {
  std::int64_t id = 0;
  std::string nick;
  int dh = 0;                              // the player's rank
  std::string content;                     // with codes of emojis
  std::optional<std::int64_t> liked = {};  // by so many; nothing where nobody can like it
  double time = 0;

  bool operator==(const Comment&) const = default;
};
Comment commentOf(const engine::Value& record);

/// Each thing of the game has a board of its own: the kind, a `ForumCom::Board`, and its id there.
struct BoardKey {
  int kind = 0;
  int id = 0;

  bool operator==(const BoardKey&) const = default;
};

/// The board that was asked for last: the three comments that most players like, then the others, the newest
/// first. It belongs to `ForumCom`.
class ForumDB {
 public:
  void setBoard(BoardKey board, const engine::Value& reply);
  /// Screens of other boards may be open below the one that has asked last.
  bool isOf(BoardKey board) const { return board_ == board; }
  /// A comment has come, perhaps in place of another one.
  void update(const engine::Value& news);
  void handleLikedComment(std::int64_t id, bool likes);

  const std::vector<Comment>& getCommentLst() const { return comments_; }
  bool isLiked(std::int64_t id) const { return liked_.contains(id); }

  static constexpr std::size_t kBest = 3;

 private:
  void sort();

  std::optional<BoardKey> board_;
  std::vector<Comment> comments_;
  std::set<std::int64_t> liked_;  // by the player
};
