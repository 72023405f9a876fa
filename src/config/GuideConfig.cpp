/*
 * Groups the step ids by the guide they belong to, in row order, and turns system parameter 125
 * into a lookup of steps.
 */
#include "config/GuideConfig.h"

#include "config/SystemParamConfig.h"

const Index<std::int64_t, std::vector<std::int64_t>> GuideConfigMap([] {
  std::map<std::int64_t, std::vector<std::int64_t>> guides;
  for (const GuideConfigRow& step : GuideConfig.getRows()) guides[step.belong].push_back(step.id);
  return guides;
});

const Index<std::int64_t, bool> tAttendentOneKeyUpgrade([] {
  std::map<std::int64_t, bool> steps;
  // Entries are only ever true, so being listed is what counts.
  for (const engine::Value& step : SystemParamConfig.value(125).items()) steps[step.toInt()] = true;
  return steps;
});
