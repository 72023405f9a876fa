#pragma once

#include <map>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/widgets/Blueprint.h"

namespace engine {

/// Reads layout files, and puts in the styles and fragments that they name.
class LayoutReader {
 public:
  /// What can't be read gives an empty panel and a log line.
  std::shared_ptr<const Blueprint> read(const std::string& path);

 private:
  using Children = std::vector<std::shared_ptr<const Blueprint>>;
  struct File {
    std::string path;
    std::string text;
    pugi::xml_document document;

    /// File and line.
    std::string getPlace(std::ptrdiff_t offset) const;
  };
  /// The file that elements stand in, and what the element that includes it gives to them.
  struct Context {
    const File& file;
    Attributes::Texts parameters = {};
    Children content = {};
    int depth = 0;
  };

  /// Null for a file that is missing or broken.
  const File* open(const std::string& path);
  std::shared_ptr<Blueprint> readElement(const pugi::xml_node& element, const Context& context);
  void readChildren(const pugi::xml_node& element, const Context& context, Children& children);
  /// Reads the fragment that an element includes, which takes the element's place.
  std::shared_ptr<Blueprint> include(Blueprint& wanted, int depth);
  /// Adds what the element's style says where its attributes say nothing. A style can stand on another above
  /// it in the file; `last` is the lowest that counts.
  static void addStyle(Blueprint& blueprint, pugi::xml_node last);

  std::map<std::string, std::unique_ptr<File>> files_;
};

}  // namespace engine
