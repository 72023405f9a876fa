#include "data/ConfigCom.h"

#include <array>
#include <span>

#include "config/SlgWorldMapConfig.h"
#include "data/tables/TableBase.h"
#include "engine/core/Log.h"

namespace {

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
};

// After the data of the world map.
constexpr std::array kLastTables{
    "QuestionsConfig",
    "TreasureMapEventConfig",
};

void load(std::span<const char* const> names) {
  int absent = 0;
  for (const char* name : names) {
    if (TableBase* table = TableBase::find(name)) {
      table->load();
    } else {
      ++absent;
    }
  }
  if (absent > 0) engine::printInfo("%d tables don't exist yet", absent);
}

}  // namespace

void ConfigCom::PreInit() { load(kFirstTables); }

void ConfigCom::InitAll() {
  load(kFirstTables);
  load(kEntryTables);
  SlgWorldMapConfig.load();
  load(kLastTables);
}
