#pragma once

/// What the HUD lies over, which decides what it shows.
namespace E_HUD_VIEW_TYPE {
enum Type { MainView = 1, SlgView = 2, Travel = 3 };
}

/// The groups of widgets that it shows and hides together.
namespace E_HUD_NODE {
enum Type {
  FuncList = 1,
  TaskMain = 2,  // has no widget
  TaskCore = 3,
  TopRoleInfo = 4,
  BottomListEntry = 5,
  TimeActivity = 6,
  Chat = 7,
  SLG = 9,
  SlgTeam = 10,
  EventPreview = 11,
};
}
