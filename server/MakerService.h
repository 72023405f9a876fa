#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Downloads.h"
#include "server/VoiceStorage.h"
#include "server/WebServer.h"

namespace engine {
class Scheduler;
}

namespace server {

class GameServer;

/// Answers as the maker's web service does: server list, notice board, coupons, telemetry, test top-ups,
/// downloads and voice messages.
class MakerService : public engine::Object {
 public:
  /// Late answers wait on `timers`. The salt signs requests. The servers in the list are at `gamePort`.
  MakerService(asio::io_context& context, engine::Scheduler& timers, unsigned short port, std::string salt,
               unsigned short gamePort = 7081);
  std::string address() const;

  /// How a path answers instead of well.
  struct Behaviour {
    int status = 200;
    double delay = 0;  // seconds
    bool silent = false;
    std::optional<std::string> body;
    std::size_t cut = std::string::npos;  // bytes of the body, after which the connection breaks
  };
  std::map<std::string, Behaviour> behaviours;

  /// Where test top-ups and coupons end.
  engine::Weak<GameServer> game;
  /// The fields of the server list's reply; "data" holds the servers.
  engine::Value channel;
  std::string board;
  Downloads downloads;
  VoiceStorage voices;
  /// Codes that can still be redeemed.
  std::set<std::string> coupons{"QINGYA"};
  /// The telemetry points in the order of their arrival.
  std::vector<std::string> points;

 private:
  void handle(const WebRequest& request, const WebServer::Answer& answer);
  WebReply listServers(const WebRequest& request);
  WebReply showBoard(const WebRequest& request);
  WebReply notePoint(const WebRequest& request);
  WebReply redeemCoupon(const WebRequest& request);
  WebReply topUp(const WebRequest& request);
  WebReply signVoice(const WebRequest& request);

  struct Route;
  static const std::map<std::string, Route> kRoutes;

  engine::Scheduler& timers_;
  std::string salt_;
  std::vector<WebServer::Answer> unanswered_;  // kept, or their connections would close
  WebServer web_;
};

}  // namespace server
