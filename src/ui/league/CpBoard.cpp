/*
 * Shows how long a pair still sits together and claims its awards as they fall due. `update`
 * drives it: while the player is in a pair it reads the passed time and the highest award paid
 * from `LeagueDB`, redraws boxes and bar, and lets `claimNext` send at most one request at a time.
 * A paid award goes through `onClaimed` to the box show or straight to `onPaid_`.
 */
#include "ui/league/CpBoard.h"

#include <algorithm>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "rules/Pairing.h"
#include "ui/common/BoxShow.h"
#include "ui/common/Clicks.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetLooks.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"

using engine::get;
using engine::Widget;

namespace {

/// The last award has none.
constexpr int kBoxes = 3;

const std::vector<Triple>& awardOf(int award) {
  return getPairAward(award, Game->leagueDB->getCurLeagueLv());
}

/// The first box stands at the beginning of the bar, the last at its end.
double shareOf(double passed) {
  if (passed <= getPairTime(1)) return 0;
  if (passed > getPairTime(kBoxes)) return 1;
  const int next = passed <= getPairTime(2) ? 2 : 3;
  const double since = passed - getPairTime(next - 1);
  // Each stretch between two boxes takes half the bar, however long it lasts. With boxes at 10, 30
  // and 70, a passed time of 20 gives 0.5 * (0 + 10 / 20) = 0.25, and 40 gives 0.5 * (1 + 10 / 40)
  // = 0.625.
  return 0.5 * (next - 2 + since / (getPairTime(next) - getPairTime(next - 1)));
}

}  // namespace

CpBoard::CpBoard(Widget& board, Widget& stage, engine::Callback onPaid)
    : board_(board), stage_(stage), onPaid_(std::move(onPaid)) {
  for (int award = 1; award <= kBoxes; ++award) {
    // Looks the award up at the click, as it depends on the league's level at that time.
    const auto look = [award] { Game->tinyCom->openBoxView({.lst = awardOf(award), .bBtnVisible = false}); };
    bindClickFunc(getBox(award), {this, look});
    write(getBox(award),
          {{"panDue/txtDue",
            stringCfgCom.contentfmt("leagua_cp_tips6", TimeEx::timeFormatStr(getPairTime(award)))}});
  }
}

Widget& CpBoard::getBox(int award) const {
  return get<Widget>(board_, engine::formatText("bar/box%d", award));
}

void CpBoard::showAt(engine::Vec2 point) {
  board_.setPosition(point);
  board_.setVisible(true);
  showBoxes();
  showTime(Game->leagueDB->getCurCpPassTime());
}

void CpBoard::hide() { board_.setVisible(false); }

void CpBoard::showBoxes() {
  const int claimed = Game->leagueDB->getMaxCurMaxAwardId();
  for (int award = 1; award <= kBoxes; ++award)
    setBoxState(getBox(award), award <= claimed ? BoxState::Got : BoxState::CantGet);
}

void CpBoard::update() {
  if (!Game->leagueDB->isMyInLeagueCp()) return;
  const double passed = Game->leagueDB->getCurCpPassTime();
  showBoxes();
  showTime(passed);
  claimNext(passed);
}

void CpBoard::showTime(double passed) {
  write(board_, {{"panTime/txtTime", TimeEx::timeFormatStr(std::max(getPairLength() - passed, 0.0))}});
  get<engine::LoadingBar>(board_, "bar").setPercent(static_cast<float>(shareOf(passed) * 100));
}

/// One after another: the server tells which have been paid before it answers. After the last one they part.
void CpBoard::claimNext(double passed) {
  const int award = Game->leagueDB->getMaxCurMaxAwardId() + 1;
  const bool isOver = award > kPairAwards;
  // While a request is under way the calls of each second end here, so no award is asked for
  // twice. The pair is ended only more than one second after its full length.
  if (isClaiming_ || passed <= (isOver ? getPairLength() + 1 : getPairTime(award))) return;
  isClaiming_ = true;
  const engine::Callback giveUp{this, [this] { isClaiming_ = false; }};
  if (isOver) return Game->leagueCom->stopLeagueCp(giveUp);
  const auto onReply = [this, award](const engine::Value& reply) {
    isClaiming_ = false;
    // A refused reply only frees the flag, so that a later `update` may ask again.
    if (!isRefused(reply)) onClaimed(award);
  };
  Game->leagueCom->reqLeagueGetAward(award, {this, onReply}, giveUp);
}

/// Nobody would see it behind another screen.
void CpBoard::onClaimed(int award) {
  if (!Game->uiManager->isHasPopUi() && award <= kBoxes) {
    openBox(award);
  } else {
    onPaid_();
  }
}

void CpBoard::openBox(int award) {
  Widget& box = getBox(award);
  box.setVisible(false);
  // The box comes back, and `onPaid_` is called, only when the show has closed.
  const auto close = [this, &box] {
    box.setVisible(true);
    onPaid_();
  };
  playBoxShow(stage_, {.rewards = awardOf(award),
                       .box = award == kBoxes ? "travel16" : "travel15",
                       .from = box.getWorldPosition(),
                       .onClosed = {this, close}});
}
