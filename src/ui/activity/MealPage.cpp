/*
 * Shows the meals of the day, each in its panel, and lets the player eat them, free while they are
 * served and for gold once they are over. A tap goes to take, which may ask first, then to eat and
 * the server; onServed plays the scene, and after it, or after a refusal or a time-out, endMeal
 * cleans up. Between eat and endMeal isEating_ blocks both a second meal and any redraw. Meals are
 * numbered from 1 in the order of mealsOfDay, and panels, requests and records share that number.
 */
#include <string>

#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Meals.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"

using engine::get;
using engine::Widget;

namespace {

constexpr const char* kWaits = "tpm_shuzuo";
constexpr const char* kEats = "tpm_chitang";

/// Meals that bring mana. While one is eaten the page stays as it is, and what it has brought is told
/// afterwards.
class MealPage : public UIer {
 public:
  MealPage();

 private:
  void onSecondEvent() override;
  void showMeals();
  void showMeal(Widget& panel, const Meal& meal, int number);
  void seat(const char* figure);

  void take(int number);
  void eat(int number);
  void onServed(int number);
  void endMeal();

  bool isEating_ = false;
  // No minute of the day is -1, so the first comparison always differs.
  int shownMinute_ = -1;
  Hold gains_;
};

MealPage::MealPage() : UIer("MealPage", Game->actCom) {
  loadCsb("ui/activity/GetManaView.csb");
  showActHeader(get<Widget>(*root_, "header"), E_ACT_ID::MEALS);
  get<Widget>(*root_, "panTable/panBubble").attach<BubbleComp>(220.0F);
  seat(kWaits);
  redrawOn({{{Cmd::meals, Cmd::meal}, [this] { showMeals(); }}});
  scheduleUpdate();
}

/// Meals begin and end with the minute.
void MealPage::onSecondEvent() {
  // Whole minutes are compared, so the clock causes one redraw a minute and not one a second.
  const int minute = TimeUtil->getTodaySecond() / 60;
  if (minute != shownMinute_) showMeals();
}

void MealPage::showMeals() {
  // Leaves before the minute is noted. A minute that changes during a meal therefore still counts
  // as not shown, and the next second event after the meal would catch it.
  if (isEating_) return;
  shownMinute_ = TimeUtil->getTodaySecond() / 60;
  int number = 0;
  fillPlaces(*root_, "pan", mealsOfDay(),
             [&](Widget& panel, const Meal& meal) { showMeal(panel, meal, ++number); });
}

void MealPage::showMeal(Widget& panel, const Meal& meal, int number) {
  const ActivityDB& meals = Game->actCom->getDB();
  const int second = TimeUtil->getTodaySecond();
  const bool isTaken = meals.hasGot(number);
  const bool isSpecial = meals.getSpecialIndex() == number;
  // A taken meal looks eaten even if it was the special one; the picture by number is the last
  // choice.
  const std::string dish = isTaken     ? "gameres/active/other_yc02.png"
                           : isSpecial ? "gameres/active/other_yc02_1.png"
                                       : engine::formatText("gameres/active/meal_%d.png", number);
  fitIconSize(get<engine::ImageView>(panel, "imgDish"), dish);
  // Neither taken, served nor over, so its time is still ahead. Such a meal shows a note and
  // neither button.
  const bool isComing = !isTaken && !meal.isServed(second) && !meal.isOver(second);
  // Start and end are minutes of the day: 750 is written as 12:30.
  write(panel, {{"txtTime", engine::formatText("%02d:%02d-%02d:%02d", meal.start / 60, meal.start % 60,
                                               meal.end / 60, meal.end % 60)},
                {"txtMana", stringCfgCom.contentfmt("act_meal_mana", isSpecial ? kSpecialMana : meal.mana)},
                {"txtState", isTaken    ? stringCfgCom.content("act_meal_eaten")
                             : isComing ? stringCfgCom.content("act_meal_coming")
                                        : ""}});
  Widget& free = get<Widget>(panel, "btn");
  Widget& missed = get<Widget>(panel, "btn2");
  free.setVisible(!isTaken && meal.isServed(second));
  missed.setVisible(!isTaken && meal.isOver(second));
  setTitleString(missed, stringCfgCom.contentfmt("act_meal_price", meal.price));
  // Both buttons do the same. What a tap costs is decided in take by the clock at that moment, not
  // by the button that was visible.
  const engine::Callback onTap{this, [this, number] { take(number); }};
  bindWidgetList(panel, {{"btn", onTap}, {"btn2", onTap}});
}

/// The companion of the road, at her desk.
void MealPage::seat(const char* figure) {
  constexpr float kSize = 0.42F;
  Widget& place = get<Widget>(*root_, "panTable/panAnim");
  // The old figure goes first, or the waiting and the eating one would stand on top of each other.
  place.removeAllChildren();
  if (const auto companion = Spine::create(figure, {.scale = kSize})) place.addChild(companion);
}

// --- meals ---

/// One that is over costs gold, also when it has ended just now.
void MealPage::take(int number) {
  // Number 1 is the entry at index 0, so a number below 1 must not get here.
  const Meal& meal = mealsOfDay()[static_cast<std::size_t>(number) - 1];
  if (!meal.isOver(TimeUtil->getTodaySecond())) return eat(number);
  // The lambdas copy what they need from the meal, since they can run after this method has
  // returned.
  const auto canPay = [price = meal.price] {
    if (static_cast<double>(Game->currencyDB->getGoldAndDiamond()) >= price) return true;
    Game->rcgCom->showRcgTips();
    return false;
  };
  const auto text = [price = meal.price, mana = meal.mana, number] {
    const bool isSpecial = Game->actCom->getDB().getSpecialIndex() == number;
    return stringCfgCom.contentfmt("act_mana_tips", price, isSpecial ? kSpecialMana : mana);
  };
  // Looks at the clock and the record anew. It turns false once the meal has been taken, or after
  // midnight, when the seconds of the day start again and the meal is no longer over.
  const auto isMissed = [meal, number] {
    return meal.isOver(TimeUtil->getTodaySecond()) && !Game->actCom->getDB().hasGot(number);
  };
  Game->actCom->ask(this, {.check = canPay,
                           .holds = isMissed,
                           .text = text,
                           .send = [this, number] { eat(number); },
                           .silencedAs = ""});
}

void MealPage::eat(int number) {
  if (isEating_) return;
  // Set before the request, so that a second tap during the wait for the reply ends at the test
  // above.
  isEating_ = true;
  gains_ = Game->actCom->mealGains().wait();
  const auto onReply = [this, number](const engine::Value& reply) {
    if (isRefused(reply)) return endMeal();
    onServed(number);
  };
  Game->actCom->c2sGetMana(number, {this, onReply}, {this, [this] { endMeal(); }});
}

// The panel is changed by hand, because showMeals does nothing while a meal is being eaten. The
// bubble and the delay use the same duration, so the words last as long as the scene.
void MealPage::onServed(int number) {
  constexpr double kMeal = 4.6;
  Widget& panel = get<Widget>(*root_, engine::formatText("pan%d", number));
  for (const char* button : {"btn", "btn2"}) get<Widget>(panel, button).setVisible(false);
  fitIconSize(get<engine::ImageView>(panel, "imgDish"), "gameres/active/other_yc02.png");
  seat(kEats);
  if (Game->actCom->getDB().getSpecialIndex() == number) {
    get<Widget>(*root_, "panTable/panBubble")
        .getPart<BubbleComp>()
        ->speak(stringCfgCom.content("act_meal_special"), kMeal);
  }
  const auto rise = [this] {
    seat(kWaits);
    endMeal();
  };
  doSthDelay({this, rise}, kMeal);
}

void MealPage::endMeal() {
  // Cleared before showMeals, which would otherwise return at once and leave the buttons hidden.
  isEating_ = false;
  gains_.release();
  showMeals();
  // Sent after a refusal or a time-out as well, since those end here too.
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity");
}

}  // namespace

void activity_pages::openMeals(engine::Node& place) { std::make_shared<MealPage>()->addToPage(place); }
