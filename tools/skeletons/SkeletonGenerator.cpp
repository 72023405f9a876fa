// Makes the skeletons and portraits of all figures that the data tables name, and the skeletons of the
// effects:
//
//     SkeletonGenerator art RESULT TABLE.csv...

#include <fmt/format.h>

#include <vector>

#include "Cast.h"
#include "EffectKit.h"
#include "Figure.h"
#include "Jobs.h"
#include "MovingPictures.h"

namespace {

// Jobs keep references to the kit, the cast and the result path, so these must outlive the run;
// the model's name is copied, since the loop variable is gone by then.
Jobs planFigures(const FigureKit& kit, const Cast& cast, const std::string& result) {
  Jobs jobs;
  const auto addModel = [&](const std::string& model) {
    jobs.emplace_back([&, model] {
      Figure(kit, kit.choose(cast.getTraits(model)))
          .writeSkeleton(result + "/battle/model/" + model + "/skeleton");
    });
  };
  // A set, so that a model named both by the tables and under "own" is planned once.
  std::set<std::string> models = cast.getModels();
  for (const auto& [model, own] : kit.getChoice()["own"].fields()) models.insert(model);
  for (const auto& [path, kind] : kit.getChoice()["beasts"].fields()) {
    // The last part of a beast's path is its model: "battle/model/m1" takes "m1" out of the set.
    // Otherwise a common figure could be written to the same place, so the models are planned
    // after the beasts.
    models.erase(path.substr(path.rfind('/') + 1));
    jobs.emplace_back([&, path = path, kind = kind.toText()] {
      Figure(kit, kit.chooseBeast(kind)).writeSkeleton(result + "/" + path + "/skeleton");
    });
  }
  for (const std::string& model : models) addModel(model);
  for (const std::string& model : cast.getPortraits()) {
    jobs.emplace_back([&, model] {
      Figure(kit, kit.choose(cast.getTraits(model)))
          .writePortrait(result + "/gameres/icon/monster/" + model + "@2x.png");
    });
  }
  return jobs;
}

// The job is copied and the kit referred to, as in planFigures().
void planEffects(const EffectKit& kit, const std::string& result, Jobs& jobs) {
  for (const EffectKit::Job& job : kit.getJobs()) {
    jobs.emplace_back([&, job] { kit.write(job, result); });
  }
}

void planMovingPictures(const MovingPictures& pictures, const std::string& result, Jobs& jobs) {
  for (const std::string& path : pictures.getPaths()) {
    jobs.emplace_back([&, path] { pictures.write(path, result); });
  }
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() < 3) {
    fmt::print(stderr, "usage: SkeletonGenerator ART RESULT TABLE.csv...\n");
    return 2;
  }
  try {
    const FigureKit figures(words[0] + "/figures");
    const EffectKit effects(words[0] + "/effects");
    const MovingPictures pictures(words[0] + "/moving");
    const Cast cast({words.begin() + 2, words.end()});
    // Planning just fills the list. The work is done in runAll(), while the kits and the cast of
    // this block still live, and a false result becomes exit code 1.
    Jobs jobs = planFigures(figures, cast, words[1]);
    planEffects(effects, words[1], jobs);
    planMovingPictures(pictures, words[1], jobs);
    return runAll(jobs) ? 0 : 1;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
