/*
 * Lists one rank for each hundred of ids, up to the one that follows the player's own, and shows
 * the conditions and rewards of the selected one. selected_ drives both halves: a click changes it
 * and calls showRanks, which redraws the rows and ends in showDetail. Taking a reward moves the
 * selection on to the next rank that has one waiting, and draws again by the same path.
 */
#include <algorithm>
#include <sstream>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "data/AttrCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// The division drops the last two digits: a player at 305 has 3 * 100 = 300 as his own rank.
bool isOwnRank(int rank) { return rank == Game->playerDB->getCurDHId() / 100 * 100; }

/// The ranks up to the player's next one, each with a reward that he takes once.
class WorshipUI : public UIer {
 public:
  WorshipUI();

 private:
  static std::vector<int> getShowDHList();
  void showRanks();
  void showRank(Widget& cell, int rank);
  void showDetail();
  void take();

  int selected_;
  bool hasJumped_ = false;
};

WorshipUI::WorshipUI() : UIer("WorshipUI", Game->playerCom) {
  const int waiting = Game->playerDB->getCurCanGetWorshipId();
  selected_ = waiting != 0 ? waiting : Game->playerDB->getCurDHId();
  loadCsb("ui/role/worship.csb");
  bindWidgetList(*root_, {{"panMain/btnGet", {this, [this] { take(); }}}});
  setViewType(ViewType::partScr);
  redrawOn({{{Cmd::dh_worship}, [this] { showRanks(); }}});
}

std::vector<int> WorshipUI::getShowDHList() {
  const int rank = Game->playerDB->getCurDHId();
  const auto next = DhConfig.next_id(rank);
  // At the last rank next_id gives 0 for want of a next one, and the list then ends at the
  // player's own.
  const auto limit = next != 0 ? next : rank;
  std::vector<int> ranks;
  for (const std::int64_t id : DhConfig.getIds()) {
    // Keeps the first id of each hundred, which works only while the ids come in rising order.
    // With 100, 101, 200, 201, 300 and a limit of 201 the list is 100, 200.
    const bool isNewSlot = ranks.empty() || id / 100 > ranks.back() / 100;
    if (isNewSlot && id <= limit) ranks.push_back(static_cast<int>(id));
  }
  return ranks;
}

void WorshipUI::showRanks() {
  const std::vector<int> ranks = getShowDHList();
  auto& list = showList(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/btnItem"),
                        ranks, {this, [this](Widget& cell, const int& rank) { showRank(cell, rank); }});
  // Jumps at the first drawing only; later redraws, such as the one after a click, don't pull the
  // list away from where the player has scrolled it.
  if (!std::exchange(hasJumped_, true)) {
    const auto waiting =
        std::ranges::find_if(ranks, [](int rank) { return Game->playerDB->isCanGetWorship(rank); });
    const auto first = waiting != ranks.end() ? waiting : std::ranges::find(ranks, selected_);
    if (first != ranks.end()) list.jumpToItem(first - ranks.begin());
  }
  showDetail();
}

void WorshipUI::showRank(Widget& cell, int rank) {
  Widget& button = get<Widget>(cell, "btn");
  setTitleString(button, DhConfig.name(rank));
  changeEnabled(button, rank != selected_);
  get<Widget>(cell, "imgRed").setVisible(Game->playerDB->isCanGetWorship(rank));
  get<Widget>(cell, "imgSelf").setVisible(isOwnRank(rank));
  const auto select = [this, rank] {
    selected_ = rank;
    showRanks();
  };
  bindClickFunc(button, {this, select});
}

void WorshipUI::showDetail() {
  const auto* rank = DhConfig.find(selected_);
  if (!rank) return;
  std::vector<std::string> conditions;
  for (const Triple& condition : rank->up_cdn) {
    const AttrData data = Game->attrCom->getAttrData(condition);
    conditions.push_back(data.name + "：" + data.num);
  }
  // ex_cdn decides whether there are extra conditions, and ex_cdn_des2 gives their words, one row
  // for each line of text.
  if (!rank->ex_cdn.empty()) {
    std::istringstream lines(rank->ex_cdn_des2);
    for (std::string line; std::getline(lines, line);) conditions.push_back(line);
  }
  get<engine::ImageView>(*root_, "panMain/ImgDHName").loadTexture(DhConfig.name_res(selected_));
  showList(get<engine::ScrollView>(*root_, "panMain/lv_condition"),
           get<Widget>(*root_, "panMain/panCondition"), conditions,
           {this, [](Widget& cell, const std::string& text) {
              write(cell, {{"txt", text}});
            }});
  showRewards(get<engine::ListView>(*root_, "panMain/lv_worship"), get<Widget>(*root_, "panMain/panItem"),
              rank->worship);
  // The got mark is for the player's own rank alone, so another rank with nothing to take shows
  // neither button nor mark.
  const bool canTake = Game->playerDB->isCanGetWorship(selected_);
  get<Widget>(*root_, "panMain/btnGet").setVisible(canTake);
  get<Widget>(*root_, "panMain/imgGot").setVisible(!canTake && isOwnRank(selected_));
}

void WorshipUI::take() {
  const auto showNext = [this](const engine::Value&) {
    // With no further reward waiting, the selection stays on the rank just asked for.
    const int waiting = Game->playerDB->getCurCanGetWorshipId();
    if (waiting != 0) selected_ = waiting;
    showRanks();
  };
  Game->playerCom->reqToGetDHWorship(selected_, {this, showNext});
}

}  // namespace

static const ScreenEntry worshipUIEntry("ui.role.WorshipUI", "WorshipUI",
                                        [] { Game->playerCom->openWorshipUI(); });

// The constructor reads at once which reward is waiting, so the worship list is requested first
// and the window is made in the callback.
void PlayerCom::openWorshipUI() {
  reqToGetWorshipList(opening([] { std::make_shared<WorshipUI>()->addToScene(); }));
}
