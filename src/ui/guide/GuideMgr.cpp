#include "ui/guide/GuideMgr.h"

#include <algorithm>
#include <array>

#include "GameClass.h"
#include "ui/common/UIManager.h"

static const GameModule gameModule("ui.guide.GuideMgr", &GameClass::guideMgr);

GuideMgr::GuideMgr() { Game->storyCom = &stories_; }

bool GuideMgr::isStorying() const {
  static constexpr std::array kStories = {"MovieView", "StoryView", "ChapterView", "RoleShow"};
  return std::any_of(kStories.begin(), kStories.end(),
                     [](const char* screen) { return Game->uiManager->isOpen(screen); });
}
