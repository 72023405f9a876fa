#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/AttendantData.h"

namespace engine {
class Node;
}

/// What the description of a skill says besides.
struct SkillDescOptions {
  bool is_show_lv = true;
  bool is_show_type = false;  // how the companion fights
  int attendant_id = 0;
};

/// The companions' controller. What the player's companions have become is in `AttendantDB` when a callback
/// runs.
class AttendantCom : public BaseCom {
 public:
  AttendantCom();
  void clear() override { _other_tmp_equip_list.clear(); }

  // --- requests; a callback runs also when the server refuses, unless it is called `onSuccess` ---
  /// Brings one companion, or all.
  void reqAttendantsList(int tid = 0, Done done = {}) {
    request(Cmd::companion_list, {tid}, std::move(done));
  }
  /// As many levels as the essence pays for while the store's batch flag is set, which ends with it.
  void attendantReqToUpgrade(int tid, Done done = {});
  /// Shows what the breakthrough has brought.
  void attendantReqToBreach(int tid, int breachBefore, Done done = {});
  void reqToChangeSkin(int tid, int skin, Done done = {}) {
    request(Cmd::companion_skin, {tid, skin}, std::move(done));
  }
  void reqToGetSkinList(Done done = {}) { request(Cmd::companion_skins, {0}, std::move(done)); }
  void reqToUpgradeStar(int tid, Done onSuccess = {}) {
    request(Cmd::companion_star, {tid}, std::move(onSuccess));
  }
  /// Holes are numbered from 1 on through all pages. Open screens are notified of `Cmd::activate_pellet`.
  void reqToActivatePellet(int tid, int hole, Done done = {}) {
    request(Cmd::activate_pellet, {tid, hole}, std::move(done));
  }
  /// The safe way costs more and never makes a pellet worse.
  void reqToWashPellet(int tid, int hole, bool isHigh, bool isSafe, Done done = {}) {
    request(Cmd::wash_pellet, {tid, hole, isHigh ? 1 : 0, isSafe ? 1 : 0}, std::move(done));
  }
  /// The companion is at level 1 again when the callback runs.
  void reqToReborn(int tid, Done onSuccess = {}) {
    request(Cmd::companion_reborn, {tid}, std::move(onSuccess));
  }
  void reqToUpgradeApti(int tid, Done onSuccess = {}) {
    request(Cmd::companion_aptitude, {tid}, std::move(onSuccess));
  }
  /// Makes so many aptitude items of the companion's chips.
  void reqToExchangeAptiId(int tid, std::int64_t count, Done onSuccess = {}) {
    request(Cmd::exchange_aptitude, {tid, count}, std::move(onSuccess));
  }
  /// For its recruit cost. The new companion then shows itself.
  void reqToRecruitAttendant(int tid, Done done = {}) {
    request(Cmd::recruit_companion, {tid}, std::move(done));
  }
  void reqAddAttSpirit(int tid, std::int64_t items, Done onSuccess = {}) {
    request(Cmd::companion_spirit, {tid, items}, std::move(onSuccess));
  }
  /// Another player's: `att` are his companions.
  void reqToGetOtherAttendantList(std::int64_t player, Done onSuccess = {}) {
    request(Cmd::other_companions, {player}, std::move(onSuccess));
  }

  /// What the other player whose companions were shown last wears, by the position in his lineup. Each is a
  /// list of the server's, of which `EquipDB::fixEquipLstData` makes a set by slot.
  std::map<int, engine::Value> _other_tmp_equip_list;

  // --- for screens that show companions ---
  /// Calls the function once the companion's figure can be shown: at once, or when its files have been
  /// fetched.
  static void checkAttendantSpine(int tid, engine::Callback show);
  /// Puts the word for the rarity into "panMark/imgMark" of a cell that has it.
  static void dealWithRarity(engine::Node& cell, int rarity);

  // --- screens ---
  /// Tabs of the roster's screen and of a companion's.
  enum RosterTab { ROSTER = 1, ATLAS = 2, LINEUPS = 3 };
  enum DetailTab { INFO = 1, BREACH = 2, PELLET = 3, EQUIP = 4 };

  void openAttendantUI(int page = ROSTER);
  /// The strongest companion's. Who has none sees the roster.
  void openAttendantDetailOnMain(int page = INFO);
  void openAttendantDetailUI(int tid, engine::Callback onOpened = {}, bool isOther = false, int page = INFO);
  /// The companions of another player, to look at.
  void openAttendantOtherDetailUI(std::int64_t player, engine::Callback onOpened = {});
  /// Companions that are nobody's, and wear nothing.
  void openAttendantOtherDetailView(int tid, const std::vector<AttendantPtr>& companions) {
    _other_tmp_equip_list.clear();
    addDetail({.tid = tid, .companions = companions, .isOther = true});
  }
  /// The same on one screen, from the answer to `reqToGetOtherAttendantList`.
  void openOtherCompanions(const engine::Value& reply);

  /// Of a race, or with 0 of all; those already chosen can be taken out.
  void openAttendantSelectUI(int race, const std::vector<int>& chosen);
  /// The record from before tells what else has changed: it may have risen by what it had learnt.
  void openBreachSucceedUI(int tid, int breachBefore, const AttendantPtr& before = {});
  void openFightInfoUI();
  /// What players say about a companion.
  void openAttendantComment(int tid);
  void openSkillDescUI(int skill, const SkillDescOptions& options = {});
  void openUpgradeStarUI(int tid);
  void openUpgradeStarSuccUI(int tid);
  /// What breakthroughs bring; without a record the player's own companion.
  void openTalentUI(int tid, const AttendantPtr& companion = {});
  void openPelletDetailUI(int page, const AttendantPtr& companion);
  void openAttendantStarDescUI(const AttendantPtr& companion);
  void openAttendantAptiUI(int tid);

  // --- pages, which become children of the host; one of a kind at a time ---
  /// Whose companion the page shows: the player's, or the one with this id among another player's.
  struct Shown {
    int tid = 0;
    std::vector<AttendantPtr> companions = {};  // none: the player's own list
    bool isOther = false;
    int page = INFO;
  };
  void openComponentInfoUI(const Shown& shown, engine::Node& host);
  void openBreachUI(const Shown& shown, engine::Node& host);
  void openComponentPelletUI(const Shown& shown, engine::Node& host);
  void openComponentStarUI(const Shown& shown, engine::Node& host);
  void openComponentSkinUI(const Shown& shown, engine::Node& host);
  /// Those of the roster's screen.
  void openRosterPage(engine::Node& host);
  void openAtlasPage(engine::Node& host);
  void openLineupsPage(engine::Node& host);

 private:
  /// Adds the roster's screen.
  void addRoster(int page);
  /// Adds a companion's screen; nothing when it isn't among those given.
  void addDetail(const Shown& shown);

  void refreshAfterSkin(const Reply& reply);
};
