// Plays sounds and tunes and writes them as the client loads them:
//
//     SoundGenerator RESULT SOUNDS.json...

#include <fmt/format.h>
#include <lame/lame.h>

#include "KitFiles.h"
#include "Score.h"
#include "engine/core/Guard.h"

namespace {

// Gives the samples as a mono MP3 with a constant 96 kbit/s.
std::string encode(const Samples& samples) {
  lame_t encoder = lame_init();
  lame_set_in_samplerate(encoder, kSampleRate);
  lame_set_num_channels(encoder, 1);
  lame_set_brate(encoder, 96);
  lame_set_bWriteVbrTag(encoder, 0);
  if (lame_init_params(encoder) < 0) throw engine::Error("the encoder doesn't start");
  constexpr std::size_t kLeast = 7200;  // bytes that the encoder asks for beside those of the samples
  // At worst a sample takes 1.25 bytes. One reserve is for the samples' call, the other for the
  // flush: 44100 samples get 55125 + 14400 = 69525 bytes.
  std::string bytes(samples.size() * 5 / 4 + 2 * kLeast, '\0');
  auto* output = reinterpret_cast<unsigned char*>(bytes.data());
  const int room = static_cast<int>(bytes.size());
  // With one channel there is nothing for the right side, hence the null.
  const int written = lame_encode_buffer_ieee_float(encoder, samples.data(), nullptr,
                                                    static_cast<int>(samples.size()), output, room);
  if (written < 0) throw engine::Error("the sound can't be encoded");
  // The encoder holds back its last frames until the flush, which appends them behind the bytes
  // already written; the rest of the room is cut off.
  bytes.resize(
      static_cast<std::size_t>(written + lame_encode_flush(encoder, output + written, room - written)));
  lame_close(encoder);
  return bytes;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    fmt::print(stderr, "usage: SoundGenerator RESULT SOUNDS.json...\n");
    return 2;
  }
  try {
    // Keys of a file are paths below RESULT, without the ending. The first problem stops the run,
    // so later sounds are not made.
    for (int i = 2; i < count; ++i) {
      const engine::Value sounds = readJsonInput(arguments[i]);
      for (const auto& [path, score] : sounds.fields()) {
        writeOutput(fmt::format("{}/{}.mp3", arguments[1], path), encode(playScore(score)));
      }
    }
  } catch (const std::exception& problem) {
    fmt::print(stderr, "SoundGenerator: {}\n", problem.what());
    return 1;
  }
}
