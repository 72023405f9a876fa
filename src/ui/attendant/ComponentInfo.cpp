/*
 * Shows a companion's level, attributes and essence price, and sends the request for the next
 * level. The button changes no display by itself: upgrade sends, and the page follows when a new
 * record triggers the redraws. onRecord compares that record with seen_ and either lets the bar
 * rise or draws it outright. Since seen_ is also read when a rise ends, it has to be current
 * before the rise begins and forgotten when the page turns to another companion.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/LoadingBar.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/attendant/AttrPanel.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

namespace {

constexpr double kRise = 0.5;  // how long the bar takes to a new level or to new experience

/// What the next level adds to each attribute.
FightAttrs getGains(const AttendantData& companion) {
  // Works on a copy, so the record keeps its level. A gain is the difference of two computed
  // values: 120 now and 132 a level higher give 12. The caller has to make sure that there is a
  // next level.
  AttendantData after = companion;
  ++after.level;
  FightAttrs gains;
  for (const auto& [attribute, amount] : companion.base_attr) {
    gains[attribute] = getCulBaseAttrValue(after, attribute) - getCulBaseAttrValue(companion, attribute);
  }
  return gains;
}

/// A companion's level, which essence raises, and its attributes.
class ComponentInfo : public CompanionPage {
 public:
  explicit ComponentInfo(Shown shown);
  void setAttendantId(int tid) override;

 private:
  engine::LoadingBar& getBar() const;
  void onRecord();
  void rise(const AttendantData& from, const AttendantData& to);
  void showProgress(const AttendantData& companion, std::int64_t exp);
  void showAttributes();
  void showEssence();
  void upgrade();

  AttendantPtr seen_;  // as the bar shows it, or is about to
  std::shared_ptr<Widget> panLevel_;
  std::shared_ptr<Widget> panAttrs_;
  std::shared_ptr<Widget> panEssence_;
  std::shared_ptr<Widget> btnUpgrade_;
};

ComponentInfo::ComponentInfo(Shown shown)
    : CompanionPage("ComponentInfo", "ui/attendant/componentInfo.csb", std::move(shown)) {
  const auto showTalents = [this] { Game->attendantCom->openTalentUI(getAttendantId(), getData()); };
  bindWidgetList(*root_,
                 {
                     {"panLevel", panLevel_},
                     {"panAttrs", panAttrs_},
                     {"panFoot/panEssence", panEssence_},
                     {"panFoot/btnUpgrade", btnUpgrade_, {this, [this] { upgrade(); }}, {.longPress = true}},
                     {"panFoot/btnHelp", {this, showTalents}},
                 });
  // Set once is enough, because turning to another companion changes the tid but not whose
  // companions are shown.
  btnUpgrade_->setVisible(!isOther());
  panEssence_->setVisible(!isOther());
  // News of experience alone redraws the bar and the price but not the attributes.
  redrawOn({
      {{Cmd::companion_list, Cmd::companion_exp}, [this] { onRecord(); }},
      {{Cmd::companion_list}, [this] { showAttributes(); }},
      {{Cmd::companion_list, Cmd::companion_exp, Cmd::update_player_attr}, [this] { showEssence(); }},
  });
}

void ComponentInfo::setAttendantId(int tid) {
  // Without this, turning from a companion of level 10 to one of level 30 would look like a rise,
  // with its animation and sound. The running action has to go too, as it would keep writing the
  // old companion's level.
  seen_ = nullptr;
  getBar().stopAllActions();
  CompanionPage::setAttendantId(tid);
}

// --- the level ---

/// While it rises to a new level, the rise is an action of the bar. `setAttendantId` stops it.
engine::LoadingBar& ComponentInfo::getBar() const {
  return get<engine::LoadingBar>(*panLevel_, "panExp/pan/loadingBar");
}

/// Whatever has raised the companion, the bar follows.
void ComponentInfo::onRecord() {
  const AttendantPtr before = seen_;
  // Replaced before the rise starts, because the end of the rise reads seen_. If yet another
  // record arrives meanwhile, the bar still ends at the newest.
  seen_ = getData();
  // The level is compared first: from level 5 with 80 experience to level 6 with 10 is a rise
  // although the second number fell.
  const bool hasRisen =
      before && (seen_->level > before->level || (seen_->level == before->level && seen_->exp > before->exp));
  if (hasRisen) return rise(*before, *seen_);
  // What is neither a rise nor the same is a first showing or a fall, and it is drawn without
  // animation.
  const bool isSame = before && before->level == seen_->level && before->exp == seen_->exp;
  if (!isSame) showProgress(*seen_, seen_->exp);  // else it may be on its way there
}

void ComponentInfo::rise(const AttendantData& from, const AttendantData& to) {
  // The bar runs through the level that is being left, so the old level's need is the measure for
  // both ends.
  const std::int64_t whole = getAttendantLevelExp(from.level);
  const bool isLevelUp = to.level > from.level;
  const auto percentOf = [whole](std::int64_t exp) {
    // 50 of 200 gives 25. Experience beyond the need is cut to 100, and a level without a need
    // gives 0 instead of a division by zero.
    return whole > 0 ? std::min(100 * static_cast<double>(exp) / static_cast<double>(whole), 100.0) : 0;
  };
  // Turns the percentage back into experience, so the number counts up with the bar: 25 percent of
  // 200 is 50. The old record is copied, since the animation outlasts this call.
  const auto show = [this, from, whole](double percent) {
    showProgress(from, static_cast<std::int64_t>(static_cast<double>(whole) * percent / 100));
  };
  // A jump over several levels, say from 5 to 8, fills the bar just once; the end function then
  // shows the new level with its own experience.
  ActionEx::runLoadingBar(getBar(), {.ori_precent = percentOf(from.exp),
                                     .target_percent = isLevelUp ? 100 : percentOf(to.exp),
                                     .action_time = kRise,
                                     .delay_reset_time = 0.05,
                                     .callBack = {this, show},
                                     .endFunc = {this, [this] { showProgress(*seen_, seen_->exp); }}});
  if (!isLevelUp) return;
  common_util::playSoundByConfig("all_att_levelup");
  // The player may have turned to another companion during the delay; then nothing is announced.
  const auto tell = [this, tid = to.tid] {
    if (tid == getAttendantId()) Game->notify("on_attendant_upgrade");
  };
  doSthDelay({this, tell}, kRise);
}

// The experience comes separately from the companion, so that a rise can pass values in between.
// At the top level the bar is full with fixed words; the player's own companion at the current cap
// keeps its numbers but gets a hint as text.
void ComponentInfo::showProgress(const AttendantData& companion, std::int64_t exp) {
  const LevelCap cap = getCurMaxLevelLimit();
  const std::int64_t whole = getAttendantLevelExp(companion.level);
  Progress progress{.nCurNum = exp, .nMaxNum = whole};
  if (companion.level >= getAttendantMaxLevel()) {
    progress = {.nCurNum = 1, .nMaxNum = 1, .sDes = stringCfgCom.content("rcg_lv_full")};
  } else if (!isOther() && companion.level >= cap.level) {
    // The hint names the building level one above that of the cap: for 7 it says 8.
    progress.sDes = stringCfgCom.contentfmt("att_level_tips", cap.building + 1);
  }
  Game->componentRender->renderLoadingBar(get<Widget>(*panLevel_, "panExp"), progress);
  write(*panLevel_,
        {{"labLevel", getLevelStr(companion)},
         {"labCap",
          isOther() ? "" : stringCfgCom.contentfmt("common_lv4", getLevelCap(companion, cap.level))}});
}

void ComponentInfo::upgrade() {
  const AttendantPtr companion = getData();
  const Triple essence{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN};
  // Experience that already covers the level needs no more essence, so an empty purse doesn't stop
  // this upgrade.
  const bool isPaid = getAttendantLevelExp(companion->level) <= companion->exp;
  const bool isPoor = !isPaid && !Game->checkEnough(essence);
  const bool isFull = companion->level >= getAttendantMaxLevel();
  if (!isPoor && !isFull && !isLevelLimit(companion->level)) {
    const auto onReply = [this](const engine::Value& reply) {
      // An accepted request leaves a long press going; a refusal ends it.
      if (isRefused(reply)) endPress(*btnUpgrade_);
    };
    return Game->attendantCom->attendantReqToUpgrade(getAttendantId(), {this, onReply});
  }
  // The press ends before a window or a tip appears, so that a held button doesn't carry on behind
  // it.
  endPress(*btnUpgrade_);
  if (isPoor) {
    Game->toolCom->openGainWayUI(essence);
  } else {
    Game->tipMsg(isFull ? stringCfgCom.content("rcg_lv_full")
                        : stringCfgCom.contentfmt("att_level_tips", getCurMaxLevelLimit().building + 1));
  }
}

// --- the rest ---

void ComponentInfo::showAttributes() {
  const AttendantPtr companion = getData();
  // Without a next level, or for another player's companion, the panel gets no gains, and getGains
  // is never asked to go beyond the top.
  const bool canRise = !isOther() && companion->level < getAttendantMaxLevel();
  showAttrPanel(*panAttrs_, companion->base_attr, canRise ? getGains(*companion) : FightAttrs());
}

/// The essence that the level still takes. Who waits for a breakthrough may have learnt more already.
void ComponentInfo::showEssence() {
  if (isOther()) return;
  const AttendantPtr companion = getData();
  // A need of 200 with 150 gathered leaves 50; with 260 gathered it stays at 0 rather than turning
  // negative.
  const double missing =
      std::max(static_cast<double>(getAttendantLevelExp(companion->level) - companion->exp), 0.0);
  addToolAttr(*panEssence_, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN, missing}, ItemTap::getWay);
  get<Widget>(*btnUpgrade_, "imgRed").setVisible(checkLevelRed(*companion));
}

}  // namespace

static const ScreenEntry componentInfoEntry("ui.attendant.ComponentInfo", "ComponentInfo", [] {
  Game->attendantCom->openAttendantDetailOnMain(AttendantCom::INFO);
});

void AttendantCom::openComponentInfoUI(const Shown& shown, engine::Node& host) {
  std::make_shared<ComponentInfo>(shown)->addToPage(host);
}
