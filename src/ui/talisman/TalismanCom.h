#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/ChatType.h"
#include "types/TalismanData.h"

class AttrHelper;
namespace engine {
class Widget;
}

/// Asks the player to choose so many of his talismans.
struct TalismanChoice {
  TalismanMaterial material;
  std::set<std::int64_t> ignored;   // don't show
  std::set<std::int64_t> selected;  // from the start
  std::string desc;                 // what they are for
};

/// The talismans' controller. What its requests change comes back as a push.
class TalismanCom : public BaseCom {
 public:
  using Ids = std::vector<std::int64_t>;
  TalismanCom();

  // --- requests ---
  void reqToGetTalismanList(Done done = {}) { request(Cmd::talisman_list, {0}, std::move(done)); }
  void reqToTalismanStreng(std::int64_t id, Done done = {}) {
    request(Cmd::strengthen_talisman, {id}, std::move(done));
  }
  /// Uses up copies of the talisman, and others of its kind. Only success is told.
  void reqToTalismanUpStar(std::int64_t id, const Ids& same, const Ids& others, Done done = {});
  void reqLockTalisman(const Ids& ids) { reqToLock(1, ids); }
  void reqUnlockTalisman(const Ids& ids) { reqToLock(0, ids); }
  /// Makes so many talismans of spirits, which are items.
  void reqCombineTalisman(int tool, std::int64_t count) { request(Cmd::combine_talisman, {tool, count}); }
  void reqTalismanDecompose(const Ids& ids);
  void reqToShareTalisman(std::int64_t id, int channel = E_CHAT_CHANNEL::CN_WORLD) {
    request(Cmd::share_talisman, {channel, id});
  }

  // --- what changes of level and star bring ---
  static AttrHelper makeTalismanAttrHelper(int tid, int level, int star);
  /// Lets the attributes rise over the screen that have changed.
  static void showAttrTips(const TalismanData& before, const TalismanData& now);

  // --- screens ---
  /// All that there are, of which chips make new ones.
  void openTalismanUI();
  enum Page { Info = 1, Star = 2 };
  /// Without a talisman the first one that the player has, or his bag when he has none.
  void openTalismanDetailUI(std::int64_t talisman = 0, int page = Info);
  void openTalismanUpgradeStarUI(std::int64_t talisman) { openTalismanDetailUI(talisman, Star); }
  void openTalismanUpgradeStarSuccUI(std::int64_t talisman);
  /// What its stars bring.
  void openTalismanAttrUI(const TalismanData& talisman);
  /// Of a kind; 0 shows all.
  void openTalismanBagUI(int pos = 0);
  void openTalismanDecomposeTipsUI(const Ids& talismans);
  using Chosen = engine::Handler<void(const std::set<std::int64_t>& ids)>;
  void openTalismanSelectUI(const TalismanChoice& choice, const Chosen& onChosen);
  /// A talisman that somebody shows to others, or that the player could have.
  void openTalismanShareUI(const TalismanData& talisman);
  void openTalismanShareUI(int tid, int level = 0, int star = 1);
  void openGetNewTalismanUI(const TalismanData& talisman);
  void openTalismanChipTipsUI(int tool);

  /// The picture beside a number of stars.
  static std::string getStarTexturePath(int stars);

 private:
  void reqToLock(int lock, const Ids& ids);
};
