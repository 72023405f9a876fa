/*
 * Runs a game server inside the test process and pumps it as one of the engine's peers, so both
 * sides advance together. Arriving requests are kept in one list, which the lookup by command
 * filters.
 */
#include "support/LocalServer.h"

#include <algorithm>

#include "Settings.h"
#include "data/LoginDB.h"
#include "lib/ConnectHandler.h"
#include "support/OtherClient.h"
#include "support/ShippedTables.h"
#include "support/TestGame.h"

LocalServer::LocalServer(TestGame& game) {
  loadShippedTables();  // its players need them from the start
  server_ = std::make_unique<server::GameServer>(context_, engine::deviceClock(), engine::realTimeScheduler(),
                                                 0, settings().text("login_key"));
  server_->onRequest = [this](const Frame& request) { requests_.push_back(request); };
  // Reports work while handlers ran or the server is still delivering. The null check matters
  // because stop() empties server_ while this callback stays registered.
  game.engine.peers.push_back([this] { return context_.poll() > 0 || (server_ && server_->isDelivering()); });
  game.game.loginDB->setAccount("lin");
  game.game.connectHandler->setGameSvrIpPort("127.0.0.1", server_->port());
}

// The name must match the account set in the constructor.
server::Player& LocalServer::player() { return server_->getPlayer("lin"); }

std::unique_ptr<OtherClient> LocalServer::join(const std::string& account) {
  auto client = std::make_unique<OtherClient>(*server_);
  client->logIn(account, settings().text("login_key"));
  return client;
}

void LocalServer::answer(const Frame& request, const engine::Value& record) {
  // Reusing the request's command and sequence ties the reply to it.
  session().send(request.command, request.sequence, record);
}

std::vector<Frame> LocalServer::requests(int command) const {
  std::vector<Frame> found;
  std::copy_if(requests_.begin(), requests_.end(), std::back_inserter(found),
               [command](const Frame& request) { return request.command == command; });
  return found;
}
