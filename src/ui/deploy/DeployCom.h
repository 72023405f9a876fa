#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The lineups: requests and screens.
class DeployCom : public Module {
 public:
  /// The lineup of a kind, an `E_DEPLOY_TYPE`.
  void reqDeployTroopsData(int /*kind*/) { NOT_BUILT(); }
  /// A team on the world map, counted from 1.
  void reqSLGDeployTroopsData(int /*team*/) { NOT_BUILT(); }
  void reqNormalDupSoliderNum() { NOT_BUILT(); }
};
