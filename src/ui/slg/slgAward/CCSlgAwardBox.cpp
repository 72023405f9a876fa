/*
 * Draws the chest slots and lets the player tap the chests or drag them into another order. The
 * constructor binds the clicks, starts the arrows and schedules a redraw each second; showSlots
 * then reads the chests afresh from taskDB, so this class keeps just the slots' caskets, not the
 * chests. A press on a filled slot hands the drag layer three callbacks: copyChest for the
 * picture, drop for the place of release and tap for a plain touch. Requests to the server go
 * through taskCom, and swapping two slots is the one change made here to local data.
 */
#include "ui/slg/slgAward/CCSlgAwardBox.h"

#include "GameClass.h"
#include "config/CultivatedChestConfig.h"
#include "config/DhConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/DragLayer.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetList.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/slgAward/ChestLook.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Nodes.h"
#include "util/common_util/Numbers.h"

namespace action = engine::action;
using engine::get;
using engine::Vec2;
using engine::Widget;

CCSlgAwardBox::CCSlgAwardBox(engine::Node& panel) : panel_(panel), drag_(std::make_shared<DragLayer>()) {
  const Triple chest{E_ROLE_ATTR_TYPE::OTHER, 6};
  const Triple gold{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD};
  const auto describeGold = [gold] { Game->toolCom->openToolDescUI(gold); };
  const auto help = [] { common_util::openComContentUI(stringCfgCom.content("slg_award_box_tips")); };
  bindWidgetList(panel, {
                            {"panRoom/panScene/panChest", {this, help}},
                            {"panGather/btnHelp", {this, help}},
                            {"panRoom/panScene/panMoney", {this, describeGold}},
                            {"panGather/btnGain", {this, [chest] { Game->toolCom->openGainWayUI(chest); }}},
                        });
  if (const auto casket = addCasket(get<Widget>(panel, "panRoom/panScene/panChest")))
    casket->changeAnimation("04stand", true);
  // Order 1 puts the layer above siblings added at the default order, so a carried chest is not
  // drawn beneath the slots.
  panel.addChild(drag_, 1);
  for (int slot = 1; slot <= ChestSlots::kSlots; ++slot) {
    constexpr float kBob = 6;
    constexpr double kTime = 1.2;
    Widget& cell = slotPanel(slot);
    // Slots count from 1 but the system table from 0: slot 1 reads entry 0.
    write(cell,
          {{"panClose/txtCondition", Game->gameSystemCom->getSystemOpenConditionStr(
                                         SYS_TO_SLG_AWARD_BOX[static_cast<std::size_t>(slot) - 1], true)}});
    bindWidgetList(cell, {{"panOpen/panGold/imgGold", {this, describeGold}}});
    // May be null when the effect is missing; it is stored all the same, and showChest tests it
    // before playing.
    caskets_[slot] = addCasket(get<Widget>(cell, "panOpen/panSpine"));
    Widget& arrow = get<Widget>(cell, "panOpen/imgArrow");
    const Vec2 place = arrow.getPosition();
    // The resting place is read once, before the loop starts, and both moves aim at fixed points.
    // The arrow therefore cannot drift: 6 up in 1.2 seconds, back in 1.2, then again.
    arrow.runAction(action::repeatForever(
        action::sequence({action::moveTo(kTime, place + Vec2{0, kBob}), action::moveTo(kTime, place)})));
    // The chest is looked up at the touch, not at binding, because the slot's content changes over
    // time; an empty slot starts no gesture. The slot number is copied, since the callback
    // outlives this turn of the loop, while the reference leads to the widget itself.
    const auto pick = [this, slot, &cell] {
      if (!Game->taskDB->getSlgAwardBox(slot)) return;
      drag_->pick(cell, {.copy = {this, [this, slot] { return copyChest(slot); }},
                         .drop = {this, [this, slot](Vec2 at) { drop(slot, at); }},
                         .tap = {this, [this, slot] { tap(slot); }}});
    };
    bindClickFunc(get<Widget>(cell, "panOpen"), {this, [this, slot] { tap(slot); }},
                  {.touchBegan = {this, pick}});
  }
  // Countdown and gold price change with time alone, without news from the server, hence the
  // regular redraw.
  panel.schedule({this, [this](double) { showSlots(); }}, 1);
}

void CCSlgAwardBox::init() { showSlots(); }

Widget& CCSlgAwardBox::slotPanel(int slot) const {
  return get<Widget>(panel_, engine::formatText("panSlots/slot%d", slot));
}

// Redraws the locked slots as well, because the number of unlocked ones may grow while the page
// stands.
void CCSlgAwardBox::showSlots() {
  Game->componentRender->renderLoadingBar(get<Widget>(panel_, "panGather/bar"),
                                          {.nCurNum = Game->taskDB->getSlgAwardBoxValue(),
                                           .nMaxNum = DhConfig.need_culti(Game->playerDB->getCurDHId())});
  write(panel_, {{"panRoom/panScene/panMoney/txt",
                  common_util::checkMillion(Game->currencyDB->getGoldAndDiamond())}});
  for (int slot = 1; slot <= ChestSlots::kSlots; ++slot) showSlot(slot);
}

// With 3 slots unlocked, slot 4 shows its closed face; slot 3 shows the open face, with either the
// empty text or its chest.
void CCSlgAwardBox::showSlot(int slot) {
  Widget& cell = slotPanel(slot);
  const bool isOpen = slot <= Game->taskDB->getSlgAwardBoxMaxCnt();
  const ChestSlot* chest = Game->taskDB->getSlgAwardBox(slot);
  get<Widget>(cell, "panOpen").setVisible(isOpen);
  get<Widget>(cell, "panClose").setVisible(!isOpen);
  get<Widget>(cell, "panOpen/txtEmpty").setVisible(!chest);
  // Hiding these parts first clears what an earlier chest left behind; showChest then turns on
  // those that the present one needs.
  for (const char* part :
       {"panSpine", "imgArrow", "panOpening", "panDone", "panGold", "txtName", "txtState"}) {
    get<Widget>(get<Widget>(cell, "panOpen"), part).setVisible(false);
  }
  if (isOpen && chest) showChest(slot, *chest);
}

void CCSlgAwardBox::showChest(int slot, const ChestSlot& chest) {
  Widget& face = get<Widget>(slotPanel(slot), "panOpen");
  const TaskDB& store = *Game->taskDB;
  const bool isReady = chest.isComplete();
  const bool isOpening = chest.isOpening();
  get<Widget>(face, "panSpine").setVisible(true);
  if (const auto& casket = caskets_[slot]) casket->keepPlaying(chestAnimation(chest.tid, "stand"));
  // Points at a chest ready to be claimed, or at whatever chest lies here as long as none has been
  // started.
  get<Widget>(face, "imgArrow").setVisible(isReady || !store.hasStartedSlgAwardBox());
  showEffect(get<Widget>(face, "panOpening"), "slg_award_opening", chest.isStarted());
  showEffect(get<Widget>(face, "panDone"), "slg_award_done", isReady);

  get<Widget>(face, "txtState").setVisible(true);
  // Price and name take turns: the price shows while this chest is opening, the name otherwise.
  get<Widget>(face, "panGold").setVisible(isOpening);
  get<Widget>(face, "txtName").setVisible(!isOpening);
  writeChestName(get<engine::Text>(face, "txtName"), chest.tid);
  const double needed = static_cast<double>(CultivatedChestConfig.need_time(chest.tid));
  // Readiness is tested first. A finished chest reads as ready, an opening one shows its time
  // left, and a waiting one shows the full time its kind needs.
  const std::string state = isReady ? stringCfgCom.content("slg_award_box_open")
                            : isOpening
                                ? TimeEx::Get24FormatStr(chest.getLeftTime())
                                : stringCfgCom.contentfmt("slg_award_box_tips1", TimeEx::getDescTime(needed));
  write(face, {{"txtState", state}, {"panGold/txt", std::to_string(chest.getCostGold())}});
}

// A finished chest is claimed at once, without a window. Otherwise the window opens and receives
// the world x of the slot's middle, so that its pointer can aim at the slot.
void CCSlgAwardBox::tap(int slot) {
  const ChestSlot* chest = Game->taskDB->getSlgAwardBox(slot);
  if (!chest) return;
  if (chest->isComplete()) return Game->taskCom->reqOPSlgAwardBox(chest->id, chest->tid, ChestAction::claim);
  Game->taskCom->openSlgBoxopen(slot, common_util::worldMiddleOf(slotPanel(slot)).x);
}

// --- the player brings them into another order ---

std::shared_ptr<engine::Node> CCSlgAwardBox::copyChest(int slot) const {
  // Looked up again, as the chest may have gone since the touch; null then means there is nothing
  // to carry.
  const ChestSlot* chest = Game->taskDB->getSlgAwardBox(slot);
  return chest ? Spine::create("slg_award_box", {.ani = chestAnimation(chest->tid, "stand")}) : nullptr;
}

// The place is in world coordinates and is converted into each unlocked slot in turn. Left and
// lower edges count as inside, right and upper ones do not: a slot 100 wide takes x from 0 to just
// under 100. A release over the chest's own slot, a locked slot or no slot changes nothing.
void CCSlgAwardBox::drop(int slot, Vec2 place) {
  for (int other = 1; other <= Game->taskDB->getSlgAwardBoxMaxCnt(); ++other) {
    const Widget& cell = slotPanel(other);
    const Vec2 inside = cell.convertToNode(place);
    const bool isThere = inside.x >= 0 && inside.y >= 0 && inside.x < cell.getContentWidth() &&
                         inside.y < cell.getContentHeight();
    if (!isThere || other == slot) continue;
    // Swapping locally first lets the redraw below show the new order without waiting for the
    // server's answer.
    Game->taskDB->swapSlgAwardBox(slot, other);
    Game->taskCom->reqChangeSlgAwardIdx(slot, other);
    return showSlots();
  }
}
