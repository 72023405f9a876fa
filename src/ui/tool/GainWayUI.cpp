/*
 * Lists the ways to get a thing and leads the player along the one he picks. `findWays` gathers
 * them afresh as `Way` records, `showWays` chooses a model for each, and `showWay` fills the row
 * by its kind; the buttons end in `useTool`, `exchangeChips` or `go`. Changes in items, shop or
 * dungeon redraw the whole list instead of patching single rows. The `ToolCom` functions at the
 * end open the screen through `openOnce`, which refuses a second one, while a building gets a
 * question instead.
 */
#include <algorithm>
#include <array>

#include "GameClass.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/PowerManualResConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/RowKey.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/shop/GoodsCell.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/tool/ToolType.h"
#include "ui/wards/TavernCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// An item that becomes what is wanted, goods of a shop, or a system that gives it.
struct Way {
  // The kind of a way is read from these two: `tool` is tested first, then `goods`, and with both
  // at 0 it is a system's. Only a system's way fills the fields below them.
  int tool = 0;   // 0 for the others
  int goods = 0;  // the same
  Jump jump = {};
  GameSystemData system = {};
  bool isOpen = true;

  /// The stage of the hard dungeon that it leads to; 0 for none.
  int getHardStage() const { return system.m_type == E_SYSTEM_TYPE::DUP_HARD ? jump.argument : 0; }
};

/// An activity is open while it runs, all else once its conditions are met.
bool isSystemOpen(const GameSystemData& system) {
  if (system.m_type == E_SYSTEM_TYPE::GO_TO_ACT) return Game->actCom->isOpenAct(system.page);
  return Game->gameSystemCom->checkConditionListAndTips(system.condition, {}, false);
}

/// Items that become the chips of any companion of their rarity, by rarity.
constexpr std::array kUniversalChips{10113, 10114, 10115};
bool isUniversalChip(int tid) { return std::ranges::find(kUniversalChips, tid) != kUniversalChips.end(); }
int universalChipOf(int companion) {
  const auto rarity = static_cast<std::size_t>(BaseAttendantConfig.rarity(companion));
  // Rarity 1 gives 10113 and rarity 3 gives 10115; anything outside 1 to 3 has no such item and
  // gives 0. A negative rarity becomes a huge unsigned number and fails the upper bound.
  return rarity >= 1 && rarity <= kUniversalChips.size() ? kUniversalChips[rarity - 1] : 0;
}

/// Tells where to get a thing, and leads there.
class GainWayUI : public UIer {
 public:
  /// What no table has isn't wanted in a number.
  GainWayUI(const AttrData& thing, const std::optional<Triple>& wanted);

 private:
  void onSecondEvent() override;
  /// The companion whose chips are wanted; 0 for none.
  int getCompanion() const;
  bool isOffered(int tid) const;
  std::vector<Way> findWays() const;
  void showWays();
  void showWay(Widget& cell, const Way& way);
  void showTool(Widget& cell, int tid);
  void showSystem(Widget& cell, const Way& way);
  void showHardStage(Widget& cell, const Way& way);
  void useTool(int tid);
  void exchangeChips();
  void go(const Way& way);

  AttrData thing_;
  // Empty when the screen was opened from a mere description. Then there is no companion, and
  // universal chips count as ordinary items without an exchange.
  std::optional<Triple> wanted_;
  std::shared_ptr<engine::ScrollView> scvWays_;
  std::shared_ptr<Widget> panTool_;
  std::shared_ptr<Widget> panShopItem_;
  std::shared_ptr<Widget> panSystem_;
  std::shared_ptr<Text> txtEmpty_;
};

GainWayUI::GainWayUI(const AttrData& thing, const std::optional<Triple>& wanted)
    : UIer("GainWayUI", Game->toolCom), thing_(thing), wanted_(wanted) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/tool/gainWayUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/scvWays", scvWays_},
                             {"panMain/panTool", panTool_},
                             {"panMain/panShopItem", panShopItem_},
                             {"panMain/panSystem", panSystem_},
                             {"panMain/txtEmpty", txtEmpty_},
                         });
  txtEmpty_->setString(stringCfgCom.content("tool_gain_way_none"));
  auto& panItem = get<Widget>(*root_, "panMain/panItem");
  if (wanted_) {
    showThing(panItem, {wanted_->type, wanted_->id});
    write(panItem, {{"txtNum", ""}});  // it is about the thing, not about so many
  } else {
    get<engine::ImageView>(panItem, "imgIcon").loadTexture(thing_.icon);
    write(panItem, {{"labName", thing_.name}, {"labDes", thing_.desc}});
  }
  scheduleUpdate();
  // A new VIP level has the shop's data requested again. The list is redrawn for the event itself
  // and once more on `Cmd::shop_goods`.
  engine::events().listen(GlobalEvent::ON_ROLE_VIP_UPGRADE,
                          {this, [](const engine::Value&) { Game->shopCom->reqShopData(); }}, *this);
  redrawOn(
      {{{GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_ROLE_VIP_UPGRADE, Cmd::shop_goods, Cmd::hard_reset},
        [this] { showWays(); }}});
}

/// Goods leave with their sale.
void GainWayUI::onSecondEvent() {
  for (Widget* const cell : CellWindow::of(*scvWays_)->getItems()) {
    // The tag is the id of the goods, set in `showWay`; rows of items and systems have 0 and are
    // passed over.
    if (cell->getTag() <= 0) continue;
    const ShopGoodsData goods = Game->shopDB->getShopItemDataById(cell->getTag());
    // One that is no longer shown is enough to rebuild the list. The loop must end with it, as the
    // redraw works on the same rows.
    if (!Game->shopDB->isShow(goods)) return showWays();
    showSaleTime(*cell, goods);
  }
}

int GainWayUI::getCompanion() const {
  // An id means something only together with its type, so other types are ruled out before the
  // lookup.
  return wanted_ && wanted_->type == E_ROLE_ATTR_TYPE::TOOL ? ToolDB::getChipToAttendantId(wanted_->id) : 0;
}

/// Universal chips show even when the player has none, so that he learns of them.
bool GainWayUI::isOffered(int tid) const {
  // Ordinary items have to be in the player's bag, and so do universal chips when nothing definite
  // is wanted.
  if (!wanted_ || !isUniversalChip(tid)) return Game->toolDB->isHaveTool(tid);
  const int companion = getCompanion();
  // The item must fit the companion's rarity, and the player must already have the companion:
  // `exchangeChips` relies on that when it reads the star.
  return universalChipOf(companion) == tid && Game->attendantDB->isHaveAttendant(companion);
}

/// Places that are still closed come last.
std::vector<Way> GainWayUI::findWays() const {
  std::vector<Way> ways;
  if (Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::TOOL)) {
    for (const std::int64_t tool : thing_.related_tool) {
      const int tid = static_cast<int>(tool);
      if (isOffered(tid)) ways.push_back({.tool = tid});
    }
  }
  for (const std::int64_t id : thing_.related_shop_id) {
    const int goods = static_cast<int>(id);
    if (Game->shopDB->isShow(Game->shopDB->getShopItemDataById(goods))) ways.push_back({.goods = goods});
  }
  // Marks where the systems begin, so that items and goods keep their place in front. An index,
  // because an iterator could become invalid as the vector grows.
  const auto firstSystem = static_cast<std::ptrdiff_t>(ways.size());
  for (const Jump& jump : thing_.gain_type) {
    GameSystemData system = Game->gameSystemCom->getGameSystemData(jump.system, jump.argument);
    if (system.id == 0) continue;
    const bool isOpen = isSystemOpen(system);
    // A closed activity is left out altogether, while other closed systems stay in the list and
    // show their conditions.
    if (!isOpen && system.m_type == E_SYSTEM_TYPE::GO_TO_ACT) continue;
    ways.push_back({.jump = jump, .system = std::move(system), .isOpen = isOpen});
  }
  // Stable, so that the table's order survives within both groups: open A, closed B, open C become
  // A, C, B.
  std::stable_partition(ways.begin() + firstSystem, ways.end(), [](const Way& way) { return way.isOpen; });
  return ways;
}

void GainWayUI::showWays() {
  const auto modelOf = [this](const Way& way) {
    // Must test in the same order as `showWay`, or a row would be filled with widgets that its
    // model doesn't have.
    return way.tool ? panTool_ : way.goods ? panShopItem_ : panSystem_;
  };
  showList(*scvWays_, {this, modelOf}, findWays(),
           {this, [this](Widget& cell, const Way& way) { showWay(cell, way); }}, {.hint = txtEmpty_.get()});
}

void GainWayUI::showWay(Widget& cell, const Way& way) {
  // `onSecondEvent` finds the goods by this tag. It is set for the other kinds too, where 0 keeps
  // them out of the sale check.
  cell.setTag(way.goods);
  if (way.tool) return showTool(cell, way.tool);
  if (way.goods) return decorateShopItem(cell, Game->shopDB->getShopItemDataById(way.goods));
  showSystem(cell, way);
}

void GainWayUI::showTool(Widget& cell, int tid) {
  const ToolData tool = Game->toolDB->getToolDataByTid(tid);
  addToolAttr(get<Widget>(cell, "cell"), tools(tid, tool.tool_num));
  get<Text>(cell, "labDes").setString(tool.tool_desc);
  // Only the id is captured; `useTool` looks the item up again when pressed, so it works with the
  // number held by then.
  bindWidgetList(cell, {{"btnUse", {this, [this, tid] { useTool(tid); }}},
                        {"btnExchange", {this, [this] { exchangeChips(); }}}});
  // Universal chips for a wanted thing are exchanged for it, so their row has that button in place
  // of the one for use.
  const bool isExchanged = wanted_ && isUniversalChip(tid);
  const bool isComposed = ToolDB::isShowComposeInBag(tid);
  auto& use = get<Widget>(cell, "btnUse");
  setTitleString(use, stringCfgCom.content(isComposed ? "tool_compose" : "tool_use"));
  // An item that can be composed shows the button once there are enough pieces; for any other the
  // table's `use_in_bag` decides.
  use.setVisible((isComposed ? ToolDB::isEnoughToCompose(tid, tool.tool_num) : tool.use_in_bag) &&
                 !isExchanged);
  get<Widget>(cell, "btnExchange").setVisible(isExchanged);
}

void GainWayUI::showSystem(Widget& cell, const Way& way) {
  std::string conditions;
  for (const Triple& condition : way.system.condition)
    conditions += Game->gameSystemCom->getConditionStr(condition);
  get<engine::ImageView>(cell, "img").loadTexture(way.system.icon);
  // A closed system tells what it still requires, all conditions strung together, where an open
  // one has its description.
  write(cell, {{"labName", way.system.name}, {"labCondition", way.isOpen ? way.system.desc : conditions}});
  const auto stars = engine::family<Widget>(cell, "star");
  for (std::size_t i = 0; i < stars.size(); ++i) {
    // With 2 stars the first two stay lit and the rest turn grey. A negative number is raised to
    // 0, since as an unsigned one it would light them all.
    stars[i]->setGray(i >= static_cast<std::size_t>(std::max(way.jump.stars, 0)));
  }
  // The way is captured by value, because the list from `findWays` doesn't outlive the drawing.
  bindWidgetList(cell, {{"btnGo", {this, [this, way] { go(way); }}}});
  changeEnabled(get<Widget>(cell, "btnGo"), way.isOpen);
  showHardStage(cell, way);
}

/// A stage that has been passed is swept, as often as the day allows.
void GainWayUI::showHardStage(Widget& cell, const Way& way) {
  const int stage = way.getHardStage();
  const bool isSwept = stage != 0 && Game->dungeonCom->bCanWipeOut(stage);
  const bool isSpent = isSwept && Game->dungeonCom->getCmRemainTimes(stage) == 0;
  // These cases mirror the branches of `go`, so that the title says what a press does: buy
  // attempts, sweep or go there. Change both together.
  setTitleString(get<Widget>(cell, "btnGo"), stringCfgCom.content(isSpent   ? "tool_buy_times"
                                                                  : isSwept ? "tool_sweep"
                                                                            : "tool_goto"));
  auto& labTimes = get<Text>(cell, "labDupTimes");
  // Only an open stage of the hard dungeon has attempts to show; for every other system `stage` is
  // 0.
  labTimes.setVisible(stage != 0 && way.isOpen);
  if (!labTimes.isVisible()) return;
  const int left = Game->dungeonCom->getRemainTimes(stage);
  labTimes.setString(stringCfgCom.contentfmt("tool_tips_1", left, Game->dungeonCom->getTotalTimes(stage)));
  changeColor(labTimes, colorOfEnough(left > 0));
}

/// What can become one of several things becomes the one that is wanted.
void GainWayUI::useTool(int tid) {
  const ToolData tool = Game->toolDB->getToolDataByTid(tid);
  // Only a universal item of subtype 1 is turned into the wanted thing, and only if one was named.
  // All others are used in the ordinary way.
  const bool isExchanged = wanted_ && tool.tool_type == E_TOOL_TYPE::UNIVERSAL && tool.tool_subtype == 1;
  if (!isExchanged) {
    Game->toolCom->useTool(tool);
    return;
  }
  // `wanted` is copied, so that the callback doesn't depend on this screen still being there when
  // the player confirms.
  const auto exchange = [tid, wanted = *wanted_](int count) {
    Game->toolCom->reqToExchange(tid, count, wanted);
  };
  // With 30 wanted and 12 held, the choice starts at 18. If nothing is missing, it starts at all
  // the player has of the item.
  const auto missing = static_cast<std::int64_t>(wanted_->amount) - Game->getNum(wanted_->type, wanted_->id);
  if (tool.tool_num > 1) {
    const std::int64_t start = missing > 0 ? missing : tool.tool_num;
    Game->toolCom->openUseToolUI(tool.id, {.start = start, .confirm = {Game->toolCom, exchange}});
  } else if (tool.tool_num == 1) {
    // A single item leaves nothing to choose, so it is exchanged without asking.
    exchange(1);
  }
}

/// Begins with what the companion's next star lacks.
void GainWayUI::exchangeChips() {
  const int companion = getCompanion();
  const ToolData chips = Game->toolDB->getToolDataByTid(universalChipOf(companion));
  const auto exchange = [companion](int count) { Game->tavernCom->reqToExchangeChip(companion, count); };
  const std::int64_t cost =
      AttendantStarConfig.chips_cost(Game->attendantDB->getAttendantDataByTid(companion)->star);
  // Counts the companion's own chips, not the universal ones that are about to be spent.
  const std::int64_t held =
      Game->toolDB->getToolNum(static_cast<int>(BaseAttendantConfig.chip_id(companion)));
  if (chips.tool_num > 1) {
    ToolUse use{.confirm = {Game->toolCom, exchange}};
    // With a cost of 50 and 20 held, the choice starts at 30. If more than the cost is held,
    // `start` keeps its default.
    if (held <= cost) use.start = cost - held;
    Game->toolCom->openUseToolUI(chips.id, use);
  } else if (chips.tool_num == 1) {
    exchange(1);
  } else {
    // Without any universal chips the screen makes way for one about those chips. It has to close
    // first, since `openOnce` refuses while a screen of this name is open.
    destroy();
    Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, chips.tool_tid});
  }
}

/// The screen leaves first: what opens may need this one itself.
void GainWayUI::go(const Way& way) {
  // Tested again at the press, since the row shows the state of the last redraw.
  if (!Game->gameSystemCom->checkConditionListAndTips(way.system.condition)) return;
  const int stage = way.getHardStage();
  const bool isSwept = stage != 0 && Game->dungeonCom->bCanWipeOut(stage);
  // Buying attempts leaves this screen open; only the branches below close it.
  if (isSwept && Game->dungeonCom->getCmRemainTimes(stage) == 0) return Game->dungeonCom->buyAttempts(stage);
  // Copied before `destroy`: `way` belongs to the button's callback and `wanted_` to this screen,
  // and neither may be used once the screen is gone.
  const Jump jump = way.jump;
  const std::optional<Triple> wanted = wanted_;
  destroy();
  // Sent once this screen has closed and before the next opens, so listeners can react in between.
  Game->notify(GlobalEvent::GAINWAY_GOTO_DESTROY);
  if (isSwept) {
    Game->dungeonCom->openWipeOutView(stage, wanted.value_or(Triple()));
  } else {
    Game->gameSystemCom->jump(jump);
  }
}

// Returns whether the screen was opened. If one is already up, the player gets a message with the
// thing's name instead.
bool openOnce(const AttrData& thing, const std::optional<Triple>& wanted) {
  if (Game->uiManager->isOpen("GainWayUI")) {
    Game->tipMsg(stringCfgCom.contentfmt("common_cant_buy", thing.name));
    return false;
  }
  std::make_shared<GainWayUI>(thing, wanted)->addToScene();
  return true;
}

/// Buildings grow in the city.
void askToBuild(const Triple& building) {
  constexpr int kMainBuilding = 1007;  // the system
  // For a building the triple's amount is the level to reach, which picks the row and goes along
  // as the jump's argument. Without a row the question is still asked, with an empty name.
  const int level = static_cast<int>(building.amount);
  const auto* row = SlgBuildLvConfig.find(rowKey(building.id, 100, level));
  const std::string question =
      stringCfgCom.contentfmt("slg_building_goto_tips", row ? row->name : std::string(), level);
  askFirst(question, {Game->toolCom, [level] { Game->gameSystemCom->Goto({kMainBuilding, level}); }});
}

}  // namespace

static const ScreenEntry gainWayUIEntry("ui.tool.GainWayUI", "GainWayUI", [] {
  Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, 10077});
});

bool ToolCom::openGainWayUI(const Triple& wanted) {
  if (wanted.type == E_ROLE_ATTR_TYPE::BUILDING) {
    askToBuild(wanted);
    // False, although the player is asked something: no screen with ways was opened.
    return false;
  }
  return openOnce(Game->attrCom->getAttrData(wanted), wanted);
}

bool ToolCom::openGainWayFor(const AttrData& thing) { return openOnce(thing, {}); }

void ToolCom::openGainWayOfKind(int type) {
  constexpr engine::Color kName{123, 80, 64};
  for (const PowerManualResConfigRow& row : PowerManualResConfig.getRows()) {
    // Compares the whole list, so a row matches only if this kind is its sole entry; one with two
    // kinds is passed over.
    if (row.type != std::vector<std::int64_t>{type}) continue;
    // A kind of resource has no triple to look up, so its description is put together from the
    // row.
    openGainWayFor({.name = row.title,
                    .desc = row.desc,
                    .icon = row.icon,
                    .name_color = kName,
                    .gain_type = row.source,
                    .related_tool = row.related_tool,
                    .related_shop_id = row.related_shop_id});
  }
}
