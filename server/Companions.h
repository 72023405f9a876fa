#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/Value.h"
#include "server/Kept.h"
#include "types/AttendantData.h"

KEPT(Pellet, id, quality, percent)
KEPT(AttendantData, id, tid, level, exp, totalExp, breach, star, sub_star, skill, skin_id, apti, ex_apti,
     power, base_attr, apti_attr, pellet_attr, pellet, pellTotalScore, pellet_type, name, race, type, quality,
     rarity, icon, icon2, quality_icon, chip_id, need_chip_num, can_recruit, recruit_cost, spirit,
     spirit_last_recover, soldier_num, max_soldier_num, myDispath)

namespace server {

class Player;

/// A player's companions. Of their records the server keeps what it decides.
struct Companions {
  std::map<int, AttendantData> owned;  // by their templates
  std::set<int> skins;                 // beside those that they come with
  std::set<int> atlas;                 // those whose entry has been activated
  std::set<int> combinations;          // whose reward has been taken
};
KEPT(Companions, owned, skins, atlas, combinations)

constexpr int kHasCompanion = 18050001;  // a result code

/// Null when the player doesn't have it.
AttendantData* findCompanion(Player& player, int tid);
/// The strongest first.
std::vector<const AttendantData*> strongestCompanions(Player& player, std::size_t count);
/// One that belongs to nobody, as strong as the tables make it; without a star it has that of its template.
AttendantData makeCompanion(int tid, int level, int breach, std::optional<int> star = {});

/// Puts pellets into holes of the companion, in place of those that are there.
void putPellets(AttendantData& companion, const std::vector<Pellet>& pellets);

/// The player has a new companion, who isn't among his yet.
void addCompanion(Player& player, const AttendantData& companion);
/// The companion has changed: works out its strength anew, and tells the player's client.
void updateCompanion(Player& player, AttendantData& companion);
/// The same for all of them: their master's rank has changed.
void updateCompanions(Player& player);
/// Why it can't go on to the next level, as a result code; 0 when it can.
int findLevelObstacle(Player& player, const AttendantData& companion);
/// Lets it rise as far as it can by now, and answers whether it did. What is left over counts once it can go
/// on.
bool riseByExperience(Player& player, AttendantData& companion);
/// The same after it has learnt something.
void giveExperience(Player& player, AttendantData& companion, std::int64_t amount);
/// The skin that a tool brings, 0 for all others.
int skinOf(int tool);
/// False when he has it already.
bool addSkin(Player& player, int skin);

/// As others see it, and its master.
engine::Value describe(const AttendantData& companion);
/// Companions that somebody has gained, as messages name them.
engine::Value listGained(const std::vector<int>& tids);

}  // namespace server
