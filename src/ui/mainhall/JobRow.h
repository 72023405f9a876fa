#pragma once

#include <string>

namespace engine {
class Widget;
}

// How far the upgrade of a building or technology has come, by an `E_UPGRADE_KIND` and its id. What they show
// is as of now: screens call them anew in each `onSecondEvent`.

/// In a row that the layout includes as `ui/mainhall/jobRow.xml`: a bar with the time that is left, or the
/// place among those that wait. It hides when there is nothing to show.
void showJob(engine::Widget& row, int kind, int id);
/// The time that is left, or that the time is over.
std::string getTimeOfJob(int kind, int id);
/// The button beside a running job: it ends it when it can end, or leads to what speeds it up.
void showHurryButton(engine::Widget& button, int kind, int id);
