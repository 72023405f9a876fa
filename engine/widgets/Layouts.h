#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

namespace engine {

struct Blueprint;
class LayoutReader;
class Widget;

/// Builds widgets from layout files; docs/layouts.md tells how these are written. Code may name a layout with
/// another ending than ".xml".
class Layouts {
 public:
  Layouts();
  ~Layouts();

  /// A missing or broken file gives an empty panel and a log line.
  std::shared_ptr<Widget> load(const std::string& path);
  /// It shows, as most models hide. Null, with a log line, when the widget doesn't come from a layout. Use
  /// `copyOf` (Lookup.h).
  std::shared_ptr<Widget> copy(const Widget& model);
  /// Forgets the files, so that they are read anew.
  void purge();

  /// Where the texts come from that layouts name by key.
  void setTexts(std::function<std::string(const std::string& key)> texts) { texts_ = std::move(texts); }
  std::string getText(const std::string& key) const { return texts_ ? texts_(key) : key; }

 private:
  std::shared_ptr<Widget> build(const std::shared_ptr<const Blueprint>& blueprint);
  void complain(const Blueprint& blueprint, const std::string& problem);

  std::unique_ptr<LayoutReader> reader_;
  std::map<std::string, std::shared_ptr<const Blueprint>> blueprints_;
  std::set<std::string> complaints_;
  std::function<std::string(const std::string&)> texts_;
};

}  // namespace engine
