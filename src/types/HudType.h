#pragma once

/// What the HUD lies over, which decides what it shows.
namespace E_HUD_VIEW_TYPE {
enum Type { MainView = 1, SlgView = 2, Travel = 3 };
}
