/*
 * Places one frame and one finger on the map's layout; both nodes are reused for each mark, so a
 * new mark moves the old one.
 */
#include "ui/slg/SlgMapMark.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/ActionEx.h"
#include "types/SlgType.h"
#include "ui/common/Pointer.h"

using engine::get;
using engine::Widget;

SlgMapMark::SlgMapMark(Widget& frame, Widget& finger) : frame_(frame), finger_(finger) {
  showPointer(finger, true);
}

void SlgMapMark::place(int tile, int size) {
  constexpr int kDrawn = 3;  // the largest frame has a drawing of its own
  frame_.setPosition(converMapGridKeyToLayout(tile));
  // Size 2 shows the size1 drawing at twice its scale; size 3 shows size3 unstretched.
  frame_.setScale(size == kDrawn ? 1 : static_cast<float>(size));
  get<Widget>(frame_, "size1").setVisible(size != kDrawn);
  get<Widget>(frame_, "size3").setVisible(size == kDrawn);
}

void SlgMapMark::flash(int tile, int size) {
  constexpr double kSeconds = 0.3;
  place(tile, size);
  // An earlier pulse or fade must stop first, or it would go on changing the opacity set below.
  frame_.stopAllActions();
  frame_.setVisible(true);
  frame_.setOpacity(255);
  ActionEx::fadeOut(frame_, kSeconds);
  finger_.setVisible(false);
}

void SlgMapMark::pulse(int tile, int size) {
  place(tile, size);
  ActionEx::FadeInAndFadeOut(frame_, {.time = 0.5, .delay_time_1 = 0, .delay_time_2 = 0});
}

void SlgMapMark::pointAt(int tile, int size) {
  finger_.setPosition(converMapGridKeyToLayout(transGridKeyCenter(tile, size)));
  finger_.setVisible(true);
}
