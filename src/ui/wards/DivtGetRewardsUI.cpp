/*
 * Shows the rewards of a draw as cells that pop in one by one, with the extras listed as text
 * below a title key, and offers another draw. The constructor takes it all from the server's
 * reply; the pool and the price of the next draw come from the open TavernUI and tavernDB.
 * drawAgain() closes this screen and hands the request to TavernUI, whose answer is not awaited
 * here. Other screens take part through messages: one replays the entrance, and destroy() sends
 * one of its own.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "lib/ActionEx.h"
#include "types/AttrType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/TavernUI.h"
#include "util/common_util/Numbers.h"
#include "util/common_util/Rows.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// What a draw has brought, and a button for another one from the same pool.
class DivtGetRewardsUI : public UIer {
 public:
  explicit DivtGetRewardsUI(const Value& reply);
  void notify(const Value& command, const Value& data) override;
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showRewards(const std::vector<Triple>& rewards);
  void popIn();
  void showNextDraw();
  void drawAgain();

  int count_;  // of draws
  std::shared_ptr<Widget> panItemList_;
  std::shared_ptr<Widget> btnBuy_;
  std::shared_ptr<Widget> panLeftCount_;
};

/// "银两*500铜钱*20"
std::string listExtras(const std::vector<Triple>& extras) {
  std::string list;
  for (const Triple& extra : extras) {
    const AttrData data = Game->attrCom->getAttrData(extra);
    list += engine::formatText("%s*%s", data.name, data.num);
  }
  return list;
}

// A draw_type of 1 makes it a single draw, and any other value counts as TavernCom::TEM. count_
// then decides the button's title, the price and what drawAgain() asks for.
DivtGetRewardsUI::DivtGetRewardsUI(const Value& reply)
    : UIer("DivtGetRewardsUI", Game->tavernCom),
      count_(reply["draw_type"].toInt() == 1 ? TavernCom::ONE : TavernCom::TEM) {
  loadFullCsb("ui/wards/divtGetRewardsUI.csb");
  setViewType(ViewType::modal);
  std::shared_ptr<Widget> panContent;
  bindWidgetList(*root_, {
                             {"panContent", panContent},
                             {"panContent/panMain/panItemList", panItemList_},
                             {"panContent/panButtons/btnCloseView", {this, [this] { onClose(); }}},
                             {"panContent/panButtons/btnBuy", btnBuy_, {this, [this] { drawAgain(); }}},
                             {"panContent/panButtons/panLeftCount", panLeftCount_},
                         });
  constexpr double kFade = 1;
  Game->actionEx->fadeIn(*panContent, kFade);
  playEffect(get<Widget>(*panContent, "panBgSpine"), "huodejiangli_1");
  common_util::playSoundByConfig("tavern_success");
  showRewards(gainsOf(reply["luck_award"]));
  get<Text>(*panContent, "panMain/labAward")
      .setString(stringCfgCom.content("wards_tips_3") + listExtras(gainsOf(reply["award"])));
  showNextDraw();
}

void DivtGetRewardsUI::showRewards(const std::vector<Triple>& rewards) {
  constexpr std::size_t kMiddle = 2;
  constexpr float kGap = 20;
  const std::vector<Widget*> cells = engine::family<Widget>(*panItemList_, "panItem_");
  // A single reward goes into the cell with index 2, while several start at index 0. The loop also
  // stops at the last cell, so rewards beyond the cells are not shown.
  const std::size_t first = rewards.size() == 1 ? kMiddle : 0;
  std::vector<engine::Node*> filled;
  for (std::size_t i = 0; i < rewards.size() && first + i < cells.size(); ++i) {
    Widget& cell = *cells[first + i];
    cell.setVisible(true);
    addToolAttr(get<Widget>(cell, "panShow"), rewards[i]);
    showEffect(get<Widget>(cell, "panEffect"), "attendant10", ToolDB::isAttendantCard(rewards[i]),
               {.scale = 0.8F});
    // Only the filled cells are laid out, so unused ones leave no gaps in the centred row.
    filled.push_back(&cell);
  }
  common_util::compose_and_center_widgets(filled, *panItemList_, {.gap = kGap});
  // Comes last because popIn() skips the cells that aren't visible yet.
  popIn();
}

/// One after another, each out of a burst.
void DivtGetRewardsUI::popIn() {
  constexpr double kFirst = 0.2;
  constexpr double kStep = 0.15;
  constexpr double kBurst = 0.2;
  constexpr double kLanding = 0.1;
  constexpr float kLarge = 1.8F;
  int place = 0;
  for (Widget* const cell : engine::family<Widget>(*panItemList_, "panItem_")) {
    if (!cell->isVisible()) continue;
    auto& shown = get<Widget>(*cell, "panShow");
    const auto burst = [cell] { playEffect(get<Widget>(*cell, "panBurst"), "huodejiangli_2"); };
    // This runs again when "recruitSucceedUI_close" arrives. Actions left from the first run would
    // work against the new ones, so they are stopped and the cell goes back to its transparent,
    // enlarged start.
    shown.stopAllActions();
    shown.setOpacity(0);
    shown.setScale(kLarge);
    // The first cell starts at once, the next at 0.2 + 0.15 * 1 = 0.35 s, then 0.5, 0.65 and 0.8
    // s. Each bursts, waits 0.2 s and lands within 0.1 s, so five are done after 1.1 s.
    shown.runSeq({action::delay(place == 0 ? 0 : kFirst + kStep * place), action::call({cell, burst}),
                  action::delay(kBurst),
                  action::together({action::fadeIn(kLanding), action::scaleTo(kLanding, 1)})});
    // Counts visible cells only, so a single reward in the middle cell doesn't wait for the empty
    // ones before it.
    ++place;
  }
}

void DivtGetRewardsUI::showNextDraw() {
  setTitleString(*btnBuy_, stringCfgCom.content(count_ == TavernCom::ONE ? "buy_one_more_times"
                                                                         : "buy_one_more_times_2"));
  const auto* const hall = Game->uiManager->getLayer<TavernUI>("TavernUI");
  // Without an open TavernUI, or with no pool chosen there, the pool is 0. The price and the
  // remaining count then stay hidden, and nothing is looked up for them.
  const int pool = hall ? hall->getCurChooseType() : 0;
  get<Widget>(*btnBuy_, "panCost").setVisible(pool > 0);
  panLeftCount_->setVisible(false);
  if (pool == 0) return;

  const Triple cost = Game->tavernDB->getLotteryDrawCost(pool, count_);
  initTinyIconAndTips(get<engine::ImageView>(*btnBuy_, "panCost/imgIcon"), cost);
  get<Text>(*btnBuy_, "panCost/labNum").setString(common_util::unitConvert(cost.amount));
  const int limit = TavernDB::getOneDrawLimitCount(pool);
  // Kept from going below 0: with a limit of 10 and 12 draws made, the player reads 0 left.
  const int left = std::max(limit - Game->tavernDB->getLdGoldDrawCount(pool), 0);
  const bool isGold = cost.type == E_ROLE_ATTR_TYPE::ASSETS &&
                      (cost.id == E_CURRENCY_ATTR::GOLD || cost.id == E_CURRENCY_ATTR::GOLD_AND_DIAMOND);
  // The remaining count matters only for a draw that costs gold and has a limit. A free draw,
  // another currency or an unlimited pool hides it, though its text is filled in all the same.
  panLeftCount_->setVisible(isGold && cost.amount > 0 && limit < TavernDB::kUnlimited);
  get<Text>(*panLeftCount_, "labLeftCount").setString(stringCfgCom.contentfmt("tavern_tips_6", left, limit));
}

void DivtGetRewardsUI::drawAgain() {
  // Copied first, because destroy() may release this screen. After that call no member is touched.
  const int count = count_;
  destroy();
  auto* const hall = Game->uiManager->getLayer<TavernUI>("TavernUI");
  // Without TavernUI or a chosen pool the button merely closes the screen.
  if (hall && hall->getCurChooseType() > 0) hall->onBtnLuckClicked(hall->getCurChooseType(), count);
}

void DivtGetRewardsUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  if (command == "recruitSucceedUI_close") popIn();
}

void DivtGetRewardsUI::destroy(const engine::Callback& afterClose) {
  // Sent before the base class takes the screen down, and only while isDirty() is false.
  if (!isDirty()) Game->notify("DivtGetRewardsUI_close");
  UIer::destroy(afterClose);
}

}  // namespace

// Opens the screen with a made-up reply in the form the constructor reads: five gains for the
// cells and one extra for the text. As draw_type is 2, the button offers the larger draw.
static const ScreenEntry divtGetRewardsUIEntry("ui.wards.DivtGetRewardsUI", "DivtGetRewardsUI", [] {
  const auto gain = [](int type, int tid, int num) {
    return Value::record({{"type", type}, {"tid", tid}, {"num", num}});
  };
  Game->tavernCom->openDivtGetRewardsUI(
      Value::record({{"draw_type", 2},
                     {"luck_award", Value::List{gain(7, 12106, 1), gain(7, 10206, 10), gain(7, 10207, 6),
                                                gain(7, 10208, 3), gain(7, 10209, 1)}},
                     {"award", Value::List{gain(1, 2, 2500)}}}));
});

void TavernCom::openDivtGetRewardsUI(const Value& reply) {
  std::make_shared<DivtGetRewardsUI>(reply)->addToScene();
}
