#pragma once

#include <vector>

/// A meal that brings mana, at the same time of each day.
struct Meal {
  int start = 0;  // minutes of the day; the last one still counts
  int end = 0;
  double mana = 0;
  double price = 0;  // in gold, for who has missed it

  bool isOver(int second) const { return second >= (end + 1) * 60; }
  bool isServed(int second) const { return second >= start * 60 && !isOver(second); }
};

/// The meals of a day in their order.
const std::vector<Meal>& mealsOfDay();
/// The number, from 1, of the meal that is served at this second of the day; 0 for none.
int mealServedAt(int second);
/// What the day's special dish brings in place of the usual one.
inline constexpr double kSpecialMana = 70;
