#include "ui/slg/slgLayout/SlgBgLayout.h"

#include "config/WorldAreaConfig.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/draw/Sprite.h"

namespace {

/// A part of the picture, so large that it repeats.
std::shared_ptr<engine::Sprite> makeGround(const std::string& path, engine::Size size) {
  engine::Picture picture = engine::pictures().load(path);
  if (!picture) return nullptr;
  picture.texture->setRepeating(true);
  picture.area = {0, 0, size.width * picture.density, size.height * picture.density};
  return std::make_shared<engine::Sprite>(picture);
}

}  // namespace

void SlgBgLayout::onProLoadComplete() {
  addBgSprite();
  addAreanSurface();
}

void SlgBgLayout::addBgSprite() {
  constexpr float kBeyond = 4096;  // the world's edges can be moved to the middle of the screen
  const engine::Size size{SLG_LAYOUT_SIZE.width + 2 * kBeyond, SLG_LAYOUT_SIZE.height + 2 * kBeyond};
  const auto sea = makeGround("gameres/slg/surfacebg.png", size);
  if (!sea) return;
  sea->setAnchorPoint({});
  sea->setPosition({-kBeyond, -kBeyond});
  node().addChild(sea);
}

void SlgBgLayout::addAreanSurface() {
  constexpr int kSurfaces = 7;
  constexpr float kTile = 128;  // of the picture
  constexpr float kScale = SlgMapGridLen / kTile;
  for (const WorldAreaConfigRow& area : WorldAreaConfig.getRows()) {
    if (area.id > kSurfaces || area.start_pos.size() < 2 || area.end_pos.size() < 2) continue;
    const engine::Size size{static_cast<float>(area.end_pos[0] - area.start_pos[0]) * kTile,
                            static_cast<float>(area.end_pos[1] - area.start_pos[1]) * kTile};
    const auto surface = makeGround(engine::formatText("gameres/slg/surface%d.png", area.id), size);
    if (!surface) continue;
    // Its width runs along falling y and its height along falling x, from the middle of the lowest tile.
    surface->setAnchorPoint({});
    surface->setSkew(static_cast<float>(SLG_GRID_ANGLE - 90), static_cast<float>(SLG_GRID_ANGLE));
    surface->setScale(static_cast<float>(SlgGridCos) * kScale, static_cast<float>(SlgGridSin) * kScale);
    const engine::Vec2 lowest =
        converMapGridToLayout(static_cast<double>(area.end_pos[0]), static_cast<double>(area.end_pos[1]));
    surface->setPosition(lowest + engine::Vec2{0, static_cast<float>(TANS_SLG_GRID_HEI)});
    node().addChild(surface);
  }
}
