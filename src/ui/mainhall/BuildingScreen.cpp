/*
 * Adds one step to the closing of a screen: the home view is sent to the stored place first, then
 * UIer::destroy() runs with the caller's callback.
 */
#include "ui/mainhall/BuildingScreen.h"

#include "GameClass.h"
#include "ui/mainhall/HallCom.h"

BuildingScreen::BuildingScreen(const std::string& className, int place, BaseCom* owner)
    : UIer(className, owner), place_(place) {}

void BuildingScreen::destroy(const engine::Callback& afterClose) {
  Game->hallCom->moveToBuilding(place_);
  UIer::destroy(afterClose);
}
