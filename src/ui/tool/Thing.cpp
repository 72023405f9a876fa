#include "ui/tool/Thing.h"

#include "GameClass.h"
#include "data/AttrCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "ui/common/ItemCell.h"

void showThing(engine::Widget& panel, const Triple& thing) {
  addToolAttr(panel, thing, ItemTap::nothing);
  engine::get<engine::Text>(panel, "labDes").setString(Game->attrCom->getAttrData(thing).desc);
}
