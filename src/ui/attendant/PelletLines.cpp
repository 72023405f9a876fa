#include "ui/attendant/PelletLines.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "types/CommType.h"
#include "ui/attendant/Pellets.h"
#include "ui/common/PlayEffect.h"

using engine::formatText;
using engine::get;
using engine::Widget;

namespace {

constexpr int kHidden = -1;

/// An effect with an animation for each quality, and 0 where nothing is yet.
void showQuality(Widget& place, const char* effect, int quality) {
  const engine::Value shown = place.getExData("quality");
  if (shown == engine::Value(quality)) return;
  place.setExData("quality", quality);
  showEffect(place, effect, false);
  if (quality != kHidden) showEffect(place, effect, true, {.ani = getPelletAnimation(quality)});
}

}  // namespace

void PelletLines::show(const AttendantData& companion, int page) {
  const int quality = getActivateQualityByPage(companion, page);
  const bool isLit = quality > E_COLOR_TYPE::WHITE;
  for (int index = 1; index <= kPelletsPerPage; ++index) {
    const auto pellet = companion.pellet.find(getPelletHoleId(page, index));
    const int own = pellet == companion.pellet.end() ? 0 : pellet->second.quality;
    const auto place = [this, index](const char* name) -> Widget& {
      return get<Widget>(panel_, formatText("%s%d", name, index));
    };
    showQuality(place("panBgLine"), "att_pellet_line",
                own == 0 ? 0 : std::max<int>(quality, E_COLOR_TYPE::WHITE));
    showQuality(place("panCenLine"), "att_pellet_line", isLit ? own : kHidden);
  }
  get<engine::ImageView>(panel_, "panCentre/imgRace").loadTexture(getPelletIconByRace(companion.race));
  showQuality(get<Widget>(panel_, "panCentre/panFire"), "fire_quality", isLit ? quality : kHidden);
}

void PelletLines::runToCentre(int quality) {
  constexpr double kSeconds = 0.25;
  for (int index = 1; index <= kPelletsPerPage; ++index) {
    auto& line = get<Widget>(panel_, formatText("panCenLine%d", index));
    const float scale = line.getScaleY();
    line.stopAllActions();
    line.setScale(0, scale);
    line.runAction(engine::action::scaleTo(kSeconds, scale, scale));
  }
  playEffect(get<Widget>(panel_, "panCentre"), "burst_quality2", {.ani = getPelletAnimation(quality)});
}
