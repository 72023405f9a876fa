/*
 * Shows what a fight brought in as a modal window, split into two groups. Gains of the kinds
 * ASSETS and PLAYER go to the head of the window, the others into a grid below, for which the
 * window grows. The constructor does all the drawing in one pass, so one window stands for one set
 * of gains. DungeonCom::openQuickSettleView finds the list in a record, turns it into triples and
 * puts the window into the scene; the screen entry calls it with a sample.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/Actor.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Links.h"
#include "util/common_util/Sound.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// The gains of a fight that was settled at once.
class QuickSettle : public UIer {
 public:
  explicit QuickSettle(std::vector<Triple> gains) : UIer("QuickSettle", Game->dungeonCom) {
    setViewType(ViewType::modal);
    loadFullCsb("ui/dungeon/rewardView.csb");
    write(*root_, {{"panMain/panHead/txtDesc", stringCfgCom.content("dup_fast_award")}});
    // The gains are a copy, so they may be reordered here. Both groups keep their inner order, and
    // the returned range starts at the first gain of the second group. That makes everything
    // before others.begin() the first group, also when one of the two is empty.
    const auto others = std::ranges::stable_partition(gains, [](const Triple& gain) {
      return gain.type == E_ROLE_ATTR_TYPE::ASSETS || gain.type == E_ROLE_ATTR_TYPE::PLAYER;
    });
    showRewards(get<engine::ListView>(*root_, "panMain/panHead/lvAward"),
                get<Widget>(*root_, "panMain/award"), {gains.begin(), others.begin()});
    showItems({others.begin(), others.end()});
    showBonuses();
    common_util::playSoundByConfig("use_silver");
  }

 private:
  /// Two rows at most; the others can be scrolled to.
  void showItems(const std::vector<Triple>& items) {
    constexpr std::size_t kPerRow = 4;
    constexpr std::size_t kMostRows = 2;
    constexpr float kMore = 50;  // shows that there are others
    // Rounds up: 4 items give (4 + 3) / 4 = 1 row, 9 items give 3. No items still count as one
    // row, because the subtraction below is unsigned and would wrap around at zero rows.
    const std::size_t rows = std::max<std::size_t>((items.size() + kPerRow - 1) / kPerRow, 1);
    auto& model = get<Widget>(*root_, "panMain/panItem");
    auto& window = get<Widget>(*root_, "panMain");
    // Only rows beyond the first add height. With 5 items the window grows by one model height,
    // with 9 by the same plus kMore, since the third row is reached by scrolling.
    const float more = model.getContentHeight() * static_cast<float>(std::min(rows, kMostRows) - 1);
    window.setContentHeight(window.getContentHeight() + more + (rows > kMostRows ? kMore : 0));
    window.refreshLayout();
    showList(get<engine::ScrollView>(window, "panContent/scv"), model, items,
             {this, [](Widget& cell, const Triple& item) { addToolAttr(get<Widget>(cell, "cell"), item); }},
             {.perRow = kPerRow, .hint = &get<Widget>(window, "panContent/panTips")});
  }

  /// What makes such fights richer, in colour if the player has it.
  void showBonuses() {
    const bool hasSkin = Game->playerDB->isSwinSkinAct();
    const auto tell = [](const char* key) {
      // The text is looked up when the player taps. Holding the bare pointer is enough because the
      // keys passed in are string literals.
      return [key] { common_util::openComContentUI(stringCfgCom.content(key)); };
    };
    std::shared_ptr<Widget> card;
    std::shared_ptr<engine::ImageView> skin;
    // Fills card and skin and binds their taps in one step; both pointers are null before this, so
    // the lines that use them have to follow it.
    bindWidgetList(
        *root_,
        {
            {"panMain/panHead/panCard", card, {this, tell("month_card_desc2")}},
            {"panMain/panHead/imgSkin", skin, {this, tell(hasSkin ? "pomeli_skin3" : "pomeli_skin2")}},
        });
    skin->setGray(!hasSkin);
    // Half the width of the card puts the actor in its middle horizontally.
    card->addChild(Actor::create("month_card", {.ani = Game->rcgCom->isBoughtMonthCard() ? "bright" : "dark",
                                                .x = card->getContentWidth() / 2}));
  }
};

}  // namespace

static const ScreenEntry quickSettleEntry("ui.dungeon.QuickSettle", "QuickSettle", [] {
  const Value silver = Value::record({{"type", 1}, {"tid", 1}, {"num", 60000}});
  const Value iron = Value::record({{"type", 7}, {"tid", 10125}, {"num", 6}});
  const Value order = Value::record({{"type", 7}, {"tid", 10067}, {"num", 1}});
  Game->dungeonCom->openQuickSettleView(
      Value::record({{"awards", Value::list({silver, iron, order, iron, order, iron})}}));
});

void DungeonCom::openQuickSettleView(const Value& record) {
  // The list may lie under either key: "info" is read only when "awards" holds no list.
  const Value& gains = record["awards"].isList() ? record["awards"] : record["info"];
  std::make_shared<QuickSettle>(gainsOf(gains))->addToScene();
}
