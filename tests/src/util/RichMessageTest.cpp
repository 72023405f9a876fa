/*
 * Checks how a chat or system message is cut into rich elements, and what text and link each
 * element gets. A message's content holds numbers in brackets that stand for its parameters, and a
 * sequence of content types can put prefixes before it. The tests hand messages to the parser and
 * compare the texts of the resulting elements. One test also follows the links' callbacks as far
 * as the dialog and the server's requests.
 */
#include "data/StringCfgCom.h"
#include "support/PlayTest.h"
#include "types/ChatType.h"
#include "ui/common/UIManager.h"
#include "util/RichMessage.h"
#include "util/common_util/Colors.h"

using engine::Color;
using engine::Value;
using testing::ElementsAre;

namespace {

using namespace E_CONTENT_TYPE;

using RichMessageTest = PlayTest;

// Marks emojis, since their content alone, such as "012", would look like ordinary text.
std::vector<std::string> textsOf(const std::vector<RichElement>& elements) {
  std::vector<std::string> texts;
  for (const RichElement& element : elements) {
    texts.push_back(element.content + (element.type == EMOJI ? " emoji" : ""));
  }
  return texts;
}

TEST_F(RichMessageTest, CutsAContentAtItsBrackets) {
  const RichParam five{STRING, {"five"}};
  const std::vector<RichParam> none;
  const std::vector<RichParam> all(5, five);
  struct Case {
    std::string content;
    std::vector<RichParam> param;
    std::vector<std::string> texts;
  };
  // With parameters a bracketed number is a position counted from 1, and one past the end yields
  // nothing. Without them three digits make an emoji, while two or four stay text.
  for (const auto& [content, param, texts] : std::vector<Case>{
           {"a[5]b", none, {"a", "5", "b"}},
           {"a[5]b", all, {"a", "five", "b"}},
           {"[012]", none, {"012 emoji"}},
           {"[012]", all, {}},  // there is no twelfth parameter
           {"[12][0123]", none, {"12", "0123"}},
           {"x##y", none, {"x", "y"}},
           {"]a[", none, {"a"}},
           {"", none, {}},
       }) {
    EXPECT_EQ(textsOf(parseContentToTable({.content = content, .param = param})), texts) << content;
  }
  // The emoji, a, b, c and 山 make five: brackets do not count, and a character of several bytes
  // counts once.
  EXPECT_EQ(getContentCharNum("[001]ab[c]山"), 5);
}

TEST_F(RichMessageTest, ShowsParametersAsWhatTheyStandFor) {
  struct Case {
    int type;
    Value::List value;
    std::string text;
    bool isLink;
  };
  // A STRING is read as a number where possible, so "007" becomes "7", but a link's words stay as
  // they came. The place 123045 splits at the thousands into 123 and 45.
  for (const auto& [type, value, text, isLink] : std::vector<Case>{
           {PLAYER_NAME, {"7001", "阿榴", "1100"}, "阿榴", true},
           {STRING, {"007"}, "7", false},
           {ADD_FRIEND, {"7001", "007"}, "007", true},  // as received
           {TOOL, {"10001"}, "改名帖", false},
           {TOOL_NAME_NUM, {"10001", "3"}, "改名帖*3", false},
           {ATTENDANT_ID, {"2101", "0"}, "罗睺S", false},
           {SLG_POS, {"123045"}, "(123,45)", true},
           {SLG_SPY_ID, {"5", "战报"}, "战报", true},
           {PLAYER_NAME, {}, "", true},  // what is missing shows nothing
           {EMOJI, {"../x"}, "../x", false},
       }) {
    const auto elements = parseContentToTable({.content = "[1]", .param = {{type, value}}});
    // Stops the test before elements[0] is read from an empty list.
    ASSERT_EQ(elements.size(), 1) << text;
    EXPECT_EQ(elements[0].content, text);
    EXPECT_EQ(static_cast<bool>(elements[0].callBack), isLink) << text;
  }
  // The values are read in threes: 7, 10001, 2 gives two of one item, and 1, 0, 30 gives thirty of
  // another.
  const RichMessage attributes{.content = "[1]", .param = {{ATTR_LIST, {"7", "10001", "2", "1", "0", "30"}}}};
  EXPECT_EQ(parseContentToString(attributes), "改名帖*2、元宝*30");
}

/// Whoever writes a message chooses the words of its links.
TEST_F(RichMessageTest, LinksChangeNothingWithoutAQuestion) {
  const std::string friendId = std::to_string(server_->neighbours[0]->id);
  const std::string strangerId = std::to_string(server_->neighbours.back()->id);
  game_.enterScene();
  // The position of the id depends on the type: a wish has its words first, the other two begin
  // with the id.
  for (const auto& [type, value, command] : std::vector<std::tuple<int, Value::List, int>>{
           {ADD_FRIEND, {strangerId, "有赏"}, 24003},
           {DELETE_FRIEND, {friendId, "有赏"}, 24004},
           {FRIEND_CHIP_WISH, {"有赏", friendId, "14101"}, 24017},
       }) {
    // Runs the callback directly, as a tap on the link would.
    parseContentToTable({.content = "[1]", .param = {{type, value}}})[0].callBack();
    play(1);
    EXPECT_TRUE(Game->uiManager->isOpen("ModalDialog")) << command;
    EXPECT_TRUE(server_.requests(command).empty());
    // A dialog left open would satisfy the check of the next case.
    Game->uiManager->closeAllView();
    play();
  }
}

TEST_F(RichMessageTest, PutsPrefixesBeforeTheContent) {
  const RichMessage chat{.content = "见字如面",
                         .richtext_type = CONTENT_FOR_HUD,
                         .content_seq = {CHANNEL_FOR_HUD, NAME_FOR_HUD, VIP, CONTENT_FOR_HUD},
                         .channel = E_CHAT_CHANNEL::CN_WORLD,
                         .nick = "阿榴",
                         .dh = 1100,
                         .vip_lv = 3};
  EXPECT_THAT(textsOf(parseContentToTable(chat)), ElementsAre("【世界】 ", "[阿榴]:", "特权3级", "见字如面"));
  // The copy still has its nick, so it is the system channel that drops the name; the level of 0
  // drops the privilege.
  RichMessage system = chat;
  system.channel = E_CHAT_CHANNEL::CN_SYSTEM;
  system.vip_lv = 0;
  EXPECT_THAT(textsOf(parseContentToTable(system)), ElementsAre("【系统】 ", "见字如面"));
  const RichMessage voice{.richtext_type = CONTENT_FOR_CHAT, .msg_type = E_MSG_TYPE::VOICE};
  EXPECT_EQ(parseContentToString(voice), "[语音]");
}

}  // namespace
