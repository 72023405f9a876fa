#include "support/PlayTest.h"

#include "config/ItemConfig.h"
#include "data/ConfigCom.h"
#include "data/StringCfgCom.h"
#include "engine/scene/EventDispatcher.h"
#include "types/CommType.h"

PlayTest::PlayTest() {
  if (!ItemConfig.isLoaded()) ConfigCom::InitAll();  // they stay from test to test
  stringCfgCom.load();
  Game->initGameModule();
  Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  netCom->startSchedule();
  Game->initNetWork();
  play(0.3);
}

std::shared_ptr<std::vector<engine::Value>> PlayTest::listen(std::string_view event) {
  auto heard = std::make_shared<std::vector<engine::Value>>();
  engine::events().listen(event, {this, [heard](const engine::Value& data) { heard->push_back(data); }});
  return heard;
}
