/*
 * Shows the dungeons of one family as tabs and the difficulties of the chosen one as a fan, with
 * rewards and buttons below. The state is `dungeon_`, where 0 means none, together with the
 * difficulty that the fan keeps. An update from the server runs showTabs(), which goes on to
 * showDungeon() and from there to showDifficulty(); a tap on a tab enters that chain at choose(),
 * and a slide enters it at showDifficulty(). Fights, wipes and strategies are handed to the
 * modules in charge with the stage or difficulty that is in front.
 */
#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Director.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/dailyDungeon/DifficultyFan.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/dungeon/StageGate.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// The daily dungeons of a family: a tab for each, its difficulties, and what the chosen one brings.
class Liudao : public UIer {
 public:
  explicit Liudao(DailyDungeonCom::Family family);

 private:
  void onEnter() override;

  // --- the dungeons ---
  std::vector<int> listDungeons() const;
  void showTabs();
  void showTab(Widget& tab, int dungeon);
  void choose(int dungeon);

  // --- the difficulties of the chosen one ---
  int getDifficulty() const { return fan_->getDifficulty(); }
  int getStage() const { return DailyDungeonCom::getStage(dungeon_, getDifficulty()); }
  void slide(int step, double seconds);
  void wipe(const engine::Touch& touch);
  void followProgress();
  void showDungeon();
  void showDifficulty();

  // --- what the player can do there ---
  /// For all buttons: tells him when no dungeon is open.
  void act(const std::function<void()>& action);
  bool hasChallenge();
  void challenge();
  void wipeOrLearn();

  DailyDungeonCom& com_ = *Game->ddCom;
  DailyDungeonCom::Family family_;
  // 0 while no dungeon is chosen. The foot is then hidden, act() refuses the buttons and wipe()
  // does nothing.
  int dungeon_ = 0;

  std::shared_ptr<Widget> panTimes_;
  std::shared_ptr<Widget> align_;
  std::shared_ptr<Widget> panList_;
  std::shared_ptr<Widget> item2_;
  std::shared_ptr<Widget> item3_;
  std::shared_ptr<engine::ListView> lvReward_;
  std::shared_ptr<engine::ImageView> imgBg_;
  std::shared_ptr<engine::ImageView> imgHard_;
  std::shared_ptr<engine::Text> txtHard_;
  std::shared_ptr<Widget> btnPre_;
  std::shared_ptr<Widget> btnNext_;
  std::shared_ptr<Widget> btnWipe_;
  // Holds references to `*panList_` and `*item2_`. It can be made only after these are bound, and
  // being declared after them it is destroyed first.
  std::unique_ptr<DifficultyFan> fan_;
};

Liudao::Liudao(DailyDungeonCom::Family family) : UIer("Liudao", Game->ddCom), family_(family) {
  constexpr double kSlide = 0.3;
  const bool isSanjie = family == DailyDungeonCom::Traits;
  const char* const rules = isSanjie ? "sanjie_rule" : "liudao_rule";
  // Sends a button's action through act(), so the actions themselves may rely on a chosen dungeon.
  // The rules button does without it, as its text depends on the family alone.
  const auto onTap = [this](std::function<void()> action) {
    return engine::Callback{this, [this, action] { act(action); }};
  };
  loadFullCsb(isSanjie ? "ui/dailyDungeon/Sanjie.csb" : "ui/dailyDungeon/Liudao.csb");
  bindWidgetList(
      *root_,
      {
          {"imgBg", imgBg_},
          {"panTabs/align", align_},
          {"panList", panList_},
          {"item2", item2_},
          {"imgHard", imgHard_},
          {"panFoot/item3", item3_},
          {"panFoot/lvReward", lvReward_},
          {"panFoot/txtHard", txtHard_},
          {"panFoot/panTimes", panTimes_, onTap([this] { com_.openBuyLiudaoTimes(dungeon_); })},
          {"btnPre", btnPre_, onTap([this] { slide(-1, kSlide); })},
          {"btnNext", btnNext_, onTap([this] { slide(1, kSlide); })},
          {"panFoot/btnChallenge", onTap([this] { challenge(); })},
          {"panFoot/btnWipe", btnWipe_, onTap([this] { wipeOrLearn(); })},
          {"imgRule", {this, [rules] { common_util::openComContentUI(stringCfgCom.content(rules)); }}},
      });
  fan_ = std::make_unique<DifficultyFan>(*panList_, *item2_);
  setTouchListener({.began = {this, [](const engine::Touch&) { return true; }},
                    .ended = {this, [this](const engine::Touch& touch) { wipe(touch); }}});
  redrawOn({{{GlobalEvent::on_daily_dungeon_update}, [this] { showTabs(); }}});
}

/// Also after each battle: the first dungeon is chosen anew.
void Liudao::onEnter() {
  // Has to be 0 before the base class goes on. With the old number still there, showTabs() would
  // keep the dungeon, and choose() would return early without rebuilding the fan.
  dungeon_ = 0;
  UIer::onEnter();
}

// --- the dungeons ---

/// The open ones first, and before the others those that are only open today.
std::vector<int> Liudao::listDungeons() const {
  constexpr std::size_t kMost = 5;
  std::vector<int> dungeons = DailyDungeonCom::getIds(family_);
  const DailyDungeonDB& db = com_.getDB();
  // Gives 3 to a dungeon that is open and on today's timetable, 2 to one that is just open, 1 to
  // one that is just on the timetable and 0 to the rest. The sort is stable, so equals keep the
  // order of getIds().
  const auto rank = [&db](int dungeon) {
    return (db.isDupOpen(dungeon) ? 2 : 0) + (db.isTmrOpen(dungeon) ? 1 : 0);
  };
  std::ranges::stable_sort(dungeons, std::greater(), rank);
  // Cutting after the sort means that closed dungeons are dropped before open ones.
  if (dungeons.size() > kMost) dungeons.resize(kMost);
  return dungeons;
}

/// The day may have closed the chosen one.
void Liudao::showTabs() {
  const std::vector<int> dungeons = listDungeons();
  if (!com_.getDB().isDupOpen(dungeon_)) dungeon_ = 0;
  const auto tabs = engine::family<Widget>(*align_, "item");
  // The layout has a fixed set of tabs; those without a dungeon are hidden.
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    tabs[i]->setVisible(i < dungeons.size());
    if (i < dungeons.size()) showTab(*tabs[i], dungeons[i]);
  }
  showDungeon();
  // When nothing was chosen, or the chosen one has closed, the first in the list takes its place.
  // Open ones come first, so if this one is closed none is open: choose() then just shows the tip
  // and `dungeon_` stays 0.
  if (dungeon_ == 0 && !dungeons.empty()) choose(dungeons.front());
}

void Liudao::showTab(Widget& tab, int dungeon) {
  constexpr int kFaint = 140;
  const bool isOpen = com_.getDB().isDupOpen(dungeon);
  auto& icon = get<engine::ImageView>(tab, "imgIcon");
  fitIconSize(icon, DailyDungeonConfig.img_res(dungeon));
  icon.setGray(!isOpen);
  auto& name = get<engine::Text>(tab, "txtName");
  name.setString(DailyDungeonConfig.name(dungeon));
  name.setOpacity(isOpen ? 255 : kFaint);
  get<Widget>(tab, "tmrOpen").setVisible(com_.getDB().isTmrOpen(dungeon));
  // getDup() answers with no challenges for a closed dungeon, so the dot needs no check of its own
  // for that.
  get<Widget>(tab, "panRed").setVisible(com_.getDB().getDup(dungeon).left_time > 0);
  get<Widget>(tab, "focus").setVisible(dungeon == dungeon_);
  // choose() compares this tag to move the focus without filling the tabs again.
  tab.setTag(dungeon);
  bindClickFunc(tab, {this, [this, dungeon] { choose(dungeon); }});
}

void Liudao::choose(int dungeon) {
  if (!com_.getDB().isDupOpen(dungeon)) return Game->tipMsg(stringCfgCom.content("common_not_open"));
  // Another tap on the chosen tab must not throw the player back from the difficulty he has slid
  // to.
  if (dungeon == dungeon_) return;
  dungeon_ = dungeon;
  for (Widget* tab : engine::family<Widget>(*align_, "item")) {
    get<Widget>(*tab, "focus").setVisible(tab->getTag() == dungeon);
  }
  imgBg_->loadTexture(DailyDungeonConfig.bg_res(dungeon));
  // The fan comes before showDungeon(), which sets the locks on its cards and reads the difficulty
  // from it.
  fan_->show(dungeon, DailyDungeonCom::getCurSelectId(dungeon));
  showDungeon();
}

// --- the difficulties of the chosen one ---

void Liudao::slide(int step, double seconds) {
  // Going forward needs the current difficulty to be open, not the next one. With 1 to 3 open the
  // player can look at 4 and its lock, but can't go on to 5. Going back is free.
  if (step > 0 && !com_.isOpen(dungeon_, getDifficulty())) return;
  if (fan_->slideTo(getDifficulty() + step, seconds)) showDifficulty();
}

/// A finger that wipes over the middle of the screen turns the fan.
void Liudao::wipe(const engine::Touch& touch) {
  constexpr engine::Vec2 kReach{250, 200};
  constexpr float kShortest = 100;
  constexpr double kSlide = 0.3;
  const engine::Size screen = engine::director().getVisibleSize();
  const auto isInside = [&](engine::Vec2 point) {
    return std::abs(point.x - screen.width / 2) <= kReach.x &&
           std::abs(point.y - screen.height / 2) <= kReach.y;
  };
  const float way = touch.position.x - touch.start.x;
  // A wipe doesn't pass through act(), hence the check for a dungeon. Start and end must both lie
  // within 250 to the side and 200 up or down of the centre. From x 600 to 480 the way is -120,
  // which is long enough and leads to the next difficulty; a way to the right leads back.
  if (dungeon_ != 0 && isInside(touch.start) && isInside(touch.position) && std::abs(way) >= kShortest) {
    slide(way > 0 ? -1 : 1, kSlide);
  }
}

/// What has just been passed leads on to the next difficulty.
void Liudao::followProgress() {
  if (!com_.getDB().checkInNew(dungeon_)) return;
  // The mark is taken away even if the next difficulty is closed, so one success moves the fan at
  // most once and later updates leave the player where he is.
  com_.getDB().removeInNew(dungeon_);
  // Stricter than slide(): here the next difficulty itself must be open. A duration of 0 puts the
  // cards in place without a move.
  if (com_.isOpen(dungeon_, getDifficulty() + 1)) slide(1, 0);
}

void Liudao::showDungeon() {
  get<Widget>(*root_, "panFoot").setVisible(dungeon_ != 0);
  if (dungeon_ == 0) return;
  write(*panTimes_, {{"txt1", stringCfgCom.content("daily_times_left")},
                     {"txt2", engine::Value(com_.getDB().getDup(dungeon_).left_time).print()}});
  fan_->showLocks();
  followProgress();
  // Needed although slide() may just have done the same, because followProgress() usually returns
  // without sliding and the texts still have to follow the new data.
  showDifficulty();
}

void Liudao::showDifficulty() {
  constexpr int kNames = 64;
  constexpr int kFirstWord = 4;  // of the pictures "font_ld"
  const int difficulty = getDifficulty();
  // Two difficulties share a colour: 1 and 2 get WHITE, 3 and 4 the next one, 5 and 6 the one
  // after that.
  const int quality = E_COLOR_TYPE::WHITE + (difficulty - 1) / 2;
  const bool isFree = family_ == DailyDungeonCom::Races && difficulty == 1;
  // Difficulty 1 loads font_ld4.png and difficulty 3 loads font_ld6.png.
  imgHard_->loadTexture(engine::formatText("gameres/fonts/word/font_ld%d.png", kFirstWord + difficulty - 1));
  txtHard_->setString(SystemParamConfig.value(kNames)[static_cast<std::size_t>(difficulty) - 1].toText());
  changeColor(*txtHard_, ColorConfig.color(quality).value_or(engine::Color()));
  write(*root_, {{"panFoot/panDesc/txt1", isFree ? stringCfgCom.content("dailydungeon_tips")
                                                 : DailyDungeonConfig.award_desc(dungeon_)}});
  showRewards(*lvReward_, *item3_, DungeonConfig.award(getStage()));
  // The title asks the same question as wipeOrLearn(), so both must change together or the button
  // will do something other than it says.
  setTitleString(*btnWipe_, stringCfgCom.content(com_.isPassDup(getStage()) ? "tool_sweep" : "dup_strategy"));
  btnPre_->setVisible(difficulty > 1);
  btnNext_->setVisible(com_.isOpen(dungeon_, difficulty));
}

// --- what the player can do there ---

void Liudao::act(const std::function<void()>& action) {
  if (dungeon_ == 0) return Game->tipMsg(stringCfgCom.content("common_not_open"));
  action();
}

// Not a mere question: without challenges left it also opens the window to buy some, so call it
// only in answer to a tap.
bool Liudao::hasChallenge() {
  if (com_.getDB().getDup(dungeon_).left_time > 0) return true;
  com_.openBuyLiudaoTimes(dungeon_);
  return false;
}

void Liudao::challenge() {
  // The challenges are looked at first. When there are none the purchase window opens and the gate
  // isn't asked at all.
  if (!hasChallenge() || !passGate(com_.getGate(dungeon_, getDifficulty()))) return;
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::DAILY_DUP,
                                 .dup_id = dungeon_,
                                 .hard_idx = getDifficulty(),
                                 .show_has_empty_tips = false});
}

/// What hasn't been passed yet is shown as others have passed it.
void Liudao::wipeOrLearn() {
  // Looking at a strategy costs nothing, so the number of challenges matters only on the way to
  // wiping out.
  if (!com_.isPassDup(getStage())) {
    Game->dungeonCom->openStrategyView(DungeonCom::DailyDup, getStage());
  } else if (hasChallenge()) {
    Game->dungeonCom->openWipeOutView(getStage());
  }
}

}  // namespace

static const ScreenEntry liudaoEntries[] = {
    {"ui.dailyDungeon.Liudao", "Liudao", [] { Game->ddCom->openLiudao(); }},
    {"ui.dailyDungeon.Sanjie", "Liudao", [] { Game->ddCom->openSanjie(); }},
};

// The screen is created inside the callback given to the data request, not before it.
void DailyDungeonCom::openFamily(Family family) {
  c2sGetDailyDungeonData(opening([family] { std::make_shared<Liudao>(family)->addToScene(); }));
}
