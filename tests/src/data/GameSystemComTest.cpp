/*
 * Checks which systems count as open, how their opening is announced, and how a missing condition
 * is put into words. Each case starts as a newcomer, for whom much is still closed. passStages
 * raises his progress at the server and asks it what is open, and the client announces the news as
 * ON_SYSTEM_OPEN events. It does so only once sytemUpdateEnable has been called.
 */
#include "data/GameSystemCom.h"
#include "server/Player.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

namespace {

using engine::Value;
using namespace E_ROLE_ATTR_TYPE;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

class GameSystemComTest : public PlayTest {
 protected:
  GameSystemComTest() { becomeNewcomer(); }

  // A set drops repeated ids, so if it is as large as the list of events, none was announced
  // twice.
  static std::set<std::int64_t> idsOf(const std::vector<Value>& events) {
    std::set<std::int64_t> ids;
    for (const Value& id : events) ids.insert(id.toInt());
    return ids;
  }
  /// Opens systems that the server decides about.
  void passStages() {
    server_->getPlayer("new").grant({{PLAYER, E_ROLE_ATTR::DUP_PROCESS, 5}});
    systems_.reqSystemOpen();
    // The answer has to arrive before the caller looks at anything.
    play();
  }

  GameSystemCom& systems_ = *Game->gameSystemCom;
};

TEST_F(GameSystemComTest, AnnouncesWhatOpensDuringPlayOnce) {
  systems_.clear();
  const auto opened = listen(GlobalEvent::ON_SYSTEM_OPEN);
  systems_.onSystemStateUpdate();
  EXPECT_TRUE(systems_.isOpenBySystemId(E_SYSTEM_TYPE::HUD));
  EXPECT_FALSE(systems_.isOpenBySystemId(E_SYSTEM_TYPE::CHAT));
  EXPECT_THAT(*opened, IsEmpty());  // the login is still going on

  systems_.sytemUpdateEnable();
  passStages();
  // The second answer says the same as the first and must not announce anything again.
  systems_.reqSystemOpen();
  play();
  EXPECT_FALSE(opened->empty());
  const std::set<std::int64_t> ids = idsOf(*opened);
  EXPECT_EQ(ids.size(), opened->size());
  for (const std::int64_t id : ids) {
    EXPECT_TRUE(systems_.isOpenBySystemId(static_cast<int>(id)));
  }

  Game->resetData();
  EXPECT_FALSE(systems_.isOpenBySystemId(E_SYSTEM_TYPE::HUD));
  EXPECT_FALSE(systems_.checkTrigger());
}

TEST_F(GameSystemComTest, ListenersMayStartTheNextEvaluation) {
  systems_.sytemUpdateEnable();
  const auto opened = listen(GlobalEvent::ON_SYSTEM_OPEN);
  // This listener starts the next evaluation from within the announcement. A system has to count
  // as announced before its listeners are called, or it would be announced over and over.
  engine::events().listen(GlobalEvent::ON_SYSTEM_OPEN,
                          {this, [this](const Value&) { systems_.onSystemStateUpdate(); }});
  passStages();
  EXPECT_FALSE(opened->empty());
  EXPECT_EQ(idsOf(*opened).size(), opened->size());  // each once
}

TEST_F(GameSystemComTest, UnknownSystemsAreClosedAndUnknownTypesOpen) {
  // The same unknown number is closed when taken as a system id and open when taken as a type.
  EXPECT_FALSE(systems_.checkSystemOpenBySysId(987654));
  EXPECT_TRUE(systems_.checkSystemOpen(987654));
  EXPECT_FALSE(systems_.checkSystemOpen(E_SYSTEM_TYPE::CHAT));
  EXPECT_FALSE(systems_.checkDupOpen(2));
  // Neither an unknown target nor an empty one may do harm; there is no result to check.
  systems_.Goto({987654, 1});
  systems_.Goto({});
}

TEST_F(GameSystemComTest, SaysWhatIsMissing) {
  const auto text = [&](const Triple& condition, bool isShort = false) {
    return systems_.getConditionStr(condition, isShort);
  };
  EXPECT_EQ(text({PLAYER, E_BASE_ATTR::LV, 5}), "需要主角5级");
  EXPECT_EQ(text({PLAYER, E_BASE_ATTR::LV, 5}, true), "主角5级");
  EXPECT_EQ(text({PLAYER, E_BASE_ATTR::DH_ID, 1100}), "升至\"炼气入门\"开启");
  EXPECT_THAT(text({PLAYER, E_ROLE_ATTR::DUP_PROCESS, 2}), HasSubstr("1-2"));
  EXPECT_THAT(text({BUILDING, 1, 3}), HasSubstr("3级"));
  EXPECT_THAT(text({SLG_TECH, 1, 2}), HasSubstr("2级"));
  // The first level of a technique is named without a level, the second with it.
  EXPECT_THAT(text({SLG_TECH, 1, 1}), Not(HasSubstr("级")));
  // A condition without words of its own and a stage that doesn't exist fall back on the same
  // text.
  EXPECT_EQ(text({PLAYER, E_ROLE_ATTR::guide_id, 3}), text({PLAYER, E_ROLE_ATTR::DUP_PROCESS, 987654}));
  EXPECT_EQ(text({ASSETS, 0, 5}), "");
  EXPECT_EQ(systems_.getDissatisfyStr({}), "");
}

}  // namespace
