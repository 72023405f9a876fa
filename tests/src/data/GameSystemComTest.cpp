#include "config/GameSystemConfig.h"
#include "data/GameSystemCom.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

namespace {

using engine::Value;
using namespace E_ROLE_ATTR_TYPE;
using ::testing::AllOf;
using ::testing::Contains;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

class GameSystemComTest : public PlayTest {
 protected:
  /// The first system that the server opens.
  static int serversSystem() {
    for (const std::int64_t id : GameSystemConfig.getIds()) {
      if (GameSystemConfig.from_server(id) > 0) return static_cast<int>(id);
    }
    return 0;
  }
  void openByServer(int id) {
    server_.player().push(11040, Value::record({{"func_list", Value::list({id})}}));
    play();
  }
  GameSystemCom& systems_ = *Game->gameSystemCom;
};

TEST_F(GameSystemComTest, AnnouncesWhatOpensDuringPlayOnce) {
  const auto opened = listen(GlobalEvent::ON_SYSTEM_OPEN);
  systems_.onSystemStateUpdate();
  EXPECT_TRUE(systems_.isOpenBySystemId(E_SYSTEM_TYPE::HUD));
  EXPECT_FALSE(systems_.isOpenBySystemId(E_SYSTEM_TYPE::CHAT));
  EXPECT_THAT(*opened, IsEmpty());  // the login is still going on

  systems_.sytemUpdateEnable();
  const int system = serversSystem();
  ASSERT_NE(system, 0);
  EXPECT_FALSE(systems_.checkSystemOpenBySysId(system));
  openByServer(system);
  openByServer(system);
  EXPECT_TRUE(systems_.checkSystemOpenBySysId(system));
  EXPECT_THAT(*opened, testing::ElementsAre(Value(system)));

  Game->resetData();
  EXPECT_FALSE(systems_.isOpenBySystemId(system));
  EXPECT_FALSE(systems_.checkTrigger());
}

TEST_F(GameSystemComTest, ListenersMayStartTheNextEvaluation) {
  systems_.sytemUpdateEnable();
  std::map<std::int64_t, int> announced;
  engine::events().listen(GlobalEvent::ON_SYSTEM_OPEN, {this, [&](const Value& id) {
                                                          ++announced[id.toInt()];
                                                          systems_.onSystemStateUpdate();
                                                        }});
  systems_.onSystemStateUpdate();
  EXPECT_FALSE(announced.empty());
  for (const auto& [id, times] : announced) EXPECT_EQ(times, 1) << id;
}

TEST_F(GameSystemComTest, UnknownSystemsAreClosedAndUnknownTypesOpen) {
  EXPECT_FALSE(systems_.checkSystemOpenBySysId(987654));
  EXPECT_TRUE(systems_.checkSystemOpen(987654));
  EXPECT_FALSE(systems_.checkSystemOpen(E_SYSTEM_TYPE::CHAT));
  EXPECT_FALSE(systems_.checkDupOpen(2));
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
  EXPECT_THAT(text({SLG_TECH, 1, 1}), Not(HasSubstr("级")));
  EXPECT_EQ(text({PLAYER, E_ROLE_ATTR::guide_id, 3}), text({PLAYER, E_ROLE_ATTR::DUP_PROCESS, 987654}));
  EXPECT_EQ(text({ASSETS, 0, 5}), "");
  EXPECT_EQ(systems_.getDissatisfyStr({}), "");
}

}  // namespace
