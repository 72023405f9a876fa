/*
 * Runs the main dungeon screen: the chapter map, the panel of the current stage and the tab for
 * the hard stages. Two numbers in the database, the next stage and the last chapter opened, decide
 * whether the player stands at a stage or before a new chapter, and the panel, title and map
 * follow from that. News of changed data redraws the panel. The map is built anew only at the
 * start and on entering a chapter; in between, the figure walks along the existing one. The view
 * is created at the end of a chain of requests, so that it starts from fresh data.
 */
#include <memory>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/anim/Particles.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/Actor.h"
#include "ui/common/BaseMap.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/dungeon/CCDupMap.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/dungeon/DupButtons.h"
#include "ui/dungeon/PassingLand.h"
#include "ui/dungeon/Travellers.h"
#include "ui/tool/ToolCom.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

namespace {

/// The main dungeon: the way through its chapters, which the player's figure walks stage by stage. A second
/// tab holds the hard stages.
class CCDupView : public BaseMap {
 public:
  CCDupView(DungeonCom::Kind tab, int hardStage);

 private:
  void onEnter() override;
  void onSecondEvent() override;
  bool closesAfterVictory();

  // --- the stage on show ---
  /// The chapter that waits to be entered, before which the player stands; 0 for none.
  int getNextChapter() const;
  // At the gate to a new chapter this is the stage beaten last, otherwise the one to fight next.
  int getShownStage() const;
  void challenge();
  void enterNextChapter();

  void showTab(DungeonCom::Kind tab);
  void showTabs();
  void showTitle();
  void showStage();
  void showQuickFight(int stage);
  void openQuickFight();

  // --- the map ---
  void buildMap();
  void playAir(int chapter);
  void followProgress();
  void walk(int from, int to);

  DungeonCom& com_ = *Game->dungeonCom;
  DungeonCom::Kind tab_;
  // Handed to the hard page when that is opened.
  int hardStage_;
  bool hasHardPage_ = false;
  // How often the view has been entered. From the second time on the player is coming back to it.
  int entries_ = 0;
  int lastStage_ = 0;  // that the figure has walked to
  // True from the tap on the gate until the new map is up. `challenge` ignores taps in the
  // meantime.
  bool entersChapter_ = false;

  std::shared_ptr<engine::ScrollView> scv_;
  std::shared_ptr<Widget> panBg_;
  std::shared_ptr<Widget> panMapEffet_;
  std::shared_ptr<Widget> panFrontBg_;
  std::shared_ptr<Widget> panAllSpine_;
  std::shared_ptr<Widget> panDetail_;
  std::shared_ptr<Widget> panTopBtn_;
  std::shared_ptr<Widget> panCb_;
  std::shared_ptr<CCDupMap> map_;
  std::shared_ptr<Spine> cloud_;
  // These three are declared after the panels they were given and are thus destroyed before them.
  std::unique_ptr<PassingLand> land_;
  std::unique_ptr<Travellers> travellers_;
  std::unique_ptr<DupButtons> buttons_;
  RadioDecorator* tabs_ = nullptr;
};

CCDupView::CCDupView(DungeonCom::Kind tab, int hardStage)
    : BaseMap("CCDupView", Game->dungeonCom), tab_(tab), hardStage_(hardStage) {
  // Opening the screen counts as having seen the news, so the red point of the main tab goes out.
  com_.setNormalRed(false);
  loadFullCsb("ui/dungeon/CCDupMain.csb");
  const auto openStrategy = [this] { com_.openStrategyView(DungeonCom::MainDup, getShownStage()); };
  bindWidgetList(*root_,
                 {
                     {"panel/panBg", panBg_},
                     {"panel/panBg/scv", scv_},
                     {"panel/panBg/panMapEffet", panMapEffet_},
                     {"panel/panBg/panFrontBg", panFrontBg_},
                     {"panel/panBg/panAllSpine", panAllSpine_},
                     {"panel/panDetail", panDetail_},
                     {"panel/panDetail/btn", {this, [this] { challenge(); }}},
                     {"panel/panDetail/btnEnter", {this, [this] { openQuickFight(); }}},
                     {"panel/panDetail/btnStrategy", {this, openStrategy}},
                     {"panel/panDetail/panMana/btn", {this, [] { Game->toolCom->openGainWayUI(kMana); }}},
                     {"panel/panTopBtn", panTopBtn_},
                     {"panel/panCb", panCb_},
                 });
  for (const char* icon : {"panManaCost/img2", "panMana/img"}) {
    fitIconSize(get<engine::ImageView>(*panDetail_, icon), Game->attrCom->getIcon(kMana));
  }
  constexpr float kWalking = 160;
  setVelo(kWalking);
  // Must come before `buildMap`, which sets the role and focuses on it within this view.
  setScollView(scv_);
  land_ = std::make_unique<PassingLand>(*panFrontBg_);
  travellers_ = std::make_unique<Travellers>(*panAllSpine_);
  buttons_ = std::make_unique<DupButtons>(*panTopBtn_);
  // The tag of each box in the layout has to equal the value of its `Kind`.
  const auto choose = [this](engine::CheckBox& box, bool) {
    showTab(static_cast<DungeonCom::Kind>(box.getTag()));
  };
  tabs_ = &RadioDecorator::decorate(*panCb_, {.callback = {this, choose}});
  buildMap();
  scheduleUpdate();

  using namespace GlobalEvent;
  redrawOn({
      {{ON_SYSTEM_OPEN, on_normal_dup_red, on_hard_dup_red}, [this] { showTabs(); }},
      {{ON_ROLE_ATTR_ADD, ON_GET_PLAYER_DATA, ON_SYSTEM_OPEN, ON_TOOL_UPDATE, on_dungeon_data_update,
        Cmd::update_player_attr},
       [this] { showStage(); }},
      {{NOTIFY_HUD, GAME_PERSON_MODIFY_IMG, ON_RCG_SUCCESS, ON_SYSTEM_OPEN, ON_GET_PLAYER_DATA,
        ON_TOOL_UPDATE, on_daily_dungeon_update, on_devil_town_data_update, Cmd::vip_award, Cmd::vip_log},
       [this] { buttons_->show(); }},
      {{GAME_PERSON_MODIFY_IMG, Cmd::update_exterior}, [this] { travellers_->showSkin(); }},
  });
}

// --- coming and going ---

void CCDupView::onEnter() {
  BaseMap::onEnter();
  // On the first entry the data has just been fetched by `openDungeonView`, so only a return asks
  // for it again.
  const bool isBack = ++entries_ > 1;
  if (isBack) {
    com_.reqGetDungeonData();
    if (!hasHardPage_) com_.c2sGetHardDupInfo();  // the page asks by itself
  } else {
    // -1 stands for no victory. Without this reset, a stage won before the view existed could
    // close it on the player's first return.
    com_.setDupIdFinishClose(-1);  // what was won elsewhere doesn't close it
    showTab(tab_);
  }
  land_->start(getShownStage());
  travellers_->showAward();
  // The closing is put off with a delay of 0, so that the view isn't destroyed in the middle of
  // its own `onEnter`.
  if (isBack && closesAfterVictory()) doSthDelay({this, [this] { destroy(); }}, 0);
}

/// Some stages lead back to where the player came from.
bool CCDupView::closesAfterVictory() {
  const int won = com_.getDupIdFinishClose();
  if (won == -1 || DungeonConfig.auto_back(won) != 1) return false;
  // Cleared when it is used, so that one victory closes the screen only once.
  com_.setDupIdFinishClose(-1);
  return true;
}

void CCDupView::onSecondEvent() {
  // On the hard tab nothing walks and `lastStage_` keeps its old value. The next call on the main
  // tab still sees the difference and lets the figure catch up.
  if (tab_ != DungeonCom::Main) return;
  followProgress();
  travellers_->showAward();
}

// --- the stage on show ---

int CCDupView::getNextChapter() const {
  const int next = com_.getDB().getSectionId();
  const int chapter = static_cast<int>(DungeonConfig.chapter(next));
  const auto& stages = DungeonChapMap[chapter];
  // With chapter 2 opened last and the first stage of chapter 3 next, the result is 3. Once 3 is
  // recorded as opened, or when the next stage is a later one of its chapter, it is 0. Chapter 1
  // needs no entering.
  const bool isFirst = chapter > 1 && !stages.empty() && stages.front()->id == next;
  return isFirst && chapter > com_.getDB().getOpenChapId() ? chapter : 0;
}

int CCDupView::getShownStage() const {
  // Before a gate the next stage already belongs to the new chapter. Showing the beaten one keeps
  // map, title and panel in the old chapter until the player goes in.
  return getNextChapter() > 0 ? com_.getDB().getBeatId() : com_.getDB().getSectionId();
}

void CCDupView::challenge() {
  if (entersChapter_) return;
  // The same button serves both purposes: before a new chapter it leads in, otherwise it starts
  // the fight.
  if (getNextChapter() > 0) return enterNextChapter();
  const int stage = getShownStage();
  // Mana is checked before the gate, and a failure of either stops here. Only then may the warning
  // about a weak player come, whose callback opens the challenge.
  if (!checkMana(stage) || !passGate(com_.getGate(stage))) return;
  warnIfWeak(stage, {this, [this, stage] { com_.openChallenge(stage); }});
}

/// Clouds cover how the map changes.
void CCDupView::enterNextChapter() {
  constexpr double kUntilCovered = 0.9;
  // Has to happen before the map is rebuilt: from here on `getNextChapter` gives 0, and
  // `getShownStage` moves to the first stage of the new chapter.
  com_.getDB().setOpenChapId(getNextChapter());
  entersChapter_ = true;
  // The clouds are made once and only hidden afterwards, so that a later chapter can use them
  // again.
  if (!cloud_) {
    cloud_ = Spine::create("dungeon_cloud", {.ani = ""});
    get<Widget>(*root_, "panel").addChild(cloud_, 1);
    cloud_->alignCenter();
  }
  cloud_->setVisible(true);
  cloud_->playSeq({"close", "open"}, {this, [this] { cloud_->setVisible(false); }});
  // Runs while the clouds are closed. The map comes first, then the panel and the passing land,
  // and only then are taps accepted again. The background starts at three times its size and
  // shrinks to normal within half a second.
  const auto arrive = [this] {
    constexpr float kNear = 3;
    constexpr double kArrival = 0.5;
    buildMap();
    refresh();
    land_->start(getShownStage());
    entersChapter_ = false;
    panBg_->setScale(kNear);
    panBg_->runAction(action::scaleTo(kArrival, 1, action::sineOut));
  };
  doSthDelay({this, arrive}, kUntilCovered);
}

void CCDupView::showTab(DungeonCom::Kind tab) {
  // If the hard stages aren't open yet, the player gets the tip and the view falls back to the
  // main tab.
  const bool isHard =
      tab == DungeonCom::Hard && Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::DUP_HARD);
  if (!isHard) com_.closeView("HardDungeon");
  // Keeps the old answer, so that a second tap on the hard tab doesn't open another page over the
  // first.
  const bool hadHardPage = std::exchange(hasHardPage_, isHard);
  if (isHard && !hadHardPage) com_.openHardDungeon(*panBg_, hardStage_);
  tab_ = isHard ? DungeonCom::Hard : DungeonCom::Main;
  // These parts belong to the main tab only and would otherwise show around the hard page.
  for (const auto& part : {panFrontBg_, panAllSpine_, panDetail_, panTopBtn_}) {
    part->setVisible(tab_ == DungeonCom::Main);
  }
  showTabs();
  showTitle();
}

void CCDupView::showTabs() {
  constexpr float kChosen = 86;
  constexpr float kOther = 111;
  // Set from `tab_` and not from the tap, which puts the choice back when the hard tab was
  // refused.
  tabs_->setRadioSelected(static_cast<int>(tab_), false);
  for (engine::CheckBox* box : tabs_->getRadioChildren()) {
    const bool isMain = box->getTag() == DungeonCom::Main;
    box->setVisible(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::DUP_TABS));
    // The chosen tab sits at 86 and the others at 111, so the height is set anew whenever the
    // choice changes.
    box->setPositionY(box->getTag() == tab_ ? kChosen : kOther);
    get<Widget>(*box, "point").setVisible(isMain ? com_.getNormalRed() : com_.getHardRed());
  }
}

void CCDupView::showTitle() {
  write(*panCb_,
        {{"board/txtTitle", tab_ == DungeonCom::Hard ? stringCfgCom.content("dup_hard_title")
                                                     : DungeonConfig.chapter_desc(getShownStage())}});
}

void CCDupView::showStage() {
  // Below this stage the button for gaining mana is disabled.
  constexpr int kFirstWithMana = 16;
  const int stage = getShownStage();
  const bool isGate = getNextChapter() > 0;
  const std::string limit = com_.getLimitStr(stage);
  write(*panDetail_, {{"btn/panTxtDup/panGrpDupId/txt", DungeonConfig.name(stage)}, {"panTxt/txt", limit}});
  showMana(*panDetail_, stage);
  auto& power = get<engine::Text>(*panDetail_, "btn/panTxtDup/panRecomPower/labRecomPower");
  // The return value tells whether there is a power to recommend; without one the whole block is
  // hidden, not just the number.
  power.getParent()->setVisible(showRecommendedPower(power, stage));
  get<Widget>(*panDetail_, "btn/panTxtDup").setVisible(!isGate);
  get<Widget>(*panDetail_, "btn/panNextChap").setVisible(isGate);
  // The limit and the mana cost share the panel: a stage with a limit shows its text, one without
  // shows the cost. Before a new chapter neither appears.
  get<Widget>(*panDetail_, "panTxt").setVisible(!limit.empty() && !isGate);
  get<Widget>(*panDetail_, "panManaCost").setVisible(limit.empty() && !isGate);
  changeEnabled(get<Widget>(*panDetail_, "panMana/btn"), stage >= kFirstWithMana);
  showQuickFight(stage);
  showTitle();
  travellers_->talkIn(stage);
}

void CCDupView::showQuickFight(int stage) {
  constexpr std::uint8_t kClosed = 155;
  auto& button = get<Widget>(*panDetail_, "btnEnter");
  const bool isOpen = Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::QUICK_FIGHT);
  const DungeonDB& db = com_.getDB();
  write(button, {{"txt", engine::formatText("%d/%d", db.getQFTimes(), db.getQuickTimes())}});
  // At stage 1 the button is disabled, as no stage lies behind the player. A system that isn't
  // open only darkens it, so that a tap still reaches `openQuickFight`, where the check is made.
  changeEnabled(button, stage > 1);
  setWidgetDarkVal(button, !isOpen, kClosed);
  get<Widget>(button, "imgLock").setVisible(!isOpen);
  get<Widget>(button, "txtName").setVisible(isOpen);
  get<Widget>(button, "txt").setVisible(isOpen);
  get<Widget>(button, "point").setVisible(db.getQuickFightRed());
}

void CCDupView::openQuickFight() {
  Game->gameSystemCom->checkSystemOpenBySysId(E_SYSTEM_ID::QUICK_FIGHT, true,
                                              {this, [this] { com_.openQuickFightView(); }});
}

// --- the map ---

void CCDupView::buildMap() {
  // The map shows the chapter of the shown stage, which before a gate is still the old one.
  const int stage = getShownStage();
  const int chapter = static_cast<int>(DungeonConfig.chapter(stage));
  scv_->getContainer().removeAllChildren();
  scv_->setTouchEnabled(true);  // whoever walked there will not arrive
  // Before a gate the map is tied to the beaten stage, because the player's progress already
  // points into the next chapter. Otherwise 0 lets it follow that progress.
  map_ = std::make_shared<CCDupMap>(chapter, *scv_, getNextChapter() > 0 ? stage : 0);
  scv_->getContainer().addChild(map_);
  // The role belongs to the new map, so it must be replaced before the view focuses on it; the old
  // one went with the removed map.
  setRole(map_->getRole());
  focusOnRole();
  playAir(chapter);
}

/// What flies over the chapter.
void CCDupView::playAir(int chapter) {
  constexpr engine::Vec2 kPlace{100, 100};
  auto& effects = get<Widget>(*panMapEffet_, "panEffect");
  auto& particles = get<Widget>(*panMapEffet_, "panPaticle");
  // Cleared before the chapter is looked up, so that the air of the old chapter goes even when the
  // new one brings none.
  effects.removeAllChildren();
  particles.removeAllChildren();
  const auto& stages = DungeonChapMap[chapter];
  if (stages.empty()) return;
  // The first stage of the chapter speaks for the whole of it; effects listed at later stages
  // aren't read.
  for (const std::string& effect : stages.front()->bg_effect) {
    effects.addChild(Actor::create(effect, {.ani = "animation", .x = kPlace.x, .y = kPlace.y}));
  }
  for (const std::string& path : stages.front()->bg_paticle) {
    const auto flying = std::make_shared<engine::Particles>(path);
    flying->setPosition(kPlace);
    particles.addChild(flying);
  }
}

/// The figure walks to the next stage of the chapter. Into the next one the player leads it himself.
void CCDupView::followProgress() {
  const int stage = getShownStage();
  // Stored even when nobody walks, so that the next call compares with the stage shown now.
  const int before = std::exchange(lastStage_, stage);
  // Going from 12 to 13 within a chapter is walked. The first call only notes the stage, and in a
  // new chapter `buildMap` has already placed the figure.
  if (before == 0 || before == stage || DungeonConfig.chapter(before) != DungeonConfig.chapter(stage)) return;
  constexpr double kFocus = 0.2;
  constexpr double kPause = 0.3;
  map_->updateAllLine();
  focusOnRole(kFocus);
  // The pause is longer than the 0.2 seconds of the focus, so the view has settled on the figure
  // before it sets off.
  doSthDelay({this, [this, before, stage] { walk(before, stage); }}, kPause);
}

void CCDupView::walk(int from, int to) {
  const int start = DungeonConfig.findDupIdxInChap(from);
  const int end = DungeonConfig.findDupIdxInChap(to);
  const auto target = map_->getStagePosToRole(end);
  // Without a widget for the goal there is nowhere to walk, and marks and animation stay as they
  // were.
  if (!target) return;
  const auto arrive = [this, start] {
    // The mark was hidden while the figure stood there. It returns only on arrival, whereas the
    // mark at the goal goes before the figure starts. For normal stages both calls do nothing.
    map_->setVisibleMark(start, true);
    map_->getRoleSpine().changeAnimation("idle", true);
  };
  map_->setVisibleMark(end, false);
  map_->getRoleSpine().changeAnimation("walk", true);
  moveRole({*target}, {this, arrive}, {}, {.spine = &map_->getRoleSpine()});
}

}  // namespace

static const ScreenEntry ccDupViewEntry("ui.dungeon.CCDupView", "CCDupView",
                                        [] { Game->dungeonCom->openDungeonView(); });

void DungeonCom::openDungeonView(Kind kind, int stage, const engine::Callback& opened) {
  c2sGetRewardData();
  // Holds copies of its arguments, because it runs after this function has returned.
  const auto open = [kind, stage, opened] {
    std::make_shared<CCDupView>(kind, stage)->addToScene(UIZorder::UILayer);
    opened();
  };
  // The reward request isn't waited for. The other two are chained: the answer on the hard stages
  // sends the request for the dungeon data, and that request carries the opening of the view,
  // whose constructor already reads the current stage.
  c2sGetHardDupInfo(engine::Callback{this, [this, open] { reqGetDungeonData(opening(open)); }});
}
