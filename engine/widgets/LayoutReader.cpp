/*
 * Reads layout files into trees of blueprints in which includes and slots are already resolved.
 * Each file is parsed once and kept as long as the reader, so the nodes and references used on the
 * way stay valid. Reading goes down element by element, filling in parameters and styles; an
 * include reads the fragment's root with the attributes and children of the including element.
 */
#include "engine/widgets/LayoutReader.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr const char* kStyles = "ui/styles.xml";
constexpr int kDeepestInclude = 10;  // deeper ones go round in a circle

std::string fillIn(std::string value, const Attributes::Texts& parameters) {
  for (const auto& [name, filling] : parameters) {
    const std::string mark = "{" + name + "}";
    for (std::size_t at = value.find(mark); at != std::string::npos;
         at = value.find(mark, at + filling.size())) {
      value.replace(at, mark.size(), filling);
    }
  }
  return value;
}

}  // namespace

const LayoutReader::File* LayoutReader::open(const std::string& path) {
  // The entry is made before the file is read, so a missing or broken one stays as null and is
  // tried and logged only once.
  const auto [found, isNew] = files_.try_emplace(path);
  if (!isNew) return found->second.get();
  const auto text = files().read(path);
  if (!text) {
    printError("The layout %s is missing", path);
    return nullptr;
  }
  auto file = std::make_unique<File>();
  file->path = path;
  file->text = *text;
  const auto result = file->document.load_string(file->text.c_str());
  if (!result) {
    printError("The layout %s is broken: %s", file->getPlace(result.offset), result.description());
    return nullptr;
  }
  found->second = std::move(file);
  return found->second.get();
}

std::string LayoutReader::File::getPlace(std::ptrdiff_t offset) const {
  const auto line = std::count(text.begin(), text.begin() + offset, '\n') + 1;
  return path + ":" + std::to_string(line);
}

std::shared_ptr<const Blueprint> LayoutReader::read(const std::string& path) {
  const File* file = open(path);
  if (!file) return std::make_shared<Blueprint>(Blueprint{.kind = "panel"});
  return readElement(file->document.document_element(), {*file});
}

std::shared_ptr<Blueprint> LayoutReader::readElement(const pugi::xml_node& element, const Context& context) {
  auto blueprint = std::make_shared<Blueprint>();
  blueprint->kind = element.name();
  blueprint->place = context.file.getPlace(element.offset_debug()) + ", <" + blueprint->kind + ">";
  Attributes::Texts& attributes = blueprint->attributes;
  for (const auto& attribute : element.attributes()) {
    attributes[attribute.name()] = fillIn(attribute.value(), context.parameters);
  }
  attributes.erase("parameters");
  const File* styles = attributes.contains("style") ? open(kStyles) : nullptr;
  if (styles) addStyle(*blueprint, styles->document.document_element().last_child());
  // Children are read before an include takes them, so they are filled with the parameters of the
  // file they stand in, not the fragment's.
  readChildren(element, context, blueprint->children);
  return blueprint->kind == "include" ? include(*blueprint, context.depth + 1) : blueprint;
}

void LayoutReader::readChildren(const pugi::xml_node& element, const Context& context, Children& children) {
  for (const pugi::xml_node& child : element.children()) {
    if (child.type() != pugi::node_element) continue;
    if (std::string_view(child.name()) == "slot") {
      // The content has been read already, so several slots share the same blueprints. Outside a
      // fragment it is empty.
      children.insert(children.end(), context.content.begin(), context.content.end());
    } else {
      children.push_back(readElement(child, context));
    }
  }
}

std::shared_ptr<Blueprint> LayoutReader::include(Blueprint& wanted, int depth) {
  const std::string path = std::exchange(wanted.attributes["src"], {});
  // The first fragment has depth 1, so nine can be nested; a tenth becomes an empty panel.
  const File* file = depth < kDeepestInclude ? open(path) : nullptr;
  if (!file) {
    printError("Layout %s: can't include \"%s\"", wanted.place, path);
    return std::make_shared<Blueprint>(Blueprint{.kind = "panel"});
  }
  const pugi::xml_node root = file->document.document_element();
  Context context{*file, {}, std::move(wanted.children), depth};
  std::istringstream parameters(root.attribute("parameters").value());
  for (std::string name; parameters >> name;) {
    // Leaves the attribute empty, and the loop below skips empty values. With parameters="title",
    // title="Play" fills the fragment, while width="200" goes on to its root and replaces the
    // width there.
    context.parameters[name] = std::exchange(wanted.attributes[name], {});
  }
  // What the fragment doesn't ask for is meant for its root.
  const auto fragment = readElement(root, context);
  for (const auto& [name, value] : wanted.attributes) {
    if (!value.empty()) fragment->attributes[name] = value;
  }
  fragment->place += " included by " + wanted.place;
  return fragment;
}

void LayoutReader::addStyle(Blueprint& blueprint, pugi::xml_node last) {
  // Callers must check that there is a style, as extract gives an empty node without one. Taking
  // it out makes room for the style attribute of the style that is found.
  const std::string style = blueprint.attributes.extract("style").mapped();
  const auto isWanted = [&](const pugi::xml_node& candidate) {
    return blueprint.kind == candidate.name() && style == candidate.attribute("name").value();
  };
  while (last && !isWanted(last)) last = last.previous_sibling();
  if (!last) printError("Layout %s: there is no style \"%s\"", blueprint.place, style);
  for (const auto& attribute : last.attributes()) {
    if (std::string_view(attribute.name()) != "name") {
      // What is already there stays, so the nearer style wins: fontSize="30" based on a style with
      // fontSize="20" and bold="true" gives 30 and bold.
      blueprint.attributes.emplace(attribute.name(), attribute.value());
    }
  }
  // Searches on above the style just found, so a chain of styles can't go round. If none was
  // found, no style attribute is left and it ends.
  if (blueprint.attributes.contains("style")) addStyle(blueprint, last.previous_sibling());
}

}  // namespace engine
