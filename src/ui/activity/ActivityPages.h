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
/// For those that only lead somewhere, in the game or outside.
void openInvitation(engine::Node& place, int activity, GoalPlace kind);
void openGiftCode(engine::Node& place, int activity, GoalPlace kind);
void openCornucopia(engine::Node& place, int activity);
void openFund(engine::Node& place, int activity);
void openInvestment(engine::Node& place);
/// Top-ups of a day, and on days in a row.
void openSeries(engine::Node& place, int activity);
void openMeals(engine::Node& place);
void openMonthlySign(engine::Node& place, int activity);

}  // namespace activity_pages
