/*
 * Hands MailDB mail lists made by hand and checks the order, the counts and the merging of what
 * comes out. The lists go in through its protocol handler as message 19000, so no request is
 * needed, and are read back by type from the shared Game->mailDB. A test that sends the same list
 * twice shows what outlives the second one.
 */
#include "support/UiTest.h"
#include "types/ContentType.h"
#include "types/Tools.h"
#include "ui/mail/MailDB.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;

// All flags start at 0, so a test names just those it needs.
struct Flags {
  int unread = 0;
  int locked = 0;
  int waiting = 0;  // its attachments are
};

Value mail(int id, int type, double time, Flags flags) {
  // The field is_read is 1 for a mail that is still unread, and `waiting` sets both is_attach and
  // is_extract.
  return Value::record({{"id", id},
                        {"type", type},
                        {"time", time},
                        {"is_read", flags.unread},
                        {"is_lock", flags.locked},
                        {"is_attach", flags.waiting},
                        {"is_extract", flags.waiting}});
}

class MailDBTest : public UiTest {
 protected:
  void setMails(const Value::List& mails) {
    Game->mailDB->onProtocol(19000, Value::record({{"mail_list", mails}}));
  }
  static std::vector<std::int64_t> listIds(int type) {
    std::vector<std::int64_t> ids;
    for (const MailRecord& mail : Game->mailDB->getMailListByType(type)) ids.push_back(mail.mail_id);
    return ids;
  }
};

TEST_F(MailDBTest, LockedMailsComeFirstThenUnreadOnes) {
  using E_MAIL_TYPE::USERMAIL;
  setMails({mail(1, USERMAIL, 10, {}), mail(2, USERMAIL, 20, {.locked = 1}), mail(3, USERMAIL, 30, {}),
            mail(4, USERMAIL, 5, {.unread = 1}), mail(5, USERMAIL, 25, {.unread = 1, .locked = 1}),
            mail(6, E_MAIL_TYPE::SYSMAIL, 40, {}), mail(7, USERMAIL, 8, {.unread = 1})});
  // Mail 6 drops out by its type. Locked 5 and 2 lead, then unread 7 and 4, then 3 and 1. Within
  // each group the later time comes first: 25 before 20, 8 before 5, 30 before 10.
  EXPECT_THAT(listIds(USERMAIL), ElementsAre(5, 2, 7, 4, 3, 1));
}

TEST_F(MailDBTest, CountsWhatWaits) {
  using namespace E_MAIL_TYPE;
  setMails({mail(1, USERMAIL, 1, {.unread = 1}), mail(2, USERMAIL, 2, {.unread = 1}),
            mail(3, SYSMAIL, 3, {.waiting = 1}), mail(4, SLGREPORT, 4, {})});
  EXPECT_EQ(Game->mailDB->getRedNumByType(USERMAIL), 2);
  EXPECT_EQ(Game->mailDB->getRedNumByType(SYSMAIL), 1);
  EXPECT_EQ(Game->mailDB->getRedNumByType(SLGREPORT), 0);
  // The total isn't the sum of the types: 2 and 1 above still give 1 here.
  EXPECT_EQ(Game->mailDB->getAllRedNum(), 1);

  // Nothing waits under SLGREPORT, so the update has to move on to a type where something does.
  Game->mailDB->setCurMailType(SLGREPORT);
  Game->mailDB->updateCurMailType();
  EXPECT_EQ(Game->mailDB->getCurMailType(), USERMAIL);

  Game->mailDB->clear();
  EXPECT_EQ(Game->mailDB->getAllRedNum(), 0);
}

TEST_F(MailDBTest, ANewListKeepsTheWordsThatWereRead) {
  const Value list = mail(1, E_MAIL_TYPE::SYSMAIL, 1, {.unread = 1});
  setMails({list});
  const Value gifts = Value::list({Value::record({{"type", 7}, {"tid", 10001}, {"num", 2}})});
  Game->mailDB->updateMailData(1, Value::record({{"content", "山中无甲子"}, {"attach", gifts}}));
  // This list has neither content nor attach, so both must be carried over from the mail already
  // held under id 1.
  setMails({list});
  const auto read = Game->mailDB->getMailByTypeID(E_MAIL_TYPE::SYSMAIL, 1);
  EXPECT_EQ(read->content, "山中无甲子");
  EXPECT_THAT(read->attach, ElementsAre(tools(10001, 2)));
}

}  // namespace
