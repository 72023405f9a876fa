/*
 * Reads the day's meals from the activity table and finds the one that is served at a given
 * second.
 */
#include "rules/Meals.h"

#include <algorithm>

#include "config/ActivityContentConfig.h"
#include "data/tables/Derived.h"
#include "types/ActivityType.h"

const std::vector<Meal>& mealsOfDay() {
  static const Derived<std::vector<Meal>> meals([] {
    std::vector<Meal> rows;
    for (const engine::Value& row : ActivityContentConfig.param(E_ACT_CONTENT::MEALS).items()) {
      const int start = row[0].toInt<int>();
      // The second column is a length: 720 and 60 make a meal from minute 720 to 780.
      rows.push_back({start, start + row[1].toInt<int>(), row[2].toReal(), row[3].toReal()});
    }
    return rows;
  });
  return *meals;
}

int mealServedAt(int second) {
  const std::vector<Meal>& meals = mealsOfDay();
  const auto served = std::ranges::find_if(meals, [=](const Meal& meal) { return meal.isServed(second); });
  // If two meals overlap, the earlier row wins.
  return served == meals.end() ? 0 : static_cast<int>(served - meals.begin()) + 1;
}
