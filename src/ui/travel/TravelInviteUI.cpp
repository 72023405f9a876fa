/*
 * Builds the two-tab screen on which a friend is invited and past journeys are listed, and the
 * TravelCom call that opens it. Tab taps and server updates both end in showTab, which redraws the
 * badges and the chosen page from the shared TravelDB. Each friend's row works out for itself
 * whether he can be invited. A tap on its button goes to TravelCom, which is handed the closing of
 * the screen as a callback.
 */
#include <algorithm>
#include <memory>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendData.h"
#include "ui/chat/FriendRecords.h"
#include "ui/chat/InteractRecord.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Which friend comes along on the travel board, and what earlier journeys with friends have brought.
class TravelInviteUI : public UIer {
 public:
  TravelInviteUI();

 private:
  void destroy(const engine::Callback& afterClose) override;
  void showTab();
  void showFriends();
  void showFriend(Widget& row, const FriendData& player);

  // Compared with the tags of the check boxes in panTabs, so these numbers have to agree with the
  // layout.
  enum Tab { FRIEND = 1, RECORD = 2 };
  TravelDB& board_ = *Game->travelDB;
  int tab_ = FRIEND;
  RadioDecorator* tabs_ = nullptr;
  FriendRecords* records_ = nullptr;
};

TravelInviteUI::TravelInviteUI() : UIer("TravelInviteUI", Game->travelCom) {
  loadFullCsb("ui/travel/travelInviteUI.csb");
  setViewType(ViewType::partScr);
  records_ = &get<Widget>(*root_, "panMain/panRecord").attach<FriendRecords>();
  const auto explain = [] { common_util::openComContentUI(stringCfgCom.content("travel_double_tips")); };
  bindWidgetList(*root_, {{"panMain/panFriends/btnTips", {this, explain}}});
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"),
                                    {.callback = {this, [this](engine::CheckBox& chosen, bool) {
                                                    // The tag has to be stored first, as showTab reads
                                                    // only tab_ and not the button that was tapped.
                                                    tab_ = chosen.getTag();
                                                    showTab();
                                                  }}});
  tabs_->setRadioSelected(tab_, false);
  // Friends and records arrive by separate commands, possibly after the screen is open; each of
  // them redraws whichever tab is chosen.
  redrawOn({{{Cmd::friend_list, Cmd::update_friend, Cmd::interact_record}, [this] { showTab(); }}});
}

void TravelInviteUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  // TravelUI listens for this name and redraws the dots of its foot, so the dot on the friend
  // button follows what was done here. Renaming it on one side alone would leave that dot stale.
  Game->notify("on_close_travelInviteUI");
}

void TravelInviteUI::showTab() {
  // The badge of the friend tab is switched off explicitly, since the same call runs for both
  // tabs.
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    showDot(get<Widget>(*tab, "badge"), tab->getTag() == RECORD && board_.isTravelRecordUnget());
  }
  get<Widget>(*root_, "panMain/panFriends").setVisible(tab_ == FRIEND);
  get<Widget>(*root_, "panMain/panRecord").setVisible(tab_ == RECORD);
  tab_ == FRIEND ? showFriends() : records_->show(board_.getTravelRecord());
}

void TravelInviteUI::showFriends() {
  // One limit serves both counters, the invitations sent and those received.
  constexpr int kADay = 5;
  Widget& page = get<Widget>(*root_, "panMain/panFriends");
  // With 2 used the text says 3 left. With 5 or more it says 0, never a negative number, and the
  // colour changes to that of something lacking.
  const auto tellLeft = [&page](const char* place, const char* key, int used) {
    auto& text = get<engine::Text>(page, place);
    text.setString(stringCfgCom.contentfmt(key, std::max(kADay - used, 0)));
    changeColor(text, colorOfEnough(used < kADay));
  };
  tellLeft("labInviteNum", "travel_invite_left", board_.getInvitePeopleTimes());
  tellLeft("labInvitedNum", "travel_invited_left", board_.getInvitedTimes());
  showList<FriendData>(get<engine::ScrollView>(page, "lv"), get<Widget>(*root_, "panMain/panItemFriend"),
                       TravelDB::getTravelFriendList(),
                       {this, [this](Widget& row, const FriendData& player) { showFriend(row, player); }},
                       {.hint = &get<Widget>(page, "txtEmpty")});
}

void TravelInviteUI::showFriend(Widget& row, const FriendData& player) {
  Widget& line = get<Widget>(row, "line");
  showPlayerWithCard(line, {.id = player.player_id,
                            .name = player.name,
                            .dh = player.dh,
                            .avatar = player.avatar,
                            .pendant = player.pendant,
                            .title = player.title});
  // A level of 0, before one has been chosen, counts as level 1, so the check and the text always
  // name a real level.
  const int level = std::max(board_.getTravelLevel(), 1);
  const bool isFarEnough = TravelDB::checkTravelLevelOpen(level, player);
  // The level is tested first: a friend who has not got far enough is told so even if is_invite is
  // set. Only the middle case, far enough and still free to come, also shows the button below.
  const std::string state = !isFarEnough       ? stringCfgCom.contentfmt("travel_tips_6", level)
                            : player.is_invite ? stringCfgCom.content("travel_can_come")
                                               : stringCfgCom.content("travel_has_come");
  write(line, {{"panHeart/txt", engine::formatText("%d", player.intimate)}, {"txtState", state}});
  Widget& invite = get<Widget>(line, "btnInvited");
  invite.setVisible(isFarEnough && player.is_invite);
  // The handler holds its own copy of the friend, because a tap comes long after the reference
  // passed to this call.
  bindClickFunc(invite, {this, [this, player] {
                           Game->travelCom->invite(player, {this, [this] { onClose(); }});
                         }});
}

}  // namespace

static const ScreenEntry travelInviteUIEntry("ui.travel.TravelInviteUI", "TravelInviteUI",
                                             [] { Game->travelCom->openTravelInviteUI(); });

void TravelCom::openTravelInviteUI() {
  // The records are requested but not waited for; if they come after the screen has opened, the
  // redraw on Cmd::interact_record brings them in. The screen itself is created in the callback
  // given to the friend list request.
  Game->friendCom->reqToInteractRocord();
  Game->friendCom->reqFriendList(opening([] { std::make_shared<TravelInviteUI>()->addToScene(); }));
}
