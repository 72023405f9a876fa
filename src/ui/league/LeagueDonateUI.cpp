/*
 * Shows the ways to donate to the league as a row of options, and sends the chosen one to the
 * server. showOptions writes the player's contribution and fills one place per config row;
 * showOption then decides from the donation flag and the option's condition what that row shows.
 * Nothing is changed locally on a click: the messages named in the constructor bring the new state
 * and draw everything again.
 */
#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/LeagueExchangeConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"

using engine::get;
using engine::Widget;

namespace {

/// Once a day a member gives something to his league, and gains contribution.
class LeagueDonateUI : public MemberScreen {
 public:
  LeagueDonateUI();

 private:
  void showOptions();
  void showOption(Widget& row, const LeagueExchangeConfigRow& option);
};

LeagueDonateUI::LeagueDonateUI() : MemberScreen("LeagueDonateUI") {
  loadCsb("ui/league/leagueDonateUI.csb");
  // Player attributes are among the triggers because conditions and costs are checked against
  // them.
  redrawOn({{{Cmd::league_donate, Cmd::my_league, Cmd::my_league_items, Cmd::update_player_attr},
             [this] { showOptions(); }}});
  setViewType(ViewType::partScr);
}

void LeagueDonateUI::showOptions() {
  const LeagueMyData& own = Game->leagueDB->getMyData();
  write(*root_,
        {{"panMain/txtDonated", engine::formatText("%s/%s", own.cur_contribution, own.total_contribution)}});
  fillPlaces(*root_, "panMain/option", LeagueExchangeConfig.getRows(),
             [this](Widget& row, const LeagueExchangeConfigRow& option) { showOption(row, option); });
}

void LeagueDonateUI::showOption(Widget& row, const LeagueExchangeConfigRow& option) {
  const bool canDonate = Game->leagueDB->isCanDonate();
  // An option without a condition is open to everybody. Only the first condition decides here.
  const bool isOpen = option.condition.empty() || Game->checkEnough(option.condition.front());
  write(row, {{"txtName", option.name}, {"txtDesc", option.desc}});
  changeColor(get<engine::Text>(row, "txtName"), ColorConfig.color(option.id).value_or(WHITE), ColorMode::C2);
  get<engine::ImageView>(row, "imgIcon").loadTexture(LeagueExchangeConfig.icon(option.id));

  auto& cost = get<Widget>(row, "panCost");
  // While a donation is possible, a row shows either its price or what is missing. Afterwards both
  // give way to the done mark.
  cost.setVisible(canDonate && isOpen);
  if (!option.cost.empty()) addToolAttr(cost, option.cost.front(), ItemTap::getWay);
  auto& need = get<engine::Text>(row, "txtNeed");
  need.setVisible(canDonate && !isOpen);
  // A closed option has at least one condition, so front() is valid inside this branch.
  if (!isOpen) {
    const AttrData condition = Game->attrCom->getAttrData(option.condition.front());
    need.setString(stringCfgCom.contentfmt("league_exchange_tips", condition.name, condition.num));
  }
  get<Widget>(row, "imgDone").setVisible(!canDonate);
  auto& donate = get<Widget>(row, "btnDonate");
  donate.setVisible(canDonate);
  // option is captured by reference, so the config rows must outlive the button.
  bindClickFunc(donate, {this, [this, &option] {
                           // The button stays visible on a closed option, so the conditions are
                           // checked on the click together with the cost.
                           std::vector<Triple> needed = option.cost;
                           needed.insert(needed.end(), option.condition.begin(), option.condition.end());
                           // The id is copied, so the request itself no longer depends on option.
                           const auto send = [id = static_cast<int>(option.id)] {
                             Game->leagueCom->reqToDonate(id);
                           };
                           Game->checkEnoughAndTips(needed, {this, send});
                         }});
}

}  // namespace

static const ScreenEntry leagueDonateUIEntry("ui.league.LeagueDonateUI", "LeagueDonateUI",
                                             [] { Game->leagueCom->openLeagueDonateUI(); });

void LeagueCom::openLeagueDonateUI() { std::make_shared<LeagueDonateUI>()->addToScene(); }
