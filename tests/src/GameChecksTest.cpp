/*
 * Runs the client's checks on amounts and costs against a player granted 100 gold, 50 diamonds and
 * three rename cards on the test server. Single amounts come first, then lists with a callback,
 * then the currency that pays a price. The fixture's callback counter adds up within a test, so
 * expected totals grow from check to check.
 */
#include "data/AttrCom.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/role/CurrencyDB.h"

namespace {

using namespace E_ROLE_ATTR_TYPE;
using namespace E_CURRENCY_ATTR;
using ::testing::ElementsAre;

constexpr int kNoBuilding = 10;
constexpr int kRenameCard = 10001;

class GameChecksTest : public PlayTest {
 protected:
  GameChecksTest() {
    server_.player().grant({{ASSETS, GOLD, 100}, {ASSETS, DIAMOND, 50}, {TOOL, kRenameCard, 3}});
    // The grant is made on the server's side, so the game has to run before the client is asked.
    play();
  }

  /// Counts how often it was called.
  engine::Callback action() {
    return {this, [this] { ++actions_; }};
  }
  int actions_ = 0;
};

TEST_F(GameChecksTest, KnowWhatThePlayerHas) {
  struct Case {
    Triple triple;
    bool isMet;
  };
  for (const auto& [triple, isMet] : {
           // Both currencies together make 100 + 50 = 150, so 151 is too much. Gold doesn't stand
           // in for diamonds: 60 of them are missing in spite of the 100 gold.
           Case{{ASSETS, GOLD, 150}, true},  // diamonds stand in for gold
           Case{{ASSETS, GOLD, 151}, false}, Case{{ASSETS, GOLD_AND_DIAMOND, 150}, true},
           Case{{ASSETS, DIAMOND, 60}, false}, Case{{ASSETS, SILVER, 0}, true},
           Case{{TOOL, kRenameCard, 3}, true}, Case{{TOOL, kRenameCard, 4}, false},
           Case{{RECOVER, E_ROLE_RECOVER_ATTR::MANA, 100}, true},
           Case{{PLAYER, E_BASE_ATTR::DH_ID, 1100}, true}, Case{{PLAYER, E_BASE_ATTR::DH_ID, 1200}, false},
           Case{{PLAYER, E_ROLE_ATTR::DUP_PROCESS, 10}, true},
           Case{{PLAYER, E_ROLE_ATTR::DUP_PROCESS, 1000}, false},
           Case{{BUILDING, E_BUILDING_TYPE::TIEJIANGPU, 2}, true},
           Case{{BUILDING, kNoBuilding, 1}, true},  // even without one
           Case{{BUILDING, kNoBuilding, 2}, false},
           Case{{ATTENDANT_TUPO, 5, 0}, false},  // one at least
           Case{{EQUIP, 180111, 0}, false},      // can't be held
       }) {
    EXPECT_EQ(Game->checkEnough(triple), isMet) << triple.type << " " << triple.id << " " << triple.amount;
  }
  // Unlike checkEnough(), getNum() leaves the diamonds out when asked for gold.
  EXPECT_EQ(Game->getNum(ASSETS, GOLD), 100);
  EXPECT_EQ(Game->getNum(ASSETS, GOLD_AND_DIAMOND), 150);
  EXPECT_EQ(Game->getNum(EQUIP, 180111), 0);
}

TEST_F(GameChecksTest, ListsStopAtWhatIsMissing) {
  const Triple missing{PLAYER, E_ROLE_ATTR::DUP_PROCESS, 1000};
  EXPECT_EQ(Game->findUnmet({{TOOL, kRenameCard}, missing, {TOOL, 10002}}), missing);
  EXPECT_TRUE(Game->checkEnoughAndTips({{TOOL, kRenameCard}}, action()));
  EXPECT_TRUE(Game->checkEnoughAndTips({}, action()));
  EXPECT_FALSE(Game->checkEnoughAndTips({{TOOL, kRenameCard}, missing}, action()));
  EXPECT_FALSE(Game->checkEnoughAndTips({{ATTENDANT_TUPO, 3, 5}}, action()));
  // Only the two lists that were met, the empty one among them, have run the action.
  EXPECT_EQ(actions_, 2);
  EXPECT_TRUE(Game->checkSatisfyOne({missing, {TOOL, kRenameCard}}, action()));
  EXPECT_FALSE(Game->checkSatisfyOne({missing}, action()));
  EXPECT_EQ(actions_, 3);
}

TEST_F(GameChecksTest, CostsFindTheCurrencyThatPaysThem) {
  const auto payer = [](double price) {
    return Game->convertGoldAnDiamond2EnougthOne({{ASSETS, GOLD_AND_DIAMOND, price}}).front().id;
  };
  EXPECT_EQ(payer(80), GOLD);
  EXPECT_EQ(payer(120), GOLD_AND_DIAMOND);
  // Leaves 10 gold and 50 diamonds, so a price of 40 is beyond the gold, but diamonds alone cover
  // it.
  server_.player().spend({{ASSETS, GOLD, 90}});
  play();
  EXPECT_EQ(payer(40), DIAMOND);
  // Only 10 of the 30 gold are there. The other 20 become diamonds, added at the end, after the
  // card.
  EXPECT_THAT(Game->attrCom->getTransferList({{ASSETS, GOLD, 30}, {TOOL, kRenameCard}}),
              ElementsAre(Triple{ASSETS, GOLD, 10}, Triple{TOOL, kRenameCard}, Triple{ASSETS, DIAMOND, 20}));
}

}  // namespace
