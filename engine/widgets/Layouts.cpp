#include "engine/widgets/Layouts.h"

#include <pugixml.hpp>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "engine/widgets/LayoutBuilder.h"
#include "engine/widgets/Panel.h"

namespace engine {

Layouts::Layouts() = default;
Layouts::~Layouts() = default;

void Layouts::purge() { files_.clear(); }

const pugi::xml_document* Layouts::getFile(const std::string& path) {
  const std::string name = path.substr(0, path.rfind('.')) + ".xml";
  const auto found = files_.find(name);
  if (found != files_.end()) return found->second.get();
  auto& file = files_[name];
  const auto text = files().read(name);
  if (!text) {
    printError("The layout %s is missing", name);
    return nullptr;
  }
  auto document = std::make_unique<pugi::xml_document>();
  if (const auto result = document->load_buffer(text->data(), text->size()); !result) {
    printError("The layout %s is broken at byte %d: %s", name, result.offset, result.description());
    return nullptr;
  }
  file = std::move(document);
  return file.get();
}

std::shared_ptr<Widget> Layouts::load(const std::string& path) {
  const pugi::xml_document* file = getFile(path);
  std::shared_ptr<Widget> root;
  if (file) root = LayoutBuilder(*this, path).build(file->document_element());
  if (!root) root = std::make_shared<Panel>();
  const std::size_t start = path.rfind('/') + 1;
  root->setLayoutName(path.substr(start, path.find('.', start) - start));
  return root;
}

}  // namespace engine
