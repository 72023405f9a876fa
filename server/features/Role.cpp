/*
 * Keeps who a player is: looks, name, gender, cultivation rank, the daily prayer and the rank
 * rewards still to be claimed. Belongings records which looks he owns and until when, while
 * player.worn holds the one look worn for each kind, so a change of looks touches both and is then
 * told to the client. begin fills a new player, onStart plans the ends of timed looks again, and
 * enter sends the whole picture. The commands then change one part at a time. hasLook, giveLook
 * and takeLook at the end stand outside the class, so that code without a Role at hand can use
 * them on a player.
 */
#include <algorithm>
#include <map>
#include <set>
#include <string>

#include "config/DhConfig.h"
#include "config/PrayConfig.h"
#include "config/RecoverConfig.h"
#include "config/RoleResConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Looks.h"
#include "server/Names.h"
#include "server/Neighbours.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/CommType.h"

using engine::Value;

namespace server {
namespace {

// Ranks are ids of DhConfig rows, and a player's rank is simply the amount of DH_ID that he holds.
// begin grants this much at once, and riseInRank adds the difference to the next id.
constexpr int kFirstRank = 1100;
constexpr int kFarStage = 150;
constexpr int kMaleFigure = 6001;
constexpr int kFemaleFigure = 6002;

// Result codes.
constexpr int kNotEnoughCultivation = 105;
constexpr int kAlreadyTaken = 118;
constexpr int kNameTaken = 11004002;

// Everybody owns the plain looks and both figures from the start, whatever his gender. So whatever
// look plainLookOf names is one that he owns.
struct Belongings {
  /// With the time when each expires, 0 for never.
  std::map<int, double> exteriors{{1, 0},    {11, 0},          {3000, 0},
                                  {4001, 0}, {kMaleFigure, 0}, {kFemaleFigure, 0}};
  std::set<int> worship;  // ranks whose reward is left
  Daily<bool> hasPrayed;
};
KEPT(Belongings, exteriors, worship, hasPrayed)

/// Of everybody, but for the figure.
constexpr int kPlainLooks[] = {1, 3000, 4001};

int kindOf(int look) { return static_cast<int>(RoleResConfig.sub_type(look)); }

// The look to fall back on for a kind. Figures go by gender: 2 gives 6002, and anything else, 0
// included, gives 6001. For other kinds the plain looks are searched by their kind, and a kind
// without one gives 0, which putOn takes as wearing nothing.
int plainLookOf(const Player& player, int kind) {
  if (kind == E_ROLE_SHAPE_TYPE::FIGURE) return player.gender == 2 ? kFemaleFigure : kMaleFigure;
  const auto plain = std::ranges::find(kPlainLooks, kind, kindOf);
  return plain == std::end(kPlainLooks) ? 0 : *plain;
}

// The state is read from player.worn at this moment, so worn has to be up to date before a look is
// described. The deadline comes from the caller, because giveLook describes a look that it has
// just made permanent.
Value describeLook(Player& player, int look, double deadline) {
  const bool isWorn = player.worn[kindOf(look)] == look;
  return Value::record({{"id", look}, {"deadline", deadline}, {"state", isWorn ? 1 : 0}});
}

Value::List listLooks(Player& player, int kind) {
  Value::List list;
  for (const auto& [look, deadline] : player.of<Belongings>().exteriors) {
    if (kindOf(look) == kind) list.push_back(describeLook(player, look, deadline));
  }
  return list;
}

// Sent to the client as op, so the order of these names is part of the message.
enum class LookNews { Added, Changed, Gone };
// What looks holds depends on the news: full descriptions for Added and Changed, but bare ids for
// Gone, since a look that has been erased has no deadline left to tell.
void tellLooks(const Player& player, int kind, LookNews news, const Value::List& looks) {
  player.push(Cmd::update_exterior, Value::record({{"type", kind}, {"op", news}, {"value", looks}}));
}

/// 0 takes off what he wears.
void putOn(Player& player, int kind, int look) {
  // This comes before listLooks, which works out each state from worn. The whole kind is sent
  // because two looks may change at once, the one taken off and the one put on.
  player.worn[kind] = look;
  tellLooks(player, kind, LookNews::Changed, listLooks(player, kind));
}

/// Who players are: their names and looks, and their rank of cultivation.
class Role : public Feature {
 public:
  explicit Role(GameServer& server) : Feature(server) {
    commands<Role>({
        {Cmd::look_player, &Role::showCard},
        {Cmd::exterior_wear, &Role::wear},
        {Cmd::rename, &Role::rename},
        {Cmd::pray, &Role::pray},
        {Cmd::up_dh, &Role::riseInRank},
        {Cmd::get_worship, &Role::takeWorship},
        {Cmd::red_values, &Role::tellMarks},
        {Cmd::server_info, &Role::tellServer},
        {Cmd::create_role, &Role::create},
        {Cmd::recover_refresh, &Role::refreshRecovery},
        {Cmd::act_exterior, &Role::activate},
        {Cmd::dh_worship, &Role::listWorship},
    });
  }

  // A planned end is a closure in memory and doesn't outlive the process, so the deadlines kept
  // with each player are planned anew here.
  void onStart() override {
    for (const auto& [account, player] : server_.players()) planEnds(*player);
  }

  // Newcomers start with gender 0 and have yet to call create. The others skip that step: they get
  // gender 1, a far stage and some extra looks right away.
  void begin(Player& player) override {
    std::vector<Triple> start{{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, kFirstRank},
                              {E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP, 1}};
    // Each kind of recovery starts full, at its limit.
    for (const std::int64_t id : RecoverConfig.getIds()) {
      start.push_back(
          {E_ROLE_ATTR_TYPE::RECOVER, static_cast<int>(id), static_cast<double>(RecoverConfig.limit(id))});
    }
    if (!player.isNewcomer) {
      start.push_back({E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS, kFarStage});
      // Seven days of 86400 seconds, 604800 in all. Look 2001 stays for good, while 2003 and 7002
      // end at this time.
      const double inAWeek = server_.now() + 7 * 86400;
      constexpr int kSkinItem = 15402;
      start.push_back({E_ROLE_ATTR_TYPE::TOOL, kSkinItem});
      player.of<Belongings>().exteriors.insert({{2001, 0}, {2003, inAWeek}, {7002, inAWeek}});
      // Must follow the insert: planEnds goes once over the looks that are there, and one added
      // afterwards would get no end.
      planEnds(player);
    }
    player.grant(start);
    // The whole sum of the first rank, as there is no rank before it. Later ranks grant only what
    // they add.
    player.grant(DhConfig.attr_accu(kFirstRank));
    player.gender = player.isNewcomer ? 0 : 1;
    // Set directly and not by putOn, which would push a message for each kind. enter sends the
    // looks with their states anyway.
    for (const int look : kPlainLooks) player.worn[kindOf(look)] = look;
    player.worn[E_ROLE_SHAPE_TYPE::FIGURE] = kMaleFigure;
    // The first rank has its reward too, and riseInRank enters only the ranks reached later.
    player.of<Belongings>().worship.insert(kFirstRank);
  }

  void enter(Player& player) override {
    // Each list holds the looks of one kind with deadline and state. From here on the client
    // follows changes through update_exterior.
    player.push(Cmd::player_info,
                Value::record({{"player_info",
                                Value::record({{"uid", player.id},
                                               {"player_name", player.name},
                                               {"sex", player.gender},
                                               {"league", player.league},
                                               {"avatar", listLooks(player, E_ROLE_SHAPE_TYPE::AVATAR)},
                                               {"pendant", listLooks(player, E_ROLE_SHAPE_TYPE::PENDANT)},
                                               {"title", listLooks(player, E_ROLE_SHAPE_TYPE::TITLE)},
                                               {"bust", listLooks(player, E_ROLE_SHAPE_TYPE::FIGURE)},
                                               {"fish_skin", listLooks(player, E_ROLE_SHAPE_TYPE::POMELI)},
                                               {"attr", player.listAmounts()}})}}));
  }

  /// Looks that a thing brings.
  void takeRecords(Player& player, std::vector<Triple>& gains, int) override {
    constexpr int kLook = 3;
    // The amount of such a gain is the id of the look, not a number of pieces. Returning true
    // removes the gain from the list once the look is given, so what remains is for others to
    // handle.
    std::erase_if(gains, [&](const Triple& gain) {
      if (gain.type != E_ROLE_ATTR_TYPE::OTHER_2 || gain.id != kLook) return false;
      giveLook(player, static_cast<int>(gain.amount));
      return true;
    });
  }

 private:
  /// Some looks are only for a time.
  void planEnds(Player& player) {
    for (const auto& [look, deadline] : player.of<Belongings>().exteriors) {
      if (deadline == 0) continue;
      // Look and deadline are captured by value, since the entry in the map may have changed or
      // gone by the time this runs. The player is captured by reference.
      const auto end = [&player, look, deadline] {
        const auto& held = player.of<Belongings>().exteriors;
        const auto found = held.find(look);
        // giveLook may have made the look permanent meanwhile, setting its deadline to 0, and then
        // this plan must do nothing. Comparing for equality is exact here, as the deadline was
        // copied from the same entry.
        if (found != held.end() && found->second == deadline) takeLook(player, look);
      };
      server_.world.agenda.at(deadline, {&player, end});
    }
  }

  // --- names and looks ---

  Value showCard(Player&, const Value& request) {
    const Player* other = server_.findPlayer(request["uid"].toNumber().toInt());
    if (!other) return code(kNobody);
    return Value::record(
        {{"code", 0},
         {"mirror_player", other->describe().set("league_name", server_.leagues.nameOf(other->league))}});
  }

  /// Why he can't be called so, as a result code; 0 when he can.
  int findFault(const Player& player, const std::string& name) const {
    constexpr int kWorldsOwn = 2;  // under which it writes and speaks
    // The form of the name is checked before the search through all players. The player himself is
    // left out of that search, so his present name doesn't count as taken.
    if (!isName(name)) return kBadName;
    const bool isTaken = std::ranges::any_of(server_.players(), [&](const auto& entry) {
      return entry.second.get() != &player && entry.second->name == name;
    });
    return isTaken || SystemParamConfig.value(kWorldsOwn) == name ? kNameTaken : 0;
  }

  Value create(Player& player, const Value& request) {
    // Only a player whose gender is still 0 can create a role. Once it is set, names change
    // through rename and its card.
    if (player.gender != 0) return code(kFailed);
    if (const int fault = findFault(player, request["name"].toText())) return code(fault);
    // Set before plainLookOf, which reads it: with 2 he is put into figure 6002 instead of the
    // 6001 that begin gave him.
    player.gender = request["sex"].toInt<int>();
    player.name = request["name"].toText();
    putOn(player, E_ROLE_SHAPE_TYPE::FIGURE, plainLookOf(player, E_ROLE_SHAPE_TYPE::FIGURE));
    return code(0);
  }

  Value rename(Player& player, const Value& request) {
    constexpr int kRenameCard = 10001;
    // Checked before anything is spent, so a refused name costs no card. The name changes only if
    // spend returns 0, and any other result goes back to the client as it is.
    if (const int fault = findFault(player, request["name"].toText())) return code(fault);
    const int result = player.spend({{E_ROLE_ATTR_TYPE::TOOL, kRenameCard}}, E_SOURCE::USE_IETM);
    if (result == 0) player.name = request["name"].toText();
    return code(result);
  }

  Value wear(Player& player, const Value& request) {
    const int kind = request["type"].toInt<int>();
    const int id = request["id"].toInt<int>();
    const bool putsOn = request["flag"].toInt() == 1;
    const bool isHis = player.of<Belongings>().exteriors.contains(id);
    // The kind has to match as well, or a look would land in the slot of another kind. Both tests
    // apply only to putting on; the id is ignored when taking off.
    if (putsOn && (kindOf(id) != kind || !isHis)) return code(kFailed);
    putOn(player, kind, putsOn ? id : 0);
    return code(0);
  }

  // Gives the first look in config order that fits the attendant and type and that he doesn't own
  // yet. If two fit, the first call gives one and the second call the other; a third fails. A look
  // held for a time counts as owned and is passed over.
  Value activate(Player& player, const Value& request) {
    for (const std::int64_t id : RoleResConfig.getIds()) {
      const auto& row = *RoleResConfig.find(id);
      const bool isMeant = row.is_need_activate == 1 && row.attendant_tid == request["attendant"].toInt() &&
                           row.sub_type == request["type"].toInt();
      if (!isMeant || hasLook(player, static_cast<int>(id))) continue;
      giveLook(player, static_cast<int>(id));
      return code(0);
    }
    return code(kFailed);
  }

  // --- rank and prayers ---

  Value pray(Player& player, const Value& request) {
    const auto* prayer = PrayConfig.find(request["id"].toInt());
    // One prayer a day, whichever of them it is.
    if (!prayer || hasPrayed(player)) return code(kFailed);
    constexpr int kVipOfLast = 4;
    const bool isLast = prayer->id == PrayConfig.getIds().back();
    // The last prayer in config order is kept for VIP 4 and above.
    if (isLast && player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) < kVipOfLast) return code(kFailed);
    if (const int result = player.spend(prayer->assets, E_SOURCE::PRAY)) return code(result);
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP, static_cast<double>(prayer->dh)}},
                 E_SOURCE::PRAY);
    // Marked only after spend has succeeded, so a prayer that he can't afford leaves the day's
    // prayer open.
    hasPrayed(player) = true;
    return code(0);
  }

  // Returns a reference, so that pray can both test the mark of today and set it.
  bool& hasPrayed(Player& player) { return player.of<Belongings>().hasPrayed.on(server_.today()); }

  Value riseInRank(Player& player, const Value&) {
    // Copied before the grants below change it, because gainsOfRank still needs the old rank.
    const auto rank = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID);
    const auto* next = DhConfig.find(DhConfig.next_id(rank));
    if (!next) return code(kFailed);
    for (const Triple& condition : next->up_cdn) {
      const bool isCultivation =
          condition.type == E_ROLE_ATTR_TYPE::PLAYER && condition.id == E_BASE_ATTR::DH_EXP;
      // Cultivation is measured, not spent: after the rise he holds as much of it as before.
      if (isCultivation && static_cast<double>(player.has(condition.type, condition.id)) < condition.amount) {
        return code(kNotEnoughCultivation);
      }
    }
    // Granting adds to what he holds, so only the distance is given. From 1100 to a next id of
    // 1101 that is 1.
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, static_cast<double>(next->id - rank)}});
    player.grant(gainsOfRank(static_cast<int>(rank), *next));
    updateCompanions(player);
    player.grant(next->up_award);  // the client's screen for the new rank tells them
    // The reward isn't paid here. It waits in worship until takeWorship, and the push shows the
    // client that it is there.
    player.of<Belongings>().worship.insert(static_cast<int>(next->id));
    player.push(Cmd::dh_worship, listWorship(player, {}));
    return code(0);
  }

  /// What a rank adds to the attributes that those before it have given.
  static std::vector<Triple> gainsOfRank(int before, const DhConfigRow& rank) {
    // attr_accu holds running totals, while granting adds. With 100 at the old rank and 130 at the
    // new one, 30 is left to give. An attribute that the old rank lacks keeps its full amount.
    std::vector<Triple> gains = rank.attr_accu;
    for (Triple& gain : gains) {
      for (const Triple& old : DhConfig.attr_accu(before)) {
        if (old.type == gain.type && old.id == gain.id) gain.amount -= old.amount;
      }
    }
    return gains;
  }

  Value takeWorship(Player& player, const Value& request) {
    const int rank = request["id"].toInt<int>();
    // Erasing is test and mark in one, done before the grant, so a repeated request finds nothing.
    // A rank never reached gets the same code as one already claimed.
    if (player.of<Belongings>().worship.erase(rank) == 0) return code(kAlreadyTaken);
    player.grant(DhConfig.worship(rank), E_SOURCE::PRAY);
    player.push(Cmd::dh_worship, listWorship(player, {}));
    return code(0);
  }

  Value listWorship(Player& player, const Value&) {
    const std::set<int>& ranks = player.of<Belongings>().worship;
    return Value::record({{"value", Value::List(ranks.begin(), ranks.end())}});
  }

  Value tellMarks(Player& player, const Value&) {
    constexpr int kPrayMark = 2;
    // 1 means that today's prayer is still open, 0 that it is done.
    const Value mark = Value::record({{"type", kPrayMark}, {"value", hasPrayed(player) ? 0 : 1}});
    return Value::record({{"info", Value::list({mark})}});
  }

  Value refreshRecovery(Player&, const Value&) { return code(0); }

  Value tellServer(Player&, const Value&) { return Value::record({{"open_time", server_.openTime()}}); }
};

const FeatureEntry<Role> roleEntry;

}  // namespace

// True for timed looks too, until takeLook removes them.
bool hasLook(Player& player, int look) { return player.of<Belongings>().exteriors.contains(look); }

// Gives a look for good, without putting it on. A new one is told as Added. One held for a time
// loses its deadline and is told as Changed, and its planned end then finds a different deadline
// and leaves it alone. One already permanent changes nothing and sends nothing.
void giveLook(Player& player, int look) {
  const auto [held, isNew] = player.of<Belongings>().exteriors.try_emplace(look);
  if (!isNew && held->second == 0) return;
  held->second = 0;
  tellLooks(player, kindOf(look), isNew ? LookNews::Added : LookNews::Changed,
            {describeLook(player, look, 0)});
}

// The look is erased first, so that the list which putOn may send no longer has it. If it was
// worn, the plain look of its kind takes its place and worn never keeps a look that he has lost.
// For a look not owned, nothing happens.
void takeLook(Player& player, int look) {
  if (player.of<Belongings>().exteriors.erase(look) == 0) return;
  const int kind = kindOf(look);
  tellLooks(player, kind, LookNews::Gone, {Value::record({{"id", look}})});
  if (player.worn[kind] == look) putOn(player, kind, plainLookOf(player, kind));
}

}  // namespace server
