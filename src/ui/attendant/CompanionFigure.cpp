/*
 * Puts a companion's figure into a panel and reuses the one already there, which it finds by a
 * fixed child name.
 */
#include "ui/attendant/CompanionFigure.h"

#include "engine/scene/Node.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/Actor.h"

namespace {

constexpr const char* kFigure = "figure";

}  // namespace

Actor& showCompanionFigure(engine::Node& place, const AttendantData& companion, float scale) {
  return showCompanionFigure(place, companion.tid, companion.skin_id, scale);
}

Actor& showCompanionFigure(engine::Node& place, int tid, int skin, float scale) {
  auto* const old = dynamic_cast<Actor*>(place.getChildByName(kFigure));
  // The tag holds the skin and alone decides: the same skin keeps its figure, with the scale it
  // was first given.
  if (old && old->getTag() == skin) return *old;
  if (old) old->removeSelf();
  const auto figure = std::make_shared<Actor>(getAttendantSpineAni(skin),
                                              Actor::Params{.ani = "idle", .scale = scale, .tag = skin});
  figure->setName(kFigure);
  figure->setPosition({place.getContentWidth() / 2, 0});
  figure->addShadow(tid);
  place.addChild(figure);
  return *figure;
}
