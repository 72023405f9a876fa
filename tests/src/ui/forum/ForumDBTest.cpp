/*
 * Checks how a comment board sorts itself when it is filled, changed and liked. Up to three
 * comments with the most likes lead, and the rest follow by time.
 */
#include <gtest/gtest.h>

#include "ui/forum/ForumDB.h"

namespace {

using engine::Value;

Value comment(int id, int liked, int time) {
  return Value::record({{"id", id}, {"liked", liked}, {"time", time}});
}

std::vector<std::int64_t> order(const ForumDB& board) {
  std::vector<std::int64_t> ids;
  for (const Comment& each : board.getCommentLst()) ids.push_back(each.id);
  return ids;
}

TEST(ForumDBTest, TheBestThreeComeFirstThenTheNewest) {
  ForumDB board;
  // Likes of 9, 7 and 5 put 3, 4 and 2 first. The ids list names what the player has already
  // liked.
  board.setBoard(
      {}, Value::record({{"ids", Value::list({3})},
                         {"content", Value::list({comment(1, 0, 10), comment(2, 5, 1), comment(3, 9, 2),
                                                  comment(4, 7, 3), comment(5, 1, 20)})}}));
  EXPECT_EQ(order(board), std::vector<std::int64_t>({3, 4, 2, 5, 1}));

  // With 4 gone, 5 moves up with its single like, and the new 6 leads the rest.
  board.update(Value::record({{"del_id", 4}, {"content", comment(6, 0, 30)}}));
  EXPECT_EQ(order(board), std::vector<std::int64_t>({3, 2, 5, 6, 1}));

  // Already liked, so its count stays at 9.
  board.handleLikedComment(3, true);  // once more
  board.handleLikedComment(2, true);
  EXPECT_EQ(board.getCommentLst()[0].liked, 9);
  EXPECT_EQ(board.getCommentLst()[1].liked, 6);
  EXPECT_TRUE(board.isLiked(2));
}

}  // namespace
