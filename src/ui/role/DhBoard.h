#pragma once

#include <map>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Object.h"
#include "ui/role/DhAddExpEffectCtrl.h"
#include "ui/role/DhRank.h"

namespace engine {
class Value;
}
class Spine;

/// The board of the player's rank: the five slots of one big level around the pearl with the next award, and
/// how far the next rank is. It belongs to the screen whose panel it fills.
class DhBoard : public engine::Object {
 public:
  static constexpr int kSlots = 5;

  DhBoard(engine::Widget& panel, engine::Node& pearlLayer);

  /// Shows the big level of the player's own rank.
  void showCurrent();
  int getShownRank() const { return shown_; }
  /// Turns to another big level. Does nothing while it turns already, or is locked.
  bool turnTo(int rank, const engine::Callback& then = {});
  /// Nobody can turn it while the player rises.
  void setLocked(bool locked) { isLocked_ = locked; }

  /// The player has gained something. What a prayer gives shows once its window of rewards has closed.
  void onRoleAttrAdd(const engine::Value& change);
  void showGain();

  // --- the show of a new rank ---
  /// Pearls fly from the button into the slot, which then flashes.
  void playRise(int slot);
  /// The slots gather in the middle.
  void playBigLevel();
  void returnSlots();

 private:
  engine::Widget& slotPanel(int slot) const;
  engine::Vec2 homeOf(int slot);
  void showSlots();
  void showSlot(int slot, int rank);
  void select(int slot);
  void showPearl();
  void showRank();
  void showConditions(int next);
  void showTurnButtons();
  void page(int direction);
  void openAward(int rank) const;

  /// Effects in the middle of a place are made when they are first played.
  void play(const std::string& place, const char* effect, const char* animation = "animation",
            bool loop = true);
  void hide(const std::string& place);

  engine::Widget& panel_;
  engine::Node& layer_;
  DhAddExpEffectCtrl gains_;
  std::map<std::string, std::shared_ptr<Spine>> effects_;
  std::map<int, engine::Vec2> homes_;
  int shown_ = InitDhId;
  int selected_ = 0;
  bool isTurning_ = false;
  bool isLocked_ = false;
  bool isFrozen_ = false;  // the experience that a prayer gave isn't shown yet
};
