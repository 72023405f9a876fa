/*
 * Turns the server's records into comments and holds them in the order in which they are shown. A
 * new list or a piece of news sorts them again; a like only changes the count, so the comment
 * keeps its place until then.
 */
#include "ui/forum/ForumDB.h"

#include <algorithm>

using engine::Value;

Comment commentOf(const Value& record) {
  const Value& liked = record["liked"];
  return {.id = record["id"].toInt(),
          .nick = record["nick"].toText(),
          .dh = record["dh"].toInt<int>(),
          .content = record["content"].toText(),
          .liked = liked.isNothing() ? std::nullopt : std::optional(liked.toInt()),
          .time = record["time"].toReal()};
}

void ForumDB::setBoard(BoardKey board, const Value& reply) {
  board_ = board;
  comments_.clear();
  liked_.clear();
  for (const Value& record : reply["content"].items()) comments_.push_back(commentOf(record));
  for (const Value& id : reply["ids"].items()) liked_.insert(id.toInt());
  sort();
}

void ForumDB::update(const Value& news) {
  const auto old = std::ranges::find(comments_, news["del_id"].toInt(), &Comment::id);
  if (old != comments_.end()) comments_.erase(old);
  if (news["content"].size() > 0) comments_.push_back(commentOf(news["content"]));
  sort();
}

void ForumDB::handleLikedComment(std::int64_t id, bool likes) {
  // A like that is in the set already, or the withdrawal of one that isn't, leaves the count
  // alone.
  const bool isNew = likes ? liked_.insert(id).second : liked_.erase(id) > 0;
  const auto comment = std::ranges::find(comments_, id, &Comment::id);
  if (isNew && comment != comments_.end()) comment->liked = comment->liked.value_or(0) + (likes ? 1 : -1);
}

void ForumDB::sort() {
  // Likes of 9, 7, 4, 1 and 0 keep the first three in front; the last two are then ordered by time
  // alone. A comment without a count ranks below one with 0 likes.
  std::ranges::stable_sort(comments_, std::greater(), &Comment::liked);
  const auto best = static_cast<std::ptrdiff_t>(std::min(kBest, comments_.size()));
  std::ranges::stable_sort(comments_.begin() + best, comments_.end(), std::greater(), &Comment::time);
}
