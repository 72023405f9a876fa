/*
 * Goes twice over the triples of all tables: first to gather the currencies that award columns
 * bring, then to report prices in a currency that wasn't gathered. The first pass has to be
 * complete before the second starts, because an award may stand in a table that sorts after the
 * one with the price.
 */
#include "Prices.h"

#include <fmt/format.h>

#include <set>

#include "types/AttrType.h"

namespace {

using Currency = std::pair<int, int>;  // type and id

/// Nothing for what isn't money. Scores come from the games themselves.
std::optional<Currency> currencyOf(const Triple& triple) {
  const bool isMoney = triple.type == E_ROLE_ATTR_TYPE::ASSETS || triple.type == E_ROLE_ATTR_TYPE::RESOURCE;
  if (!isMoney || triple.amount <= 0) return {};
  // GOLD_AND_DIAMOND is folded into GOLD, so an award of GOLD covers a price that names either.
  const bool isEither =
      triple.type == E_ROLE_ATTR_TYPE::ASSETS && triple.id == E_CURRENCY_ATTR::GOLD_AND_DIAMOND;
  return Currency{triple.type, isEither ? int{E_CURRENCY_ATTR::GOLD} : triple.id};
}

bool isPrice(const Sheet::Column& column) {
  return column.kind == "triples" && (column.has("needs") || column.has("step"));
}
bool isAward(const Sheet::Column& column) { return column.kind == "triples" && column.isAward(); }

}  // namespace

void checkPrices(const Sheets& sheets, Findings& findings) {
  const auto visit = [&sheets](auto isMeant, auto act) {
    for (const auto& [name, sheet] : sheets) {
      for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
        const Sheet::Column& column = sheet.getColumns()[i];
        if (!isMeant(column)) continue;
        for (const Sheet::Row& row : sheet.getRows()) {
          for (const Triple& triple : triplesOf(row.cells[i])) {
            if (const auto currency = currencyOf(triple)) act(sheet, row, column, *currency);
          }
        }
      }
    }
  };
  std::set<Currency> known;
  visit(isAward, [&known](const Sheet&, const Sheet::Row&, const Sheet::Column&, const Currency& currency) {
    known.insert(currency);
  });
  visit(isPrice, [&](const Sheet& sheet, const Sheet::Row& row, const Sheet::Column& column,
                     const Currency& currency) {
    // The insert fails for a currency that is known. A reported one joins the set as well, so ten
    // prices in it give one finding, at the first of them.
    if (!known.insert(currency).second) return;  // once is enough
    sheet.report(findings, row, column,
                 fmt::format("costs {{{},{}}}, which no award brings", currency.first, currency.second));
  });
}
