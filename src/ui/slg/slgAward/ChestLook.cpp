/*
 * Gives the chest windows a shared look: the casket, the names of its movements and the colour of
 * a chest's name.
 */
#include "ui/slg/slgAward/ChestLook.h"

#include "config/ColorConfig.h"
#include "config/CultivatedChestConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "ui/common/Spine.h"

std::shared_ptr<Spine> addCasket(engine::Node& place) {
  auto casket = Spine::create("slg_award_box", {.ani = ""});
  if (!casket) return nullptr;
  place.addChild(casket);
  // Centres on the parent, so it must follow addChild.
  casket->fixParentCenterPos();
  return casket;
}

// Quality 4 with "stand" gives "04stand"; the zero is fixed text.
std::string chestAnimation(int chest, const char* movement) {
  return engine::formatText("0%d%s", CultivatedChestConfig.quality(chest), movement);
}

// The colour's key is ATTENDANT times ten plus the quality; if none is found, the label keeps its
// colour.
void writeChestName(engine::Text& label, int chest) {
  const auto color =
      ColorConfig.color(E_TYPE_FOR_COLOR::ATTENDANT * 10 + CultivatedChestConfig.quality(chest));
  label.setString(CultivatedChestConfig.name(chest));
  if (color) changeColor(label, *color, ColorMode::C2);
}
