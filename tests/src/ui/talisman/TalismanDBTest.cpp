/*
 * Checks the talisman store by itself: how messages change it, how it picks the strongest, when a
 * star can be raised, and which lines describe a talisman. Most tests hand made-up records
 * straight to onProtocol, so the contents are known exactly and the server's own talismans don't
 * interfere. Only the items for a star come through the server, as they live in another store.
 */
#include <gmock/gmock.h>

#include "config/BaseTalismanConfig.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanLines.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;

// Main ones.
constexpr int kPineSword = 3001;
constexpr int kWaveSeal = 3002;

// Makes one talisman in the form the messages carry it; the lock travels as 1 or 0.
Value talisman(int id, int tid, int star, int level = 0, bool isLocked = false) {
  return Value::record(
      {{"id", id}, {"tid", tid}, {"star", star}, {"level", level}, {"is_lock", isLocked ? 1 : 0}});
}

/// A store that holds what the test puts there.
class TalismanDBTest : public PlayTest {
 protected:
  void put(const Value::List& talismans) {
    // Message 30000 is the full list, so every call replaces what was there before.
    db_.onProtocol(30000, Value::record({{"tals", talismans}, {"tal_max_num", 300}}));
  }
  // Needs an id that is in the store, as the pointer is followed unchecked.
  const TalismanData& get(int id) const { return *db_.getTailsmanDataById(id); }
  void giveTools(int tid, int count) {
    server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, tid, static_cast<double>(count)}});
    play();
  }

  TalismanDB& db_ = *Game->talismanDB;
};

TEST_F(TalismanDBTest, ChangesReplaceAndRemove) {
  put({talisman(1, kPineSword, 1), talisman(2, kWaveSeal, 2), talisman(3, kPineSword, 1)});
  // One message removes and changes at once. Number 2 goes, 99 is unknown and must do no harm, and
  // 1 is replaced, which leaves two of three.
  db_.onProtocol(30009, Value::record({{"del_ids", Value::list({2, 99})},
                                       {"tals", Value::list({talisman(1, kPineSword, 2, 7, true)})}}));
  ASSERT_EQ(db_.getTailsmanList().size(), 2);
  EXPECT_EQ(get(1).level, 7);
  // Not part of the record: the store works it out from the two stars.
  EXPECT_EQ(get(1).max_level, 20);
  EXPECT_TRUE(get(1).is_lock);
  EXPECT_FALSE(db_.existTidTalisman(kWaveSeal));

  db_.clear();
  // An empty store answers with null, and callers have to expect it.
  EXPECT_EQ(db_.getFirstOpendTalisman(), nullptr);
  EXPECT_EQ(db_.calaMaxPowerTalisman(ETalismanPos::Main), nullptr);
}

TEST_F(TalismanDBTest, TheStrongestOfEqualsIsTheFirst) {
  // Levels put 2 and 3 ahead of 1. They are equal between themselves, so the earlier one has to
  // win.
  put({talisman(1, kPineSword, 1), talisman(2, kPineSword, 1, 5), talisman(3, kPineSword, 1, 5)});
  EXPECT_EQ(db_.calaMaxPowerTalisman(ETalismanPos::Main)->id, 2);
  // Both kinds in this file are main ones, so nothing fits the other place.
  EXPECT_EQ(db_.calaMaxPowerTalisman(ETalismanPos::Sub), nullptr);
}

TEST_F(TalismanDBTest, AStarNeedsItsLevelItsItemsAndOtherTalismans) {
  // From the sixth star: a copy and three of the kind, all with five stars.
  const auto others = [](bool isCopyLocked) {
    return Value::List{talisman(2, kPineSword, 5, 0, isCopyLocked), talisman(3, kWaveSeal, 5),
                       talisman(4, kWaveSeal, 5), talisman(5, kWaveSeal, 5)};
  };
  // Fills the store afresh and asks about talisman 1 at six stars. Only its level and the lock on
  // the one copy differ between calls.
  const auto isReady = [&](int level, bool isCopyLocked) {
    Value::List all = others(isCopyLocked);
    all.push_back(talisman(1, kPineSword, 6, level));
    put(all);
    return db_.checkUpgradeStarRed(get(1));
  };
  // Far more than needed, so the items never decide the answers below.
  giveTools(BaseTalismanConfig.UpstarItemId, 1000);
  // Level 80 is just enough and 79 is one short. A locked copy doesn't count as material, although
  // everything else is there.
  EXPECT_TRUE(isReady(80, false));
  EXPECT_FALSE(isReady(79, false));
  EXPECT_FALSE(isReady(80, true));

  // Talisman 1 is still in the store from the last call. Its own kind comes first, then the three
  // others, matching the four that were put in.
  const std::vector<TalismanMaterial> materials = TalismanDB::getMaterialList(get(1));
  ASSERT_EQ(materials.size(), 2);
  EXPECT_EQ(materials[0].tid, kPineSword);
  EXPECT_EQ(materials[1].count, 3);
}

TEST_F(TalismanDBTest, LinesSayWhatStarsBring) {
  // Reduces each line to its kind and the star it waits for; a star of 0 means that the line is
  // already in force.
  const auto describe = [](int star) {
    std::vector<std::pair<int, int>> kinds;  // with the star that brings it
    for (const TalismanLine& line : talismanLines(TalismanDB::parseTalismanData(kPineSword, 0, star))) {
      kinds.emplace_back(line.kind, line.star);
    }
    return kinds;
  };
  using enum TalismanLine::Kind;
  // With one star, the extras wait for the second and third and the percentage for the seventh. At
  // three stars both extras have turned to 0, and at ten nothing is left to wait for.
  EXPECT_THAT(describe(1), ElementsAre(std::pair{Base, 0}, std::pair{Extra, 2}, std::pair{Extra, 3},
                                       std::pair{Percent, 7}));
  EXPECT_THAT(describe(3), ElementsAre(std::pair{Base, 0}, std::pair{Extra, 0}, std::pair{Extra, 0},
                                       std::pair{Percent, 7}));
  EXPECT_THAT(describe(10), ElementsAre(std::pair{Base, 0}, std::pair{Extra, 0}, std::pair{Extra, 0},
                                        std::pair{Percent, 0}));

  const auto lines = talismanLines(TalismanDB::parseTalismanData(kPineSword, 0, 1));
  // The extra of star 2 is told in advance, while the one of star 3 stays hidden until it is the
  // next.
  EXPECT_EQ(lines[1].next, "600");  // of the next star
  EXPECT_EQ(lines[2].next, "???");
}

}  // namespace
