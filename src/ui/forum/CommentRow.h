#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}
struct Comment;

/// Shows a comment in a `ui/forum/comment.xml`, which becomes as high as its words need. Who likes a comment
/// does so for good.
void showComment(engine::Widget& row, const Comment& comment, bool isLiked, const engine::Callback& like);
