/*
 * Runs a board of rank slots with a pearl for the next award, the experience bar, the conditions
 * for rising and buttons to other big levels. shown_ is the rank being looked at: showCurrent and
 * turnTo set it, select moves it within its big level, and the player's own rank is read from
 * PlayerDB each time. isTurning_ keeps a second turn and a full redraw out while the slots are
 * swapped. isFrozen_ holds the rank part back until showGain. After playBigLevel the slots stay in
 * the middle until returnSlots brings them home.
 */
#include "ui/role/DhBoard.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/core/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Nodes.h"

namespace action = engine::action;
using common_util::worldMiddleOf;
using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Vec2;
using engine::Widget;

namespace {

// Big level 3 and slot 2 give 3200. A higher rank is thus a higher number, which the comparisons
// with currentRank() rely on.
int rankOf(int bigLevel, int slot) { return bigLevel * 1000 + slot * 100; }
int bigLevelOf(int rank) { return DhRank::splitCurDhId(rank).bigLevel; }
int currentRank() { return Game->playerDB->getCurDHId(); }
// Gives 0 both for an unknown rank and for a row that names no next one.
int nextOf(int rank) {
  const auto* row = DhConfig.find(rank);
  return row ? static_cast<int>(row->next_id) : 0;
}

std::string barText(std::int64_t exp, std::int64_t threshold) {
  const std::string days = DhRank::getDHYearAndDay(exp);
  return threshold > 0 ? days + "/" + DhRank::getDHYearAndDay(threshold) : days;
}

}  // namespace

DhBoard::DhBoard(Widget& panel, engine::Node& pearlLayer)
    : panel_(panel),
      layer_(pearlLayer),
      gains_(pearlLayer, get<engine::LoadingBar>(panel, "panProgressGrp/progressCurDh"),
             get<Widget>(panel, "panProgressGrp/progressCurDh/pbEffect"), "dh_task") {
  // The handlers read shown_ at the click, so the award opened belongs to the rank after the one
  // on show, whatever page that is.
  bindWidgetList(panel, {
                            {"btnLeft", {this, [this] { page(-1); }}},
                            {"btnRight", {this, [this] { page(1); }}},
                            {"panSlot/panAward", {this, [this] { openAward(nextOf(shown_)); }}},
                        });
  for (int slot = 1; slot <= kSlots; ++slot) {
    bindClickFunc(get<Widget>(slotPanel(slot), "btnSlot"), {this, [this, slot] { select(slot); }});
  }
  play("panSlot/panbgSpine", "dh_slot_bg", "daohang");
  play("panSlot/panBook", "dh_book");
  play("panSlot/panStone", "dh_stones");
  play("panSlot/panSpineRoleCircle", "dh_role");
}

Widget& DhBoard::slotPanel(int slot) const {
  return get<Widget>(panel_, "panSlot/panSlot" + std::to_string(slot));
}

// Keeps the position found at the first call for a slot. That call has to come while the slot is
// at rest, so turnTo and playBigLevel make it before they start any action.
Vec2 DhBoard::homeOf(int slot) {
  return homes_.try_emplace(slot, slotPanel(slot).getPosition()).first->second;
}

// Each place gets one spine, made when it is first played. The effect counts only then; later
// calls change just the animation. A spine that could not be made stays null and is tried again
// next time.
void DhBoard::play(const std::string& place, const char* effect, const char* animation, bool loop) {
  std::shared_ptr<Spine>& spine = effects_[place];
  if (!spine) {
    spine = Spine::create(effect, {.ani = ""});
    if (!spine) return;
    get<Widget>(panel_, place).addChild(spine);
    spine->fixParentCenterPos();
  }
  spine->setVisible(true);
  spine->changeAnimation(animation, loop);
}

void DhBoard::hide(const std::string& place) {
  const auto found = effects_.find(place);
  if (found != effects_.end() && found->second) found->second->setVisible(false);
}

// --- slots ---

/// A board that turns draws its slots one by one, and each as it is then.
void DhBoard::showCurrent() {
  // shown_ is left alone here, as it already holds the rank that the turn leads to.
  if (isTurning_) return showRank();
  shown_ = currentRank();
  showSlots();
}

void DhBoard::showSlots() {
  const auto [bigLevel, selected] = DhRank::splitCurDhId(shown_);
  for (int slot = 1; slot <= kSlots; ++slot) showSlot(slot, rankOf(bigLevel, slot));
  // Comes last, as it sets shown_ again and draws the pearl and the rank part for the chosen slot.
  select(selected);
}

void DhBoard::showSlot(int slot, int rank) {
  // For a player at 3200 the slots 3100 and 3200 are lit and can be clicked; 3300 is grey, marked
  // and takes no touch.
  const bool isReached = rank <= currentRank();
  const std::string place = "panSlot/panSlot" + std::to_string(slot) + "/panSpine";
  Widget& panel = slotPanel(slot);
  const auto* row = DhConfig.find(rank);
  if (row) get<ImageView>(panel, "ImgSlot").loadTexture(row->level_icon);
  get<Widget>(panel, "ImgSlot").setGray(!isReached);
  get<Widget>(panel, "btnSlot").setTouchEnabled(isReached);
  get<Widget>(panel, "imgMark").setVisible(!isReached);
  setGray(get<Text>(panel, "txt"), !isReached);
  if (isReached) {
    // The animation is named by the quality in two digits: 3 plays "03", and a rank without a row
    // plays "01".
    play(place, "dh_slot_idle", engine::formatText("%02d", row ? row->quality : 1).c_str());
  } else {
    hide(place);
  }
}

void DhBoard::select(int slot) {
  const auto markOf = [](int at) { return "panSlot/panSlot" + std::to_string(at) + "/panSpineSelect"; };
  // Hidden before the new mark plays, or choosing the same slot again would hide the mark just
  // shown. 0 means that none has been chosen yet.
  if (selected_ != 0) hide(markOf(selected_));
  play(markOf(slot), "dh_slot_select", "animation", false);
  selected_ = slot;
  // At 3200, slot 5 leads to 3500. This has to come before the two calls below, which read shown_.
  shown_ = rankOf(bigLevelOf(shown_), slot);
  showPearl();
  showRank();
}

// --- the pearl with what the next rank brings ---

void DhBoard::showPearl() {
  constexpr double kBob = 0.7;
  const int rank = nextOf(shown_);
  const auto* row = DhConfig.find(rank);
  Widget& pearl = get<Widget>(panel_, "panSlot/panAward");
  pearl.setVisible(row != nullptr);
  if (!row) return;

  const auto systems = DhRank::getDHOpenSystemList(rank);
  // An award to show goes before a newly opened system. The system's icon is used only when there
  // is no such award; with neither, award_icon is taken, and an empty name leaves the picture as
  // it was.
  const bool isAward = row->show_award > 0 && !row->up_award.empty();
  const std::string icon = isAward || systems.empty()
                               ? row->award_icon
                               : Game->gameSystemCom->getGameSystemData(systems.front().id).icon;
  auto& image = get<ImageView>(pearl, "ImgDhAward");
  if (!icon.empty()) image.loadTexture(icon);
  get<Widget>(pearl, "ImgTxtAward").setVisible(isAward);

  const Vec2 middle{pearl.getContentWidth() / 2, pearl.getContentHeight() / 2};
  // The bobbing below has no end. Without the stop each selection would add another one, and
  // without the new position the picture would stay where it was halted.
  image.stopAllActions();
  image.setPosition(middle);
  // An award still ahead bobs inside its box effects; one already reached lies still without them.
  if (rank > currentRank()) {
    play("panSlot/panAward/panAnim1", "dh_box_xia");
    play("panSlot/panAward/panAnim2", "dh_box_shang");
    image.runAction(action::repeatForever(action::sequence(
        {action::moveTo(kBob, middle - Vec2{0, 5}), action::moveTo(kBob, middle + Vec2{0, 5})})));
  } else {
    hide("panSlot/panAward/panAnim1");
    hide("panSlot/panAward/panAnim2");
  }
}

void DhBoard::openAward(int rank) const {
  const auto* row = DhConfig.find(rank);
  if (!row) return;
  const auto systems = DhRank::getDHOpenSystemList(rank);
  // The box only shows the award and has no button. Its text depends on whether the player has
  // reached the rank.
  if (!row->up_award.empty()) {
    Game->tinyCom->openBoxView({.lst = row->up_award,
                                .bBtnVisible = false,
                                .txtTips = rank <= currentRank()
                                               ? stringCfgCom.content("dh_tips17")
                                               : stringCfgCom.contentfmt("dh_tips16", row->name)});
  } else if (rank >= currentRank() && !systems.empty()) {
    // Without an award, a rank not yet passed names the first system it opens. Passed ranks stay
    // silent.
    Game->tipMsg(stringCfgCom.contentfmt("dh_tips8", row->name,
                                         Game->gameSystemCom->getGameSystemData(systems.front().id).name));
  }
}

// --- the player's rank and the way to the next ---

void DhBoard::showRank() {
  const auto* shownRow = DhConfig.find(shown_);
  // While frozen, nothing here is drawn, so the bar does not jump ahead of the pearls that
  // showGain sends.
  if (isFrozen_ || !shownRow) return;
  const int rank = currentRank();
  // shown_ decides the name picture and the turn buttons. Progress, conditions and the upgrade
  // button belong to the player's own rank, even when another page is open.
  const int next = nextOf(rank);
  const auto [done, span] = Game->playerDB->getCurDhExpProgress();
  // Full also when there is no next rank or the span is 0, which keeps the division below from a
  // zero. With 150 of 120 done the bar stays at 100.
  const bool isFull = next == 0 || done >= span;

  get<ImageView>(panel_, "labDHName").loadTexture("gameres/fonts/word/" + shownRow->name_res2 + ".png");
  get<engine::LoadingBar>(panel_, "panProgressGrp/progressCurDh")
      .setPercent(isFull ? 100 : 100 * static_cast<float>(done) / static_cast<float>(span));
  write(panel_,
        {{"panProgressGrp/txtCurDh", barText(Game->playerDB->getDHExp(), DhRank::getDHExpLimit(rank))},
         {"panInterior/txtDHName", Game->playerDB->getDHName()},
         {"panInterior/textDhTime", DhConfig.des_content(rank)}});
  if (isFull) {
    play("panProgressGrp/pbFullEffect", "dh_exp_full2");
  } else {
    hide("panProgressGrp/pbFullEffect");
  }
  get<Widget>(panel_, "btnUpgrade").setVisible(next != 0);
  setTitleString(get<Widget>(panel_, "btnUpgrade"), stringCfgCom.content(isFull ? "dh_tips24" : "dh_tips23"));
  showConditions(next);
  showTurnButtons();
}

void DhBoard::showConditions(int next) {
  const auto show = [](Widget& group, const auto& condition) {
    const auto& [text, current, required] = condition;
    write(group, {{"txtCdn", text}, {"txtValue", stringCfgCom.contentfmt("dh_tips25", current, required)}});
    // Meeting the number exactly is enough: 5 of 5 counts as fulfilled.
    changeColor(get<Text>(group, "txtValue"), colorOfEnough(current >= required));
  };
  fillPlaces(panel_, "panExCdn/grpCdn", DhRank::getDHExtCondition(next), show);
}

// --- other big levels ---

void DhBoard::showTurnButtons() {
  const auto [bigLevel, slot] = DhRank::splitCurDhId(shown_);
  const auto show = [this](const char* button, const DhConfigRow* row) {
    Widget& widget = get<Widget>(panel_, button);
    widget.setVisible(row != nullptr);
    // A big level is named by the first two characters of its ranks.
    if (row) setTitleString(widget, engine::utf8sub(row->name, 1, 4));
  };
  // The neighbours are looked up at the same slot: 3200 asks for 2200 and 4200. A missing row
  // hides the button.
  show("btnLeft", bigLevel > 1 ? DhConfig.find(rankOf(bigLevel - 1, slot)) : nullptr);
  show("btnRight", DhConfig.find(rankOf(bigLevel + 1, slot)));
  // The next big level can be named but not yet open. A player at 3200 finds the button enabled on
  // page 2 and disabled on page 3.
  changeEnabled(get<Widget>(panel_, "btnRight"), bigLevel < bigLevelOf(currentRank()));
}

void DhBoard::page(int direction) {
  const int bigLevel = bigLevelOf(shown_) + direction;
  if (bigLevel < 1 || bigLevel > bigLevelOf(currentRank())) return;
  // Lands on the last slot of the big level, but not beyond the player: at rank 3200, turning from
  // page 2 to 3 ends at 3200.
  turnTo(std::min(rankOf(bigLevel, kSlots), currentRank()));
}

bool DhBoard::turnTo(int rank, const engine::Callback& then) {
  constexpr double kTurn = 0.5;
  constexpr double kStagger = 0.04;
  // A refused turn returns false and its callback is not called.
  if (isTurning_ || isLocked_) return false;
  isTurning_ = true;
  // Set at once although the slots change later, so showRank() below already names the new page.
  shown_ = rank;
  const auto [bigLevel, selected] = DhRank::splitCurDhId(rank);
  for (int slot = 1; slot <= kSlots; ++slot) {
    // The rank is bound now, since a selection may change shown_ before the slot's turn comes. The
    // redraw happens at scale 0, where the swap is not seen: slot 3 waits 0.08 seconds, shrinks
    // for 0.12 and is redrawn at 0.2.
    const auto redraw = [this, slot, at = rankOf(bigLevel, slot)] { showSlot(slot, at); };
    homeOf(slot);
    slotPanel(slot).stopAllActions();
    slotPanel(slot).runSeq({action::delay((slot - 1) * kStagger), action::scaleTo(0.12, 0.0F),
                            action::call({this, redraw}), action::scaleTo(0.15, 1.0F)});
  }
  Widget& pearl = get<Widget>(panel_, "panSlot/panAward");
  pearl.stopAllActions();
  // The pearl changes while it is smallest, through select(), which also moves the mark to the
  // slot of the new rank.
  pearl.runSeq({action::scaleTo(0.2, 0.8F), action::call({this, [this, slot = selected] { select(slot); }}),
                action::scaleTo(0.08, 1.0F)});
  showRank();
  const auto finish = [this, then] {
    // Cleared before the callback, so that it can start the next turn itself.
    isTurning_ = false;
    then();
  };
  layer_.doSthDelay({this, finish}, kTurn);
  return true;
}

// --- gains ---

void DhBoard::onRoleAttrAdd(const engine::Value& change) {
  if (change["sub_type"].toInt() != E_BASE_ATTR::DH_EXP) return;
  // A gain from PRAY waits for showGain. Until then gains from other sources are not drawn either,
  // as showRank() returns early.
  if (change["source"].toInt() == E_SOURCE::PRAY) {
    isFrozen_ = true;
  } else {
    showRank();
  }
}

void DhBoard::showGain() {
  // Lifted first, or the showRank() at the end of the fill would draw nothing.
  isFrozen_ = false;
  const auto tell = [this](const DhAddExpEffectCtrl::Progress& progress) {
    write(panel_, {{"panProgressGrp/txtCurDh", barText(progress.exp, progress.threshold)}});
    // The fill moves just the bar and its number; the full effect, the conditions and the upgrade
    // button need this last redraw.
    if (progress.done) showRank();
  };
  gains_.showGetDhExpAnim({.beWorldPos = worldMiddleOf(get<Widget>(panel_, "panSlot/panAward")),
                           .count = 8,
                           .fFlyTime = 0.4,
                           .fProgress = 0.8,
                           .fProCallBack = {this, tell}});
}

// --- the show of a new rank ---

void DhBoard::playRise(int slot) {
  constexpr double kUntilFlash = 0.3;
  // The pearls fly from the upgrade button to the slot instead of the bar. No experience need have
  // been gained, hence bNotCheckLastDh, and without fProgress the bar does not fill.
  gains_.showGetDhExpAnim({.beWorldPos = worldMiddleOf(get<Widget>(panel_, "btnUpgrade")),
                           .endPos = layer_.convertToNode(worldMiddleOf(slotPanel(slot))),
                           .count = 4,
                           .fFlyTime = 0.2,
                           .firstShowTime = 0.01,
                           .fRandPosX = 5,
                           .bNotCheckLastDh = true});
  const auto flash = [this, slot] { playEffect(get<Widget>(slotPanel(slot), "panRise"), "dh_xiao_lvup"); };
  layer_.doSthDelay({this, flash}, kUntilFlash);
}

void DhBoard::playBigLevel() {
  const Vec2 middle = get<Widget>(panel_, "panSlot/panAward").getPosition();
  for (int slot = 1; slot <= kSlots; ++slot) {
    const auto darken = [this, slot] { hide("panSlot/panSlot" + std::to_string(slot) + "/panSpine"); };
    // Asked before the move, or returnSlots would take the middle for the slot's home.
    homeOf(slot);
    slotPanel(slot).stopAllActions();
    // The slot keeps still for half a second, loses its idle effect and then moves to the pearl's
    // place.
    slotPanel(slot).runSeq({action::delay(0.5), action::call({this, darken}), action::moveTo(0.3, middle)});
  }
  playEffect(get<Widget>(panel_, "panSlot/panBigLevel"), "dh_nine_man");
}

void DhBoard::returnSlots() {
  for (int slot = 1; slot <= kSlots; ++slot) {
    // A running move or shrink would otherwise go on after the reset. The scale is restored as
    // well, since a halted turn can leave a slot small. Idle effects hidden by playBigLevel come
    // back only when showSlot draws the slots again.
    slotPanel(slot).stopAllActions();
    slotPanel(slot).setPosition(homeOf(slot));
    slotPanel(slot).setScale(1);
  }
}
