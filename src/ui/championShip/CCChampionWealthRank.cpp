/*
 * Asks for a ranking and opens the screen on it. The constructor only looks the board up in the
 * rank database, so the request has to come first, and the opening is handed to it as its
 * callback. The board number modulo 1000 chooses the texts and tells leagues from players, while
 * the rows and the player's own standing come from one RankBoardData.
 */
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "ui/championShip/CCChampionCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kBoards = 1000;  // of a cave; the third one is that of the leagues

/// A ranking of the richest. Its columns differ for players and leagues.
class CCChampionWealthRank : public UIer {
 public:
  explicit CCChampionWealthRank(int board);

 private:
  void showBoard(const RankBoardData& board);
};

CCChampionWealthRank::CCChampionWealthRank(int board) : UIer("CCChampionWealthRanklua", Game->championCom) {
  loadFullCsb("ui/championShip/CCChampionWealthRank.csb");
  // The remainder completes the text keys: board 1002 gives "2", so the title is slg_rank_title2
  // and the tips are slg_rank_tips2.
  const std::string kind = std::to_string(board % kBoards);
  // Null if there is no such board. The title and the buttons are still set up then, the awards
  // open with rank 0, and showBoard is skipped.
  const RankBoardData* const data = Game->rankDB->getRankInfoByType(board);
  const auto explain = [kind] {
    common_util::openComContentUI(stringCfgCom.content("slg_rank_tips" + kind));
  };
  // The rank is read through the captured pointer at the click, not when the screen is built, so
  // the board's data must outlive the screen.
  const auto openAwards = [board, data] {
    Game->slgCom->openCaveRankAwardUi(board, data ? data->my_rank_data.rank : 0);
  };
  bindWidgetList(*root_, {{"panMain/btnAward", {this, openAwards}}, {"panMain/btnTips", {this, explain}}});
  write(*root_, {{"panMain/txtDesc", stringCfgCom.content("slg_rank_title" + kind)}});
  if (data) showBoard(*data);
}

void CCChampionWealthRank::showBoard(const RankBoardData& board) {
  constexpr int kLeagues = 3;
  // Ranks from this number up count as unranked and show a text in place of the number.
  constexpr std::int64_t kNone = 99999;
  // Board 1003 leaves 3 and lists leagues with their members and damage; board 1002 leaves 2 and
  // lists players with their league and score.
  const bool areLeagues = board.rank_type % kBoards == kLeagues;
  const RankEntryData& own = board.my_rank_data;
  const auto text = [](const char* key) { return stringCfgCom.content(key); };
  write(*root_, {{"panMain/panHeads/txtName", text(areLeagues ? "chp_league" : "role_name")},
                 {"panMain/panHeads/txt1", text(areLeagues ? "chp_members" : "chp_league")},
                 {"panMain/panHeads/txt2", text(areLeagues ? "chp_damage" : "chp_score")},
                 {"panMain/txtRank",
                  stringCfgCom.contentfmt(
                      "bow_my_rank", own.rank >= kNone ? text("slg_cave_norank") : std::to_string(own.rank))},
                 {"panMain/txtScore", stringCfgCom.contentfmt("bow_my_score", own.value_2.print())}});
  // The rank is copied into the filler, so filling a row needs nothing from this method's locals.
  const auto show = [rank = own.rank](Widget& cell, const RankEntryData& entry) {
    write(cell, {{"txtRank", std::to_string(entry.rank)},
                 {"txtName", entry.name},
                 {"txt1", entry.value_1.print()},
                 {"txt2", entry.value_2.print()}});
    // The player's own row is recognised by its rank, not by an id. The mark is set either way, so
    // a cell that is filled again loses an old one.
    get<Widget>(cell, "imgOwn").setVisible(entry.rank == rank);
  };
  showList<RankEntryData>(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/line"),
                          board.data, {this, show}, {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
}

}  // namespace

static const ScreenEntry ccChampionWealthRankEntry("ui.championShip.CCChampionWealthRank",
                                                   "CCChampionWealthRanklua",
                                                   [] { Game->championCom->openWealthRankPanel(); });

void CCChampionCom::openWealthRankPanel(int board) {
  constexpr int kShown = 100;
  // The board is captured by value because the lambda may run after this method has returned.
  const auto open = [board] { std::make_shared<CCChampionWealthRank>(board)->addToScene(); };
  Game->rankCom->reqRankList(board, 1, kShown, opening(open));
}
