/*
 * Lets a new player pick a gender and a name, and sends both to the server. The constructor sets
 * up a figure for each gender, and lead flies the flame to its starting place before it makes a
 * first choice by chance. A choice runs through onSelectClicked, which sends the flame to the
 * figure, and then showChosen, which dims the figure left and lights the new one. gender_ is 0
 * until the first choice, and confirming does nothing before that. An accepted role raises
 * create_role_event and leads on to the next scene.
 */
#include <array>
#include <string>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/TextField.h"
#include "framework/RadioDecorator.h"
#include "framework/TextInput.h"
#include "types/GlobalEvent.h"
#include "ui/common/Actor.h"
#include "ui/common/ColorComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/role/RoleName.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;
namespace action = engine::action;

namespace {

/// A new player chooses who he is: man or woman, and a name. A flame flies to the figure that he chooses.
class SelectSexual : public UIer {
 public:
  SelectSexual();

 private:
  /// What belongs to a gender.
  struct Choice {
    CheckBox* box = nullptr;
    std::shared_ptr<Actor> figure;
  };

  Choice makeChoice(int gender);
  // Anything but 2 falls to the first choice, 0 too, so a caller must rule out 0 itself, as
  // showChosen does.
  Choice& choiceOf(int gender) { return choices_[gender == 2 ? 1 : 0]; }
  void lead();
  void onSelectClicked(int gender);
  void showChosen(int before);
  void onRandomClicked();
  void onConfirmClicked();

  std::shared_ptr<Widget> panel_;
  std::shared_ptr<Widget> panFire_;
  std::shared_ptr<Widget> shield_;
  std::shared_ptr<Widget> btnConfirm_;
  std::shared_ptr<engine::TextField> txtname_;
  std::shared_ptr<Actor> flame_;
  RadioDecorator* genders_ = nullptr;
  std::array<Choice, 2> choices_;
  int gender_ = 0;  // none yet
  int draws_ = 0;
};

constexpr float kFigureScale = 0.72F;

SelectSexual::SelectSexual() : UIer("SelectSexual", Game->playerCom) {
  loadFullCsb("ui/role/selectSexual.csb");
  bindWidgetList(*root_, {
                             {"panel", panel_},
                             {"panel/panFire", panFire_},
                             {"shield", shield_},
                             {"panel/btnConfirm", btnConfirm_, {this, [this] { onConfirmClicked(); }}},
                             {"panel/Pan_quming/txtname", txtname_},
                             {"panel/Pan_quming/board/icon", {this, [this] { onRandomClicked(); }}},
                         });
  TextInput::of(*txtname_);
  flame_ = std::make_shared<Actor>("uieffect/genderFire/skeleton", Actor::Params{.ani = "1", .scale = 0.5F});
  panFire_->addChild(flame_);
  choices_ = {makeChoice(1), makeChoice(2)};
  genders_ = &RadioDecorator::decorate(
      *panel_, {.callback = {this, [this](CheckBox& box, bool) { onSelectClicked(box.getTag()); }}});
  // Locked until the flame has reached its starting place; lead unlocks it.
  genders_->setEnabled(false);
  get<Widget>(*root_, "cover").runAction(action::sequence({action::fadeOut(2), action::hide()}));
  lead();
}

SelectSexual::Choice SelectSexual::makeChoice(int gender) {
  auto& box = get<CheckBox>(*panel_, "cb" + std::to_string(gender));
  auto& stand = get<Widget>(box, "panAnim");
  const auto figure = std::make_shared<Actor>(PlayerDB::getMoveFigureSpine(gender),
                                              Actor::Params{.ani = "idle", .scale = kFigureScale});
  figure->setPosition({stand.getContentWidth() / 2, 0});
  stand.addChild(figure);
  ColorComp::decorate(*figure).setAttr(ColorComp::k, 0);
  get<Widget>(box, "logo/name").setOpacity(0);
  return {&box, figure};
}

/// Chance makes the first choice, so that nobody waits for the player to guess what to tap.
void SelectSexual::lead() {
  const int gender = static_cast<int>(engine::randomSource().whole(1, 2));
  flame_->changeAnimation(std::to_string(gender), true);
  const auto choose = [this, gender] {
    genders_->setEnabled(true);
    genders_->setRadioSelected(gender);
  };
  // The first choice waits until the flight of 1 second is over and then goes through the radio
  // group, so it takes the same path as a tap.
  panFire_->runAction(action::sequence(
      {action::moveTo(1, get<Widget>(*panel_, "panPos").getPosition()), action::call({this, choose})}));
}

void SelectSexual::onSelectClicked(int gender) {
  // gender_ changes at once, though the picture follows 0.4 seconds later. The old value travels
  // with the callback, because by then gender_ no longer tells which figure to dim.
  const int before = std::exchange(gender_, gender);
  // Only showChosen hides the shield again, so each flight has to end there.
  shield_->setVisible(true);
  // moveTo works in the coordinates of the flame's parent, panel_, while pointFire sits inside a
  // box, so its place is taken through world coordinates.
  const engine::Vec2 place =
      panel_->convertToNode(get<Widget>(*choiceOf(gender).box, "pointFire").getWorldPosition());
  panFire_->runAction(action::sequence({action::moveTo(0.4, place, action::backIn),
                                        action::call({this, [this, before] { showChosen(before); }})}));
}

void SelectSexual::showChosen(int before) {
  constexpr double kFrame = 1.0 / 24;
  constexpr float kStep = 48.0F / 255;
  constexpr double kLogoFade = 0.3;
  // No figure is left behind at the first choice. Without this test choiceOf(0) would yield gender
  // 1 and dim a figure, perhaps the very one just chosen.
  if (before != 0) {
    const Choice& left = choiceOf(before);
    ColorComp::decorate(*left.figure).play({{.t = 0}, {.t = 0.125, .k = 0.67F}, {.t = 0.375, .k = 0}});
    left.box->setZOrder(0);
    get<Widget>(*left.box, "logo/name").runAction(action::fadeOut(kLogoFade));
  }
  shield_->setVisible(false);
  flame_->changeAnimation(std::to_string(gender_), true);
  const Choice& chosen = choiceOf(gender_);
  // The nine keys lie 1/24 apart and end at 8/24, about 0.33. b climbs in steps of 48/255 to
  // 144/255, is left out of the key at 4/24, and then comes down from 143/255 through 95/255 to
  // 48/255.
  ColorComp::decorate(*chosen.figure)
      .play({{.t = 0, .k = 0},
             {.t = kFrame, .k = 0.06F, .b = kStep},
             {.t = 2 * kFrame, .k = 0.13F, .b = 2 * kStep},
             {.t = 3 * kFrame, .k = 0.19F, .b = 3 * kStep},
             {.t = 4 * kFrame, .k = 1, .f = 0.75F},
             {.t = 5 * kFrame, .k = 0.44F, .b = 143.0F / 255},
             {.t = 6 * kFrame, .k = 0.63F, .b = 95.0F / 255},
             {.t = 7 * kFrame, .k = 0.89F, .b = kStep},
             {.t = 8 * kFrame}});
  chosen.box->setZOrder(20);
  get<Widget>(*chosen.box, "logo/name").runAction(action::fadeIn(kLogoFade));
}

/// The first time the game has its doubts.
void SelectSexual::onRandomClicked() {
  const auto draw = [this] { txtname_->setString(drawRoleName()); };
  // Counted before the dialog is answered: the second tap draws at once, even if the player turned
  // the first one down.
  if (draws_++ > 0) return draw();
  Game->tinyCom->showModalDialog(
      {.content = stringCfgCom.content("role_draw_name"), .callback2 = {this, draw}});
}

void SelectSexual::onConfirmClicked() {
  if (gender_ == 0) return;
  const std::string& name = txtname_->getString();
  if (name.empty()) return Game->tipMsg(stringCfgCom.content("role_no_name"));
  delayButtonTouch(*btnConfirm_, 1);
  Game->playerCom->c2sCreateRole(gender_, name, {this, [](const engine::Value& reply) {
                                                   // A refusal leaves the screen with its gender and
                                                   // name as they were, so the player can try again.
                                                   if (isRefused(reply)) return;
                                                   Game->dispatchCustomEvent(GlobalEvent::create_role_event);
                                                   Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
                                                 }});
}

}  // namespace

static const ScreenEntry selectSexualEntry("ui.role.SelectSexual", "SelectSexual",
                                           [] { Game->playerCom->openSelectSexual(); });

// The name asked for here must match the one the constructor hands to UIer, or a second screen
// could open over the first.
void PlayerCom::openSelectSexual() {
  if (!Game->uiManager->isOpen("SelectSexual")) std::make_shared<SelectSexual>()->addToScene();
}
