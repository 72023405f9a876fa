/*
 * Lists the league's skills with their effect, level and price, and lets the player raise them.
 * `openLeagueSkillUI` checks that the system is open and asks the server for the skills, and the
 * callback for the answer builds the screen. `showSkills` redraws everything from `leagueDB` and
 * the player's stock whenever one of the bound commands arrives. A tap on a raise button passes a
 * check of the price and then becomes a request; the screen changes no level itself but waits for
 * the commands that redraw it.
 */
#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/LeagueSkillConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"

using engine::get;
using engine::ImageView;
using engine::Widget;

namespace {

/// What the skills are paid with: the player's contribution, and an item for each of them.
std::vector<Triple> getMeans() {
  // The amounts given here don't count: the last loop overwrites each of them with what the player
  // has. The item loop includes both ends, so five items follow the contribution.
  std::vector<Triple> means{{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE}};
  for (int item = 10143; item <= 10147; ++item) means.push_back(tools(item, 1));
  for (Triple& each : means) each.amount = static_cast<double>(Game->getNum(each.type, each.id));
  return means;
}

/// What the league teaches its members.
class LeagueSkillUI : public MemberScreen {
 public:
  LeagueSkillUI();

 private:
  void showSkills();
  void showSkill(Widget& row, const LeagueSkillConfigRow& skill);
};

LeagueSkillUI::LeagueSkillUI() : MemberScreen("LeagueSkillUI") {
  loadFullCsb("ui/league/leagueSkillUI.csb");
  bindWidgetList(*root_, {{"panMain/btnDonate", {this, [] { Game->leagueCom->openLeagueDonateUI(); }}}});
  // Besides the league's commands, those for the player's gains and tools are bound, because the
  // means at the top show his own stock.
  redrawOn({{{Cmd::league, Cmd::league_items, Cmd::my_league_items, Cmd::league_raise_skill,
              Cmd::league_skills, Cmd::update_player_gain, Cmd::update_tool},
             [this] { showSkills(); }}});
}

void LeagueSkillUI::showSkills() {
  fillPlaces(*root_, "panMain/means", getMeans(),
             [](Widget& place, const Triple& means) { addToolAttr(place, means); });
  std::vector<const LeagueSkillConfigRow*> skills;
  // The store's ids name rows of `LeagueSkillConfig`; an id without a row is left out, so no place
  // is filled for it.
  for (const auto& [kind, id] : Game->leagueDB->getLeagueSkillList()) {
    if (const auto* row = LeagueSkillConfig.find(id)) skills.push_back(row);
  }
  fillPlaces(*root_, "panMain/skill", skills,
             [this](Widget& row, const LeagueSkillConfigRow* skill) { showSkill(row, *skill); });
}

void LeagueSkillUI::showSkill(Widget& row, const LeagueSkillConfigRow& skill) {
  const bool canRaise = Game->leagueDB->checkCanUpgrade(static_cast<int>(skill.lv));
  // The next level is the row with the following id, so the levels of a skill need consecutive
  // ids. With no such row the skill counts as full.
  const auto* const next = LeagueSkillConfig.find(skill.id + 1);
  write(row, {{"txtName", skill.name},
              {"txtDesc", skill.desc},
              {"txtLevel", stringCfgCom.contentfmt("common_lv3", skill.lv)},
              {"txtNeed", next ? stringCfgCom.contentfmt("shop_condition_league_level", next->league_lv)
                               : stringCfgCom.content("league_skill_full")}});
  // The colour's key puts the type in front and the quality in the last digit: quality 3 asks for
  // `SKILL` * 10 + 3. A key without a colour gives white.
  const auto color = ColorConfig.color(E_TYPE_FOR_COLOR::SKILL * 10 + skill.quality).value_or(WHITE);
  changeColor(get<engine::Text>(row, "txtName"), color, ColorMode::C2);
  get<ImageView>(row, "imgQuality").loadTexture(E_COLOR_ICON[static_cast<int>(skill.quality)]);
  get<ImageView>(row, "imgIcon").loadTexture(LeagueSkillConfig.icon(skill.id));

  // The row shows either the price or the condition: an empty list leaves no cost to show, and
  // `txtNeed`, written above in both cases, is visible only then.
  fillPlaces(row, "cost", canRaise ? skill.cost : std::vector<Triple>(),
             [](Widget& line, const Triple& cost) { addToolAttr(line, cost, ItemTap::getWay); });
  get<Widget>(row, "txtNeed").setVisible(!canRaise);
  auto& raise = get<engine::Button>(row, "btnRaise");
  changeEnabled(raise, canRaise);
  // `skill` is held by reference beyond this call, so it has to be the configuration's own row, as
  // `showSkills` passes it, and not a local copy. Each redraw binds the button anew, to the row of
  // the current level.
  bindClickFunc(raise, {this, [this, &skill] {
                          const auto send = [kind = static_cast<int>(skill.type)] {
                            Game->leagueCom->reqToUpgradeLeagueSkill(kind);
                          };
                          // The request is handed over as the step after the check of the price.
                          // It names the skill's type, not the row's id.
                          Game->checkEnoughAndTips(skill.cost, {this, send});
                        }});
}

}  // namespace

static const ScreenEntry leagueSkillUIEntry("ui.league.LeagueSkillUI", "LeagueSkillUI",
                                            [] { Game->leagueCom->openLeagueSkillUI(); });

void LeagueCom::openLeagueSkillUI() {
  const int system = GameSystemCom::getFirstId(E_SYSTEM_TYPE::LEAGUESKILL);
  if (!Game->gameSystemCom->checkSystemOpenBySysId(system, true)) return;
  reqToGetLeagueSkill(opening([] { std::make_shared<LeagueSkillUI>()->addToScene(); }));
}
