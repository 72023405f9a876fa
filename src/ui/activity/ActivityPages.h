#pragma once

#include "ui/activity/GoalRow.h"

namespace engine {
class Node;
}

/// The pages of the activities. Each fills the place that a screen has for it, and keeps itself up to date.
namespace activity_pages {

/// The one that fits the activity.
void open(engine::Node& place, int activity, GoalPlace kind);

/// A row for each item, as most have it.
void openGoals(engine::Node& place, int activity, GoalPlace kind);

}  // namespace activity_pages
