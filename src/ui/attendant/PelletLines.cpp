/*
 * Draws the figure of a pellet page as effects whose colour follows a quality, and redraws only
 * what has changed. Each place keeps the quality it shows in its own extra data, so show can be
 * called again at will: showQuality compares, swaps the effect if needed and hands back the old
 * value. From that old value show decides which lines grow out from nothing.
 */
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
constexpr const char* kLine = "att_pellet_line";

/// An effect with an animation for each quality, and 0 where nothing is yet. Answers what showed before.
int showQuality(Widget& place, const char* effect, int quality) {
  const engine::Value shown = place.getExData("quality");
  if (shown == engine::Value(quality)) return quality;
  place.setExData("quality", quality);
  showEffect(place, effect, false);
  if (quality != kHidden) showEffect(place, effect, true, {.ani = getPelletAnimation(quality)});
  return shown.toInt<int>(kHidden);
}

// Lets a line grow to its full width. It may find no line, since show also calls it when a centre
// line has just been hidden.
void run(const Widget& place) {
  constexpr double kSeconds = 0.25;
  engine::Node* const line = place.getChildByName(kLine);
  if (!line) return;
  // The target scale is read before the width is set to 0; the other way round the line would grow
  // to 0 and stay unseen.
  const auto grow = engine::action::scaleTo(kSeconds, line->getScaleX(), line->getScaleY());
  line->setScale(0, line->getScaleY());
  line->runAction(grow);
}

}  // namespace

void PelletLines::show(const AttendantData& companion, int page, bool runs) {
  const int quality = getActivateQualityByPage(companion, page);
  const bool isLit = quality > E_COLOR_TYPE::WHITE;
  for (int index = 1; index <= kPelletsPerPage; ++index) {
    const Pellet* const pellet = findPellet(companion, getPelletHoleId(page, index));
    const int own = pellet ? pellet->quality : 0;
    const auto place = [this, index](const char* name) -> Widget& {
      return get<Widget>(panel_, formatText("%s%d", name, index));
    };
    // The outer lines take the quality of the page, not that of their own pellet. With three holes
    // filled the page has quality 0, so those three show white and the other two show 0.
    const int around = own == 0 ? 0 : std::max<int>(quality, E_COLOR_TYPE::WHITE);
    if (showQuality(place("panBgLine"), kLine, around) == 0 && around > 0 && runs) run(place("panBgLine"));
    const int inwards = isLit ? own : kHidden;
    if (showQuality(place("panCenLine"), kLine, inwards) != inwards && runs) run(place("panCenLine"));
  }
  get<engine::ImageView>(panel_, "panCentre/imgRace").loadTexture(getPelletIconByRace(companion.race));
  showQuality(get<Widget>(panel_, "panCentre/panFire"), "fire_quality", isLit ? quality : kHidden);
}

void PelletLines::burst(int quality) {
  playEffect(get<Widget>(panel_, "panCentre"), "burst_quality2", {.ani = getPelletAnimation(quality)});
}
