/*
 * Plays an effect on a building in the open home view when a change is named. playChange looks the
 * name up in kChanges, takes the building's widget name from HomeViewConfig and searches the
 * view's nodes for it.
 */
#include <map>

#include "config/HomeViewConfig.h"
#include "engine/core/Log.h"
#include "engine/scene/Node.h"
#include "types/HallBuildingType.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/UIer.h"
#include "ui/mainhall/HallCom.h"

namespace {

struct Change {
  E_BUILDING::Type building;
  const char* effect;
};
const std::map<std::string, Change, std::less<>> kChanges{
    {"treeGrowUp", {E_BUILDING::GUSHU, "tree_grow"}},
    {"leafAppear", {E_BUILDING::GUSHU, "tree_leaves"}},
    {"repairDone", {E_BUILDING::JIJIE, "building_up"}},
    {"repairFail", {E_BUILDING::JIJIE, "building_up"}},
};

/// The landscape has several layers, and any of them may hold the building.
engine::Node* findBelow(const engine::Node& node, const std::string& name) {
  // Direct children come before deeper ones. Below them the search follows one branch to its end
  // before it tries the next, so the first node found with the name wins.
  if (engine::Node* const child = node.getChildByName(name)) return child;
  for (const auto& child : node.getChildren()) {
    if (engine::Node* const found = findBelow(*child, name)) return found;
  }
  return nullptr;
}

}  // namespace

void HallCom::playChange(const std::string& change) {
  const auto known = kChanges.find(change);
  const UIer* const view = getView("HomeView");
  // An unknown change or a closed home view is passed over silently.
  if (known == kChanges.end() || !view) return;
  engine::Node* const building = findBelow(*view, HomeViewConfig.widget(known->second.building));
  if (building) playEffect(*building, known->second.effect);
}
