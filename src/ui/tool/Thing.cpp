/*
 * Writes a thing's cell, description and use conditions into widgets that the caller passes in,
 * with the texts taken from attrCom and gameSystemCom.
 */
#include "ui/tool/Thing.h"

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/ItemCell.h"

void showThing(engine::Widget& panel, const Triple& thing) {
  addToolAttr(panel, thing, ItemTap::nothing);
  engine::get<engine::Text>(panel, "labDes").setString(Game->attrCom->getAttrData(thing).desc);
}

void showUseConditions(engine::Text& label, const Triple& thing) {
  std::string conditions;
  const std::vector<Triple> needed = Game->attrCom->getAttrData(thing).condition;
  for (const Triple& condition : needed) {
    // The break goes in only once there is text, so a thing without conditions gives an empty
    // label.
    if (!conditions.empty()) conditions += '\n';
    conditions += Game->gameSystemCom->getConditionStr(condition);
  }
  label.setString(conditions);
  // With nothing unmet the label keeps the color it already had.
  if (Game->findUnmet(needed)) changeColor(label, Game->gameSystemCom->getConditionColor(needed));
}
