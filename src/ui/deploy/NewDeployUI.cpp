/*
 * Puts up the lineup screen and keeps it in step with DelegateDeploy, from which the candidates,
 * marks and rules shown here are read. DeployCards draws the cards and calls back into
 * initSelectedList(), the full redraw, and DeployStatus handles the soldiers. Tabs and filters
 * only store a choice and redraw the page and the help line. Starting, saving or sweeping a battle
 * is passed on to BattleStart. News from the server arrives through redrawOn(), where each group
 * redraws just what it touches.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/Actor.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/BattleStart.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/deploy/DeployCards.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployStatus.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

// Compared with the tag of the chosen tab, so the tags of the tabs in "panTabs" have to carry
// these values.
enum E_DEPLOY_PAGE { ATTENDANT = 1, TALISMAN = 2 };

/// Where the player sets a lineup, for any kind of battle, and goes into it.
class NewDeployUI : public UIer {
 public:
  explicit NewDeployUI(const DeployParams& params);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void setUpTabs();
  void setUpButtons();
  void fill();
  void switchFaces();
  void fight();
  void chooseSkip();

  void initSelectedList();
  void showPage();
  void showHint(bool isEmpty);
  void showMarks();
  void showButtons();
  void showHelp();
  bool isChoosingHelp() const { return page_ == ATTENDANT && filter_ == E_DEPLOY_ATT_FILTER::ASSIST; }

  const DeployParams params_;
  DelegateDeploy delegate_;
  // Built from delegate_, and members are initialised in the order of their declaration, so
  // delegate_ has to stay above it.
  BattleStart start_;
  std::shared_ptr<Widget> panMain_;
  std::shared_ptr<engine::ScrollView> lvAttendant_;
  std::shared_ptr<engine::ScrollView> lvTalisman_;
  std::shared_ptr<Widget> panAttendantItem_;
  std::shared_ptr<Widget> panTalismanItem_;
  std::shared_ptr<engine::CheckBox> cbSkip_;
  // Both helpers draw on panMain_, so they can only be made once the layout is loaded and bound.
  std::unique_ptr<DeployCards> cards_;
  std::unique_ptr<DeployStatus> status_;
  int page_ = ATTENDANT;
  int filter_ = E_DEPLOY_ATT_FILTER::ALL;
  int talismanFilter_ = 0;  // a kind, or 0 for all
};

// The order matters: the layout is loaded, then its widgets are bound, then the helpers are made,
// and only then are handlers attached, since these reach into cards_ and status_.
NewDeployUI::NewDeployUI(const DeployParams& params)
    : UIer("NewDeployUI", Game->deployCom),
      params_(params),
      delegate_(params),
      start_(delegate_, params, {this, [this] { onClose(); }}) {
  loadFullCsb("ui/deploy/newDeployUI.csb");
  bindWidgetList(*root_, {
                             {"panMain", panMain_},
                             {"panMain/lv_attendant", lvAttendant_},
                             {"panMain/lv_talisman", lvTalisman_},
                             {"panMain/panAttendantItem", panAttendantItem_},
                             {"panMain/panTalismanItem", panTalismanItem_},
                             {"panMain/cbSkip", cbSkip_, {this, [this] { chooseSkip(); }}},
                         });
  write(*panMain_, {{"txtTitle", stringCfgCom.content(delegate_.kind().title)}});
  cards_ = std::make_unique<DeployCards>(*panMain_, delegate_,
                                         engine::Callback{this, [this] { initSelectedList(); }});
  status_ = std::make_unique<DeployStatus>(*panMain_, delegate_, params_);

  auto& place = get<Widget>(*panMain_, "panRoleSpine");
  // Centred by hand: half the width of its place, with the origin at the bottom edge.
  const auto figure =
      std::make_shared<Actor>(PlayerDB::getGenderFigure(), Actor::Params{.ani = "idle", .scale = 0.5F});
  figure->setPosition({place.getContentWidth() / 2, 0});
  place.addChild(figure);

  setUpTabs();
  setUpButtons();
  // The delegate renews its list before anything is drawn, because the redraw takes its candidates
  // from there.
  const auto takeNews = [this] {
    delegate_.initList();
    initSelectedList();
  };
  // Soldier news leaves the lineup alone, so only the status is redrawn. A change of tools can
  // alter the ticket count on the skip box, which showButtons() writes.
  redrawOn({
      {{Cmd::league_help, Cmd::companion_list, Cmd::talisman_list, Cmd::new_talismans, Cmd::update_talismans,
        GlobalEvent::ON_LEAGUE_CHANGE},
       takeNews},
      {{Cmd::lineup_soldiers, Cmd::soldiers, GlobalEvent::ON_SOLDIER_MAX_CHANGE},
       [this] { status_->showSoldiers(); }},
      {{Cmd::update_tool}, [this] { showButtons(); }},
  });
}

/// Whoever waits for the screen hears of its end, however it is closed.
void NewDeployUI::destroy(const engine::Callback& afterClose) {
  // What is needed after closing is copied first: UIer::destroy() may release the screen, so no
  // member may be touched behind it. If isDirty() already holds, onEnd stays empty and nobody is
  // told.
  const auto onEnd = isDirty() ? nullptr : delegate_.kind().onClose;
  const DeployParams params = params_;
  UIer::destroy(afterClose);
  if (onEnd) onEnd(params);
}

void NewDeployUI::setUpTabs() {
  // One routine serves three radio groups. `choice` refers to a member and not to a local, so the
  // handler can still write to it long after this method has returned.
  const auto setUp = [this](const char* panel, int& choice) {
    const auto choose = [this, &choice](engine::CheckBox& tab, bool) {
      // The tag is the value itself: a page for "panTabs", a filter for "panAttendantFilter", a
      // kind for "panTalismanFilter".
      choice = tab.getTag();
      // A tab changes neither lineup nor soldiers, so the page is enough, plus the help line,
      // whose visibility depends on page and filter through isChoosingHelp().
      showPage();
      showHelp();
    };
    auto& tabs = RadioDecorator::decorate(get<Widget>(*panMain_, panel), {.callback = {this, choose}});
    const auto first = tabs.getRadioChildren();
    // A group without radio children is left as it is, since front() needs at least one.
    if (!first.empty()) tabs.setSelectedNode(*first.front(), false);
  };
  setUp("panTabs", page_);
  setUp("panAttendantFilter", filter_);
  setUp("panTalismanFilter", talismanFilter_);
  // The filter for assists; it is of use only in kinds of battle that allow them.
  get<Widget>(*panMain_, "panAttendantFilter/btn_5").setVisible(delegate_.kind().hasAssists);
}

void NewDeployUI::setUpButtons() {
  // Shared by the buttons of several panels. Every panel is bound here once, and showButtons()
  // later decides which of them is seen.
  const engine::Callback fightNow{this, [this] { fight(); }};
  const engine::Callback addSoldiers{this, [this] { status_->addSoldiers(); }};
  bindWidgetList(
      *panMain_,
      {
          {"btnSwitchSkill", {this, [this] { switchFaces(); }}},
          {"btnSwitchAttendant", {this, [this] { switchFaces(); }}},
          {"btnTips", {this, [] { common_util::openComContentUI(stringCfgCom.content("deploy_tips")); }}},
          {"btnOther", {this, [this] { Game->deployCom->openSpyUI(params_); }}},
          {"panSoldier/btnAdd", {this, [] { Game->ccBuildingCom->askToMakeSoldiers(); }}},
          {"panNormal/btnBattle", fightNow},
          {"panNormal/btnAddSoldier", addSoldiers},
          {"panDaliyDupBtn/btnDailyBattle", fightNow},
          {"panDaliyDupBtn/btnAutoSet", {this, [this] { fill(); }}},
          {"panDaliyDupBtn/btnAddSoldier", addSoldiers},
          {"panBowAtk/btnBowBattle", fightNow},
          {"panBowAtk/btnBowChange", {this, [this] { start_.changeOpponent(); }}},
          {"panBowssAtk/btnBowssBattle", fightNow},
          {"panBowssAtk/btnBowssWipe", {this, [this] { start_.sweep(); }}},
          {"panBowDefense/btnSave", {this, [this] { start_.save(); }}},
          {"panBowDefense/btnMax", {this, [this] { fill(); }}},
      });
  // The tick is set even where the box is hidden, which is why fight() also asks whether it is
  // shown.
  cbSkip_->setVisible(delegate_.rules().canSkip());
  cbSkip_->setSelected(delegate_.isDefaultSkip());
}

// The delegate changes the lineup, but the widgets learn of it only through the full redraw.
void NewDeployUI::fill() {
  delegate_.onBtnMaxClicked();
  initSelectedList();
}

void NewDeployUI::switchFaces() {
  // Flipped before the redraw, because showPage() reads it to pick the switch button. The lineup
  // stays the same, so marks, status and buttons need no redraw.
  cards_->setShowsSkills(!cards_->showsSkills());
  showPage();
  cards_->showPositions();
  cards_->showSlots();
}

// A tick on a hidden box does not count: ticked but hidden gives (false, false), shown without a
// tick gives (false, true), and only shown and ticked gives (true, true).
void NewDeployUI::fight() { start_.fight(cbSkip_->isSelected() && cbSkip_->isShow(), cbSkip_->isShow()); }

/// Who has no ticket learns where to get one.
void NewDeployUI::chooseSkip() {
  // Taking the tick away costs nothing, so || skips the check, and with it the tip, in that case.
  const bool isPaid = !cbSkip_->isSelected() || Game->checkEnoughAndTips(BattleStart::getSkipCost());
  if (!isPaid) cbSkip_->setSelected(false);
  // Stored after the correction above, so a tick that could not be paid for is remembered as
  // false. The choice is kept for each type of battle.
  Game->deployDB->setSkipList(params_.battle_type, cbSkip_->isSelected());
}

// --- drawing ---

/// Everything that follows from the lineup.
void NewDeployUI::initSelectedList() {
  showPage();
  cards_->showPositions();
  cards_->showSlots();
  showMarks();
  status_->show();
  showButtons();
}

// Shows one of the two lists with its own filter and fills only that one, from the delegate. It is
// called for tabs as well as for changes of the lineup, so the other list may be out of date until
// its tab is chosen.
void NewDeployUI::showPage() {
  const bool isTalismans = page_ == TALISMAN;
  lvTalisman_->setVisible(isTalismans);
  lvAttendant_->setVisible(!isTalismans);
  get<Widget>(*panMain_, "panTalismanFilter").setVisible(isTalismans);
  get<Widget>(*panMain_, "panAttendantFilter").setVisible(!isTalismans);
  // Of the two switch buttons only the one leading to the other face is shown.
  get<Widget>(*panMain_, "btnSwitchSkill").setVisible(!cards_->showsSkills());
  get<Widget>(*panMain_, "btnSwitchAttendant").setVisible(cards_->showsSkills());
  if (isTalismans) {
    const std::vector<TalismanData> talismans = delegate_.getTalismanByType(talismanFilter_);
    showHint(talismans.empty());
    const auto show = [this](Widget& cell, const TalismanData& it) { cards_->showCandidate(cell, it); };
    showList(*lvTalisman_, *panTalismanItem_, talismans, {this, show}, {.perRow = 4})
        .setGuide(&TalismanData::tid);
  } else {
    const std::vector<LeagueHelpData> companions = delegate_.getAttendantListByType(filter_);
    showHint(companions.empty());
    const auto show = [this](Widget& cell, const LeagueHelpData& it) { cards_->showCandidate(cell, it); };
    const auto guideOf = [this](const LeagueHelpData& it) { return cards_->guideOf(it); };
    showList(*lvAttendant_, *panAttendantItem_, companions, {this, show}, {.perRow = 5}).setGuide(guideOf);
  }
}

/// Why there is nothing to choose from.
void NewDeployUI::showHint(bool isEmpty) {
  // The later reason wins. Among assists, emptiness gives way to the league's rules: outside a
  // league it is "deploy_tips_15", even if checkCanUseHelpAtt() fails too; inside one with help
  // allowed there is no hint, even for an empty list.
  const char* reason = isEmpty ? "deploy_tips_14" : nullptr;
  if (isChoosingHelp()) {
    reason = Game->leagueDB->checkCanUseHelpAtt() ? nullptr : "deploy_tips_17";
    if (!Game->playerDB->isInLeague()) reason = "deploy_tips_15";
  }
  get<Widget>(*panMain_, "panTips").setVisible(reason != nullptr);
  if (reason) write(*panMain_, {{"panTips/labTips", stringCfgCom.content(reason)}});
}

void NewDeployUI::showMarks() {
  showDot(get<Widget>(*panMain_, "panTabs/btnAttendant/badge"), delegate_.checkDeployAttendantRed());
  showDot(get<Widget>(*panMain_, "panTabs/btnTalisman/badge"), delegate_.checkDeployTalismanRed());
  showDot(get<Widget>(*panMain_, "panAttendantFilter/btn_5/badge"), delegate_.checkAssisRed());
}

void NewDeployUI::showButtons() {
  const BattleKind& kind = delegate_.kind();
  // buttonsOf, where a kind has it, decides by the params and takes precedence over the fixed
  // name. The result is the name of a panel; one that is not in the list below hides all five.
  const std::string shown = kind.buttonsOf ? kind.buttonsOf(params_) : kind.buttons;
  for (const char* panel : {"panNormal", "panDaliyDupBtn", "panBowAtk", "panBowssAtk", "panBowDefense"}) {
    get<Widget>(*panMain_, panel).setVisible(shown == panel);
  }
  BattleStart::showChangePrice(get<Widget>(*panMain_, "panBowAtk/btnBowChange"));
  // The same condition as in showSpyUI(), so the button appears only where there is an enemy to
  // look at. Whether `enemy` is set is tested first.
  get<Widget>(*panMain_, "btnOther").setVisible(kind.enemy && kind.isEnemyKnown());
  // Relies on getSkipCost() having at least one entry, whose id is that of the ticket.
  const std::int64_t tickets = Game->toolDB->getToolNum(BattleStart::getSkipCost().front().id);
  auto& count = get<Text>(*cbSkip_, "labSkip");
  count.setString(std::to_string(tickets));
  setTextColor(count, colorOfEnough(tickets > 0));
  showHelp();
}

/// How often companions of others can still be used, and what it costs.
void NewDeployUI::showHelp() {
  const bool hasHelp = !delegate_.getHelpDeployList().empty();
  auto& line = get<Widget>(*panMain_, "panHelpAttInfo");
  // Seen while assists are being chosen, and on other pages as long as a helper stands in the
  // lineup.
  line.setVisible(Game->leagueDB->checkCanUseHelpAtt() && (isChoosingHelp() || hasHelp));
  const int limit = LeagueDB::getHelpLimit();
  // Never shown below zero: with a limit of 3 and 4 uses counted, 3 - 4 = -1 becomes 0.
  const int left = std::max(0, limit - Game->leagueDB->calcHasUsedHelpAttCount());
  write(line, {{"labHelpCount", stringCfgCom.contentfmt("deploy_help_count", left, limit)},
               {"imgRes/labHelpCost", std::to_string(BattleStart::getHelpPrice())}});
  const std::vector<Triple> cost = BattleStart::getHelpCost();
  auto& icon = get<engine::ImageView>(line, "imgRes");
  // The price matters only once a helper is in the lineup. An empty cost hides the icon and also
  // keeps front() from being called on it.
  icon.setVisible(hasHelp && !cost.empty());
  if (!cost.empty()) initTinyIconAndTips(icon, cost.front());
}

}  // namespace

// Opened by name there is no caller to supply params, so dup_id is 1 and the other fields keep
// their defaults. Game is read only when the entry is opened, not when it is registered.
static const ScreenEntry newDeployUIEntry("ui.deploy.NewDeployUI", "NewDeployUI",
                                          [] { Game->deployCom->openDeployUI({.dup_id = 1}); });

// The screen keeps its own copy of the params, so the caller's may go away afterwards.
void DeployCom::showDeployUI(const DeployParams& params) {
  std::make_shared<NewDeployUI>(params)->addToScene();
}
