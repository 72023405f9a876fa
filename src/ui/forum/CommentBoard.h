#pragma once

#include <optional>
#include <string>

#include "engine/core/Object.h"
#include "ui/forum/ForumDB.h"

namespace engine {
class Node;
class ScrollView;
}  // namespace engine
class EmojiInput;

/// The comments on one thing, and the line in which the player writes his own: what brings the panel
/// `ui/forum/commentBoard.xml` of a screen to life. The screen calls `show` when it hears of
/// `Cmd::comment_list`, `Cmd::comment_like` and `Cmd::comment_news`.
class CommentBoard : public engine::Object {
 public:
  /// The thing itself may have something to say among the others.
  CommentBoard(engine::Node& panel, BoardKey board, std::optional<std::string> voice = {});

  /// Asks for the comments as they are now.
  void ask();
  /// As long as the comments at hand are those of another thing, it stays as it is.
  void show();

 private:
  /// Without a comment: the line below the best ones.
  using Line = std::optional<Comment>;
  void like(std::int64_t comment);
  void send(const std::string& text);

  engine::Node& panel_;
  BoardKey board_;
  std::optional<std::string> voice_;
  EmojiInput* input_ = nullptr;
};
