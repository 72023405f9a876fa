/*
 * Checks a buyer against the demands of some goods and returns the first that fails; the order of
 * the list decides which.
 */
#include "rules/ShopNeeds.h"

#include "config/ShopConfig.h"
#include "types/ShopType.h"

std::optional<ShopNeed> findUnmet(const ShopConfigRow& goods, const ShopProgress& progress) {
  const bool isOfCave = goods.page > E_SHOP_TYPE::SLG_CAVE_SHOP;
  const ShopNeed needs[] = {
      {ShopNeed::LadderRank, goods.bow_rank},
      {ShopNeed::LadderGrade, goods.bow_section},
      {ShopNeed::Hall, goods.eli_id},
      {ShopNeed::Level, goods.lv},
      {ShopNeed::Vip, goods.vip_lv},
      {ShopNeed::Realm, goods.dh_lv},
      {ShopNeed::LeagueLevel, goods.league_lv},
      {ShopNeed::ArenaPlace, goods.ss_rank},
      {ShopNeed::CaveLevel, isOfCave ? goods.fairyLand_lv : 0},
  };
  for (const ShopNeed& need : needs) {
    // 0 means no demand, so progress isn't even asked for.
    if (need.value <= 0) continue;
    const std::int64_t reached = progress(need);
    const bool isPlace = need.kind == ShopNeed::ArenaPlace;
    // A lower place is better, and 0 is none: for 10, place 3 passes, but 11 and 0 fail.
    if (isPlace ? reached < 1 || reached > need.value : reached < need.value) return need;
  }
  return {};
}
