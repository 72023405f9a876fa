#include "ui/mainhall/CCBuildingCom.h"

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/common/ComTipUI.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

static const GameModule gameModule("ui.mainhall.CCBuildingCom", &GameClass::ccBuildingCom);

namespace {

int levelOf(const Triple& triple) { return static_cast<int>(triple.amount); }

void showResource(const Triple&, AttrData& data) {
  data.name_color = ColorConfig.color(data.quality).value_or(WHITE);
}

std::string tellBuilding(const Triple& triple, bool isShort) {
  const int level = levelOf(triple);
  return stringCfgCom.contentfmt(isShort ? "building_open_tips_short" : "building_open_tips",
                                 SlgBuildLvConfig.name(triple.id * 100 + level), level);
}

/// At the first level a technology is only researched.
std::string tellTechnology(const Triple& triple, bool isShort) {
  const int level = levelOf(triple);
  const std::string& name = SlgTechLvConfig.name(triple.id * 100 + level);
  if (level > 1) {
    return stringCfgCom.contentfmt(isShort ? "tech_slg_open_tips_short1" : "tech_slg_open_tips1", name,
                                   level);
  }
  return stringCfgCom.contentfmt(isShort ? "tech_slg_open_tips_short2" : "tech_slg_open_tips2", name);
}

const TripleEntry resources(E_ROLE_ATTR_TYPE::RESOURCE,
                            {.held = [](int id) { return Game->ccBuildingCom->getResourceNum(id); },
                             .show = showResource});

const TripleEntry buildings(
    E_ROLE_ATTR_TYPE::BUILDING,
    {
        .isEnough = [](const Triple& it) { return Game->ccBuildingCom->checkBuildingLv(it.id, levelOf(it)); },
        .condition = tellBuilding,
    });

const TripleEntry technologies(
    E_ROLE_ATTR_TYPE::SLG_TECH,
    {
        .isEnough = [](const Triple& it) { return Game->ccBuildingCom->checkTechLv(it.id, levelOf(it)); },
        .condition = tellTechnology,
    });

/// The building's menu opens for the argument of the jump, or always for the same one.
SystemKind toBuilding(int building) {
  return {.openFor = [building](int argument) { Game->ccBuildingCom->jumpToBuilding(building, argument); }};
}
SystemKind toBuilding(int building, int always) {
  return {.open = [=](int) { Game->ccBuildingCom->jumpToBuilding(building, always); }};
}
const SystemKind kArena{
    .open = [](int page) { Game->ccBuildingCom->jumpToBuilding(E_BUILDING::DOUFATAI, page); }};

const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::BOW, kArena},
    {E_SYSTEM_TYPE::BOW_SS, kArena},
    {E_SYSTEM_TYPE::LING_SHAN, kArena},
    {E_SYSTEM_TYPE::SLG_BUILDING_TIEJIANGPU, toBuilding(E_BUILDING::DONGFU, 3)},
    {E_SYSTEM_TYPE::SLG_BUILDING_CANGKU, toBuilding(E_BUILDING::DONGFU, 2)},
    {E_SYSTEM_TYPE::TREE, toBuilding(E_BUILDING::GUSHU)},
    {E_SYSTEM_TYPE::SLG_BUILDING_DONGFU, toBuilding(E_BUILDING::DONGFU)},
    {E_SYSTEM_TYPE::SLG_BUILDING_ZIJING, toBuilding(E_BUILDING::ZIKUANG)},
    {E_SYSTEM_TYPE::SLG_BUILDING_XIANCAO, toBuilding(E_BUILDING::XIANCAO)},
    {E_SYSTEM_TYPE::SLG_BUILDING_XIANQUAN, toBuilding(E_BUILDING::XIANQUAN)},
    {E_SYSTEM_TYPE::SLG_BUILDING_SHUZHUO, toBuilding(E_BUILDING::TARNPOMELI)},
    {E_SYSTEM_TYPE::SLG_BUILDING_FUZHOUSHU, toBuilding(E_BUILDING::PEN)},
    {E_SYSTEM_TYPE::SLG_BUILDING_XINALINGSHU, toBuilding(E_BUILDING::BOOK)},
    {E_SYSTEM_TYPE::SLG_BUILDING_TPM_OPT, toBuilding(E_BUILDING::TARNPOMELI)},
    {E_SYSTEM_TYPE::SLG_BUILDING_JULINGTAI, toBuilding(E_BUILDING::JULINGTAI)},
};

}  // namespace

CCBuildingCom::CCBuildingCom() {
  commands({{31000, {always([this](const Reply& reply) { readCity(reply.data); }), callback()}}});
  pushes(
      {{31006, {[this](const Reply& push) { soldierNum_ = push.data["soldier_num"].toInt(); }, notify()}}});
}

void CCBuildingCom::clear() {
  buildings_.clear();
  technologies_.clear();
  resources_.clear();
  soldierNum_ = 0;
}

void CCBuildingCom::readCity(const Value& city) {
  clear();
  const auto levels = [](const Value& list) {
    std::map<int, int> read;
    for (const Value& built : list.items()) {
      read[built["id"].toInt<int>()] = built["lv"].toInt<int>();
    }
    return read;
  };
  technologies_ = levels(city["tech_info"]);
  buildings_ = levels(city["building"]);
  for (const Value& resource : city["resource"].items()) {
    resources_[resource["id"].toInt<int>()] = resource["num"].toInt();
  }
  soldierNum_ = city["soldier_num"].toInt();
  Game->dispatchCustomEvent(GlobalEvent::ON_BUILDING_UPDATE);
}

int CCBuildingCom::getFirstBuildingId(int type) const {
  constexpr int kMost = 9;
  int highest = type * 10 + 1;
  for (int id = highest; id <= type * 10 + kMost && getBuildingLv(id) > 0; ++id) {
    if (getBuildingLv(id) > getBuildingLv(highest)) highest = id;
  }
  return highest;
}

int CCBuildingCom::getBuildingLv(int building) const {
  const auto found = buildings_.find(building);
  return found == buildings_.end() ? 0 : found->second;
}

bool CCBuildingCom::checkBuildingLv(int type, int level) const {
  return std::max(getBuildingLv(getFirstBuildingId(type)), 1) >= level;
}

bool CCBuildingCom::checkTechLv(int technology, int level) const {
  const auto found = technologies_.find(technology);
  return (found == technologies_.end() ? 0 : found->second) >= level;
}

std::int64_t CCBuildingCom::getResourceNum(int resource) const {
  const auto found = resources_.find(resource);
  return found == resources_.end() ? 0 : found->second;
}

std::int64_t CCBuildingCom::getSoldierMaxNum() const { return Game->slgCom->getParams().soldier_max; }

int CCBuildingCom::getSoldierGrade() const { return Game->slgCom->getParams().soldier_lv; }

void CCBuildingCom::askToMakeSoldiers() {
  askFirst(stringCfgCom.content("slg_team_no_soldier"), {this, [this] { openMakeSoldierPanel(); }});
}
