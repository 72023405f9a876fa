/*
 * Collects what an upgrade has brought and shows it in a popup, old and new values side by side.
 * openBuildingTechUpTips gets its Gains from gainsOfBuilding or gainsOfTechnology, sizes a layout
 * to them and hands it to the shared award window. Both collectors take the present level as the
 * new one and the level id one lower as the old one, so ccBuildingCom must know of the upgrade
 * before the popup opens.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgSoldierConfig.h"
#include "config/SlgTechLvConfig.h"
#include "config/SlgTechTreeConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/common/BeforeAfter.h"
#include "ui/common/ScreenEntry.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "util/common_util/Numbers.h"
#include "util/common_util/Sound.h"

using engine::formatText;
using engine::get;
using engine::Widget;

namespace {

constexpr int kSoldierTechnology = 12;

/// What a new level has brought.
struct Gains {
  std::string icon;
  std::string name;
  int level = 0;
  std::vector<BeforeAfter> lines;
  std::string opened;  // functions and buildings
};

/// The effect of the same kind in a list; 0 when there is none.
double amountIn(const std::vector<Triple>& effects, const Triple& like) {
  // Type and id must both agree, as one type can occur with several ids, for instance a limit for
  // each resource.
  const auto found = std::ranges::find_if(
      effects, [&](const Triple& each) { return each.type == like.type && each.id == like.id; });
  return found == effects.end() ? 0 : found->amount;
}

/// Compares a list of effects with that of the level before; `write` puts their amounts into words.
template <class Name, class Write>
void compare(Gains& gains, const std::vector<Triple>& before, const std::vector<Triple>& now, Name nameOf,
             Write write) {
  // The new list leads: an effect that starts at this level counts from 0, one that has ended gets
  // no line, and one that stayed equal is listed all the same.
  for (const Triple& effect : now) {
    const std::string name = nameOf(effect);
    if (name.empty()) continue;
    // In these lines `now` holds the amount of the level before and `after` that of the new level.
    gains.lines.push_back({.name = name,
                           .now = write(effect, amountIn(before, effect)),
                           .after = write(effect, effect.amount)});
  }
}

std::string nameOfAttribute(const Triple& attribute) { return Game->attrCom->getName(attribute); }

/// From hundredths of a percent: 15 or 12.50.
std::string percentOf(double amount) {
  // The whole hundredths decide the form: 1500 leaves no remainder and gives 15, while 1250 leaves
  // 50 and gives 12.50.
  const auto hundredths = static_cast<std::int64_t>(amount);
  return hundredths % 100 == 0 ? formatText("%d", hundredths / 100) : formatText("%.2f", amount / 100);
}

// --- buildings ---

/// Empty for what isn't a line of its own.
std::string nameOfLimit(const Triple& limit) {
  using namespace E_BUILDING_LIMIT_TYPE;
  // Unlocked buildings are named by listOpened instead; an empty name makes compare pass over the
  // effect.
  if (limit.type == BUILDING_UNLOCK || limit.type == PROTECT_NUM) return {};
  const std::string key = formatText("slg_building_lv_%d", limit.type);
  if (limit.id == 0) return stringCfgCom.content(key);
  return stringCfgCom.contentfmt(key, Game->attrCom->getName({E_ROLE_ATTR_TYPE::RESOURCE, limit.id}));
}

std::string writeLimit(const Triple& limit, double amount) {
  constexpr int kMinutes = 60;
  // The rate per minute is written per hour, multiplied before the cast so that fractions count:
  // 0.5 becomes 30, not 0.
  const bool isByMinute = limit.type == E_BUILDING_LIMIT_TYPE::ADD_EXP_MIN;
  return common_util::unitConvert(static_cast<std::int64_t>(isByMinute ? amount * kMinutes : amount));
}

/// The buildings that this level opens.
std::string listOpened(std::int64_t before, std::int64_t now) {
  using E_BUILDING_LIMIT_TYPE::BUILDING_UNLOCK;
  const auto& known = SlgBuildLvConfig.limit_param(before, BUILDING_UNLOCK);
  std::string names;
  for (const Triple& unlocked : SlgBuildLvConfig.limit_param(now, BUILDING_UNLOCK)) {
    // The amount says how many buildings of this kind are open, so only numbers above the old
    // amount are new: going from 1 to 3 gives 2 and 3.
    for (int index = static_cast<int>(amountIn(known, unlocked)) + 1; index <= unlocked.amount; ++index) {
      // A building's id is its kind times ten plus its number, so number 2 of kind 4 is 42; this
      // leaves room for numbers up to 9.
      names += (names.empty() ? "" : "、") + getBuildingName(unlocked.id * 10 + index);
    }
  }
  return names.empty() ? "" : stringCfgCom.contentfmt("slg_open_tips", names);
}

Gains gainsOfBuilding(int id) {
  const BuildingData data = Game->ccBuildingCom->getBuildingData(id);
  const std::int64_t now = data.getLvid();
  // Ids of successive levels are adjacent, so one less is the level just left.
  const std::int64_t before = now - 1;
  Gains gains{.icon = SlgBuildLvConfig.imgName(now), .name = SlgBuildLvConfig.name(now), .level = data.lv};
  // This building's limit comes from getCompanionLimit and not from its rows, so compare can't
  // find it and the line is made here.
  if (getBuildingType(id) == E_BUILDING_TYPE::JULINGTAI) {
    gains.lines.push_back({.name = stringCfgCom.content("slg_building_lv_0"),
                           .now = std::to_string(getCompanionLimit(data.lv - 1)),
                           .after = std::to_string(getCompanionLimit(data.lv))});
  }
  const auto* row = SlgBuildLvConfig.find(now);
  const auto* rowBefore = SlgBuildLvConfig.find(before);
  // Either row may be missing; then there is nothing to compare and the effects get no lines.
  if (row && rowBefore) compare(gains, rowBefore->limit_param, row->limit_param, nameOfLimit, writeLimit);
  const std::string& functions = SlgBuildLvConfig.open_fun(now);
  const std::string buildings = listOpened(before, now);
  gains.opened = functions + (functions.empty() || buildings.empty() ? "" : "\n") + buildings;
  return gains;
}

// --- technologies ---

/// How far the technology has come in its place of the tree.
void addStage(Gains& gains, const TechData& data) {
  for (const auto& row :
       SlgTechTreeConfig.TechTypeList(static_cast<int>(SlgTechLvConfig.type(data.getLvid())))) {
    for (const TechCell& cell : row) {
      // A technology can stand in several cells, each for a span of levels, and the one whose span
      // holds the new level counts. In a span from 6 to 10, level 7 shows 6/10 and then 7/10.
      if (cell.id != data.id || data.lv < cell.from || cell.to < data.lv) continue;
      gains.lines.push_back({.name = gains.name,
                             .now = formatText("%d/%d", data.lv - 1, cell.to),
                             .after = formatText("%d/%d", data.lv, cell.to)});
      return;
    }
  }
}

void addSoldiers(Gains& gains) {
  // This must already be the new grade, since it is compared with the one below; called too early,
  // the lines would show the previous step.
  const int grade = Game->ccBuildingCom->getSoldierGrade();
  // These amounts are in ten-thousandths, so 15000 is written +1.5; the level attributes below are
  // whole numbers and aren't scaled.
  const auto writeAttr = [](const Triple&, double amount) { return formatText("+%g", amount / 10000); };
  const auto writeLevel = [](const Triple&, double amount) {
    return formatText("+%d", static_cast<std::int64_t>(amount));
  };
  compare(gains, SlgSoldierConfig.add_attr(grade - 1), SlgSoldierConfig.add_attr(grade), nameOfAttribute,
          writeAttr);
  compare(gains, SlgSoldierConfig.level_attr(grade - 1), SlgSoldierConfig.level_attr(grade), nameOfAttribute,
          writeLevel);
}

std::string nameOfDevelopment(const Triple& effect) {
  using namespace E_TECHDEV_ATTR_TYPE;
  // These get no percent line; what a soldier's grade brings is spelled out by addSoldiers.
  if (effect.type == SOLDIER_GRADE || effect.type == REBORTH) return {};
  return stringCfgCom.content(formatText("slg_tech_lv_%d", effect.type));
}

Gains gainsOfTechnology(int id) {
  const TechData data = Game->ccBuildingCom->getTechData(id);
  const auto* now = SlgTechLvConfig.find(data.getLvid());
  const auto* before = SlgTechLvConfig.find(data.getLvid() - 1);
  if (!now || !before) return {};
  Gains gains{
      .icon = SlgTechLvConfig.imgName(now->id), .name = now->name, .level = data.lv, .opened = now->open_fun};
  const auto writePercent = [](const Triple&, double amount) {
    return formatText("+%s%%", percentOf(amount));
  };
  const auto writeAmount = [](const Triple&, double amount) {
    return formatText("+%d", static_cast<std::int64_t>(amount));
  };
  // The calls set the order of the lines, and those past the layout's last row get no height.
  // addStage uses the name already stored in the gains.
  addStage(gains, data);
  compare(gains, before->add_attr_per, now->add_attr_per, nameOfAttribute, writePercent);
  compare(gains, before->add_attr, now->add_attr, nameOfAttribute, writeAmount);
  compare(gains, before->dev_attr, now->dev_attr, nameOfDevelopment, writePercent);
  if (id == kSoldierTechnology) addSoldiers(gains);
  return gains;
}

const char* titleOf(int kind, int id) {
  if (kind == E_UPGRADE_KIND::BUILDING) return "gameres/fonts/word/font_sj01.png";
  return id == kSoldierTechnology ? "gameres/fonts/word/font_sj03.png" : "gameres/fonts/word/font_sj02.png";
}

}  // namespace

static const ScreenEntry ccBuildingUpTipsEntry("ui.mainhall.CCBuildingUpTips", "ComAwardContent", [] {
  constexpr int kCastle = 11;
  Game->ccBuildingCom->openBuildingTechUpTips(E_UPGRADE_KIND::BUILDING, kCastle);
});

void CCBuildingCom::openBuildingTechUpTips(int kind, int id) {
  constexpr float kHead = 196;
  constexpr float kRow = 66;
  constexpr float kOpened = 64;
  const Gains gains = kind == E_UPGRADE_KIND::BUILDING ? gainsOfBuilding(id) : gainsOfTechnology(id);
  const auto content = engine::layouts().load("ui/mainhall/CCBuildingUpTips.csb");
  const std::string prefix = stringCfgCom.content("common_lv_2");
  // Three lines and an opened text make 196 + 3 * 66 + 64 = 458. The height has to be set before
  // refreshLayout, so that the layout is arranged for it, and the award window is given the same
  // height below.
  const std::size_t rows = std::min(gains.lines.size(), engine::family<Widget>(*content, "attr").size());
  content->setContentHeight(kHead + kRow * static_cast<float>(rows) + (gains.opened.empty() ? 0 : kOpened));
  content->refreshLayout();
  get<engine::ImageView>(*content, "imgIcon").loadTexture(gains.icon);
  get<engine::ImageView>(*content, "imgTitle").loadTexture(titleOf(kind, id));
  write(*content, {{"txtName", gains.name},
                   {"txtLv", formatText("%s%d", prefix, gains.level - 1)},
                   {"txtNextLv", formatText("%s%d", prefix, gains.level)},
                   {"txtOpened", gains.opened}});
  showBeforeAfter(*content, gains.lines);
  common_util::playSoundByConfig("hero_star_up");
  Game->tinyCom->openComAwardContent({.nContenHight = content->getContentHeight(),
                                      .bPosAtCent = true,
                                      .closeOnClickAnywhere = true,
                                      .delayNSecToClose = 0.5},
                                     content);
}
