/*
 * Measures how many times a second one and the same message can be taken out of a byte stream and
 * decoded. It is encoded once before the clock starts, so the figure holds the reading alone.
 */
#include <fmt/format.h>

#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "engine/Engine.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Protocol.h"

using engine::Value;

/// A leaderboard page of 20 players, from bytes to record.
void measureMessages() {
  constexpr int kMessages = 20'000;
  protocol.load(engine::files());
  const Value player = Value::record({{"id", 10'000'123},
                                      {"name", "青崖"},
                                      {"nick", "云海听松"},
                                      {"value", 98'765},
                                      {"subvalue", 3},
                                      {"rank", 1}});
  const Value page = Value::record({{"info", Value::List(20, player)}});
  const std::string bytes = Frame{1, 0, protocol.encode("s2c_activity_rank", page)}.toBytes();
  FrameReader reader;
  const double start = wallTime();
  for (int i = 0; i < kMessages; ++i) {
    // Each round adds one whole frame and takes one out, so next() has something to give when it
    // is dereferenced.
    reader.add(bytes);
    protocol.decode("s2c_activity_rank", reader.next()->payload);
  }
  fmt::print("messages: {:.0f} decoded a second\n", kMessages / (wallTime() - start));
}
