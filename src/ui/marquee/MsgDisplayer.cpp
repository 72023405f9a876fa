/*
 * Runs queued announcements through a bar from right to left. showMsg() takes one message, lays it
 * out on a single line, moves it across the window and then calls itself for the next; when the
 * queue is empty, the bar fades out and destroys itself.
 */
#include "ui/marquee/MsgDisplayer.h"

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"
#include "ui/marquee/MsgCom.h"
#include "util/RichTextUtil.h"

static const ScreenEntry msgDisplayerEntry("ui.marquee.MsgDisplayer", "MsgDisplayer", [] {
  Game->msgCom->onReceiveMsg(
      engine::Value::record({{"content", "云梦泽莲花已开，诸位道友可于子时前往采撷。"}}));
});

using engine::get;
using engine::Widget;
namespace action = engine::action;

MsgDisplayer::MsgDisplayer() : UIer("MsgDisplayer", Game->msgCom) {
  loadFullCsb("ui/marquee/displayer.csb");
  bindWidgetList(*root_, {{"bar/panel", panel_}, {"bar/panel/msgPan", msgPan_}});
  root_->setOpacity(0);
  fade(255, 1);
  Widget& bar = get<Widget>(*root_, "bar");
  const auto place = [this, &bar, usual = bar.getPosition()] {
    const bool isTraveling = Game->uiManager->isShow("TravelUI");
    bar.setPosition(isTraveling ? get<Widget>(*root_, "aboveBoxes").getPosition() : usual);
  };
  redrawOn({{{GlobalEvent::VIEW_OPEN_EVENT, GlobalEvent::VIEW_CLOSE_EVENT}, place}});
}

void MsgDisplayer::fade(int opacity, double seconds, const engine::Callback& done) {
  // Also drops a destroy() still waiting at the end of a fade-out, which is how a late message
  // rescues the bar.
  root_->stopAllActions();
  root_->runSeq({action::fadeTo(seconds, opacity), action::call(done)});
}

void MsgDisplayer::showMsg() {
  constexpr int kSpeed = 26;  // units a second
  constexpr float kOneLine = 10000;
  if (msgPan_->isActing()) return;
  const auto message = Game->msgCom->popMsg();
  if (!message) {
    isLeaving_ = true;
    fade(0, 2, {this, [this] { destroy(); }});
    return;
  }
  // A message came during the fade-out, so the bar is brought back.
  if (std::exchange(isLeaving_, false)) fade(255, 1);

  Game->richTextUtil->createByParams(*msgPan_, *message, {.max_width = kOneLine, .auto_fit_width = true});
  const float window = panel_->getContentWidth();
  const float width = msgPan_->getContentWidth();
  // Starts just right of the window and ends just left of it, whatever the anchor. With a window
  // of 600, a width of 200 and an anchor of 0.5, x goes from 700 to -100.
  msgPan_->setPositionX(window + width * msgPan_->getAnchorPoint().x);
  // kSpeed is the key of the speed in the config, not the speed itself.
  const double seconds = (window + width) / SystemParamConfig.value(kSpeed).toReal();
  msgPan_->runSeq({action::moveBy(seconds, {-window - width, 0}),
                   action::call({this, [this] {
                                   // The sequence that makes this call may still count as acting,
                                   // and showMsg() would then return at once; the delay lets it
                                   // end first.
                                   doSthDelay({this, [this] { showMsg(); }}, 0);
                                 }})});
}
