#pragma once

#include <string>

/// What calls the player to a place of the home view that leads into another feature, in a few words; the
/// empty text when nothing does.
std::string getBuildingNews(int place);
