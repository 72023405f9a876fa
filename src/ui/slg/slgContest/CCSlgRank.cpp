/*
 * Shows one ranking board of a cave, with the player's own line apart from the list, and leads on
 * to the awards. openCaveRankUi asks for ranks 1 to 100 and passes the building of the screen
 * along as the callback, because the constructor reads the board from rankDB just once and
 * registers no redraw. One board number carries both the cave and the kind of board, and the kind
 * picks the texts and column heads.
 */
#include <string>

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "ui/common/CaveAwards.h"
#include "ui/common/RankAwards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgContest/CaveFacts.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// Ranks from here up count as no rank, as do 0 and below. It also stands for the player's rank
// until board data is found.
constexpr std::int64_t kUnranked = 99999;

// boardOf packs cave * SLG_CONTEST + kind, so the division gives back the cave and the remainder
// the kind. This holds as long as a kind is at least 0 and below SLG_CONTEST.
int caveOf(int board) { return board / E_RANK_TYPE::SLG_CONTEST; }
int kindOf(int board) { return board % E_RANK_TYPE::SLG_CONTEST; }
bool isOfLeagues(int board) { return kindOf(board) == static_cast<int>(CaveBoard::Leagues); }

/// Who has done how much for a cave: players with their leagues, or the leagues themselves.
class CCSlgRank : public UIer {
 public:
  explicit CCSlgRank(int board);

 private:
  void showLine(Widget& row, const RankEntryData& entry) const;

  const int board_;
  std::int64_t ownRank_ = kUnranked;
};

CCSlgRank::CCSlgRank(int board) : UIer("CCSlgRank", Game->slgCom), board_(board) {
  loadFullCsb("ui/slg/slgContest/CCSlgRank.csb");
  setViewType(ViewType::partScr);
  const std::string kind = std::to_string(kindOf(board));
  const auto explain = [kind] {
    common_util::openComContentUI(stringCfgCom.content("slg_rank_tips" + kind));
  };
  // Reads ownRank_ at the click through this; a copy taken here would stay at kUnranked.
  const auto openAwards = [this] { Game->slgCom->openCaveRankAwardUi(board_, ownRank_); };
  bindWidgetList(*root_, {{"panMain/btnTips", {this, explain}}, {"panMain/btnAward", {this, openAwards}}});
  write(*root_, {{"panMain/txtTitle", WorldFairyLandConfig.sName(caveOf(board))},
                 {"panMain/labDesc", stringCfgCom.content("slg_rank_title" + kind)},
                 {"panMain/panTitle/txt1",
                  stringCfgCom.content(isOfLeagues(board) ? "slg_fact_league" : "slg_rank_name")},
                 {"panMain/panTitle/txt2",
                  stringCfgCom.content(isOfLeagues(board) ? "slg_rank_hits" : "slg_fact_league")},
                 {"panMain/panTitle/txt3",
                  stringCfgCom.content(isOfLeagues(board) ? "slg_rank_damage" : "slg_rank_score")}});
  const RankBoardData* const data = Game->rankDB->getRankInfoByType(board);
  // Without data the titles and buttons are already set up, and the awards open with kUnranked;
  // the own line and the list are not filled.
  if (!data) return;
  // Has to be set before the first showLine, which compares each entry with it.
  ownRank_ = data->my_rank_data.rank;
  showLine(get<Widget>(*root_, "panMain/panMyInfo/row"), data->my_rank_data);
  const auto show = [this](Widget& cell, const RankEntryData& entry) {
    showLine(get<Widget>(cell, "row"), entry);
  };
  showList(get<engine::ScrollView>(*root_, "panMain/scvRank"), get<Widget>(*root_, "panMain/panItem"),
           data->data, {this, show}, {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
}

void CCSlgRank::showLine(Widget& row, const RankEntryData& entry) const {
  // Rank 3 shows as "3", while 0 or 99999 shows the "slg_cave_norank" text. The mark needs
  // isRanked as well, or an unranked entry would pass for the player's own when both hold 99999.
  const bool isRanked = entry.rank > 0 && entry.rank < kUnranked;
  get<Widget>(row, "panOwn").setVisible(isRanked && entry.rank == ownRank_);
  write(row, {{"labRank", isRanked ? std::to_string(entry.rank) : stringCfgCom.content("slg_cave_norank")},
              {"lab1", entry.name},
              {"lab2", entry.value_1.print()},
              {"lab3", common_util::unitConvert(entry.value_2)}});
}

}  // namespace

static const ScreenEntry ccSlgRankEntry("ui.slg.slgContest.CCSlgRank", "CCSlgRank",
                                        [] { Game->slgCom->openCaveRankUi(boardOf(1, CaveBoard::Leagues)); });

void SlgBaseCom::openCaveRankUi(int board) {
  constexpr int kLast = 100;
  Game->rankCom->reqRankList(board, 1, kLast,
                             opening([board] { std::make_shared<CCSlgRank>(board)->addToScene(); }));
}

void SlgBaseCom::openCaveRankAwardUi(int board, std::int64_t rank) {
  RankAwards awards = awardsOfCave(board, rank);
  awards.screen = "CCSlgRankAward";
  awards.owner = this;
  awards.title = stringCfgCom.content("slg_rank_awards");
  openRankAwards(awards);
}
