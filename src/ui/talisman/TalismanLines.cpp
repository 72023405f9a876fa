/*
 * Builds the attribute lines of a talisman and shows them in a list. What it gives now comes
 * first, as base, extra and percent lines with their values at the next star; after that come the
 * attributes that later stars open, in the order of those stars. A line's star ties the two halves
 * together: 0 marks an attribute that the talisman already has, and another number the star that
 * brings it.
 */
#include "ui/talisman/TalismanLines.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "types/AttrType.h"
#include "types/TalismanData.h"
#include "ui/common/BeforeAfter.h"
#include "ui/common/WidgetEffects.h"
#include "ui/talisman/TalismanDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kLastStar = BaseTalismanConfigTable::MaxStartLv;
// Also serves as a mark: showTalismanLines compares next with it to choose the pale colour.
constexpr const char* kUnknown = "???";
constexpr engine::Color kPale{0x9A, 0x8A, 0x74};

std::string nameOf(const Triple& attribute, TalismanLine::Kind kind) {
  const std::string name = Game->attrCom->getName({E_ROLE_ATTR_TYPE::FIGHT, attribute.id});
  return stringCfgCom.contentfmt(kind == TalismanLine::Percent ? "talisman_tips_20" : "talisman_attr_name",
                                 name);
}

std::string amountOf(const Triple& attribute, TalismanLine::Kind kind) {
  // Percent amounts are held in ten-thousandths, so they are scaled down to a fraction before
  // formatting.
  if (kind == TalismanLine::Percent) return common_util::format_percent(attribute.amount / 10000);
  return engine::Value(attribute.amount).print();
}

TalismanLine lineOf(TalismanLine::Kind kind, const Triple& now, const Triple& next) {
  return {
      .kind = kind, .name = nameOf(now, kind), .value = amountOf(now, kind), .next = amountOf(next, kind)};
}

/// How much it will be shows one star before.
TalismanLine lineToCome(TalismanLine::Kind kind, const Triple& attribute, int star, int present) {
  // At star 2, an attribute of star 3 shows its amount, and one of star 4 shows the question
  // marks.
  return {.kind = kind,
          .name = nameOf(attribute, kind),
          .value = stringCfgCom.contentfmt("talisman_tips_21", star),
          .next = star == present + 1 ? amountOf(attribute, kind) : kUnknown,
          .star = star};
}

/// The attributes at the next star, or at the last one.
const Triple& laterOf(const std::vector<Triple>& later, std::size_t index, const Triple& now) {
  // When the later list has no such entry, the present value stands in, so the line shows no
  // change.
  return index < later.size() ? later[index] : now;
}

}  // namespace

std::vector<TalismanLine> talismanLines(const TalismanData& talisman) {
  const int tid = talisman.tid;
  const int star = talisman.star;
  // At the last star this is the star itself, so the values now and next are equal.
  const int nextStar = std::min(star + 1, kLastStar);
  std::vector<TalismanLine> lines;
  const std::vector<Triple>& base = TalismanDB::getBaseAttrListByLevel(tid, talisman.level);
  // The base attribute depends on the level and not on the star, so the same value stands on both
  // sides.
  if (!base.empty()) lines.push_back(lineOf(TalismanLine::Base, base.front(), base.front()));

  const std::vector<Triple>& extra = TalismanDB::getExAttrList(tid, star);
  const std::vector<Triple>& nextExtra = TalismanDB::getExAttrList(tid, nextStar);
  for (std::size_t i = 0; i < extra.size(); ++i) {
    lines.push_back(lineOf(TalismanLine::Extra, extra[i], laterOf(nextExtra, i, extra[i])));
  }
  const std::vector<Triple>& percent = TalismanDB::getTalismanTotalAttrFacList(tid, star);
  const std::vector<Triple>& nextPercent = TalismanDB::getTalismanTotalAttrFacList(tid, nextStar);
  if (!percent.empty()) {
    lines.push_back(lineOf(TalismanLine::Percent, percent.front(), laterOf(nextPercent, 0, percent.front())));
  }

  // Counts the extra attributes already listed. With one now, one at the next star and two at the
  // star after, the loop adds more[1] at that later star. This relies on new attributes being
  // appended to the end of the list.
  std::size_t known = extra.size();
  bool hasPercent = !percent.empty();
  for (int later = star + 1; later <= kLastStar; ++later) {
    const std::vector<Triple>& more = TalismanDB::getExAttrList(tid, later);
    if (more.size() > known) {
      lines.push_back(lineToCome(TalismanLine::Extra, more[known], later, star));
      ++known;
    }
    const std::vector<Triple>& percents = TalismanDB::getTalismanTotalAttrFacList(tid, later);
    // The percent line is announced once, at the first star that has it, and not at all if the
    // talisman already has one.
    if (hasPercent || percents.empty()) continue;
    lines.push_back(lineToCome(TalismanLine::Percent, percents.front(), later, star));
    hasPercent = true;
  }
  return lines;
}

void showTalismanLines(engine::Node& panel, std::vector<TalismanLine> lines) {
  const auto model = [&panel](const TalismanLine& line) {
    // Lines for attributes still to come use the disabled row as their template.
    auto& row = get<Widget>(panel, line.star == 0 ? "panAttItem" : "panAttItemDisable");
    return std::static_pointer_cast<Widget>(row.shared_from_this());
  };
  const auto show = [](Widget& row, const TalismanLine& line) {
    showBeforeAfter(row, {.name = line.name, .now = line.value, .after = line.next});
    // Pale also covers a line to come whose value is empty, even when its amount is known.
    const bool isPale = line.next == kUnknown || (line.star != 0 && line.value.empty());
    if (isPale) setTextColor(get<engine::Text>(row, "txtAfter"), kPale);
  };
  showList<TalismanLine>(get<engine::ScrollView>(panel, "lv"), {&panel, model}, std::move(lines),
                         {&panel, show});
}
