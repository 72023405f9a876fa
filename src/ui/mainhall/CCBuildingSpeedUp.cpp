/*
 * Shortens a running upgrade, be it in the building or the technology queue, and follows its
 * remaining time. Three buttons lead to the same end: the chosen item with its count, money, or a
 * mix of all items; each asks first and then passes its costs to use(), which sends the request.
 * The price comes from the queue again at each step, because it depends on the job as it stands.
 * An empty price means that nothing is left to pay for, and onSecondEvent() then closes the panel.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/CostText.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/JobRow.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Shortens an upgrade for money, with some of one item, or with as many of all as it takes. It closes once
/// the rest of the time is free.
class CCBuildingSpeedUp : public UIer {
 public:
  CCBuildingSpeedUp(int kind, int id);

 private:
  void onSecondEvent() override;
  void showTools();
  void choose(const Triple& tool);
  void showPicker();
  void setCount(int count);
  void showPrice();
  void pay();
  void useAll();
  void use(const std::vector<Triple>& costs);
  // Looked up at each call by the kind, so that no reference to a queue is kept between events.
  const UpgradeQueue& queue() const { return Game->ccBuildingCom->getQueue(kind_); }

  const int kind_;
  const int id_;
  Triple tool_;  // the chosen one, with its minutes
  int count_ = 0;
  // The upper end last given to the slider. Zero tells showPicker() to begin afresh with the full
  // number.
  int most_ = 0;
  CountPicker* picker_ = nullptr;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<Widget> toolItem_;
  std::shared_ptr<Widget> btnUse_;
};

CCBuildingSpeedUp::CCBuildingSpeedUp(int kind, int id)
    : UIer("CCBuildingSpeedUp", Game->ccBuildingCom), kind_(kind), id_(id) {
  constexpr double kMinute = 60;
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuildingSpeedUp.csb");
  const auto useChosen = [this] {
    // The cost is put together when this runs, not when the question opens, so it takes the item
    // and count that are chosen by then.
    const auto send = [this] { use({{tool_.type, tool_.id, static_cast<double>(count_)}}); };
    Game->ccBuildingCom->ask(this, {.send = send, .command = queue().kind().request});
  };
  bindWidgetList(*root_, {
                             {"panMain/listView", listView_},
                             {"panMain/toolItem", toolItem_},
                             {"panMain/btnUse", btnUse_, {this, useChosen}},
                             {"panMain/btnOnekey", {this, [this] { useAll(); }}},
                             {"panMain/btnSpeedUp", {this, [this] { pay(); }}},
                         });
  picker_ = &Game->componentRender->renderSlider(get<Widget>(*root_, "panMain/slider"), {},
                                                 {this, [this](int count) { setCount(count); }});
  // Part of a minute is dropped: 330 seconds are shown as 5 minutes.
  const auto freeMinutes = static_cast<std::int64_t>(queue().getFreeTime() / kMinute);
  write(*root_, {{"panMain/txtFree", stringCfgCom.contentfmt("slg_building_grade_time_free", freeMinutes)}});
  redrawOn({{{GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_BUILDING_QUEUE_UPDATE,
              GlobalEvent::ON_TECH_QUEUE_UPDATE},
             [this] {
               // The items come first, since the slider and its price depend on which one is
               // chosen.
               showTools();
               onSecondEvent();
             }}});
  scheduleUpdate();
}

void CCBuildingSpeedUp::onSecondEvent() {
  // Must stay ahead of the rest, which would otherwise draw a job that has no price any more.
  if (queue().getSpeedUpPrice(id_).empty()) return destroy();
  showJob(get<Widget>(*root_, "panMain/panJob"), kind_, id_);
  showPrice();
  showPicker();
}

/// Those that the player has, or the first one.
void CCBuildingSpeedUp::showTools() {
  std::vector<Triple> tools = queue().getSpeedUpTools();
  if (tools.empty()) return;
  // Copied before the filter runs, so that a player without any of the items still sees one and
  // learns what would help.
  const Triple first = tools.front();
  std::erase_if(tools, [](const Triple& tool) { return !Game->toolDB->isHaveTool(tool.id); });
  if (tools.empty()) tools.push_back(first);
  // The choice is kept while its item is listed. If the last piece of it is used up, the first
  // remaining item takes its place, and choose() starts the slider again.
  if (std::ranges::count(tools, tool_) == 0) choose(tools.front());

  const auto fill = [this](Widget& cell, const Triple& tool) {
    // The third number of the triple is minutes in the queue's list, but the item cell gets the
    // number held there, hence the new triple.
    const auto held = static_cast<double>(Game->toolDB->getToolNum(tool.id));
    addToolAttr(get<Widget>(cell, "panTool"), {tool.type, tool.id, held}, ItemTap::nothing);
    write(cell,
          {{"txtTime", stringCfgCom.contentfmt("slg_building_grade_time", static_cast<int>(tool.amount))}});
    get<Widget>(cell, "imgSelected").setVisible(tool == tool_);
    // The item is captured by copy, because the list it comes from ends with this method. The list
    // is drawn again after the choice to move the mark.
    const auto onTap = [this, tool] {
      choose(tool);
      showTools();
    };
    bindClickFunc(cell, {this, onTap});
    bindClickFunc(get<Widget>(cell, "panTool/imgIcon"), {this, onTap});
  };
  showList(*listView_, *toolItem_, tools, {this, fill});
}

void CCBuildingSpeedUp::choose(const Triple& tool) {
  // A tap on the item already chosen must not throw away the count that the player has set.
  if (tool == tool_) return;
  tool_ = tool;
  // Forgets the old item's limit, so that the new one begins with as many as it takes, even if
  // both limits are equal.
  most_ = 0;
  showPicker();
}

/// Begins with as many as it takes. Later the player's choice stays as long as there are so many.
void CCBuildingSpeedUp::showPicker() {
  const std::vector<Triple> price = queue().getSpeedUpPrice(id_, tool_);
  const int most = price.empty() ? 0 : engine::Value(price.front().amount).toInt<int>();
  // This is called again and again as time passes; an unchanged limit leaves the slider where the
  // player has put it.
  if (most == most_) return;
  // For a limit of 12 a new item begins at 12. If the player goes down to 5 and the limit falls to
  // 10, 5 stays; once it falls to 3, the count becomes 3.
  const int count = most_ == 0 ? most : std::min(count_, most);
  most_ = most;
  picker_->initWithNum({.nNum = count, .minNum = 0, .maxNum = most});
  setCount(count);
}

void CCBuildingSpeedUp::setCount(int count) {
  count_ = count;
  // Five items of 15 minutes save 75. The amount is cut to a whole number before it is multiplied.
  const std::int64_t minutes = count * static_cast<std::int64_t>(tool_.amount);
  write(*root_, {{"panMain/txtSaved", stringCfgCom.contentfmt("slg_speed_up_saves", minutes)}});
  // With nothing selected the button is off, so that no request for zero items goes out.
  changeEnabled(*btnUse_, count > 0);
}

void CCBuildingSpeedUp::showPrice() {
  const std::vector<Triple> price = queue().getSpeedUpPrice(id_);
  if (price.empty()) return;
  initTinyIconAndTips(get<engine::ImageView>(*root_, "panMain/costPanel/imgIcon"), price.front());
  write(*root_, {{"panMain/costPanel/txt", engine::Value(price.front().amount).print()}});
}

void CCBuildingSpeedUp::pay() {
  const std::vector<Triple> price = queue().getSpeedUpPrice(id_);
  if (price.empty()) return;
  const std::string amount = engine::Value(price.front().amount).print();
  // Asks for the price again after the confirmation, as it may have changed since the text was
  // made. The text keeps the amount from the moment of the tap.
  const auto send = [this] { use(Game->convertGoldAnDiamond2EnougthOne(queue().getSpeedUpPrice(id_))); };
  Game->ccBuildingCom->ask(
      this, {.text = [amount] { return stringCfgCom.contentfmt("slg_speed_up_confirm", amount); },
             .send = send,
             .command = queue().kind().request,
             .silencedAs = "building_speed_up" + engine::Value(kind_).print()});
}

/// The button doesn't tell how many items it takes.
void CCBuildingSpeedUp::useAll() {
  // A function rather than a value: the condition, text, cost and request each get the list as it
  // is at that moment.
  const auto price = [this] { return queue().getSpeedUpPriceInTools(id_); };
  if (!Game->checkEnoughAndTips(price())) return;
  Game->ccBuildingCom->ask(
      this, {.holds = [price] { return !price().empty(); },
             .text = [price] { return stringCfgCom.contentfmt("slg_speed_up_use_all", costText(price())); },
             .cost = price,
             .send = [this, price] { use(price()); },
             .command = queue().kind().request,
             .silencedAs = "building_speed_up_all" + engine::Value(kind_).print()});
}

void CCBuildingSpeedUp::use(const std::vector<Triple>& costs) {
  // The job may have ended while the question was open; then there is nothing to send.
  if (costs.empty()) return;
  // The callback belongs to the building component and holds copies of the kind, id and costs, so
  // it needs nothing of this panel.
  Game->checkEnoughAndTips(costs, {Game->ccBuildingCom, [kind = kind_, id = id_, costs] {
                                     Game->ccBuildingCom->reqUpgrade(kind, id, E_BUILDING_OPT::SPEED_UP,
                                                                     costs);
                                   }});
}

}  // namespace

// Opens the first running building job, and nothing at all when none runs.
static const ScreenEntry ccBuildingSpeedUpEntry("ui.mainhall.CCBuildingSpeedUp", "CCBuildingSpeedUp", [] {
  const auto running = Game->ccBuildingCom->getQueue(E_UPGRADE_KIND::BUILDING).getProcessingList();
  if (!running.empty()) {
    Game->ccBuildingCom->openBuildingSpeedUpView(E_UPGRADE_KIND::BUILDING, running.front().id);
  }
});

void CCBuildingCom::openBuildingSpeedUpView(int kind, int id) {
  std::make_shared<CCBuildingSpeedUp>(kind, id)->addToScene();
}
