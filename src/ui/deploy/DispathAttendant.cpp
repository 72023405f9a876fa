/*
 * Lists the player's companions and lends the chosen one to the league. The constructor fills the
 * list once, and showCompanion() draws each row and ties its button to lend(). That sends the
 * request through leagueCom; the answer asks for the league's help list anew and closes the screen
 * if it still exists. The rows aren't redrawn after lending, since the screen goes away.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/AttendantType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Which companion the player lends to his league.
class DispathAttendant : public UIer {
 public:
  DispathAttendant();

 private:
  void showCompanion(Widget& row, const AttendantPtr& companion);
  void lend(int companion);
};

/// In brackets, such as "[物攻]".
std::string typeOf(const AttendantData& companion) {
  return stringCfgCom.content("deploy_type_" + std::to_string(companion.type));
}

DispathAttendant::DispathAttendant() : UIer("DispathAttendant", Game->deployCom) {
  loadFullCsb("ui/deploy/dispathAttendant.csb");
  setViewType(ViewType::partScr);
  const auto show = [this](Widget& row, const AttendantPtr& companion) { showCompanion(row, companion); };
  showList(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/panItem"),
           Game->attendantDB->getAttendantsList(), {this, show});
}

void DispathAttendant::showCompanion(Widget& row, const AttendantPtr& companion) {
  showCompanionCard(get<Widget>(row, "panCard"), *companion, {.showsStar = true, .isOther = true});
  write(row, {{"labName", companion->name},
              {"labLevel", getLevelStr(*companion)},
              {"labType", typeOf(*companion)},
              {"labPower", std::to_string(DeployDB::getAttendBaseDeloyPower(*companion))}});
  // The mark and the button exclude each other, so a companion who is already lent can't be chosen
  // again from this list.
  const bool isLent = Game->leagueDB->isMyDispathAttendant(companion->tid);
  get<Widget>(row, "img_yipaiqian").setVisible(isLent);
  get<Widget>(row, "btnSelect").setVisible(!isLent);
  // The id is copied into the handler, which runs long after the reference to the companion has
  // ended.
  bindWidgetList(row, {{"btnSelect", {this, [this, tid = companion->tid] { lend(tid); }}}});
}

/// The list is asked for anew whatever the server says, also when this screen has gone.
void DispathAttendant::lend(int companion) {
  // The answer can come after the player has closed the screen. A weak reference lets the handler
  // find that out, where a captured this would dangle.
  const engine::Weak<UIer> screen(this);
  const auto close = [screen](const engine::Value&) {
    Game->leagueCom->reqGetLeagueHelpInfo();
    if (screen) screen->destroy();
  };
  // The handler is tied to deployCom and not to this screen, so closing the screen doesn't take
  // the refresh of the help list with it.
  Game->leagueCom->reqLeagueHelp(companion, {Game->deployCom, close});
}

}  // namespace

static const ScreenEntry dispathAttendantEntry("ui.deploy.DispathAttendant", "DispathAttendant",
                                               [] { Game->deployCom->openDispathAttendUI(); });

void DeployCom::openDispathAttendUI() { std::make_shared<DispathAttendant>()->addToScene(); }
