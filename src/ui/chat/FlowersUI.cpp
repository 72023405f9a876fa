/*
 * Shows a bouquet that the player has received, and offers to send one back. openFlowersUI() first
 * reports the record as read, and its callback looks the record up in FriendDB and builds the
 * screen from it. The screen fills itself once, in its constructor, and keeps no members of its
 * own. Its button closes it and opens the screen for sending flowers, with the sender as the
 * recipient.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

namespace {

/// A large bouquet that has come, with the words that came with it.
class FlowersUI : public UIer {
 public:
  explicit FlowersUI(const InteractRecord& flowers) : UIer("FlowersUI", Game->friendCom) {
    loadFullCsb("ui/friend/flowerUI.csb");
    setViewType(ViewType::partScr);
    const InteractRecord::Other& sender = flowers.otherinfo;
    // Holds its own copy of the sender. The record lies in FriendDB's list, which the next
    // interact_record reply replaces, and the button may be pressed long after that.
    const auto answer = [this, sender] {
      destroy();
      Game->friendCom->openDeliverFlowersUI(sender.player_id, sender.nick);
    };
    bindWidgetList(*root_, {{"panMain/btnOk", {this, answer}}});
    showPlayerWithCard(get<Widget>(*root_, "panMain/line"), {.id = sender.player_id,
                                                             .name = sender.nick,
                                                             .dh = sender.dh,
                                                             .avatar = sender.avatar,
                                                             .pendant = sender.pendant,
                                                             .title = sender.title});
    // A bouquet may come without words; a standard text then fills the panel.
    const std::string words =
        flowers.content.empty() ? stringCfgCom.content("friend_tips_1") : flowers.content;
    write(*root_, {{"panMain/txtCount", std::to_string(flowers.num)}, {"panMain/panWords/txtWords", words}});
    Game->richTextUtil->createByParams(get<Widget>(*root_, "panMain/panWho/panText"),
                                       {.content = stringCfgCom.contentfmt("friend_tips_2", flowers.num),
                                        .richtext_type = E_CONTENT_TYPE::FLOWER,
                                        .content_seq = {E_CONTENT_TYPE::PLAYER_NAME, E_CONTENT_TYPE::FLOWER},
                                        .nick = sender.nick,
                                        .dh = sender.dh});
  }
};

}  // namespace

static const ScreenEntry flowersUIEntry("ui.friend.FlowersUI", "FlowersUI", [] {
  const auto& records = Game->friendDB->getInteractRoecordList();
  // Takes the first flower record in the list, of whatever size and whether read or not.
  const auto flowers =
      std::ranges::find(records, int{E_INTERACT_TYPE::FLOWER}, &InteractRecord::interact_type);
  if (flowers != records.end()) Game->friendCom->openFlowersUI(flowers->id);
});

/// The records are asked for again, so that it calls nobody any more once it has been read.
void FriendCom::openFlowersUI(std::int64_t record) {
  // askedFrom() is evaluated here, when the request is made, and not when the reply comes. So
  // isStillThere() can tell whether the player has moved on in the meantime.
  const auto open = [this, record, from = TapRequest::askedFrom()](const engine::Value&) {
    // Set before the checks below, so that onOpenFriendView() doesn't bring up this bouquet again
    // even if its screen isn't opened now.
    shownBouquet_ = record;
    reqToInteractRocord();
    // Null if the list has no flower record with this id. The pointer leads into that list, so it
    // is used at once and not kept.
    const InteractRecord* const flowers = Game->friendDB->getFlowerRecordById(record);
    if (flowers && from->isStillThere()) std::make_shared<FlowersUI>(*flowers)->addToScene();
  };
  reqToReadRocord(E_INTERACT_TYPE::FLOWER, record, {this, open});
}
