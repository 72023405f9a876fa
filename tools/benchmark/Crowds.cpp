/*
 * Measures a crowd whose members keep their ids while they get new random places. The same
 * function fills the crowd before the measurement and sends it on during it.
 */
#include <vector>

#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "engine/core/Random.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Crowd.h"

void measureCrowd() {
  constexpr int kPlayers = 50;
  const auto scene = std::make_shared<engine::Scene>();
  const auto model = engine::layouts().load("ui/common/playerSmall.csb");
  Crowd crowd(*model, *scene);
  const auto chance = [](double low, double high) {
    return static_cast<float>(engine::randomSource().real(low, high));
  };
  const auto walk = [&] {
    std::vector<CrowdMember> members;
    for (int id = 1; id <= kPlayers; ++id) {
      members.push_back({.id = id,
                         .look = {.uid = id, .dh = 1, .name = "云海听松", .sex = 1 + id % 2, .title = 0},
                         .place = {chance(40, 600), chance(0, 900)}});
    }
    crowd.update(members);
  };
  engine::director().replaceScene(scene);
  walk();
  int frame = 0;
  measureFrames("a crowd of 50 who walk", [&] {
    // New places every 60 frames, the first at once. The 330 frames of measureFrames make that six
    // times, one of them in the warm-up.
    if (frame++ % 60 == 0) walk();
  });
}
