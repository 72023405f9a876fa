/*
 * Works the settings screen by its widgets: the switches for music and sound, the button for
 * customer service and the change of account. A switch is followed through all its effects, from
 * the labels to the volume and the stored file. For customer service a scripted phone notes which
 * native functions were called. The fixture enters the scene and opens the screen before each
 * test.
 */
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/UserStore.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "ui/setting/SettingCom.h"

namespace {

using engine::Value;
using engine::Widget;

constexpr const char* kScreen = "settingUI";
constexpr int kService = 11030;

class SettingUITest : public PlayTest, public OnScreen {
 protected:
  SettingUITest() {
    game_.enterScene();
    open();
  }
  void open() {
    Game->settingCom->openSettingUI();
    play();
  }
  static bool shows(const char* label) {
    return find<Widget>(kScreen, (std::string("panMain/") + label).c_str()).isVisible();
  }
  /// What a client finds that starts now.
  static Value stored(const char* key) {
    // A second store reads the file afresh, so a value that the running client holds only in
    // memory isn't found here.
    return engine::UserStore(engine::files(), engine::files().getWritablePath() + "store.json").get(key);
  }
};

TEST_F(SettingUITest, SwitchesAreKeptForTheNextStart) {
  EXPECT_TRUE(shows("panBGM/labOn") && shows("panAudio/labOn"));
  // Nothing is stored before the first tap, and a missing value counts as on.
  EXPECT_EQ(stored("bgm_state"), Value());
  tap(kScreen, "panMain/panBGM/cb");
  EXPECT_TRUE(shows("panBGM/labOff"));
  EXPECT_FALSE(shows("panBGM/labOn"));
  EXPECT_EQ(dynamic_cast<engine::SilentAudio&>(engine::audio()).musicVolume, 0);
  EXPECT_EQ(stored("bgm_state"), Value(G_OFF));
  // Each switch writes its own key, so the sound has none yet.
  EXPECT_EQ(stored("audio_state"), Value());
  tap(kScreen, "panMain/panAudio/cb");
  EXPECT_EQ(stored("audio_state"), Value(G_OFF));

  tap(kScreen, "panMain/btnClose");
  play();
  // The new screen has to take its labels from what was kept, since the old one is closed.
  open();
  EXPECT_TRUE(shows("panBGM/labOff") && shows("panAudio/labOff"));
  tap(kScreen, "panMain/panBGM/cb");
  EXPECT_EQ(stored("bgm_state"), Value(G_ON));
}

// The ids are written one after another with nothing between them: 12, 3 and 45 give "12345". They
// are kept by type, so type 0 stays empty.
TEST_F(SettingUITest, ShopsAreRememberedByTheirGoods) {
  EXPECT_EQ(SettingCom::getRandomShowIdList(1), "");
  SettingCom::setRandomShopIdList({12, 3, 45}, 1);
  EXPECT_EQ(SettingCom::getRandomShowIdList(1), "12345");
  EXPECT_EQ(SettingCom::getRandomShowIdList(0), "");
}

TEST_F(SettingUITest, CustomerServiceOpensOnceTheServerKnowsIt) {
  auto& phone = game_.engine.phone();
  phone.platform = "android";
  // Counts how often the client asked the phone to show the service page.
  const auto pages = [&phone] {
    return std::ranges::count(phone.calls, "showGMView", &ScriptedPhone::Call::function);
  };
  server_->behaviours = {{kService, {.error = 1}}};
  tap(kScreen, "panMain/btnTalkGM");
  play(0.3);
  EXPECT_EQ(pages(), 0);
  server_->behaviours.clear();
  tap(kScreen, "panMain/btnTalkGM");
  // Two taps before the answer send one request and open one page. With the refused try before
  // them that makes 2 requests.
  tap(kScreen, "panMain/btnTalkGM");
  play(0.3);
  EXPECT_EQ(pages(), 1);
  EXPECT_EQ(server_.requests(kService).size(), 2);
}

TEST_F(SettingUITest, AnotherAccountBeginsAtTheLogin) {
  tap(kScreen, "panMain/btnChange");
  play(0.3);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  EXPECT_FALSE(isOpen(kScreen));
}

}  // namespace
