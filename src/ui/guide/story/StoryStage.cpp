/*
 * Turns columns of a story row into calls on the home view, the music and the figures. Nothing is
 * remembered between calls; a sound path or a finished figure goes back to the caller.
 */
#include "ui/guide/story/StoryStage.h"

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Format.h"
#include "types/SpineScale.h"
#include "ui/common/Actor.h"
#include "ui/common/UIManager.h"
#include "ui/mainhall/HallCom.h"
#include "util/common_util/Sound.h"

void showHomeBehind(const engine::Value& bg) {
  if (bg[0] != "1") return;
  if (!Game->uiManager->isShow("HomeView")) Game->uiManager->closeAllView();
  Game->hallCom->tryOpenHomeView();
  if (!bg[1].isNothing()) Game->hallCom->setOffset(static_cast<float>(bg[1].toReal()));
}

void playStoryMusic(const std::string& bgm) {
  if (bgm == "0") return common_util::pauseMusic();
  if (!bgm.empty()) common_util::playMusic(engine::formatText("bgm/%s.mp3", bgm), true);
}

std::string getStorySound(const std::string& sound) {
  return sound.empty() || sound == "0" ? "" : engine::formatText("sound/%s.mp3", sound);
}

std::shared_ptr<Actor> addStageFigure(engine::Widget& place, int companion, bool isMirrored) {
  const auto figure = std::make_shared<Actor>(BaseAttendantConfig.spine_ani(companion),
                                              Actor::Params{.ani = "idle", .scale = SpineScale::story});
  place.addChild(figure);
  engine::Vec2 waist;
  if (auto* const skeleton = figure->getSkeleton()) waist = skeleton->getBonePosition("half_body");
  if (isMirrored) {
    figure->setScale(-1, 1);
    waist.x = -waist.x;
  }
  // The bone, not the origin of the figure, comes to the bottom middle. In a place 200 wide, a
  // bone at (10, 150) puts the figure at (90, -150), or mirrored at (110, -150).
  figure->setPosition(engine::Vec2{place.getContentWidth() / 2, 0} - waist);
  return figure;
}
