#include "ui/chat/ChatCom.h"

#include "GameClass.h"

static const GameModule entry("ui.chat.ChatCom", &GameClass::chatCom);
