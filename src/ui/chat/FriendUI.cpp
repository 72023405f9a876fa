/*
 * Runs the friends screen: four tabs, of which the second has two sides. Tab and side choices are
 * stored in members, and `showTab` then shows the matching panel, fills it from the databases and
 * ends with `showMarks` for the red dots and button states. Clicks send requests through the `Com`
 * objects; the commands registered with `redrawOn` lead back to `showTab`.
 * `FriendCom::openFriendUI` creates the screen through a callback that it gives to the request for
 * the friend list.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/chat/FriendRecords.h"
#include "ui/chat/FriendRow.h"
#include "ui/chat/FriendWishes.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/interaction/InteractionCom.h"
#include "ui/league/LeagueCom.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

// Used for the count texts only; nothing in this screen enforces it.
constexpr int kMostFriends = 100;
// Serves as both the total and the base of the remainder: after four taken blessings the text gets
// 6 and 10.
constexpr int kBlessingsADay = 10;

/// The player's friends, what they do for each other, and what they have done. The tabs' tags are those of
/// `FriendCom::Tab`. While selecting, a friend is handed to the screen that has asked.
class FriendUI : public UIer {
 public:
  FriendUI(int tab, bool isSelecting);
  void notify(const Value& command, const Value& data) override;

 private:
  // The values must equal the tags of the check boxes under `panSides`, because the callback casts
  // a tag straight to this type.
  enum Exchange { Acts = 1, Chips = 2 };  // the two sides of the second tab

  void showTab();
  void showMarks();
  // --- friends ---
  void showFriends();
  void showRow(Widget& row, const FriendData& player);
  void select(const FriendData& player);
  void toggleDeleting();
  // --- what they do for each other ---
  void showActs();
  static void showAct(Widget& row, const FriendData& player);
  static void bless(const FriendData& player);
  static void inviteToTravel(const FriendData& player);
  // --- blessings ---
  void showBlessings();

  // Tag of the tab on show. Whoever changes it must call `showTab`, since the panels do not follow
  // by themselves.
  int cur_state_;
  Exchange interaction_type_ = Acts;
  // Fixed at construction: the screen serves either for selecting or for managing during its whole
  // life.
  bool is_show_select_;
  // Flipped by `toggleDeleting`; it changes both the rows of the first tab and the label of the
  // delete button.
  bool is_show_delete_ = false;
  // These four are null until the constructor has set them from the references that `decorate` and
  // `attach` return.
  RadioDecorator* tabs_ = nullptr;
  RadioDecorator* sides_ = nullptr;
  FriendWishes* wishes_ = nullptr;
  FriendRecords* records_ = nullptr;
};

FriendUI::FriendUI(int tab, bool isSelecting)
    : UIer("FriendUI", Game->friendCom), cur_state_(tab), is_show_select_(isSelecting) {
  loadFullCsb("ui/friend/friendUI.csb");
  setRepeat(true);
  // Both parts are attached before the tabs get their callback, because `showTab` dereferences
  // `wishes_` and `records_` without a test.
  wishes_ = &get<Widget>(*root_, "panMain/panInteraction/panChip").attach<FriendWishes>();
  records_ = &get<Widget>(*root_, "panMain/panRecord").attach<FriendRecords>();
  const auto search = [] { Game->leagueCom->openLeagueSearchUI(LeagueCom::Players); };
  // The two `btnAll` buttons send 0 where the buttons in the rows send one player's id.
  bindWidgetList(
      *root_,
      {
          {"panMain/panManage/panFoot/btnBlock", {this, [] { Game->friendCom->openBlockListUI(); }}},
          {"panMain/panManage/panFoot/btnDelete", {this, [this] { toggleDeleting(); }}},
          {"panMain/panManage/panFoot/btnSearch", {this, search}},
          {"panMain/panManage/panFoot/btnRecommend",
           {this, [] { Game->friendCom->openRecommendFriendUI(); }}},
          {"panMain/panInteraction/panAct/btnAll", {this, [] { Game->friendCom->reqToBlessFriend(0); }}},
          {"panMain/panBless/btnAll", {this, [] { Game->friendCom->reqToGetBlessFriend(0); }}},
      });
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"),
                                    {.callback = {this, [this](engine::CheckBox& chosen, bool) {
                                                    cur_state_ = chosen.getTag();
                                                    showTab();
                                                  }}});
  for (engine::CheckBox* each : tabs_->getRadioChildren()) {
    const int at = each->getTag();
    // A friend can be picked on the friends tab only, yet the blessings stay within reach while
    // selecting; the other two tabs are hidden.
    each->setVisible(!isSelecting || at == FriendCom::MANAGE || at == FriendCom::BLESS);
  }
  // Marks the starting tab on the group. `cur_state_` already holds the same value from the
  // initialiser list, so the mark and the panel agree.
  tabs_->setRadioSelected(tab, false);
  sides_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panInteraction/panSides"),
                                     {.callback = {this, [this](engine::CheckBox& chosen, bool) {
                                                     interaction_type_ =
                                                         static_cast<Exchange>(chosen.getTag());
                                                     showTab();
                                                   }}});
  sides_->setRadioSelected(static_cast<int>(interaction_type_), false);
  // One redraw serves all these commands: `showTab` reads the databases afresh, so no payload has
  // to be passed on.
  redrawOn({{{Cmd::friend_list, Cmd::update_friend, Cmd::friend_news, Cmd::interact_record, Cmd::chip_wish,
              Cmd::visitor, GlobalEvent::ON_FRIEND_CHAT_REFRESH},
             [this] { showTab(); }}});
}

void FriendUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // Closing the wish screen may leave a new wish behind, so the current tab is drawn again.
  if (command == Value("on_wish_ui_close")) showTab();
}

void FriendUI::showTab() {
  const struct {
    int tab;
    const char* panel;
  } pages[] = {{FriendCom::MANAGE, "panMain/panManage"},
               {FriendCom::INTERACTION, "panMain/panInteraction"},
               {FriendCom::RECORD, "panMain/panRecord"},
               {FriendCom::BLESS, "panMain/panBless"}};
  // Sets the visibility of all four panels, so the one shown before is hidden in the same pass.
  for (const auto& [tab, panel] : pages) get<Widget>(*root_, panel).setVisible(tab == cur_state_);
  get<Widget>(*root_, "panMain/panInteraction/panAct").setVisible(interaction_type_ == Acts);
  get<Widget>(*root_, "panMain/panInteraction/panChip").setVisible(interaction_type_ == Chips);
  // Only the visible tab is filled. The others catch up when chosen, since choosing a tab calls
  // `showTab` again.
  if (cur_state_ == FriendCom::MANAGE) showFriends();
  if (cur_state_ == FriendCom::INTERACTION) interaction_type_ == Acts ? showActs() : wishes_->show();
  if (cur_state_ == FriendCom::RECORD) records_->show(Game->friendDB->getInteractRoecordList());
  if (cur_state_ == FriendCom::BLESS) showBlessings();
  // Called whichever tab is open, because the dots also tell of news on the tabs that are not.
  showMarks();
}

void FriendUI::showMarks() {
  const FriendDB& friends = *Game->friendDB;
  const auto mark = [](RadioDecorator& group, int tag, bool isRed) {
    // Searches by tag, not by position, so the order of the tabs in the layout is free. A tag that
    // no tab carries simply marks nothing.
    for (engine::CheckBox* tab : group.getRadioChildren()) {
      if (tab->getTag() == tag) showDot(get<Widget>(*tab, "badge"), isRed);
    }
  };
  mark(*tabs_, FriendCom::MANAGE, friends.getAllFriendMsgUnreadNum() > 0);
  mark(*tabs_, FriendCom::INTERACTION, friends.checkChipWish());
  mark(*tabs_, FriendCom::RECORD, Game->travelDB->getTravelRecordUngetNum() > 0);
  mark(*tabs_, FriendCom::BLESS, friends.isCanGetBless());
  // The same condition as on the outer tab, so the dot leads the player on to the side that has
  // the news.
  mark(*sides_, Chips, friends.checkChipWish());
  // Hiding the switch is enough to lock the wishes: `interaction_type_` starts as `Acts` and
  // changes only through a click on one of these sides.
  get<Widget>(*root_, "panMain/panInteraction/panSides")
      .setVisible(Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::FRIEND_CHIP_WISH));
  // The label names what the next click does or undoes, so it has to follow `is_show_delete_` at
  // each redraw.
  setTitleString(get<Widget>(*root_, "panMain/panManage/panFoot/btnDelete"),
                 stringCfgCom.content(is_show_delete_ ? "chat_tips_11" : "chat_tips_2"));
  // Collecting all shares its condition with the red dot of the tab: the button works only while a
  // blessing can be taken.
  changeEnabled(get<Widget>(*root_, "panMain/panBless/btnAll"), friends.isCanGetBless());
}

// --- friends ---

void FriendUI::showFriends() {
  Widget& page = get<Widget>(*root_, "panMain/panManage");
  // The count comes from `getMyFriendList`, while the rows below come from `getSortFriendList`.
  write(page, {{"txtCount", stringCfgCom.contentfmt("friend_count", Game->friendDB->getMyFriendList().size(),
                                                    kMostFriends)}});
  // The row template lies beside the pages under `panMain`, so it is looked up from the root and
  // not from `page`.
  showList<FriendData>(get<engine::ScrollView>(page, "lv"), get<Widget>(*root_, "panMain/panItemFriend"),
                       Game->friendDB->getSortFriendList(),
                       {this, [this](Widget& row, const FriendData& player) { showRow(row, player); }},
                       {.hint = &get<Widget>(page, "txtEmpty")});
}

void FriendUI::showRow(Widget& row, const FriendData& player) {
  // The shared part comes first; the rest adds what belongs to this tab, the modes and their
  // buttons.
  showFriend(row, player);
  const std::int64_t uid = player.player_id;
  Widget& line = get<Widget>(row, "line");
  bindClickFunc(line, {this, [uid] { Game->chatCom->openPrivateChatUI(uid); }});
  Widget& remove = get<Widget>(line, "btnDelete");
  Widget& choose = get<Widget>(line, "btnSelect");
  // Selecting outranks deleting: while it is on, `btnSelect` shows and `btnDelete` does not,
  // whatever `is_show_delete_` says. The message preview needs both modes off.
  remove.setVisible(is_show_delete_ && !is_show_select_);
  choose.setVisible(is_show_select_);
  get<Widget>(line, "panMsg").setVisible(!is_show_delete_ && !is_show_select_);
  bindClickFunc(remove, {this, [uid] { Game->friendCom->askToDelete(uid); }});
  // Captures a copy of the whole friend, as `select` needs his name besides his id and `player` is
  // only a reference to the list's entry.
  bindClickFunc(choose, {this, [this, player] { select(player); }});
}

void FriendUI::select(const FriendData& player) {
  destroy();
  // The friend goes out as a record of id and name, so the screen that asked needs no link to this
  // one; it has to listen for this command.
  Game->notify("deliver_flower_select",
               Value::record({{"player_id", player.player_id}, {"name", player.name}}));
}

void FriendUI::toggleDeleting() {
  // With no friends there is nothing to delete, so the player gets a tip and the mode stays as it
  // was.
  if (Game->friendDB->getSortFriendList().empty()) {
    return Game->tipMsg(stringCfgCom.content("chat_tips_12"));
  }
  is_show_delete_ = !is_show_delete_;
  // Redraws the rows with or without their delete buttons and, by way of `showMarks`, the label of
  // the button.
  showTab();
}

// --- what they do for each other ---

void FriendUI::showActs() {
  Widget& page = get<Widget>(*root_, "panMain/panInteraction/panAct");
  write(page, {{"txtCount", stringCfgCom.contentfmt("friend_count", Game->friendDB->getMyFriendList().size(),
                                                    kMostFriends)}});
  // `showAct` is static and so can be passed as it is; its callbacks take what they need from the
  // friend, not from the screen.
  showList<FriendData>(get<engine::ScrollView>(page, "lv"), get<Widget>(*root_, "panMain/panItemInteraction"),
                       Game->friendDB->getSortFriendList(), {this, showAct},
                       {.hint = &get<Widget>(page, "txtEmpty")});
}

void FriendUI::showAct(Widget& row, const FriendData& player) {
  showFriend(row, player);
  Widget& line = get<Widget>(row, "line");
  // The callback keeps the intimacy as it was when the row was filled; a later change shows up
  // after the next redraw.
  bindClickFunc(get<Widget>(line, "panHeart"),
                {Game->friendCom, [intimate = player.intimate] {
                   common_util::openComContentUI(stringCfgCom.contentfmt("friend_tips_3", intimate));
                 }});
  Widget& travel = get<Widget>(line, "btnTravel");
  changeEnabled(travel, player.is_invite);
  // Here and for the blessing, the friend is copied, since the click comes after the row has been
  // filled. The callbacks go with the `Com` objects and do not capture the screen.
  bindClickFunc(travel, {Game->travelCom, [player] { inviteToTravel(player); }});
  Widget& blessing = get<Widget>(line, "btnBless");
  changeEnabled(blessing, player.is_bless);
  bindClickFunc(blessing, {Game->friendCom, [player] { bless(player); }});
  Widget& visit = get<Widget>(line, "btnVisit");
  // Depends on the player's own waiting event and not on the friend, so the button is alike in all
  // rows of one redraw.
  changeEnabled(visit, Game->interactionCom->isEventWaiting());
  bindClickFunc(visit, {Game->interactionCom, [] { Game->interactionCom->openInteractionEventUI(); }});
}

void FriendUI::inviteToTravel(const FriendData& player) {
  // Closes the friends screen before opening the travel screen. It is handed to `invite` as a
  // callback and goes with `travelCom`, so it does not hang on the screen that it closes.
  const auto setOff = [] {
    Game->friendCom->closeView("FriendUI");
    Game->travelCom->openTravelUI();
  };
  Game->travelCom->invite(player, {Game->travelCom, setOff});
}

void FriendUI::bless(const FriendData& player) {
  // Only a mutual friend is sent a blessing from his row. For another state the player gets a tip
  // and no request goes out.
  if (player.state == E_FRIEND_STATE::FRIEND_TO_EACH_OTHER) {
    Game->friendCom->reqToBlessFriend(player.player_id);
  } else {
    Game->tipMsg(stringCfgCom.content("friend_tips_4"));
  }
}

// --- blessings ---

void FriendUI::showBlessings() {
  Widget& page = get<Widget>(*root_, "panMain/panBless");
  write(page, {{"txtCount", stringCfgCom.contentfmt("friend_blessings_left",
                                                    kBlessingsADay - Game->friendDB->getGotBlessTimes(),
                                                    kBlessingsADay)}});
  const auto fill = [](Widget& row, const FriendData& player) {
    showFriend(row, player);
    Widget& line = get<Widget>(row, "line");
    Widget& take = get<Widget>(line, "btnGet");
    // Button and picture exclude each other: `Waiting` shows the button, `Taken` the picture, and
    // a third value would show neither.
    take.setVisible(player.is_get_bless == FriendData::Waiting);
    get<Widget>(line, "imgGot").setVisible(player.is_get_bless == FriendData::Taken);
    bindClickFunc(take,
                  {Game->friendCom, [uid = player.player_id] { Game->friendCom->reqToGetBlessFriend(uid); }});
  };
  showList<FriendData>(get<engine::ScrollView>(page, "lv"), get<Widget>(*root_, "panMain/panItemBless"),
                       Game->friendDB->getShowBlessList(), {this, fill},
                       {.hint = &get<Widget>(page, "txtEmpty")});
}

}  // namespace

// Registers the screen under its names during static initialisation. `Game` is read only when the
// function runs, so it need not exist yet at that point.
static const ScreenEntry friendUIEntry("ui.friend.FriendUI", "FriendUI",
                                       [] { Game->friendCom->openFriendUI(); });

void FriendCom::openFriendUI(int tab, bool isSelecting) {
  // An unknown tab falls back to the first and not to the nearest: `BLESS + 1` gives `MANAGE`. The
  // test relies on `MANAGE` being the lowest tag and `BLESS` the highest, with no gaps between
  // them.
  const int shown = tab >= MANAGE && tab <= BLESS ? tab : int{MANAGE};
  // Sent ahead of the friend list, but the opening below is not tied to its answer.
  reqToGetMyChipData();
  // The shared pointer is a temporary, so once the callback ends the screen lives only through
  // what `addToScene` has kept. The corrected tab is captured by value, as the callback may run
  // after this function has returned.
  reqFriendList(
      opening([shown, isSelecting] { std::make_shared<FriendUI>(shown, isSelecting)->addToScene(); }));
}
