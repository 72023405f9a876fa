/*
 * Copies the rows of two recharge tables into one common type, so that callers needn't know which
 * table a product came from. The inReview flag picks the list, and findProduct searches it by id.
 */
#include "config/Products.h"

#include <algorithm>

#include "config/IosVerifyRechargeConfig.h"
#include "config/RechargeConfig.h"
#include "data/tables/Derived.h"

namespace {

// Works on both tables through the names of their columns alone; a column that either table lacks
// stops the build.
template <class Table>
std::vector<Product> readProducts(const Table& table) {
  std::vector<Product> products;
  for (const auto& row : table.getRows()) {
    products.push_back({.id = static_cast<int>(row.id),
                        .type = static_cast<int>(row.type),
                        .rmb = row.rmb,
                        .diamond = row.diamond,
                        .extra_gold = row.extra_gold,
                        .firstextra_gold = row.firstextra_gold,
                        .vip_exp = row.vip_exp,
                        .gold_desc = row.gold_desc,
                        .icon = table.icon(row.id),
                        .flag_type = static_cast<int>(row.flag_type),
                        .plat_rechargeid = row.plat_rechargeid});
  }
  return products;
}

}  // namespace

const std::vector<Product>& getProducts(bool inReview) {
  // Each table has a list of its own, so switching the flag doesn't mix or replace products.
  static const Derived<std::vector<Product>> sold([] { return readProducts(RechargeConfig); });
  static const Derived<std::vector<Product>> reviewed([] { return readProducts(IosVerifyRechargeConfig); });
  return inReview ? *reviewed : *sold;
}

const Product* findProduct(int id, bool inReview) {
  // Must stay a reference: the returned pointer leads into this list and would dangle after a
  // copy.
  const std::vector<Product>& products = getProducts(inReview);
  const auto found = std::ranges::find(products, id, &Product::id);
  return found == products.end() ? nullptr : &*found;
}
