/*
 * Walks down the elements of a layout file and makes widgets from them, setting up each one before
 * its children are built and added. An include starts another builder on the fragment's file,
 * which points back to its includer and turns to it for the children that go into a slot. An
 * element that fails is logged and left out, and its siblings are still built.
 */
#include "engine/widgets/LayoutBuilder.h"

#include <sstream>

#include "engine/core/Log.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Widget.h"

namespace engine {
namespace {

constexpr const char* kStyles = "ui/styles.xml";
constexpr int kDeepestInclude = 10;

}  // namespace

void LayoutBuilder::complain(const pugi::xml_node& element, const std::string& problem) const {
  printError("Layout %s, <%s name=\"%s\"> at byte %d: %s", path_, element.name(),
             element.attribute("name").value(), static_cast<int>(element.offset_debug()), problem);
}

std::string LayoutBuilder::fill(std::string value) const {
  for (const auto& [name, filling] : parameters_) {
    const std::string mark = "{" + name + "}";
    // The search goes on behind the text put in, so a filling that holds its own mark can't loop:
    // with a = "x{a}", "{a}" becomes "x{a}" and stays so.
    for (std::size_t at = value.find(mark); at != std::string::npos;
         at = value.find(mark, at + filling.size())) {
      value.replace(at, mark.size(), filling);
    }
  }
  return value;
}

Attributes::Texts LayoutBuilder::attributesOf(const pugi::xml_node& element) const {
  Attributes::Texts texts;
  for (const auto& attribute : element.attributes()) texts[attribute.name()] = fill(attribute.value());
  const auto style = texts.extract("style");
  if (style.empty()) return texts;
  const pugi::xml_document* styles = layouts_.getFile(kStyles);
  const auto isWanted = [&](const pugi::xml_node& candidate) {
    return std::string_view(candidate.name()) == element.name() &&
           candidate.attribute("name").value() == style.mapped();
  };
  const auto found = styles ? styles->document_element().find_child(isWanted) : pugi::xml_node();
  if (!found) complain(element, "there is no style " + style.mapped());
  for (const auto& attribute : found.attributes()) {
    // emplace doesn't overwrite, which lets the element's own attributes win. The style's name is
    // skipped, or it would become the widget's.
    if (std::string_view(attribute.name()) != "name") texts.emplace(attribute.name(), attribute.value());
  }
  return texts;
}

std::shared_ptr<Widget> LayoutBuilder::build(const pugi::xml_node& element) {
  if (std::string_view(element.name()) == "include") return include(element);
  auto widget = makeControl(element.name());
  if (!widget) {
    complain(element, "there is no such control");
    return nullptr;
  }
  Attributes::Texts texts = attributesOf(element);
  // On a fragment's root this attribute declares names for include and is no setting of the
  // control.
  if (includer_ && element.parent().type() == pugi::node_document) texts.erase("parameters");
  setUp(*widget, std::move(texts), element);
  buildChildren(element, *widget);
  widget->refreshLayout();
  return widget;
}

void LayoutBuilder::setUp(Widget& widget, Attributes::Texts texts, const pugi::xml_node& element) const {
  Attributes attributes(std::move(texts));
  setUpControl(widget, attributes, layouts_);
  for (const std::string& problem : attributes.takeProblems()) complain(element, problem);
}

void LayoutBuilder::buildChildren(const pugi::xml_node& element, Widget& parent) {
  for (const pugi::xml_node& child : element.children()) {
    if (child.type() != pugi::node_element) continue;
    if (std::string_view(child.name()) == "slot") {
      // What stands inside the include element belongs to the including file, so that file's
      // builder makes it, with its own parameters. In a file that isn't included a slot adds
      // nothing.
      if (includer_) includer_->buildChildren(filling_, parent);
      continue;
    }
    const auto widget = build(child);
    if (widget) addToControl(parent, widget, child.attribute("z").as_int());
  }
}

std::shared_ptr<Widget> LayoutBuilder::include(const pugi::xml_node& element) {
  Attributes::Texts texts = attributesOf(element);
  const std::string path = texts["src"];
  // The outermost file has depth 0, so ten fragments can be nested. Fragments that include each
  // other in a circle end here.
  const pugi::xml_document* file = depth_ < kDeepestInclude ? layouts_.getFile(path) : nullptr;
  if (!file) {
    complain(element, "can't include " + path);
    return nullptr;
  }
  const pugi::xml_node root = file->document_element();
  LayoutBuilder fragment(layouts_, path);
  fragment.includer_ = this;
  fragment.filling_ = element;
  fragment.depth_ = depth_ + 1;
  // What the fragment declares as its parameters fills it in; the rest is meant for its root.
  texts.erase("src");
  std::istringstream declared(root.attribute("parameters").value());
  for (std::string name; declared >> name;) {
    // With parameters="title icon" and an include that gives title="Play" and x="5", title is
    // filled with Play, icon with nothing, and x is left for the root.
    fragment.parameters_[name] = texts[name];
    texts.erase(name);
  }
  auto widget = fragment.build(root);
  // build has set the root up from its own attributes; this second pass lays those of the include
  // over them.
  if (widget) setUp(*widget, std::move(texts), element);
  return widget;
}

}  // namespace engine
