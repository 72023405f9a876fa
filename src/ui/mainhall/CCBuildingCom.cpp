#include "ui/mainhall/CCBuildingCom.h"

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"

static const GameModule entry("ui.mainhall.CCBuildingCom", &GameClass::ccBuildingCom);

namespace {

int levelOf(const Triple& triple) { return static_cast<int>(triple.amount); }

const TripleEntry resources(E_ROLE_ATTR_TYPE::RESOURCE,
                            {
                                .held = [](int id) { return Game->ccBuildingCom->getResourceNum(id); },
                                .show =
                                    [](const Triple&, AttrData& data) {
                                      data.name_color = ColorConfig.color(data.quality).value_or(WHITE);
                                    },
                            });

const TripleEntry buildings(E_ROLE_ATTR_TYPE::BUILDING,
                            {
                                .isEnough =
                                    [](const Triple& triple) {
                                      return Game->ccBuildingCom->checkBuildingLv(triple.id, levelOf(triple));
                                    },
                                .condition =
                                    [](const Triple& triple, bool isShort) {
                                      return stringCfgCom.contentfmt(
                                          isShort ? "building_open_tips_short" : "building_open_tips",
                                          SlgBuildLvConfig.name(triple.id * 100 + levelOf(triple)),
                                          levelOf(triple));
                                    },
                            });

const char* techText(bool isFirstLevel, bool isShort) {
  if (isFirstLevel) return isShort ? "tech_slg_open_tips_short2" : "tech_slg_open_tips2";
  return isShort ? "tech_slg_open_tips_short1" : "tech_slg_open_tips1";
}

const TripleEntry technologies(E_ROLE_ATTR_TYPE::SLG_TECH,
                               {
                                   .isEnough =
                                       [](const Triple& triple) {
                                         return Game->ccBuildingCom->checkTechLv(triple.id, levelOf(triple));
                                       },
                                   .condition =
                                       [](const Triple& triple, bool isShort) {
                                         return stringCfgCom.contentfmt(
                                             techText(levelOf(triple) <= 1, isShort),
                                             SlgTechLvConfig.name(triple.id * 100 + levelOf(triple)),
                                             levelOf(triple));
                                       },
                               });

}  // namespace
