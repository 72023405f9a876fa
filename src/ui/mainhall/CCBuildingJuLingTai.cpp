/*
 * Draws the places of the training ground and sends what the player does there. showSlots takes
 * the list from ground() and passes each place through showSlot to showLocked or showTraining,
 * while showInfo fills the panel with the level cap and the cards on its own events. The places
 * are drawn again each second because the time left is worked out from the clock. trainees_ keeps
 * the figures of the last draw, and celebrate compares them with the new ones to find what was
 * gained. Requests go to ground().
 */
#include <map>
#include <utility>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/LocalDB.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/mainhall/TrainingRow.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::formatText;
using engine::get;
using engine::Widget;

namespace {

// The state of the check box is stored under this key, written when it is tapped and read back
// when the screen opens.
constexpr const char* kQuickUse = "building_jlt_use";

CCJuLingTaiCom& ground() { return *Game->ccJuLingTaiCom; }

/// The training ground: who trains there and for how long, and the places that can be unlocked.
class CCBuildingJuLingTai : public UIer {
 public:
  CCBuildingJuLingTai();

 private:
  void onSecondEvent() override { showSlots(); }
  void showSlots();
  void showSlot(Widget& cell, const TrainingSlot& slot, std::size_t index);
  void showLocked(Widget& panel, const TrainingSlot& slot);
  void showTraining(Widget& panel, const TrainingSlot& slot);
  void celebrate(Widget& panel, const TrainingSlot& slot, const AttendantData& companion);
  void showInfo();

  /// Who trains in a place, and how far he was when it was last drawn.
  struct Trainee {
    // 0 until the place is first drawn with a companion in it, so that nothing is celebrated then.
    int tid = 0;
    int level = 0;
    std::int64_t exp = 0;
  };
  std::map<int, Trainee> trainees_;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<Widget> slotItem_;
  std::shared_ptr<engine::CheckBox> cbQuick_;
};

CCBuildingJuLingTai::CCBuildingJuLingTai() : UIer("CCBuildingJuLingTai", Game->ccJuLingTaiCom) {
  loadFullCsb("ui/mainhall/CCBuildingJuLingTai.csb");
  const auto onQuick = [this] { Game->localDB->setBoolForKey(kQuickUse, cbQuick_->isSelected()); };
  bindWidgetList(*root_, {
                             {"panMain/listView", listView_},
                             {"panMain/slotItem", slotItem_},
                             {"panMain/panInfo/cbQuick", cbQuick_, {this, onQuick}},
                         });
  cbQuick_->setSelected(Game->localDB->getBoolForKey(kQuickUse));
  redrawOn({
      {{Cmd::convergers, Cmd::companion_list, Cmd::companion_exp, GlobalEvent::ON_BUILDING_UPDATE},
       [this] { showSlots(); }},
      {{Cmd::use_exp_cards, GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_SLG_PARAMS_CHANGE},
       [this] { showInfo(); }},
  });
  scheduleUpdate();
}

void CCBuildingJuLingTai::showSlots() {
  const auto fill = [this](Widget& cell, const TrainingSlot& slot, std::size_t index) {
    showSlot(cell, slot, index);
  };
  showList(*listView_, *slotItem_, ground().getPosDataList(), {this, fill});
}

void CCBuildingJuLingTai::showSlot(Widget& cell, const TrainingSlot& slot, std::size_t index) {
  cell.setExData(guideKey, index + 1);
  get<Widget>(cell, "panTraining/btnSpeedUp").setExData(guideKey, index + 1);
  auto& locked = get<Widget>(cell, "panLocked");
  auto& free = get<Widget>(cell, "panFree");
  auto& training = get<Widget>(cell, "panTraining");
  // Relies on the order of the states: what comes before NEED_TRAIN is locked, whether it can be
  // unlocked yet or not. The three tests exclude each other, so at most one panel shows.
  locked.setVisible(slot.state < JLT_ITEM_STATE::NEED_TRAIN);
  free.setVisible(slot.state == JLT_ITEM_STATE::NEED_TRAIN);
  training.setVisible(slot.state == JLT_ITEM_STATE::TRAINING);
  // pos is copied, because slot is a reference that need not outlive the drawing.
  bindClickFunc(get<Widget>(free, "btnAdd"), {this, [pos = slot.pos] { ground().openSelectAttView(pos); }});
  if (locked.isVisible()) showLocked(locked, slot);
  if (training.isVisible()) showTraining(training, slot);
}

void CCBuildingJuLingTai::showLocked(Widget& panel, const TrainingSlot& slot) {
  const bool canUnlock = slot.state == JLT_ITEM_STATE::NEED_UNLOCK;
  // A place that can be unlocked but has no price shows neither cost nor button, just its
  // condition in txtOpen.
  const bool costs = canUnlock && slot.cost.amount > 0;
  get<Widget>(panel, "imgLock").setVisible(!canUnlock);
  get<Widget>(panel, "panCost").setVisible(costs);
  get<Widget>(panel, "btnUnlock").setVisible(costs);
  get<Widget>(panel, "txt").setVisible(!canUnlock);
  get<Widget>(panel, "txtOpen").setVisible(canUnlock);
  initTinyIconAndTips(get<engine::ImageView>(panel, "panCost/imgIcon"), slot.cost);
  const std::string price = engine::Value(slot.cost.amount).print();
  write(panel, {{"txt", slot.condition}, {"txtOpen", slot.condition}, {"panCost/txt", price}});
  const auto unlock = [price, slot] {
    const auto text = [=] {
      return stringCfgCom.contentfmt("slg_jlt_unlock", price, Game->attrCom->getName(slot.cost));
    };
    // Looks the place up in the current list, since the captured copy is as old as the last draw.
    // It gives false when the place has another state or is gone.
    const auto isStillLocked = [slot] {
      return std::ranges::any_of(ground().getPosDataList(), [&](const TrainingSlot& now) {
        return now.pos == slot.pos && now.state == slot.state;
      });
    };
    ground().ask(&ground(), {.check = [cost = slot.cost] { return Game->checkEnoughAndTips({cost}); },
                             .holds = isStillLocked,
                             .text = text,
                             .send = [pos = slot.pos] { ground().reqUnlock(pos); }});
  };
  bindClickFunc(get<Widget>(panel, "btnUnlock"), {this, unlock});
}

void CCBuildingJuLingTai::showTraining(Widget& panel, const TrainingSlot& slot) {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(slot.attId);
  const bool isFull = showTrainee(panel, *companion);
  // For a companion who is not full there are three cases: not begun (startTime is 0), running,
  // and ended. An end at 1000 leaves 60 at 940 and 0 at 1000, which counts as ended.
  const double left = slot.getEndTime() - TimeUtil->getCurTimeStamp();
  const bool hasBegun = slot.startTime > 0;
  const bool isRunning = hasBegun && left > 0;
  constexpr float kFaint = 0.4F;
  celebrate(panel, slot, *companion);
  showEffect(get<Widget>(panel, "panProgress"), "jlt_progress", !isFull && (isRunning || !hasBegun),
             {.scale = kFaint});
  write(panel, {{"txtTime", isFull || !hasBegun ? "" : TimeEx::Get24FormatStr(left)}});
  // Full leaves just btnCancel, running offers btnSpeedUp and btnCancel, and not begun or ended
  // offers btnContinue alone.
  get<Widget>(panel, "btnContinue").setVisible(!isFull && !isRunning);
  get<Widget>(panel, "btnSpeedUp").setVisible(!isFull && isRunning);
  get<Widget>(panel, "btnCancel").setVisible(isFull || isRunning);
  const auto useCards = [this, tid = slot.attId] {
    // Asked at the tap, not at the draw, so that the check box counts as it is now. The amount
    // that is checked is also the one that is sent.
    const Triple cards = ground().getUpgradeToNextLvCostTool(tid, cbQuick_->isSelected());
    const auto use = [tid, cards] { ground().reqUseExpCard(tid, static_cast<std::int64_t>(cards.amount)); };
    Game->checkEnoughAndTips({cards}, {&ground(), use});
  };
  // Continuing and cancelling are the same request: the first sends the companion's tid again, the
  // second sends 0 in its place. The callback belongs to ground(), as it needs nothing of the
  // screen.
  const auto train = [pos = slot.pos](int tid) {
    return engine::Callback{&ground(), [pos, tid] { ground().reqSelectToTrain(pos, tid); }};
  };
  bindClickFunc(get<Widget>(panel, "btnContinue"), train(slot.attId));
  bindClickFunc(get<Widget>(panel, "btnCancel"), train(0));
  bindClickFunc(get<Widget>(panel, "btnSpeedUp"), {this, useCards});
}

/// What he has learnt since the last time rises from his bar.
void CCBuildingJuLingTai::celebrate(Widget& panel, const TrainingSlot& slot, const AttendantData& companion) {
  const std::int64_t exp = companion.totalExp.value_or(0);
  // Stores the new figures and returns the old ones in one step, so even the early return below
  // leaves the right base for the next draw.
  const Trainee before = std::exchange(trainees_[slot.pos], {slot.attId, companion.level, exp});
  // A companion who has just moved in has no earlier figures here; without this test his figures
  // would be measured against those of another.
  if (before.tid != slot.attId) return;
  if (exp > before.exp) {
    // Each gain gets its own copy of the label, so one that comes while another still rises does
    // not replace it. From 1200 to 1260 the text is +60.
    const auto gain = copyOf(get<engine::Text>(panel, "txtGain"));
    gain->setVisible(true);
    gain->setString(formatText("+%d", exp - before.exp));
    panel.addChild(gain);
    ActionEx::moveUpAndFadeOut(*gain, {.range = 50, .time = 1.5, .fade_time = 1.7});
  }
  if (companion.level > before.level) playEffect(get<Widget>(panel, "card"), "att_level_up");
}

void CCBuildingJuLingTai::showInfo() {
  // The rate comes per minute and is shown per hour: 5 becomes 300.
  constexpr int kMinutes = 60;
  const LevelCap cap = getCurMaxLevelLimit();
  // The cap one building level higher. If 40 would become 45 the text speaks of 5; if nothing
  // would be added it stays empty.
  const int next = getCompanionLimit(cap.building + 1);
  // Asked without a companion, because here the kind of card matters: its id gives the number
  // held.
  const Triple card = ground().getUpgradeToNextLvCostTool(0, false);
  initTinyIconAndTips(get<engine::ImageView>(*root_, "panMain/panInfo/imgCard"), card);
  write(*root_, {{"panMain/panInfo/txtCap", stringCfgCom.contentfmt("slg_jlt_cap", cap.building, cap.level)},
                 {"panMain/panInfo/txtNext",
                  next > cap.level ? stringCfgCom.contentfmt("slg_jlt_att_lv", next - cap.level) : ""},
                 {"panMain/panInfo/txtExp",
                  stringCfgCom.contentfmt("slg_jlt_exp_hour", ground().getAttAddExpPerMin() * kMinutes)},
                 {"panMain/panInfo/txtCards",
                  stringCfgCom.contentfmt("slg_jlt_exp_card", Game->toolDB->getToolNum(card.id))}});
}

}  // namespace

static const ScreenEntry ccBuildingJuLingTaiEntry("ui.mainhall.CCBuildingJuLingTai", "CCBuildingJuLingTai",
                                                  [] {
                                                    ground().reqSelectToTrain(1, 2101);
                                                    ground().openJuLingTaiView();
                                                  });

void CCJuLingTaiCom::openJuLingTaiView() { std::make_shared<CCBuildingJuLingTai>()->addToScene(); }
