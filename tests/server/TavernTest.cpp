/*
 * Draws from each pool until all it shows has come out, and then reads the system messages in the
 * client's chat. The tables say what to expect, and the replies of the server cross it off.
 */
#include <algorithm>
#include <set>

#include "config/ItemConfig.h"
#include "config/LanguageConfig.h"
#include "config/LuckDrawConfig.h"
#include "config/LuckPoolConfig.h"
#include "lib/protocol/Commands.h"
#include "server/World.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/chat/ChatDB.h"
#include "ui/tool/ToolType.h"

namespace {

using engine::Value;
using TavernTest = PlayTest;

/// Companions apart, of whom there are many.
TEST_F(TavernTest, PoolsBringWhatTheyShow) {
  constexpr int kDaysUntilAllAreOpen = 6;
  constexpr int kMostDraws = 1500;
  server_->clockAhead += kDaysUntilAllAreOpen * 86400.0;
  server::Player& player = server_.player();
  player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1200},
                {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1e9},
                {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1e9}});
  for (const LuckPoolConfigRow& pool : LuckPoolConfig.getRows()) {
    std::set<int> shown;
    for (const LuckDrawConfigRow& row : LuckDrawConfig.getRows()) {
      const int item = row.award.front().id;
      // Sets what the pool shows against the replies by item number, so an item in several rows
      // has to come only once.
      if (row.pool_type == pool.id && ItemConfig.type(item) != E_TOOL_TYPE::ATTENDANT) shown.insert(item);
    }
    ASSERT_FALSE(shown.empty());
    // Each request draws five, so a pool gets at most 300 requests, and fewer once nothing is left
    // to wait for.
    for (int draw = 0; draw < kMostDraws && !shown.empty(); draw += 5) {
      const Value reply =
          server_->perform(player, Cmd::draw, Value::record({{"pool", pool.id}, {"kind", 5}}));
      ASSERT_EQ(reply["code"], 0) << "pool " << pool.id;
      for (const Value& award : reply["luck_award"].items()) shown.erase(award["tid"].toInt<int>());
    }
    // The message is put together only on failure, when the set has a first element to name.
    EXPECT_TRUE(shown.empty()) << "pool " << pool.id << " never brings " << *shown.begin();
  }
  play();  // it all comes at once
  constexpr int kHasRecruited = 8;
  std::vector<ChatMsgData> news = Game->chatDB->getSystemMsg();
  std::erase_if(
      news, [](const ChatMsgData& each) { return each.content != LanguageConfig.content(kHasRecruited); });
  EXPECT_FALSE(news.empty());
  // Each message is counted among all, itself included, so 1 means that no other has the same
  // param.
  for (const ChatMsgData& each : news)
    EXPECT_EQ(std::ranges::count(news, each.param, &ChatMsgData::param), 1) << "he has joined once";
}

}  // namespace
