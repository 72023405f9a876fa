/*
 * Checks a player's letter box: what an ended day, month or week leaves unclaimed comes as gifts,
 * a full box gives up its oldest letters, and what players write is limited. Requests go straight
 * to the server through perform(), and time moves by adding to clockAhead. Most checks read the
 * box through left(), which gathers the gifts of the letters about one thing that has ended, or
 * look at the server's own list of letters by reference, so that later deliveries show in it.
 */
#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "config/ActivitySevenAwardConfig.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Protocol.h"
#include "rules/MonthlySign.h"
#include "server/Deeds.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/Names.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"

namespace {

using engine::Value;

/// Somebody who plays and takes nothing of what he earns.
class LettersTest : public PlayTest {
 protected:
  LettersTest() { play(1); }

  Value perform(int command, const Value::Record& request = {}) {
    return server_->perform(server_.player(), command, request);
  }
  // The offset adds up over calls, so two passes of one day put the world two days ahead of where
  // the test began.
  void pass(int days) {
    server_->clockAhead += days * 86400.0;
    play(6);
  }
  /// What has come to him of that which has ended.
  std::vector<Triple> left(const std::string& ended) {
    std::vector<Triple> gifts;
    for (const server::Letter& letter : server_.player().of<server::Letters>().all) {
      // The same title serves for tasks, sign-in, wish and first week, so the first value of the
      // first parameter tells them apart. It is only looked at once the title fits. Gifts of
      // several such letters run together, so a size of 1 after two midnights means that nothing
      // came twice.
      if (letter.title != "未领的赏赐" || letter.params.front()["value"][0] != ended) continue;
      gifts.insert(gifts.end(), letter.gifts.begin(), letter.gifts.end());
    }
    return gifts;
  }
};

TEST_F(LettersTest, WhatADayLeavesBehindFollows) {
  constexpr int kTopUp = 1;
  constexpr int kShard = 2101;
  server::Player& player = server_.player();
  perform(Cmd::top_up, {{"id", kTopUp}});
  perform(Cmd::daily_sign_award);
  // This loop raises only the deeds already counted today, while the next one goes through all
  // from 0 to travel, whether they have an entry or not. A deed reached by both gains 200.
  for (auto& [deed, times] : player.of<server::Deeds>().today.on(server_->today())) times += 100;
  for (int deed = 0; deed <= static_cast<int>(server::Deed::travel); ++deed) {
    player.of<server::Deeds>().today.on(server_->today())[static_cast<server::Deed>(deed)] += 100;
  }
  perform(Cmd::make_wish, {{"attendant", kShard}});
  play(20);
  ASSERT_GT(player.wish.on(server_->today()).given, 0);
  // Nothing may have come yet, or the check after the first midnight would also be content with
  // letters sent too early.
  for (const char* what : {"昨日的功课", "昨日的签到", "昨日的心愿"}) EXPECT_TRUE(left(what).empty()) << what;
  pass(1);
  for (const char* what : {"昨日的功课", "昨日的签到", "昨日的心愿"})
    EXPECT_FALSE(left(what).empty()) << what;
  const auto isEssence = [](const Triple& each) {
    return each.type == E_ROLE_ATTR_TYPE::ASSETS && each.id == E_CURRENCY_ATTR::SEYEN;
  };
  EXPECT_TRUE(std::ranges::any_of(left("昨日的功课"), isEssence)) << "of the tasks; boxes hold none";
  // No new sign-in or wish comes before this second midnight, so the gifts counted below still
  // have to be those of the first.
  pass(1);
  EXPECT_TRUE(left("昨日的签到").size() == 1) << "once";
  EXPECT_EQ(left("昨日的心愿").size(), 1);
}

/// Who logs in with its last stroke meets a world in which the day has ended.
TEST_F(LettersTest, TheLastDayOfAMonthLeavesWhatItHasEarned) {
  constexpr int kTopUp = 1;
  const auto monthIn = [this](int days) { return monthly_sign::monthOf(server_->now() + days * 86400.0); };
  // Counts up to the last day of the month. On the 29th of a month with 31 days it stops at 2: two
  // days on is the 31st, three days on is the 1st.
  int days = 0;
  while (monthIn(days) == monthIn(days + 1)) ++days;
  pass(days);
  perform(Cmd::daily_sign_award);
  perform(Cmd::top_up, {{"id", kTopUp}});
  // The difference puts the clock on the first moment of tomorrow. No play comes between this and
  // enter(), so the login is the first thing to meet the new month.
  server_->clockAhead += server::startOf(server_->today() + 1) - server_->now();
  server_->enter(server_.player());
  EXPECT_EQ(left("昨日的签到").size(), 1);
}

/// The goals of its days, which lead to points, and what these have earned.
TEST_F(LettersTest, WhenTheFirstWeekEndsNothingIsLost) {
  constexpr int kGoal = 4101;
  EXPECT_TRUE(left("七日目标").empty());
  for (int day = 1; day <= 7; ++day) pass(1);
  const std::vector<Triple> awards = left("七日目标");
  ASSERT_FALSE(awards.empty());
  const Triple first = ActivitySevenAwardConfig.award(1).front();
  // The amount may be larger, so an award that has been added to others of its type and id still
  // matches.
  EXPECT_TRUE(std::ranges::any_of(awards, [&](const Triple& each) {
    return each.type == first.type && each.id == first.id && each.amount >= first.amount;
  }));
  EXPECT_NE(perform(Cmd::act_award, {{"id", kGoal}})["code"], 0) << "it has come";
}

/// A frame holds only so many, but what is locked or brings something stays.
TEST_F(LettersTest, AFullBoxLetsTheOldestGo) {
  constexpr int kLetters = 600;
  server::Player& player = server_.player();
  const auto& all = player.of<server::Letters>().all;
  // Gives back the id of the letter just delivered, which holds as long as deliver() adds at the
  // end of the list.
  const auto write = [&](const std::vector<Triple>& gifts) {
    server::deliver(player, {.title = "山中岁月", .sender = "执事堂", .gifts = gifts}, server_->now());
    return all.back().id;
  };
  const int gift = write({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1}});
  const int locked = write({});
  perform(Cmd::mail_lock, {{"id", locked}, {"lock", 1}});
  const int oldest = write({});
  for (int i = 0; i < kLetters; ++i) write({});
  const auto isThere = [&](int id) { return std::ranges::count(all, id, &server::Letter::id) == 1; };
  // The 600 empty letters are all newer than these three, yet of the three only the one without
  // gift or lock has gone.
  EXPECT_EQ(all.size(), 100);
  EXPECT_TRUE(isThere(gift) && isThere(locked));
  EXPECT_FALSE(isThere(oldest));
  // These bring something and so may stay beyond the hundred. The answer to mail_list has to fit
  // into one frame all the same, and its last entry must be the newest letter.
  for (int i = 0; i < kLetters; ++i) write({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1}});
  const Value list = perform(Cmd::mail_list);
  EXPECT_LE(protocol.encode("s2c_mail_list", list).size(), Frame::kMaxPayload);
  EXPECT_EQ(list["mail_list"].items().back()["id"], all.back().id) << "the newest ones";
}

// The same stretch of play is tried twice: without a name it adds no letter, and after create_role
// has answered 0 it adds exactly one.
TEST_F(LettersTest, NobodyIsGreetedBeforeHeHasAName) {
  server::Player& newcomer = server_->getPlayer("new");
  const auto& all = newcomer.of<server::Letters>().all;
  const std::size_t before = all.size();
  play(60);
  EXPECT_EQ(all.size(), before);
  const Value role = Value::record({{"name", "阿青"}, {"sex", 1}});
  ASSERT_EQ(server_->perform(newcomer, Cmd::create_role, role)["code"], 0);
  play(60);
  EXPECT_EQ(all.size(), before + 1);
}

/// Nobody can write so much that another one's lists don't fit into a frame any more.
TEST_F(LettersTest, WhatPlayersWriteHasItsLimits) {
  const std::string longText(401, 'a');
  server::Player& other = server_->getPlayer("other");
  auto& box = other.of<server::Letters>().all;
  // The same receiver stands in the list twice, so that one new letter shows that he is counted
  // once.
  const Value twice = Value::list({other.id, other.id});
  const auto write = [&](const std::string& title, const std::string& body) {
    return perform(Cmd::mail_send, {{"receivers", twice}, {"title", title}, {"content", body}})["code"]
        .toInt();
  };
  EXPECT_NE(write(longText, ""), 0);
  const std::size_t before = box.size();
  EXPECT_EQ(write("", longText), 0) << "the body comes by itself";
  EXPECT_EQ(box.size(), before + 1) << "once to each";
  const int news = box.front().id;
  for (int i = 0; i < 150; ++i) write("", "");
  EXPECT_EQ(box.front().id, news) << "what the world has written stays";

  const auto rename = [this](const char* name) {
    return perform(Cmd::rename, {{"name", name}})["code"].toInt();
  };
  const auto cards = [this] { return server_.player().has(E_ROLE_ATTR_TYPE::TOOL, 10001); };
  // With a card in hand, a refusal is due to the name and not to a lack of cards, and the count
  // afterwards shows that refused names cost nothing.
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, 10001}});
  const std::int64_t held = cards();
  // In turn: empty, eight characters, taken by another player, a reserved word, the same with a
  // zero width space behind it, a filler that looks blank, and names with a common and a wide
  // space inside.
  for (const char* name :
       {"", "一二三四五六七八", other.name.c_str(), "系统", "系统\u200B", "\u3164", "青 崖", "青　崖"})
    EXPECT_NE(rename(name), 0) << name;
  EXPECT_EQ(cards(), held);
  EXPECT_EQ(rename("一二三四五六七"), 0);
  EXPECT_EQ(perform(Cmd::league_found, {{"name", "一二三四五六七八"}})["code"], server::kBadName);
}

}  // namespace
