/*
 * Shows a node built by the caller inside a framed window, with an optional animated title.
 * openComAwardContent creates the window and adds it to the scene; the constructor binds the
 * layout, fits the frame to the wanted height and puts the content in. The close button and a tap
 * on the main panel both end in destroy, which tells the caller before the window goes.
 */
#include <memory>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/scene/Action.h"
#include "lib/TimeEx.h"
#include "ui/common/Actor.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

namespace {

/// A framed window around what the caller has built.
class ComAwardContent : public UIer {
 public:
  ComAwardContent(const AwardContentParams& params, const std::shared_ptr<engine::Node>& content);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void addTitle(engine::Widget& place) const;
  void onMainClicked();

  AwardContentParams params_;
  double openedAt_;
  std::shared_ptr<engine::Widget> frame_;
};

ComAwardContent::ComAwardContent(const AwardContentParams& params,
                                 const std::shared_ptr<engine::Node>& content)
    : UIer("ComAwardContent"), params_(params), openedAt_(TimeUtil->getCurTimeStamp()) {
  loadFullCsb("ui/common/comAwardContent.csb");
  // Has to come before the lines below, since it fills frame_.
  bindWidgetList(*root_, {
                             {"panMain", {this, [this] { onMainClicked(); }}},
                             {"panMain/pan_bg", frame_},
                             {"panMain/pan_bg/panBgTop/BtnClose", {this, [this] { destroy(); }}},
                         });
  setViewType(ViewType::partScr);
  frame_->setContentHeight(params.nContenHight);
  // The layout is refreshed before the content's place is measured, so that the centre computed
  // below fits the new height.
  frame_->refreshLayout();
  get<Widget>(*frame_, "panBgTop/BtnClose").setVisible(params.hasCloseBtn);
  get<Widget>(*frame_, "panBgBot/imgtxt").setVisible(params.closeOnClickAnywhere);
  addTitle(get<Widget>(*frame_, "panBgTop/panTitleAnim"));

  Widget& place = get<Widget>(*frame_, "panMainContent");
  content->setPosition(params.bPosAtCent
                           ? engine::Vec2{place.getContentWidth() / 2, place.getContentHeight() / 2}
                           : engine::Vec2{});
  place.addChild(content);
  // A short bounce of 0.16 seconds in all: the height goes to 1.05, then 0.95, then back to 1,
  // while the width stays.
  frame_->runSeq(
      {action::scaleTo(0.06, 1, 1.05F), action::scaleTo(0.04, 1, 0.95F), action::scaleTo(0.06, 1)});
}

void ComAwardContent::addTitle(Widget& place) const {
  // Without a file name the title's place stays as the layout has it.
  if (params_.sAnimaFileName.empty()) return;
  place.addChild(Actor::create(params_.sAnimaFileName, {.ani = params_.sAnimaName,
                                                        .isLoop = params_.bAnimaLoop,
                                                        .x = place.getContentWidth() / 2,
                                                        .y = params_.nAnimaPosY}));
}

void ComAwardContent::onMainClicked() {
  // Guards against a tap that was meant for what came before. With a delay of 0.5, a tap 0.3
  // seconds after opening does nothing and one at 0.5 closes the window. The close button doesn't
  // wait.
  const double open = TimeUtil->getCurTimeStamp() - openedAt_;
  if (params_.closeOnClickAnywhere && open >= params_.delayNSecToClose) destroy();
}

void ComAwardContent::destroy(const engine::Callback& afterClose) {
  // The callback is taken out before it is called, so it runs at most once, even if it leads to
  // another destroy of this window.
  std::exchange(params_.fCloseCallBack, {})();
  UIer::destroy(afterClose);
}

}  // namespace

// Opens the window with sample values: an item cell as content, centred in a height of 300,
// closable by the button at once and by a tap after half a second.
static const ScreenEntry comAwardContentEntry("ui.common.ComAwardContent", "ComAwardContent", [] {
  const auto reward = engine::layouts().load("ui/common/itemCell.csb");
  addToolAttr(*reward, {7, 10024, 10});
  Game->tinyCom->openComAwardContent({.nContenHight = 300,
                                      .bPosAtCent = true,
                                      .sAnimaFileName = "dh_break_through",
                                      .sAnimaName = "jingjietupo",
                                      .hasCloseBtn = true,
                                      .closeOnClickAnywhere = true,
                                      .delayNSecToClose = 0.5},
                                     reward);
});

void GameCom::openComAwardContent(const AwardContentParams& params,
                                  const std::shared_ptr<engine::Node>& content) {
  std::make_shared<ComAwardContent>(params, content)->addToScene();
}
