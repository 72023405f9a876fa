#pragma once

// What the month card makes better, as factors.

/// Of the price of recruiting.
constexpr double getCardDiscount(bool hasMonthCard) { return hasMonthCard ? 0.8 : 1; }
/// Of what time and chests bring in the main dungeon, and of some goods.
constexpr double getCardBonus(bool hasMonthCard) { return hasMonthCard ? 1.2 : 1; }
