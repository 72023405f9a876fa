/*
 * Draws the count of each race and compares it with the previous call to find a resonance that has
 * just grown.
 */
#include "ui/deploy/HaloRow.h"

#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/deploy/DeployCom.h"

int HaloRow::show(const RaceCounts& counts, const DeployParams& params) {
  constexpr int kResonating = 3;
  int reached = -1;
  for (int race = 0; race < std::ssize(counts); ++race) {
    const int count = counts[static_cast<std::size_t>(race)];
    auto& icon = engine::get<engine::ImageView>(row_, engine::formatText("imgHalo_%d", race));
    icon.setVisible(race != 0 || count > 0);  // that none resonates, or one of the others
    if (icon.isVisible()) icon.loadTexture(DeployDB::getHaloIcon(race, count));
    const auto explain = [race, count, params] { Game->deployCom->openHaloUI(race, count, params); };
    bindClickFunc(icon, {&icon, explain});
    // From 2 to 3 or from 3 to 4 counts as risen, from 1 to 2 doesn't. The first call has nothing
    // to compare with, so opening a screen sets off no effect.
    const bool hasRisen = shown_ && count >= kResonating && count > (*shown_)[static_cast<std::size_t>(race)];
    // If several have risen, the last one wins.
    if (race != 0 && hasRisen) reached = race;
  }
  shown_ = counts;
  if (reached >= 0 && row_.isShow()) {
    playEffect(engine::get<engine::Widget>(row_, engine::formatText("imgHalo_%d", reached)), "race_halo");
  }
  return reached;
}
