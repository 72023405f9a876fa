/*
 * Shows the ranking screen with a tab for players and one for leagues, and opens the preview of
 * the ranking awards. A list is fetched by pages: the answer is kept in the database of ThemeCom,
 * and showPage() then joins it to the lines already shown and redraws head, list and own place.
 * openCmRanking() asks for the first page before the screen is made, so the constructor can show
 * it without a request of its own. Answers that no longer fit what the player looks at are
 * dropped.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/BallonLeagueRankConfig.h"
#include "config/BallonRankConfig.h"
#include "config/RankConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "ui/common/Clicks.h"
#include "ui/common/RankAwards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/theme/ThemeCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;
using namespace E_THEME_RANKING;

namespace {

/// A line of the list; the last one may only lead to more of them.
struct Line {
  // Left at its defaults when isMore is set.
  ThemeRankEntry entry;
  bool isMore = false;
  bool operator==(const Line&) const = default;
};

std::string nameOrNone(const std::string& name) {
  return name.empty() ? stringCfgCom.content("common_none") : name;
}

/// The rankings of a themed game or of the world boss: one of players, one of leagues.
class Ranking : public UIer {
 public:
  Ranking(int kind, int tab);

 private:
  // Follows the tab that shows, not the one just chosen, so the head, the lines and the own place
  // fit together while another list is on its way.
  int getReqType() const { return typeOf(kind_, tab_); }
  void choose(int tab);
  void showPage(std::size_t shown, bool isThere);
  void showMore();
  void showHead();
  void showLines();
  void showOwn();
  static void showLine(Widget& cell, const ThemeRankEntry& entry);

  int kind_;
  int tab_;     // that shows
  int chosen_;  // that will
  // All pages shown so far, in order; its size also tells where the next page begins.
  std::vector<ThemeRankEntry> entries_;
  bool isWhole_ = false;
};

Ranking::Ranking(int kind, int tab) : UIer("Ranking", Game->themeCom), kind_(kind), tab_(tab), chosen_(tab) {
  loadFullCsb("ui/theme/ranking.csb");
  bindWidgetList(
      *root_, {{"panMain/panBottom/btnAward", {this, [this] { Game->themeCom->openAwardPreview(tab_); }}}});
  // The tag of each box is the tab that it stands for.
  auto& tabs = RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panCb"),
      {.callback = {this, [this](engine::CheckBox& box, bool) { choose(box.getTag()); }}});
  tabs.setRadioSelected(tab, false);
  // The first page is already in the database, fetched by openCmRanking().
  showPage(0, true);
}

/// Until its list has come the other one stays, with all that belongs to it.
void Ranking::choose(int tab) {
  chosen_ = tab;
  const auto show = [this, tab](const Value& reply) {
    // If the player taps leagues and then players again before the answer is there, chosen_ is no
    // longer the league tab and its answer is ignored.
    if (tab != chosen_) return;
    tab_ = tab;
    // After a refusal the tab changes all the same, but with an empty list: the database might
    // still hold a page from an earlier request.
    showPage(0, !isRefused(reply));
  };
  Game->themeCom->c2sGetRankingList(typeOf(kind_, tab), 1, ThemeCom::kPage, {this, show});
}

/// The page that has just come follows those shown before.
void Ranking::showPage(std::size_t shown, bool isThere) {
  // With 0 the list begins anew; showMore() passes the present size, which keeps everything.
  entries_.resize(shown);
  const auto page =
      isThere ? Game->themeCom->getDB().getRankingList(getReqType()).info : std::vector<ThemeRankEntry>();
  entries_.insert(entries_.end(), page.begin(), page.end());
  // A page that isn't full is the last one. If the last page happens to be exactly full, one more
  // request brings an empty page, and that settles it.
  isWhole_ = page.size() < ThemeCom::kPage;
  showHead();
  showLines();
  showOwn();
}

/// The answer may come late: the player has chosen the other tab, or begun anew.
void Ranking::showMore() {
  const std::size_t shown = entries_.size();
  // Ranks count from 1 and both ends belong to the page. With 20 lines shown and pages of 10 it
  // would ask for 21 to 30.
  const auto first = static_cast<int>(shown) + 1;
  const auto show = [this, shown, type = getReqType()](const Value& reply) {
    // Two quick taps ask for the same page twice. The first answer lengthens entries_, so the
    // second finds another size than `shown` and doesn't add the page again.
    if (!isRefused(reply) && type == getReqType() && shown == entries_.size()) showPage(shown, true);
  };
  Game->themeCom->c2sGetRankingList(getReqType(), first, first + ThemeCom::kPage - 1, {this, show});
}

void Ranking::showHead() {
  const int type = getReqType();
  write(
      *root_,
      {{"panMain/txtTitle", RankConfig.name(type)},
       {"panMain/panHeads/txtName", stringCfgCom.content(tab_ == LEAGUE ? "chat_card_league" : "role_name")},
       {"panMain/panHeads/txtValue", stringCfgCom.content(engine::formatText("theme_rank_value_%d", type))},
       {"panMain/panHeads/txtScore", RankConfig.value_name_2(type)}});
}

void Ranking::showLines() {
  std::vector<Line> lines;
  for (const ThemeRankEntry& entry : entries_) lines.push_back({.entry = entry});
  // This line is what the player taps for the next page. It is also why the list counts as empty
  // below only when there are no entries and no more pages.
  if (!isWhole_) lines.push_back({.isMore = true});
  get<Widget>(*root_, "panMain/txtEmpty").setVisible(lines.empty());
  // Chooses the widget to copy for a line: the hint text for the one that leads to more, the
  // normal row for an entry.
  const auto model = [this](const Line& line) {
    const char* const name = line.isMore ? "panMain/txtTips" : "panMain/item";
    return std::static_pointer_cast<Widget>(get<Widget>(*root_, name).shared_from_this());
  };
  const auto fill = [this](Widget& cell, const Line& line) {
    line.isMore ? bindClickFunc(cell, {this, [this] { showMore(); }}) : showLine(cell, line.entry);
  };
  showList<Line>(get<engine::ScrollView>(*root_, "panMain/lv"), {this, model}, lines, {this, fill});
}

void Ranking::showLine(Widget& cell, const ThemeRankEntry& entry) {
  constexpr int kMedals = 3;
  for (int medal = 1; medal <= kMedals; ++medal) {
    get<Widget>(cell, engine::formatText("medal%d", medal)).setVisible(medal == entry.rank);
  }
  // Ranks 1 to 3 are shown by their medal and leave the number blank; from 4 on the number stands
  // there.
  write(cell, {{"txtRank", entry.rank > kMedals ? std::to_string(entry.rank) : ""},
               {"txtName", entry.name},
               {"txtNick", nameOrNone(entry.nick)},
               {"txtValue", std::to_string(entry.value)},
               {"txtScore", std::to_string(entry.subvalue)}});
}

// Without an own entry the three values all read "common_none". The pointer to a member lets one
// lambda serve rank, value and subvalue.
void Ranking::showOwn() {
  const int type = getReqType();
  const ThemeRankEntry* const own = Game->themeCom->getDB().getOwnEntry(type);
  const auto valueOf = [own](std::int64_t ThemeRankEntry::*value) {
    return own ? std::to_string(own->*value) : stringCfgCom.content("common_none");
  };
  const std::int64_t least = RankConfig.condition(type);
  const char* const rule = tab_ == LEAGUE ? "bubble_rank_bottom2" : "bubble_rank_bottom1";
  write(get<Widget>(*root_, "panMain/panBottom"),
        {{"txtOwn", stringCfgCom.content(tab_ == LEAGUE ? "theme_rank_own_league" : "rank_tips_3")},
         {"txt1", valueOf(&ThemeRankEntry::rank)},
         {"txt2", valueOf(&ThemeRankEntry::value)},
         {"txt3", valueOf(&ThemeRankEntry::subvalue)},
         {"txtDesc", least > 0 ? stringCfgCom.contentfmt(rule, least) : ""}});
  // The award preview is built from the tables of the bubble ranking, so the other kind has no
  // button for it.
  get<Widget>(*root_, "panMain/panBottom/btnAward").setVisible(kind_ == BUBBLE);
}

// A template, because the tables for players and leagues are of different types but their rows
// have the same fields. The order of the rows decides colour and crown.
template <class Table>
std::vector<RankAward> awardsOf(const Table& table) {
  // By row: the first ones have their own colour and crown.
  constexpr int kQualities[] = {6, 5, 5, 4, 4, 3, 3, 2};
  constexpr int kCrowns[] = {1, 2, 2, 3};
  const auto stepOf = [](const auto& steps, std::size_t index) {
    // Rows beyond the end of an array take its last step: the tenth row, index 9, gets quality 2
    // and crown 3, while the second, index 1, gets 5 and 2.
    return steps[std::min(index, std::size(steps) - 1)];
  };
  std::vector<RankAward> awards;
  for (const auto& row : table.getRows()) {
    const std::size_t index = awards.size();
    // A row for a single place gives one number, a row for 4 to 10 gives just the two ends, 4 and
    // 10.
    awards.push_back({.ranks = row.start_rank == row.end_rank
                                   ? std::vector<std::int64_t>{row.start_rank}
                                   : std::vector<std::int64_t>{row.start_rank, row.end_rank},
                      .name = stringCfgCom.content("theme_rank_gift"),
                      .quality = stepOf(kQualities, index),
                      .icon = engine::formatText("gameres/rank/%d.png", stepOf(kCrowns, index)),
                      .rewards = row.award});
  }
  return awards;
}

}  // namespace

static const ScreenEntry rankingEntries[] = {
    {"ui.theme.Ranking", "Ranking", [] { Game->themeCom->openCmRanking(BOSS, PERSONAL); }},
    {"ui.theme.AwardPreview", "AwardPreview", [] { Game->themeCom->openAwardPreview(PERSONAL); }},
};

void ThemeCom::openCmRanking(int kind, int tab) {
  // The screen is created in the callback of the request, since its constructor reads the page
  // from the database.
  c2sGetRankingList(typeOf(kind, tab), 1, kPage,
                    opening([kind, tab] { std::make_shared<Ranking>(kind, tab)->addToScene(); }));
}

/// A league's award is shared by its members, so no place in it is the player's own.
void ThemeCom::openAwardPreview(int tab) {
  const bool isLeague = tab == LEAGUE;
  const std::int64_t rank = db_.getMyRanking(typeOf(BUBBLE, PERSONAL));
  const std::vector<RankAward> awards =
      isLeague ? awardsOf(BallonLeagueRankConfig) : awardsOf(BallonRankConfig);
  openRankAwards(
      {.screen = "AwardPreview",
       .owner = this,
       .title = stringCfgCom.content("theme_rank_awards"),
       .awards = awards,
       .own = isLeague ? std::nullopt : findRankAward(awards, rank),
       .standing = stringCfgCom.contentfmt("bow_my_rank", rank),
       .score = stringCfgCom.content(isLeague ? "theme_rank_league_time" : "theme_rank_personal_time")});
}
