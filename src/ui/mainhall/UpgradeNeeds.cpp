/*
 * Lists what stands between a building or technology and its next level, and draws one such need
 * in a row. getUpgradeNeeds gathers running jobs first and then the entries of the config row; a
 * need keeps only its type and numbers. showUpgradeNeed turns it into a Look through lookOf and
 * writes that into the cell. Levels and amounts held are read at that moment, so a cell must be
 * shown again to follow a change.
 */
#include "ui/mainhall/UpgradeNeeds.h"

#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "config/SlgTechTreeConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/JobRow.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Widget;

namespace {

/// A level that is asked for, beside the one that there is.
std::string noteOfLevel(const Triple& needed, int held) {
  return stringCfgCom.contentfmt("slg_building_limit_lv", static_cast<int>(needed.amount), held);
}

/// How a need shows.
struct Look {
  std::string icon;
  std::string name;
  std::string note;
  bool isMet = false;
  std::string goTitle;
  engine::Callback go;
};

/// Buildings begin with their conditions, technologies with what must be there first.
template <class Row>
void addNeeds(std::vector<UpgradeNeed>& needs, const Row& row) {
  // Of the two row types only technologies have up_need_tech, so its presence tells them apart at
  // compile time. The block that reads it needs if constexpr, since it wouldn't compile for a
  // building; the plain ifs around addConditions compile for both and only set the order.
  constexpr bool isTechnology = requires { row.up_need_tech; };
  const auto addConditions = [&] {
    for (const Triple& condition : row.up_condition)
      needs.push_back({E_BUILDING_CONDTION_TYPE::NORMAL, condition});
  };
  if (!isTechnology) addConditions();
  for (const Pair& building : row.up_need_builds) {
    needs.push_back({E_BUILDING_CONDTION_TYPE::BUILDING,
                     {E_ROLE_ATTR_TYPE::BUILDING, static_cast<int>(building.first),
                      static_cast<double>(building.second)}});
  }
  if constexpr (isTechnology) {
    for (const Pair& technology : row.up_need_tech) {
      needs.push_back({E_BUILDING_CONDTION_TYPE::TECH,
                       {E_ROLE_ATTR_TYPE::SLG_TECH, static_cast<int>(technology.first),
                        static_cast<double>(technology.second)}});
    }
  }
  if (isTechnology) addConditions();
  for (const Triple& resource : row.up_need_reource)
    needs.push_back({E_BUILDING_CONDTION_TYPE::RESOURCE, resource});
}

Look lookOfJob(int kind, int id) {
  const bool isBuilding = kind == E_UPGRADE_KIND::BUILDING;
  const std::int64_t lvid =
      isBuilding ? city().getBuildingData(id).getLvid() : city().getTechData(id).getLvid();
  const std::string time = getTimeOfJob(kind, id);
  // When the time is over but the job is still in the queue, the text of getTimeOfJob stands
  // alone, without the words for an upgrade in progress. isMet stays false, so the button shows in
  // both cases.
  const bool isRunning = city().getQueue(kind).getTime(id).left > 0;
  return {.icon = isBuilding ? SlgBuildLvConfig.imgName(lvid) : SlgTechLvConfig.imgName(lvid),
          .name = isBuilding ? SlgBuildLvConfig.name(lvid) : SlgTechLvConfig.name(lvid),
          .note = isRunning ? stringCfgCom.contentfmt("slg_building_grade_process", time) : time};
}

Look lookOfBuilding(const Triple& needed, const engine::Callback& leave) {
  // The need names a type of building, not a building. Picture, name and level come from the first
  // one of that type, while isMet is asked by the type itself.
  const int id = city().getFirstBuildingId(needed.id);
  const std::int64_t lvid = city().getBuildingData(id).getLvid();
  // The callback outlives this call, so it holds copies of the id and of leave.
  const auto go = [id, leave] {
    // Asked before leave, so that the screen stays when the building is still locked.
    if (!city().isUnlocked(id, true)) return;
    leave();
    city().openLevelUpPanelBySlgBuildgingType(getBuildingType(id), id);
  };
  return {.icon = SlgBuildLvConfig.imgName(lvid),
          .name = SlgBuildLvConfig.name(lvid),
          .note = noteOfLevel(needed, city().getBuildingLv(id)),
          .isMet = city().checkBuildingLv(needed.id, static_cast<int>(needed.amount)),
          .goTitle = "slg_building_go",
          .go = {&city(), go}};
}

Look lookOfTechnology(const Triple& needed, const engine::Callback& leave) {
  constexpr int kOpenEnd = 9999;
  const TechData technology = city().getTechData(needed.id);
  // Carries the technology as it was when the row was drawn, and the panel opens with that level.
  const auto go = [technology, leave] {
    leave();
    city().openTechLevelUpPanel({technology.id, technology.lv, kOpenEnd});
  };
  return {.icon = SlgTechLvConfig.imgName(technology.getLvid()),
          .name = SlgTechLvConfig.name(technology.getLvid()),
          .note = noteOfLevel(needed, technology.lv),
          .isMet = technology.lv >= needed.amount,
          .goTitle = "slg_building_go",
          .go = {&city(), go}};
}

Look lookOfThing(const UpgradeNeed& need) {
  constexpr double kLongest = 100'000;  // that is written in full
  const auto amount = [](double number) {
    const auto whole = static_cast<std::int64_t>(number);
    // 100000 is written out; 100001 already goes through unitConvert.
    return number > kLongest ? common_util::unitConvert(whole) : std::to_string(whole);
  };
  const auto held = static_cast<double>(city().getResourceNum(need.what.id));
  // Resources show the amount held against the amount needed; other conditions bring their text
  // from getConditionStr. Both lead to the ways to gain the thing, without calling leave.
  const bool isResource = need.type == E_BUILDING_CONDTION_TYPE::RESOURCE;
  return {.icon = Game->attrCom->getIcon(need.what),
          .name = Game->attrCom->getName(need.what),
          .note = isResource ? stringCfgCom.contentfmt("slg_building_limit_need", amount(held),
                                                       amount(need.what.amount))
                             : Game->gameSystemCom->getConditionStr(need.what),
          .isMet = Game->checkEnough(need.what),
          .goTitle = isResource ? "slg_get_source" : "slg_building_go",
          .go = {&city(), [what = need.what] { Game->toolCom->openGainWayUI(what); }}};
}

Look lookOf(int kind, const UpgradeNeed& need, const engine::Callback& leave) {
  switch (need.type) {
    case E_BUILDING_CONDTION_TYPE::QUEUE:
      return lookOfJob(kind, need.job);
    case E_BUILDING_CONDTION_TYPE::BUILDING:
      return lookOfBuilding(need.what, leave);
    case E_BUILDING_CONDTION_TYPE::TECH:
      return lookOfTechnology(need.what, leave);
    default:
      return lookOfThing(need);
  }
}

}  // namespace

std::vector<UpgradeNeed> getUpgradeNeeds(int kind, int id, int level) {
  std::vector<UpgradeNeed> needs;
  for (const UpgradeJob& job : city().getQueue(kind).getProcessingList()) {
    // The building or technology itself is left out, as its own upgrade doesn't stand in its way.
    // Jobs whose time is over are still listed while they remain in the queue.
    if (job.id != id) needs.push_back({.type = E_BUILDING_CONDTION_TYPE::QUEUE, .job = job.id});
  }
  if (kind == E_UPGRADE_KIND::BUILDING) {
    // Config rows go by type and level, so the id is first turned into its type. When there is no
    // row, only the jobs from the queue are returned.
    const auto* row = SlgBuildLvConfig.find(getBuildingLvidByType(getBuildingType(id), level));
    if (row) addNeeds(needs, *row);
  } else if (const auto* row = SlgTechLvConfig.find(getTechLvid(id, level))) {
    addNeeds(needs, *row);
  }
  return needs;
}

void showUpgradeNeed(Widget& cell, int kind, const UpgradeNeed& need, const engine::Callback& leave) {
  const Look look = lookOf(kind, need, leave);
  get<engine::ImageView>(cell, "imgIcon").loadTexture(look.icon);
  write(cell, {{"txtTitle", look.name}, {"txtNote", look.note}});
  setTextColor(get<engine::Text>(cell, "txtNote"), colorOfEnough(look.isMet));
  get<Widget>(cell, "imgOk").setVisible(look.isMet);
  auto& button = get<Widget>(cell, "btnGo");
  // A queue need never counts as met, so its button is visible here before showHurryButton takes
  // it over.
  button.setVisible(!look.isMet);
  if (need.type == E_BUILDING_CONDTION_TYPE::QUEUE) {
    showHurryButton(button, kind, need.job);
  } else {
    setTitleString(button, stringCfgCom.content(look.goTitle));
    bindClickFunc(button, look.go);
  }
}
