#pragma once

#include <optional>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"

/// Smelting: so many of one thing make another. All follows from the tables and what lies in the bag.
class SmeltCom : public BaseCom {
 public:
  // --- `SmeltTypeConfig`: types have ids below 10, the sub-types of type 2 are 201, 202 and so on ---
  std::vector<int> getTypeList() const;
  std::vector<int> getSubTypeList(int type) const;
  /// How many things the player can make of a type or sub-type.
  int getAbleToCompoundNum(int type) const;

  // --- recipes, `SmeltConfig` ---
  std::vector<int> getRecipeList(int subType) const;
  static int getTarget(int recipe);
  /// How many one make gives.
  static int getYield(int recipe);
  int getMaxTargetNum(int recipe) const;
  /// What so many makes need.
  static std::vector<Triple> getMaterialList(int recipe, int makes = 1);
  /// What so many makes cost beside the materials; most cost nothing.
  static std::optional<Triple> getCost(int recipe, int makes = 1);
  /// What is missing for one make.
  std::vector<Triple> getLackMaterialList(int recipe) const;

  /// The quantity counts what is made, which comes as pushes.
  void reqSmelt(int recipe, int quantity) { request(Cmd::smelt, {recipe, quantity}); }
  void openSmeltView();
};
