/*
 * Runs a whole client against a game server and a maker's service in one process and checks what
 * the entry screen makes of the updates on offer. A test first sets what the service answers, then
 * calls start(), which builds a fresh client and plays four seconds. The dialog ComTipUI, the
 * login scene and gClientVersion then tell the outcome. Both servers share one io_context that the
 * engine polls as a peer, so answers arrive only while time is played. Settings and the service's
 * answers stay as they are from one start to the next, while the downloaded update is removed.
 */
#include <asio/io_context.hpp>

#include "Client.h"
#include "ClientVersion.h"
#include "GameClass.h"
#include "Settings.h"
#include "data/LocalDB.h"
#include "data/ServerListConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/system/Files.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "server/GameServer.h"
#include "server/MakerService.h"
#include "support/TestEngine.h"
#include "types/CommType.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerDB.h"
#include "ui/update/GameEntryUI.h"
#include "util/MakerApi.h"

namespace {

using engine::Value;
using server::Downloads;

constexpr const char* kArchive = "/update/new.zip";
constexpr const char* kPackage = "/app/new.apk";

/// The client from its start, and the maker's service, which it asks for updates.
class GameEntryUITest : public ::testing::Test {
 protected:
  GameEntryUITest() {
    // poll() runs the handlers that are ready and returns their number without waiting, so this
    // reports true as long as a server has done something or the world is still delivering.
    engine_.peers.push_back([this] { return context_.poll() > 0 || world_.isDelivering(); });
    const std::string maker = maker_.address();
    // One setting takes a JSON list of addresses, the other a plain address. Both must point at
    // the test's own service before a client starts.
    settings().set("api_bases=" + engine::writeJson(Value::list({maker})));
    settings().set("telemetry_base=" + maker);
  }
  // An update changes this global, so it is put back for the tests that follow.
  ~GameEntryUITest() override { gClientVersion = ClientAppVersion; }

  /// Starts the client anew, without updates, as if it had this version when the program started.
  void start(const std::string& version = ClientAppVersion) {
    // The old client has to go first: assigning the result of make_unique alone would build the
    // new one while the old one still exists.
    client_.reset();
    engine::files().remove(getUpdatePath());
    gOldClientVersion = version;
    ServerListConfig = {};
    client_ = std::make_unique<Client>();
    // A failed ASSERT leaves only start(), not the test that called it.
    ASSERT_TRUE(client_->start());
    play(4);
  }
  void play(double seconds) { engine_.play(seconds, 0.05); }

  // The texts in the archive are the present ones plus one row, so that finding "brought" later
  // proves that the texts of the update are in use. The version is written in quotes, as JSON. If
  // Lang.txt can't be read, the added row is all there is.
  void offerUpdate(const std::string& version) {
    maker_.channel.set("update_status", "1")
        .set("gamein_version", version)
        .set("url", maker_.address() + kArchive);
    const std::string texts = engine::files().read("lang/Lang.txt").value_or("");
    maker_.downloads.putUpdate(
        kArchive,
        {{"Version.txt", "\"" + version + "\""}, {"res/lang/Lang.txt", texts + "\nbrought,by the update\n"}},
        version);
  }
  // The content is filler; tests vary only the size.
  void offerPackage(std::size_t size) {
    maker_.channel.set("update_status", 2).set("apkpath", maker_.address() + kPackage);
    maker_.downloads.put(kPackage, std::string(size, 'p'), "20.1");
  }

  static bool isAsked() { return Game->uiManager->isOpen("ComTipUI"); }
  // Taps the button through the touch dispatcher, at its place on the screen. The dialog must be
  // open, since its layer is used unchecked. The four seconds leave time for what the answer sets
  // off, even a client that starts over.
  void confirm() {
    engine::Widget& tip = Game->uiManager->getLayer("ComTipUI")->getRoot();
    const engine::Vec2 button = engine::get<engine::Widget>(tip, "panContent/btn1").getWorldPosition();
    engine::touches().began(0, button);
    engine::touches().ended(0, button);
    play(4);
  }
  bool isAtLogin() const { return Game->getScenceIdx() == SCENCE_ID::LOGIN && Game->playerDB; }

  // The order matters: both servers use context_, maker_ needs the port of world_, and the
  // settings are read once engine_ exists. client_ comes last so that it is destroyed first, while
  // all it talks to is still there.
  TestEngine engine_;
  asio::io_context context_;
  server::GameServer world_{context_, engine::deviceClock(), engine::realTimeScheduler(), 0,
                            settings().text("login_key")};
  server::MakerService maker_{context_, engine::realTimeScheduler(), 0, settings().text("sign_salt"),
                              world_.port()};
  std::unique_ptr<Client> client_;
};

TEST_F(GameEntryUITest, EntersWhenThereIsNothingToUpdate) {
  maker_.channel.set("update_status", "unknown");
  start();
  EXPECT_TRUE(isAtLogin());
}

TEST_F(GameEntryUITest, AsksUntilThereIsANetwork) {
  settings().set("probe_host=no such host");
  start();
  ASSERT_TRUE(isAsked());
  // Confirming tries again, and as the probe still fails, the question comes back.
  confirm();
  ASSERT_TRUE(isAsked());
  settings().set("probe_host=localhost");
  play(1.5);
  confirm();
  EXPECT_TRUE(isAtLogin());
}

TEST_F(GameEntryUITest, AnUpdateStartsTheClientOver) {
  offerUpdate("19.2");
  // This spoils the download until behaviours is cleared, so the first confirmation fails like the
  // start did and the second succeeds.
  maker_.behaviours[kArchive].cut = 100;
  start();
  ASSERT_TRUE(isAsked());
  confirm();
  ASSERT_TRUE(isAsked());  // it fails again
  maker_.behaviours.clear();
  confirm();
  EXPECT_FALSE(isAsked());
  EXPECT_TRUE(isAtLogin());
  EXPECT_EQ(gClientVersion, "19.2");
  EXPECT_EQ(stringCfgCom.content("brought"), "by the update");
}

TEST_F(GameEntryUITest, PlayersLogInAfterEachUpdate) {
  settings().set("account=lin");
  settings().set("auto_login=true");
  const auto isInMainScene = [] {
    return Game->getScenceIdx() == SCENCE_ID::PLATEFORM && Game->uiManager->isOpen("HudView");
  };
  offerUpdate("19.2");
  start();
  play(4);
  EXPECT_TRUE(isInMainScene());
  const Value player = Game->playerDB->getPlayerUid();
  // Two rounds show that a reload leaves nothing behind that would spoil the next one. Shortly
  // after each, the old player must be gone, and later the same one is back without a tap.
  for (int i = 0; i < 2; ++i) {
    client_->reload();
    play(0.1);
    EXPECT_FALSE(isInMainScene());
    EXPECT_TRUE(Game->playerDB->getPlayerUid().isNothing());
    play(4);
    EXPECT_TRUE(isInMainScene());
    EXPECT_EQ(Game->playerDB->getPlayerUid(), player);
  }
}

TEST_F(GameEntryUITest, AnUpdateThatCantRunIsRemoved) {
  const char* const kLateTable = "res/config/ItemConfig.csv";
  for (const char* broken : {"res/protocol/slg_protocol.json", kLateTable}) {
    offerUpdate("19.2");
    // This replaces the archive under the same address, while the version and url that
    // offerUpdate() announced stay. A lone brace can't be parsed, so each round breaks one file
    // that the client needs.
    maker_.downloads.putUpdate(kArchive, {{"Version.txt", "\"19.2\""}, {broken, "{"}}, "19.2");
    start();
    EXPECT_TRUE(isAtLogin()) << broken;
    EXPECT_EQ(gClientVersion, ClientAppVersion);
    EXPECT_FALSE(engine::files().exists(getUpdatePath() + broken));
  }
}

TEST_F(GameEntryUITest, SomeUpdatesRestartTheProgram) {
  offerUpdate("19.2");
  start("18.12.20.4");
  EXPECT_TRUE(client_->isRestarting());

  engine_.phone().platform = "ios";  // where no app can start itself
  engine_.phone().answers = {{"getCurrentNetType", "wifi"}};
  start("18.12.20.4");
  EXPECT_FALSE(client_->isRestarting());
  EXPECT_TRUE(isAtLogin());
  engine_.phone().platform = "windows";

  offerUpdate("100.1");  // as texts, before 18.12.20.5
  start("18.12.20.4");
  EXPECT_FALSE(client_->isRestarting());
  EXPECT_TRUE(isAtLogin());
}

TEST_F(GameEntryUITest, ANewAppGoesToThePhonesInstaller) {
  ScriptedPhone& phone = engine_.phone();
  phone.platform = "android";
  const std::string storage = engine::files().getWritablePath() + "storage";
  engine::files().createDirectory(storage);
  phone.answers = {{"getCurrentNetType", "wifi"}, {"getExStorage", storage}, {"updateApp", {}}};
  // Takes the recorded calls and leaves the list empty, so each use tells only what has happened
  // since the one before.
  const auto isInstalling = [&] {
    const ScriptedPhone::Call install{"ScriptInterface", "updateApp", {Value(storage + "/new.apk")}};
    const auto calls = std::exchange(phone.calls, {});
    return std::find(calls.begin(), calls.end(), install) != calls.end();
  };
  // 5 << 20 is 5,242,880 bytes. A package of just this size goes to the installer without a
  // question, and one byte more makes the client ask first.
  constexpr std::size_t kSmall = 5 << 20;
  offerPackage(kSmall);
  start();
  EXPECT_FALSE(isAsked());
  EXPECT_TRUE(isInstalling());

  // Without this the package of the first offer would still lie where the second one is to be
  // stored.
  engine::files().remove(storage + "/new.apk");
  offerPackage(kSmall + 1);
  start();
  EXPECT_TRUE(isAsked());
  EXPECT_FALSE(isInstalling());
  confirm();
  EXPECT_TRUE(isInstalling());

  maker_.behaviours[kPackage].status = 404;  // the one that is there will do
  start();
  confirm();
  EXPECT_TRUE(isInstalling());
}

TEST_F(GameEntryUITest, AGameWithinTheGameHasAVersionOfItsOwn) {
  start();
  offerUpdate("2.1");
  // The client started before the offer was made, so it has to fetch the service's answer anew.
  // Its own version therefore stays as it was, which the last line checks.
  platform_util::getSvrList();
  play(1);
  std::vector<bool> updates;
  const auto enter = [&] {
    const auto onEnter = [&](const GameEntryParams::Exit& exit, bool isUpdated) {
      updates.push_back(isUpdated);
      exit("");
    };
    const auto screen =
        std::make_shared<GameEntryUI>(GameEntryParams{.gameid = 7, .version = "2.0", .onenter = onEnter});
    screen->addToScene();
    screen->start();
    play(4);
  };
  enter();
  // The key ends in the gameid, so each such game keeps its version apart from the client's. On
  // the second entry nothing is on offer, and the screen reports no update although it is given
  // 2.0 again.
  EXPECT_EQ(Game->localDB->getStringForKey("res_ver_7"), "2.1");
  maker_.channel.set("update_status", 0);
  platform_util::getSvrList();
  play(1);
  enter();
  EXPECT_EQ(updates, (std::vector{true, false}));
  EXPECT_FALSE(Game->uiManager->isOpen("GameEntryUI"));
  EXPECT_EQ(gClientVersion, ClientAppVersion);
}

// On this platform the package is kept in the writable path itself, and confirming quits the
// program instead of calling an installer.
TEST_F(GameEntryUITest, WithoutAnInstallerThePlayerMayLeave) {
  offerPackage(100);
  start();
  ASSERT_TRUE(isAsked());
  confirm();
  EXPECT_TRUE(engine::Engine::get().isQuitting());
  EXPECT_TRUE(engine::files().exists(engine::files().getWritablePath() + "new.apk"));
}

}  // namespace
