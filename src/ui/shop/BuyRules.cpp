#include "ui/shop/BuyRules.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BowSectionConfig.h"
#include "config/EliteDupConfig.h"
#include "config/ShopConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/slg/SlgBaseCom.h"

BuyCheck checkShopCanBuy(const ShopGoodsData& goods) {
  const ShopConfigRow& row = *goods.row;
  const PlayerDB& player = *Game->playerDB;
  const auto text = [](const char* key, const auto&... values) {
    return stringCfgCom.contentfmt(key, values...);
  };
  const auto fails = [](std::string condition, std::string tip) {
    return BuyCheck{.passes = false, .condition = std::move(condition), .tip = std::move(tip)};
  };
  const auto check = [&]() -> BuyCheck {
    if (row.bow_rank > 0 && Game->rankDB->getMyRank(E_RANK_TYPE::BOW) < row.bow_rank) {
      return fails(text("shop_condition_rank", row.bow_rank), text("shop_tips_rank"));
    }
    if (row.bow_section > 0 && Game->bowDB->getCurGrade() < row.bow_section) {
      return fails(text("shop_condition_bow_rank", BowSectionConfig.section_name(row.bow_section)),
                   text("shop_tips_bow_rank"));
    }
    if (row.eli_id > 0 && !Game->dvTownCom->getDB().isBeaten(static_cast<int>(row.eli_id))) {
      const std::string& hall = EliteDupConfig.name(row.eli_id);
      return fails(text("shop_condition_dup", hall), text("shop_tips_dup", hall));
    }
    if (player.getRoleLevel() < row.lv)
      return fails(text("shop_condition_level", row.lv), text("shop_tips_level"));
    if (player.getVip() < row.vip_lv)
      return fails(text("shop_condition_vip", row.vip_lv), text("vip_no_enough"));
    if (player.getCurDHId() < row.dh_lv) {
      return fails(text("shop_condition_dh", player.getDHName(static_cast<int>(row.dh_lv))),
                   text("shop_tips_dh"));
    }
    const int league = player.isInLeague() ? Game->leagueDB->getCurLeagueLv() : 0;
    if (league < row.league_lv) {
      return fails(text("shop_condition_league_level", row.league_lv), text("shop_tips_league_level"));
    }
    if (row.ss_rank > 0 && Game->bowDB->getBowSsMyRank() > row.ss_rank) {
      return fails(text("shop_condition_rank", row.ss_rank), text("shop_tips_rank"));
    }
    const int cave = static_cast<int>(row.page) - E_SHOP_TYPE::SLG_CAVE_SHOP;
    if (cave > 0 && row.fairyLand_lv > Game->slgCom->getCave(cave).fl_level) {
      return fails(text("shop_condition_cave", row.fairyLand_lv), text("shop_tips_cave_lv"));
    }
    return {};
  };
  BuyCheck result = check();
  if (Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::SHOP)) return result;
  result.passes = false;
  result.condition =
      Game->gameSystemCom->getSystemOpenConditionStr(GameSystemCom::getFirstId(E_SYSTEM_TYPE::SHOP));
  return result;
}
