/*
 * Decides whether the player meets the conditions of an item and words what he lacks.
 * `checkShopCanBuy` lets `findUnmet` go through the needs of the config row, asking `progressIn`
 * for the player's standing in each, and gives an unmet one to `tell` for the texts. Whether the
 * shop as a whole is open is checked last. How much is left of a limited item is not asked here.
 */
#include "ui/shop/BuyRules.h"

#include "GameClass.h"
#include "config/BowSectionConfig.h"
#include "config/EliteDupConfig.h"
#include "config/ShopConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "rules/ShopNeeds.h"
#include "types/ShopType.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopDB.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

// Returns the player's standing on the scale of `need.value`, so that `findUnmet` can compare the
// two numbers whatever the kind.
std::int64_t progressIn(const ShopNeed& need, const ShopConfigRow& goods) {
  const PlayerDB& player = *Game->playerDB;
  switch (need.kind) {
    case ShopNeed::LadderRank:
      return Game->rankDB->getMyRank(E_RANK_TYPE::BOW);
    case ShopNeed::LadderGrade:
      return Game->bowDB->getCurGrade();
    case ShopNeed::Hall:
      // A hall is beaten or not, which isn't a number to compare. For hall 5 this gives 5 when
      // beaten, exactly what is needed, and 0 otherwise.
      return Game->dvTownCom->getDB().isBeaten(static_cast<int>(need.value)) ? need.value : 0;
    case ShopNeed::Level:
      return player.getRoleLevel();
    case ShopNeed::Vip:
      return player.getVip();
    case ShopNeed::Realm:
      return player.getCurDHId();
    case ShopNeed::LeagueLevel:
      // Outside a league the level is 0, whatever `leagueDB` still holds.
      return player.isInLeague() ? Game->leagueDB->getCurLeagueLv() : 0;
    case ShopNeed::ArenaPlace:
      return Game->bowDB->getBowSsMyRank();
    case ShopNeed::CaveLevel:
      // Each cave has its own shop page, numbered on from `SLG_CAVE_SHOP`: the page two above it
      // belongs to cave 2.
      return Game->slgCom->getCave(static_cast<int>(goods.page) - E_SHOP_TYPE::SLG_CAVE_SHOP).fl_level;
  }
  return 0;
}

// Makes the failed result for one need: a condition with the required value put in, and a tip.
// Where the value is an id, as for a hall, grade or realm, the player is shown its name. A new
// kind needs a case here and in `progressIn`; without them its progress would be 0 and its result
// would pass.
BuyCheck tell(const ShopNeed& need) {
  const auto fails = [](const char* condition, const auto& value, const std::string& tip) {
    return BuyCheck{.passes = false, .condition = stringCfgCom.contentfmt(condition, value), .tip = tip};
  };
  const auto text = [](const char* key) { return stringCfgCom.content(key); };
  switch (need.kind) {
    case ShopNeed::LadderRank:
      return fails("shop_condition_rank", need.value, text("shop_tips_rank"));
    case ShopNeed::ArenaPlace:
      return fails("shop_condition_place", need.value, text("shop_tips_rank"));
    case ShopNeed::LadderGrade:
      return fails("shop_condition_bow_rank", BowSectionConfig.section_name(need.value),
                   text("shop_tips_bow_rank"));
    case ShopNeed::Hall: {
      const std::string& hall = EliteDupConfig.name(need.value);
      return fails("shop_condition_dup", hall, stringCfgCom.contentfmt("shop_tips_dup", hall));
    }
    case ShopNeed::Level:
      return fails("shop_condition_level", need.value, text("shop_tips_level"));
    case ShopNeed::Vip:
      return fails("shop_condition_vip", need.value, text("vip_no_enough"));
    case ShopNeed::Realm:
      return fails("shop_condition_dh", Game->playerDB->getDHName(static_cast<int>(need.value)),
                   text("shop_tips_dh"));
    case ShopNeed::LeagueLevel:
      return fails("shop_condition_league_level", need.value, text("shop_tips_league_level"));
    case ShopNeed::CaveLevel:
      return fails("shop_condition_cave", need.value, text("shop_tips_cave_lv"));
  }
  return {};
}

}  // namespace

BuyCheck checkShopCanBuy(const ShopGoodsData& goods) {
  // `goods.row` must not be null; callers look that up beforehand.
  const ShopConfigRow& row = *goods.row;
  const auto unmet = findUnmet(row, [&row](const ShopNeed& need) { return progressIn(need, row); });
  BuyCheck result = unmet ? tell(*unmet) : BuyCheck();
  // A closed shop outweighs the item's own needs: its opening condition replaces theirs, and the
  // check fails even if they are all met.
  if (Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::SHOP)) return result;
  result.passes = false;
  result.condition =
      Game->gameSystemCom->getSystemOpenConditionStr(GameSystemCom::getFirstId(E_SYSTEM_TYPE::SHOP));
  return result;
}
