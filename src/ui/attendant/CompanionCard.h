#pragma once

#include <optional>
#include <string>

#include "engine/core/Handler.h"
#include "types/AttendantData.h"

namespace engine {
class Widget;
}

/// What a tap on a companion does that the player hasn't got.
struct ObtainWay {
  bool composes = true;  // of its chips, once they are all there
  int needDh = 0;        // the rank from which on it can be recruited; 0 to show where its chips are
};
/// Opens the screen of the player's own companions. Others are composed, or he learns how to get them.
void openOrObtain(const AttendantData& companion, const ObtainWay& way = {});

/// What a card shows besides the companion.
struct CardOptions {
  std::string line = {};            // a few words in its lower corner, such as `getLevelStr(companion)`
  bool showsStar = false;           // in place of the gradation
  bool isOther = false;             // another player's: nothing about what this one has
  bool isMarked = true;             // a red dot tells that something can be done
  std::optional<bool> isDark = {};  // if not given, those are that the player hasn't got
  engine::Callback tap = {};        // in place of `openOrObtain`
};

/// Shows a companion in a cell of any layout. One that the player hasn't got is dark, with his chips of it.
/// Cells have those of these children that they need; `ui/attendant/companionCard.xml` is the usual one:
///
///     panShow              the companion; it takes taps
///     img, imgColor        the portrait, which guides know by the companion's id, and its frame
///     imgGround            the card's ground, by rarity
///     labName              in the colour of its quality
///     imgRace, panMark     its race and its rarity
///     labStar, labLine     gradation or star, and the line
/// and beside "panShow", which may be dark:
///
///     panChips, panReady   a bar while there are some chips, an effect once there are enough
///     imgRed               the red dot
void showCompanionCard(engine::Widget& card, const AttendantData& companion, const CardOptions& options = {});

// --- lines of cards ---
/// "42级"
std::string getLevelStr(const AttendantData& companion);
/// What it adds once it is in the atlas: "攻击+10".
std::string getAtlasAttrStr(int tid);
