#include "lib/ConnectHandler.h"

#include "GameClass.h"

static const GameModule entry("lib.ConnectHandler", &GameClass::connectHandler);
