#pragma once

#include <string>
#include <vector>

constexpr int kSampleRate = 44100;
using Samples = std::vector<float>;

struct Note {
  double pitch = 69;  // as keyboards count: 69 is a' with 440 Hz, 12 more an octave higher
  double length = 1;  // seconds
  double end = 69;    // the pitch to which it slides
};

/// Plays one note; throws when there is no such instrument.
Samples play(const std::string& instrument, const Note& note);
