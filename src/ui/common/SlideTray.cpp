/*
 * Binds a check box so that each tap slides another node along x, to the place for the box's new
 * state.
 */
#include "ui/common/SlideTray.h"

#include "engine/scene/Action.h"
#include "engine/widgets/CheckBox.h"
#include "ui/common/Clicks.h"

namespace action = engine::action;

void slideWith(engine::CheckBox& box, engine::Node& content, float xWhenOn, float xWhenOff) {
  const auto slide = [&box, &content, xWhenOn, xWhenOff] {
    constexpr double kSliding = 0.2;
    // Locked until the sequence ends, as another tap would start a second slide while this one
    // runs.
    box.setTouchEnabled(false);
    content.runSeq({action::moveTo(kSliding, {box.isSelected() ? xWhenOn : xWhenOff, content.getPositionY()}),
                    action::call({&box, [&box] { box.setTouchEnabled(true); }})});
  };
  bindClickFunc(box, {&content, slide});
}
