#pragma once

#include <string>

namespace engine {
class Widget;
}  // namespace engine

// Layouts give buttons their words and pictures as children: "txt" and "img", which grey when the button is
// disabled, and "txtEnable" and "txtUnable", which only show while it is enabled or disabled.

/// Enables or disables a control, and lets it look so.
void changeEnabled(engine::Widget& widget, bool enabled);
/// Writes the title of a button or of a check box, wherever it has it.
void setTitleString(engine::Widget& widget, const std::string& title);
