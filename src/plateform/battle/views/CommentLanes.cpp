#include "plateform/battle/views/CommentLanes.h"

void CommentLanes::addComment(const std::vector<RichElement>& /*comment*/, bool /*isSystem*/) {}
void CommentLanes::pauseComment() {}
void CommentLanes::resumeComment() {}
void CommentLanes::removeAllComment() {}
