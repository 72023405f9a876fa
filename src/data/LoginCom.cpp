#include "data/LoginCom.h"

#include "GameClass.h"

static const GameModule entry("data.LoginCom", &GameClass::loginCom);
