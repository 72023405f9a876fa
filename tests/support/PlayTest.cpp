/*
 * Brings the game up to a logged-in player: texts and modules first, then the network, then some
 * play time for the login to pass.
 */
#include "support/PlayTest.h"

#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/scene/EventDispatcher.h"
#include "types/CommType.h"
#include "ui/guide/story/StoryExecutor.h"

PlayTest::PlayTest() {
  stringCfgCom.load();
  Game->initGameModule();
  Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  netCom->startSchedule();
  Game->initNetWork();
  play(0.3);
}

void PlayTest::becomeNewcomer() {
  Game->resetData();
  // The account changes before the connection closes, so that the next login uses it.
  Game->loginDB->setAccount("new");
  Game->closeNetWork();
  play(0.3);
}

void PlayTest::skipTales() {
  // The answer is replaced before the request that fetches it goes out.
  server_->commands[11051] = [](server::Player&, const engine::Value&) {
    return engine::Value::record({{"id", 99999}});
  };
  Game->storyCom->c2sGetStoryPrgs();
  play();
}

std::shared_ptr<std::vector<engine::Value>> PlayTest::listen(std::string_view event) {
  // The listener shares ownership of the list, so it can still write after the test drops its
  // pointer.
  auto heard = std::make_shared<std::vector<engine::Value>>();
  engine::events().listen(event, {this, [heard](const engine::Value& data) { heard->push_back(data); }});
  return heard;
}
