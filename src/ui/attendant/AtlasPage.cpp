/*
 * Shows the atlas in two modes, single companions by gradation and combinations with a reward. The
 * tabs write gradation_ and combination_, and the show methods draw from these fields and from
 * what tavernDB and attendantDB hold at that moment, so news from the server just has to call them
 * again. arrange() settles the order of the single entries, and showCompanions() redraws within
 * that order. Gains are requested through wardsCom, and its callbacks start the celebrations.
 */
#include <vector>

#include "GameClass.h"
#include "config/AttAtlasConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AtlasGain.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/WardsCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"
#include "util/common_util/Sound.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// All companions there are. The entry of each whom the player has gained can be activated once, and those
/// who belong together bring a reward when they are complete.
class AtlasPage : public UIer {
 public:
  AtlasPage();

 private:
  // The values are the tags of the mode tabs: a tapped tab hands its tag to chooseMode(), and
  // showBadges() tells the tabs apart by it.
  enum Mode { SINGLE = 3, COMBI = 4 };

  void refresh() override;
  void bindTabs();
  void chooseMode(int mode);
  void showBadges();

  void arrange();
  void showCompanions();
  static void showCompanion(Widget& cell, const AttendantPtr& companion);
  static void activate(Widget& card, const AttendantData& companion);

  void showCombinations();
  void showCombination();
  void claim();

  // Also the tag of the chosen gradation tab.
  int gradation_ = 1;
  std::vector<int> order_;  // of the companions shown; it stays when one of them changes
  // The id of the combination and the tag of its tab. The choice survives when showCombinations()
  // builds the tabs anew.
  int combination_ = 1;
  // The three decorators are null until bindTabs() has run.
  RadioDecorator* modes_ = nullptr;
  RadioDecorator* gradations_ = nullptr;
  RadioDecorator* combinations_ = nullptr;
  std::shared_ptr<Widget> panAtlasSingle_;
  std::shared_ptr<engine::ScrollView> lvSingle_;
  std::shared_ptr<Widget> itemAttendant_;
  std::shared_ptr<Widget> panAtlasCombi_;
  std::shared_ptr<engine::ListView> lvCombi_;
  std::shared_ptr<engine::CheckBox> btnCombiItem_;
  std::shared_ptr<Widget> panCombi_;
  std::shared_ptr<engine::ScrollView> lvCombiItem_;
};

AtlasPage::AtlasPage() : UIer("AtlasPage", Game->attendantCom) {
  loadFullCsb("ui/attendant/atlasPage.csb");
  const auto showTips = [] { common_util::openComContentUI(stringCfgCom.content("wards_atlas_tips")); };
  bindWidgetList(*root_, {
                             {"btntips", {this, showTips}},
                             {"panAtlasSingle", panAtlasSingle_},
                             {"panAtlasSingle/lvSingle", lvSingle_},
                             {"panAtlasSingle/ItemAttendant", itemAttendant_},
                             {"panAtlasCombi", panAtlasCombi_},
                             {"panAtlasCombi/lvCombi", lvCombi_},
                             {"panAtlasCombi/btnCombiItem", btnCombiItem_},
                             {"panAtlasCombi/panCombi", panCombi_},
                             {"panAtlasCombi/panCombi/lvCombiItem", lvCombiItem_},
                             {"panAtlasCombi/panCombi/btnGet", {this, [this] { claim(); }}},
                         });
  // The order matters: bindTabs() needs the widgets bound above, and showBadges() and
  // showCombinations() need the decorators that it sets.
  bindTabs();
  // News redraws the cards without arrange(). Otherwise a card could change its place as soon as
  // its entry is activated, and the list would jump back to its top.
  redrawOn({
      {{Cmd::companion_list, Cmd::tavern, Cmd::update_tool, GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE},
       [this] { showCompanions(); }},
      {{Cmd::companion_list, Cmd::tavern, GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE},
       [this] { showCombinations(); }},
      {{Cmd::companion_list, Cmd::tavern, Cmd::update_tool}, [this] { showBadges(); }},
  });
}

void AtlasPage::bindTabs() {
  // One handler serves a whole group of tabs, because the tag of the tapped tab carries the
  // choice. Tabs that are built later need nothing but their tag.
  const auto bind = [this](Widget& tabs, std::function<void(int)> choose) {
    const auto onTab = [choose](engine::CheckBox& tab, bool) { choose(tab.getTag()); };
    return &RadioDecorator::decorate(tabs, {.callback = {this, onTab}});
  };
  modes_ = bind(get<Widget>(*root_, "panModes"), [this](int mode) { chooseMode(mode); });
  gradations_ = bind(get<Widget>(*panAtlasSingle_, "panGradations"), [this](int gradation) {
    gradation_ = gradation;
    arrange();
  });
  combinations_ = bind(*lvCombi_, [this](int combination) {
    combination_ = combination;
    showCombination();
  });
  modes_->setRadioSelected(SINGLE, false);
  gradations_->setRadioSelected(gradation_, false);
}

/// The page has been chosen.
void AtlasPage::refresh() {
  // This comes first because showCompanions() draws from order_, which is empty until the
  // companions have been arranged.
  arrange();
  UIer::refresh();
}

void AtlasPage::chooseMode(int mode) {
  panAtlasSingle_->setVisible(mode == SINGLE);
  panAtlasCombi_->setVisible(mode == COMBI);
  // Coming back to the single companions sorts them anew, so those activated in the meantime lose
  // their place at the front.
  arrange();
}

void AtlasPage::showBadges() {
  const TavernDB& atlas = *Game->tavernDB;
  // The badge of the SINGLE tab counts entries that can be activated; a tab with another tag gets
  // the number of combinations whose reward waits.
  for (engine::CheckBox* tab : modes_->getRadioChildren()) {
    showBadge(get<Widget>(*tab, "badge"),
              tab->getTag() == SINGLE ? atlas.getAllSingleAtlasCanGetNum() : atlas.getCombiUngetNum());
  }
  for (engine::CheckBox* tab : gradations_->getRadioChildren()) {
    showBadge(get<Widget>(*tab, "badge"), atlas.getAttendantRedNumByGradation(tab->getTag()));
  }
}

// --- single companions ---

/// Whoever waits for the player comes to the front. Figures of stories have no entry.
void AtlasPage::arrange() {
  order_.clear();
  for (const AttendantPtr& companion : getAttendantListByGradation(gradation_)) {
    if (AttAtlasConfig.find(companion->tid)) order_.push_back(companion->tid);
  }
  showCompanions();
  lvSingle_->jumpToPercent({0, 0});
}

void AtlasPage::showCompanions() {
  std::vector<AttendantPtr> companions;
  // order_ holds ids and not records, so the current data is fetched here while the places stay
  // the same.
  for (const int tid : order_) companions.push_back(Game->attendantDB->getAttendantDataByTid(tid));
  showList(*lvSingle_, *itemAttendant_, companions, {this, showCompanion}, {.perRow = 3});
}

void AtlasPage::showCompanion(Widget& cell, const AttendantPtr& companion) {
  constexpr int kManyStars = 6;
  constexpr float kDrawnFor = 120;
  auto& card = get<Widget>(cell, "card");
  auto& glow = get<Widget>(cell, "gainSpine");
  const bool isActive = Game->tavernDB->singleAtalsHasGain(companion->tid);
  // There are three cases. A companion who is owned and activated has a bright card without glow;
  // one who is owned but not activated has a dark card with the glow; one who isn't owned has a
  // dark card without it.
  const bool isWaiting = Game->attendantDB->isHaveAttendant(companion->tid) && !isActive;
  // The lambda holds a bare reference to the card, so the card is named as the callback's owner
  // too. The companion is kept by its pointer.
  const engine::Callback onTap(&card, [&card, companion] { activate(card, *companion); });
  showCompanionCard(card, *companion,
                    {.line = getAtlasAttrStr(companion->tid), .isDark = !isActive, .tap = onTap});
  // The number for this one entry serves as a yes or no: 0 hides the mark.
  get<Widget>(card, "imgRed").setVisible(Game->tavernDB->getSingleAtlasCanGetNum(companion->tid));
  // The effect is drawn for a width of 120, so a glow 180 wide scales it by 1.5. The condition is
  // passed on instead of skipping the call, so that a cell filled again can lose the effect of its
  // former companion.
  showEffect(glow, "atlas_can_act", isWaiting, {.scale = glow.getContentWidth() / kDrawnFor});
  showEffect(get<Widget>(cell, "panEffect"), "attendant3", companion->star >= kManyStars);
}

/// All others lead to the companion, or to where it can be gained.
void AtlasPage::activate(Widget& card, const AttendantData& companion) {
  const bool isOwned = Game->attendantDB->isHaveAttendant(companion.tid);
  // The request below is left for companions who are owned and not yet activated. A tap after the
  // gain therefore opens the companion and doesn't ask for the reward again.
  if (!isOwned || Game->tavernDB->singleAtalsHasGain(companion.tid)) return openOrObtain(companion);
  // The companion is copied into the lambda, since the celebration starts after the request and
  // the reference passed in need not last that long.
  const engine::Callback celebrate(&card, [&card, companion] { playAtlasGain(card, companion); });
  Game->wardsCom->reqToGetAtlasRewards(WardsCom::SINGLE, companion.tid, celebrate);
}

// --- companions who belong together ---

void AtlasPage::showCombinations() {
  const auto fill = [](engine::CheckBox& tab, const CombiAtlas& combination, std::size_t) {
    setTitleString(tab, combination.name);
    // The id comes back through the tab's handler as combination_, which showCombination() looks
    // up and claim() sends.
    tab.setTag(combination.id);
    constexpr engine::Color kPaleInk{0x66, 0x58, 0x4A};
    // TAKEN counts as complete too, so the name keeps its colour once the reward has been claimed.
    // The red mark is for CLAIMABLE alone.
    const bool isComplete = combination.state != CombiAtlas::INCOMPLETE;
    changeColor(get<engine::Text>(tab, "txt"), isComplete ? colorOfEnough(true) : kPaleInk);
    get<Widget>(tab, "imgRed").setVisible(combination.state == CombiAtlas::CLAIMABLE);
  };
  // The tabs have been filled anew, so the chosen one has to be marked again, and its details are
  // drawn from the same fresh data.
  combinations_->updateRadioItems(Game->tavernDB->getCombiList(), {this, fill}, *btnCombiItem_);
  combinations_->setRadioSelected(combination_, false);
  showCombination();
}

void AtlasPage::showCombination() {
  const CombiAtlas shown = Game->tavernDB->getCombiDataById(combination_);
  write(*panCombi_, {{"labCombiTitle", shown.name}});
  const auto showMember = [](Widget& cell, int tid) {
    const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid);
    const auto open = [companion] { openOrObtain(*companion, {.composes = false}); };
    showCompanionCard(cell, *companion,
                      {.line = getLevelStr(*companion), .isMarked = false, .tap = {&cell, open}});
  };
  showList(*lvCombiItem_, get<Widget>(*panCombi_, "ItemCombi"), shown.combine, {this, showMember},
           {.perRow = 3});

  struct Bonus {
    Triple attr;
    std::string amount;
  };
  // Both kinds of bonus go into one list with their amounts already written out, so that
  // showBonus() needn't tell them apart. The fixed amounts come before the shares.
  std::vector<Bonus> bonuses;
  for (const Triple& attr : shown.attrs) {
    bonuses.push_back({attr, engine::formatText("+%s", engine::Value(attr.amount))});
  }
  // Shares are given in ten-thousandths: an amount of 500 becomes 0.05, which is five percent.
  constexpr double kWhole = 10000;
  for (const Triple& attr : shown.attrs_per) {
    bonuses.push_back({attr, common_util::format_percent(attr.amount / kWhole, "+%s")});
  }
  const auto showBonus = [](Widget& cell, const Bonus& bonus) {
    get<engine::ImageView>(cell, "icon_1").loadTexture(Game->attrCom->getIcon(bonus.attr));
    write(cell, {{"txtName", Game->attrCom->getName(bonus.attr)}, {"txtVal", bonus.amount}});
  };
  showList(get<engine::ScrollView>(*panCombi_, "panAttrs"), get<Widget>(*panCombi_, "ItemAttr"), bonuses,
           {this, showBonus}, {.perRow = 2});

  auto& button = get<Widget>(*panCombi_, "btnGet");
  // While the combination is INCOMPLETE the button is there but disabled, and CLAIMABLE enables
  // it. With TAKEN it goes, and "imgGot" shows instead.
  button.setVisible(shown.state != CombiAtlas::TAKEN);
  changeEnabled(button, shown.state == CombiAtlas::CLAIMABLE);
  get<Widget>(*panCombi_, "imgGot").setVisible(shown.state == CombiAtlas::TAKEN);
}

void AtlasPage::claim() {
  const auto celebrate = [this] {
    common_util::playSoundByConfig("tavern_attcombine_get");
    // The list may hold cells that are hidden at the moment; the burst is left out for these.
    for (Widget* member : CellWindow::of(*lvCombiItem_)->getItems()) {
      if (member->isVisible()) playEffect(*member, "attendant2", {.scale = 1.2F});
    }
  };
  // The request names the combination chosen at the tap, while the burst plays on the members that
  // the list shows when the callback comes.
  Game->wardsCom->reqToGetAtlasRewards(WardsCom::COMBINATION, combination_,
                                       engine::Callback{this, celebrate});
}

}  // namespace

// The page needs a host, so this goes through the roster's screen and asks for its atlas page.
static const ScreenEntry atlasPageEntry("ui.attendant.AtlasPage", "AtlasPage",
                                        [] { Game->attendantCom->openAttendantUI(AttendantCom::ATLAS); });

void AttendantCom::openAtlasPage(engine::Node& host) { std::make_shared<AtlasPage>()->addToPage(host); }
