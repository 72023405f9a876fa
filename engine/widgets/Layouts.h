#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace pugi {
class xml_document;
}

namespace engine {

class Widget;

/// Builds widgets from layout files; docs/layouts.md tells how these are written. Code may name a layout with
/// another ending than ".xml".
class Layouts {
 public:
  Layouts();
  ~Layouts();

  /// A missing or broken file gives an empty panel and a log line.
  std::shared_ptr<Widget> load(const std::string& path);
  /// Forgets the files, so that they are read anew.
  void purge();

  /// Where the texts come from that layouts name by key.
  void setTexts(std::function<std::string(const std::string& key)> texts) { texts_ = std::move(texts); }
  std::string getText(const std::string& key) const { return texts_ ? texts_(key) : key; }

 private:
  friend class LayoutBuilder;
  /// Null when there is no such file, or a broken one.
  const pugi::xml_document* getFile(const std::string& path);

  std::map<std::string, std::unique_ptr<pugi::xml_document>> files_;
  std::function<std::string(const std::string&)> texts_;
};

}  // namespace engine
