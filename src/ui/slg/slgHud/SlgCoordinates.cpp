/*
 * Shows the centre tile in two text fields and jumps to what the player has typed there. While a
 * field is being edited it belongs to the player: show leaves it alone, and what is typed is put
 * back within the world's bounds.
 */
#include "ui/slg/slgHud/SlgCoordinates.h"

#include <algorithm>
#include <charconv>
#include <string>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "ui/common/Clicks.h"
#include "ui/slg/SlgMapCom.h"

using engine::get;
using engine::TextField;
using engine::Widget;

namespace {

/// What isn't a tile of the world becomes the nearest that is.
int readTile(const std::string& text) {
  int number = 0;
  // Text that doesn't begin with a number leaves the 0, which the clamp raises to 1.
  std::from_chars(text.data(), text.data() + text.size(), number);
  return std::clamp(number, 1, SlgMapGridCnt);
}

}  // namespace

SlgCoordinates::SlgCoordinates(Widget& panel)
    : x_(get<TextField>(panel, "imgPos/tfX")), y_(get<TextField>(panel, "imgPos/tfY")) {
  watch(x_);
  watch(y_);
  bindClickFunc(get<Widget>(panel, "imgbg"), {this, [this] { go(); }});
}

void SlgCoordinates::watch(TextField& field) {
  const auto follow = [](TextField& edited, TextField::Event event) {
    if (event == TextField::Event::Attached) edited.setString({});
    const bool isTyped = event == TextField::Event::Inserted || event == TextField::Event::Deleted;
    // An emptied field stays empty; turning it into 1 would get in the way of typing another
    // number.
    if (isTyped && !edited.getString().empty()) {
      edited.setString(std::to_string(readTile(edited.getString())));
    }
  };
  TextInput::of(field).onEvent({this, follow});
}

void SlgCoordinates::show(SlgGrid grid) {
  if (!x_.isAttached()) x_.setString(std::to_string(grid.x));
  if (!y_.isAttached()) y_.setString(std::to_string(grid.y));
}

void SlgCoordinates::go() {
  // Editing begins by clearing the field, so it may well be empty here; then nothing happens.
  if (x_.getString().empty() || y_.getString().empty()) return;
  Game->slgMapCom->jumpToSlgMapPos(readTile(x_.getString()), readTile(y_.getString()), {}, true);
}
