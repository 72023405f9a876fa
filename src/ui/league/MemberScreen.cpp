/*
 * Closes a screen when the player is in no league, after each redraw and on entering, where
 * `doSthDelay` puts the check off until `onEnter` is through.
 */
#include "ui/league/MemberScreen.h"

#include "GameClass.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerDB.h"

MemberScreen::MemberScreen(std::string className) : UIer(std::move(className), Game->leagueCom) {}

void MemberScreen::redraw(const engine::Value& trigger) {
  UIer::redraw(trigger);
  leaveOutside();
}

void MemberScreen::onEnter() {
  UIer::onEnter();
  doSthDelay({this, [this] { leaveOutside(); }}, 0);
}

void MemberScreen::leaveOutside() {
  if (!Game->playerDB->isInLeague()) destroy();
}
