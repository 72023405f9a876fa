/*
 * Fills a panel with a building's level, the needs and the price of the next one, and two buttons
 * whose meaning follows the building's state in the queue. show() has to come first, since it
 * stores the building that the other methods read. After that showTime() redraws just the parts
 * that a running job changes. The buttons act through city(), which also holds the levels and the
 * queue, so nothing about a job is stored here.
 */
#include "ui/mainhall/BuildingDetail.h"

#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ItemCell.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/JobRow.h"
#include "ui/mainhall/UpgradeNeeds.h"
#include "ui/mainhall/UpgradeRules.h"
#include "util/component/RecordList.h"

using E_UPGRADE_KIND::BUILDING;
using engine::get;
using engine::Widget;

// Page and panel are kept as references and must outlive this object. The info button is bound
// once and reads building_ when it is pressed, so it serves whichever building is shown then.
BuildingDetail::BuildingDetail(UIer& page, Widget& panel) : page_(page), panel_(panel) {
  bindWidgetList(panel_, {
                             {"listView", listView_},
                             {"stateItem", stateItem_},
                             {"optPanel/btnLvUpNow", btnLvUpNow_},
                             {"optPanel/btnLvUp", btnLvUp_},
                             {"infoItem/btnInfo", {this, [this] { city().openBuildingTips(building_); }}},
                         });
}

void BuildingDetail::show(int building) {
  building_ = building;
  showInfo();
  showNeeds();
  showButtons();
}

void BuildingDetail::showTime() {
  // Any running job in the building queue redraws the needs, even one of another building. The
  // buttons are redrawn only when this building is the one that rises, for the time of an idle or
  // waiting one doesn't count down.
  if (!city().getQueue(BUILDING).getProcessingList().empty()) showNeeds();
  if (city().getQueue(BUILDING).getState(building_) == E_BUILDING_STATE::PROCESSING) showButtons();
}

void BuildingDetail::showInfo() {
  constexpr double kMinute = 60;
  const BuildingData data = city().getBuildingData(building_);
  const bool isHighest = data.lv >= BuildingMaxLevel;
  // The cast drops the rest of a minute: 330 seconds give 5, and 59 give 0.
  const auto freeMinutes = static_cast<std::int64_t>(city().getQueue(BUILDING).getFreeTime() / kMinute);
  const std::string prefix = stringCfgCom.content("common_lv_2");
  write(panel_, {{"infoItem/txtName", SlgBuildLvConfig.name(data.getLvid())},
                 {"infoItem/txtLv", engine::formatText("%s:%d", prefix, data.lv)},
                 {"infoItem/txtNextLv", engine::formatText("%s:%d", prefix, data.lv + 1)},
                 {"txtTips", stringCfgCom.contentfmt("slg_building_free_tips", freeMinutes)}});
  // The next level has been written above even at the top, where there is none, so its text and
  // the arrow must be hidden there.
  get<Widget>(panel_, "infoItem/txtNextLv").setVisible(!isHighest);
  get<Widget>(panel_, "infoItem/imgArrow").setVisible(!isHighest);
  changeString(get<engine::Text>(panel_, "infoItem/txtDesc"), SlgBuildLvConfig.desc(data.getLvid()));
}

void BuildingDetail::showNeeds() {
  const int level = city().getBuildingData(building_).lv;
  const engine::Callback leave{&page_, [this] { page_.destroy(); }};
  // The callback is captured by value, so the lambda doesn't depend on a local variable of this
  // method after it has returned.
  const auto showNeed = [leave](Widget& cell, const UpgradeNeed& need) {
    showUpgradeNeed(cell, BUILDING, need, leave);
  };
  const bool isHighest = level >= BuildingMaxLevel;
  // At the highest level the list gets no rows, and getUpgradeNeeds() isn't asked about a step
  // that doesn't exist.
  showList(*listView_, *stateItem_,
           isHighest ? std::vector<UpgradeNeed>() : getUpgradeNeeds(BUILDING, building_, level),
           {this, showNeed}, {.hint = &get<Widget>(panel_, "txtHighest")});
}

// The two buttons change roles with the state. Idle: btnLvUpNow_ finishes at once and btnLvUp_
// starts the job. Waiting: the first is disabled and the second cancels. Running: the first
// cancels and the second hurries the job. Titles, enabling and click functions have to be set
// together, or a button would do something other than it says.
void BuildingDetail::showButtons() {
  const UpgradeQueue& queue = city().getQueue(BUILDING);
  const int state = queue.getState(building_);
  const BuildingData data = city().getBuildingData(building_);
  const std::int64_t price = getBuildingUpgradeRightNowCost(building_);
  const bool isIdle = state == E_BUILDING_STATE::IDLE;
  const bool isRunning = state == E_BUILDING_STATE::PROCESSING;
  // No guide points at the button while it takes the building out of the queue.
  btnLvUp_->setExData(guideKey, isIdle || isRunning ? engine::Value(building_) : engine::Value());

  // This is the full time of the step, which stands only for an idle building. A running job puts
  // its own time in its place, and a waiting one its position in the queue.
  std::string time = TimeEx::Get24FormatStr(getBuildingUpgradeNeedTimeByLvid(data.getLvid()));
  if (isRunning) time = getTimeOfJob(BUILDING, building_);
  if (state == E_BUILDING_STATE::WAITING) {
    time = stringCfgCom.contentfmt("slg_building_upgrade7", queue.getWaitingIndex(building_));
  }
  // A price of 0 or less is shown as the word for free, not as a number.
  write(panel_, {{"optPanel/panTime/txt", time},
                 {"optPanel/panPrice/txt",
                  price > 0 ? engine::Value(price).print() : stringCfgCom.content("common_free")}});
  initTinyIconAndTips(get<engine::ImageView>(panel_, "optPanel/panPrice/imgIcon"),
                      {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND});
  // The price belongs to finishing at once, which only an idle building can do, while the time is
  // of use in each state below the highest level.
  get<Widget>(panel_, "optPanel/panPrice").setVisible(isIdle && data.lv < BuildingMaxLevel);
  get<Widget>(panel_, "optPanel/panTime").setVisible(data.lv < BuildingMaxLevel);

  const engine::Callback cancel{this, [this] { city().cancelUpgrade(BUILDING, building_); }};
  // This branch sets both buttons and has to return, or the lines below would give them the titles
  // and clicks of a building that isn't running.
  if (isRunning) {
    setTitleString(*btnLvUpNow_, stringCfgCom.content("cancel"));
    // Once no time is left there is nothing to cancel, though the building may still count as
    // processing.
    changeEnabled(*btnLvUpNow_, queue.getTime(building_).left > 0);
    bindClickFunc(*btnLvUpNow_, cancel);
    showHurryButton(*btnLvUp_, BUILDING, building_);
    return;
  }
  setTitleString(*btnLvUpNow_, stringCfgCom.content("slg_building_upgrade3"));
  // A waiting building fails the first test, so it can't be finished at once; it has to be
  // cancelled first.
  changeEnabled(*btnLvUpNow_,
                isIdle && data.lv < BuildingMaxLevel && chechBuildingUpgradeCondition(building_));
  bindClickFunc(*btnLvUpNow_, {this, [this] { finishAtOnce(); }});
  setTitleString(*btnLvUp_, stringCfgCom.content(isIdle ? "slg_building_upgrade2" : "slg_building_upgrade4"));
  // A building that isn't idle keeps the button enabled, because here it means cancel, and leaving
  // the queue doesn't depend on the conditions for an upgrade.
  changeEnabled(*btnLvUp_, !isIdle || isBuildingCanUpgrade(building_));
  const engine::Callback start{this, [this] { city().startUpgrade(BUILDING, building_); }};
  bindClickFunc(*btnLvUp_, isIdle ? start : cancel);
}

void BuildingDetail::finishAtOnce() {
  // The lambdas below capture this copy and not the object, so they go on meaning the same
  // building if show() switches to another while the question is open.
  const int building = building_;
  const int level = city().getBuildingLv(building);
  // The price is a function and not a number, so the text and the cost work it out anew whenever
  // they are asked.
  const auto price = [building] { return getBuildingUpgradeRightNowCost(building); };
  const auto text = [=] {
    return stringCfgCom.contentfmt("slg_building_upgrade1", price(),
                                   SlgBuildLvConfig.name(city().getBuildingData(building).getLvid()),
                                   level + 1);
  };
  // The question holds only for the step it was asked about. If it was asked at level 4 and the
  // building has reached 5 or has entered the queue since, this turns false.
  const auto isIdle = [=] {
    return city().getBuildingLv(building) == level &&
           city().getQueue(BUILDING).getState(building) == E_BUILDING_STATE::IDLE;
  };
  Question question{
      .holds = isIdle,
      .cost =
          [price] {
            return std::vector<Triple>{
                {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, static_cast<double>(price())}};
          },
      .send = [building] { city().reqUpgrade(BUILDING, building, E_BUILDING_OPT::UPGRADE_FINISH); },
      .command = city().getQueue(BUILDING).kind().request,
      .silencedAs = "ccbuilding_upgrade"};
  // Only a step that costs something gets a text here; at a price of 0 the question is passed on
  // without one.
  if (price() > 0) question.text = text;
  city().ask(&city(), question);
}
