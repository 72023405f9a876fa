/*
 * Lets companions gain experience over time in places that the player unlocks, and at once through
 * cards. Each place remembers who is in it, since when, and up to when he has been paid. Paying
 * moves that last mark forward, so the timer and a change of companion can both settle the same
 * place without counting a minute twice. The timer starts when the player enters and renews itself
 * for as long as the same session lasts.
 */
#include <algorithm>

#include "config/ConvergerConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kCard = 10250;

constexpr double kTrainingStep = 60;

/// Companions train in the players' cities. They get their experience every minute while the player is there
/// to see it, and the rest as they leave.
class Training : public Feature {
 public:
  explicit Training(GameServer& server) : Feature(server) {
    commands<Training>({{Cmd::unlock_converger, &Training::unlock},
                        {Cmd::train_companion, &Training::train},
                        {Cmd::use_exp_cards, &Training::useCards}});
  }

  void begin(Player& player) override {
    if (!player.isNewcomer) player.grant({{E_ROLE_ATTR_TYPE::TOOL, kCard, 30}});
  }

  void enter(Player& player) override { followProgress(player); }

 private:
  /// For as long as this session lasts.
  void followProgress(Player& player) {
    // The session is copied into the callback and compared when it fires. After a new login the
    // old chain sees another session and stops, while `enter` has begun a new one; otherwise the
    // chains would pile up.
    const auto settle = [this, &player, session = player.session] {
      if (!session || player.session.get() != session.get()) return;
      for (auto& [id, place] : player.of<HomeCity>().training) pay(player, place);
      // Each run arranges just the next one, so the chain ends as soon as the check above fails.
      followProgress(player);
    };
    server_.at(server_.now() + kTrainingStep, {&player, settle});
  }

  void pay(Player& player, TrainingPlace& place) {
    constexpr double kLongest = 12 * 3600;
    AttendantData* trainee = findCompanion(player, place.companion);
    // Experience stops 12 hours after the companion came. If he came at 0 and was paid until
    // 39600, then at 50000 `until` is 43200 and he gets the last 60 minutes; later calls return
    // early.
    const double until = std::min(server_.now(), place.since + kLongest);
    if (!trainee || until <= place.paidUntil) return;
    const std::int64_t learnt = experienceOf(player, (until - place.paidUntil) / kTrainingStep);
    place.paidUntil = until;
    giveExperience(player, *trainee, learnt);
  }

  static std::int64_t experienceOf(Player& player, double minutes) {
    const std::int64_t perMinute =
        buildingLimitOf(player, E_BUILDING_TYPE::JULINGTAI, E_BUILDING_LIMIT_TYPE::ADD_EXP_MIN);
    // Fractions are dropped: half a minute at 7 a minute gives 3. The rate is that of the building
    // at the time of paying, also for minutes that passed before an upgrade.
    return static_cast<std::int64_t>(minutes * static_cast<double>(perMinute));
  }

  static void tell(Player& player) {
    player.push(Cmd::convergers, Value::record({{"conveger", listTraining(player.of<HomeCity>())}}));
  }

  Value unlock(Player& player, const Value& request) {
    const int id = request["id"].toInt<int>();
    const auto* row = ConvergerConfig.find(id);
    auto& places = player.of<HomeCity>().training;
    if (!row || places.contains(id)) return code(kFailed);
    if (buildingLevelOf(player, E_BUILDING_TYPE::JULINGTAI) < row->converger_lv) return code(kFailed);
    if (player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) < row->vip_lv) return code(kFailed);
    const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, static_cast<double>(row->cost)};
    // The gold comes last among the conditions, so a refusal for level, VIP or a place already
    // owned costs nothing.
    if (const int missing = player.spend({price})) return code(missing);
    places[id] = {};
    tell(player);
    return code(0);
  }

  /// Whoever was there goes. Nobody, 0, may come in his place.
  Value train(Player& player, const Value& request) {
    const int tid = request["att_tid"].toInt<int>();
    auto& places = player.of<HomeCity>().training;
    const auto place = places.find(request["id"].toInt<int>());
    if (place == places.end() || (tid != 0 && !findCompanion(player, tid))) return code(kFailed);
    // A companion can train in one place at a time. His own place is left out of the search, so
    // sending him there again is allowed and starts his 12 hours anew.
    const bool isElsewhere = std::ranges::any_of(places, [&](const auto& each) {
      return tid != 0 && each.second.companion == tid && each.first != place->first;
    });
    if (isElsewhere) return code(kFailed);
    // This has to come before the place is overwritten, which would lose the start and the paid
    // mark of the one who leaves.
    pay(player, place->second);
    const double now = tid == 0 ? 0 : server_.now();
    // Both times start at the present, so the newcomer isn't paid for anything before his arrival.
    place->second = {tid, now, now};
    tell(player);
    return code(0);
  }

  Value useCards(Player& player, const Value& request) {
    constexpr double kMinutesOfCard = 120;
    const std::int64_t count = request["num"].toInt();
    AttendantData* companion = findCompanion(player, request["att_tid"].toInt<int>());
    if (!companion || count <= 0) return code(kFailed);
    const Triple cards = tools(kCard, count);
    if (const int missing = player.spend({cards}, E_SOURCE::USE_IETM)) return code(missing);
    // A card is worth 120 minutes at the present rate: 3 cards at 50 a minute give 360 * 50 =
    // 18000.
    giveExperience(player, *companion, experienceOf(player, kMinutesOfCard * static_cast<double>(count)));
    return code(0);
  }
};

const FeatureEntry<Training> trainingEntry;

}  // namespace
}  // namespace server
