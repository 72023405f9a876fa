#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"

namespace server {

class Session;

/// So much of one thing; type and subtype are those of `E_ROLE_ATTR_TYPE`.
struct Amount {
  int type;
  int subtype;
  std::int64_t number;
};

/// Somebody who lives in this world, with or without a client.
class Player : public engine::Object {
 public:
  Player(int number, std::string account) : id(number), name(std::move(account)) {}

  const int id;
  std::string name;
  engine::Weak<Session> session;

  /// Tells the client, if there is one, without having been asked.
  void push(int command, const engine::Value& record) const;
  /// Pushes the reason, a 10007001 to 10007003, and ends the connection.
  void kick(int reason);

  std::int64_t has(int type, int subtype) const;
  /// Both push what has changed, with the `E_SOURCE` that caused it.
  void grant(const std::vector<Amount>& gains, int source = 0) { change(gains, 1, source); }
  /// All or nothing: false when anything is short.
  bool spend(const std::vector<Amount>& costs, int source = 0) { return change(costs, -1, source); }
  /// What the player holds, as the protocol lists it.
  engine::Value listAmounts() const;

 private:
  bool change(const std::vector<Amount>& amounts, int sign, int source);

  std::map<std::pair<int, int>, std::int64_t> amounts_;
};

}  // namespace server
