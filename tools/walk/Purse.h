#pragma once

/// What a player has to spare for the game.
enum class Purse {
  empty,  // he pays nothing
  light,  // the month card, and the first gifts that he is offered
  heavy,  // all cards and gifts; his gold ends every wait
};
