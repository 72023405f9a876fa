#pragma once

#include "Module.h"
#include "NotBuilt.h"

namespace engine {
class Node;
}

/// Equipment: requests and screens.
class EquipCom : public Module {
 public:
  /// The bag of equipment.
  void openEquipToolUI() { NOT_BUILT(); }
  void reqEquipInfo() { NOT_BUILT(); }
  void reqEquipDeployInfo() { NOT_BUILT(); }

  /// What the lineup wears, as a page of another screen.
  void openCCEquipDeployUI(engine::Node& /*page*/) { NOT_BUILT(); }
  /// A piece that nobody owns, by its key in `EquipmentConfig`.
  void openEquipDetailUI(int /*equipment*/) { NOT_BUILT(); }
};
