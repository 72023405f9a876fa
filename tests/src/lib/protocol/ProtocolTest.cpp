/*
 * Checks how payloads become records with named fields and back again, following definitions read
 * from JSON files. One file gives each command the name of its message, the other lists the fields
 * of each message in the order of the payload. Since the payload holds no names, both directions
 * depend on that order. The last test replaces both files and logs in through the whole game.
 */
#include <random>

#include "data/LoginDB.h"
#include "engine/system/Files.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Packing.h"
#include "lib/protocol/Protocol.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/role/PlayerDB.h"

using engine::Value;
using namespace std::string_literals;

namespace {

// The result of loading is kept because a fatal assertion can't be used in a constructor. engine_
// is declared first, since loading needs its files.
class ProtocolTest : public testing::Test {
 protected:
  ProtocolTest() { loaded_ = messages_.load(engine::files()); }

  TestEngine engine_;
  Protocol messages_;
  bool loaded_;
};

TEST_F(ProtocolTest, DecodesNestedLists) {
  ASSERT_TRUE(loaded_);
  EXPECT_EQ(messages_.version(), "5C8626F8");
  // The 1 is the number of entries in "self", followed by the six fields of that entry: 5, "a",
  // "b", 10, 0 and 3. The final 0 is the number of entries in "info".
  const std::string payload = "\x01\x05\xA1\x61\xA1\x62\x0A\x00\x03\x00"s;
  // Bytes after the last field are ignored, and encoding the record again doesn't bring them back.
  const Value rank = messages_.decode("s2c_activity_rank", payload + "more");
  ASSERT_EQ(rank["self"].size(), 1U);
  EXPECT_EQ(
      rank["self"][0],
      Value::record({{"id", 5}, {"name", "a"}, {"nick", "b"}, {"value", 10}, {"subvalue", 0}, {"rank", 3}}));
  EXPECT_TRUE(rank.has("info"));
  EXPECT_EQ(messages_.encode("s2c_activity_rank", rank), payload);
}

TEST_F(ProtocolTest, UnknownMessagesAreEmptyRecords) {
  EXPECT_EQ(messages_.messageOf(10'008), "s2c_heart_beat");
  EXPECT_EQ(messages_.messageOf(99'999), "");
  // This byte could not be read as a value, but without a known message nothing is read at all.
  EXPECT_EQ(messages_.decode("", "\xC1"), Value::Record());
  // A null on the wire leaves the field out of the record.
  EXPECT_FALSE(messages_.decode("s2c_activity_buy", "\xC0").has("code"));
  EXPECT_EQ(messages_.encode("s2c_forgotten", Value::record({{"code", 0}})), "");
  EXPECT_TRUE(engine_.hasLogged("s2c_forgotten has no fields"));
}

TEST_F(ProtocolTest, RefusesImpossibleCounts) {
  for (const std::string& payload :
       {"\xCE\x3B\x9A\xCA\x00"s, "\xFF"s, "\xA1\x61"s, "\xC0"s, "\x02\x01"s, ""s}) {
    EXPECT_THROW(messages_.decode("s2c_activity", payload), BrokenPayload);
  }
}

TEST_F(ProtocolTest, KeepsItsMessagesWhenAFileIsBroken) {
  engine_.putFile("protocol/slg_protocol.json", "{\"a\": [");
  // A failed load must leave the definitions read before untouched, as the last check shows.
  EXPECT_FALSE(messages_.load(engine::files()));
  EXPECT_TRUE(engine_.hasLogged("slg_protocol.json"));
  EXPECT_EQ(messages_.messageOf(10'008), "s2c_heart_beat");
}

TEST_F(ProtocolTest, LimitsAmountsAndLeavesIdsAsTheyAre) {
  constexpr std::int64_t kLarge = 1LL << 60;
  const auto send = [this](const char* message, const Value& record) {
    // Encodes and decodes with the same definition, so any difference comes from the limits and
    // not from the order of fields.
    return messages_.decode(message, messages_.encode(message, record));
  };
  const Value read = send(
      "rec_minfo", Value::record({{"id", kLarge}, {"nick", "青"}, {"lv", kLarge}, {"leagueId", kLarge}}));
  EXPECT_EQ(read["id"], kLarge);
  EXPECT_EQ(read["leagueId"], kLarge);
  // An amount is cut down to 2^53, while the ids above keep all digits. A shortened id would point
  // to somebody else.
  EXPECT_EQ(read["lv"], 1LL << 53);

  EXPECT_EQ(send("rec_player_info", Value::record({{"league", kLarge}}))["league"], kLarge);
  // Ids that stand alone in a list must stay whole too, though no field name goes with each of
  // them.
  const Value gone = Value::list({kLarge});
  EXPECT_EQ(send("s2c_league_gift_changes", Value::record({{"del_list", gone}}))["del_list"], gone);
  const Value lines =
      Value::record({{"line_info", Value::list({})}, {"del_line", gone}, {"bat_del_line", gone}});
  EXPECT_EQ(send("s2c_world_lines", lines), lines);
}

/// Valid frames with random damage: whatever arrives is read or refused.
TEST_F(ProtocolTest, SurvivesRandomDamage) {
  const std::string log = messages_.encode(
      "rec_act_time_log",
      Value::record(
          {{"id", 4},
           {"nick", "青崖"},
           {"param", Value::list({Value::record({{"type", 2}, {"value", Value::list({1, "a", 2.5})}})})},
           {"content", Value::list({Value::record({{"deep", Value::list({-70'000})}})})}}));
  const std::string whole =
      Frame{1, 0, log}.toBytes() +
      Frame{2, 0, messages_.encode("rec_minfo", Value::record({{"pos", Value::list({1, 2, 3})}}))}.toBytes();

  constexpr int kRounds = 20'000;
  // The fixed seed makes every run of a build damage the same bytes, so a failure can be repeated.
  std::mt19937 random(7);
  int decoded = 0;
  int refused = 0;
  for (int round = 0; round < kRounds; ++round) {
    std::string bytes = whole;
    for (auto changes = random() % 6; changes > 0; --changes) {
      const std::size_t at = random() % bytes.size();
      if (random() % 4 == 0) {
        // At most five changes take two bytes each, far fewer than the two frames have, so the
        // text never becomes empty and the remainders above stay defined.
        bytes.erase(at, random() % 3);
      } else {
        bytes[at] = static_cast<char>(random());
      }
      if (random() % 4 == 0) bytes.insert(at, bytes.substr(random() % bytes.size(), random() % 20));
    }
    FrameReader reader;  // a damaged length would put it out of step for good
    reader.add(bytes);
    while (const auto frame = reader.next()) {
      // Each frame is read under three definitions, so that intact payloads also meet fields they
      // weren't written for.
      for (const char* message : {"rec_act_time_log", "rec_minfo", "s2c_activity_rank"}) {
        try {
          messages_.decode(message, frame->payload);
          ++decoded;
        } catch (const BrokenPayload&) {
          ++refused;
        }
      }
    }
  }
  // Both counts must exceed the number of rounds, otherwise the damage would be too heavy or too
  // light to try both ways.
  EXPECT_GT(decoded, kRounds);
  EXPECT_GT(refused, kRounds);
}

/// The maker's definition takes the place of both files: all names of messages are its own, the fields have
/// theirs in another order, and nothing but a login is in it.
using MakersDefinitionTest = PlayTest;
TEST_F(MakersDefinitionTest, LogsIn) {
  game_.engine.putFile("protocol/gc_protocol_mapping.json",
                       R"({"10001": "s2c_enter", "10008": "s2c_pulse", "11000": "s2c_hero"})");
  game_.engine.putFile("protocol/slg_protocol.json", R"({
    "g_version_info": {"version": "0000000A"},
    "s2c_enter": [
      {"name": "uid", "type": "", "unit": 1}, {"name": "tick", "type": "", "unit": 1},
      {"name": "comment", "type": "", "unit": 3},
      {"name": "reason", "type": "", "unit": 1}, {"name": "proto_ver", "type": "", "unit": 1}
    ],
    "c2s_enter": [{"name": "who", "type": "", "unit": 1}],
    "s2c_pulse": [{"name": "time", "type": "", "unit": 1}, {"name": "syc", "type": "", "unit": 1}],
    "s2c_hero": [{"name": "player_info", "type": "hero", "unit": 1}],
    "hero": [
      {"name": "attr", "type": "trait", "unit": 2}, {"name": "open_system_list", "type": "", "unit": 2},
      {"name": "uid", "type": "", "unit": 1}, {"name": "player_name", "type": "", "unit": 1}
    ],
    "trait": [
      {"name": "value", "type": "", "unit": 1}, {"name": "subtype", "type": "", "unit": 1},
      {"name": "type", "type": "", "unit": 1}
    ]
  })");
  ASSERT_TRUE(protocol.load(engine::files()));
  server::Player& mei = server_->getPlayer("mei");
  mei.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 321}});
  // Clears what the game knew, so that the values checked below can only come from the new login.
  Game->resetData();
  Game->loginDB->setAccount("mei");
  // The connection comes back without another call, and its login is the first to be read with the
  // new definition.
  Game->closeNetWork();
  play(1);
  EXPECT_EQ(Game->loginDB->getCliProtocolVer(), "0000000A");
  EXPECT_EQ(Game->playerDB->getPlayerUid(), mei.id);
  EXPECT_EQ(Game->playerDB->getPlayerName(), mei.name);
  // "trait" lists value, subtype and type in this order, so the amount arrives only if fields are
  // matched by name and not by position.
  EXPECT_EQ(Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER), 321);
}

}  // namespace
