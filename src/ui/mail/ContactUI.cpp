/*
 * Shows a dialog in which the player ticks friends or league members, either to write to them or
 * to invite them into his league. The mode is fixed when the dialog opens; it and the current tab
 * decide which players are listed and how many may be ticked. Each tab change reloads players_ and
 * empties chosen_, and each tick changes chosen_ and redraws the list from it, so the check boxes
 * merely mirror that set. confirm() sends the invitations or dispatches the contacts, then closes
 * the dialog.
 */
#include <cstdint>
#include <set>
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/RadioDecorator.h"
#include "types/GlobalEvent.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailType.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Value;

namespace {

/// Lets the player choose friends or members of his league: whom he writes to, or invites into his league.
/// Those whom he writes to are told by `ON_CHOOSE_CONTACT`.
class ContactUI : public UIer {
 public:
  explicit ContactUI(E_CONTACT_MODE::Type mode);

 private:
  // The values must match the tags of the tab buttons in the layout, since getTag() is passed to
  // showTab() as it is.
  enum Tab { Friends = 1, League = 2 };

  void showTab(int tab);
  std::vector<PlayerBrief> findPlayers() const;
  /// Only who leads the league may write to several members at once.
  bool canChooseSeveral() const;
  void showPlayers();
  void showPlayer(engine::Widget& cell, const PlayerBrief& player);
  void choose(std::int64_t player);
  void chooseAll();
  void confirm();

  E_CONTACT_MODE::Type mode_;
  int tab_ = Friends;
  std::vector<PlayerBrief> players_;
  // Holds ids out of players_ alone; showPlayers() relies on this when it compares the two sizes.
  std::set<std::int64_t> chosen_;

  std::shared_ptr<engine::ScrollView> scvPlayers_;
  std::shared_ptr<engine::Widget> player_;
  std::shared_ptr<engine::Text> txtEmpty_;
  std::shared_ptr<engine::Text> txtHint_;
  std::shared_ptr<engine::CheckBox> cbAll_;
};

ContactUI::ContactUI(E_CONTACT_MODE::Type mode) : UIer("ContactUI", Game->mailCom), mode_(mode) {
  loadCsb("ui/mail/contactUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/scvPlayers", scvPlayers_},
                             {"panMain/player", player_},
                             {"panMain/txtEmpty", txtEmpty_},
                             {"panMain/txtHint", txtHint_},
                             {"panMain/panFoot/panAll/cbAll", cbAll_, {this, [this] { chooseAll(); }}},
                             {"panMain/panFoot/btnOk", {this, [this] { confirm(); }}},
                         });
  auto& tabs =
      RadioDecorator::decorate(get<engine::Widget>(*root_, "panMain/panTabs"),
                               {.callback = {this, [this](CheckBox& tab, bool) { showTab(tab.getTag()); }}});
  tabs.setRadioSelected(tab_, false);
  for (CheckBox* tab : tabs.getRadioChildren()) {
    // Members are already in the league, so an invitation has no use for their tab.
    if (tab->getTag() == League) tab->setVisible(mode_ != E_CONTACT_MODE::FOR_LEAGUE);
  }
  setViewType(ViewType::partScr);
  // Fills the list for the first time, which needs the widgets bound above.
  showTab(Friends);
}

void ContactUI::showTab(int tab) {
  const bool isForLeague = mode_ == E_CONTACT_MODE::FOR_LEAGUE;
  tab_ = tab;
  chosen_.clear();
  players_ = findPlayers();
  const char* const hint = isForLeague       ? "league_tips_friends"
                           : tab_ == Friends ? "mail_add_friend_tips_1"
                                             : "mail_add_friend_tips_2";
  txtEmpty_->setString(players_.empty() ? stringCfgCom.content(hint) : "");
  // The player can't write to himself. He is removed before the list is drawn, so that choosing
  // all neither includes him nor waits for him.
  std::erase_if(players_, [](const PlayerBrief& player) { return Game->playerDB->isPlayerSelf(player.id); });
  txtHint_->setVisible(isForLeague);
  // Several friends may be written to, but they are ticked one by one; the box for all is offered
  // for invitations and to a leader on the league tab.
  get<engine::Widget>(*root_, "panMain/panFoot/panAll")
      .setVisible(isForLeague || (tab_ == League && canChooseSeveral()));
  showPlayers();
}

// Brings members and friends into one form, so that the rest of the dialog needn't know where a
// player comes from. In invitation mode the friends are those who can be invited.
std::vector<PlayerBrief> ContactUI::findPlayers() const {
  std::vector<PlayerBrief> players;
  if (tab_ == League) {
    for (const LeagueMemberData& member : Game->leagueDB->getSortMemberList()) {
      players.push_back({member.player_id, member.name, member.dh_id, member.avatar});
    }
  } else {
    const FriendDB& friends = *Game->friendDB;
    for (const FriendData& other : mode_ == E_CONTACT_MODE::FOR_LEAGUE ? friends.getLeagueCanInvitedList()
                                                                       : friends.getFriendToEachOtherList()) {
      players.push_back({other.player_id, other.name, other.dh, other.avatar, other.pendant});
    }
  }
  return players;
}

bool ContactUI::canChooseSeveral() const {
  return tab_ == Friends || Game->leagueDB->getMyData().my_job_id == E_LEAGUE_JOB::LEADER;
}

void ContactUI::showPlayers() {
  // Without the first test an empty list would count as fully chosen, as 0 equals 0.
  cbAll_->setSelected(!players_.empty() && chosen_.size() == players_.size());
  showList(*scvPlayers_, *player_, players_,
           {this, [this](engine::Widget& cell, const PlayerBrief& player) { showPlayer(cell, player); }},
           {.hint = txtEmpty_.get()});
}

void ContactUI::showPlayer(engine::Widget& cell, const PlayerBrief& player) {
  auto& line = get<engine::Widget>(cell, "line");
  showPlayerLine(line, player);
  // The id is copied into the handler, because `player` refers into players_, which the next tab
  // change replaces.
  bindClickFunc(line, {this, [this, id = player.id] { choose(id); }});
  get<CheckBox>(line, "cbChosen").setSelected(chosen_.contains(player.id));
}

void ContactUI::choose(std::int64_t player) {
  // erase() returns 0 if the player wasn't chosen, so a second tap just takes him out. Otherwise
  // he is added: with 7 chosen, a tap on 9 leaves 7 and 9 where several are allowed, but 9 alone
  // where one is.
  if (chosen_.erase(player) == 0) {
    if (!canChooseSeveral()) chosen_.clear();
    chosen_.insert(player);
  }
  // The whole list is redrawn, since a tap can also untick another line and change the box for
  // all.
  showPlayers();
}

void ContactUI::chooseAll() {
  chosen_.clear();
  // The box is read as the player has left it: ticked takes everybody listed, unticked nobody.
  // showPlayers() then sets it again from the result, so on an empty list the tick disappears.
  if (cbAll_->isSelected()) {
    for (const PlayerBrief& player : players_) chosen_.insert(player.id);
  }
  showPlayers();
}

void ContactUI::confirm() {
  const bool isForLeague = mode_ == E_CONTACT_MODE::FOR_LEAGUE;
  // Without a choice the dialog stays open; for an invitation a tip says what is needed.
  if (chosen_.empty()) {
    if (isForLeague) Game->tipMsg(stringCfgCom.content("league_choose_friends"));
    return;
  }
  if (isForLeague) {
    Game->leagueCom->inviteToJoinLeague({chosen_.begin(), chosen_.end()});
  } else {
    Value::List contacts;
    // Goes through players_ rather than chosen_, because the receivers need the names too and get
    // them in the order shown, not sorted by id.
    for (const PlayerBrief& player : players_) {
      if (chosen_.contains(player.id))
        contacts.push_back(Value::record({{"id", player.id}, {"name", player.name}}));
    }
    Game->dispatchCustomEvent(GlobalEvent::ON_CHOOSE_CONTACT, contacts);
  }
  destroy();
}

}  // namespace

static const ScreenEntry contactUIEntry("ui.mail.contactUI", "ContactUI",
                                        [] { Game->mailCom->openContactUI(E_CONTACT_MODE::FOR_MAIL); });

void MailCom::openContactUI(E_CONTACT_MODE::Type mode) {
  // The dialog opens from the reply, as its constructor reads the friends at once. The mode is
  // captured by value because the reply can come after this call has returned.
  Game->friendCom->reqFriendList(opening([mode] { std::make_shared<ContactUI>(mode)->addToScene(); }));
}
