/*
 * Holds the timelines of skill shows against each other, against the skill table and against the
 * drawn effects. checkTimelines goes through the rows of SkillConfig and loads a Show for each new
 * id in skill_show. The show's own timelines are checked once, the description anew for each row,
 * as several skills may share a show. Mistakes go to the errors of the Findings that the shows
 * refer to.
 */
#include "Timelines.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <regex>
#include <sstream>

#include "engine/core/Literal.h"

using engine::Value;

namespace fs = std::filesystem;

namespace {

constexpr const char* kSides[] = {"self_timelines", "enemy_timelines"};

/// One file of battle/skillCfg.
class Show {
 public:
  Show(const fs::path& resources, const std::string& id, Findings& findings)
      : file_("battle/skillCfg/" + id + ".elua"), findings_(findings) {
    std::stringstream text;
    text << std::ifstream(resources / file_, std::ios::binary).rdbuf();
    timeline_ = engine::readLiteral(text.str()).value_or(Value());
  }

  void check(const fs::path& drawn) {
    // Without a record there are no sides to look into, so this one error stands for the whole
    // file.
    if (!timeline_.isRecord()) return report("there is no timeline");
    for (const char* side : kSides) {
      const Value& acts = timeline_[side];
      checkOrder(side, acts);
      checkEffects(drawn, acts);
    }
    if (hurtsIn(kSides[0]) != hurtsIn(kSides[1])) report("hurts one side more often than the other");
  }

  /// A description such as "造成3次62%物理伤害" says how often.
  void checkDescription(const std::string& skill, const std::string& description) {
    static const std::regex pattern("造成(\\d+)次");
    std::smatch times;
    // Only what stands before the first "；" counts, or the whole text when there is none. The
    // match points into this string, so it has to be a variable that lives as long as the match.
    const std::string core = description.substr(0, description.find("；"));
    if (!std::regex_search(core, times, pattern) || std::stol(times[1]) == hurtsIn(kSides[0])) return;
    report(fmt::format("hurts {} times, skill {} says {}", hurtsIn(kSides[0]), skill, times[1].str()));
  }

 private:
  void report(std::string text) { findings_.errors.push_back({file_, 0, std::move(text)}); }

  long hurtsIn(const char* side) const {
    const Value::List& acts = timeline_[side].items();
    return std::count_if(acts.begin(), acts.end(),
                         [](const Value& act) { return act["ED_tl_act"] == "hurt"; });
  }

  /// Whoever attacks comes, hurts, goes, and gives way to the next.
  void checkOrder(const char* side, const Value& acts) {
    constexpr const char* kOrder[] = {"showBegin", "hurt", "showEnd", "next_skill"};
    // The first act of a kind may not come before the latest of the kind before it; the same index
    // is allowed. With hurts at 5 and 9, a showEnd at 7 is too early. A latest of -1 means that no
    // act of the kind was found, and then the kinds after it aren't looked at.
    double last = 0;
    for (const char* kind : kOrder) {
      double first = INFINITY;
      double latest = -1;
      for (const Value& act : acts.items()) {
        if (act["ED_tl_act"] != kind) continue;
        first = std::min(first, act["ED_tl_idx"].toReal());
        latest = std::max(latest, act["ED_tl_idx"].toReal());
      }
      if (latest < 0) return report(fmt::format("{} has no act \"{}\"", side, kind));
      if (first < last) report(fmt::format("in {} \"{}\" comes too early", side, kind));
      last = latest;
    }
  }

  void checkEffects(const fs::path& drawn, const Value& value) {
    const std::string& name = value["ED_effname"][0].toText();
    const std::string path = "battle/skill/" + name + "/skeleton.skel";
    if (!name.empty() && !fs::exists(drawn / path)) report("nobody has drawn " + path);
    // Effects may be named at any depth, so the search goes down through list items and fields
    // alike.
    for (const Value& item : value.items()) checkEffects(drawn, item);
    for (const auto& [field, item] : value.fields()) checkEffects(drawn, item);
  }

  std::string file_;
  Value timeline_;
  Findings& findings_;
};

}  // namespace

void checkTimelines(const fs::path& resources, const fs::path& drawn, const Sheets& sheets,
                    Findings& findings) {
  const auto sheet = sheets.find("SkillConfig");
  if (sheet == sheets.end()) return;
  const auto show = sheet->second.findColumn("skill_show");
  const auto description = sheet->second.findColumn("desc");
  if (!show || !description) return;
  std::map<std::string, Show> shows;
  for (const Sheet::Row& row : sheet->second.getRows()) {
    const std::string id = row.cells[*show].print();
    // try_emplace builds a Show, and so reads its file, only for an id that isn't there yet. That
    // also keeps the mistakes of a shared show from being named once per skill.
    const auto [entry, isNew] = shows.try_emplace(id, resources, id, findings);
    if (isNew) entry->second.check(drawn);
    entry->second.checkDescription(row.cells.front().print(), row.cells[*description].toText());
  }
}
