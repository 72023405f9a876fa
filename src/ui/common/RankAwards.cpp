/*
 * Shows the awards of a ranking on a screen of its own and marks the bracket that the player is
 * in. The first description settles which screen it is and what its button opens; the content is
 * drawn from what the handler answers when one of the listed commands causes a redraw. A fixed
 * description takes the same way, through a handler that returns its copy.
 */
#include "ui/common/RankAwards.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "data/StringCfgCom.h"
#include "data/tables/Steps.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/ItemCell.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// The order of the checks matters: {0} has to be caught before the single rank and {101,0} before
// the range, or the text would name a rank 0.
std::string describeRanks(const std::vector<std::int64_t>& ranks) {
  if (ranks.empty() || ranks == std::vector<std::int64_t>{0})
    return stringCfgCom.content("slg_cave_award_all");
  if (ranks.size() == 1) return stringCfgCom.contentfmt("bow_tips_3", ranks.front());
  if (ranks.back() == 0) return stringCfgCom.contentfmt("bow_tips_1", ranks.front());
  return stringCfgCom.contentfmt("bow_tips_2", ranks.front(), ranks.back());
}

class RankAwardsScreen : public UIer {
 public:
  RankAwardsScreen(const RankAwards& awards, const engine::Handler<RankAwards()>& describe);

 private:
  void show(const RankAwards& awards);
  static void showAward(Widget& cell, const RankAward& award, bool isOwn);

  // The player's bracket as last drawn, empty while he has none; show compares with it to notice a
  // change.
  std::optional<std::size_t> own_;
};

RankAwardsScreen::RankAwardsScreen(const RankAwards& awards, const engine::Handler<RankAwards()>& describe)
    : UIer(awards.screen, awards.owner) {
  loadFullCsb("ui/common/rankAwards.csb");
  // The button keeps the function from the first description. Later ones only decide whether it
  // shows.
  bindWidgetList(*root_, {{"panMain/panOwn/btnRank", awards.openBoard}});
  redrawOn({{{Cmd::my_rank, Cmd::arena_places, Cmd::ladder_grade}, [this, describe] { show(describe()); }}});
}

void RankAwardsScreen::show(const RankAwards& awards) {
  write(*root_, {{"panMain/txtTitle", awards.title},
                 {"panMain/panOwn/txtRank", awards.standing},
                 {"panMain/panOwn/txtScore", awards.score}});
  get<Widget>(*root_, "panMain/panOwn/btnRank").setVisible(static_cast<bool>(awards.openBoard));
  // An empty place equals no index, so no row is marked for a player without a bracket.
  const auto show = [own = awards.own](Widget& cell, const RankAward& award, std::size_t index) {
    showAward(cell, award, index == own);
  };
  auto& list = showList<RankAward>(get<engine::ScrollView>(*root_, "panMain/lv"),
                                   get<Widget>(*root_, "panMain/award"), awards.awards, {this, show});
  // Jumps only to a bracket that is new for the player; a redraw with the same one doesn't jump,
  // so he isn't torn from where he has scrolled.
  if (std::exchange(own_, awards.own) != awards.own && own_) list.jumpToItem(*own_, 0.5F);
}

/// Two rewards lie side by side, so the row grows with their number.
void RankAwardsScreen::showAward(Widget& cell, const RankAward& award, bool isOwn) {
  constexpr float kLine = 44;
  constexpr float kRoom = 36;
  constexpr std::size_t kFewest = 2;
  // Rounded up: five rewards take three lines, which makes the row 36 + 3 * 44 = 168 high. With
  // fewer than three rewards it still has two lines, 124.
  const std::size_t lines = std::max((award.rewards.size() + 1) / 2, kFewest);
  cell.setContentHeight(kRoom + kLine * static_cast<float>(lines));
  cell.refreshLayout();
  write(cell, {{"row/txtRank", describeRanks(award.ranks)}, {"row/txtName", award.name}});
  changeColor(get<engine::Text>(cell, "row/txtName"),
              ColorConfig.color(award.quality).value_or(engine::Color{255, 255, 255}), ColorMode::C2);
  get<engine::ImageView>(cell, "row/img").loadTexture(award.icon);
  get<Widget>(cell, "row/imgOwn").setVisible(isOwn);
  fillPlaces(cell, "row/item", award.rewards,
             [](Widget& place, const Triple& reward) { addToolAttr(place, reward); });
}

}  // namespace

// Where brackets overlap, the first one that holds the rank counts.
std::optional<std::size_t> findRankAward(const std::vector<RankAward>& awards, std::int64_t rank) {
  const auto found =
      std::ranges::find_if(awards, [rank](const RankAward& award) { return holdsRank(award.ranks, rank); });
  if (found == awards.end()) return {};
  return static_cast<std::size_t>(found - awards.begin());
}

void openRankAwards(const RankAwards& awards) {
  openRankAwards({Game, [awards] { return awards; }});
}

void openRankAwards(const engine::Handler<RankAwards()>& describe) {
  std::make_shared<RankAwardsScreen>(describe(), describe)->addToScene();
}
