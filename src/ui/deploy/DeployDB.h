#pragma once

#include <string>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"

/// The kinds of lineups.
namespace E_DEPLOY_TYPE {
enum Type {
  ATTENDANT = 0,   // the main lineup of companions
  BOW = 1,         // the arena
  BOW_SS_DEF = 5,  // the defence in the ranked arena
};
}  // namespace E_DEPLOY_TYPE

/// A lineup.
struct DeployList {
  std::vector<int> pos;  // the companion in each position, 0 for none
};

/// The lineups.
class DeployDB : public Module {
 public:
  /// The lineup of a kind, an `E_DEPLOY_TYPE`.
  DeployList getDeployListByType(int /*type*/) const { NOT_BUILT({}); }

  // --- which positions are open, from 1 ---
  bool checkThisPosOpen(int position) const;
  static std::string getSlgPosOpenCondStr(int position);
};
