/*
 * Checks that a player is told exactly once of each thing he gains, whichever way it reaches him.
 * The tests describe the ways as Sources and hand them to expectToldOnce, which notes what he
 * holds, runs the gain, and takes whatever has risen as what he must have been told. Meanwhile a
 * timer keeps reading the screen and gathers toasts and the pictures in newly opened windows, and
 * countTold searches both. The amounts come from the server's player, so a gain that the client
 * passes over in silence is found too. A gain may call forget midway, so that only what is told
 * after that moment counts.
 */
#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "data/AttrCom.h"
#include "engine/draw/Picture.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "rules/Pairing.h"
#include "server/Hall.h"
#include "server/Letters.h"
#include "server/World.h"
#include "support/MapTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/activity/ActivityCom.h"
#include "ui/boss/BossCom.h"
#include "ui/bow/BowCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"
#include "ui/mail/MailCom.h"
#include "ui/monsterDup/MonsterDupCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/shop/RandomShops.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "ui/wards/TavernCom.h"

namespace {

using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

/// Somebody who reads whatever he is told. Each way to gain something tells of it once, be it by toasts or in
/// a window.
class GainsTest : public MapTest<TapTest> {
 protected:
  // One way to gain something. The gains have to be given where the amounts don't tell enough: a
  // letter, for one, brings equipment, which amounts doesn't count.
  struct Source {
    const char* name;
    std::function<void()> gain;
    std::vector<Triple> gains = {};  // by default whatever he has more of afterwards
    bool isCertain = true;           // that it brings something
  };

  GainsTest() {
    // A million of each currency, so that purchases, donations and draws don't fail for want of
    // money.
    for (int id = 0; id <= E_CURRENCY_ATTR::SPIRIT_CRYSTAL; ++id) setAmount(ASSETS, id, 1e6);
    settleIn();
    const auto onOpen = [this](const Value& screen) {
      const std::string& name = screen["name"].toText();
      if (name != "PerformView") windows_.push_back({name});  // things only fly there
    };
    // Listens only after settleIn, so that the windows of the login aren't taken for news.
    engine::events().listen(GlobalEvent::VIEW_OPEN_EVENT, {this, onOpen});
    // An interval of 0 reads as often as the scheduler runs, so a toast that is gone before the
    // test looks has still been seen.
    reading_ = engine::realTimeScheduler().every(0, {this, [this](double) { read(); }});
  }

  server::Player& me() { return server_.player(); }
  // Moves the server's clock ahead without playing that time, lets the agenda do what has fallen
  // due, and then gives the client one second to hear of it.
  void pass(double seconds) {
    server_->clockAhead += seconds;
    server_->world.agenda.catchUp();
    play(1);
  }
  void expectToldOnce(const Source& source) {
    SCOPED_TRACE(source.name);
    play(5);  // what was told before has gone
    closeNews();
    // Taken after the pause and before the gain, so that nothing from the source before counts as
    // risen here. What has been read is dropped for the same reason.
    const Amounts before = amounts();
    forget();
    source.gain();
    play(5);
    const std::vector<Triple> gains = source.gains.empty() ? listRisen(before) : source.gains;
    // Without this a source that brings nothing would pass, because the loop below would have
    // nothing to check.
    EXPECT_FALSE(source.isCertain && gains.empty());
    for (const Triple& gain : gains) EXPECT_EQ(countTold(gain), 1) << Game->attrCom->getName(gain);
    closeNews();
  }
  /// What he has read so far.
  void forget() {
    toasts_.clear();
    windows_.clear();
  }

 private:
  using Amounts = std::map<std::pair<int, int>, std::int64_t>;  // by type and subtype
  // A window that has opened, with the pictures seen in it. The same picture is added again at
  // each reading, so it matters whether one is there, not how often.
  struct Window {
    std::string name;
    std::vector<engine::Picture> pictures = {};
  };

  // What the server says he holds. Of the player's many values just the currencies, his experience
  // and his league donations count as gains; tools and resources are added in full.
  Amounts amounts() {
    Amounts held;
    for (const Value& each : me().listAmounts().items()) {
      const std::pair kind{each["type"].toInt<int>(), each["subtype"].toInt<int>()};
      const bool isGain = kind.first == ASSETS || kind == std::pair<int, int>{PLAYER, E_BASE_ATTR::DH_EXP} ||
                          kind == std::pair<int, int>{OTHER, E_OTHER_ATTR::LEAGUE_DONATE};
      if (isGain) held[kind] = each["value"].toInt();
    }
    for (const Value& each : me().listTools().items())
      held[{TOOL, each["tid"].toInt<int>()}] = each["num"].toInt();
    for (const Value& each : me().listResources().items())
      held[{RESOURCE, each["id"].toInt<int>()}] = each["num"].toInt();
    return held;
  }

  // Lists the kinds of which he has more than before; one that he didn't hold at all counts from
  // 0. What he has paid with is lower and falls out. The triples carry no amount, since countTold
  // looks for name and icon alone.
  std::vector<Triple> listRisen(const Amounts& before) {
    std::vector<Triple> risen;
    for (const auto& [kind, amount] : amounts()) {
      const auto held = before.find(kind);
      if (amount > (held == before.end() ? 0 : held->second)) risen.push_back({kind.first, kind.second});
    }
    return risen;
  }

  /// Toasts name a thing, windows show it.
  void read() {
    if (isOpen("TipsView")) {
      // The row itself is the key, so a toast that is read many times counts once, and two toasts
      // with the same words count as two. Holding the row also keeps its address from being used
      // for a later one.
      for (const auto& row : find<engine::ListView>("TipsView", "lv").getItems())
        toasts_[row] = engine::get<engine::Text>(*row, "cell/txt").getString();
    }
    std::set<std::string> seen;
    // Runs from the newest to the oldest, because windows are looked up by name. If one has opened
    // twice, what is on screen now belongs to its last entry, and the earlier one keeps what it
    // showed in its time.
    for (auto window = windows_.rbegin(); window != windows_.rend(); ++window) {
      if (!seen.insert(window->name).second || !isOpen(window->name.c_str())) continue;
      visitShown(*Game->uiManager->getLayer(window->name), [window](engine::Node& node) {
        const auto* const image = dynamic_cast<const engine::ImageView*>(&node);
        if (image && image->getPicture()) window->pictures.push_back(image->getPicture());
      });
    }
  }
  // Adds the toasts that contain the name and the windows that have shown the icon. Twenty
  // readings of one window give 1, but a toast and a window for the same gain give 2, which the
  // tests don't allow.
  std::ptrdiff_t countTold(const Triple& gain) const {
    const std::string name = Game->attrCom->getName(gain);
    const engine::Picture icon = engine::pictures().load(Game->attrCom->getIcon(gain));
    return std::ranges::count_if(
               toasts_, [&](const auto& toast) { return toast.second.find(name) != std::string::npos; }) +
           std::ranges::count_if(
               windows_, [&](const Window& window) { return std::ranges::count(window.pictures, icon) > 0; });
  }

  std::map<std::shared_ptr<Widget>, std::string> toasts_;  // by their rows
  std::vector<Window> windows_;                            // that have opened
  engine::Timer reading_;
};

TEST_F(GainsTest, AtHome) {
  constexpr int kEquipment = 180111;
  constexpr int kTicket = 11007;
  constexpr int kSilverPool = 1;
  const std::vector<Triple> gifts{tools(10005, 2),
                                  {ASSETS, E_CURRENCY_ATTR::SILVER, 500},
                                  {RESOURCE, 1, 100},
                                  {PLAYER, E_BASE_ATTR::DH_EXP, 20},
                                  {OTHER, E_OTHER_ATTR::LEAGUE_DONATE, 10},
                                  {EQUIP, kEquipment}};
  // lastId is read right after the delivery, while it still names this letter.
  const auto readLetter = [&] {
    server::deliver(me(), {.title = "家书", .sender = "山下", .gifts = gifts}, server_->now());
    Game->mailCom->reqToGetMailAttach(me().of<server::Letters>().lastId);
  };
  const auto buyFromPeddler = [this] {
    Game->shopCom->reqToGetRandomShopData(RandomShops::Common);
    // The goods must have arrived before the first of them can be taken from the list.
    play(0.5);
    const auto goods = Game->shopDB->random().getRandomShopList(RandomShops::Common);
    Game->shopCom->reqToBuyRandomShopItem(goods.front(), RandomShops::Common);
  };
  // The letter lists its gifts because of the equipment. For the draw only one currency is named,
  // so whatever else it brings isn't checked.
  const Source sources[] = {
      {"a letter", readLetter, gifts},
      {"a shop", [] { Game->shopCom->reqToBuyShopItem(kTicket); }},
      {"a peddler", buyFromPeddler},
      {"the ladder, each day", [] { Game->bowCom->reqToGetBowAward(); }},
      {"a donation", [] { Game->leagueCom->reqToDonate(1); }},
      {"a draw whose hall has closed",
       [] { Game->tavernCom->reqToLotteryDraw(kSilverPool, 1); },
       {{ASSETS, E_CURRENCY_ATTR::SEYEN}}},
  };
  for (const Source& source : sources) expectToldOnce(source);
}

TEST_F(GainsTest, OutInTheWorld) {
  constexpr int kPrey = 10101;
  constexpr int kBox = 2001;
  server::World& world = server_->world;
  // Puts a monster on a free tile near the player's castle. The search is made at each call, so it
  // takes account of what stands there by then.
  const auto placeNearby = [&](int npc) {
    const int tile = world.ground.findFree(convertKeyToGrid(server::Castles::posOf(me())), 3);
    world.ground.place(tile, server::Monster{.npc = npc});
    return tile;
  };
  // The gain is due when the team is home again, so the two minutes have to cover the way there
  // and back.
  const auto hunt = [&] {
    ASSERT_EQ(world.marches.setOut(me(), kTeam, placeNearby(kPrey)), 0);
    for (int i = 0; i < 2; ++i) pass(60);
  };
  const auto openBox = [&] {
    Game->slgCom->openSlgMonsterInfo({.pos = placeNearby(kBox), .npc_id = kBox});
    play(0.5);
    confirm();
  };
  // Has to come before the sources run: the team must be able to set out, and strong enough to
  // win.
  arm(me());
  setPower(500'000);
  const Source sources[] = {
      {"a team that comes home", hunt},
      {"a box on the map", openBox},
  };
  for (const Source& source : sources) expectToldOnce(source);
}

TEST_F(GainsTest, InTheTowers) {
  setPower(1e9);
  // The fight is started at the server and not by a tap, but the client shows it. The result has
  // to be closed, as a player would do.
  const auto climb = [this](int command) {
    ASSERT_EQ(server_->perform(me(), command, Value::record({{"floor", 1}}))["code"], 0);
    watchBattle();
    clickOn(kResult, "Panel_ui/btn_close");
  };
  // Closes everything before the sweep has told its result and forgets what the windows have
  // shown. What is left to count is what he is told after he has gone.
  const auto leaveSweep = [this] {
    setAmount(TOOL, kSweepTicket, 1);
    Game->monsterDupCom->openSweeps(1);
    untilOpen("MonsterDupWipeOutUI");
    clickOn("MonsterDupWipeOutUI", "panMain/panFoot/panBtn/btn1");
    Game->uiManager->closeAllView();
    forget();
  };
  const Source sources[] = {
      {"the ancient one", [&] { climb(Cmd::ancient_tower_fight); }},
      {"the caves", [&] { climb(Cmd::treasure_caves_fight); }},
      {"a sweep that he leaves before it tells", leaveSweep},
  };
  for (const Source& source : sources) expectToldOnce(source);
}

/// Teams may come home one after another while he watches.
TEST_F(GainsTest, WhatComesDuringABattleIsOneSumAfterwards) {
  const auto fight = [this] {
    server_->perform(me(), Cmd::test_command, Value::record({{"text", "dup 12"}}));
    play(1);
    // Gives 300 silver and 6 tools in three parts. If each part were told by itself, countTold
    // would find 3 instead of 1 for both.
    for (int team = 0; team < 3; ++team) {
      me().grant({{ASSETS, E_CURRENCY_ATTR::SILVER, 100}, tools(10005, 2)}, E_SOURCE::MONSTER_PASS);
      play(0.5);
    }
    // Nothing may show over the battle. The sum is due once exitBat has led out of it.
    EXPECT_FALSE(isOpen("TipsView"));
    Game->battleCom->exitBat();
  };
  expectToldOnce({.name = "three teams", .gain = fight});
}

/// Who has left by then doesn't see it.
TEST_F(GainsTest, AtTheEndOfWhatIsDoneTogether) {
  const auto perform = [this](int command, const Value::Record& request) {
    return server_->perform(me(), command, Value(request));
  };
  // Lets the server's clock run minute by minute until a banquet begins, joins it, and forgets
  // what was shown until shortly before the end. Whether he stays or has closed the window, the
  // gains that follow must be told once.
  const auto feast = [&](bool stays) {
    until(
        [&] {
          pass(60);
          return Game->leaguePartyDB->getPartyOpen();
        },
        "a banquet");
    Game->leaguePartyCom->openLeaguePartyUI();
    untilOpen("LeaguePartyUI");
    pass(100);
    if (!stays) Game->uiManager->closeView("LeaguePartyUI");
    play(1);
    forget();
    pass(1800);
  };
  // The same for the boss: he strikes once, leaves the battle and perhaps the window too. Whatever
  // the battle itself has told is forgotten before the end comes.
  const auto fight = [&](bool stays) {
    perform(Cmd::test_command, {{"text", "boss 600"}});
    play();
    Game->bossCom->openBossUI();
    untilOpen("BossUI");
    play(2);
    ASSERT_EQ(perform(Cmd::boss_battle, {})["code"], 0);
    play(1);
    Game->battleCom->exitBat();
    if (!stays) Game->uiManager->closeView("BossUI");
    play(1);
    forget();
    pass(3600);  // he may have come for longer by himself
  };
  const auto sitTogether = [&] {
    server::Player& other = server_->getPlayer("隔壁道友");
    other.gender = 1;
    // The two can only sit together in one league, so the other player is put into his.
    other.league = me().league;
    const Value seat = Value::list({600, 120, 1});
    const auto ask = [&](int command, const Value::Record& request) {
      server_->perform(other, command, Value(request));
      play(0.5);
    };
    Game->leagueCom->openLeagueEnterUI();
    untilOpen("LeagueEnterUi");
    play(1);
    // The other player takes the seat first and then invites him; confirm accepts for the player
    // of this client.
    ask(Cmd::move, {{"pos", seat}, {"scene", server::groundOf(other.league)}});
    ask(Cmd::league_pair_step, {{"step", 0}, {"player_id", me().id}});
    confirm();
    // The time of sitting together is really played, not skipped with pass, so that both sides
    // live through it.
    play(getPairLength());
    until([] { return isOpen("GetGoodsView"); }, "the end");
  };
  // Depends on the level of his league. The box must hold a TOOL, because the result of the search
  // below is used at once.
  const std::vector<Triple> lastBox = getPairAward(kPairAwards, Game->leagueDB->getCurLeagueLv());
  const Source sources[] = {
      {"a pair's last box", sitTogether, {*std::ranges::find(lastBox, TOOL, &Triple::type)}},
      {"a banquet", [&] { feast(true); }},
      {"a banquet that he has left", [&] { feast(false); }},
      {"the boss", [&] { fight(true); }},
      {"the boss, whom he has left", [&] { fight(false); }},
  };
  for (const Source& source : sources) expectToldOnce(source);
}

/// The answer comes late. Once the loading wait has gone he closes the window, opens it again, and taps once
/// more.
TEST_F(GainsTest, WhoDoesntWaitForAnAnswerPaysOnce) {
  constexpr int kStage = 200001;
  constexpr int kTicket = 10032;
  constexpr double kLoading = 5;
  // Power, strength, tickets and experience are set beforehand, so that none of the four taps is
  // turned down for lack of them.
  setPower(1e7);
  setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, 200);
  setAmount(TOOL, kTicket, 5);
  setAmount(PLAYER, E_BASE_ATTR::DH_EXP, 1e6);
  Game->dungeonCom->c2sChallengeHardDup(kStage, true);
  play();
  Game->battleCom->exitBat();
  play(3);
  const struct {
    const char* window;
    int command;
    std::function<void()> open;
    const char* button;
  } cases[] = {
      {"WipeOutView", Cmd::hard_sweep, [] { Game->dungeonCom->openWipeOutView(kStage); },
       "panMain/panFoot/panBtn/btn1"},
      {"LotteryAct", Cmd::lottery_draw, [] { Game->actCom->openLotteryView(); }, "panMain/panWheel/btnStart"},
      {"TravelUI", Cmd::travel_roll, [] { Game->travelCom->openTravelUI(); },
       "panMain/panBottom/panDice/imgDice"},
      {"roleInfoUI", Cmd::up_dh, [] { Game->playerCom->openRoleInfoUI(PlayerCom::Rank); },
       "panMain/panDH/btnUpgrade"},
  };
  for (const auto& each : cases) {
    // The answer takes 10 seconds. The second tap comes after some 6 of them, while the first
    // request is still open, and must not send another one. The views are then closed, and the
    // answer arrives within the last 5 seconds, when no window is left to tell it.
    server_->behaviours[each.command] = {.delay = 2 * kLoading};
    const auto tapOnce = [&] {
      each.open();
      play(0.5);
      // The choice of a level may come before the travel view itself, so it is passed first if it
      // is there.
      if (isOpen("TravelLevelUI")) clickOn("TravelLevelUI", "panMain/btnGo");
      untilOpen(each.window);
      clickOn(each.window, each.button);
      confirm();
    };
    const auto gain = [&] {
      tapOnce();
      play(kLoading);
      Game->uiManager->closeAllView();
      tapOnce();
      play(1);
      EXPECT_EQ(server_.requests(each.command).size(), 1);
      Game->uiManager->closeAllView();
      forget();
      play(kLoading);
    };
    // A roll of the dice may bring nothing, so there an empty list of gains is no failure.
    expectToldOnce({.name = each.window, .gain = gain, .isCertain = each.command != Cmd::travel_roll});
  }
}

}  // namespace
