/*
 * Fills the board around the banquet's guests from the league party database, with one public
 * method for each part so that a caller can refresh them separately. Nothing is kept here but the
 * layout: each call reads the database again and writes straight into the widgets. Redrawing the
 * heat also places the boxes along the bar and binds their clicks, which lead to the box view and
 * from there to the request for its award.
 */
#include "ui/league/leagueParty/PartyBoard.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BanquetBoxConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/AttrType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetLooks.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "util/common_util/Numbers.h"

using engine::formatText;
using engine::get;
using engine::Widget;

void PartyBoard::showRewards() {
  constexpr float kMargin = 8;
  const LeaguePartyDB& party = *Game->leaguePartyDB;
  write(layout_, {{"panTop/panState/txtCount", std::to_string(party.getMemberCount())}});
  const std::vector<Triple> rewards = party.getHeatRewardList();
  auto& list = get<engine::ListView>(layout_, "panTop/lvRewards");
  const Widget& model = get<Widget>(layout_, "panTop/reward");
  ::showRewards(list, model, rewards);
  // Cells and rewards are matched by index, so the list has to hold its items in the order of the
  // rewards.
  for (std::size_t i = 0; i < list.getItems().size(); ++i) {
    Widget& cell = *list.getItems()[i];
    get<Widget>(cell, "imgBoard").setVisible(rewards[i].type == E_ROLE_ATTR_TYPE::TOOL);
    auto& amount = get<engine::Text>(cell, "txtNum");
    amount.setString(common_util::unitConvert(rewards[i].amount));  // a single one, too
    // The amount has to be written first, as its width decides that of the cell. Text at 40 that
    // is 30 wide gives 40 + 30 + 8 = 78, unless the model is narrower.
    cell.setContentWidth(
        std::min(amount.getPositionX() + amount.getContentWidth() + kMargin, model.getContentWidth()));
  }
  // The cells have changed their widths after the list was filled, so it has to be laid out again.
  handleResize(list);
}

void PartyBoard::showRounds() {
  const int limit = LeaguePartyDB::getTotalHangUpTimes();
  // More rounds than the limit show as none left: 10 - 12 gives 0, not -2.
  const int left = std::max(limit - Game->leaguePartyDB->getHangUpTimes(), 0);
  write(layout_,
        {{"panTop/panState/txtRounds", stringCfgCom.contentfmt("league_party_rounds", left, limit)}});
}

void PartyBoard::showTime() {
  // The party time is a moment on the same clock as the current time stamp, and once it has passed
  // the countdown stays at zero.
  const double left = std::max(Game->leaguePartyDB->getPartyTime() - TimeUtil->getCurTimeStamp(), 0.0);
  write(layout_, {{"panTop/panState/txtTime", TimeEx::Get24FormatStr(left)}});
}

void PartyBoard::showHeat() {
  const LeaguePartyDB& party = *Game->leaguePartyDB;
  // At least 1, because the limit divides both the percentage and the places of the boxes.
  const std::int64_t limit = std::max<std::int64_t>(LeaguePartyDB::getBoxHeatLimit(), 1);
  auto& bar = get<engine::LoadingBar>(layout_, "panBottom/barHeat");
  // Whole percents, rounded down: 999 of 1000 gives 99, so the bar isn't full before the limit is
  // reached.
  bar.setPercent(static_cast<float>(party.getTotalHeat() * 100 / limit));
  write(layout_,
        {{"panBottom/txtHeat", stringCfgCom.contentfmt("league_party_heat", party.getTotalHeat(), limit)}});
  for (const auto& [box, state] : party.getBoxStateList()) {
    Widget& cell = get<Widget>(bar, formatText("box%d", box));
    const std::int64_t heat = BanquetBoxConfig.heat(box);
    // A box stands where the bar will be when its heat is reached. With a bar of 600 and a limit
    // of 1000, a box for 300 stands at 180.
    cell.setPositionX(bar.getContentWidth() * static_cast<float>(heat) / static_cast<float>(limit));
    setBoxState(cell, state);
    write(cell, {{"panHeat/txtHeat", std::to_string(heat)}});
    bindClickFunc(cell, {this, [this, box = box] { openBox(box); }});
  }
}

void PartyBoard::openBox(int box) {
  // The state is looked up at the click, not taken from the last drawing, so the button follows
  // what the database holds by then.
  Game->tinyCom->openBoxView(
      {.lst = BanquetBoxConfig.award(box),
       .callback = {Game->leaguePartyCom, [box] { Game->leaguePartyCom->reqToGetBox(box); }},
       .bEnabled = Game->leaguePartyDB->getBoxStateList()[box] == BoxState::CanGet});
}
