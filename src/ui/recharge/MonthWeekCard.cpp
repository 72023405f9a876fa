/*
 * Sells the month card and the week card, and explains what the month card brings. The constructor
 * fills in the benefits once, while showCards runs again whenever the state of the cards or the
 * player's payments change. Each panel joins the product's fixed data with the end time kept in
 * RechargeDB, and a tap hands the product to RechargeCom::buyCard. Beside this a speech bubble
 * talks in a loop that speak keeps going.
 */
#include <algorithm>
#include <cmath>
#include <string>

#include "GameClass.h"
#include "config/Products.h"
#include "config/RechargeConfig.h"
#include "config/TaskDailyConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/recharge/RechargeCom.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// What the task of the day gives to those who have the card.
std::string tellDailyGift(int card) {
  // Both conditions are needed: the event picks out the tasks for cards, the type tells the two
  // cards apart.
  const auto rewards = [card](const TaskDailyConfigRow& task) {
    return task.event == kCardEvent && task.type == card;
  };
  const auto& tasks = TaskDailyConfig.getRows();
  const auto found = std::ranges::find_if(tasks, rewards);
  // Without such a task the line in the panel is left empty.
  if (found == tasks.end()) return "";
  std::string gifts;
  for (const Triple& award : found->award) {
    const AttrData gift = Game->attrCom->getAttrData(award);
    // The separator goes before every gift but the first, so two gifts read "A×1、B×2".
    gifts += (gifts.empty() ? "" : "、") + engine::formatText("%s×%s", gift.name, gift.num);
  }
  return stringCfgCom.contentfmt("card_daily", gifts);
}

/// The two cards. The favours of the month card hold throughout the game.
class MonthWeekCard : public UIer {
 public:
  MonthWeekCard();

 private:
  void showCards();
  void showCard(const char* panel, const char* button, int product);
  void showBenefits();
  void speak(double pause);

  BubbleComp& bubble_;
};

// bubble_ is a reference and must be bound in the initialiser list, so the layout is loaded there.
// The body relies on that: it looks up widgets under root_ without loading anything itself.
MonthWeekCard::MonthWeekCard()
    : UIer("MonthWeekCard", Game->rcgCom),
      bubble_(
          get<Widget>(loadFullCsb("ui/recharge/MonthWeekCard.csb"), "panBubble").attach<BubbleComp>(300.0F)) {
  setViewType(ViewType::partScr);
  // Notes the visit in the daily record that getMonthCardRed asks about, and has the HUD drawn
  // anew.
  Game->rcgCom->setMonthCardRed();
  showBenefits();
  redrawOn({{{Cmd::top_up_state, GlobalEvent::ON_RCG_SUCCESS}, [this] { showCards(); }}});
  constexpr double kFirstPause = 3;
  speak(kFirstPause);
}

void MonthWeekCard::showCards() {
  showCard("panMain/month", "btnMonth", kMonthCard);
  showCard("panMain/week", "btnWeek", kWeekCard);
}

void MonthWeekCard::showCard(const char* place, const char* button, int id) {
  constexpr double kDay = 86400;
  const Product* card = findProduct(id);
  if (!card) return;
  // A card that was never bought has the time -1, which makes this far below zero and so not
  // running.
  const double left = Game->rcgCom->getDB().getDataByType(card->type).time - TimeUtil->getCurTimeStamp();
  const bool isRunning = left > 0;
  Widget& panel = get<Widget>(*root_, place);
  write(panel, {{"txtName", card->gold_desc},
                {"txtNow", stringCfgCom.contentfmt("card_now", card->diamond)},
                {"txtDaily", tellDailyGift(card->type)},
                {"txt", stringCfgCom.contentfmt("rcg_card_left", std::ceil(left / kDay))}});
  // The text was written above even for a card that isn't running, where its number of days means
  // nothing; hiding it keeps that from being seen. For a running card a started day counts in
  // full: 90000 seconds are 1.04 days and show as 2.
  get<Widget>(panel, "txt").setVisible(isRunning);
  get<Widget>(panel, "img1").setVisible(isRunning);
  Widget& buy = get<Widget>(panel, button);
  buy.setVisible(!isRunning);
  setTitleString(buy, stringCfgCom.contentfmt("rcg_price", card->rmb));
  // The callback keeps its own copy of the product, so it doesn't depend on the pointer found
  // above.
  bindClickFunc(buy, {this, [card = *card] { Game->rcgCom->buyCard(card); }});
}

void MonthWeekCard::showBenefits() {
  int number = 0;
  fillPlaces(get<Widget>(*root_, "panMain/month/item"), "cell", RechargeConfig.ext(kMonthCard),
             [&number](Widget& cell, std::int64_t icon) {
               // Texts are numbered from 1 in the order of the icons: the first cell takes
               // month_card_name1 and month_card_desc1. The tap keeps the finished string, because
               // number is gone by the time anyone taps.
               const std::string which = std::to_string(++number);
               get<engine::ImageView>(cell, "imgIcon")
                   .loadTexture("gameres/icon/recharge/" + std::to_string(icon) + ".png");
               write(cell, {{"txt", stringCfgCom.content("month_card_name" + which)}});
               bindClickFunc(
                   cell, {Game, [which] {
                            common_util::openComContentUI(stringCfgCom.content("month_card_desc" + which));
                          }});
             });
}

/// Again and again while the screen is open.
void MonthWeekCard::speak(double pause) {
  constexpr double kSpeaks = 5;
  constexpr double kRests = 4;
  const auto say = [this] {
    bubble_.speak(stringCfgCom.content("card_bubble"), kSpeaks);
    // Books the next round instead of looping. With the first pause of 3 seconds the bubble speaks
    // at about 3, 12 and 21 seconds: 5 to speak and 4 to rest in between.
    speak(kSpeaks + kRests);
  };
  doSthDelay({this, say}, pause);
}

}  // namespace

static const ScreenEntry monthWeekCardEntry("ui.recharge.MonthWeekCard", "MonthWeekCard",
                                            [] { Game->rcgCom->openMonthWeekCard(); });

void RechargeCom::openMonthWeekCard() { std::make_shared<MonthWeekCard>()->addToScene(); }
