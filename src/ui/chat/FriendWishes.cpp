/*
 * Shows the shard wishes of the player and his friends, with what he can still wish for and give.
 * `listWishes` filters and sorts the friends, `showList` puts the player's own wish in front, and
 * `showOwn` or `showOther` fills the row. Collecting and giving pass `show` as the callback of
 * their request, so list and counts are renewed together; the filter and the share menu redraw the
 * list alone. The filter is kept in `FriendDB`, the state of the menu in this object.
 */
#include "ui/chat/FriendWishes.h"

#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/chat/FriendRow.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kEverybody = -1;  // a filter beside those of `E_FRIEND_STATE`

bool hasWish() {
  const ChipWishData& wish = Game->friendDB->getMyChipData();
  // Both are needed: an id without a needed amount does not count as a wish.
  return wish.chip_id != 0 && wish.need_num > 0;
}

// Serves own and other rows alike; `row` must contain a `cell` for the shard and a `bar` for the
// progress.
void showShards(Widget& row, int shard, int got, int needed) {
  addToolAttr(get<Widget>(row, "cell"), {E_ROLE_ATTR_TYPE::TOOL, shard, 0});
  Game->componentRender->renderLoadingBar(get<Widget>(row, "bar"), {.nCurNum = got, .nMaxNum = needed});
}

/// Whose wishes the player can fulfil best come first.
std::vector<FriendData> listWishes() {
  const FriendDB& friends = *Game->friendDB;
  // Just one value narrows the list to mutual friends; whatever else is stored, such as
  // `kEverybody`, gives all friends.
  const bool isMutual = friends.getLastShowChipType() == E_FRIEND_STATE::FRIEND_TO_EACH_OTHER;
  // A vector of its own, so that erasing and sorting below leave the lists of `FriendDB` as they
  // are.
  std::vector<FriendData> wishes = isMutual ? friends.getFriendToEachOtherList() : friends.getFriendList();
  std::erase_if(wishes, [](const FriendData& player) {
    // Drops friends without a wish and those whose wish is fulfilled: 5 of 5 goes, 4 of 5 stays.
    return player.chip_id == 0 || player.chip_got_num >= player.chip_need_num;
  });
  // Sorts by how many of the wished shard the player holds, most first. Holdings of 2, 7 and 0
  // become 7, 2 and 0; friends with equal holdings keep their order, and those he cannot help stay
  // at the end.
  std::ranges::stable_sort(wishes, std::greater<>(),
                           [](const FriendData& player) { return Game->toolDB->getToolNum(player.chip_id); });
  return wishes;
}

}  // namespace

FriendWishes::FriendWishes(engine::Node& panel) : panel_(panel) {
  const auto wish = [] {
    // An id above 0 means that the wish has been made already; `showCounts` uses the same test to
    // show 0 wishes left.
    if (Game->friendDB->getMyChipId() > 0) {
      Game->tipMsg(stringCfgCom.content("friend_wish_no_left_times"));
    } else {
      Game->friendCom->openWishUI();
    }
  };
  const auto filter = [this] {
    const bool isMutual = get<engine::CheckBox>(panel_, "cbMutual").isSelected();
    // Stored before the redraw, because `listWishes` reads the filter from `FriendDB` and not from
    // the check box.
    Game->friendDB->setLastShowChipType(isMutual ? int{E_FRIEND_STATE::FRIEND_TO_EACH_OTHER} : kEverybody);
    showList();
  };
  bindWidgetList(panel, {{"btnWish", {this, wish}}, {"cbMutual", {this, filter}}});
  // Brings back the filter that was chosen last, so the box agrees with the first list.
  get<engine::CheckBox>(panel, "cbMutual")
      .setSelected(Game->friendDB->getLastShowChipType() == E_FRIEND_STATE::FRIEND_TO_EACH_OTHER);
}

void FriendWishes::show() {
  showList();
  showCounts();
}

/// The player's own wish stands first, as a record without a player.
void FriendWishes::showList() {
  std::vector<FriendData> wishes = listWishes();
  // Inserted after filtering and sorting, so neither can remove or move it. The empty record has
  // `player_id` 0, by which the two functions below recognise it.
  if (hasWish()) wishes.insert(wishes.begin(), FriendData());
  // Own and other rows have different templates, so this must split on the same test as `fill`;
  // otherwise a row would be filled with paths that belong to the other template.
  const auto modelOf = [this](const FriendData& player) {
    const char* const model = player.player_id == 0 ? "panMyChipItem" : "panOtherChipItem";
    return std::static_pointer_cast<Widget>(get<Widget>(panel_, model).shared_from_this());
  };
  const auto fill = [this](Widget& row, const FriendData& player) {
    player.player_id == 0 ? showOwn(row) : showOther(row, player);
  };
  ::showList<FriendData>(get<engine::ScrollView>(panel_, "lv"), {this, modelOf}, std::move(wishes),
                         {this, fill}, {.hint = &get<Widget>(panel_, "txtEmpty")});
}

void FriendWishes::showOwn(Widget& row) {
  // The record in the list is empty, so the wish is read from `FriendDB`.
  const ChipWishData& wish = Game->friendDB->getMyChipData();
  showPlayerLine(get<Widget>(row, "line"), ownBrief());
  showShards(get<Widget>(row, "line"), wish.chip_id, wish.got_num, wish.need_num);
  showDot(get<Widget>(row, "line/btnGet/badge"), wish.got_num > 0);
  bindClickFunc(get<Widget>(row, "line/btnGet"), {this, [this] { collect(); }});
  Widget& menu = get<Widget>(row, "line/panShare");
  // The row is filled anew at each redraw, so whether the menu is open is kept in the object and
  // not in the widget.
  menu.setVisible(isMenuOpen_);
  bindClickFunc(get<Widget>(row, "line/btnShare"), {this, [this] { unfoldMenu(!isMenuOpen_); }});
  bindClickFunc(get<Widget>(menu, "btnWorld"), {this, [this] { share(E_CHAT_CHANNEL::CN_WORLD); }});
  bindClickFunc(get<Widget>(menu, "btnLeague"), {this, [this] { share(E_CHAT_CHANNEL::CN_LEAGUE); }});
}

void FriendWishes::collect() {
  if (Game->friendDB->getMyChipData().got_num <= 0) return Game->tipMsg("没有可收取的碎片");
  // Collecting changes the player's own wish data, so the callback runs `show` and not just
  // `showList`.
  Game->friendCom->reqToGetChip(engine::Callback{this, [this] { show(); }});
}

void FriendWishes::unfoldMenu(bool isOpen) {
  isMenuOpen_ = isOpen;
  // The menu is part of the player's own row, so redrawing the list is what makes it open or
  // close.
  showList();
}

void FriendWishes::share(int channel) {
  // Without a league there is nobody to tell there, so the player gets a tip and the menu stays
  // open.
  if (channel == E_CHAT_CHANNEL::CN_LEAGUE && !Game->playerDB->isInLeague()) {
    return Game->tipMsg(stringCfgCom.content("league_shop_tips"));
  }
  // Without a wish nothing is sent. Otherwise the menu is closed by the callback of the request,
  // not by the click itself.
  if (hasWish()) {
    Game->friendCom->reqShareChipHelp(channel, engine::Callback{this, [this] { unfoldMenu(false); }});
  }
}

void FriendWishes::showOther(Widget& row, const FriendData& player) {
  showFriend(row, player);
  Widget& line = get<Widget>(row, "line");
  // Hides the heart that `showFriend` has just filled unless the friendship is mutual.
  get<Widget>(line, "panHeart").setVisible(player.state == E_FRIEND_STATE::FRIEND_TO_EACH_OTHER);
  write(line, {{"txtHeld",
                stringCfgCom.contentfmt("friend_shards_held", Game->toolDB->getToolNum(player.chip_id))}});
  showShards(line, player.chip_id, player.chip_got_num, player.chip_need_num);
  // Shard and player id are copied, as the local list behind `player` is gone by the time of the
  // click.
  const auto give = [this, shard = player.chip_id, uid = player.player_id] {
    Game->friendCom->reqToSendChip(shard, uid, engine::Callback{this, [this] { show(); }});
  };
  bindClickFunc(get<Widget>(line, "btnSend"), {this, give});
}

void FriendWishes::showCounts() {
  constexpr int kShardsADay = 5;
  const FriendDB& friends = *Game->friendDB;
  const int wishes = friends.getMyChipId() > 0 ? 0 : 1;
  // With three shards given, 2 remain. More than five would make this negative; the text then
  // shows 0, and the colour below tests for more than 0 and so agrees with it.
  const int gifts = kShardsADay - friends.getMyChipData().send_num;
  write(panel_, {{"txtWishes", stringCfgCom.contentfmt("friend_wishes_left", wishes)},
                 {"txtGifts", stringCfgCom.contentfmt("friend_gifts_left", std::max(gifts, 0))}});
  changeColor(get<engine::Text>(panel_, "txtWishes"), colorOfEnough(wishes > 0));
  changeColor(get<engine::Text>(panel_, "txtGifts"), colorOfEnough(gifts > 0));
  showDot(get<Widget>(panel_, "btnWish/badge"), wishes > 0);
}
