/*
 * Shows players suggested by the server, with buttons to add or delete each one as a friend. The
 * list is requested before the window exists, and the reply fills the first version of `players_`.
 * The OK button asks for another list, subject to a cooldown kept in `friendDB`. Friend commands
 * redraw the same players, so a row swaps its two buttons once the friendship has changed.
 */
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/chat/FriendRow.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

std::vector<FriendData> playersIn(const Value& reply) {
  std::vector<FriendData> players;
  for (const Value& entry : reply["list_info"].items()) players.push_back(parseFriendData(entry));
  return players;
}

/// Players whom the server thinks good company.
class RecommendFriendUI : public UIer {
 public:
  explicit RecommendFriendUI(const Value& reply)
      : UIer("RecommendFriendUI", Game->friendCom), players_(playersIn(reply)) {
    loadFullCsb("ui/friend/recommendFriendUI.csb");
    setViewType(ViewType::partScr);
    bindWidgetList(*root_, {{"panMain/btnOk", {this, [this] { askAnew(); }}}});
    redrawOn(
        {{{Cmd::friend_list, Cmd::update_friend, Cmd::add_friend, Cmd::delete_friend}, [this] { show(); }}});
  }

 private:
  // The cooldown is checked before the request but renewed only after an accepted reply. A refused
  // reply therefore leaves both the old list and the old cooldown in place.
  void askAnew() {
    if (!Game->friendDB->checkRecommendCDPass()) return Game->tipMsg(stringCfgCom.content("action_too_fast"));
    const auto onReply = [this](const Value& reply) {
      if (isRefused(reply)) return;
      Game->friendDB->updateRecommendCD();
      players_ = playersIn(reply);
      show();
    };
    Game->friendCom->reqToGetRecommendFriendList({this, onReply});
  }

  void show() {
    const auto fill = [](Widget& cell, const FriendData& player) {
      Widget& line = get<Widget>(cell, "line");
      showPlayerWithCard(line, briefOf(player));
      auto& presence = get<engine::Text>(line, "txtOnline");
      presence.setString(FriendDB::getOnlineStateStr(player.is_online));
      changeColor(presence, FriendDB::getOnlineStateColor(player.is_online));
      const bool isFriend = Game->friendDB->isFriendToMine(player.player_id);
      Widget& add = get<Widget>(line, "btnAdd");
      Widget& remove = get<Widget>(line, "btnDelete");
      // Both buttons are set on each fill, since a redraw may find the friendship changed either
      // way.
      add.setVisible(!isFriend);
      remove.setVisible(isFriend);
      // The handlers keep a copy of the id, because `player` refers to an element of `players_`,
      // which `askAnew` replaces.
      const std::int64_t uid = player.player_id;
      bindClickFunc(add, {Game->friendCom, [uid] { Game->friendCom->addToFriendlist(uid); }});
      bindClickFunc(remove, {Game->friendCom, [uid] { Game->friendCom->reqToDeleteFriend(uid); }});
    };
    showList<FriendData>(get<engine::ScrollView>(*root_, "panMain/lv"),
                         get<Widget>(*root_, "panMain/panItemFriend"), players_, {this, fill},
                         {.hint = &get<Widget>(*root_, "panMain/panTips")});
  }

  std::vector<FriendData> players_;
};

}  // namespace

static const ScreenEntry recommendFriendUIEntry("ui.friend.RecommendFriendUI", "RecommendFriendUI",
                                                [] { Game->friendCom->openRecommendFriendUI(); });

void FriendCom::openRecommendFriendUI() {
  reqToGetRecommendFriendList(
      opening([](const Value& reply) { std::make_shared<RecommendFriendUI>(reply)->addToScene(); }));
}
