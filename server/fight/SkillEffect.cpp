#include "server/fight/SkillEffect.h"

#include <algorithm>
#include <map>
#include <regex>
#include <string>

#include "config/BuffConfig.h"
#include "config/SkillConfig.h"
#include "engine/Engine.h"
#include "engine/core/Literal.h"
#include "engine/system/Files.h"
#include "types/BattleType.h"

using engine::Value;

namespace server {
namespace {

constexpr double kHealingOfABlow = 0.1;  // of the HP

/// What follows the story and comes before what only better forms of the skill do.
std::string coreOf(const std::string& description) {
  const std::string fullStop = "。";
  const std::size_t story = description.rfind(fullStop);
  const std::size_t start = story == std::string::npos ? 0 : story + fullStop.size();
  return description.substr(start, description.find("；", start) - start);
}

/// Adds up all that the pattern finds: its second number, as often as the first one says.
double sum(const std::string& text, const std::regex& pattern) {
  double total = 0;
  for (std::sregex_iterator match(text.begin(), text.end(), pattern); match != std::sregex_iterator();
       ++match) {
    total += ((*match)[1].matched ? std::stod((*match)[1]) : 1) * std::stod((*match)[2]);
  }
  return total / 100;
}

double chanceIn(const std::string& text) {
  constexpr const char* kTenths[] = {"一成", "两成", "三成", "四成", "五成", "六成", "七成"};
  for (std::size_t i = 0; i < std::size(kTenths); ++i) {
    if (text.find(kTenths[i]) != std::string::npos) return static_cast<double>(i + 1) / 10;
  }
  return 1;
}

/// Where the text speaks of the buff: by its name, or by what the buff's own description begins with.
std::size_t findBuff(const std::string& text, const BuffConfigRow& buff) {
  if (buff.announce.empty()) return std::string::npos;
  const std::string effect = buff.desc.substr(0, std::min(buff.desc.find("。"), buff.desc.find("，")));
  return std::min(text.find(buff.name), text.find(effect));
}

std::vector<SkillEffect::Buff> buffsIn(const std::string& text) {
  static const std::regex rounds("(\\d+)回合");
  std::vector<SkillEffect::Buff> buffs;
  for (const BuffConfigRow& buff : BuffConfig.getRows()) {
    const std::size_t place = findBuff(text, buff);
    if (place == std::string::npos) continue;
    std::smatch match;
    const std::string rest = text.substr(place);
    buffs.push_back({.id = static_cast<int>(buff.id),
                     .duration = std::regex_search(rest, match, rounds) ? std::stoi(match[1]) : 2,
                     .chance = chanceIn(text)});
  }
  return buffs;
}

/// The show plays a hit for each damage, so it decides how many there are.
int hitsOf(std::int64_t show) {
  const auto text = engine::files().read("battle/skillCfg/" + std::to_string(show) + ".elua");
  const Value timeline = engine::readLiteral(text.value_or("")).value_or(Value());
  const Value::List& acts = timeline["self_timelines"].items();
  const auto hits =
      std::count_if(acts.begin(), acts.end(), [](const Value& act) { return act["ED_tl_act"] == "hurt"; });
  return std::max(static_cast<int>(hits), 1);
}

SkillEffect read(int skill) {
  static const std::regex harm("(?:(\\d+)次)?(\\d+)%(?:物理|法术)伤害");
  static const std::regex healing("(?:(\\d+)次)?恢复(\\d+)%气血");
  const std::string text = coreOf(SkillConfig.desc(skill));
  SkillEffect effect{.harm = sum(text, harm),
                     .healing = sum(text, healing) / kHealingOfABlow,
                     .isMagic = SkillConfig.damage_type(skill) == BatDmgHurtType::MAGIC,
                     .buffs = buffsIn(text),
                     .hits = hitsOf(SkillConfig.skill_show(skill))};
  if (effect.harm == 0 && effect.healing == 0 && effect.buffs.empty()) effect.harm = 1;
  return effect;
}

}  // namespace

const SkillEffect& effectOf(int skill) {
  static std::map<int, SkillEffect> known;
  static int loads = 0;
  if (loads != TableBase::getLoads()) known.clear();
  loads = TableBase::getLoads();
  const auto found = known.find(skill);
  return found != known.end() ? found->second : known.emplace(skill, read(skill)).first->second;
}

}  // namespace server
