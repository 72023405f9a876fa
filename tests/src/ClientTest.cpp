/*
 * Starts the client in a test engine and follows it through its first start, repeated reloads,
 * version files and damaged data; the command line is tested apart from it. Files written beneath
 * the update path stand for a downloaded update. The results are read from globals such as Game
 * and gClientVersion, which outlive a single test.
 */
#include "Client.h"
#include "ClientVersion.h"
#include "CommandLine.h"
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Files.h"
#include "lib/NetCom.h"
#include "support/TestEngine.h"
#include "types/CommType.h"

namespace {

class ClientTest : public ::testing::Test {
 protected:
  // The old version is a global that an earlier test may have filled.
  ClientTest() { gOldClientVersion.clear(); }
  void update(const std::string& file, const std::string& content) {
    // Cuts the file name off: "res/lang/Lang.txt" leaves "res/lang/". For "Version.txt" rfind
    // gives npos, which plus 1 wraps to 0, so only the update path itself is created.
    engine::files().createDirectory(getUpdatePath() + file.substr(0, file.rfind('/') + 1));
    engine::files().write(getUpdatePath() + file, content);
  }
  TestEngine engine_;
};

TEST_F(ClientTest, StartsWithTheLogo) {
  Client client;
  ASSERT_TRUE(client.start());
  engine_.play(2);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGO);
  EXPECT_EQ(gClientVersion, ClientAppVersion);
  EXPECT_FALSE(engine_.hasLogged("[ERR]"));
}

TEST_F(ClientTest, IsMadeAnewAsOftenAsThereAreUpdates) {
  Client client;
  ASSERT_TRUE(client.start());
  engine_.play(1);
  // The second round shows that a client made by a reload can be reloaded in its turn.
  for (const char* word : {"one", "two"}) {
    update("res/lang/Lang.txt", std::string("cancel,") + word);
    // A weak pointer tells when the old game is gone without keeping it: it must survive the call
    // to reload, but not the two frames after it.
    const engine::Weak<GameClass> old = Game;
    client.reload();
    EXPECT_TRUE(old);  // whoever asks for it may still be running
    engine_.frame();
    engine_.frame();
    EXPECT_FALSE(old);
    EXPECT_EQ(stringCfgCom.content("cancel"), word);
    EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
    EXPECT_NE(Game->playerDB, nullptr);
  }
  EXPECT_FALSE(client.hasFailed());
}

TEST_F(ClientTest, ReadsTheVersionOfAnUpdate) {
  // No client is started here, so the test itself has to make the update path the first to be
  // searched.
  engine::files().addSearchPathInFront(getUpdatePath());
  update("Version.txt", "\"19.2.1.1\"");
  readClientVersion();
  EXPECT_EQ(gClientVersion, "19.2.1.1");
  update("Version.txt", "\"19.3.1.1\"");
  readClientVersion();
  EXPECT_EQ(gClientVersion, "19.3.1.1");
  EXPECT_EQ(gOldClientVersion, "19.2.1.1");
  // A lone quotation mark holds no version, so the one built into the app applies again.
  update("Version.txt", "\"");
  readClientVersion();
  EXPECT_EQ(gClientVersion, ClientAppVersion);
}

TEST_F(ClientTest, GoesOnWithoutTextsButNotWithoutAProtocol) {
  update("res/lang/Lang.txt", "no comma");
  {
    Client client;
    EXPECT_TRUE(client.start());
    EXPECT_TRUE(engine_.hasLogged("Init Module `data.LanguageConfig` Failure"));
  }
  update("res/protocol/slg_protocol.json", "{");
  {
    Client client;
    EXPECT_TRUE(client.start());  // with the installed one
  }
  // A broken protocol put in front of the installed one leaves neither the update nor the
  // installation with one that can be read, and only then does the start fail.
  const std::string installed = engine::files().getWritablePath() + "installed/";
  engine::files().createDirectory(installed + "protocol");
  engine::files().write(installed + "protocol/slg_protocol.json", "{");
  engine::files().addSearchPathInFront(installed);
  Client client;
  EXPECT_FALSE(client.start());
  EXPECT_TRUE(client.hasFailed());
}

TEST(CommandLine, KeepsItsDataWhereTheSystemSaysOrAtHome) {
  setenv("HOME", "/home/lin", 1);
  // An empty XDG_DATA_HOME counts as if it weren't set, and the folder under HOME is used.
  for (const auto& [shared, folder] : std::map<std::string, std::string>{
           {"/shared", "/shared/qingya"}, {"", "/home/lin/.local/share/qingya"}}) {
    setenv("XDG_DATA_HOME", shared.c_str(), 1);
    EXPECT_EQ(CommandLine::read({}).data, folder);
  }
  unsetenv("XDG_DATA_HOME");
}

TEST(CommandLine, ReadsItsOptions) {
  // Repeated --settings add up in their order, while the value of --set must not end up among
  // them.
  const CommandLine line =
      CommandLine::read({"--headless", "--run-for", "2.5", "--size", "1080x1920", "--set", "a=1",
                         "--settings", "x", "--settings", "y", "--data", "here"});
  EXPECT_TRUE(line.headless);
  EXPECT_EQ(line.runFor, 2.5);
  EXPECT_EQ(line.size, (engine::Size{1080, 1920}));
  EXPECT_THAT(line.settings, ::testing::ElementsAre("x", "y"));
  using Arguments = std::vector<std::string>;
  // In turn: an unknown option, a missing value, a width of zero, a third dimension, a word for a
  // number and a negative time.
  for (const Arguments& wrong : {Arguments{"--windows"},
                                 {"--size"},
                                 {"--size", "0x5"},
                                 {"--size", "5x5x5"},
                                 {"--run-for", "soon"},
                                 {"--run-for", "-1"}}) {
    EXPECT_THROW(CommandLine::read(wrong), engine::Error) << wrong.back();
  }
}

}  // namespace
