/*
 * Reads data tables by name in two steps: each table's `read` hands back a function, and those
 * functions run only after the last table has been read. Both entry points share this loader and
 * differ just in the lists they pass. If a read throws, the tables that had no rows yet are still
 * filled from what was read, and the error goes on to the caller. Names that find no table are
 * counted and logged, not treated as errors.
 */
#include "data/ConfigCom.h"

#include <array>
#include <functional>
#include <span>
#include <vector>

#include "data/tables/TableBase.h"
#include "engine/core/Log.h"

namespace {

// `InitAll` passes this list ahead of the long one, so a table named here is read there too and
// needs no second entry below.
constexpr std::array kFirstTables{
    "EffMgrConfig", "SoundConfig", "AdapteConfig", "GmCmdConfig", "SystemParamConfig",
};

// In the order of loading.
constexpr std::array kEntryTables{
    "MsgConfig",
    "RecoverConfig",
    "RoleResConfig",
    "RoleNameConfig",
    "ExpPlayerConfig",
    "DhConfig",
    "PrayConfig",
    "AttrTransConfig",
    "XunxingConfig",
    "ItemConfig",
    "BaseAttendantConfig",
    "ExpAttendantConfig",
    "BreachConfig",
    "AttCombineAtlasConfig",
    "AttAtlasConfig",
    "DivtItemConfig",
    "LingbaoExchangeConfig",
    "DivtConfig",
    "ChangeFateConfig",
    "AttendantSkinConfig",
    "AttendantStarConfig",
    "AttendantPelletConfig",
    "AttLineupConfig",
    "AttInnerPelletQualityConfig",
    "AttInnerPelletConfig",
    "AttInnerPelletPageConfig",
    "BattleRestrainConfig",
    "AttendantSubStarConfig",
    "AttendantAptitudeConfig",
    "LuckPoolConfig",
    "LuckDrawConfig",
    "TravelConfig",
    "TravelEventConfig",
    "TravelBoxConfig",
    "TravelLevelConfig",
    "TravelQuestionConfig",
    "BowSeasonConfig",
    "BowRankConfig",
    "BowSectionConfig",
    "BowSsDailyAwardsConfig",
    "BowSsWeekAwardsConfig",
    "BowSsSloganConfig",
    "BowLundaoConfig",
    "LeagueJobConfig",
    "LeagueConfig",
    "LeagueExchangeConfig",
    "LeagueLogConfig",
    "LeagueSkillConfig",
    "LeagueCpQuestionConfig",
    "LeagueGiftConfig",
    "LeagueGiftLvConfig",
    "TaskLeagueConfig",
    "BanquetEventConfig",
    "BanquetBoxConfig",
    "BanquetHeatConfig",
    "TaskMainConfig",
    "TaskAchConfig",
    "TaskDailyConfig",
    "TaskActiveAwardConfig",
    "TaskAttConfig",
    "TaskAchAwardConfig",
    "TaskCoreConfig",
    "TaskWorldAreaConfig",
    "CultivatedChestConfig",
    "MonsterConfig",
    "DungeonConfig",
    "HardDungeonConfig",
    "DupBoxAwardConfig",
    "DupFastBattleConfig",
    "EliteDupConfig",
    "GhostDupConfig",
    "TsMonsterDupConfig",
    "MkMonsterDupConfig",
    "RankConfig",
    "ShopConfig",
    "SteryShopConfig",
    "SteryShopTalConfig",
    "SmeltConfig",
    "SmeltTypeConfig",
    "SkillConfig",
    "BuffConfig",
    "BallonConfig",
    "BallonLeagueRankConfig",
    "BallonRankConfig",
    "ActivityLogConfig",
    "BallonAwardConfig",
    "BallonDescConfig",
    "ThemeActivityShopConfig",
    "ThemeActivityConfig",
    "FishBaitConfig",
    "FishingAwardConfig",
    "FishingDescConfig",
    "ActivityInvestAwardConfig",
    "FurnitureSkinConfig",
    "JiaJuConfig",
    "JiaJuTypeConfig",
    "InteractionEventConfig",
    "BossMonsterConfig",
    "TimeActivityConfig",
    "TimeBarrageConfig",
    "BaseTalismanConfig",
    "TalismanStarConfig",
    "TalismanAttrConfig",
    "TalismanExAttrConfig",
    "TalismanStrengthenConfig",
    "TalismanQualityConfig",
    "TalismanStarChipsConfig",
    "PveEntryConfig",
    "DailyDungeonConfig",
    "EquipmentConfig",
    "EquipmentLvConfig",
    "GameSystemConfig",
    "StoryConfig",
    "GuideConfig",
    "MovieConfig",
    "PowerManualConfig",
    "PowerManualResConfig",
    "VipConfig",
    "RechargeConfig",
    "IosVerifyRechargeConfig",
    "RechargeAwardConfig",
    "SkillEditorControllerConfig",
    "ColorConfig",
    "LanguageConfig",
    "CommonTipsConfig",
    "ActivityConfig",
    "ActivityContentConfig",
    "ActivityLoginConfig",
    "LotteryDrawConfig",
    "CornucopiaConfig",
    "FuncListConfig",
    "ActivitySevenConfig",
    "ActivitySevenAwardConfig",
    "ActivitySignConfig",
    "HomeViewConfig",
    "SlgMapElementConfig",
    "SlgMapConfig",
    "SlgBuildLvConfig",
    "SlgTechLvConfig",
    "SlgTechTreeConfig",
    "SlgSoldierConfig",
    "SlgFuncBuildingConfig",
    "WorldMineConfig",
    "WorldMonsterConfig",
    "WorldSearchConfig",
    "WorldAreaConfig",
    "ConvergerConfig",
    "WorldFairyLandConfig",
    "WorldFairyLandLevyConfig",
    "WorldFairyLandAwardConfig",
    "WorldFairyLandSupplyConfig",
    "WorldFairyLandRoundConfig",
    "WorldFairyLandLvConfig",
    "SlgWorldMapConfig",
    "QuestionsConfig",
    "TreasureMapEventConfig",
};

/// Reads all tables, then puts them into place at once, so that their rows always fit together. At a table
/// that can't be read the ones before it still come into use, unless they have older rows.
void load(std::initializer_list<std::span<const char* const>> lists) {
  // Pairs each table with the function that puts its new rows into place. The order is that of
  // reading, and the functions later run in the same order.
  std::vector<std::pair<const TableBase*, std::function<void()>>> tables;
  int absent = 0;
  try {
    for (const auto& names : lists) {
      for (const char* name : names) {
        // An unknown name yields null here. It only raises the count, so a list may name a table
        // before that table exists.
        TableBase* table = TableBase::find(name);
        if (table) tables.emplace_back(table, table->read());
        absent += table ? 0 : 1;
      }
    }
  } catch (...) {
    // The table that threw isn't in `tables`, because its `read` never returned. Example:
    // `PreInit` has worked and `InitAll` then fails at "ItemConfig". The five first tables keep
    // their older rows, the nine entry tables before "ItemConfig" are put into place if they were
    // empty, and those after it aren't touched. On a reload with everything loaded nothing is
    // replaced, so old and new rows don't mix.
    for (const auto& [table, putIntoPlace] : tables) {
      if (!table->isLoaded()) putIntoPlace();
    }
    // Passes on the same exception, so the caller learns of the failure although some tables are
    // now in use. The count of absent tables isn't logged in this case.
    throw;
  }
  // Reached only when no read has thrown. Putting rows into place inside the reading loop would
  // leave new rows beside old ones after a failure halfway.
  for (const auto& [table, putIntoPlace] : tables) putIntoPlace();
  if (absent > 0) engine::printInfo("%d tables don't exist yet", absent);
}

}  // namespace

void ConfigCom::PreInit() { load({kFirstTables}); }

// The first tables are read again as well, so changes to them also arrive with a reload.
void ConfigCom::InitAll() { load({kFirstTables, kEntryTables}); }
