#include "ui/common/EventDialog.h"

#include "GameClass.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/ContentType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

EventDialog::EventDialog(const std::string& className, BaseCom* owner, const std::string& layout)
    : UIer(className, owner) {
  loadFullCsb(layout);
  setViewType(ViewType::partScr);
  constexpr double kRest = 1;  // who taps in anger answers once
  const struct {
    const char* widget;
    Choice choice;
  } ways[] = {{"panMain/btnLeft", Left},
              {"panMain/btnRight", Right},
              {"panMain/panAnswers/pan_1", Left},
              {"panMain/panAnswers/pan_2", Right}};
  for (const auto& [name, choice] : ways) {
    Widget& widget = get<Widget>(*_root, name);
    const auto answer = [this, choice, &widget] {
      delayButtonTouch(widget, kRest);
      choose(choice);
    };
    bindClickFunc(widget, {this, answer});
  }
}

void EventDialog::showScene(const EventScene& scene) {
  auto& ground = get<engine::ImageView>(*_root, "panMain/panGround/img");
  ground.loadTexture(scene.ground);
  ground.setPosition(engine::Vec2{} - scene.groundOffset);
  get<engine::ImageView>(*_root, "panMain/panGround/imgVisitor").loadTexture(scene.visitor);
  write(*_root, {{"panMain/txtTitle", scene.title},
                 {"panMain/txtDesc", scene.desc},
                 {"panMain/panGround/txtVisitor", scene.visitorName}});
  const bool isExam = scene.answers.size() == 2;
  if (isExam) {
    write(*_root, {{"panMain/panAnswers/pan_1/txt", scene.answers[0]},
                   {"panMain/panAnswers/pan_2/txt", scene.answers[1]}});
  }
  get<Widget>(*_root, "panMain/panAnswers").setVisible(isExam);
  get<Widget>(*_root, "panMain/btnLeft").setVisible(!isExam);
  get<Widget>(*_root, "panMain/btnRight").setVisible(!isExam);
  Widget& price = get<Widget>(*_root, "panMain/panCost");
  price.setVisible(scene.price.has_value());
  if (scene.price) addToolAttr(price, *scene.price, ItemTap::getWay);
  get<Widget>(*_root, "panMain/lvGains").setVisible(false);
  say(scene.words);
}

void EventDialog::say(const std::string& words) {
  constexpr float kLine = 34;
  constexpr float kAround = 20;
  Widget& bubble = get<Widget>(*_root, "panMain/panGround/panBubble");
  Widget& text = get<Widget>(bubble, "panText");
  bubble.setVisible(!words.empty());
  text.removeAllChildren();
  text.setContentHeight(kLine);
  Game->richTextUtil->createByParams(text, {.content = words,
                                            .richtext_type = E_CONTENT_TYPE::TRAVEL_EVENT_DIALOG,
                                            .content_seq = {E_CONTENT_TYPE::TRAVEL_EVENT_DIALOG}});
  bubble.setContentHeight(text.getContentHeight() + 2 * kAround);
  bubble.refreshLayout();
}

void EventDialog::endChoice() {
  isChoosing_ = false;
  for (const char* way : {"panMain/btnLeft", "panMain/btnRight", "panMain/panAnswers", "panMain/panCost"}) {
    get<Widget>(*_root, way).setVisible(false);
  }
}

void EventDialog::showGains(const std::vector<Triple>& gains) {
  auto& list = get<engine::ListView>(*_root, "panMain/lvGains");
  list.setVisible(!gains.empty());
  showRewards(list, get<Widget>(*_root, "panMain/panItem"), gains);
}

/// A tap beside the window closes it once the visitor has his answer.
void EventDialog::onTouchEnded(const engine::Touch& touch) {
  if (!isChoosing_) UIer::onTouchEnded(touch);
}
