/*
 * Joins the parts of a cost as name*number, with the separator before each part but the first.
 */
#include "ui/common/CostText.h"

#include "GameClass.h"
#include "data/AttrCom.h"

std::string costText(const std::vector<Triple>& cost) {
  std::string text;
  for (const Triple& part : cost) {
    const AttrData data = Game->attrCom->getAttrData(part);
    text += (text.empty() ? "" : "、") + data.name + "*" + data.num;
  }
  return text;
}
