/*
 * Checks the mail box through its windows: reading, taking gifts, locking, deleting, changing tabs
 * and writing, and also letters that the server sends by itself. A tap only starts a request, and
 * play() gives the answer time to arrive, so what is checked before play() is the state without
 * the answer. Results are read from the windows, from mailDB and toolDB, or from the list of
 * requests the server has received. Some tests delay or refuse commands through
 * server_->behaviours to see what the client does meanwhile.
 */
#include <algorithm>

#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "server/GameServer.h"
#include "server/Letters.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/GlobalEvent.h"
#include "ui/hud/HudCom.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"
#include "ui/tool/ToolDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;
using namespace E_MAIL_TYPE;

constexpr int kNewMail = 19005;
constexpr int kSpirits = 10036;  // came with the newest mail of the system

/// A player with the letters that wait for a newcomer.
class MailComTest : public PlayTest, public OnScreen {
 protected:
  MailComTest() { game_.enterScene(); }

  void open(int type) {
    com_.openMailBox(type);
    play();
  }
  // Looks the row up anew on each call. The list may change with an answer, so tests call this
  // again instead of keeping the widget.
  static Widget& mail(std::size_t index, const char* path = "row") {
    return row("MailBox", "panMain/scvMails", index, path);
  }
  static std::size_t count(int type) { return Game->mailDB->getMailListByType(type).size(); }

  MailCom& com_ = *Game->mailCom;
};

TEST_F(MailComTest, AMailIsReadItsGiftsTakenAndItselfDeleted) {
  open(SYSMAIL);
  // Taken before anything is deleted, as the end of the test expects exactly one letter fewer.
  const std::size_t mails = count(SYSMAIL);
  tap(mail(0));
  play();
  ASSERT_TRUE(isOpen("mailSysReport"));
  tap("mailSysReport", "panMain/panSystem/btnDelete");  // not while gifts wait
  play();
  EXPECT_FALSE(isOpen("ComTipUI"));

  tap("mailSysReport", "panMain/panSystem/btnTake");
  play();
  EXPECT_EQ(Game->toolDB->getToolNum(kSpirits), 5);
  tap("mailSysReport", "panMain/panSystem/btnDelete");
  play();
  ASSERT_TRUE(isOpen("ComTipUI"));  // asks once
  tap("ComTipUI", "panContent/btn1");
  play();
  EXPECT_FALSE(isOpen("mailSysReport"));
  EXPECT_EQ(count(SYSMAIL), mails - 1);
}

TEST_F(MailComTest, APageIsDeletedButForWhatIsLocked) {
  open(SYSMAIL);
  tap("MailBox", "panMain/panFoot/btnTake");
  play();
  EXPECT_EQ(Game->toolDB->getToolNum(kSpirits), 5);
  // Taking the gifts of the whole page must leave no letter that has gifts and still counts as
  // unread.
  for (const MailRecord& letter : Game->mailDB->getMailListByType(SYSMAIL)) {
    EXPECT_FALSE(letter.is_attach == 1 && letter.isUnread()) << letter.title;
  }
  // The lock has to be set before the page is deleted, as this letter is the one expected to
  // survive.
  tap(mail(2, "row/cbLock"));
  play();
  EXPECT_TRUE(dynamic_cast<engine::CheckBox&>(mail(2, "row/cbLock")).isSelected());  // still in its place
  tap("MailBox", "panMain/panFoot/btnDelete");
  play();
  tap("ComTipUI", "panContent/btn1");
  play();
  ASSERT_EQ(count(SYSMAIL), 1);
  EXPECT_EQ(Game->mailDB->getMailListByType(SYSMAIL).front().is_lock, 1);
  tap("MailBox", "panMain/btnDelete");
  play();
  EXPECT_FALSE(isOpen("ComTipUI"));  // nothing can be deleted
}

TEST_F(MailComTest, ATabShowsItsMailsOnceTheListHasCome) {
  open(SYSMAIL);
  const auto& tabs = find<Widget>("MailBox", "panMain/panTabs").getChildren();
  // A tab carries its mail type as its tag, so it is found by that and not by its place.
  const auto reports = std::ranges::find(tabs, int{SLGREPORT}, [](const auto& tab) { return tab->getTag(); });
  ASSERT_NE(reports, tabs.end());
  const auto showsReport = [] {
    return engine::get<engine::Text>(mail(0), "txtTitle").getString() ==
           Game->mailDB->getMailListByType(SLGREPORT).front().title;
  };
  tap(dynamic_cast<Widget&>(**reports));
  // The tab has changed but its list is still on the way, so the first row isn't the report yet.
  EXPECT_FALSE(showsReport());
  play();
  EXPECT_TRUE(showsReport());
}

TEST_F(MailComTest, APageIsDeletedAsItShows) {
  open(SYSMAIL);
  const std::size_t reports = count(SLGREPORT);
  ASSERT_GT(reports, 0);
  // Letters with gifts waiting can't be deleted, and the page is expected to end up empty.
  tap("MailBox", "panMain/panFoot/btnTake");
  play();
  // The reports take 7 seconds to come. Delete is tapped 6.5 seconds after the tab and confirmed
  // at 6.7, while the system mails are still on show, so these must go and the reports must stay,
  // although the reports arrive before everything is over.
  server_->behaviours[19000] = {.delay = 7};
  const auto& tabs = find<Widget>("MailBox", "panMain/panTabs").getChildren();
  tap(dynamic_cast<Widget&>(
      **std::ranges::find(tabs, int{SLGREPORT}, [](const auto& tab) { return tab->getTag(); })));
  play(6.5);
  tap("MailBox", "panMain/panFoot/btnDelete");
  play(0.2);
  tap("ComTipUI", "panContent/btn1");
  play(16);
  EXPECT_EQ(count(SLGREPORT), reports);
  EXPECT_EQ(count(SYSMAIL), 0);
}

TEST_F(MailComTest, ARefusalChangesNothing) {
  open(SYSMAIL);
  // This is a copy, so the comparison at the end covers every letter as it was before the
  // requests.
  const auto before = Game->mailDB->getMailListByType(SYSMAIL);
  // Four commands are refused, and the four actions below take gifts, open, delete and lock the
  // same letter without waiting for an answer in between.
  for (const int command : {19001, 19002, 19003, 19006}) server_->behaviours[command].error = 1;
  const std::int64_t id = before.front().mail_id;
  com_.reqToGetMailAttach(id);
  com_.openMail(before.front());
  com_.reqToDeleteMail(E_MAIL_DEL_TYPE::DEL_ONE_MAIL, id);
  tap(mail(0, "row/cbLock"));
  play();
  EXPECT_EQ(Game->mailDB->getMailListByType(SYSMAIL), before);
  EXPECT_FALSE(isOpen("mailSysReport"));
  EXPECT_FALSE(dynamic_cast<engine::CheckBox&>(mail(0, "row/cbLock")).isSelected());
}

TEST_F(MailComTest, ALetterGoesToChosenFriends) {
  com_.openWriteMailUI();
  play();
  // Writes the words and taps send as often as asked, with no time passing between the taps. The
  // field is emptied first because the window stays open after a refusal and would keep the
  // earlier words. The typed text goes to the field that was tapped, and typing ends before the
  // button is used.
  const auto write = [this](const std::string& words, int taps = 1) {
    auto& field = find<engine::TextField>("writeMailUI", "panMain/tfContent");
    tap(field);
    field.setString("");
    engine::events().dispatch(engine::EngineEvent::kTextTyped, words);
    field.detachWithIME();
    while (taps-- > 0) tap("writeMailUI", "panMain/panFoot/btnSend");
    play();
  };
  const auto expectRefusal = [this] {
    ASSERT_TRUE(isOpen("ComTipUI"));
    tap("ComTipUI", "panContent/btn1");
    play();
  };
  write("山中何所有");
  expectRefusal();  // there is no receiver

  tap("writeMailUI", "panMain/btnFriends");
  play();
  tap(row("ContactUI", "panMain/scvPlayers", 0, "line"));
  tap(row("ContactUI", "panMain/scvPlayers", 1, "line"));
  tap("ContactUI", "panMain/panFoot/btnOk");
  play();
  write("山中何所有");
  EXPECT_EQ(server_.requests(19004).size(), 0);  // only who has come far enough may write

  // Raises the player far enough to be allowed to write. The friends chosen before are still the
  // receivers.
  server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1000}});
  play();
  // Two quick taps on send must produce a single letter, which the count below confirms.
  write("山中何所有，岭上多白云。", 2);
  EXPECT_FALSE(isOpen("writeMailUI"));
  ASSERT_EQ(count(MYSENDMAIL), 1);

  com_.openWriteMailUI(server_->neighbours.front()->id, "邻居", "问候");
  play();
  write("又及");
  expectRefusal();  // too soon
}

TEST_F(MailComTest, OneToastTellsOfLettersThatComeTogether) {
  const auto countToasts = [this](int letters) {
    // Lets earlier toasts disappear, so that only those of the letters that follow are counted.
    play(5);
    while (letters-- > 0) {
      server::deliver(server_.player(), {.title = "山中岁月"}, server_->now());
      play(0.2);
    }
    return find<engine::ListView>("TipsView", "lv").getItems().size();
  };
  // Three letters within about 0.6 seconds share one toast. The second call makes sure that a
  // later letter still gets one of its own.
  EXPECT_EQ(countToasts(3), 1);
  EXPECT_EQ(countToasts(1), 1);
}

TEST_F(MailComTest, SpyReportsOpenOnceTheHudIsInFront) {
  // Sends a letter of the report type as the server would, with the kind of report in its param.
  const auto push = [this](int id, int report) {
    const Value param = Value::record({{"type", report}, {"value", Value::list({"7"})}});
    server_.player().push(
        kNewMail,
        Value::record(
            {{"mail_info",
              Value::record(
                  {{"id", id}, {"type", SLGREPORT}, {"is_read", 1}, {"param", Value::list({param})}})}}));
  };
  push(901, E_CONTENT_TYPE::SLG_BAT_ID);
  play();
  // A battle report must not open by itself, so no letter has been asked for yet.
  EXPECT_EQ(server_.requests(19002).size(), 0);
  push(902, E_CONTENT_TYPE::SLG_SPY_ID);
  push(903, E_CONTENT_TYPE::SLG_SPY_ID);  // before the first one counts as read
  play();
  // Two spy reports give exactly two requests: the second is not dropped, and the first is not
  // opened again.
  EXPECT_EQ(server_.requests(19002).size(), 2);
}

}  // namespace
