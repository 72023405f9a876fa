/*
 * Plays a generated wave file through SDL's dummy driver and asks SDL_mixer itself what is
 * playing, so that the results don't rest on what Audio says of itself.
 */
#include <SDL.h>
#include <SDL_mixer.h>
#include <stdlib.h>

#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

/// A second of silence as a WAV file.
std::string makeWave() {
  constexpr char kHead[] =
      "RIFF\x64\x1f\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0data\x40\x1f\0\0";
  // The head has zero bytes inside, so its length is given; read as a C string it would end after
  // six bytes. The last byte of the array is the closing zero and stays out.
  return std::string(kHead, sizeof(kHead) - 1) + std::string(8000, '\x80');
}

TEST(Audio, StopsWhatItIsTold) {
  TestEngine engine;
  // SDL reads this when sound starts, so it has to be set before makeAudio.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  const std::string file = files().getWritablePath() + "a.wav";
  files().write(file, makeWave());
  const auto audio = makeAudio(files());
  ASSERT_FALSE(engine.hasLogged("There is no sound"));

  const int first = audio->playEffect(file, true);
  const int second = audio->playEffect(file, true);
  EXPECT_EQ(Mix_Playing(-1), 2);
  audio->stopEffect(first);
  EXPECT_EQ(Mix_Playing(-1), 1);
  audio->playEffect(file, true);  // in the place of the first
  // The old id must not stop the newer effect that took its place, so two go on playing.
  audio->stopEffect(first);
  EXPECT_EQ(Mix_Playing(-1), 2);
  audio->stopEffect(second);
  EXPECT_EQ(Mix_Playing(-1), 1);
  audio->forgetEffect(file);
  EXPECT_EQ(Mix_Playing(-1), 0);

  audio->playMusic(file, true);
  EXPECT_EQ(Mix_PlayingMusic(), 1);
  audio->stopMusic();
  EXPECT_EQ(Mix_PlayingMusic(), 0);
  EXPECT_EQ(audio->playEffect("absent", false), 0);
}

TEST(Audio, GoesOnAfterTheSoundServerStartsAnew) {
  TestEngine engine;
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  const std::string file = files().getWritablePath() + "a.wav";
  files().write(file, makeWave());
  const auto audio = makeAudio(files());
  audio->playMusic(file, true);
  // Stops the music behind the back of audio, which was never told to stop it and so has to bring
  // it back.
  Mix_HaltMusic();
  SDL_Event lost{.type = SDL_AUDIODEVICEREMOVED};
  lost.adevice.which = 2;
  SDL_PushEvent(&lost);
  EXPECT_NE(audio->playEffect(file, false), 0);  // such as the sound of a tap
  EXPECT_EQ(Mix_PlayingMusic(), 1);
}

}  // namespace
}  // namespace engine
