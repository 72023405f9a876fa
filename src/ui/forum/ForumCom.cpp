#include "ui/forum/ForumCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.forum.ForumCom", &GameClass::forumCom);

ForumCom::ForumCom() { pushes({{12103, {notify()}}}); }
