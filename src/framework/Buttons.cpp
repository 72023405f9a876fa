/*
 * Finds the children of a widget by fixed names and gives them the enabled look or the title,
 * passing over names that a layout lacks. Widgets that are not buttons get less: no greying or
 * switching of children, and a title in "txt" and "txtFocus" alone.
 */
#include "framework/Buttons.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/ChildLooks.h"
#include "framework/Stepper.h"
#include "framework/Texts.h"

using engine::find;
using engine::Text;
using engine::Widget;

namespace {

/// The first of these children that there is.
Text* findTitle(Widget& button) {
  for (const char* name : {"txt_btnAdd", "txt", "labBtnName", "txtEnable", "txtUnable"}) {
    if (auto* title = find<Text>(button, name)) return title;
  }
  return nullptr;
}

}  // namespace

void changeEnabled(Widget& widget, bool enabled) {
  widget.setEnabled(enabled);
  if (auto* stepper = widget.getPart<Stepper>()) stepper->setEnabled(enabled);
  if (!dynamic_cast<engine::Button*>(&widget)) return;
  switchChildren(widget, "txt", "txtUnable", !enabled);
  if (engine::Node* title = engine::findNode(widget, "txtEnable")) title->setVisible(enabled);
  auto* title = find<Text>(widget, "txt");
  // This has to come after `switchChildren`: a "txt" that has just made way for "txtUnable" is
  // hidden and keeps its colours.
  if (title && title->isVisible()) setGray(*title, !enabled);
  if (auto* picture = find<engine::ImageView>(widget, "img")) picture->setGray(!enabled);
}

void setTitleString(Widget& widget, const std::string& title) {
  const auto write = [&](const char* name) {
    if (auto* text = find<Text>(widget, name)) text->setString(title);
  };
  auto* button = dynamic_cast<engine::Button*>(&widget);
  if (!button) {
    write("txt");
    write("txtFocus");
    return;
  }
  Text* own = findTitle(widget);
  if (own) own->setString(title);
  // A child with the words empties the button's built-in title, so that they don't appear twice.
  button->setTitleString(own ? "" : title);
  write("txtEnable");
  write("txtUnable");
}
