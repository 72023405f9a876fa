/*
 * Draws a scrolling map of hard stages with a panel for the chosen one, and leads from there to
 * battle, sweep or strategy. The map and the panel both follow stage_, which the constructor,
 * choose() and comeBack() set. Before a battle openLineup() notes in awaited_ the stage that a
 * victory would open. On the next entry comeBack() checks whether it did open and, if so, passes
 * it on to unlocking_, from which showNode() plays the falling lock once.
 */
#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "types/GlobalEvent.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

namespace action = engine::action;
using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

/// The hard stages on their cliffs, and below them the chosen one: a page of the main dungeon's screen.
class HardDungeon : public UIer {
 public:
  explicit HardDungeon(int stage);

 private:
  void onEnter() override;
  void onExit() override;

  // --- the map ---
  void showMap();
  void showNode(Widget& cell, const HardDup& dup, std::size_t place);
  static void showOpen(Widget& node, bool isOpen);
  static void bob(Widget& node, bool isChosen);
  void choose(int stage);
  std::size_t getPlace() const;
  void showInMiddle();
  void bringIntoView();

  // --- the chosen stage ---
  void showStage();
  void showAttempts();
  void showAwards();
  /// Why it can't be fought yet; empty when it can.
  std::string getLimit() const;
  bool isPassed() const { return stage_ <= com_.getDB().getMaxPassHardDup(); }
  void challenge();
  void openLineup();
  void sweepOrStudy();
  /// Without attempts the player is offered new ones, and then it goes on.
  void withAttempts(const engine::Callback& goOn);

  void comeBack();

  DungeonCom& com_ = *Game->dungeonCom;
  // An id, not a position in the list; getPlace() turns it into one.
  int stage_ = 0;
  // Zero means that no stage is awaited. openLineup() sets it, and comeBack() reads and clears it.
  int awaited_ = 0;    // a victory will open this one
  int unlocking_ = 0;  // it has just been opened, and its lock falls
  // Tells that the effect for unlocking_ has been started, so that a redraw of the map in the
  // meantime doesn't start it again.
  bool playsUnlock_ = false;
  // Tells the first entry, for which the constructor has chosen the stage, from later ones, which
  // go through comeBack().
  int entries_ = 0;
  std::shared_ptr<engine::ScrollView> scvMap_;
  std::vector<std::shared_ptr<Widget>> slots_;  // where stages stand, in turn
  std::shared_ptr<Widget> panBottom_;
  std::shared_ptr<engine::ListView> lvAward_;
  std::shared_ptr<Widget> award_;
  std::shared_ptr<Spine> monthCard_;
};

HardDungeon::HardDungeon(int stage) : UIer("HardDungeon", Game->dungeonCom) {
  loadFullCsb("ui/dungeon/CChardDup.csb");
  // Reads stage_ at the click, so the attempts are bought for the stage chosen then.
  const auto buy = [this] { com_.buyHardAttempts(stage_); };
  const auto explain = [] { common_util::openComContentUI(stringCfgCom.content("month_card_desc4")); };
  bindWidgetList(*root_, {
                             {"panMap/scv", scvMap_},
                             {"panBottom", panBottom_},
                             {"panBottom/lvAward", lvAward_},
                             {"panBottom/award", award_},
                             {"panBottom/panMana/btn", {this, [] { Game->toolCom->openGainWayUI(kMana); }}},
                             {"panBottom/panTimes/btnAdd", {this, buy}},
                             {"panBottom/panTimes/panCard", {this, explain}},
                             {"panBottom/btnSecond", {this, [this] { sweepOrStudy(); }}},
                             {"panBottom/btn", {this, [this] { challenge(); }}},
                         });
  // The order found here is the order in which stages take their places. At least one slot is
  // needed: showMap() divides by their number and bringIntoView() measures the first.
  for (Widget* slot : engine::family<Widget>(*root_, "slots/slot")) {
    slots_.push_back(std::static_pointer_cast<Widget>(slot->shared_from_this()));
  }
  for (const char* icon : {"panBottom/panManaCost/img", "panBottom/panMana/img"}) {
    fitIconSize(get<ImageView>(*root_, icon), Game->attrCom->getIcon(kMana));
  }
  const std::vector<HardDup>& stages = com_.getDB().getHardDupList();
  const bool isWanted = stage > DungeonDB::kNoHardDup;
  // The first hard stage is the fallback if the loop finds nothing, as when the wanted id isn't in
  // the list. The loop doesn't stop at a match, so without a wanted stage the last open one in the
  // list wins: with the first three of five open, the third is chosen.
  stage_ = DungeonDB::kNoHardDup + 1;
  for (const HardDup& dup : stages) {
    if (isWanted ? dup.id == stage : com_.getDB().checkHardDupOpen(dup.id)) stage_ = dup.id;
  }
  using namespace GlobalEvent;
  // Only changed stage data redraws the map. The panel also shows mana and attempts, so it follows
  // the player's attributes and the reset as well.
  redrawOn({
      {{Cmd::hard_update}, [this] { showMap(); }},
      {{ON_ROLE_ATTR_ADD, ON_GET_PLAYER_DATA, Cmd::hard_update, Cmd::hard_reset}, [this] { showStage(); }},
  });
}

void HardDungeon::onEnter() {
  UIer::onEnter();
  // The first entry keeps the constructor's choice. Later ones ask for the stages anew, and the
  // choice moves on only in the callback, since comeBack() must judge by the new data.
  if (++entries_ > 1) com_.c2sGetHardDupInfo(engine::Callback{this, [this] { comeBack(); }});
  showInMiddle();
  com_.setHardRed(false);
}

void HardDungeon::onExit() {
  com_.setNormalRed(false);
  UIer::onExit();
}

/// After a battle the next stage is chosen, unless it still waits for a victory.
void HardDungeon::comeBack() {
  const DungeonDB& db = com_.getDB();
  // Drops an unlock left from an earlier return, so that its stage isn't drawn as locked any
  // longer.
  unlocking_ = 0;
  playsUnlock_ = false;
  // Nothing was awaited, so the choice moves one stage on but not past the end. Ids run on from
  // kNoHardDup + 1, which makes kNoHardDup plus the number of stages the last id: of ten stages
  // the ninth gives way to the tenth, and the tenth stays. If an awaited stage is still closed,
  // neither branch applies and the same stage remains chosen for another try.
  if (awaited_ == 0) {
    const auto last = DungeonDB::kNoHardDup + static_cast<int>(db.getHardDupList().size());
    stage_ = std::min(stage_ + 1, last);
  } else if (db.checkHardDupOpen(awaited_)) {
    stage_ = unlocking_ = awaited_;
  }
  awaited_ = 0;
  // Must come after stage_ and unlocking_ are set, because showNode() reads both.
  refresh();
  showInMiddle();
}

// --- the map ---

void HardDungeon::showMap() {
  const auto slotOf = [this](const HardDup& dup) {
    // Ids begin at kNoHardDup + 1, so the subtraction gives a place from zero, and the remainder
    // repeats the pattern of slots. With four slots the sixth stage has place 5 and takes slot 1,
    // the second.
    return slots_[static_cast<std::size_t>(dup.id - DungeonDB::kNoHardDup - 1) % slots_.size()];
  };
  const auto show = [this](Widget& cell, const HardDup& dup, std::size_t place) {
    showNode(cell, dup, place);
  };
  showList<HardDup>(*scvMap_, {this, slotOf}, com_.getDB().getHardDupList(), {this, show});
}

void HardDungeon::showNode(Widget& cell, const HardDup& dup, std::size_t place) {
  constexpr float kLarge = 1.25F;
  const DungeonDB& db = com_.getDB();
  const bool isOpen = db.checkHardDupOpen(dup.id);
  const bool isLast = place + 1 == db.getHardDupList().size();
  auto& road = get<ImageView>(cell, "imgLine");
  road.setVisible(!isLast);
  // The road leads to the next stage, so it has colour only when both its ends are open.
  road.setGray(!isOpen || !db.checkHardDupOpen(dup.id + 1));
  cell.setZOrder(static_cast<int>(place));  // the road passes below the next stage

  auto& node = get<Widget>(cell, "node");
  write(node,
        {{"panBoard/txtId", DungeonConfig.name(dup.id)}, {"panBoard/txtName", DungeonConfig.desc(dup.id)}});
  auto& picture = get<ImageView>(node, "panBoard/img");
  picture.loadTexture(MonsterConfig.icon(DungeonConfig.monster_id(dup.id)));
  picture.setExData(guideKey, dup.id);
  // The callback outlives this call, so it keeps the id itself and not the reference to the stage.
  bindClickFunc(get<Widget>(node, "panTouch"), {this, [this, id = dup.id] { choose(id); }});

  const bool isChosen = dup.id == stage_;
  // The unchosen state is written too, because the same cell may have been drawn as chosen before.
  get<Widget>(node, "panBoard/txtId").setScale(isChosen ? kLarge : 1);
  get<Widget>(node, "panBoard/imgSelect").setVisible(isChosen);
  bob(node, isChosen);

  const bool isUnlocking = unlocking_ == dup.id;
  // A stage that has just opened is still drawn as locked, until the end of the effect clears
  // unlocking_ and redraws the map.
  showOpen(node, isOpen && !isUnlocking);
  // Other stages leave at the first test, without touching playsUnlock_. For the unlocking one the
  // first draw finds false, sets true and goes on to play; later draws find true and leave.
  if (!isUnlocking || std::exchange(playsUnlock_, true)) return;
  const auto onEnd = [this] {
    // Cleared before the redraw, or showNode() would draw the lock once more.
    unlocking_ = 0;
    showMap();
  };
  playEffect(picture, "dungeon3", {.scale = 0.9F}, {this, onEnd});
}

void HardDungeon::showOpen(Widget& node, bool isOpen) {
  constexpr engine::Color kOpen{0xB8, 0x39, 0x2E};
  constexpr engine::Color kLocked{0x7D, 0x7D, 0x7D};
  for (const char* image : {"imgLow", "panBoard/imgFrame", "panBoard/img"}) {
    get<Widget>(node, image).setGray(!isOpen);
  }
  // The picture is tinted as well as grey when locked, so opening must bring the tint back to
  // white.
  get<Widget>(node, "panBoard/img").setColor(isOpen ? engine::Color{255, 255, 255} : kLocked);
  get<Widget>(node, "panBoard/imgLock").setVisible(!isOpen);
  for (const char* label : {"panBoard/txtId", "panBoard/txtName"}) {
    setTextColor(get<Text>(node, label), {}, isOpen ? kOpen : kLocked);
  }
}

/// The chosen stage floats: its picture rises while the cliff sinks.
void HardDungeon::bob(Widget& node, bool isChosen) {
  constexpr double kTime = 0.5;
  constexpr float kRate = 0.6F;
  for (const auto& [part, rise] : {std::pair("panBoard", 10.0F), std::pair("imgLow", -10.0F)}) {
    auto& widget = get<Widget>(node, part);
    // The moves are relative, so each redraw must first stop them and return to zero. A picture
    // stopped at 6 would otherwise float between 6 and 16, and drift further with each redraw.
    widget.stopAllActions();
    widget.setPositionY(0);
    if (!isChosen) continue;
    widget.runAction(
        action::repeatForever(action::sequence({action::moveBy(kTime, {0, rise}, action::easeIn(kRate)),
                                                action::moveBy(kTime, {0, -rise}, action::easeIn(kRate))})));
  }
}

void HardDungeon::choose(int stage) {
  // A tap on the stage already chosen changes nothing and causes no redraw.
  if (std::exchange(stage_, stage) != stage) refresh();
}

std::size_t HardDungeon::getPlace() const {
  const auto& stages = com_.getDB().getHardDupList();
  // For an id that isn't in the list this gives the number of stages, one past the last place.
  return static_cast<std::size_t>(std::ranges::find(stages, stage_, &HardDup::id) - stages.begin());
}

void HardDungeon::showInMiddle() {
  // Does nothing while the map has no list of cells yet.
  if (const auto list = CellWindow::of(*scvMap_)) list->jumpToItem(getPlace(), 0.5F);
}

void HardDungeon::bringIntoView() {
  const float width = slots_.front()->getContentWidth();
  // The left edge of the stage within the visible part, counting each stage as wide as the first
  // slot. With a width of 200, place 7 begins at 1400; at an offset of 1000 that leaves 400, and
  // 400 + 200 exceeds a view of 500, so the map jumps. A stage that is only partly visible is thus
  // brought in too.
  const float left = static_cast<float>(getPlace()) * width - scvMap_->getOffset().x;
  if (left < 0 || left + width > scvMap_->getContentWidth()) showInMiddle();
}

// --- the chosen stage ---

std::string HardDungeon::getLimit() const {
  const std::int64_t needed = DungeonConfig.dup_limit(stage_);
  // The main dungeon's progress is tested first, so its message wins when both conditions fail.
  // showStage() and challenge() both ask here, so the lock on the panel and the refusal follow the
  // same rule.
  if (com_.getMaxPassDupId() < needed) {
    return stringCfgCom.contentfmt("dup_hard_limit_tips", DungeonConfig.name(needed));
  }
  return com_.getDB().checkHardDupOpen(stage_) ? std::string() : stringCfgCom.content("dup_hard_limit");
}

void HardDungeon::showStage() {
  const std::string limit = getLimit();
  write(*panBottom_, {{"txtStage", stringCfgCom.contentfmt("dup_hard_stage", DungeonConfig.name(stage_),
                                                           DungeonConfig.desc(stage_))},
                      {"panLock/txt", limit}});
  showMana(*panBottom_, stage_);
  get<Widget>(*panBottom_, "panLock").setVisible(!limit.empty());
  get<Widget>(*panBottom_, "panManaCost").setVisible(limit.empty());
  auto& power = get<Text>(*panBottom_, "btn/panPower/txt");
  power.getParent()->setVisible(showRecommendedPower(power, stage_));
  // Uses the same test as sweepOrStudy(), so the title fits what the click does.
  setTitleString(get<Widget>(*panBottom_, "btnSecond"),
                 stringCfgCom.content(isPassed() ? "tool_sweep" : "dup_strategy"));
  showAttempts();
  showAwards();
}

void HardDungeon::showAttempts() {
  const int left = com_.getRemainTimes(stage_);
  auto& panel = get<Widget>(*panBottom_, "panTimes");
  write(panel, {{"txt1", stringCfgCom.content("today_count")},
                {"txt2", engine::formatText("%d/%d", left, com_.getTotalTimes(stage_))}});
  // More attempts can be bought only when none are left.
  changeEnabled(get<Widget>(panel, "btnAdd"), left <= 0);
  // Created once and kept, since this runs at each redraw and would otherwise add another child
  // every time.
  if (!monthCard_) {
    monthCard_ = Spine::create("month_card", {.ani = ""});
    auto& place = get<Widget>(panel, "panCard/place");
    place.addChild(monthCard_);
  }
  monthCard_->keepPlaying(Game->rcgCom->isBoughtMonthCard() ? "bright" : "dark");
}

/// What a companion of the lineup needs for his next breach is marked.
void HardDungeon::showAwards() {
  const auto& awards = DungeonConfig.award(stage_);
  showRewards(*lvAward_, *award_, awards);
  // The index serves both lists, so showRewards() must have filled the view with one item per
  // award, in the same order, before this.
  for (std::size_t i = 0; i < awards.size(); ++i) {
    get<Widget>(*lvAward_->getItem(i), "panNeed").setVisible(Game->attrCom->isBreakNeed(awards[i]));
  }
}

void HardDungeon::withAttempts(const engine::Callback& goOn) {
  // With attempts left goOn runs at once; otherwise it is handed to the purchase.
  if (com_.getRemainTimes(stage_) > 0) return goOn();
  com_.buyHardAttempts(stage_, goOn);
}

void HardDungeon::challenge() {
  const std::string limit = getLimit();
  // Comes before the refusal, so the player sees which stage the message is about.
  bringIntoView();
  if (!limit.empty()) return Game->tipMsg(limit);
  // The limit has been passed; attempts, mana and strength follow in this order, and the lineup
  // opens only after the last.
  withAttempts({this, [this] {
                  if (checkMana(stage_)) warnIfWeak(stage_, {this, [this] { openLineup(); }});
                }});
}

void HardDungeon::openLineup() {
  const int next = stage_ + 1;
  // Only a next stage that exists and is still closed is awaited. Fighting the third stage awaits
  // the fourth if that is closed; if it is open, or the third is the last, this is zero and
  // comeBack() simply moves on.
  awaited_ = DungeonConfig.find(next) && !com_.getDB().checkHardDupOpen(next) ? next : 0;
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::HARD_DUP, .dup_id = stage_});
}

void HardDungeon::sweepOrStudy() {
  if (!isPassed()) return com_.openStrategyView(DungeonCom::HardDup, stage_);
  // Unlike in withAttempts(), nothing follows the purchase: the sweep needs another click.
  if (com_.getRemainTimes(stage_) <= 0) return com_.buyHardAttempts(stage_);
  com_.openWipeOutView(stage_);
}

}  // namespace

// Goes through the dungeon's own view, because this page has to be added to a parent.
static const ScreenEntry hardDungeonEntry("ui.dungeon.HardDungeon", "HardDungeon",
                                          [] { Game->dungeonCom->openDungeonView(DungeonCom::Hard); });

void DungeonCom::openHardDungeon(engine::Node& parent, int stage) {
  std::make_shared<HardDungeon>(stage)->addToPage(parent);
}
