#include "ui/activity/ActivityPages.h"

void activity_pages::open(engine::Node& place, int activity, GoalPlace kind) {
  openGoals(place, activity, kind);
}
