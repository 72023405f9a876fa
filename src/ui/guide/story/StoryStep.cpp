/*
 * Closes the screen of a step and then moves the story on, unless the screen is already dirty.
 */
#include "ui/guide/story/StoryStep.h"

#include "GameClass.h"
#include "ui/guide/story/StoryExecutor.h"

StoryStep::StoryStep(const std::string& className) : UIer(className, Game->storyCom) {}

void StoryStep::endStep() {
  if (isDirty()) return;
  destroy();
  Game->storyCom->nextStep();
}
