#pragma once

#include <memory>
#include <pugixml.hpp>
#include <string>

#include "engine/widgets/Attributes.h"

namespace engine {

class Layouts;
class Widget;

/// Turns the elements of one layout file into widgets. Each fragment that it includes gets a builder of its
/// own.
class LayoutBuilder {
 public:
  LayoutBuilder(Layouts& layouts, std::string path) : layouts_(layouts), path_(std::move(path)) {}

  /// Null, with a log line, for an element that there is not.
  std::shared_ptr<Widget> build(const pugi::xml_node& element);

 private:
  void buildChildren(const pugi::xml_node& element, Widget& parent);
  std::shared_ptr<Widget> include(const pugi::xml_node& element);
  /// The element's attributes over those of its style, with the fragment's parameters filled in.
  Attributes::Texts attributesOf(const pugi::xml_node& element) const;
  std::string fill(std::string value) const;
  void setUp(Widget& widget, Attributes::Texts texts, const pugi::xml_node& element) const;
  void complain(const pugi::xml_node& element, const std::string& problem) const;

  Layouts& layouts_;
  std::string path_;
  /// For a fragment: its parameters, who includes it, and the element whose children go into its slot.
  Attributes::Texts parameters_;
  LayoutBuilder* includer_ = nullptr;
  pugi::xml_node filling_;
  int depth_ = 0;
};

}  // namespace engine
