/*
 * Shows the modal sign-up screen, whose buttons lead on through the championship's controller. The
 * player's arena rank is checked here before the request to sign up is sent. Both the number of
 * those signed up and the length of the countdown are constants here, not values from the server.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "ui/bow/BowDB.h"
#include "ui/championShip/CCChampionCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

namespace {

/// Where the best of the rank arena sign up.
class CCChampionSign : public UIer {
 public:
  CCChampionSign();

 private:
  void onSecondEvent() override;
  static void sign();

  // Zero until the first onSecondEvent, which sets it once for the life of this screen.
  double end_ = 0;  // of the time to do it
};

CCChampionSign::CCChampionSign() : UIer("CCChampionSign", Game->championCom) {
  constexpr int kSigned = 10;
  setViewType(ViewType::modal);
  loadFullCsb("ui/championShip/CCChampionSign.csb");
  bindWidgetList(*root_, {
                             {"panMain/btnSign", {this, [] { sign(); }}},
                             {"panMain/btnAward", {this, [] { Game->championCom->openAwardPanel(); }}},
                             {"panMain/btnRule", {this, [] { Game->championCom->openRulePanel(); }}},
                             {"panMain/btnList", {this, [] { Game->championCom->openSignListPanel(); }}},
                         });
  write(*root_, {{"panMain/txtCount", stringCfgCom.contentfmt("chp_signed", kSigned)}});
  scheduleUpdate();
}

void CCChampionSign::onSecondEvent() {
  constexpr double kTime = 10'000;
  const double now = TimeUtil->getCurTimeStamp();
  // The end is fixed on the first call only, so later calls count down to it: if now is 5000 at
  // first, end_ becomes 15000, and at 5600 there are 9400 left to format. A newly opened screen
  // starts with the full time again.
  if (end_ == 0) end_ = now + kTime;
  write(*root_,
        {{"panMain/txtTime", stringCfgCom.contentfmt("chp_left_time", TimeEx::Get24FormatStr(end_ - now))}});
}

void CCChampionSign::sign() {
  constexpr int kLast = 32;
  // The limit itself still passes: rank 32 sends the request, rank 33 only gets the tip.
  if (Game->bowDB->getBowSsMyRank() > kLast) {
    return Game->tipMsg(stringCfgCom.contentfmt("chp_sign_tips", kLast));
  }
  Game->championCom->reqSign();
}

}  // namespace

static const ScreenEntry ccChampionSignEntry("ui.championShip.CCChampionSign", "CCChampionSign",
                                             [] { Game->championCom->openSignPanel(); });

void CCChampionCom::openSignPanel() { std::make_shared<CCChampionSign>()->addToScene(); }
