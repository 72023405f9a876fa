/*
 * Runs a daily boss fight that all players share. Agenda entries call passTime at the edges of his
 * hours; when the phase differs from the stored one, it tells everybody and either wakes the boss
 * or ends the event. While he is awake, a beat each second revives the fallen and lets a neighbour
 * act. Fights of players and neighbours both go through hurt, which lowers the common hp and calls
 * end at zero. The damage stays in each BossGuest after the end, because payRanks needs it at the
 * following midnight.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "config/BossLeagueRankConfig.h"
#include "config/BossMonsterConfig.h"
#include "config/BossRankConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TimeActivityConfig.h"
#include "config/TimeBarrageConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/Revival.h"
#include "server/Attainments.h"
#include "server/Battles.h"
#include "server/Boards.h"
#include "server/Chance.h"
#include "server/EventRecords.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/RankPay.h"
#include "server/Records.h"
#include "server/World.h"
#include "server/fight/Lineup.h"
#include "types/AttrType.h"
#include "types/BossType.h"
#include "types/ContentType.h"
#include "types/TimeActivityType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kBoss = 1000;  // a key of `TimeActivityConfig`
constexpr int kSystem = 84;  // and one of `GameSystemConfig`

/// Somebody in the boss's scene.
struct BossGuest {
  int x = 0;  // (0, 0) for who isn't there
  int y = 0;
  int state = E_BOSS_ROLE_STATE::IDLE;
  double revivesAt = 0;
  // While this is set, revivesAt is only a late limit; lieDown replaces it.
  bool isWatching = false;  // his last fight
  int inspirations = 0;
  std::int64_t damage = 0;  // since the boss has woken up
  int fights = 0;           // in which he did it
  std::int64_t most = 0;    // in one fight

  bool isThere() const { return x != 0 || y != 0; }
};
KEPT(BossGuest, x, y, state, revivesAt, isWatching, inspirations, damage, fights, most)

/// The boss himself, whom all players share.
struct Boss {
  int state = E_TIME_ACT_STATE::CLOSE;
  // On the clock of server_.now(); 0 when no test is running.
  double testedUntil = 0;
  std::int64_t beatenOn = 0;  // days
  // The day of the last end, whether he was beaten or not. payRanks sets it back to 0.
  std::int64_t endedOn = 0;
  int id = 1;  // a stronger one after each that has been beaten
  // Above 0 also means that the awards are still to come: passTime calls end only then.
  std::int64_t hp = 0;
  std::int64_t total = 0;
};
KEPT(Boss, state, testedUntil, beatenOn, endedOn, id, hp, total)

/// The world boss: he wakes up at noon, and everybody fights him together.
class WorldBoss : public Feature {
 public:
  explicit WorldBoss(GameServer& server) : Feature(server) {
    commands<WorldBoss>({
        {Cmd::activity, &WorldBoss::tellHours},
        {Cmd::boss_comment, &WorldBoss::comment},
        {Cmd::boss_battle, &WorldBoss::fight},
        {Cmd::boss_members, &WorldBoss::listMembers},
        {Cmd::boss_hp, &WorldBoss::tellHp},
        {Cmd::boss_move, &WorldBoss::move},
        {Cmd::boss_revive, &WorldBoss::revive},
        {Cmd::boss_inspire, &WorldBoss::inspire},
        {Cmd::boss_info, &WorldBoss::describeBoss},
    });
  }

  void onStart() override {
    const auto beginDay = [this] {
      // The old day is paid before the new one is planned. The agenda entries of planDay are for
      // one day, so each midnight has to make them again.
      payRanks();
      planDay();
    };
    eachMidnight(server_, {this, beginDay});
    planDay();
    passTimeAt(boss().testedUntil);
    wait();
  }

  void enter(Player& player) override {
    // Nobody is in the scene right after entering; he has to send a move first. If his connection
    // broke during a fight, lieDown starts his short wait now.
    leave(player);
    lieDown(player);
  }
  void onLeave(Player& player) override { leave(player); }

  /// A test command may wake him for so many seconds.
  void onDone(Player& player, int command, const Value&, const Value& reply) override {
    if (command == Cmd::leave_battle) lieDown(player);
    if (command != Cmd::test_command || !reply.has("boss")) return;
    boss().testedUntil = server_.now() + reply["boss"].toReal();
    // A boss beaten today would stay closed in spite of the test, since phaseNow looks at beatenOn
    // first.
    boss().beatenOn = 0;
    // If he is awake already the phase doesn't change, so he keeps his hp and just stays longer.
    passTime();
    passTimeAt(boss().testedUntil);
  }

 private:
  Boss& boss() const { return server_.of<Boss>(); }
  struct Phase {
    int state;
    double until;
  };

  // --- the hours ---

  static constexpr double kNoon = 12 * 3600;
  static constexpr double kLength = 1800;
  static constexpr double kAnnounced = 600;

  /// His hours are the same every day, also while nobody plays.
  void planDay() {
    const double opens = startOf(server_.today()) + kNoon;
    // That is 11:50, 12:00 and 12:30.
    for (const double time : {opens - kAnnounced, opens, opens + kLength}) passTimeAt(time);
  }
  void passTimeAt(double time) {
    server_.world.agenda.at(time, {this, [this] { passTime(); }});
  }

  /// As long as he is awake, there is always something going on.
  void wait() {
    const auto stir = [this] {
      // The next beat is booked first and whatever the phase; letGuestsAct does nothing while the
      // boss sleeps.
      wait();
      letGuestsAct();
    };
    server_.world.agenda.after(1, {this, stir});
  }

  Phase phaseNow() const {
    const double now = server_.now();
    const double opens = startOf(server_.today()) + kNoon;
    // The order matters: a boss beaten today is closed for the rest of the day, a test comes next,
    // and the usual hours last. Each phase includes its first moment but not its last, so a call
    // at exactly 12:00 finds him open and one at exactly 12:30 finds him closed.
    if (boss().beatenOn == server_.today()) return {E_TIME_ACT_STATE::CLOSE, 0};
    if (now < boss().testedUntil) return {E_TIME_ACT_STATE::OPEN, boss().testedUntil};
    if (now >= opens && now < opens + kLength) return {E_TIME_ACT_STATE::OPEN, opens + kLength};
    if (now >= opens - kAnnounced && now < opens) return {E_TIME_ACT_STATE::PRE_OPEN, opens};
    return {E_TIME_ACT_STATE::CLOSE, 0};
  }
  bool isAwake() const { return phaseNow().state == E_TIME_ACT_STATE::OPEN; }

  // The time sent is the end of the present phase: the opening while he is announced, the closing
  // while he is awake.
  Value describeHours() const {
    const auto [state, until] = phaseNow();
    if (state == E_TIME_ACT_STATE::CLOSE) return Value::record({{"close", Value::list({kBoss})}});
    const char* const list = state == E_TIME_ACT_STATE::OPEN ? "open" : "pre_open";
    return Value::record({{list, Value::list({Value::record({{"id", kBoss}, {"time", until}})})}});
  }
  Value tellHours(Player&, const Value&) { return describeHours(); }

  void passTime() {
    const int state = phaseNow().state;
    // Calls that find the same phase end here, so extra agenda entries do no harm and wakeUp runs
    // once per opening.
    if (std::exchange(boss().state, state) == state) return;
    for (const auto& [account, player] : server_.players()) player->push(Cmd::activity, describeHours());
    if (state == E_TIME_ACT_STATE::OPEN) wakeUp();
    // His time ran out with hp left. After a kill hp is already 0, so end isn't run a second time.
    if (state == E_TIME_ACT_STATE::CLOSE && boss().hp > 0) end(nullptr);
  }

  void letGuestsAct() {
    if (!isAwake()) return;
    for (const auto& [account, player] : server_.players()) {
      BossGuest& guest = player->of<BossGuest>();
      // Checked once a second, so somebody may rise up to about a second late. Outside the boss's
      // hours nobody rises; who is still dead then is set right by the next wakeUp.
      if (guest.state == E_BOSS_ROLE_STATE::DEAD && server_.now() >= guest.revivesAt) rise(*player);
    }
    // Neighbours spend their strength only while at least one connected player is in the scene.
    if (isWatched()) letNeighbourAct();
  }

  // --- who is there ---

  std::vector<Player*> guests() const {
    std::vector<Player*> all;
    for (const auto& [account, player] : server_.players()) {
      if (player->of<BossGuest>().isThere()) all.push_back(player.get());
    }
    return all;
  }
  bool isWatched() const {
    return std::ranges::any_of(guests(), [](const Player* guest) { return bool{guest->session}; });
  }
  void tellGuests(int command, const Value& record) const {
    for (const Player* guest : guests()) guest->push(command, record);
  }

  static Value describe(Player& player) {
    const BossGuest& guest = player.of<BossGuest>();
    Value entry = player.describe();
    entry.set("lv", entry["dh"]);
    entry.set("leagueId", player.league);
    entry.set("pos", Value::list({guest.x, guest.y}));
    entry.set("state", guest.state);
    return entry;
  }
  /// Of one player; a list of several would be all who are there.
  void tellOf(Player& player) const {
    const Value news = Value::record({{"minfo", Value::list({describe(player)})}});
    tellGuests(Cmd::boss_members, news);
    // Who has just left is no longer among the guests, so he gets the news of himself separately.
    if (!player.of<BossGuest>().isThere()) player.push(Cmd::boss_members, news);
  }

  Value listMembers(Player&, const Value&) {
    Value::List all;
    for (Player* guest : guests()) all.push_back(describe(*guest));
    return Value::record({{"minfo", all}});
  }

  Value move(Player& player, const Value& request) {
    const Value& place = request["pos"];
    // (0, 0) is the mark for not being there, so a move to it is a departure.
    if (place[0].toInt() == 0 && place[1].toInt() == 0) {
      leave(player);
      return code(0);
    }
    BossGuest& guest = player.of<BossGuest>();
    guest.x = place[0].toInt<int>();
    guest.y = place[1].toInt<int>();
    tellOf(player);
    return code(0);
  }

  void leave(Player& player) {
    BossGuest& guest = player.of<BossGuest>();
    if (!guest.isThere()) return;
    // Cleared before telling, so the others receive (0, 0) as his place and take him for gone.
    guest.x = guest.y = 0;
    tellOf(player);
  }

  // --- the boss ---

  /// Enough for everybody, through most of his time.
  void wakeUp() {
    constexpr std::size_t kCompany = 11;
    constexpr std::int64_t kFights = 30;
    boss().total = 0;
    for (const auto& [account, player] : server_.players()) {
      BossGuest& guest = player->of<BossGuest>();
      // Only the place survives: who is already waiting in the scene stays there, while his state,
      // inspirations and damage start anew.
      guest = {.x = guest.x, .y = guest.y};
      // These copies feed the boards at the end of the file and have to be cleared along with the
      // guest's own numbers.
      player->of<EventRecords>().bossDamage = 0;
      player->of<EventRecords>().bossFights = 0;
    }
    for (std::size_t i = 0; i < std::min(kCompany, server_.neighbours.size()); ++i) {
      Player& neighbour = *server_.neighbours[i];
      // Each of up to 11 neighbours adds 30 times his own hp, so 11 with 1000 each make 330000. As
      // one of his fights takes 0.4 to 0.8 of his hp, he alone would need about 50 fights for his
      // part.
      boss().total += kFights * hpOf(powerOf(neighbour));
      stroll(neighbour);
    }
    boss().hp = boss().total;
    constexpr int kAwake = 1;
    // The line goes to those in the scene, the announcement below to the whole server.
    say(kAwake, nullptr);
    const Value way = param(E_CONTENT_TYPE::GOTO, {"前往挑战", kSystem, 0});
    server_.announce(TimeBarrageConfig.content(kAwake) + "[1]", {way});
  }

  Value describeBoss(Player& player, const Value&) {
    const BossGuest& guest = player.of<BossGuest>();
    return Value::record({{"boss_id", boss().id},
                          {"hp", boss().hp},
                          {"maxhp", boss().total},
                          {"r_time", guest.revivesAt},
                          {"i_times", guest.inspirations},
                          {"pos", Value::list({guest.x, guest.y})},
                          {"state", guest.state}});
  }
  Value tellHp(Player&, const Value&) { return Value::record({{"hp", boss().hp}}); }

  void hurt(Player& player, std::int64_t damage) {
    constexpr std::int64_t kNearly = 15;  // percent
    BossGuest& guest = player.of<BossGuest>();
    // The last blow counts only for the hp that was left. So hp never drops below 0 through a blow
    // that is too big, and nobody's share grows by it.
    damage = std::min(damage, boss().hp);
    guest.damage += damage;
    guest.most = std::max(guest.most, damage);
    ++guest.fights;
    player.of<EventRecords>().bossDamage = guest.damage;
    player.of<EventRecords>().bossFights = guest.fights;
    const auto percent = [this] { return boss().total > 0 ? boss().hp * 100 / boss().total : 0; };
    // Taken before the blow, so that the message comes once, on crossing the mark. With a total of
    // 1000, a blow of 20 at 160 hp goes from 16 to 14 percent and is announced; the next one
    // starts at 14 and is not.
    const bool wasFar = percent() > kNearly;
    boss().hp -= damage;
    tellGuests(Cmd::boss_hp, Value::record({{"hp", boss().hp}}));
    if (wasFar && percent() <= kNearly) say(2, nullptr, {param(2, {percent()})});
    // Last, because end ranks and pays by the damage noted above.
    if (boss().hp <= 0) end(&player);
  }

  static constexpr double kUntilRevival = 30;
  void fall(Player& player) {
    constexpr double kLongestFight = 600;
    BossGuest& guest = player.of<BossGuest>();
    guest.state = E_BOSS_ROLE_STATE::DEAD;
    guest.isWatching = bool{player.session};
    // A connected player first watches his fight, so he gets 600 seconds as a limit in case he
    // never reports leaving it. If he leaves after 40 seconds, lieDown makes it 30 more, 70 in
    // all. Who has no session waits 30 from the start.
    guest.revivesAt = server_.now() + (guest.isWatching ? kLongestFight : kUntilRevival);
    tellOf(player);
    player.push(Cmd::boss_info, describeBoss(player, {}));
  }
  /// His time counts from when he has seen how he was beaten.
  void lieDown(Player& player) {
    BossGuest& guest = player.of<BossGuest>();
    // Clearing the mark here makes a second call harmless: entering or leaving another battle
    // later doesn't begin the 30 seconds again.
    if (!std::exchange(guest.isWatching, false) || guest.state != E_BOSS_ROLE_STATE::DEAD) return;
    guest.revivesAt = server_.now() + kUntilRevival;
    player.push(Cmd::boss_info, describeBoss(player, {}));
  }
  void rise(Player& player) {
    player.of<BossGuest>().state = E_BOSS_ROLE_STATE::IDLE;
    if (player.of<BossGuest>().isThere()) tellOf(player);
    player.push(Cmd::boss_info, describeBoss(player, {}));
  }

  /// He is stronger than anybody alone. What a player does to him stays.
  Value fight(Player& player, const Value&) {
    constexpr double kStrength = 2.5;
    BossGuest& guest = player.of<BossGuest>();
    if (!isAwake() || !guest.isThere() || guest.state != E_BOSS_ROLE_STATE::IDLE) return code(kFailed);
    Lineup own = lineupOf(player, E_DEPLOY_TYPE::BOSS);
    const double bonus = 1 + SystemParamConfig.value(34).toReal() * guest.inspirations;
    own.power = std::llround(static_cast<double>(own.power) * bonus);
    // Built from the power after the bonus, so the foe is 2.5 times as strong however inspired the
    // player is. Power 1000 with a bonus of 1.2 gives 1200 against 3000.
    const auto strength = std::llround(static_cast<double>(own.power) * kStrength);
    Lineup foe = monstersOf(static_cast<int>(BossMonsterConfig.monster(boss().id)), strength);
    // The fight starts from the common hp, not from a full bar; what is missing afterwards is this
    // player's damage.
    foe.hp = {boss().hp, boss().total};
    // Without a stage: whoever has seen it once may skip it.
    const auto outcome = server_.battles.start(player, {.challenger = own, .defender = foe});
    if (outcome.code != 0) return code(outcome.code);
    const std::int64_t damage = boss().hp - outcome.defenderHpLeft;
    // A defeat still counts: he falls, and then his damage is taken from the boss all the same.
    if (!outcome.isVictory) fall(player);
    hurt(player, damage);
    return code(0);
  }

  Value revive(Player& player, const Value& request) {
    constexpr int kByItself = 2;
    const BossGuest& guest = player.of<BossGuest>();
    if (!isAwake() || guest.state != E_BOSS_ROLE_STATE::DEAD) return code(kFailed);
    const int vip = static_cast<int>(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP));
    const Triple right = triplesOf(SystemParamConfig.value(30)).front();
    // This kind needs a VIP level of at least the amount in row 30; in return its price is capped
    // by row 29.
    if (request["kind"] == kByItself && vip < right.amount) return code(kFailed);
    // The price follows from the seconds he would still have to wait.
    Triple price = priceOfRevival(guest.revivesAt - server_.now());
    if (request["kind"] == kByItself)
      price.amount = std::min(price.amount, SystemParamConfig.value(29).toReal());
    if (const int result = player.spend({price})) return code(result);
    rise(player);
    return code(0);
  }

  Value inspire(Player& player, const Value&) {
    BossGuest& guest = player.of<BossGuest>();
    if (guest.inspirations >= SystemParamConfig.value(32).toInt()) return code(kFailed);
    // Paid before it is counted, so a failed payment leaves the number as it was. The count raises
    // the power in fight and lasts until the next wakeUp.
    if (const int result = player.spend(triplesOf(SystemParamConfig.value(33)))) return code(result);
    ++guest.inspirations;
    return code(0);
  }

  // --- words ---

  /// One of `TimeBarrageConfig`, or a player's own words.
  void say(int id, const Player* speaker, const Value::List& params = {},
           const std::string& words = {}) const {
    Value line = speaker ? speaker->describe() : Value::record({});
    line.set("id", id);
    line.set("time", server_.now());
    line.set("param", params);
    line.set("content", words);
    tellGuests(Cmd::act_notice, Value::record({{"act_id", kBoss}, {"log", Value::list({line})}}));
  }
  Value comment(Player& player, const Value& request) {
    if (request["text"].toText().empty()) return code(kFailed);
    say(0, &player, {}, request["text"].toText());
    return code(0);
  }

  // --- neighbours ---

  static void stroll(Player& neighbour) {
    auto& random = engine::randomSource();
    BossGuest& guest = neighbour.of<BossGuest>();
    guest.x = static_cast<int>(random.whole(60, 580));
    guest.y = static_cast<int>(random.whole(190, 480));
  }

  /// Some walk about, some fight, and now and then somebody has a word to say.
  void letNeighbourAct() {
    static const std::vector<std::string> kWords{"谁带了伞？它吐火。", "再来一轮，我就不信了。",
                                                 "打不动，先喝口茶。", "它刚才是不是笑了？"};
    // The same weight for each, so neighbours and words are drawn evenly.
    const auto one = [](const auto&) { return 1; };
    std::vector<Player*> idle;
    for (Player* guest : guests()) {
      // Whoever has a session plays for himself and is never moved from here.
      if (!guest->session && guest->of<BossGuest>().state == E_BOSS_ROLE_STATE::IDLE) idle.push_back(guest);
    }
    if (idle.empty()) return;
    auto& random = engine::randomSource();
    Player& neighbour = *drawFrom(idle, one);
    // One neighbour acts per beat: 45 percent of the time he walks, 47 percent he fights, 8
    // percent he speaks.
    const double mood = random.real(0, 1);
    if (mood < 0.45) {
      stroll(neighbour);
      tellOf(neighbour);
    } else if (mood < 0.92) {
      const double luck = random.real(0.4, 0.8);
      // Before hurt, because his blow may end the event, and end empties the scene. His fight
      // isn't played out: the damage is 40 to 80 percent of his own hp, and he falls each time.
      fall(neighbour);
      hurt(neighbour, std::llround(static_cast<double>(hpOf(powerOf(neighbour))) * luck));
    } else {
      say(0, &neighbour, {}, drawFrom(kWords, one));
    }
  }

  // --- the end ---

  std::vector<Player*> rankGuests() const {
    std::vector<Player*> all;
    // Goes through all players, as somebody who has left the scene keeps his damage and his place
    // in the ranking. The order of equal damage isn't fixed.
    for (const auto& [account, player] : server_.players()) {
      if (player->of<BossGuest>().damage > 0) all.push_back(player.get());
    }
    std::ranges::sort(all, std::greater(), [](Player* player) { return player->of<BossGuest>().damage; });
    return all;
  }

  /// Everybody gets his part of what the boss has guarded, and all who are there see how it has ended.
  void end(Player* killer) {
    constexpr double kWhole = 1'000'000;  // ten thousandths of a percent
    const std::vector<Player*> ranking = rankGuests();
    const auto shareOf = [this](std::int64_t damage) {
      // A fraction from 0 to 1; the lower limit of 1 avoids a division by zero. A share of 0.125
      // is sent as 125000, which is 12.5 percent.
      return static_cast<double>(damage) / static_cast<double>(std::max<std::int64_t>(boss().total, 1));
    };
    const auto tell = [&](Player& player, std::size_t rank, const std::vector<Triple>& award) {
      const BossGuest& guest = player.of<BossGuest>();
      if (!guest.isThere()) return;
      player.push(Cmd::boss_result,
                  Value::record({{"kill", killer ? Value::list({killer->describe()}) : Value()},
                                 {"max_hurt", std::llround(shareOf(guest.most) * kWhole)},
                                 {"mvp", ranking.empty() ? Value() : ranking.front()->describe()},
                                 {"rank", rank},
                                 {"total_hurt", guest.damage},
                                 {"award", listGains(award)}}));
    };
    for (std::size_t i = 0; i < ranking.size(); ++i) {
      Player& player = *ranking[i];
      std::vector<Triple> award = BossMonsterConfig.award(boss().id);
      // The table's amount is multiplied by the share and divided by 100. With 50000 and a share
      // of 0.2 that makes 100. Rounding up gives even the smallest damage 1 of each part whose
      // amount is above 0.
      for (Triple& part : award)
        part.amount = std::ceil(part.amount * shareOf(player.of<BossGuest>().damage) / 100);
      // Added after the scaling, so the killer gets it whole.
      if (&player == killer) addTriples(award, BossMonsterConfig.kill_award(boss().id));
      // Who has left hears of it by toasts.
      player.grant(award, player.of<BossGuest>().isThere() ? E_SOURCE::BOSS : E_SOURCE::MONSTER_PASS);
      tell(player, i + 1, award);
    }
    // Those who came but did no damage see the result too, with rank 0 and no award.
    for (Player* guest : guests()) {
      if (guest->of<BossGuest>().damage == 0) tell(*guest, 0, {});
    }
    praise(ranking);
    // Only now, since tell skips whoever isn't there.
    for (Player* guest : guests()) {
      guest->of<BossGuest>().x = 0;
      guest->of<BossGuest>().y = 0;
    }
    // Has to be 0 before passTime below, which would otherwise call end again and pay everybody
    // twice.
    boss().hp = 0;
    boss().endedOn = server_.today();
    // Without a killer passTime itself has called this and already noted the closing. The boss
    // keeps his id and comes back just as strong a kind.
    if (!killer) return;
    boss().beatenOn = server_.today();
    boss().testedUntil = 0;
    // After the strongest one in the table, the same one comes again.
    boss().id = BossMonsterConfig.find(boss().id + 1) ? boss().id + 1 : boss().id;
    passTime();
  }

  /// Everybody hears who was best, and what awaits them.
  void praise(const std::vector<Player*>& ranking) {
    constexpr int kHasEnded = 4;  // a row of `TimeBarrageConfig`
    constexpr std::size_t kBest = 3;
    // The text takes three names and then three prizes, so with fewer than three in the ranking
    // nothing is announced.
    if (ranking.size() < kBest) return;
    Value::List words;
    for (std::size_t i = 0; i < kBest; ++i) words.push_back(nameOf(*ranking[i]));
    for (std::size_t i = 1; i <= kBest; ++i)
      words.push_back(param(E_CONTENT_TYPE::STRING, {BossRankConfig.desc(i)}));
    server_.announce(TimeBarrageConfig.content(kHasEnded), words);
  }

  /// What the places of the day before are worth comes by letter.
  void payRanks() {
    constexpr const char* kSender = "上古魔神";
    // Called at midnight, when today is already the new day. The exchange makes sure that an event
    // is paid once; one that ended on an earlier day than yesterday is dropped.
    if (std::exchange(boss().endedOn, 0) != server_.today() - 1) return;
    std::map<int, std::vector<Player*>> leagues;
    std::map<int, std::int64_t> damage;
    std::int64_t rank = 0;
    for (Player* player : rankGuests()) {
      ++rank;
      damage[player->league] += player->of<BossGuest>().damage;
      leagues[player->league].push_back(player);
      payRank(server_, BossRankConfig, rank, {player}, {.sender = kSender});
    }
    // League 0 stands for players without one. They have had their own letters above but don't
    // form a league.
    leagues.erase(0);
    std::vector<int> order;
    for (const auto& [league, members] : leagues) order.push_back(league);
    std::ranges::sort(order, std::greater(), [&damage](int league) { return damage[league]; });
    rank = 0;
    // A league's place comes from the sum of its members' damage, and its letters go to those
    // members who did some.
    for (const int league : order)
      payRank(server_, BossLeagueRankConfig, ++rank, leagues[league], {.sender = kSender});
  }
};

const FeatureEntry<WorldBoss> worldBossEntry;
// Both boards read the copies in EventRecords, which hurt keeps up to date and wakeUp clears, so
// the standings remain after the boss is gone.
const BoardEntry bossPlayersEntry(14, [](Player& player) {
  const EventRecords& records = player.of<EventRecords>();
  return Standing{.score = static_cast<double>(records.bossDamage),
                  .value = records.bossFights,
                  .second = records.bossDamage};
});
const BoardEntry bossLeaguesEntry(15, [](GameServer& server) {
  return standingsOfLeagues(server, [](Player& member) { return member.of<EventRecords>().bossDamage; });
});

}  // namespace
}  // namespace server
