/*
 * Refreshes the summary part of the lineup screen from what DelegateDeploy reports. show() runs
 * the halo row, the power line, the attribute changes and the soldier counts in turn;
 * lineup_.kind() decides which of them apply. Two things are remembered between refreshes, the
 * power last shown in power_ and the race counts inside halo_, and gains are told by comparing
 * with them. addSoldiers() changes the lineup first and comes back to show() after a delay, so the
 * numbers and the rising labels appear together.
 */
#include "ui/deploy/DeployStatus.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "types/AttrType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/perform/PerformMgr.h"
#include "util/common_util/Nodes.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

constexpr double kBannerFade = 1;

// The middle of the upper edge in world coordinates, which raise() turns into those of the panel.
engine::Vec2 topOf(const Widget& widget) {
  return widget.convertToWorld({widget.getContentWidth() / 2, widget.getContentHeight()});
}

}  // namespace

DeployStatus::DeployStatus(Widget& panel, DelegateDeploy& lineup, const DeployParams& params)
    : panel_(panel),
      lineup_(lineup),
      params_(params),
      positions_(engine::family<Widget>(panel, "panItem_")),
      halo_(get<Widget>(panel, "panHalo")),
      banner_(get<Widget>(panel, "panAnim"), kBannerFade) {
  get<Widget>(panel, "panSoldier").setVisible(lineup.kind().hasSoldiers);
}

void DeployStatus::show() {
  showHalo();
  showPower();
  if (lineup_.kind().showsGains) showChanges();
  showSoldiers();
}

/// The companions of a race that has begun to resonate shine with its icon.
void DeployStatus::showHalo() {
  // The visibility is set first because HaloRow::show asks whether its row shows before it plays
  // its effect. The row is updated even while hidden, so its remembered counts stay current.
  get<Widget>(panel_, "panHalo").setVisible(lineup_.rules().showsHalo());
  const int race = halo_.show(lineup_.getHaloList(), params_);
  if (race < 0 || !lineup_.rules().showsHalo()) return;
  for (std::size_t i = 0; i < positions_.size(); ++i) {
    // The list is read by the index of the place, so it must be at least as long as positions_. A
    // 0 marks an empty place.
    const int companion = lineup_.getDeployAttendantList()[i];
    if (companion != 0 && BaseAttendantConfig.race(companion) == race) {
      playEffect(get<Widget>(*positions_[i], "panHaloSpine"), "race_halo");
    }
  }
}

/// Whoever takes one out to put another one in reads what the exchange has brought, and not what the second
/// one has. The player's own banner tells of a loss, once the server has stored it.
void DeployStatus::showPower() {
  const std::int64_t power = lineup_.getDeployPower();
  write(panel_,
        {{"labPower", std::to_string(power)}, {"labUpperHand", std::to_string(lineup_.getUpperhandValue())}});
  const std::int64_t stored = lineup_.getStoredPower();
  // The power must beat both what was shown last and what is stored. With 1000 stored and 1200
  // shown, a change to 1100 stays quiet, while 1300 plays the banner from 1000 to 1300 and
  // foretells 300. On the first call power_ is 0, so the stored value alone decides.
  if (power > std::max(power_, stored) && lineup_.kind().showsGains) {
    banner_.play(stored, power);
    Game->pfmMgr->foretellPower(power - stored);
  }
  // Kept after a drop as well, so that the next change is measured against what the player sees.
  power_ = power;
}

void DeployStatus::showChanges() {
  constexpr double kPause = 0.2;
  constexpr float kRange = 80;
  for (const auto& [attribute, change] : lineup_.takeAttrChanges()) {
    if (change == 0) continue;
    const std::string name = Game->attrCom->getName({E_ROLE_ATTR_TYPE::FIGHT, attribute});
    // A loss brings its own minus sign from the number, so a sign is added for gains alone.
    const std::string words = engine::formatText("%s%s%.0f", name, change > 0 ? "+" : "", change);
    // The words are captured by value because this runs after the loop has moved on; the place is
    // worked out when the label rises.
    const auto rise = [this, words, isGain = change > 0] {
      raise(words, common_util::worldMiddleOf(get<Widget>(panel_, "panAttrTips")), isGain, kRange);
    };
    // The delay follows the attribute's number and not its turn in the loop: attribute 3 rises
    // after 0.6 seconds, whether or not 1 and 2 have changed.
    panel_.doSthDelay({this, rise}, kPause * attribute);
  }
}

void DeployStatus::raise(const std::string& words, engine::Vec2 place, bool isGain, float range) {
  const auto label =
      engine::copyOf(get<Text>(panel_, isGain ? "panAttrTips/labAddTips" : "panAttrTips/labSubTips"));
  label->setString(words);
  panel_.addChild(label, 1);
  label->setPosition(panel_.convertToNode(place));
  ActionEx::moveUpAndFadeOut(*label, {.range = range, .time = 0.6, .fade_time = 0.8});
}

// --- soldiers ---

void DeployStatus::showSoldiers() {
  const bool hasSoldiers = lineup_.kind().hasSoldiers;
  // Without soldiers the lineup counts as complete, which hides both buttons before the early
  // return below.
  const bool isEnough = !hasSoldiers || lineup_.isSoldierEnough();
  for (const char* button : {"panNormal/btnAddSoldier", "panDaliyDupBtn/btnAddSoldier"}) {
    changeVisible(get<Widget>(panel_, button), !isEnough);
  }
  if (!hasSoldiers) return;
  const std::int64_t taken = lineup_.getSoldierNum();
  // What is left after this lineup has taken its share: 900 owned and 200 taken leave 700.
  const std::string free = common_util::unitConvert(Game->ccBuildingCom->getSoldierNum() - taken);
  const std::string most = common_util::unitConvert(Game->ccBuildingCom->getSoldierMaxNum());
  write(panel_, {{"panSoldier/labValue", free + "/" + most},
                 {"panSoldier/panCurr/labCurr", std::to_string(taken)},
                 {"panSoldier/panCurr/labTotal", engine::formatText("/%d", lineup_.calcSoldierTotalNeed())}});
  setTextColor(get<Text>(panel_, "panSoldier/panCurr/labCurr"), colorOfEnough(isEnough));
}

void DeployStatus::addSoldiers() {
  constexpr double kArrival = 0.8;
  const std::int64_t added = lineup_.addSoldier();
  if (added == 0) return;
  const std::vector<int> own = lineup_.getMyDeployList();
  // The position of the first 0 is the number of companions before it: {12, 7, 0, 0} gives 2, and
  // a list without a 0 gives its full length.
  const auto companions = static_cast<std::size_t>(std::ranges::find(own, 0) - own.begin());
  for (std::size_t i = 1; i <= companions; ++i) {
    playEffect(get<Widget>(panel_, "panSoldier/imgSoldier"), "att_add_soldier",
               {.ani = engine::formatText("0%d", i)});
  }
  panel_.doSthDelay({this, [this, added, companions] { showNewSoldiers(added, companions); }}, kArrival);
}

/// They spread over the player's companions.
void DeployStatus::showNewSoldiers(std::int64_t count, std::size_t companions) {
  auto& current = get<Text>(panel_, "panSoldier/panCurr/labCurr");
  playEffect(current, "att_add_soldier1");
  show();  // they add to the power
  raise(engine::formatText("+%d", count), topOf(current));
  // An empty lineup has nobody to share with, and the division below would be by zero.
  if (companions == 0) return;
  // Whole soldiers each, the remainder untold: 100 over 3 companions shows 33 apiece. If 2 come
  // for 3, the share is 0 and the loop raises nothing.
  const std::int64_t share = count / static_cast<std::int64_t>(companions);
  for (std::size_t i = 0; i < std::min(companions, positions_.size()) && share > 0; ++i) {
    raise(stringCfgCom.contentfmt("slg_team_add_silder", share), topOf(*positions_[i]));
  }
}
