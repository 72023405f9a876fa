#include "data/NetworkManager.h"

#include "GameClass.h"

static const GameModule entry("data.NetworkManager", &GameClass::networkMgr);
