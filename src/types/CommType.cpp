/*
 * Maps small numbers such as qualities, races and breakthrough levels to picture paths and to
 * display names. The pictures sit in constant tables that are filled during static initialisation,
 * so initialisers of globals in other source files can't count on them. The names are looked up in
 * the language texts on each call, through `textOf` or directly. A number without an entry gives
 * an empty string on either way.
 */
#include "types/CommType.h"

#include "data/StringCfgCom.h"
#include "types/AttrType.h"

// Unlike the operator of `std::map`, a miss inserts nothing, which lets it work on constant
// tables. The fallback is static because a reference to it is returned and must outlive the call.
const std::string& IconTable::operator[](int key) const {
  static const std::string none;
  const auto found = icons_.find(key);
  return found == icons_.end() ? none : found->second;
}

// The `extern` declaration in the header gives this constant external linkage; without it the
// table would be local to this source file. Orange and golden share one frame.
const IconTable E_COLOR_ICON({
    {E_COLOR_TYPE::NONE, "gameres/common/board_wupinwu.png"},
    {E_COLOR_TYPE::WHITE, "gameres/common/board_wupinkuang.png"},
    {E_COLOR_TYPE::GREEN, "gameres/common/board_wupinkuanglv.png"},
    {E_COLOR_TYPE::BLUE, "gameres/common/board_wupinkuanglan.png"},
    {E_COLOR_TYPE::PURPLE, "gameres/common/board_wupinkuangzi.png"},
    {E_COLOR_TYPE::ORANGE, "gameres/common/board_wupinkuangjin.png"},
    {E_COLOR_TYPE::GOLDEN, "gameres/common/board_wupinkuangjin.png"},
    {E_COLOR_TYPE::RED, "gameres/common/board_wupinkuanghong.png"},
});

// Blue and red share a picture. `NONE` and `GOLDEN` have no entry and give the empty text.
const IconTable E_QUALITY_ICON_CRICLE({
    {E_COLOR_TYPE::WHITE, "battle/uires/board_28.png"},
    {E_COLOR_TYPE::GREEN, "battle/uires/board_29.png"},
    {E_COLOR_TYPE::BLUE, "battle/uires/board_30.png"},
    {E_COLOR_TYPE::RED, "battle/uires/board_30.png"},
    {E_COLOR_TYPE::PURPLE, "battle/uires/board_27.png"},
    {E_COLOR_TYPE::ORANGE, "battle/uires/board_26.png"},
});

const IconTable E_TALISMAN_QUALITY_ICON({
    {E_COLOR_TYPE::WHITE, "gameres/tavern/board_01.png"},
    {E_COLOR_TYPE::GREEN, "gameres/tavern/board_03.png"},
    {E_COLOR_TYPE::BLUE, "gameres/tavern/board_05.png"},
    {E_COLOR_TYPE::PURPLE, "gameres/tavern/board_04.png"},
    {E_COLOR_TYPE::ORANGE, "gameres/tavern/board_02.png"},
    {E_COLOR_TYPE::RED, "gameres/tavern/board_07.png"},
    {E_COLOR_TYPE::GOLDEN, "gameres/tavern/board_06.png"},
});

const IconTable E_ATTENDANT_RARITY_ICON({
    {1, "gameres/fonts/word/font_sc30.png"},
    {2, "gameres/fonts/word/font_sc31.png"},
    {3, "gameres/fonts/word/font_sc32.png"},
    {4, "gameres/fonts/word/font_sc40.png"},
});

// Breakthrough 0 has a frame here, though `E_ATTENDANT_BREACH_STR` gives it no name.
const IconTable E_ATTENDANT_ICON({
    {0, "battle/uires/board_zd14.png"},
    {1, "battle/uires/board_zd15.png"},
    {2, "battle/uires/board_zd19.png"},
    {3, "battle/uires/board_zd32.png"},
    {4, "battle/uires/board_zd16.png"},
    {5, "battle/uires/board_zd20.png"},
    {6, "battle/uires/board_zd21.png"},
    {7, "battle/uires/board_zd33.png"},
    {8, "battle/uires/board_zd17.png"},
    {9, "battle/uires/board_zd22.png"},
    {10, "battle/uires/board_zd23.png"},
    {11, "battle/uires/board_zd24.png"},
    {12, "battle/uires/board_zd31.png"},
    {13, "battle/uires/board_zd18.png"},
    {14, "battle/uires/board_zd25.png"},
    {15, "battle/uires/board_zd26.png"},
    {16, "battle/uires/board_zd27.png"},
    {17, "battle/uires/board_zd28.png"},
});

// `CALC_POWER_MAX` has the same value as `MDF`, 3, so it finds that picture too.
const IconTable E_ATTR_ICON({
    {E_FIGHT_ATTR::HP, "gameres/attendant/icon_sc3.png"},
    {E_FIGHT_ATTR::ATK, "gameres/attendant/icon_sc5.png"},
    {E_FIGHT_ATTR::DEF, "gameres/attendant/icon_sc4.png"},
    {E_FIGHT_ATTR::MDF, "gameres/attendant/icon_sc6.png"},
});

// Red and golden have no entry, so they give the empty text.
const IconTable EquipStepBGLst({
    {E_COLOR_TYPE::WHITE, "gameres/equip/other_zb6.png"},
    {E_COLOR_TYPE::GREEN, "gameres/equip/other_zb8.png"},
    {E_COLOR_TYPE::BLUE, "gameres/equip/other_zb9.png"},
    {E_COLOR_TYPE::PURPLE, "gameres/equip/other_zb10.png"},
    {E_COLOR_TYPE::ORANGE, "gameres/equip/other_zb7.png"},
});

namespace {

// The map holds keys of the language file, not texts. An unknown value returns before the language
// file is asked.
std::string textOf(const std::map<int, const char*>& keys, int value) {
  const auto found = keys.find(value);
  return found == keys.end() ? std::string() : stringCfgCom.content(found->second);
}

}  // namespace

// Quality 0 reads as white; `DARKGRAY` has no name.
std::string E_COLOR_STR(int quality) {
  return textOf({{E_COLOR_TYPE::NONE, "white_color"},
                 {E_COLOR_TYPE::WHITE, "white_color"},
                 {E_COLOR_TYPE::GREEN, "green_color"},
                 {E_COLOR_TYPE::BLUE, "blue_color"},
                 {E_COLOR_TYPE::PURPLE, "purple_color"},
                 {E_COLOR_TYPE::ORANGE, "orange_color"},
                 {E_COLOR_TYPE::RED, "red_color"},
                 {E_COLOR_TYPE::GOLDEN, "golden_color"}},
                quality);
}

std::string E_ATTENDANT_RACE_STR(int race) {
  return textOf({{E_ATTENDANT_RACE::SPRITE, "race_sprite"},
                 {E_ATTENDANT_RACE::DEMON, "race_demon"},
                 {E_ATTENDANT_RACE::GHOST, "race_ghost"},
                 {E_ATTENDANT_RACE::MONSTER, "race_monster"}},
                race);
}

std::string E_ATTENDANT_BREACH_STR(int breach) {
  // Each colour has a plain level and some with a plus.
  static const std::map<int, const char*> firstOfColor{
      {1, "green"}, {4, "blue"}, {8, "purple"}, {13, "orange"}};
  // Below 1, `upper_bound` would return the first entry, and stepping back from it is undefined.
  if (breach < 1 || breach > 17) return {};
  // Finds the last colour that starts at or below the level: for 6, `upper_bound` stops at 8 and
  // the step back lands on 4, blue.
  const auto color = std::prev(firstOfColor.upper_bound(breach));
  const std::string name = stringCfgCom.content(color->second);
  // The plus counts levels since the colour began: 4 is plain blue, 6 is blue+2, 17 is orange+4.
  return breach == color->first ? name : name + "+" + std::to_string(breach - color->first);
}
