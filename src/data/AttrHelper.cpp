/*
 * Sums fight attributes in three parts, flat, percent and team percent, and turns the sum, or the
 * difference of two, into lines for tips. Percent is worked into the flat values; team percent
 * gets lines of its own.
 */
#include "data/AttrHelper.h"

#include <cmath>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "types/AttrType.h"
#include "util/common_util/Numbers.h"

namespace {

AttrTip lineOf(const char* text, int attribute, double value, const std::string& amount) {
  const std::string name = Game->attrCom->getName({E_ROLE_ATTR_TYPE::FIGHT, attribute});
  return {value, stringCfgCom.contentfmt(text, name, value < 0 ? "-" : "+", amount)};
}

}  // namespace

void AttrHelper::add(FightAttrs& sum, const std::vector<Triple>& list) {
  for (const Triple& triple : list) sum[triple.id] += triple.amount;
}

AttrHelper AttrHelper::combined(const AttrHelper& other, int sign) const {
  AttrHelper result = *this;
  for (FightAttrs AttrHelper::*part :
       {&AttrHelper::attr_base_, &AttrHelper::attr_percent_, &AttrHelper::attr_team_percent_}) {
    for (const auto& [attribute, value] : other.*part) (result.*part)[attribute] += sign * value;
  }
  return result;
}

std::vector<AttrTip> AttrHelper::getFormatStringLst() const {
  std::vector<AttrTip> lines;
  for (const auto& [attribute, base] : attr_base_) {
    // With a base of 1000 and 1250 ten-thousandths this is 1125. It rounds down, so 0.5 gives no
    // line while -0.5 shows as -1.
    const double value = std::floor(base + base * valueOf(attr_percent_, attribute) / 10000);
    if (value != 0) {
      const std::string amount = engine::Value(std::abs(value)).print();
      lines.push_back(lineOf("common_attr_tips1", attribute, value, amount));
    }
  }
  for (const auto& [attribute, value] : attr_team_percent_) {
    if (value != 0) {
      // 500 becomes 0.05 here; the sign is left to lineOf.
      const std::string amount = common_util::format_percent(std::abs(value) / 10000);
      lines.push_back(lineOf("common_attr_tips2", attribute, value, amount));
    }
  }
  return lines;
}
