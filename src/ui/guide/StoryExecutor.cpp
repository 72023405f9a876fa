/*
 * Keeps the number of the last finished story as the server reports it, and passes on the stories
 * that the server pushes. An update is announced after the fields are set, so listeners read the
 * new state.
 */
#include "ui/guide/StoryExecutor.h"

#include "GameClass.h"
#include "types/GlobalEvent.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

namespace {

constexpr int kOpening = 1001;  // the scene that creates the role plays it
constexpr int kFirst = 1002;

}  // namespace

StoryExecutor::StoryExecutor() {
  const auto onProgress = [this](const Reply& reply) {
    hasProgress_ = true;
    finished_ = static_cast<int>(reply.data["id"].toInt(finished_));
    Game->dispatchCustomEvent(GlobalEvent::on_story_data_update);
  };
  commands({{11051, {always(onProgress), callback()}}});
  pushes({{11052, {[this](const Reply& push) { onStoryDue(push.data["id"].toInt<int>()); }}}});
}

void StoryExecutor::clear() {
  hasProgress_ = false;
  finished_ = 0;
}

void StoryExecutor::onStoryDue(int story) {
  if (story == 0 || story == kOpening) return;
  // A player without a gender yet is asked for it before this story runs.
  if (story == kFirst && Game->playerDB->getGender() == 0) Game->playerCom->openSelectSexual();
  run(story);
}
