/*
 * Shows what a cave yields for each place among its conquerors and lets the player collect their
 * own share. The rows come from the levy table for the cave's present level, so a change of level
 * changes both the list and the player's row. showOwn picks the player's row through getOwnRow,
 * shows its cost and sets the button; showTime is also run from onSecondEvent to keep the time
 * moving. collect checks the player's part and the cost before it sends the request.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldFairyLandLevyConfig.h"
#include "config/WorldMap.h"
#include "data/StringCfgCom.h"
#include "data/tables/Steps.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/RowKey.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

using Levy = const WorldFairyLandLevyConfigRow*;

// A range is one place such as {1}, a span such as {4, 10}, or, when empty or starting with 0,
// everyone else. Testing this first keeps the code below from reading an empty range.
bool isForAll(Levy row) { return row->award_range.empty() || row->award_range.front() == 0; }

/// What a cave yields to those who have taken it, by their places. Collecting costs something each time.
class CCSlgZhengShou : public UIer {
 public:
  explicit CCSlgZhengShou(int cave);

 private:
  void onSecondEvent() override { showTime(); }
  void showRows();
  void showRow(Widget& cell, Levy row);
  void showOwn();
  void showTime();
  void collect();

  const std::vector<Levy>& getRows() const {
    return SlgCaveLevyMap[rowKey(Game->slgCom->getCave(cave_).fl_level, 10, cave_)];
  }
  /// Null when the cave has none.
  Levy getOwnRow() const;
  const SlgContest::MyCave* getMine() const { return Game->slgCom->getCaveMyCaveInfo(cave_); }
  // Any id but 0 counts as a part, a negative one included.
  bool hasPart() const { return getMine() && getMine()->last_conqueror_id != 0; }

  const int cave_;
};

CCSlgZhengShou::CCSlgZhengShou(int cave) : UIer("CCSlgZhengShou", Game->slgCom), cave_(cave) {
  loadFullCsb("ui/slg/slgContest/CCSlgZhengShou.csb");
  setViewType(ViewType::partScr);
  bindClickFunc(get<Widget>(*root_, "panMain/btnCollect"), {this, [this] { collect(); }});
  redrawOn({
      {{Cmd::contest_caves}, [this] { showRows(); }},
      {{Cmd::contest_caves, Cmd::my_caves, Cmd::cave_levy, Cmd::update_player_attr, Cmd::my_league_items},
       [this] { showOwn(); }},
  });
  scheduleUpdate();
}

// --- what each place yields ---

void CCSlgZhengShou::showRows() {
  std::vector<Levy> rows = getRows();
  // Puts places in rising order and the rows for everyone last, as false sorts before true: {0},
  // {4, 10}, {1} become {1}, {4, 10}, {0}.
  std::ranges::stable_sort(rows, {}, [](Levy row) {
    return std::pair(isForAll(row), row->award_range.empty() ? 0 : row->award_range.front());
  });
  showList<Levy>(get<engine::ScrollView>(*root_, "panMain/scvRows"), get<Widget>(*root_, "panMain/panRow"),
                 rows, {this, [this](Widget& cell, Levy row) { showRow(get<Widget>(cell, "row"), row); }});
}

void CCSlgZhengShou::showRow(Widget& cell, Levy row) {
  const std::vector<std::int64_t>& range = row->award_range;
  const std::vector<CaveConqueror>& all = Game->slgCom->getCave(cave_).conquerors;
  const bool isSingle = !isForAll(row) && range.size() == 1;
  // A conqueror's id is their place, so a single place can be matched to a player. Spans and the
  // row for everyone take end() and therefore show neither name nor head; a single place nobody
  // has taken yet shows the waiting text.
  const auto who = isSingle ? std::ranges::find(all, range.front(), &CaveConqueror::id) : all.end();
  std::string rank = stringCfgCom.content("slg_cave_award_all");
  // A range that is neither single nor for everyone has at least two numbers here, so range[1]
  // exists: {4, 10} reads "4-10".
  if (!isForAll(row))
    rank = isSingle ? std::to_string(range[0]) : engine::formatText("%d-%d", range[0], range[1]);
  write(cell, {{"labRank", rank},
               {"labName", who != all.end() ? who->player_name
                           : isSingle       ? stringCfgCom.content("slg_cave_wait")
                                            : ""}});
  Widget& head = get<Widget>(cell, "panHead");
  head.setVisible(who != all.end());
  if (who != all.end()) {
    Game->componentRender->renderPanRoleHead(head, {.avatar_id = who->avatar, .pendant_id = who->pendant});
    changeColor(get<Text>(cell, "labName"), PlayerDB::getDHNameColor(who->dh), ColorMode::C2);
  }
  showRewards(get<engine::ListView>(cell, "lvAward"), get<Widget>(*root_, "panMain/itemAward"), row->award);
}

// --- the player's own part ---

Levy CCSlgZhengShou::getOwnRow() const {
  const std::vector<Levy>& rows = getRows();
  const int place = getMine() ? getMine()->last_conqueror_id : 0;
  const Levy own = place > 0 ? bracketOf(rows, &WorldFairyLandLevyConfigRow::award_range, place) : nullptr;
  if (own) return own;
  const auto rest = std::ranges::find_if(rows, isForAll);
  return rest == rows.end() ? nullptr : *rest;
}

void CCSlgZhengShou::showOwn() {
  // Here a missing record becomes -1, not 0 as in getOwnRow, so that it reads differently from a
  // record without a place.
  const int place = getMine() ? getMine()->last_conqueror_id : -1;
  const int levies = getMine() ? getMine()->levy_num : 0;
  Widget& own = get<Widget>(*root_, "panMain/panOwn");
  write(own, {{"labRank", place > 0    ? std::to_string(place)
                          : place == 0 ? stringCfgCom.content("slg_cave_norank")
                                       : stringCfgCom.content("slg_cave_rank")},
              {"labCount", hasPart() ? stringCfgCom.contentfmt("slg_levy_left", levies) : ""}});
  setTextColor(get<Text>(own, "labCount"), colorOfEnough(levies > 0));
  const Levy row = getOwnRow();
  showRewards(get<engine::ListView>(own, "lvAward"), get<Widget>(*root_, "panMain/itemAward"),
              row ? row->award : std::vector<Triple>());
  Widget& cost = get<Widget>(*root_, "panMain/panCost");
  cost.setVisible(row && !row->cost.empty());
  // The visibility just set stands for both checks, so front() is reached with a row that has a
  // cost.
  if (cost.isVisible()) addToolAttr(cost, row->cost.front(), ItemTap::getWay);
  // collect does not look at levy_num itself; disabling the button at 0 is what stops it here.
  changeEnabled(get<Widget>(*root_, "panMain/btnCollect"), hasPart() && levies > 0);
  // Brings the time up to date at once, as gaining or losing a part switches it between a time and
  // "common_none".
  showTime();
}

void CCSlgZhengShou::showTime() {
  const bool isContested = Game->slgCom->getCaveOpenList().contains(cave_);
  write(*root_, {{"panMain/panOwn/labTime",
                  hasPart() ? TimeEx::Get24FormatStr(SlgContest::getCaveNextOutputTime(isContested))
                            : stringCfgCom.content("common_none")}});
}

void CCSlgZhengShou::collect() {
  const Levy row = getOwnRow();
  // The row is tested too, because a level's table may lack a row for everyone, and row->cost is
  // read next.
  if (!hasPart() || !row) return Game->tipMsg(stringCfgCom.content("slg_cave_levy_tips"));
  Game->checkEnoughAndTips(row->cost, {this, [cave = cave_] { Game->slgCom->reqCaveCollect(cave); }});
}

}  // namespace

static const ScreenEntry ccSlgZhengShouEntry("ui.slg.slgContest.CCSlgZhengShou", "CCSlgZhengShou",
                                             [] { Game->slgCom->openCaveZhengShouUi(1); });

void SlgBaseCom::openCaveZhengShouUi(int cave) { std::make_shared<CCSlgZhengShou>(cave)->addToScene(); }
