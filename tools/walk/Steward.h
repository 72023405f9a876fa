#pragma once

#include <array>
#include <vector>

#include "walk/Walker.h"

namespace server {
struct Upgrade;
}  // namespace server

/// Looks after a walker's home city.
class Steward {
 public:
  Steward(server::GameServer& server, Walker& walker);

  void work();

 private:
  void collectOutput();
  void makeSoldiers();
  void buildCity();
  void research();
  void train();

  /// The building or technology that the core task asks for; 0 for none.
  int askedFor(int kind);
  int beforeGrowing(int type);
  /// Of the buildings of a type.
  int highestOf(int type);
  void finish(int command, const std::vector<server::Upgrade>& queue, const std::array<int, 3>& tools);

  server::GameServer& server_;
  Walker& walker_;
  server::Player& player_;
};
