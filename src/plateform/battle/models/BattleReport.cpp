/*
 * Turns the server's loosely typed record of a battle into the plain structs that the battle
 * screen plays from. Control starts in `readBattleReport`, which gives each nested record to the
 * reader for its kind, and `readAll` maps such a reader over a list, so the tree of structs
 * follows the tree of the record. Attacks nest in attacks, so both their reader and the search for
 * skills call themselves. The remaining methods answer questions about a finished report, such as
 * which model a companion shows, and they change nothing in it.
 */
#include "plateform/battle/models/BattleReport.h"

#include <algorithm>
#include <functional>

#include "config/AttendantSkinConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/MonsterConfig.h"
#include "engine/core/Format.h"
#include "util/common_util/Text.h"

using engine::Value;

namespace {

// The leader's model for a record whose `lead` is 0.
constexpr int kUsualLead = 12;

// NONE stands for a number that names no side. `BattleReport::getTeam` answers anything but ENEMY
// with side A, so a caller to whom NONE matters has to test for it first.
SideEnum::Type sideOf(const Value& number) {
  return number.toEnum(SideEnum::ME, SideEnum::ENEMY, SideEnum::NONE);
}

// Keeps the order of the list, and an empty list gives an empty vector. Readers may call it with
// themselves, because their return types are written out and are known inside their own bodies.
template <class Read>
auto readAll(const Value& list, Read read) {
  // `read(list)` isn't run here, it only names the type of a record. That works because the list
  // and its entries are both of type `Value`.
  std::vector<decltype(read(list))> records;
  for (const Value& entry : list.items()) records.push_back(read(entry));
  return records;
}

/// Nothing when the parameters lack the key.
Value findParam(const Value& record, std::string_view key) {
  // The text is split anew for each key that is asked for, so nothing has to be kept between
  // calls.
  const BattleParams params = paramSplit(record["param"].toText());
  // `BattleParams` compares with `std::less<>`, which lets a `string_view` be looked up without
  // making a string of it.
  const auto found = params.find(key);
  // With "uphand_change=120" the key `uphand_change` gives the number 120.
  return found == params.end() ? Value() : Value(found->second).toNumber();
}

BuffStep readBuff(const Value& step) {
  BuffStep buff{.buff_tid = step["buff_tid"].toInt<int>(),
                .buff_part = sideOf(step["buff_part"]),
                .op = step["op"].toInt<int>(),
                .damage_type = step["damage_type"].toInt<int>(BuffHpKind::Other),
                .damage = step["damage"].toInt(),
                .absorb = step["absorb"].toInt(),
                .last_round = step["last_round"].toInt<int>()};
  // The field stays empty unless a number is given, so a new value of 0 can be told from no change
  // at all.
  if (const Value uphand = findParam(step, "uphand_change"); uphand.isNumber()) {
    buff.new_uphand = uphand.toInt();
  }
  return buff;
}

// `retraint` has no field of its own in the record, it stands among the parameters. The buffs that
// belong to this one hit are read along with it.
BattleDamage readDamage(const Value& damage) {
  return {.damage_part = sideOf(damage["damage_part"]),
          .damage_type = damage["damage_type"].toInt<int>(DamageType::HURT_HP),
          .damage = damage["damage"].toInt(),
          .damage_res = damage["damage_res"].toInt<int>(DamageResult::NORMAL),
          .absorb = damage["absorb"].toInt(),
          .retraint = findParam(damage, "retraint").toInt<int>(),
          .sin_buff_settle = readAll(damage["sin_buff_settle"], readBuff)};
}

FuryChange readFury(const Value& change) {
  return {.change_part = sideOf(change["change_part"]), .value = change["value"].toInt()};
}

// The last four lists hold whole attacks and are read by this same function. The recursion ends at
// attacks whose four lists are empty.
BattleAttack readAttack(const Value& attack) {
  return {.attend_part = sideOf(attack["attend_part"]),
          .atd_id = attack["atd_id"].toInt<int>(),
          .skill_id = attack["skill_id"].toInt<int>(),
          .suffer_part = sideOf(attack["suffer_part"]),
          .ori_skillid = findParam(attack, "ori_skillid").toInt<int>(),
          .dam_list = readAll(attack["dam_list"], readDamage),
          .fury_change = readAll(attack["fury_change"], readFury),
          .pre_buff_settle = readAll(attack["pre_buff_settle"], readBuff),
          .buff_settle = readAll(attack["buff_settle"], readBuff),
          .multi_skill = readAll(attack["multi_skill"], readAttack),
          .double_dam = readAll(attack["double_dam"], readAttack),
          .lead_ack = readAll(attack["lead_ack"], readAttack),
          .talisman_settle = readAll(attack["talisman_settle"], readAttack)};
}

BattleRound readRound(const Value& round) {
  return {.buff_settle = readAll(round["buff_settle"], readBuff),
          .dam_settle = readAll(round["dam_settle"], readAttack)};
}

BattleAttendant readAttendant(const Value& companion) {
  return {.atd_tid = companion["atd_tid"].toInt<int>(),
          .skin_id = companion["skin_id"].toInt<int>(),
          .skill_id = readAll(companion["skill_id"], [](const Value& skill) { return skill.toInt<int>(); }),
          .lv = companion["lv"].toInt<int>(),
          .breach = companion["breach"].toInt<int>()};
}

// The flag is turned round: `master` is 0 for the main talisman, so 1 gives `isMain` = false.
BattleTalisman readTalisman(const Value& talisman) {
  return {.tal_tid = talisman["tal_tid"].toInt<int>(),
          .isMain = talisman["master"].toInt() == 0,
          .step = talisman["step"].toInt<int>(),
          .skill_id = talisman["skill_id"].toInt<int>()};
}

// One side is spread over three fields of the report, which come in here separately. `attend_id`
// stays a `Value`, since it may be a player or a row of monsters, and `isBoss` converts it only
// for an NPC.
BattleTeam readTeam(const Value& info, const Value& companions, const Value& talismans) {
  // Read ahead of the struct because it is needed twice: 0 becomes 12, while 7 stays 7.
  const int lead = info["lead"].toInt<int>();
  return {.type = info["type"].toInt<int>(BatAttendType::PLAYER),
          .attend_id = info["attend_id"],
          .attend_name = info["attend_name"].print(),
          .dh = info["dh"].toInt<int>(),
          .priority = info["priority"].toInt(),
          .lead = lead == 0 ? kUsualLead : lead,
          .hp = info["hp"].toInt(),
          .max_hp = info["max_hp"].toInt(),
          .fury = info["fury"].toInt(),
          .max_fury = info["max_fury"].toInt(),
          .force = info["force"].toInt(),
          .attendants = readAll(companions, readAttendant),
          .talismans = readAll(talismans, readTalisman)};
}

Triple readAward(const Value& award) {
  return {.type = award["type"].toInt<int>(),
          .id = award["subtype"].toInt<int>(),
          .amount = award["value"].toReal()};
}

AttExpChange readExpChange(const Value& change) {
  return {.att_id = change["att_id"].toInt<int>(),
          .lv = change["lv"].toInt<int>(),
          .old_exp = change["old_exp"].toInt(),
          .add_exp = change["add_exp"].toInt()};
}

// Goes down into each attack's followers before it takes the next attack. An attack with skill 5
// that is followed by one with 5 and one with 9 adds just 5 and 9, as the set drops repeats.
void addSkills(const std::vector<BattleAttack>& attacks, std::set<int>& skills) {
  for (const BattleAttack& attack : attacks) {
    // A turn without a skill adds nothing itself, but its followers are still searched, since the
    // leader and the talismans may act in it.
    if (attack.skill_id != 0) skills.insert(attack.skill_id);
    // The loop runs over pointers, so the lists of attacks aren't copied.
    for (const auto* more :
         {&attack.multi_skill, &attack.double_dam, &attack.lead_ack, &attack.talisman_settle}) {
      addSkills(*more, skills);
    }
  }
}

}  // namespace

// The skin goes first, then the companion's own look. A skin that the table lacks falls through to
// the companion, and a companion that the table lacks gives `atd_tid` itself. The figures of
// `SkillEditorCom` carry a model's number in that field.
int BattleAttendant::getModel() const {
  const auto* skin = skin_id > 0 ? AttendantSkinConfig.find(skin_id) : nullptr;
  // In spite of its name, `spine_path` is taken as the number of a model; `getSpinePath` makes the
  // path from it.
  if (skin) return Value(skin->spine_path).toNumber().toInt<int>();
  const auto* companion = BaseAttendantConfig.find(atd_tid);
  return companion ? Value(companion->spine_ani).toNumber().toInt<int>() : atd_tid;
}

std::string BattleAttendant::getSpinePath() const {
  return engine::formatText("battle/model/%d/skeleton", getModel());
}

// The type is tested before the lookup, because a player's id could happen to equal the id of a
// monster's row.
bool BattleTeam::isBoss() const {
  const auto* monster = isNPC() ? MonsterConfig.find(attend_id.toInt<int>()) : nullptr;
  return monster && monster->is_boss == 1;
}

// The result points into `attendants`, so it must not outlive the team or a change of that vector.
const BattleAttendant* BattleTeam::findAttendant(int companion) const {
  const auto found = std::ranges::find(attendants, companion, &BattleAttendant::atd_tid);
  return found == attendants.end() ? nullptr : &*found;
}

// Searches from the back, so the last one wins if several are marked as main. The pointer leads
// into `talismans` and lives no longer than that vector's elements.
const BattleTalisman* BattleTeam::getMainTalisman() const {
  const auto last = std::find_if(talismans.rbegin(), talismans.rend(), std::mem_fn(&BattleTalisman::isMain));
  return last == talismans.rend() ? nullptr : &*last;
}

std::string BattleTeam::getLeadPath() const { return engine::formatText("battle/model/%d/skeleton", lead); }

// Items without "=" are dropped, and a key that comes twice keeps its later value.
BattleParams paramSplit(std::string_view text) {
  BattleParams params;
  for (const std::string& item : common_util::split_string(text)) {
    // Only the first "=" divides, so "a=1=2" gives the key "a" with the value "1=2".
    const std::size_t middle = item.find('=');
    if (middle != std::string::npos) params[item.substr(0, middle)] = item.substr(middle + 1);
  }
  return params;
}

// The fields that begin with `a_` become `me` and those with `b_` become `enemy`. Any `result`
// other than 1 counts as not won by side A. `use_quick_item` is turned round like the talisman's
// flag: 0 asks for the quick way, and the fallback of 1 means that nobody asked.
BattleReport readBattleReport(const Value& received) {
  return {.id = received["id"].toInt(BatSceneID::DFT),
          .scene_id = received["scene_id"].toInt<int>(BatSceneID::DFT),
          .isWon = received["result"].toInt() == 1,
          .award = readAll(received["award"], readAward),
          .param = paramSplit(received["param"].toText()),
          .att_exp_changes = readAll(received["att_exp_changes"], readExpChange),
          .isQuick = received["use_quick_item"].toInt(1) == 0,
          .me = readTeam(received["a_bat_info"], received["a_atd_info"], received["a_ts_info"]),
          .enemy = readTeam(received["b_bat_info"], received["b_atd_info"], received["b_ts_info"]),
          .rounds = readAll(received["round_info"], readRound)};
}

// Looks at the attacks that take place, not at the skills that the companions own, so a skill that
// nobody uses in this battle is missing from the set.
std::set<int> getAllSkills(const BattleReport& report) {
  std::set<int> skills;
  for (const BattleRound& round : report.rounds) addSkills(round.dam_settle, skills);
  return skills;
}
