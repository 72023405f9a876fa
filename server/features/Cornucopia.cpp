/*
 * Sells a limited number of casts in each activity: a cast costs gold or diamonds and pays back
 * gold worked out from its price and a drawn factor. The casts made are counted with each player,
 * by activity, while the log of winners belongs to the whole server. A cast is checked, paid for,
 * drawn, counted and rewarded in that order. Then the player gets the whole state again, and the
 * other players only the new log entry.
 */
#include "rules/Cornucopia.h"

#include <map>

#include "config/CornucopiaConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Chance.h"
#include "server/Feature.h"
#include "server/OpenActivities.h"
#include "server/WinnersLog.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

struct Casts {
  std::map<std::int64_t, std::int64_t> done;  // by activities
};
KEPT(Casts, done)

struct CornucopiaLog {
  WinnersLog winners;
};
KEPT(CornucopiaLog, winners)

/// What players throw in comes back multiplied.
class Cornucopia : public Feature {
 public:
  explicit Cornucopia(GameServer& server) : Feature(server) {
    commands<Cornucopia>({{Cmd::cornucopia, &Cornucopia::list}, {Cmd::cornucopia_cast, &Cornucopia::cast}});
  }

 private:
  WinnersLog& log() const { return server_.of<CornucopiaLog>().winners; }

  Value list(Player& player, const Value& request) {
    const std::int64_t activity = activityOf(request["id"].toInt());
    if (!CornucopiaConfig.find(activity)) return code(kFailed);
    return Value::record({{"left", cornucopia::countCasts(activity) - player.of<Casts>().done[activity]},
                          {"roll_log", log().list()}});
  }

  Value cast(Player& player, const Value& request) {
    const std::int64_t activity = activityOf(request["id"].toInt());
    if (!CornucopiaConfig.find(activity)) return code(kFailed);
    // A reference into the stored map, so raising it below is what uses up a cast. An activity
    // without an entry starts at 0.
    std::int64_t& done = player.of<Casts>().done[activity];
    const auto next = cornucopia::nextCast(activity, cornucopia::countCasts(activity) - done);
    if (!next || !isActivityOn(server_, activity)) return code(kFailed);
    if (player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) < next->vip) return code(kFailed);
    const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND,
                       static_cast<double>(next->cost)};
    if (const int result = player.spend({price})) return code(result);

    // There is one table of chances for each cast and done counts from 0, so the third cast, with
    // done at 2, reads the table at index 2. This has to come before done is raised.
    const Value::List& chances = CornucopiaConfig.drop_list(activity)[done].items();
    const Value drawn = drawFrom(chances, [](const Value& each) { return each[1].toInt(); });
    // The drawn row names its factor by a place that counts from 1: a 3 picks the one at index 2.
    const std::int64_t factor =
        CornucopiaConfig.multi_list(activity).at(static_cast<std::size_t>(drawn[0].toInt()) - 1);
    const std::int64_t gain = cornucopia::gainOf(next->cost, factor);
    ++done;
    player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, static_cast<double>(gain)}},
                 E_SOURCE::ACT_JU);
    const Value news = Value::record(
        {{"roll_log", log().add(player, E_CONTENT_TYPE::ASSETS, {int{E_CURRENCY_ATTR::GOLD}, gain})}});
    // Only after the count and the log have changed, since list reads both.
    player.push(Cmd::cornucopia, list(player, request));
    for (const auto& [account, other] : server_.players()) {
      if (other.get() != &player) other->push(Cmd::cornucopia_log, news);
    }
    return Value::record({{"code", 0}, {"got_multi", factor}, {"roll_num", next->cost}});
  }
};

const FeatureEntry<Cornucopia> cornucopiaEntry;

}  // namespace
}  // namespace server
