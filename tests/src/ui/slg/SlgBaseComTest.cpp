/*
 * Gives the client made-up answers to command 31025 and checks what it makes of them: factors, a
 * repeated request and events. Two of the tests go through answer(), which replaces the server's
 * handler and lets the reply arrive, and then read Game->slgCom. Listeners are set up between two
 * answers, so they hear of the second alone.
 */
#include "lib/protocol/Commands.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

using engine::Value;
using testing::SizeIs;

class SlgBaseComTest : public PlayTest {
 protected:
  // The handler keeps its own copy of the parameters and stays until the next call replaces it.
  void answer(const Value& parameters) {
    server_->commands[31025] = [parameters](server::Player&, const Value&) { return parameters; };
    Game->slgCom->reqParams();
    play();
  }
};

TEST_F(SlgBaseComTest, WhatIsAddedBecomesAFactor) {
  const auto one = [](int id, int value) {
    return Value::list({Value::record({{"id", id}, {"value", value}})});
  };
  // Additions count in ten-thousandths. A speed divides, so 2500 gives 1 / 1.25 = 0.8; loading
  // multiplies, so 5000 gives 1.5. The amount in res_max is taken as it is.
  answer(Value::record({{"build_speed", 2500},
                        {"loading", 5000},
                        {"collect_speed", one(0, 2000)},
                        {"res_per_hour", one(E_BUILDING_SOURCE::GRASS, 1000)},
                        {"res_max", one(E_BUILDING_SOURCE::GRASS, 700)}}));
  const SlgParams& parameters = Game->slgCom->getParams();
  EXPECT_DOUBLE_EQ(parameters.build_speed, 0.8);
  // It wasn't in the answer, and a missing addition leaves the factor at 1.
  EXPECT_DOUBLE_EQ(parameters.tech_speed, 1);
  EXPECT_DOUBLE_EQ(parameters.loading, 1.5);
  EXPECT_DOUBLE_EQ(parameters.res_per_hour.at(E_BUILDING_SOURCE::GRASS), 1.1);
  EXPECT_EQ(parameters.res_max.at(E_BUILDING_SOURCE::GRASS), 700);
  const Triple silver{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 100};
  const Triple grass{E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::GRASS, 100};
  // The entry with id 0 lifts silver to 100 * 1.2; grass has no entry and stays at 100.
  EXPECT_DOUBLE_EQ(Game->slgCom->calcCollectSpeed(silver), 120);
  EXPECT_DOUBLE_EQ(Game->slgCom->calcCollectSpeed(grass), 100);
}

TEST_F(SlgBaseComTest, PrivilegesComeWithTheVipLevel) {
  const auto count = [this] { return server_.requests(Cmd::slg_params).size(); };
  const std::size_t before = count();
  Game->dispatchCustomEvent(GlobalEvent::ON_ROLE_VIP_UPGRADE, 1);
  play();
  EXPECT_EQ(count(), before + 1);
}

TEST_F(SlgBaseComTest, OnlyWhatHasChangedIsTold) {
  answer(Value::record({{"equip_limit", 20}, {"soldier_max", 3000}}));
  const auto smith = listen(GlobalEvent::ON_EQUIP_MAX_LV_CHANGE);
  const auto barracks = listen(GlobalEvent::ON_SOLDIER_MAX_CHANGE);
  const auto any = listen(GlobalEvent::ON_SLG_PARAMS_CHANGE);
  // Two values differ from the first answer, yet the general event comes once, with the old and
  // new values together.
  answer(Value::record({{"equip_limit", 20}, {"soldier_max", 3500}, {"exp_min", 60}}));
  EXPECT_THAT(*smith, SizeIs(0));
  EXPECT_THAT(*barracks, SizeIs(1));
  ASSERT_THAT(*any, SizeIs(1));
  EXPECT_EQ(any->front()["old"]["soldier_max"], 3000);
  EXPECT_EQ(any->front()["new"]["soldier_max"], 3500);
}

}  // namespace
