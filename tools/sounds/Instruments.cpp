#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "engine/core/Guard.h"
#include "engine/core/Random.h"

namespace {

constexpr double kTurn = 2 * std::numbers::pi;

double frequencyOf(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

/// Calls for each sample with its time and the frequency by then.
template <class Function>
Samples make(const Note& note, Function sample) {
  Samples samples(static_cast<std::size_t>(note.length * kSampleRate));
  for (std::size_t i = 0; i < samples.size(); ++i) {
    const double time = static_cast<double>(i) / kSampleRate;
    const double frequency = frequencyOf(note.pitch + (note.end - note.pitch) * time / note.length);
    samples[i] = static_cast<float>(sample(time, frequency));
  }
  return samples;
}

/// Lets through what is near a frequency.
class Filter {
 public:
  explicit Filter(double sharpness) : damping_(1 / sharpness) {}
  double operator()(double input, double frequency) {
    const double step = 2 * std::sin(std::min(frequency / kSampleRate, 0.16) * kTurn / 2);
    low_ += step * band_;
    band_ += step * (input - low_ - damping_ * band_);
    return band_;
  }

 private:
  double damping_;
  double low_ = 0;
  double band_ = 0;
};

/// Rises within a moment and falls until the note ends.
double swell(double time, double length, double rise) {
  return std::min(time / rise, 1.0) * std::pow(std::max(1 - time / length, 0.0), 1.5);
}

/// A string that is plucked: noise goes round in it and loses its edge.
Samples pluck(const Note& note, engine::Random& random) {
  // The smoothing is ahead by half a sample.
  const double period = kSampleRate / frequencyOf(note.pitch) + 0.5;
  std::vector<double> string(static_cast<std::size_t>(period));
  for (double& point : string) point = random.real(-1, 1);
  // What is left of the period, a part of a sample, is waited for by an all-pass filter.
  const double rest = period - std::floor(period);
  const double pass = (1 - rest) / (1 + rest);
  double lastInput = 0;
  double lastOutput = 0;
  std::size_t place = 0;
  return make(note, [&](double time, double) {
    const std::size_t next = (place + 1) % string.size();
    const double input = 0.9965 * (string[place] + string[next]) / 2;
    lastOutput = pass * (input - lastOutput) + lastInput;
    lastInput = input;
    string[place] = lastOutput;
    place = next;
    return 0.7 * lastOutput * std::min((note.length - time) / 0.05, 1.0);
  });
}

/// Metal that rings: its tones don't fit together.
Samples bell(const Note& note, engine::Random&) {
  constexpr double kTones[][3] = {
      {1, 1, 1}, {2.01, 0.6, 1.6}, {2.76, 0.45, 2.4}, {5.4, 0.25, 4}, {8.93, 0.12, 7}};
  return make(note, [&](double time, double frequency) {
    double sum = 0;
    for (const auto& [tone, share, decay] : kTones) {
      sum += share * std::sin(kTurn * frequency * tone * time) * std::exp(-decay * 3 * time / note.length);
    }
    return 0.4 * sum;
  });
}

/// A skin that is struck sinks as it fades.
Samples drum(const Note& note, engine::Random& random) {
  double phase = 0;
  return make(note, [&](double time, double frequency) {
    phase += frequency * (1 + 1.5 * std::exp(-time * 40)) / kSampleRate;
    const double stick = random.real(-1, 1) * std::exp(-time * 180);
    return (std::sin(kTurn * phase) + 0.5 * stick) * std::exp(-5 * time / note.length);
  });
}

/// Hollow wood.
Samples wood(const Note& note, engine::Random&) {
  return make(note, [&](double time, double frequency) {
    const double body = std::sin(kTurn * frequency * time) + 0.4 * std::sin(kTurn * frequency * 2.7 * time);
    return 0.8 * body * std::exp(-9 * time / note.length);
  });
}

/// Air that something cuts.
Samples wind(const Note& note, engine::Random& random) {
  Filter filter(2.5);
  return make(note, [&](double time, double frequency) {
    return 0.9 * filter(random.real(-1, 1), frequency) *
           std::sin(kTurn / 2 * std::pow(time / note.length, 0.7));
  });
}

/// What bursts: noise that falls at once.
Samples burst(const Note& note, engine::Random& random) {
  Filter filter(0.8);
  return make(note, [&](double time, double frequency) {
    return 1.1 * filter(random.real(-1, 1), frequency) * std::exp(-6 * time / note.length);
  });
}

/// Sparks, one here and one there.
Samples crackle(const Note& note, engine::Random& random) {
  Filter filter(6);
  return make(note, [&](double time, double frequency) {
    const double spark = random.real(0, 1) < 0.004 ? random.real(-14, 14) : 0;
    return filter(spark, frequency * random.real(0.8, 1.2)) * swell(time, note.length, 0.05);
  });
}

/// Water that drips.
Samples drop(const Note& note, engine::Random&) {
  double phase = 0;
  return make(note, [&](double time, double frequency) {
    phase += frequency * (1 + 0.8 * time / note.length) / kSampleRate;
    return 0.8 * std::sin(kTurn * phase) * std::exp(-7 * time / note.length) * std::min(time / 0.004, 1.0);
  });
}

/// A bamboo flute: a soft tone, some breath and a trembling that comes late.
Samples flute(const Note& note, engine::Random& random) {
  Filter breath(4);
  double phase = 0;
  return make(note, [&](double time, double frequency) {
    const double tremble = 1 + 0.006 * std::sin(kTurn * 5.2 * time) * std::min(time / 0.4, 1.0);
    phase += frequency * tremble / kSampleRate;
    const double tone =
        std::sin(kTurn * phase) + 0.22 * std::sin(2 * kTurn * phase) + 0.08 * std::sin(3 * kTurn * phase);
    const double envelope = std::min(time / 0.06, 1.0) * std::min((note.length - time) / 0.09, 1.0);
    return 0.5 * (tone + 0.5 * breath(random.real(-1, 1), frequency * 2)) * envelope;
  });
}

}  // namespace

Samples play(const std::string& instrument, const Note& note) {
  static const std::map<std::string, Samples (*)(const Note&, engine::Random&)> instruments{
      {"pluck", pluck}, {"bell", bell},       {"drum", drum}, {"wood", wood},   {"wind", wind},
      {"burst", burst}, {"crackle", crackle}, {"drop", drop}, {"flute", flute},
  };
  const auto found = instruments.find(instrument);
  if (found == instruments.end()) throw engine::Error("there is no instrument \"" + instrument + "\"");
  engine::Random random(static_cast<std::uint64_t>(note.pitch * 100 + note.length * 1000));
  return found->second(note, random);
}
