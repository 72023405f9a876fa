#include "ui/chat/FriendCom.h"

#include "GameClass.h"

static const GameModule entry("ui.chat.FriendCom", &GameClass::friendCom);
