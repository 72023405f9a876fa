#pragma once

#include <memory>
#include <string>

namespace engine {

class Attributes;
class Layouts;
class Widget;

/// Makes the control of an element in a layout file; null when there is no such kind.
std::shared_ptr<Widget> makeControl(const std::string& kind);
/// Sets it up from the attributes that it knows.
void setUpControl(Widget& control, Attributes& attributes, const Layouts& layouts);
/// Where the element's children go: into lists and scroll views as their content, otherwise into the widget.
void addToControl(Widget& parent, const std::shared_ptr<Widget>& child, int z);

}  // namespace engine
