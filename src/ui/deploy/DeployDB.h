#pragma once

#include <array>
#include <cstdint>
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
  std::array<std::int64_t, 3> talisman_list{};
};

/// The lineups.
class DeployDB : public Module {
 public:
  /// The lineup of a kind, an `E_DEPLOY_TYPE`.
  DeployList getDeployListByType(int /*type*/) const { NOT_BUILT({}); }
  DeployList getDeploySLGList(int /*team*/) const { NOT_BUILT({}); }
  bool checkTalismanIsInDeploy(std::int64_t /*talisman*/, int /*type*/) const { NOT_BUILT({}); }
  bool checkThisTalismanPosOpen(int /*slot*/ = 1) const { NOT_BUILT({}); }
};
