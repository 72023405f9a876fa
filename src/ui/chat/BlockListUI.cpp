/*
 * Lists the blocked players, each with a card and a button that takes them off the list. The rows
 * are drawn from the friend database, and again when a friend list or a friend update comes in.
 * The button only calls the friend controller and doesn't touch the rows, so a removal shows with
 * the next redraw.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/chat/FriendRow.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Those of whom the player wants nothing.
class BlockListUI : public UIer {
 public:
  BlockListUI() : UIer("BlockListUI", Game->friendCom) {
    loadFullCsb("ui/chat/blockListUI.csb");
    setViewType(ViewType::partScr);
    redrawOn({{{Cmd::friend_list, Cmd::update_friend}, [this] { showPlayers(); }}});
  }

 private:
  void showPlayers() {
    const auto fill = [](Widget& cell, const FriendData& player) {
      Widget& line = get<Widget>(cell, "line");
      showPlayerWithCard(line, briefOf(player));
      // The id is copied because the click comes long after this filler has returned, when the
      // reference to the player may no longer hold.
      bindClickFunc(get<Widget>(line, "btnDelete"), {Game->friendCom, [uid = player.player_id] {
                                                       Game->friendCom->addToBlocklist(uid, false);
                                                     }});
    };
    // The list is fetched from the database on each redraw; the screen keeps none of its own that
    // could grow stale.
    showList<FriendData>(get<engine::ScrollView>(*root_, "panMain/lv"),
                         get<Widget>(*root_, "panMain/panItem"), Game->friendDB->getBlockList(), {this, fill},
                         {.hint = &get<Widget>(*root_, "panMain/panTips")});
  }
};

}  // namespace

static const ScreenEntry blockListUIEntry("ui.chat.BlockListUI", "BlockListUI",
                                          [] { Game->friendCom->openBlockListUI(); });

void FriendCom::openBlockListUI() { std::make_shared<BlockListUI>()->addToScene(); }
