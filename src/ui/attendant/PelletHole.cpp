/*
 * Draws one pellet hole on a widget: locked or filled, with its quality, its value and a water
 * level that matches the value. The object is attached to the widget through of(), and it
 * remembers the last value so that a new one can be marked as up or down. show() sets everything
 * at once, while pour() only moves the water, over one second.
 */
#include "ui/attendant/PelletHole.h"

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/Pellets.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetLooks.h"

using engine::get;
using engine::Text;
using engine::Widget;

// Reuses the part already on the widget; a new one each time would lose the remembered value and
// add a second water.
PelletHole& PelletHole::of(Widget& widget) {
  auto* const known = widget.getPart<PelletHole>();
  return known ? *known : widget.attach<PelletHole>();
}

// The cast to a reference throws std::bad_cast if the node is no Widget.
PelletHole::PelletHole(engine::Node& widget) : widget_(dynamic_cast<Widget&>(widget)) {
  constexpr float kMask = 76;  // how wide it is drawn
  constexpr float kWater = 64;
  Widget& bowl = get<Widget>(widget_, "panShow");
  Widget& place = get<Widget>(bowl, "panSpine");
  // Scaled to the width of its place: at 128 wide the water is drawn at 128 / 64 = 2. The mask
  // below is scaled the same way from its own width of 76.
  water_ = Spine::create("", {.ani = "animation",
                              .x = place.getContentWidth() / 2,
                              .scale = place.getContentWidth() / kWater,
                              .file_name = "battle/modeleff/fabao_water/skeleton"});
  // The hole works without water too, so later uses of water_ check for null.
  if (!water_) return;
  place.addChild(water_);
  clipNode(place, bowl, "battle/uires/board_fabao_clip.png",
           {.stencilScale = place.getContentWidth() / kMask});
}

void PelletHole::show(const AttendantData& companion, int hole, const PelletHoleOptions& options) {
  const bool isFilled = findPellet(companion, hole);
  // keepsLock makes a filled hole still look locked, but panCanActivate stays off, since that
  // needs an empty hole.
  const bool isShown = isFilled && !options.keepsLock;
  get<Widget>(widget_, "panShow").setVisible(isShown);
  get<Widget>(widget_, "panShowTxt").setVisible(isShown);
  get<Widget>(widget_, "panLock").setVisible(!isShown);
  get<Widget>(widget_, "panLock/panCanActivate")
      .setVisible(!isFilled && isThisPelletOpen(companion.level, hole) &&
                  checkThisPelletCanActivate(companion, hole));
  get<Widget>(widget_, "panSelected").setVisible(options.isSelected);
  const Triple attribute = getPelletHoleData(companion.pellet_type, hole).attr;
  write(widget_, {{"panNotes/labLevel", stringCfgCom.contentfmt("common_lv3", getPelletLevel(hole))},
                  {"panNotes/labAttr", Game->attrCom->getName(attribute)}});
  if (isFilled) showPellet(companion, hole, options.showsChange);
  // An emptied hole forgets its pellet, so any positive value put in later counts as a rise from
  // 0.
  if (!isFilled) quality_ = value_ = 0;
  if (!water_) return;
  // A pour still running would go on moving the water away from the level set next.
  water_->stopAllActions();
  water_->setPositionY(levelOf(companion, hole));
}

void PelletHole::showPellet(const AttendantData& companion, int hole, bool showsChange) {
  const int value = getPelletValue(companion, hole);
  const auto most = static_cast<int>(getPelletHoleData(companion.pellet_type, hole).attr.amount);
  get<Widget>(widget_, "panShowTxt/panChange").setVisible(showsChange);
  // Compared with the value shown last: 55 after 40 shows panUp, 30 after 40 shows panDown, and an
  // equal value shows neither. So value_ may be overwritten only after both lines.
  get<Widget>(widget_, "panShowTxt/panChange/panUp").setVisible(value > value_);
  get<Widget>(widget_, "panShowTxt/panChange/panDown").setVisible(value < value_);
  value_ = value;
  quality_ = findPellet(companion, hole)->quality;

  get<engine::ImageView>(widget_, "panShow/imgColor").loadTexture(getPelletQualityIcon(quality_));
  auto& quality = get<Text>(widget_, "panShowTxt/labQuality");
  quality.setString(getPelletQualityName(quality_));
  setTextColor(quality, ColorConfig.secondOf(getPelletQualityNameColor(quality_)));
  get<Text>(widget_, "panShowTxt/labValue").setString(engine::formatText("%d/%d", value, most));
}

float PelletHole::levelOf(const AttendantData& companion, int hole) const {
  const double most = getPelletHoleData(companion.pellet_type, hole).attr.amount;
  // The share of the highest value becomes a height: 30 of 40 in a bowl 80 high gives 60. A
  // highest value of 0 gives 0 instead of a division by zero.
  const double share = most > 0 ? getPelletValue(companion, hole) / most : 0;
  return static_cast<float>(share) * get<Widget>(widget_, "panShow").getContentHeight();
}

// Starts from wherever the water stands, so calling show() with the same data first would leave
// nothing to move. Without water, done runs at once, so the caller's next step still follows.
void PelletHole::pour(const AttendantData& companion, int hole, const engine::Callback& done) {
  constexpr double kSeconds = 1;
  if (!water_) return done();
  water_->stopAllActions();
  water_->runSeq({engine::action::moveTo(kSeconds, {water_->getPositionX(), levelOf(companion, hole)}),
                  engine::action::call(done)});
}
