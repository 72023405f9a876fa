/*
 * Counts points for activity rewards by round and turns them into awards in two ways. takeAward
 * pays on request while the round runs, and sendLeftOf sends by letter what was earned but not
 * fetched once the round is no longer today's. Both enter the award in the same taken set, which
 * is what keeps it from being paid twice. Midnight pays yesterday's board first, then goes through
 * all players, and entering the game checks the leftovers once more.
 */
#include <algorithm>
#include <map>
#include <set>
#include <string>

#include "config/ActivityContentConfig.h"
#include "config/ActivitySevenAwardConfig.h"
#include "config/ActivitySevenConfig.h"
#include "config/RankConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Boards.h"
#include "server/Feature.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/RankPay.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

// A round is named by its act_flag, which several days can share, so points gathered on one day
// still count on the next day of that round.
struct SevenDayBook {
  std::map<std::int64_t, int> points;  // by round
  std::set<std::int64_t> taken;        // awards
};
KEPT(SevenDayBook, points, taken)

/// The world's first days. Each reward of their activities is worth a point, points bring awards, and at the
/// end of a day those who lead its board get a letter.
class SevenDays : public Feature {
 public:
  explicit SevenDays(GameServer& server) : Feature(server) {
    commands<SevenDays>(
        {{Cmd::seven_days, &SevenDays::tell}, {Cmd::seven_days_award, &SevenDays::takeAward}});
    eachMidnight(server, {this, [this] { beginDay(); }});
  }

  void enter(Player& player) override { sendLeftOf(player); }
  void onDone(Player& player, int command, const Value& request, const Value&) override {
    if (command != Cmd::act_award) return;
    const std::int64_t activity = ActivityContentConfig.activity_id(request["id"].toInt());
    for (const ActivitySevenConfigRow& day : ActivitySevenConfig.getRows()) {
      // A day has up to two activities. The point goes to the round of the day that lists the
      // activity, whichever day it is now.
      if (day.activity_id_1 != activity && day.activity_id_2 != activity) continue;
      ++player.of<SevenDayBook>().points[day.act_flag];
      player.push(Cmd::seven_days, tell(player, {}));
    }
  }

 private:
  /// Null once the event is over.
  const ActivitySevenConfigRow* findToday() const { return ActivitySevenConfig.find(server_.openDay()); }

  /// What his points have earned in a round that is over.
  void sendLeftOf(Player& player) const {
    const auto* today = findToday();
    auto& book = player.of<SevenDayBook>();
    std::vector<Triple> rewards;
    for (const ActivitySevenAwardConfigRow& award : ActivitySevenAwardConfig.getRows()) {
      // Without a row for today the event has ended, and every round is over.
      const bool isOver = !today || today->act_flag != award.act_flag;
      // The order matters: insert comes last, so an award is marked as taken only when its round
      // is over and the points suffice. If it was already in the set, insert reports so and the
      // award is skipped.
      if (!isOver || book.points[award.act_flag] < award.score || !book.taken.insert(award.id).second)
        continue;
      addTriples(rewards, award.award);
    }
    sendLeft(player, "七日目标", rewards, server_.now());
  }

  // Once the event is over the points read 0, but the list of awards taken still covers all
  // rounds.
  Value tell(Player& player, const Value&) {
    auto& book = player.of<SevenDayBook>();
    const auto* today = findToday();
    return Value::record({{"open_date", server_.openDay()},
                          {"point", today ? book.points[today->act_flag] : 0},
                          {"got_list", Value::List(book.taken.begin(), book.taken.end())}});
  }

  Value takeAward(Player& player, const Value& request) {
    const auto* award = ActivitySevenAwardConfig.find(request["id"].toInt());
    const auto* today = findToday();
    auto& book = player.of<SevenDayBook>();
    // Awards of other rounds can't be fetched here; sendLeftOf deals with them.
    if (!award || !today || award->act_flag != today->act_flag) return code(kFailed);
    if (book.points[award->act_flag] < award->score || !book.taken.insert(award->id).second) {
      return code(kFailed);
    }
    player.grant(award->award, E_SOURCE::ACTIVITY_SEVEN);
    return code(0);
  }

  void beginDay() {
    // By now the new day has begun, so the day to be rewarded is the one before it.
    if (const auto* yesterday = ActivitySevenConfig.find(server_.openDay() - 1)) reward(*yesterday);
    for (const auto& [account, player] : server_.players()) {
      sendLeftOf(*player);
      // Letters go to everybody, while messages only make sense for those who are connected.
      if (!player->session) continue;
      player->push(Cmd::seven_days, tell(*player, {}));
      if (!findToday()) player->push(Cmd::seven_days_over, Value::record({}));
    }
  }

  void reward(const ActivitySevenConfigRow& day) {
    const auto* board = RankConfig.find(day.rank_id);
    if (!board) return;
    const std::vector<Standing> standings = standingsOf(server_, static_cast<int>(day.rank_id));
    for (const RankBand& band : ActivitySevenConfig.getBands(day.id)) {
      // Places count from 1 and the vector from 0. The band is cut to the board's length: for
      // places 4 to 10 with 6 standings, 4, 5 and 6 are paid.
      for (std::int64_t place = band.first; place <= std::min(band.last, std::ssize(standings)); ++place) {
        Player* const winner = standings[static_cast<std::size_t>(place - 1)].player;
        // A standing without a player still takes up its place, so those below don't move up.
        if (!winner) continue;
        pay(server_, *winner, place,
            {.title = day.name + "·" + board->name,
             .sender = "执事堂",
             .content = "昨日" + board->name + "已经誊清，你列第[1]名。薄礼随信，切莫推辞。",
             .gifts = band.rewards});
      }
    }
  }
};

const FeatureEntry<SevenDays> sevenDaysEntry;

}  // namespace
}  // namespace server
