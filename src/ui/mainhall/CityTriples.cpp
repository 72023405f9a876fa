// What costs and conditions mean that name the city's resources, buildings and technologies.

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"
#include "ui/mainhall/CCBuildingCom.h"

namespace {

// For buildings and technologies the amount of a triple is a level that must be reached, not a
// quantity to be paid.
int levelOf(const Triple& triple) { return static_cast<int>(triple.amount); }

void showResource(const Triple&, AttrData& data) {
  // A quality without a colour in the table gives a white name.
  data.name_color = ColorConfig.color(data.quality).value_or(WHITE);
}

// The id is a building type here, and the name comes from the row of the level asked for. The
// short and the long text get the same two values.
std::string tellBuilding(const Triple& triple, bool isShort) {
  const int level = levelOf(triple);
  return stringCfgCom.contentfmt(isShort ? "building_open_tips_short" : "building_open_tips",
                                 SlgBuildLvConfig.name(getBuildingLvidByType(triple.id, level)), level);
}

/// At the first level a technology is only researched.
std::string tellTechnology(const Triple& triple, bool isShort) {
  const int level = levelOf(triple);
  const std::string& name = SlgTechLvConfig.name(getTechLvid(triple.id, level));
  // From level 2 on the text names the level; for level 1 it gets the name alone.
  if (level > 1) {
    return stringCfgCom.contentfmt(isShort ? "tech_slg_open_tips_short1" : "tech_slg_open_tips1", name,
                                   level);
  }
  return stringCfgCom.contentfmt(isShort ? "tech_slg_open_tips_short2" : "tech_slg_open_tips2", name);
}

// The lambdas of these static entries reach for Game only when they are called, not while the
// entries are being built.
const TripleEntry resourcesEntry(E_ROLE_ATTR_TYPE::RESOURCE,
                                 {.held = [](int id) { return Game->ccBuildingCom->getResourceNum(id); },
                                  .show = showResource});

// A triple with id 3 and amount 5 is met when the building that getFirstBuildingId picks for type
// 3 has at least level 5.
const TripleEntry buildingsEntry(
    E_ROLE_ATTR_TYPE::BUILDING,
    {
        .isEnough = [](const Triple& it) { return Game->ccBuildingCom->checkBuildingLv(it.id, levelOf(it)); },
        .condition = tellBuilding,
    });

// The id is the technology itself. One that was never researched counts as level 0, so an amount
// of 1 asks for the research.
const TripleEntry technologiesEntry(
    E_ROLE_ATTR_TYPE::SLG_TECH,
    {
        .isEnough = [](const Triple& it) { return Game->ccBuildingCom->checkTechLv(it.id, levelOf(it)); },
        .condition = tellTechnology,
    });

}  // namespace
