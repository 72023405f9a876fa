#include "ui/common/MonsterFigure.h"

#include <cstdlib>

#include "config/MonsterConfig.h"
#include "ui/common/Actor.h"

void showMonsterFigure(engine::Node& place, std::int64_t monster, float scale) {
  place.removeAllChildren();
  const auto figure =
      std::make_shared<Actor>(MonsterConfig.spine_ani(monster), Actor::Params{.ani = "idle", .scale = scale});
  // The column itself holds the model, by which shadows are known.
  if (const auto* row = MonsterConfig.find(monster)) figure->addShadow(std::atoi(row->spine_ani.c_str()));
  place.addChild(figure);
}
