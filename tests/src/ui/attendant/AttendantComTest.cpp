/*
 * Sends companion requests through `Game->attendantCom` and `Game->toolCom` to a local server, and
 * compares the reply with the client's stores and, in places, with the server's own records.
 * `resultOf` carries most requests: it passes a callback, lets a short time run and returns the
 * code that came back. The stores have to be filled before a test reads them, which the
 * constructor sees to. Amounts are mostly read before a request and compared by difference, so
 * that the tests don't depend on what the player begins with.
 */
#include "lib/TimeEx.h"
#include "rules/CompanionGrowth.h"
#include "rules/FightPower.h"
#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/HomeCity.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Value;
using Done = engine::Handler<void(const Value&)>;

// How the player who has come far begins.
constexpr int kAway = 2105;  // but all its chips are there

/// A player whose companions the local server keeps.
class AttendantComTest : public PlayTest {
 protected:
  static constexpr int kReadyToBreach = 2101;  // at level 55
  static constexpr int kYoung = 2107;          // at level 1
  static constexpr int kWithSkins = 2103;

  AttendantComTest() {
    game_.enterScene();
    server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1'000'000},
                            {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000}});
    // The tests dereference what `companion` returns without a check, so nothing may be read
    // before this time has passed.
    play(2);  // until all stores are filled
  }

  // Look it up again after a request: the store replaces a record when news comes, and a pointer
  // taken earlier keeps the old values.
  static AttendantPtr companion(int tid) { return Game->attendantDB->getAttendantDataByTid(tid); }
  static std::int64_t tools(int tid) { return Game->toolDB->getToolNum(tid); }
  static std::int64_t essence() { return Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN); }

  /// The result that the caller hears of; nothing when he isn't called.
  template <class Request>
  std::optional<int> resultOf(Request request) {
    // Stays empty until the callback runs, which tells "never answered" from code 0. An empty
    // optional is also unequal to 0, so `EXPECT_NE(resultOf(...), 0)` accepts a refusal as well as
    // silence; a test that means silence compares with `std::nullopt`.
    std::optional<int> result;
    request(Done{this, [&](const Value& reply) { result = reply["code"].toInt<int>(); }});
    play(0.3);
    return result;
  }

  AttendantCom& com_ = *Game->attendantCom;
};

// The first level costs 170. A batch then climbs from 2 to 15, where the first breakthrough is
// due, and one more request must leave the level there.
TEST_F(AttendantComTest, LevelsTakeEssenceUntilABreakthroughIsDue) {
  const auto upgrade = [this](const Done& done) { com_.attendantReqToUpgrade(kYoung, done); };
  const std::int64_t before = essence();
  EXPECT_EQ(resultOf(upgrade), 0);
  EXPECT_EQ(companion(kYoung)->level, 2);
  EXPECT_EQ(essence(), before - 170);

  // The batch switch lives in the store and isn't an argument of the request. It has to be off
  // again after one upgrade, or the next tap would spend far more than one level's price.
  Game->attendantDB->setBatchUpgrade(true);
  EXPECT_EQ(resultOf(upgrade), 0);
  EXPECT_EQ(companion(kYoung)->level, 15);
  EXPECT_FALSE(Game->attendantDB->getBatchUpgrade());
  EXPECT_NE(resultOf(upgrade), 0);
  EXPECT_EQ(companion(kYoung)->level, 15);
}

TEST_F(AttendantComTest, ABreakthroughBringsWhatTheClientHasForetold) {
  // A copy, not the shared record: the raised `breach` must stay out of the store, which has to
  // learn of it from the server.
  AttendantData foretold = *companion(kReadyToBreach);
  ++foretold.breach;
  const std::int64_t cards = tools(12101);
  const auto breach = [this](const Done& done) { com_.attendantReqToBreach(kReadyToBreach, 2, done); };
  EXPECT_EQ(resultOf(breach), 0);
  const AttendantPtr after = companion(kReadyToBreach);
  EXPECT_EQ(after->breach, 3);
  EXPECT_EQ(tools(12101), cards - 2);
  for (const int attribute : {E_FIGHT_ATTR::HP, E_FIGHT_ATTR::ATK, E_FIGHT_ATTR::DEF, E_FIGHT_ATTR::MDF}) {
    // The left side is what came from the server, the right side what the client's rules compute
    // for the foretold record. A change to the formula on one side alone fails here.
    EXPECT_EQ(getBaseAttr(*after, attribute), getCulBaseAttrValue(foretold, attribute));
  }
  EXPECT_NE(resultOf(breach), 0);  // not at this level
}

TEST_F(AttendantComTest, CompanionsOfWhoeverStartsWithARankHaveItsBonus) {
  // The purse is set before the player is first asked for, because the bonus has to be in the
  // attributes from the beginning and not after a later update.
  server_->purse = {{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1100}};
  server::Player& other = server_->getPlayer("other");
  const AttendantData& first = *server::findCompanion(other, kReadyToBreach);
  const std::int64_t rank = other.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID);
  EXPECT_EQ(valueOf(first.base_attr, E_FIGHT_ATTR::HP), calcAttendantAttr(first, E_FIGHT_ATTR::HP, rank));
}

TEST_F(AttendantComTest, PelletsAreSetInTheirOrderAndWashed) {
  constexpr int kNext = 8;
  const auto activate = [this](int hole) {
    return resultOf([&](const Done& done) { com_.reqToActivatePellet(kReadyToBreach, hole, done); });
  };
  // Hole 9 is tried while 8 is still empty. After the next line it would be the one whose turn it
  // is, and the refusal would prove nothing.
  EXPECT_NE(activate(kNext + 1), 0);
  EXPECT_EQ(activate(kNext), 0);
  // Has to stop the test on failure, since `at(kNext)` below throws when the pellet is missing.
  ASSERT_TRUE(companion(kReadyToBreach)->pellet.contains(kNext));
  EXPECT_NE(activate(kNext), 0);

  int before = companion(kReadyToBreach)->pellet.at(kNext).percent;
  // Washing ends after 8 tries or at 100 percent, whichever comes first, as the outcome varies.
  for (int i = 0; i < 8 && before < 100; ++i) {
    const std::int64_t pills = tools(32012);
    // Counted before the wash, because the wash itself may use one up. With a charm at hand the
    // percentage may not fall; without one any result is accepted, and just the pill's price is
    // checked.
    const std::int64_t charms = tools(10127);
    com_.reqToWashPellet(kReadyToBreach, kNext, false, true);
    play();
    const int after = companion(kReadyToBreach)->pellet.at(kNext).percent;
    EXPECT_EQ(tools(32012), pills - 1);
    if (charms > 0) {
      EXPECT_GE(after, before);
    }
    before = after;
  }
}

TEST_F(AttendantComTest, ASkinIsGainedAndWorn) {
  constexpr int kSkin = 21031;
  const auto wear = [this](const Done& done) { com_.reqToChangeSkin(kWithSkins, kSkin, done); };
  EXPECT_NE(resultOf(wear), 0);
  Game->toolCom->reqToUseItemByTid(121031, 1);
  play();
  EXPECT_TRUE(Game->attendantDB->isOwnThisSkin(kWithSkins, kSkin));
  EXPECT_EQ(resultOf(wear), 0);
  EXPECT_EQ(companion(kWithSkins)->skin_id, kSkin);
  // The reset comes first, so that the skin seen afterwards has to come from the new login and not
  // from what the store still held. Logging in takes longer than a reply, hence the 5.
  Game->resetData();
  Game->closeNetWork();
  play(5);
  EXPECT_TRUE(Game->attendantDB->isOwnThisSkin(kWithSkins, kSkin)) << "a new login brings it";
}

TEST_F(AttendantComTest, StarsAptitudeAndSpiritHaveTheirPrice) {
  const auto raiseStar = [this](const Done& done) { com_.reqToUpgradeStar(kWithSkins, done); };
  const std::int64_t chips = tools(14103);
  EXPECT_EQ(resultOf(raiseStar), 0);
  EXPECT_EQ(companion(kWithSkins)->sub_star, 1);
  EXPECT_EQ(tools(14103), chips - 2);

  const auto raiseAptitude = [this](const Done& done) { com_.reqToUpgradeApti(kWithSkins, done); };
  EXPECT_EQ(resultOf(raiseAptitude), std::nullopt);  // there is nothing to raise it with

  // Spirit grows with the clock, so both readings go through `spiritOf` at the current time. A
  // point takes 360 seconds to come back, far more than passes here, which leaves the two portions
  // of 20: 40 points.
  const int spirit = spiritOf(*companion(kReadyToBreach), TimeUtil->getCurTimeStamp()).points;
  const auto feed = [this](const Done& done) { com_.reqAddAttSpirit(kReadyToBreach, 2, done); };
  EXPECT_EQ(resultOf(feed), 0);
  EXPECT_EQ(spiritOf(*companion(kReadyToBreach), TimeUtil->getCurTimeStamp()).points, spirit + 40);
}

TEST_F(AttendantComTest, ARebornCompanionGivesBackWhatItHasCost) {
  const std::int64_t before = essence();
  // Read before the request, which sets the companion back to level 1.
  const std::int64_t total = *companion(kReadyToBreach)->totalExp;
  server::Player& player = server_.player();
  // A reference to the server's own record: the 640 soldiers are put in there directly, and
  // `reborn.soldier_num` further down shows the value after the rebirth.
  AttendantData& reborn = *server::findCompanion(player, kReadyToBreach);
  reborn.soldier_num = 640;
  const std::int64_t soldiers = server::soldiersOf(player);
  int level = 0;
  // The level is read inside the callback to prove that the store is up to date by the time the
  // caller hears of the success.
  com_.reqToReborn(kReadyToBreach, {this, [&](const Value&) { level = companion(kReadyToBreach)->level; }});
  play(0.3);
  EXPECT_EQ(level, 1);
  EXPECT_EQ(essence(), before + total);
  EXPECT_EQ(reborn.soldier_num, calcSoldierMax(reborn.tid, 1, 0));
  // Soldiers above the new cap go home and aren't lost. With a cap of 100, for example, 540 of the
  // 640 would be added there.
  EXPECT_EQ(server::soldiersOf(player), soldiers + 640 - reborn.soldier_num) << "they are at home";
}

/// A login changes nothing about them.
TEST_F(AttendantComTest, TheRankOfTheirMasterCountsFromTheStart) {
  server::Player& player = server_->getPlayer("somebody");
  // The power is copied before the update. If the first calculation left the rank out,
  // `updateCompanions` would arrive at another number.
  const std::int64_t power = server::findCompanion(player, kReadyToBreach)->power;
  server::updateCompanions(player);
  EXPECT_EQ(server::findCompanion(player, kReadyToBreach)->power, power);
}

TEST_F(AttendantComTest, ACompanionIsRecruitedOnce) {
  constexpr int kRecruited = 2110;
  const auto recruit = [this](const Done& done) { com_.reqToRecruitAttendant(kRecruited, done); };
  // Counts anew at each call. The second, refused attempt comes after the count, so it can't blur
  // the "once".
  const auto news = [&] { return server_.requests(20100).size(); };
  const std::size_t before = news();
  EXPECT_EQ(resultOf(recruit), 0);
  EXPECT_TRUE(Game->attendantDB->isHaveAttendant(kRecruited));
  EXPECT_EQ(news(), before + 1);  // told of it once
  EXPECT_NE(resultOf(recruit), 0);
}

TEST_F(AttendantComTest, ChipsComposeACompanionAndThenItsCards) {
  // The companion isn't owned yet, so the store has to return a record for it all the same.
  const int chips = companion(kAway)->chip_id;
  Game->toolCom->reqToUseItemByTid(chips, 1);
  play(0.3);
  EXPECT_TRUE(Game->attendantDB->isHaveAttendant(kAway));
  EXPECT_EQ(tools(chips), 0);

  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, chips, 30}});
  play();
  // The same use of chips now makes a card, because the companion is already there.
  Game->toolCom->reqToUseItemByTid(chips, 1);
  play();
  EXPECT_EQ(tools(Game->toolDB->getAttendantCardId(kAway)), 1);

  server_.player().grant({{E_ROLE_ATTR_TYPE::ATTENDANT, kAway}});  // once more
  play();
  EXPECT_EQ(tools(chips), 10);
}

TEST_F(AttendantComTest, OtherPlayersHaveCompanionsToLookAt) {
  // Filled by copy, since the callback gets just a reference. Without an answer it has no five
  // entries, and the assertion stops the test before anything is indexed.
  Value reply;
  com_.reqToGetOtherAttendantList(server_->neighbours.front()->id,
                                  {this, [&](const Value& data) { reply = data; }});
  play();
  ASSERT_EQ(reply["att"].size(), 5);
  const AttendantPtr first = parseAttendantData(reply["att"][0]);
  EXPECT_GT(first->level, 10);
  EXPECT_GT(first->pellTotalScore, 0);
  ASSERT_EQ(reply["equips"].size(), 5);
  EXPECT_EQ(reply["equips"][0]["equips"].size(), 4);
  EXPECT_EQ(resultOf([this](const Done& done) { com_.reqToGetOtherAttendantList(7, done); }), std::nullopt);
}

TEST_F(AttendantComTest, TheNextAccountSeesNothingOfTheLast) {
  Game->toolCom->reqToUseItemByTid(121031, 1);
  // Set with no upgrade after it, as an upgrade turns the switch off by itself and would hide a
  // store that isn't cleared.
  Game->attendantDB->setBatchUpgrade(true);
  play();
  becomeNewcomer();
  EXPECT_EQ(Game->attendantDB->getAttendantNum(), 0);
  EXPECT_FALSE(Game->attendantDB->isOwnThisSkin(kWithSkins, 21031));
  EXPECT_FALSE(Game->attendantDB->getBatchUpgrade());
}

}  // namespace
