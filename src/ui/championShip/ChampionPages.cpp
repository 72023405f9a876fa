// Pages of the championship that show what their layouts hold until a server tells of its rounds.

#include "GameClass.h"
#include "config/WorldFairyLandAwardConfig.h"
#include "config/WorldMap.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "types/AttrType.h"
#include "ui/championShip/CCChampionCom.h"
#include "ui/common/RankAwards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"

namespace {

class ChampionPage : public UIer {
 public:
  ChampionPage(const char* name, const char* layout, ViewType type = ViewType::fullScr)
      : UIer(name, Game->championCom) {
    setViewType(type);
    loadFullCsb(layout);
  }
};

/// The rounds, with the ways to what goes with them.
class CCChampionMatch : public ChampionPage {
 public:
  CCChampionMatch() : ChampionPage("CCChampionMatch", "ui/championShip/CCChampionMatch.csb") {
    bindWidgetList(*_root,
                   {
                       {"panMain/panFoot/btnAward", {this, [] { Game->championCom->openAwardPanel(); }}},
                       {"panMain/panFoot/btnRule", {this, [] { Game->championCom->openRulePanel(); }}},
                       {"panMain/panFoot/btnBet", {this, [] { Game->championCom->openBetPanel(); }}},
                   });
  }
};

const ScreenEntry screenEntries[] = {
    {"ui.championShip.CCChampionMatch", "CCChampionMatch", [] { Game->championCom->openMatchPanel(); }},
    {"ui.championShip.CCChampionBet", "CCChampionBet", [] { Game->championCom->openBetPanel(); }},
    {"ui.championShip.CCChampionFight", "CCChampionFight", [] { Game->championCom->openFightPanel(); }},
    {"ui.championShip.CCChampionSignList", "CCChampionSignList",
     [] { Game->championCom->openSignListPanel(); }},
    {"ui.championShip.CCChampionRankAward", "CCChampionRankAward",
     [] { Game->championCom->openAwardPanel(); }},
};

std::string tellRank(const std::vector<RankAward>& awards, std::int64_t rank) {
  constexpr std::int64_t kNone = 99999;
  if (rank == 0 || rank >= kNone || awards.empty()) return stringCfgCom.content("slg_cave_norank");
  const std::int64_t last = awards.back().ranks.back();
  return last > 0 && rank >= last ? engine::formatText(">%d", last) : std::to_string(rank);
}

}  // namespace

void CCChampionCom::openMatchPanel() { std::make_shared<CCChampionMatch>()->addToScene(); }

void CCChampionCom::openBetPanel() {
  std::make_shared<ChampionPage>("CCChampionBet", "ui/championShip/CCChampionFight.csb")->addToScene();
}

void CCChampionCom::openFightPanel() {
  std::make_shared<ChampionPage>("CCChampionFight", "ui/championShip/CCChampionFight.csb")->addToScene();
}

void CCChampionCom::openSignListPanel() {
  std::make_shared<ChampionPage>("CCChampionSignList", "ui/championShip/CCChampionSignList.csb",
                                 ViewType::modal)
      ->addToScene();
}

/// A large castle earns something more. What everybody gets stands last.
void CCChampionCom::openAwardPanel(int board, int cave, std::int64_t rank) {
  constexpr int kBoards = 1000;
  constexpr int kLargeCastle = 15;
  const bool earnsMore = Game->ccBuildingCom->checkBuildingLv(E_BUILDING_TYPE::DONGFU, kLargeCastle);
  std::vector<RankAward> awards;
  for (const auto* row : SlgCaveAwardMap[(board % kBoards - 1) * 10 + cave]) {
    RankAward award{.ranks = row->award_range,
                    .name = row->rank_name,
                    .quality = static_cast<int>(row->quality),
                    .icon = WorldFairyLandAwardConfig.award_icon(row->id),
                    .rewards = row->award};
    if (earnsMore)
      award.rewards.insert(award.rewards.end(), row->extra_award.begin(), row->extra_award.end());
    awards.push_back(std::move(award));
  }
  std::ranges::stable_sort(awards, {}, [](const RankAward& award) {
    return std::pair(award.ranks.front() == 0, award.ranks.front());
  });
  openRankAwards({.screen = "CCChampionRankAward",
                  .owner = this,
                  .title = stringCfgCom.content("chp_awards"),
                  .awards = awards,
                  .own = findRankAward(awards, rank),
                  .standing = stringCfgCom.contentfmt("bow_my_rank", tellRank(awards, rank))});
}
