/*
 * Feeds an equipment store of its own with server messages and checks what it derives from them:
 * power, order, better pieces, red dots, costs and awards. Most messages are handed straight to
 * onProtocol, so each test decides exactly what the bag and the positions contain. Item and
 * currency amounts still come from the running game, which is why those tests change the player on
 * the server and let time pass before asking the store.
 */
#include "rules/Refining.h"
#include "server/GameServer.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr int kBagChange = 13052;
constexpr int kAllPositions = 13060;
constexpr int kPosition = 13065;

// Builds a complete piece: fixEquipData fills in attributes and power from the tid and level. With
// id 0 it stands for a worn piece, otherwise for one in the bag.
EquipData piece(int tid, int level = 0, std::int64_t id = 0) {
  return EquipDB::fixEquipData({.id = id, .tid = tid, .lv = level});
}

// The same three values as the server sends them, without anything derived.
Value record(int tid, int level = 0, std::int64_t id = 0) {
  return Value::record({{"id", id}, {"tid", tid}, {"lv", level}});
}

/// A store that only hears what the tests tell it. Pieces are named by step, quality and slot: 180123.
class EquipDBTest : public PlayTest {
 protected:
  static constexpr int kBag = 13050;

  /// Gives or takes items until the player has so many.
  void hold(int tool, int count) {
    const auto missing = static_cast<double>(count - Game->getNum(E_ROLE_ATTR_TYPE::TOOL, tool));
    server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, tool, missing}});
    play();
  }
  // Replaces the whole bag, unlike kBagChange, which only adds and removes.
  void readBag(Value::List pieces, int slots = 100) {
    store_.onProtocol(kBag, Value::record({{"max_equip_num", slots}, {"item_list", std::move(pieces)}}));
  }
  // Names the pieces of one position; slots that are not in the list keep what they had.
  void wear(int position, Value::List pieces) {
    store_.onProtocol(kPosition, Value::record({{"pos", position}, {"equips", std::move(pieces)}}));
  }
  std::vector<std::int64_t> bag() const {
    std::vector<std::int64_t> ids;
    for (const EquipData& one : store_.getEquipLst()) ids.push_back(one.id);
    return ids;
  }

  EquipDB store_;
};

TEST_F(EquipDBTest, RefiningAddsToWhatAPieceGives) {
  struct Case {
    int level;
    double refined;
    std::int64_t power;
  };
  // Each point of the attribute is worth 6 power. Unrefined, 15 points give 90; at level 3 there
  // are 12 more, so 90 + 72 = 162, and at level 10 there are 38 more, so 90 + 228 = 318.
  for (const Case& expected : {Case{0, 0, 90}, Case{1, 4, 114}, Case{3, 12, 162}, Case{10, 38, 318}}) {
    const EquipData bracers = piece(180111, expected.level);
    EXPECT_EQ(bracers.refine_attr.front().amount, expected.refined);
    EXPECT_EQ(bracers.total_attr.front().amount, 15 + expected.refined);
    EXPECT_EQ(bracers.basepower, 90);
    EXPECT_EQ(bracers.power, expected.power);
  }
}

TEST_F(EquipDBTest, TheBetterPieceCountsAtTheSameLevel) {
  const EquipData white = piece(180111, 3);
  const EquipData green = piece(180121);
  EXPECT_TRUE(EquipDB::checkEquipBetter(nullptr, white));
  // The first argument is what is worn, the second the candidate. Refinement stays with the
  // position, so the green piece counts as if it had level 3 too and wins despite its own level 0.
  EXPECT_TRUE(EquipDB::checkEquipBetter(&white, green));
  EXPECT_FALSE(EquipDB::checkEquipBetter(&green, piece(180111)));
  EXPECT_FALSE(EquipDB::checkEquipBetter(&white, piece(180111, 3)));
  EXPECT_FALSE(EquipDB::checkEquipBetter(&white, piece(180152))) << "for another slot";
  EXPECT_TRUE(EquipDB::checkEquipBetter(&green, white)) << "it is refined further";
  // With an id the first piece is one from the bag, whose level would not pass to the other;
  // refined to 3, it beats the unrefined green one.
  const EquipData chosen = piece(180111, 3, 7);
  EXPECT_FALSE(EquipDB::checkEquipBetter(&chosen, green)) << "its level comes with it";
}

TEST_F(EquipDBTest, TheBestPiecesAreFoundForEachSlot) {
  // Three pieces compete for slot 1, and id 2 wins with quality 3. Slot 2 has only id 4. For slot
  // 3, id 5 has quality 1 and loses to the quality 2 worn at position 1, but position 2 is empty
  // and takes it.
  readBag({record(180111, 0, 1), record(180131, 0, 2), record(180121, 0, 3), record(180112, 0, 4),
           record(180113, 0, 5)});
  wear(1, {record(180123)});
  EXPECT_THAT(store_.findBetterEquip(1), ElementsAre(2, 4));
  EXPECT_THAT(store_.findBetterEquip(2), ElementsAre(2, 4, 5));
}

TEST_F(EquipDBTest, TheBagIsInOrderAndFollowsItsChanges) {
  readBag({record(180111, 0, 1), record(180121, 0, 2), record(180211, 0, 3), record(180111, 2, 4)});
  // Quality comes first, then step, then level: id 2 has quality 2, id 3 is of step 2, and id 4 is
  // refined further than id 1.
  EXPECT_THAT(bag(), ElementsAre(2, 3, 4, 1));
  // A piece with a known id replaces the old one: id 1 returns at level 5 and moves ahead of id 4.
  // For removal the id is enough.
  store_.onProtocol(kBagChange,
                    Value::record({{"add_equip", Value::list({record(180111, 5, 1), record(180151, 0, 9)})},
                                   {"del_equip", Value::list({record(0, 0, 3)})}}));
  EXPECT_THAT(bag(), ElementsAre(9, 2, 1, 4));
  EXPECT_EQ(store_.getSlotEmptyCnt(), 96);
  // Without the item that buys slots, a full bag is the only reason left for the red dot: none at
  // 0 of 2, shown at 2 of 2.
  hold(EquipDB::getToolBuyItemId().front(), 0);
  readBag({}, 2);
  EXPECT_FALSE(store_.checkEquipToolRedDot());
  readBag({record(180111, 0, 1), record(180121, 0, 2)}, 2);
  EXPECT_TRUE(store_.checkEquipToolRedDot());
}

TEST_F(EquipDBTest, PositionsKeepWhatTheServerDoesNotName) {
  store_.onProtocol(
      kAllPositions,
      Value::record({{"equip_queue", Value::list({Value::record(
                                         {{"pos", 2}, {"equips", Value::list({record(180111, 4)})}})})}}));
  // Brings slot 2 only, so the piece in slot 1 must remain. Position 6 is not accepted and stays
  // empty.
  wear(2, {record(180152, 1)});
  wear(6, {record(180151)});
  EXPECT_EQ(store_.getDeployEquipListByIdx(2).size(), 2);
  EXPECT_EQ(store_.getDeployEquipListByIdx(6).size(), 0);
  EXPECT_EQ(store_.getAllEquitedEquipTotalLv().lv, 5);
  // With an argument only pieces of that quality count. The one of quality 5 has level 1, while
  // both together have 4 + 1 = 5.
  EXPECT_EQ(store_.getAllEquitedEquipTotalLv(5).lv, 1);
  store_.handleEquipOff(2, {180111});
  EXPECT_EQ(store_.getDeployEquipListByIdx(2).size(), 1);
  store_.clear();
  EXPECT_EQ(store_.getDeployEquipListByIdx(2).size(), 0);
}

TEST_F(EquipDBTest, APositionTellsWhatCanBeDoneForIt) {
  wear(1, {record(180111)});
  EXPECT_FALSE(store_.getDeployRedDot(1).equip);
  readBag({record(180112, 0, 1)});
  EXPECT_TRUE(store_.getDeployRedDot(1).equip) << "a slot is empty";
  // The bag still holds the same kind of piece, but an equal one is not better, so the mark goes
  // out.
  wear(1, {record(180112)});
  EXPECT_FALSE(store_.getDeployRedDot(1).equip);

  // The first divine step costs 40, so the mark must be off at one less and on at exactly that
  // amount.
  for (const int material : {39, 40}) {
    hold(EquipmentConfigTable::GodEquipItemId, material);
    store_.onProtocol(13004, {});
    EXPECT_EQ(store_.getDeployRedDot(1).god, material == 40);
  }
}

TEST_F(EquipDBTest, MarksHearOfSilverThatComesWithGold) {
  using namespace E_CURRENCY_ATTR;
  constexpr int kAssets = E_ROLE_ATTR_TYPE::ASSETS;
  Game->slgCom->reqParams();
  play();
  Game->dispatchCustomEvent(GlobalEvent::ON_EQUIP_MAX_LV_CHANGE);  // what the blacksmith allows
  // All silver is spent first, so that the mark can only come on through the grant below. There
  // gold is listed before silver, and the store must not stop at the first entry.
  server_.player().spend({{kAssets, SILVER, static_cast<double>(Game->getNum(kAssets, SILVER))}});
  play();
  wear(1, {record(180111)});
  EXPECT_FALSE(store_.getDeployRedDot(1).refine);
  server_.player().grant({{kAssets, GOLD, 10}, {kAssets, SILVER, 1e6}});
  play();
  EXPECT_TRUE(store_.getDeployRedDot(1).refine);
}

TEST_F(EquipDBTest, DivinePiecesCostTheDifference) {
  const EquipData ordinary = piece(180421);
  const EquipData god = piece(180351);
  const EquipData best = piece(181051);
  // An empty slot aims at step 1, an ordinary piece at the divine one of its own step, and a
  // divine piece at the next. 0 means that there is no further target.
  EXPECT_EQ(EquipDB::getGodTarget(nullptr), 1);
  EXPECT_EQ(EquipDB::getGodTarget(&ordinary), 4);
  EXPECT_EQ(EquipDB::getGodTarget(&god), 4);
  EXPECT_EQ(EquipDB::getGodTarget(&best), 0);
  EXPECT_EQ(calcGodUpgradeCost(0, 1, 1), 40);
  // Only the difference between the totals is paid: 290 for step 4 less 180 for step 3 leaves 110.
  EXPECT_EQ(calcGodUpgradeCost(3, 4, 1), 290 - 180);
  EXPECT_EQ(calcGodUpgradeCost(9, 12, 1), 1940 - 1490);
}

TEST_F(EquipDBTest, WhatIsTakenApartGivesBackItsRefining) {
  // Expects one entry however many pieces are given, so their silver must be added up and not
  // listed piece by piece.
  const auto silver = [](const std::vector<EquipData>& pieces) {
    const auto award = EquipDB::calcEquipLstDecomposeAward(pieces);
    EXPECT_EQ(award.size(), 1);
    return award.front().amount;
  };
  EXPECT_EQ(silver({piece(180111)}), 800);
  // Three levels of refining return 1350 on top of the 800. The green piece adds 1600, which makes
  // 3750 for both.
  EXPECT_EQ(silver({piece(180111, 3)}), 2150);
  EXPECT_EQ(silver({piece(180111, 3), piece(180121)}), 3750);
}

}  // namespace
