/*
 * Loads layouts for screens, either fitted to the screen or set to a given size; both ways share
 * load(), which first has every widget store its original tag.
 */
#include "ui/common/uiext.h"

#include "engine/Engine.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenFit.h"

namespace {

std::shared_ptr<engine::Widget> load(const std::string& path) {
  auto root = engine::layouts().load(path);
  root->traverseChildren([](engine::Node& node) {
    if (auto* widget = dynamic_cast<engine::Widget*>(&node)) widget->storeOriTag();
    return true;
  });
  return root;
}

}  // namespace

std::shared_ptr<engine::Widget> createCsbNode(const std::string& path) {
  auto root = load(path);
  adapterSceen(*root);
  return root;
}

std::shared_ptr<engine::Widget> createCsbNode(const std::string& path, engine::Size size) {
  auto root = load(path);
  root->setContentSize(size);
  // Must follow setContentSize(), so that the layout is worked out from the new size.
  root->refreshLayout();
  return root;
}
