/*
 * Starts a story when a task reaches the state that its configuration names. It owns the story
 * executor and publishes it as Game->storyCom, through which other modules ask what the player has
 * seen.
 */
#include "ui/guide/GuideMgr.h"

#include <algorithm>
#include <array>

#include "GameClass.h"
#include "config/TaskMainConfig.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIManager.h"
#include "ui/task/TaskCom.h"

static const GameModule guideMgrModule("ui.guide.GuideMgr", &GameClass::guideMgr);

namespace {

/// The column `story_event` begins with the moment of the task that brings the story.
TaskState::Type stateOf(std::int64_t moment) {
  // 1 is the taking of the task, 3 the moment it can be handed in, and any other number its end.
  if (moment == 1) return TaskState::Got;
  return moment == 3 ? TaskState::CanSubmit : TaskState::Finish;
}

}  // namespace

GuideMgr::GuideMgr() {
  Game->storyCom = &stories_;
  engine::events().listen(GlobalEvent::ON_TASK_EVENT,
                          {this, [this](const engine::Value& event) { onTaskEvent(event); }});
}

void GuideMgr::onTaskEvent(const engine::Value& event) {
  const std::vector<std::int64_t>& story = TaskMainConfig.story_event(event["id"].toInt());
  // The column holds the moment and then the story: {3, 1005} runs story 1005 once the task can be
  // submitted. A shorter list means no story.
  if (story.size() < 2 || event["state"] != stateOf(story[0])) return;
  stories_.run(static_cast<int>(story[1]));
}

bool GuideMgr::isStorying() const {
  static constexpr std::array kStories = {"MovieView", "StoryView", "ChapterView", "RoleShow"};
  return std::any_of(kStories.begin(), kStories.end(),
                     [](const char* screen) { return Game->uiManager->isOpen(screen); });
}
