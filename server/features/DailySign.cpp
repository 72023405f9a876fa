/*
 * Counts the days on which a player signs in during a month and grants the award that belongs to
 * that count. A day allows one sign-in, and a second one for the same award after a top-up.
 * Entering, signing in and topping up each send the player his state. At midnight endDay first
 * settles what is left of the day before, and only then does tell move the record on to the new
 * day and, if need be, the new month.
 */
#include "lib/protocol/Commands.h"
#include "rules/MonthlySign.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

struct Signs {
  std::int64_t month = 0;
  int days = 0;  // on which he has signed in this month
  struct Today {
    // 0, 1 or 2 sign-ins on this day; the second needs hasToppedUp.
    int taken = 0;
    bool hasToppedUp = false;
  };
  Daily<Today> today;
};
KEPT(Signs::Today, taken, hasToppedUp)
KEPT(Signs, month, days, today)

/// The monthly sign-in: each day once, and once more after a top-up.
class DailySign : public Feature {
 public:
  explicit DailySign(GameServer& server) : Feature(server) {
    commands<DailySign>({{Cmd::daily_sign, &DailySign::tell}, {Cmd::daily_sign_award, &DailySign::sign}});
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players()) {
        // Must come before tell, whose signsOf sets days to 0 in a new month while endDay still
        // needs the old count.
        endDay(*player);
        player->push(Cmd::daily_sign, tell(*player, {}));
      }
    };
    eachMidnight(server, {this, tellEverybody});
  }

  void enter(Player& player) override { player.push(Cmd::daily_sign, tell(player, {})); }
  void onDone(Player& player, int command, const Value&, const Value&) override {
    if (command != Cmd::top_up) return;
    player.of<Signs>().today.on(server_.today()).hasToppedUp = true;
    player.push(Cmd::daily_sign, tell(player, {}));
  }

 private:
  Signs& signsOf(Player& player) const {
    Signs& signs = player.of<Signs>();
    const std::int64_t month = monthly_sign::monthOf(server_.now());
    // The month is stored and compared in one step. When it differs from the last one seen, the
    // count of days starts from 0.
    if (std::exchange(signs.month, month) != month) signs.days = 0;
    return signs;
  }
  /// Whoever has topped up and not signed in for it gets that reward all the same.
  void endDay(Player& player) const {
    // Taken directly and not through signsOf, which on the first of a month would already have
    // cleared the count.
    Signs& signs = player.of<Signs>();
    const std::int64_t yesterday = server_.today() - 1;
    const Signs::Today* const past = signs.today.findPast(yesterday);
    if (!past || !past->hasToppedUp || past->taken > 1) return;
    // The awards are those of yesterday's month, which on the first is not the current one.
    const auto awards = monthly_sign::awardsOf(server_.openTime(), startOf(yesterday));
    // Without a sign-in yesterday's day is not in the count yet: with 5 days signed it is the
    // sixth, and after one sign-in it is days itself.
    const auto day = static_cast<std::size_t>(past->taken == 0 ? signs.days + 1 : signs.days);
    if (day <= awards.size()) sendLeft(player, "昨日的签到", awards[day - 1], server_.now());
  }

  Value tell(Player& player, const Value&) {
    Signs& signs = signsOf(player);
    // Copies are enough for telling; sign binds references, because it changes the record.
    const auto [taken, hasToppedUp] = signs.today.on(server_.today());
    return Value::record({{"got_award", taken},
                          {"sign_day", taken == 0 ? signs.days + 1 : signs.days},
                          {"recharged", hasToppedUp ? 1 : 0}});
  }

  Value sign(Player& player, const Value&) {
    Signs& signs = signsOf(player);
    auto& [taken, hasToppedUp] = signs.today.on(server_.today());
    if (taken > 1 || (taken == 1 && !hasToppedUp)) return code(kFailed);
    const auto awards = monthly_sign::awardsOf(server_.openTime(), server_.now());
    // Only the first sign-in of a day moves the count, so the second gets the award of the same
    // day: from 5 days, both give the sixth.
    if (taken == 0) ++signs.days;
    ++taken;
    const auto day = static_cast<std::size_t>(signs.days);
    // Past the end of the list a sign-in still counts but brings nothing.
    if (day <= awards.size()) player.grant(awards[day - 1], E_SOURCE::ACTIVITY_AWARD);
    player.push(Cmd::daily_sign, tell(player, {}));
    return code(0);
  }
};

const FeatureEntry<DailySign> dailySignEntry;

}  // namespace
}  // namespace server
