/*
 * Turns the Chinese description of a skill into figures for a fight. read() drops the story, then
 * splits the text at semicolons into clauses and at commas into phrases; readPhrase() makes a deed
 * of a phrase, or it is kept as unread. Conditions stay function pointers, asked when the skill is
 * used, while chances and amounts become plain numbers. effectOf() keeps the results until the
 * tables are loaded again, so a reference to an effect must not be held across a reload.
 */
#include "server/fight/SkillEffect.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <regex>
#include <string>

#include "config/BuffConfig.h"
#include "config/SkillConfig.h"
#include "data/tables/Index.h"
#include "engine/Engine.h"
#include "engine/core/Literal.h"
#include "engine/system/Files.h"
#include "server/fight/Side.h"
#include "types/BattleType.h"

using engine::Value;

namespace server {
namespace {

using Deed = SkillEffect::Deed;

// Converts shares of the HP to blows: "恢复20%气血" becomes a healing of 2.
constexpr double kHealingOfABlow = 0.1;  // of the HP
constexpr int kRegrowth = 30;
// Passed on when a phrase has no number, as with "全部".
constexpr int kAll = 99;

/// What begins a phrase, and says when the rest of it happens.
struct Condition {
  const char* text;
  bool (*isDue)(const Side& own, const Side& other);
};
// A text has to equal the whole phrase between two commas. `own` is the side that acts.
constexpr Condition kConditions[] = {
    {"首次施放时", [](const Side& own, const Side&) { return own.isFirstTime(); }},
    {"第三回合起", [](const Side& own, const Side&) { return own.round >= 3; }},
    {"先手高于敌方时",
     [](const Side& own, const Side& other) { return own.initiative() > other.initiative(); }},
    {"敌方带着减益时", [](const Side&, const Side& other) { return !other.listBuffs(false).empty(); }},
    {"敌方气血多于我方时", [](const Side& own, const Side& other) { return other.hp > own.hp; }},
    {"敌方气血低于一半时", [](const Side&, const Side& other) { return other.share() < 0.5; }},
    {"敌方气血低于三成时", [](const Side&, const Side& other) { return other.share() < 0.3; }},
    {"我方气血低于一半时", [](const Side& own, const Side&) { return own.share() < 0.5; }},
    {"我方气血低于三成时", [](const Side& own, const Side&) { return own.share() < 0.3; }},
};

/// What phrases say besides harm and buffs, with the number that stands there.
struct Phrase {
  std::regex pattern;
  void (*read)(Deed& deed, int number);
};
// Every pattern is tried on a phrase, so one deed may collect several figures. What stands before
// "恢复" in the third one keeps "每回合恢复" from being read as healing at once too.
const Phrase kPhrases[] = {
    {std::regex("伤害提高(\\d+)%"), [](Deed& deed, int number) { deed.rise = number / 100.0; }},
    {std::regex("按伤害的(\\d+)%恢复气血"), [](Deed& deed, int number) { deed.drain = number / 100.0; }},
    {std::regex("(?:^|我方|并|再|机会)恢复(\\d+)%气血"),
     [](Deed& deed, int number) { deed.healing = number / 100.0 / kHealingOfABlow; }},
    {std::regex("每回合恢复(\\d+)%气血"),
     [](Deed& deed, int number) {
       // Side::total() multiplies the rule by the strength, so this division makes the product the
       // written share: 6% against a rule of 0.03 gives 2. The duration stays 0 for readClause()
       // to fill in.
       deed.buffs.push_back({.id = kRegrowth, .strength = number / 100.0 / ruleOf(kRegrowth).healing});
     }},
    {std::regex("必定命中"), [](Deed& deed, int) { deed.isSure = true; }},
    {std::regex("怒气增加(\\d+)点"), [](Deed& deed, int number) { deed.fury = number; }},
    {std::regex("怒气减少(\\d+)点"), [](Deed& deed, int number) { deed.theirFury = number; }},
    {std::regex("驱散(?:我方)?(?:(\\d+)个|全部)减益"), [](Deed& deed, int number) { deed.cures = number; }},
    {std::regex("驱散敌方(?:(\\d+)个|全部)增益"), [](Deed& deed, int number) { deed.breaks = number; }},
};

std::vector<std::string> split(const std::string& text, const std::string& separator) {
  std::vector<std::string> parts;
  std::size_t start = 0;
  // The last part is cut with npos as `end`, and substr() stops where the text does. Empty text
  // gives one empty part.
  for (std::size_t end = 0; end != std::string::npos; start = end + separator.size()) {
    end = text.find(separator, start);
    parts.push_back(text.substr(start, end - start));
  }
  return parts;
}

/// What follows the last mark of this kind.
std::string after(const std::string& mark, const std::string& text) {
  // The last mark counts, so a story of several sentences goes as a whole; without a mark the text
  // stays as it is.
  const std::size_t place = text.rfind(mark);
  return place == std::string::npos ? text : text.substr(place + mark.size());
}

/// "攻击与法抗提高15%" speaks of two things.
std::string unfold(const std::string& text) {
  const std::string attribute = "(攻击|防御|法抗|先手|暴击率|格挡率|闪避率|命中率)";
  static const std::regex pair(attribute + "与" + attribute + "(提高|降低)(\\d+%)");
  // The comma put in between is the one at which readClause() splits, so both halves become
  // phrases of their own: "攻击提高15%，法抗提高15%".
  return std::regex_replace(text, pair, "$1$3$4，$2$3$4");
}

/// Adds up all that it finds: the second number, as often as the first one says.
double harmIn(const std::string& phrase) {
  static const std::regex pattern("(?:(\\d+)次)?(\\d+)%(?:物理|法术)伤害");
  double total = 0;
  for (std::sregex_iterator match(phrase.begin(), phrase.end(), pattern); match != std::sregex_iterator();
       ++match) {
    // "2次60%物理伤害" adds 120, which makes 1.2 blows in the end.
    total += ((*match)[1].matched ? std::stod((*match)[1]) : 1) * std::stod((*match)[2]);
  }
  return total / 100;
}

double chanceIn(const std::string& phrase) {
  constexpr const char* kTenths[] = {"一成", "两成", "三成", "四成", "五成", "六成", "七成"};
  if (phrase.find("机会") == std::string::npos) return 1;
  // "三成五机会" is 0.3 + 0.05 = 0.35.
  const double half = phrase.find("成五机会") == std::string::npos ? 0 : 0.05;
  for (std::size_t i = 0; i < std::size(kTenths); ++i) {
    if (phrase.find(kTenths[i]) != std::string::npos) return static_cast<double>(i + 1) / 10 + half;
  }
  return 1;
}

/// What the descriptions of a buff give in percent.
double mainShareOf(const BuffRule& rule) {
  return std::max({std::abs(rule.attack), std::abs(rule.defence), std::abs(rule.magicDefence),
                   std::abs(rule.critical), std::abs(rule.block), std::abs(rule.dodge), std::abs(rule.hit),
                   std::abs(rule.initiative)});
}

/// Phrases call buffs by their names, or by what their own descriptions begin with.
std::vector<SkillEffect::Buff> buffsIn(const std::string& phrase) {
  static const std::regex rounds("(\\d+)回合");
  static const std::regex percentage("(\\d+)%");
  std::vector<SkillEffect::Buff> buffs;
  for (const BuffConfigRow& row : BuffConfig.getRows()) {
    const std::string effect = row.desc.substr(0, std::min(row.desc.find("。"), row.desc.find("，")));
    const bool isMeant =
        phrase.find(row.name) != std::string::npos || phrase.find(effect) != std::string::npos;
    if (row.announce.empty() || !isMeant) continue;
    SkillEffect::Buff buff{.id = static_cast<int>(row.id)};
    // The percentage in a phrase stands for the rule's greatest share: with a rule of 0.1, "15%"
    // gives a strength of 1.5, and the rule's other effects grow along with it.
    const double share = mainShareOf(ruleOf(buff.id));
    std::smatch match;
    if (std::regex_search(phrase, match, rounds)) buff.duration = std::stoi(match[1]);
    if (share > 0 && std::regex_search(phrase, match, percentage))
      buff.strength = std::stod(match[1]) / 100 / share;
    buffs.push_back(buff);
  }
  return buffs;
}

/// Nothing, if the phrase tells of nothing.
std::optional<Deed> readPhrase(const std::string& phrase) {
  Deed deed{.chance = chanceIn(phrase), .harm = harmIn(phrase)};
  bool isRead = deed.harm > 0;
  for (const Phrase& each : kPhrases) {
    std::smatch match;
    if (!std::regex_search(phrase, match, each.pattern)) continue;
    const bool hasNumber = match.size() > 1 && match[1].matched;
    each.read(deed, hasNumber ? std::stoi(match[1]) : kAll);
    isRead = true;
  }
  // Buffs are sought only where nothing else was found, so a phrase of harm that also mentions a
  // buff doesn't give one.
  if (!isRead) deed.buffs = buffsIn(phrase);
  return isRead || !deed.buffs.empty() ? std::optional(deed) : std::nullopt;
}

/// A clause may begin with a story and a colon, or with a condition; the duration of its buffs may end it.
void readClause(const std::string& clause, SkillEffect& effect) {
  static const std::regex lasting("持续(\\d+)回合");
  // An index, because push_back() may move the deeds and make an iterator invalid.
  const auto first = static_cast<std::ptrdiff_t>(effect.deeds.size());
  decltype(Deed::isDue) isDue = nullptr;
  int duration = 2;
  for (const std::string& phrase : split(after("：", clause), "，")) {
    std::smatch match;
    const auto* const condition = std::ranges::find(kConditions, phrase, &Condition::text);
    if (condition != std::end(kConditions)) {
      // Holds for the phrases that follow in this clause, until another condition replaces it.
      isDue = condition->isDue;
    } else if (std::regex_match(phrase, match, lasting)) {
      duration = std::stoi(match[1]);
    } else if (std::optional<Deed> deed = readPhrase(phrase)) {
      deed->isDue = isDue;
      effect.deeds.push_back(*deed);
    } else {
      effect.unread.push_back(phrase);
    }
  }
  // The duration stands behind the buffs it belongs to, so it can be filled in only now. A buff
  // whose own phrase gave a number of rounds keeps that.
  for (auto deed = effect.deeds.begin() + first; deed != effect.deeds.end(); ++deed) {
    for (SkillEffect::Buff& buff : deed->buffs) {
      if (buff.duration == 0) buff.duration = duration;
    }
  }
}

/// The show plays a hit for each damage, so it decides how many there are.
int hitsOf(std::int64_t show) {
  const auto text = engine::files().read("battle/skillCfg/" + std::to_string(show) + ".elua");
  const Value timeline = engine::readLiteral(text.value_or("")).value_or(Value());
  const Value::List& acts = timeline["self_timelines"].items();
  const auto hits =
      std::count_if(acts.begin(), acts.end(), [](const Value& act) { return act["ED_tl_act"] == "hurt"; });
  // At least 1, because Strike::land() divides the harm by it.
  return std::max(static_cast<int>(hits), 1);
}

/// A story comes first, and ends with a full stop or with what somebody says.
SkillEffect read(int skill) {
  SkillEffect effect{.isMagic = SkillConfig.damage_type(skill) == BatDmgHurtType::MAGIC,
                     .hits = hitsOf(SkillConfig.skill_show(skill))};
  const std::string text = unfold(after("”", after("。", SkillConfig.desc(skill))));
  for (const std::string& clause : split(text, "；")) readClause(clause, effect);
  // A description without a deed still makes a usual blow.
  if (effect.deeds.empty()) effect.deeds.push_back({.harm = 1});
  return effect;
}

const Index<std::string, int> firstForms([] {
  std::map<std::string, int> forms;
  for (const SkillConfigRow& row : SkillConfig.getRows()) {
    // The forms of a skill are linked by their name; where two rows of level 1 share it, the later
    // one stays.
    if (row.lv == 1) forms[row.name] = static_cast<int>(row.id);
  }
  return forms;
});

}  // namespace

// Leaves out `chance` and `isDue`, which are settled before Strike::decide() adds a deed. A buff
// given twice stays in the list twice, and Side::give() merges the two.
Deed& Deed::operator+=(const Deed& other) {
  harm += other.harm;
  healing += other.healing;
  rise += other.rise;
  drain += other.drain;
  isSure = isSure || other.isSure;
  fury += other.fury;
  theirFury += other.theirFury;
  cures += other.cures;
  breaks += other.breaks;
  buffs.insert(buffs.end(), other.buffs.begin(), other.buffs.end());
  return *this;
}

double SkillEffect::sum(double Deed::*amount) const {
  double total = 0;
  // Harm of 1.2 for certain and 0.5 at a chance of 0.3 give 1.35.
  for (const Deed& deed : deeds) total += deed.isDue ? 0 : deed.chance * deed.*amount;
  return total;
}

const SkillEffect& effectOf(int skill) {
  static std::map<int, SkillEffect> known;
  static int loads = 0;
  // Clearing makes references handed out earlier invalid, whereas adding another skill to a
  // std::map leaves them valid.
  if (loads != TableBase::getLoads()) known.clear();
  loads = TableBase::getLoads();
  const auto found = known.find(skill);
  return found != known.end() ? found->second : known.emplace(skill, read(skill)).first->second;
}

const SkillEffect& firstFormOf(int skill) {
  const int first = firstForms[SkillConfig.name(skill)];
  // A skill without a row of level 1 is its own first form.
  return effectOf(first != 0 ? first : skill);
}

}  // namespace server
