/*
 * Shows an event in a window: a background, one or more figures, a speech bubble and something to
 * choose. `showScene` fills all of it and sets `isChoosing_`, and a tap on a button or an answer
 * ends in `choose`. `endChoice` and `showGains` are for what follows, when the ways to choose go
 * and the rewards take their turn. While `isChoosing_` is set, touches on the screen aren't passed
 * on to the base class.
 */
#include "ui/common/EventDialog.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "types/ContentType.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/WardsCom.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

namespace {

/// Seen from the waist up, which stands on the lower edge of the place.
void showFigure(Widget& place, const std::string& spine, float scale) {
  const auto figure = std::make_shared<Actor>(spine, Actor::Params{.ani = "idle", .scale = scale});
  place.addChild(figure);
  engine::Vec2 waist;
  // Without a skeleton the waist stays at 0, and the figure's own origin stands on the edge.
  if (auto* const skeleton = figure->getSkeleton()) waist = skeleton->getBonePosition("half_body");
  // In a place 200 wide, a waist at (5, 120) puts the figure at (95, -120), so what is below the
  // waist hangs under the edge.
  figure->setPosition(engine::Vec2{place.getContentWidth() / 2, 0} - waist);
}

// A spine wins over a picture. The old figure is removed first, and an actor with neither leaves
// the place empty, without a name plate if he has no name.
void showActor(Widget& place, const EventActor& actor, float scale) {
  Widget& figure = get<Widget>(place, "panFigure");
  figure.removeAllChildren();
  auto& picture = get<engine::ImageView>(place, "img");
  picture.setVisible(actor.spine.empty() && !actor.picture.empty());
  if (picture.isVisible()) picture.loadTexture(actor.picture);
  if (!actor.spine.empty()) showFigure(figure, actor.spine, scale);
  Widget& plate = get<Widget>(place, "panName");
  plate.setVisible(!actor.name.empty());
  write(plate, {{"txt", actor.name}});
}

}  // namespace

// `ground` holds the name of the picture and the point that comes to the origin: ["a", 30, 50]
// loads battle/bg/a.png and moves it to (-30, -50).
void showGround(engine::ImageView& image, const engine::Value& ground) {
  image.loadTexture(engine::formatText("battle/bg/%s.png", ground[0].print()));
  image.setPosition({-static_cast<float>(ground[1].toReal()), -static_cast<float>(ground[2].toReal())});
}

EventDialog::EventDialog(const std::string& className, BaseCom* owner, const std::string& layout)
    : UIer(className, owner) {
  loadFullCsb(layout);
  setViewType(ViewType::partScr);
  constexpr double kRest = 1;  // who taps in anger answers once
  // The two buttons of an offer and the first two answers stand for the same choices, so `choose`
  // needn't know which of them was shown.
  const struct {
    const char* widget;
    Choice choice;
  } ways[] = {{"panMain/btnLeft", Left},
              {"panMain/btnRight", Right},
              {"panMain/panAnswers/pan_1", Left},
              {"panMain/panAnswers/pan_2", Right},
              {"panMain/panAnswers/pan_3", Third}};
  for (const auto& [name, choice] : ways) {
    Widget& widget = get<Widget>(*root_, name);
    const auto answer = [this, choice, &widget] {
      // The widget is put to rest before `choose` runs, so a second tap within the second can't
      // choose again through it.
      delayButtonTouch(widget, kRest);
      choose(choice);
    };
    bindClickFunc(widget, {this, answer});
  }
}

void EventDialog::showScene(const EventScene& scene) {
  showGround(get<engine::ImageView>(*root_, "panMain/panGround/img"), scene.ground);
  write(*root_, {{"panMain/txtTitle", scene.title}});
  describe(scene.desc);
  showActors(scene.actors);
  say(scene.words);

  const bool hasAnswers = std::ranges::any_of(scene.answers, [](const auto& each) { return !each.empty(); });
  // A scene with neither answers nor an offer leaves this false, and then a touch goes to the base
  // class.
  isChoosing_ = hasAnswers || scene.offer;
  get<Widget>(*root_, "panMain/panAnswers").setVisible(hasAnswers);
  // Two answers fit the window as it is; it grows for a third that has words.
  if (scene.answers.size() > 2 && !scene.answers[2].empty()) makeRoomForThird();
  fillPlaces(*root_, "panMain/panAnswers/pan_", scene.answers, [](Widget& place, const std::string& answer) {
    place.setVisible(!answer.empty());
    write(place, {{"txt", answer}});
  });
  Widget& no = get<Widget>(*root_, "panMain/btnLeft");
  Widget& yes = get<Widget>(*root_, "panMain/btnRight");
  for (Widget* button : {&no, &yes}) button->setVisible(scene.offer.has_value());
  Widget& price = get<Widget>(*root_, "panMain/panCost");
  price.setVisible(scene.offer && scene.offer->price);
  if (scene.offer) {
    // An empty label leaves the button with the title it already has.
    if (!scene.offer->no.empty()) setTitleString(no, scene.offer->no);
    if (!scene.offer->yes.empty()) setTitleString(yes, scene.offer->yes);
    if (scene.offer->price) addToolAttr(price, *scene.offer->price, ItemTap::getWay);
  }
  // The list waits for `showGains`, which shows it when there is something in it.
  get<Widget>(*root_, "panMain/lvGains").setVisible(false);
}

void EventDialog::makeRoomForThird() {
  constexpr float kAnswer = 76;
  Widget& window = get<Widget>(*root_, "panMain");
  // The window's parts are laid out again after it has grown, so that they follow its new height.
  window.setContentHeight(window.getContentHeight() + kAnswer);
  window.refreshLayout();
}

void EventDialog::showActors(const std::vector<EventActor>& actors) {
  constexpr float kAlone = 0.6F;
  constexpr float kAmongThree = 0.4F;
  const bool isGroup = actors.size() > 1;
  Widget& alone = get<Widget>(*root_, "panMain/panGround/panAlone");
  Widget& group = get<Widget>(*root_, "panMain/panGround/panGroup");
  alone.setVisible(!isGroup);
  group.setVisible(isGroup);
  if (isGroup) {
    fillPlaces(group, "actor", actors,
               [](Widget& place, const EventActor& actor) { showActor(place, actor, kAmongThree); });
  } else {
    // With no actors an empty one is shown, which clears the figure, the picture and the name.
    showActor(get<Widget>(alone, "actor"), actors.empty() ? EventActor{} : actors.front(), kAlone);
  }
}

void EventDialog::say(const std::string& words) {
  constexpr float kLine = 34;
  constexpr float kAround = 20;
  // Both bubbles get the words, although one of the two groups is hidden, so this doesn't depend
  // on which one `showActors` chose.
  for (const char* place : {"panMain/panGround/panAlone/panBubble", "panMain/panGround/panGroup/panBubble"}) {
    Widget& bubble = get<Widget>(*root_, place);
    Widget& text = get<Widget>(bubble, "panText");
    bubble.setVisible(!words.empty());
    text.removeAllChildren();
    // The height goes back to one line before the new words come, so that a long speech before
    // doesn't leave the bubble too high. Afterwards it is read again: a text of 34 makes a bubble
    // of 74.
    text.setContentHeight(kLine);
    Game->richTextUtil->createByParams(text, {.content = words,
                                              .richtext_type = E_CONTENT_TYPE::TRAVEL_EVENT_DIALOG,
                                              .content_seq = {E_CONTENT_TYPE::TRAVEL_EVENT_DIALOG}});
    bubble.setContentHeight(text.getContentHeight() + 2 * kAround);
    bubble.refreshLayout();
  }
}

void EventDialog::describe(const std::string& desc) { write(*root_, {{"panMain/txtDesc", desc}}); }

void EventDialog::endChoice() {
  // From here on touches on the screen reach the base class again.
  isChoosing_ = false;
  for (const char* way : {"panMain/btnLeft", "panMain/btnRight", "panMain/panAnswers", "panMain/panCost"}) {
    get<Widget>(*root_, way).setVisible(false);
  }
}

void EventDialog::showGains(const std::vector<Triple>& gains) {
  auto& list = get<engine::ListView>(*root_, "panMain/lvGains");
  // Nothing gained hides the list instead of showing an empty one.
  list.setVisible(!gains.empty());
  showRewards(list, get<Widget>(*root_, "panMain/panItem"), gains);
}

void EventDialog::showGains(const engine::Value& records) {
  // The records are shown as rewards first. Then those marked as a card also open the recruit
  // screen, one call for each, with the attendant that belongs to the card's `tid`; `isHave`
  // decides whether chips are shown there.
  showGains(gainsOf(records));
  for (const engine::Value& record : records.items()) {
    if (record["isCard"].toInt() == 0) continue;
    Game->wardsCom->openRecruitSucceedUI(ToolDB::getCardToAttendantId(record["tid"].toInt<int>()),
                                         {.is_show_chip = record["isHave"].toInt() != 0});
  }
}

void EventDialog::onTouchEnded(const engine::Touch& touch) {
  if (!isChoosing_) UIer::onTouchEnded(touch);
}
