#include "ui/chat/ChatDB.h"

#include "GameClass.h"

static const GameModule entry("ui.chat.ChatDB", &GameClass::chatDB);
