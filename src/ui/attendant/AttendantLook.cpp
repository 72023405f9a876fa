/*
 * Turns the numbers of companions and skills into names, colours, icons and image paths. What
 * changes with breakthroughs is read from `BreachConfig`, the fixed nature of a companion from
 * `BaseAttendantConfig`, and skills from `SkillConfig`. Missing qualities, colours and icons fall
 * back to quality 1, white or a basic icon, so that a screen still has something to draw. For
 * enemies, who have a level but no breakthrough count, two functions derive the looks from the
 * level.
 */
#include "ui/attendant/AttendantLook.h"

#include <algorithm>

#include "GameClass.h"
#include "config/AttendantSkinConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/ColorConfig.h"
#include "config/SkillConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "types/AttendantType.h"
#include "types/AttrType.h"
#include "types/CommType.h"

using engine::formatText;

namespace {

/// The most breakthroughs that an enemy shows, and those that its quality is taken from.
constexpr int kShownBreach = 20;
constexpr int kQualityBreach = 9;

engine::Color colorOf(int kind, int quality) {
  // Kind and quality share one key, so kind 3 with quality 4 is colour 34. A quality above 9 would
  // run into the next kind's colours.
  return ColorConfig.color(kind * 10 + quality).value_or(WHITE);
}

// An empty path stands for a missing icon. The fallback entry itself isn't checked, so `first`
// must be a filled one.
const std::string& orFirst(const IconTable& icons, int key, int first) {
  const std::string& icon = icons[key];
  return icon.empty() ? icons[first] : icon;
}

}  // namespace

// --- a companion after a number of breakthroughs ---

std::string getAttendantName(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  return row ? row->name : std::string();
}

int getAttendantQuality(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  // A row without a positive quality counts like a missing row, which keeps the result at 1 or
  // more for the colour and icon keys.
  return row && row->quality > 0 ? static_cast<int>(row->quality) : 1;
}

int getAttendantBreachByLevel(int tid, int level) {
  int shown = 0;
  for (int breach = 0; breach <= kShownBreach; ++breach) {
    const auto* row = BreachConfig.findStep(tid, breach);
    // A row's `att_lv` is the level at which its step is left behind, so reaching it shows the
    // next breach. With 30, 60 and 90 in rows 0 to 2, level 70 passes row 1 and shows 2. The cap
    // matters for row 20, which would give 21.
    if (row && row->att_lv <= level) shown = std::min(kShownBreach, breach + 1);
  }
  return shown;
}

int getAttendantQualityByLevel(int tid, int level) {
  int quality = 1;
  for (int breach = 0; breach <= kQualityBreach; ++breach) {
    const auto* row = BreachConfig.findStep(tid, breach);
    // Unlike in `getAttendantBreachByLevel`, a gap or a level of 0 ends the search; a 0 would
    // otherwise pass at any level from 0 up.
    if (!row || row->att_lv == 0) break;
    // The quality comes from the row after the one reached. With 30, 60 and 90 in rows 0 to 2,
    // level 70 takes row 2's quality, while level 20 reaches none and stays at 1.
    if (row->att_lv <= level) quality = getAttendantQuality(tid, std::min(kQualityBreach, breach + 1));
  }
  return quality;
}

const std::string& getQualityIcon(int breach) { return orFirst(E_ATTENDANT_ICON, breach, 1); }

engine::Color getAttendantNameColor(int quality) { return colorOf(E_TYPE_FOR_COLOR::ATTENDANT, quality); }

// --- a companion by its nature ---

std::string getAttendantRarityName(int rarity) {
  if (rarity == 2) return "S";
  // Any rarity other than 2 and 3 reads as "A", unknown numbers included.
  return rarity == 3 ? "SS" : "A";
}

const std::string& getAttendantRarityIcon(int rarity) { return orFirst(E_ATTENDANT_RARITY_ICON, rarity, 1); }

const std::string& getAttendantRarityIconById(int tid) {
  return getAttendantRarityIcon(static_cast<int>(BaseAttendantConfig.rarity(tid)));
}

std::string getAttendantTypeStr(int tid) {
  switch (BaseAttendantConfig.type(tid)) {
    case E_ATTENDENT_TYPE::ATK:
      return "物攻型";
    case E_ATTENDENT_TYPE::MATK:
      return "法攻型";
    case E_ATTENDENT_TYPE::DEFENSE:
      return "防御型";
    case E_ATTENDENT_TYPE::CONTROL:
      return "辅助型";
    case E_ATTENDENT_TYPE::DATK:
      return "双攻型";
    default:
      return {};
  }
}

std::string getAttendantTypeIcon(int tid) {
  return formatText("gameres/attendant/type_%d.png", BaseAttendantConfig.type(tid));
}

std::string getAttendantRaceStr(int race) { return E_ATTENDANT_RACE_STR(race); }

std::string getAttendantRaceIcon(int quality, int race) {
  // Quality goes before race in the file name: quality 4 and race 2 give `font_zd_4_2.png`.
  return formatText("gameres/fonts/word/font_zd_%d_%d.png", quality, race);
}

std::string getAttendantShadeIcon(int number) { return formatText("gameres/attendant/bg_%d.png", number); }

std::string getGradationStr(int gradation) {
  return stringCfgCom.content("attendant_gradation" + std::to_string(gradation));
}

std::string getGradationTextIcon(int gradation) {
  // The numbering of these images is shifted by 35, so gradation 1 is `font_sc36.png`.
  return formatText("gameres/fonts/word/font_sc%d.png", 35 + gradation);
}

std::string getAttendantSpineAni(int skin) { return AttendantSkinConfig.spine_path(skin); }

std::string getAttendantAttrStr(int attribute) {
  // The name is looked up by kind and attribute, so the attribute is wrapped as a fighting one and
  // no amount is given.
  return Game->attrCom->getName({E_ROLE_ATTR_TYPE::FIGHT, attribute});
}

// --- skills ---

SkillView getSkillData(int skill) {
  const auto* row = SkillConfig.find(skill);
  // An unknown skill keeps its id and gets the looks of quality 1, while its name, description and
  // icons stay empty.
  if (!row) return {.id = skill, .quality_icon = getSkillQualityIcon(1), .name_color = getSkillNameColor(1)};
  // The corrected quality is used for the number, the frame and the colour alike, so the three
  // agree.
  const int quality = row->quality > 0 ? static_cast<int>(row->quality) : 1;
  return {.id = skill,
          .lv = static_cast<int>(row->lv),
          .name = row->name,
          .desc = row->desc,
          .icon = SkillConfig.icon(skill),
          .icon2 = SkillConfig.icon2(skill),
          .quality = quality,
          .quality_icon = getSkillQualityIcon(quality),
          .name_color = getSkillNameColor(quality)};
}

engine::Color getSkillNameColor(int quality) { return colorOf(E_TYPE_FOR_COLOR::SKILL, quality); }

const std::string& getSkillQualityIcon(int quality) {
  return orFirst(E_COLOR_ICON, quality, E_COLOR_TYPE::WHITE);
}
