/*
 * Fills and opens the window that presents a new rank. `openDHUpgradeUI` takes the rank that was
 * left and finds the new one through `next_id`, `makeContent` builds the widgets from both rows,
 * and the shared award window shows them. When it closes, a notice carries the old rank on, which
 * is the value that the telling of gains starts from.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "types/Jump.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

void showThings(Widget& content, const std::string& list, std::vector<Triple> things, std::size_t most) {
  // Cuts the list and never lengthens it: five things with `most` 3 become three, while two stay
  // two. A plain resize would pad a short list with empty things.
  things.resize(std::min(things.size(), most));
  showRewards(get<engine::ListView>(content, list), get<Widget>(content, "item"), things);
}

/// The window leaves before the system's screen comes: while it is open, no toast shows.
void enter(int system) {
  Game->uiManager->closeView("ComAwardContent");
  Game->gameSystemCom->jump({system});
}

void showSystem(Widget& cell, const DhRank::OpenSystem& system, std::size_t index) {
  const GameSystemData data = Game->gameSystemCom->getGameSystemData(system.id);
  get<engine::ImageView>(cell, "img").loadTexture(data.icon);
  write(cell, {{"labName", data.name}, {"labDes", system.des}});
  Widget& btnGo = get<Widget>(cell, "btnGo");
  // The guide finds the button by its place in the list, one more than the index.
  btnGo.setExData(guideKey, index + 1);
  // Only the id is copied into the callback, because the tap comes long after this call and
  // `system` is a mere reference.
  bindClickFunc(btnGo, {Game->playerCom, [id = system.id] { enter(id); }});
}

/// The old rank beside the new one, the systems that this one opens, and what it brings.
std::shared_ptr<Widget> makeContent(const DhConfigRow& before, const DhConfigRow& now) {
  auto content = engine::layouts().load("ui/role/dhUpgradeNode.csb");
  const auto showRank = [&content](const std::string& column, const DhConfigRow& rank) {
    // Both columns have the same inner names, so the column's name in front decides which side is
    // filled.
    get<engine::ImageView>(*content, column + "/labName").loadTexture(DhConfig.name_res(rank.id));
    showThings(*content, column + "/lvItems", rank.worship, 2);
  };
  showRank("panLeft", before);
  showRank("panRight", now);
  // The systems are those of the new rank alone; the old rank's aren't repeated.
  showList(get<engine::ScrollView>(*content, "lvShow"), get<Widget>(*content, "panItem"),
           DhRank::getDHOpenSystemList(static_cast<int>(now.id)), {Game->playerCom, showSystem});
  showThings(*content, "lvAward", now.up_award, 3);
  return content;
}

}  // namespace

// Opened by its name, the window shows the rise from 1500, since the argument is the old rank and
// not the new one.
static const ScreenEntry dhUpgradeUIEntry("ui.role.dhUpgradeUI", "ComAwardContent",
                                          [] { Game->playerCom->openDHUpgradeUI(1500); });

void PlayerCom::openDHUpgradeUI(int rank) {
  const auto* before = DhConfig.find(rank);
  const auto* now = before ? DhConfig.find(before->next_id) : nullptr;
  // An unknown rank or the last of the chain opens no window, and then no closing notice is sent
  // either.
  if (!now) return;
  Game->tinyCom->openComAwardContent(
      {.nContenHight = 630,
       .bPosAtCent = true,
       .sAnimaFileName = "dh_break_through",
       .sAnimaName = "jingjietupo",
       .nAnimaPosY = -28,
       .hasCloseBtn = true,
       .fCloseCallBack = {this, [rank] { Game->notify("onDhUpgradeUiClose", rank); }}},
      makeContent(*before, *now));
}
