/*
 * Shows toasts as copies of a template cell in a list, and tips in a single panel that is used
 * again. A toast takes itself out of the list when its time is up, and the panel hides itself, so
 * being idle can be read from the widgets without a counter.
 */
#include "ui/perform/TipsView.h"

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/operate/OperateExecutor.h"

namespace action = engine::action;
using engine::get;
using engine::Text;
using engine::Widget;

static const ScreenEntry tipsViewEntry("ui.perform.TipsView", "TipsView", [] {
  Game->tipMsg("灵石不足，可往坊市换取", 5);
  Game->tipMsg("获得<font color='#F1D27A'>凝神丹 × 5</font>", 5);
});

TipsView::TipsView(BaseCom* owner) : UIer("TipsView", owner) {
  loadFullCsb("ui/msgTips/tipsView.csb");
  bindWidgetList(*root_, {{"lv", lv_}, {"item", item_}, {"tips", tips_}});
  // `middle` is the place from the layout, read before the first move, so the list can return to
  // it after a guide.
  const auto keepOff = [this, middle = lv_->getPosition()](const engine::Value& isGuiding) {
    lv_->setPosition(isGuiding.toBool() ? get<Widget>(*root_, "aside").getPosition() : middle);
  };
  keepOff(Game->opCom && Game->opCom->getCurGuideId() != 0);  // before the login there are no guides
  engine::events().listen(GlobalEvent::on_guide_visible, {this, keepOff});
}

void TipsView::showMsg(const std::string& text, const engine::Callback& done, double hold) {
  constexpr float kWidest = 520;
  constexpr engine::Size kRoom{50, 10};
  constexpr float kGap = 2;
  constexpr float kRise = 100;
  const auto item = engine::copyOf(*item_);
  Widget& cell = get<Widget>(*item, "cell");
  Text& label = get<Text>(cell, "txt");
  // Sizes are worked out from the inside to the outside, so this order matters. A label of 200 x
  // 30 gives a cell of 250 x 40 and an item of 250 x 42.
  label.setRichText(text);
  fitText(label, kWidest);
  cell.setContentSize({label.getContentWidth() + kRoom.width, label.getContentHeight() + kRoom.height});
  cell.refreshLayout();
  item->setContentSize({cell.getContentWidth(), cell.getContentHeight() + kGap});
  item->refreshLayout();
  appendItemAndResize(*lv_, item);

  // The item is held weakly, as its own cell runs this action and a shared pointer would close a
  // circle. It is checked after `done`, which may have led to its removal.
  const auto leave = [this, done, item = engine::Weak<Widget>(item.get())] {
    done();
    if (item) removeChildAndResize(*lv_, *item.get());
  };
  // Only the cell rises; the item keeps its place in the list until it is removed. With a hold of
  // 5 the toast is gone after 6 s.
  cell.runSeq({action::delay(hold), action::together({action::fadeOut(1), action::moveBy(1, {0, kRise})}),
               action::call({this, leave})});
}

void TipsView::showTips(const std::string& text, const std::string& icon) {
  get<Text>(*tips_, "txt").setString(text);
  get<engine::ImageView>(*tips_, "imgIcon").loadTexture(icon);
  // Without this the sequence of the previous tip would go on and hide the new one too early. It
  // may also have been half faded, so the opacity is set again.
  tips_->stopAllActions();
  tips_->setOpacity(255);
  tips_->setVisible(true);
  tips_->runSeq({action::delay(1.5), action::fadeOut(0.5), action::hide()});
}

bool TipsView::isIdle() const { return lv_->getItems().empty() && !tips_->isVisible(); }
