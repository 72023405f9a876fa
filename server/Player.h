#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "server/States.h"
#include "server/Tie.h"
#include "server/Wish.h"
#include "types/Triple.h"

namespace server {

class Session;
struct KeptPlayer;

/// Somebody who lives in this world, with or without a client.
class Player : public engine::Object {
 public:
  Player(int number, std::string account, bool isNew)
      : id(number), isNewcomer(isNew), name(std::move(account)) {}

  const int id;
  /// He begins with nothing, not even a role. All others have come far, so that nearly everything is open to
  /// them.
  bool isNewcomer;
  std::string name;
  int gender = 0;           // 1 male, 2 female, 0 while the role isn't made
  int league = 0;           // 0 for none
  std::map<int, int> worn;  // his looks, by `E_ROLE_SHAPE_TYPE`
  engine::Weak<Session> session;
  double lastSeen = 0;  // while there is no session

  /// What others see of him, under each of the names that messages have for it.
  engine::Value describe() const;
  std::map<int, Tie> ties;  // with others, by their ids
  Daily<Wish> wish;

  /// What a feature keeps about him, in a type of its own: `player.of<Letters>()`.
  template <class State>
  State& of() {
    return states_.of<State>();
  }

  /// All that lasts of him.
  KeptPlayer pack();
  void unpack(const KeptPlayer& kept);
  // As a `KEPT` line would say it, were they public.
  friend auto fieldsOf(Player& kept) {
    return std::tie(kept.isNewcomer, kept.name, kept.gender, kept.league, kept.worn, kept.lastSeen, kept.ties,
                    kept.wish, kept.amounts_);
  }
  friend constexpr std::string_view namesOf(const Player& /*kept*/) {
    return "isNewcomer, name, gender, league, worn, lastSeen, ties, wish, amounts";
  }

  /// Tells the client, if there is one, without having been asked.
  void push(int command, const engine::Value& record) const;
  /// Pushes the reason, a 10007001 to 10007003, and ends the connection.
  void kick(int reason);

  // --- what the player holds: currencies, attributes, items ... ---
  std::int64_t has(int type, int subtype) const;
  /// Features take out what they keep as records.
  engine::Handler<void(std::vector<Triple>& gains, int source)> takeRecords;
  /// Both push what has changed, with the `E_SOURCE` that caused it.
  void grant(const std::vector<Triple>& gains, int source = 0);
  /// All or nothing: gives 0, or the result code that names what is short. Diamonds stand in for gold.
  int spend(const std::vector<Triple>& costs, int source = 0);

  /// As the protocol lists them.
  engine::Value listAmounts() const;
  engine::Value listResources() const;
  engine::Value listTools() const;

 private:
  using Kind = std::pair<int, int>;  // type and subtype
  using Amounts = std::map<Kind, std::int64_t>;
  void change(const Amounts& differences, int source);

  Amounts amounts_;
  States states_;
  States::Packed self_;  // of the fields here
};

}  // namespace server
