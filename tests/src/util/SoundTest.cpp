/*
 * Checks which sounds reach the audio system, by reading the state that a silent one keeps. Music
 * and effects have switches of their own; effects also need the game in the foreground.
 */
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Audio.h"
#include "support/TestGame.h"
#include "ui/setting/SettingCom.h"
#include "util/common_util/Sound.h"

namespace {

class SoundTest : public ::testing::Test {
 protected:
  SoundTest() {
    for (const char* file : {"a.mp3", "b.mp3"}) game_.engine.putFile(file, "sound");
  }

  TestGame game_;
  engine::SilentAudio& audio_ = dynamic_cast<engine::SilentAudio&>(engine::audio());
};

TEST_F(SoundTest, OneTrackGoesOnUntilAnotherOneComes) {
  common_util::playMusic("a.mp3", true);
  EXPECT_EQ(audio_.musicVolume, 0.5);
  // Asking for the track that is already on changes nothing, so it stays paused, and a file that
  // doesn't exist leaves it alone too. Once all sounds are stopped the same name starts afresh.
  common_util::pauseMusic();
  common_util::playMusic("a.mp3", true);
  common_util::playMusic("missing.mp3", true);
  EXPECT_EQ(audio_.music, "a.mp3");
  EXPECT_TRUE(audio_.musicPaused);
  common_util::stopAllSounds();
  common_util::playMusic("a.mp3", true);
  EXPECT_FALSE(audio_.musicPaused);
}

TEST_F(SoundTest, TheMusicSwitchMutesTheTrack) {
  SettingCom::setBGMStatus(G_OFF);
  common_util::playMusic("a.mp3", true);
  EXPECT_EQ(audio_.music, "a.mp3");
  EXPECT_EQ(audio_.musicVolume, 0);
  SettingCom::setBGMStatus(G_ON);
  // Switching on gives full volume, while a track that starts gets 0.5.
  EXPECT_EQ(audio_.musicVolume, 1);
  common_util::playMusic("b.mp3", true);
  EXPECT_EQ(audio_.musicVolume, 0.5);
}

TEST_F(SoundTest, EffectsNeedTheSwitchAndTheForeground) {
  const int first = common_util::playSound("a.mp3", true);
  EXPECT_NE(first, 0);
  SettingCom::setAudioStatus(G_OFF);
  EXPECT_EQ(common_util::playSound("a.mp3"), 0);
  EXPECT_EQ(common_util::playWav("a.mp3"), 0);
  SettingCom::setAudioStatus(G_ON);
  Game->onBack();
  EXPECT_EQ(common_util::playSound("a.mp3"), 0);
  EXPECT_EQ(common_util::playWav("a.mp3"), 0);
  Game->onFore();
  EXPECT_NE(common_util::playWav("b.mp3"), 0);
  // Neither the refused effects nor the wav has replaced the id of the looping effect.
  EXPECT_EQ(common_util::getSoundId(), first);
  common_util::stopPreEffect();
  EXPECT_TRUE(audio_.loopingEffects.empty());
}

}  // namespace
