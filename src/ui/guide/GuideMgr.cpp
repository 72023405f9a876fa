#include "ui/guide/GuideMgr.h"

#include "GameClass.h"

static const GameModule entry("ui.guide.GuideMgr", &GameClass::guideMgr);

GuideMgr::GuideMgr() { Game->storyCom = &stories_; }
