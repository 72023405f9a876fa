/*
 * Shows the leaderboards, one tab for a board. Choosing a tab sets `board_`, which the other
 * methods read, asks the server for the first page and meanwhile draws what `RankDB` already
 * holds; the reply draws it again. `columnsOf` turns the values of an entry into texts, as their
 * meaning depends on the board, and `showColumns` places them, for the headings as well as for the
 * lines. Boards that get a tab need a row in `RankConfig`, since drawing reads it without asking.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/RankConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/text/Markup.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/ContentType.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// What stands in the two columns behind a name. Boards with a single value show it between them.
struct Columns {
  std::string first;
  std::string second;
  engine::Color color = {};    // of a first one that leads somewhere,
  engine::Callback open = {};  // and where
};

/// A line of the list; the last one may only lead to more of them.
struct Line {
  // Left at its defaults in the line that leads to more.
  RankEntryData entry;
  // Picks the template with medals and a title instead of the plain one.
  bool isTop = false;
  bool isMore = false;
  bool operator==(const Line&) const = default;
};

/// The leaderboards: a tab for each.
class RankUI : public UIer {
 public:
  RankUI(int board, std::vector<int> boards);

 private:
  void choose(int board);
  void showMore();
  void showBoard();
  void showOwn(const RankBoardData& board);
  void showLine(Widget& cell, const Line& line);
  Columns columnsOf(const RankEntryData& entry) const;
  static void showColumns(Widget& row, const Columns& columns);

  int board_ = 0;
};

RankUI::RankUI(int board, std::vector<int> boards) : UIer("RankUI", Game->rankCom) {
  loadFullCsb("ui/rank/rankUI.csb");
  auto& tabs =
      RadioDecorator::decorate(get<Widget>(*root_, "panMain/lvTabs"),
                               {.callback = {this, [this](CheckBox& tab, bool) { choose(tab.getTag()); }}});
  // A caller's own boards replace the general list and are not filtered by day or config.
  if (boards.empty()) {
    for (const RankBoardData* listed : Game->rankDB->getRankList()) boards.push_back(listed->rank_type);
  }
  const auto showTab = [](CheckBox& tab, int shown, std::size_t) {
    // The tag carries the type of the board, which the callback above hands to `choose`.
    tab.setTag(shown);
    setTitleString(tab, RankConfig.name(shown));
  };
  tabs.updateRadioItems(boards, {this, showTab}, get<CheckBox>(*root_, "panMain/tab"));
  // Tabs and redrawing must be set up before one is selected, as the selection leads to `choose`
  // and so to the first request.
  redrawOn({{{Cmd::rank_list}, [this] { showBoard(); }}});
  // A board without a tab, such as one whose days are over, gives way to the first tab. With no
  // tabs at all nothing is selected or asked for.
  const bool isListed = std::ranges::count(boards, board) > 0;
  if (!boards.empty()) tabs.setRadioSelected(isListed ? board : boards.front());
}

void RankUI::choose(int board) {
  // Set first, because `showBoard` and the methods it calls read it.
  board_ = board;
  // The place reached in the previous board would mean nothing in this one.
  get<engine::ScrollView>(*root_, "panMain/lv").jumpTo({});
  Game->rankCom->reqRankList(board);
  showBoard();
}

/// The answer brings all from the first one on: ranks may have changed since.
void RankUI::showMore() {
  // Only the line for more calls this, and it exists only when the board does, so the pointer
  // isn't null. With 20 shown it asks for ranks 1 to (20 / 20 + 1) * 20 = 40; with 45 shown, for 1
  // to 60.
  const auto shown = static_cast<int>(Game->rankDB->getRankInfoByType(board_)->data.size());
  Game->rankCom->reqRankList(board_, 1, (shown / RankCom::kPage + 1) * RankCom::kPage);
}

void RankUI::showBoard() {
  const RankBoardData* const board = Game->rankDB->getRankInfoByType(board_);
  // Nothing is stored yet for a board outside the leaderboards' own list; the reply will call this
  // again.
  if (!board) return;
  const RankConfigRow& row = *RankConfig.find(board_);
  constexpr int kTop = 3;
  std::vector<Line> lines;
  for (const RankEntryData& entry : board->data) {
    lines.push_back({.entry = entry, .isTop = row.is_show_title == 1 && entry.rank <= kTop});
  }
  // Before the reply the total counts as 0, so no such line appears. With 20 lines of 57 it is
  // added, with 57 of 57 not.
  if (std::ssize(lines) < board->total_len.value_or(0)) lines.push_back({.isMore = true});
  // For these two boards the lines fill only one column, so one heading is blanked as well and the
  // other moves to the middle with them.
  showColumns(get<Widget>(*root_, "panMain/panHeads"),
              {board_ == E_RANK_TYPE::DH ? "" : row.value_name_1,
               board_ == E_RANK_TYPE::TALISMAN ? "" : row.value_name_2});
  write(*root_, {{"panMain/txtInfo", row.rank_info}});
  // That a board is empty can be said only after the server has answered. Until then neither the
  // notice nor the player's own line is shown.
  get<Widget>(*root_, "panMain/txtEmpty").setVisible(board->total_len && lines.empty());
  get<Widget>(*root_, "panMain/panOwn").setVisible(board->total_len.has_value());
  showOwn(*board);

  // Picks the widget to copy for a line. `showLine` relies on the same flags: medals and the
  // player's picture are filled only in the template for the top, `txtRank` and `txtName` only in
  // the plain one.
  const auto model = [this](const Line& line) {
    const char* const name = line.isMore ? "panMain/btnMore" : line.isTop ? "panMain/top" : "panMain/line";
    return std::static_pointer_cast<Widget>(get<Widget>(*root_, name).shared_from_this());
  };
  const auto fill = [this](Widget& cell, const Line& line) {
    line.isMore ? bindClickFunc(cell, {this, [this] { showMore(); }}) : showLine(cell, line);
  };
  showList<Line>(get<engine::ScrollView>(*root_, "panMain/lv"), {this, model}, lines, {this, fill});
}

void RankUI::showOwn(const RankBoardData& board) {
  const RankConfigRow& row = *RankConfig.find(board_);
  const RankEntryData& own = board.my_rank_data;
  // Starts from what a line of the list would show and then fills in what two boards leave out
  // there: the name of his rank for `DH`, and for `TALISMAN` the second value, with a word for
  // none if no talisman was found.
  Columns columns = columnsOf(own);
  if (board_ == E_RANK_TYPE::DH) {
    columns.first = Game->playerDB->getDHName(own.value_1.toInt<int>());
  } else if (board_ == E_RANK_TYPE::TALISMAN) {
    if (columns.first.empty()) columns.first = stringCfgCom.content("common_none");
    columns.second = own.value_2.print();
  }
  // Without a value its label is left out too, so no bare name with a colon remains.
  const auto join = [](const std::string& name, const std::string& value) {
    return value.empty() ? "" : name + "：" + value;
  };
  // A player without a rank is stored with 9999 or 99999. With a `rank_num` of 100 he reads ">100"
  // and never sees that number.
  const bool isFar = own.rank >= row.rank_num;
  write(get<Widget>(*root_, "panMain/panOwn"),
        {{"txtRank", join(stringCfgCom.content("rank_tips_3"),
                          isFar ? engine::formatText(">%d", row.rank_num) : std::to_string(own.rank))},
         {"txt1", join(row.value_name_1, columns.first)},
         {"txt2", join(row.value_name_2, columns.second)}});
}

void RankUI::showLine(Widget& cell, const Line& line) {
  const RankEntryData& entry = line.entry;
  if (line.isTop) {
    const auto& titles = RankConfig.title_id(board_);
    // Ranks count from 1 and the list from 0, so rank 2 takes `titles[1]`. A rank beyond the list,
    // or 0, gets the title 0.
    const bool hasTitle = entry.rank >= 1 && entry.rank <= std::ssize(titles);
    const int title = hasTitle ? static_cast<int>(titles[static_cast<std::size_t>(entry.rank) - 1]) : 0;
    showPlayerLine(cell, {.id = entry.player_id,
                          .name = entry.name,
                          .dh = entry.dh_id,
                          .avatar = entry.avatar,
                          .pendant = entry.pendant,
                          .title = title});
    // Sets all three, not just the matching one, so that exactly the medal of this rank is visible
    // whatever the template shows.
    for (int medal = 1; medal <= 3; ++medal) {
      get<Widget>(cell, engine::formatText("medal%d", medal)).setVisible(medal == entry.rank);
    }
  } else {
    write(cell, {{"txtRank", std::to_string(entry.rank)}, {"txtName", entry.name}});
    changeColor(get<Text>(cell, "txtName"), PlayerDB::getDHNameColor(entry.dh_id), ColorMode::C2);
  }
  showColumns(cell, columnsOf(entry));
  // The id is copied, because the click comes when `entry` may no longer exist.
  bindClickFunc(cell, {this, [id = entry.player_id] { Game->chatCom->openChatInfoUI(id); }});
}

/// What a value means differs with the board.
Columns RankUI::columnsOf(const RankEntryData& entry) const {
  if (board_ == E_RANK_TYPE::DH) return {.second = PlayerDB::getDHDay(entry.value_2.toInt())};
  if (board_ != E_RANK_TYPE::TALISMAN) {
    // Without a name for the first value the board has only one. Leaving `first` empty makes
    // `showColumns` put the other in the middle.
    const bool hasOne = RankConfig.value_name_1(board_).empty();
    return {.first = hasOne ? "" : entry.value_1.print(), .second = entry.value_2.print()};
  }
  // Takes the first talisman in the list, whose value holds its id, level and star in this order.
  // If there is none, or the config doesn't know its id, the columns stay empty and nothing can be
  // clicked.
  for (const engine::Value& param : entry.param.items()) {
    if (param["type"] != E_CONTENT_TYPE::TALISMAN) continue;
    const engine::Value& talisman = param["value"];
    const int tid = talisman[0].toInt<int>();
    const auto* const row = BaseTalismanConfig.find(tid);
    if (!row) break;
    const auto open = [tid, level = talisman[1].toInt<int>(), star = talisman[2].toInt<int>(1)] {
      Game->talismanCom->openTalismanShareUI(tid, level, star);
    };
    return {.first = row->name,
            .color = TalismanDB::getTalismanNameColor(static_cast<int>(row->quality)),
            .open = {this, open}};
  }
  return {};
}

void RankUI::showColumns(Widget& row, const Columns& columns) {
  // With "" and "57" the single text is "57". With both empty it is empty too, and the columns
  // show nothing.
  const bool isSingle = columns.first.empty() || columns.second.empty();
  const std::string& single = columns.first.empty() ? columns.second : columns.first;
  // All three texts are written each time, so one layout never leaves its text beside the other. A
  // text that can be clicked goes into `txtLink` below, and `txtSingle` stays blank for it.
  write(row, {{"panColumns/txt1", isSingle ? "" : columns.first},
              {"panColumns/txt2", isSingle ? "" : columns.second},
              {"panColumns/txtSingle", isSingle && !columns.open ? single : ""}});
  auto& link = get<Text>(row, "panColumns/txtLink");
  link.setVisible(static_cast<bool>(columns.open));
  if (!columns.open) return;
  changeColor(link, columns.color, ColorMode::C2);
  // The link is parsed as markup for the underline, so characters of the name that mean something
  // there must be escaped to appear as they are.
  link.setRichText("<u>" + engine::escapeMarkup(single) + "</u>");
  bindClickFunc(link, columns.open);
}

}  // namespace

static const ScreenEntry rankUIEntry("ui.rank.RankUI", "RankUI", [] { Game->rankCom->openRankUI(); });

void RankCom::openRankUI(int type, const std::vector<int>& boards) {
  // While the feature is closed no screen is made, and so no request is sent either.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::RANK)) return;
  std::make_shared<RankUI>(type, boards)->addToScene();
}
