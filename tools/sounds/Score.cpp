#include "Score.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Guard.h"

using engine::Value;

namespace {

void mix(Samples& all, const Samples& notes, double start, double loudness) {
  const auto first = static_cast<std::size_t>(start * kSampleRate);
  if (all.size() < first + notes.size()) all.resize(first + notes.size());
  for (std::size_t i = 0; i < notes.size(); ++i) all[first + i] += static_cast<float>(loudness) * notes[i];
}

/// Notes of a tune as numbers: 1 to 7 are the steps of the scale, each ' is an octave up, each , one down.
double pitchOf(const std::string& word, double key) {
  constexpr int kScale[] = {0, 2, 4, 5, 7, 9, 11};
  const int step = word.front() - '1';
  if (step < 0 || step >= static_cast<int>(std::size(kScale)))
    throw engine::Error("\"" + word + "\" is no note");
  const auto octaves = std::count(word.begin(), word.end(), '\'') - std::count(word.begin(), word.end(), ',');
  return key + kScale[step] + 12.0 * static_cast<double>(octaves);
}

struct Part {
  std::string instrument;
  double loudness;
  double step;  // seconds
  double key;
};

/// Gives the length of the tune. In it 0 is a rest, - goes on with the note before, and | only helps the eye.
double playPart(Samples& all, const Part& part, const std::string& tune) {
  std::istringstream text(tune);
  std::vector<std::pair<std::string, int>> notes;  // with their steps
  for (std::string word; text >> word;) {
    if (word == "-" && !notes.empty()) {
      ++notes.back().second;
    } else if (word != "|") {
      notes.emplace_back(word, 1);
    }
  }
  constexpr double kRinging = 1.8;  // of whatever isn't blown
  double time = 0;
  for (const auto& [word, steps] : notes) {
    const double length = part.step * steps;
    if (word != "0") {
      const double pitch = pitchOf(word, part.key);
      const double sounding = part.instrument == "flute" ? length : kRinging;
      mix(all, play(part.instrument, {.pitch = pitch, .length = sounding, .end = pitch}), time,
          part.loudness);
    }
    time += length;
  }
  return time;
}

/// A part is {instrument, loudness, notes a beat, tune}.
Samples playTune(const Value& score) {
  const double beat = 60 / score["tempo"].toReal();
  Samples all;
  double end = 0;
  for (const Value& part : score["parts"].items()) {
    end = std::max(end, playPart(all,
                                 {.instrument = part[0].toText(),
                                  .loudness = part[1].toReal(),
                                  .step = beat / part[2].toReal(),
                                  .key = score["key"].toReal()},
                                 part[3].toText()));
  }
  // What still sounds at the end goes on at the beginning, where the tune starts anew.
  const auto length = static_cast<std::size_t>(end * kSampleRate);
  for (std::size_t i = length; i < all.size(); ++i) all[i % length] += all[i];
  all.resize(length);
  return all;
}

/// A note is {instrument, start, length, pitch, loudness, pitch at the end}.
Samples playNotes(const Value& notes) {
  Samples all;
  for (const Value& note : notes.items()) {
    const double pitch = note[3].toReal();
    mix(all,
        play(note[0].toText(), {.pitch = pitch, .length = note[2].toReal(), .end = note[5].toReal(pitch)}),
        note[1].toReal(), note[4].toReal(1));
  }
  return all;
}

}  // namespace

Samples playScore(const Value& score) {
  Samples samples = score.isList() ? playNotes(score) : playTune(score);
  constexpr float kLoudest = 0.85F;
  float peak = 0;
  for (const float sample : samples) peak = std::max(peak, std::abs(sample));
  if (peak > kLoudest) {
    for (float& sample : samples) sample *= kLoudest / peak;
  }
  return samples;
}
