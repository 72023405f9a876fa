#include "ui/common/uiext.h"

#include "engine/Engine.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"

std::shared_ptr<engine::Widget> createCsbNode(const std::string& path, bool,
                                              std::optional<engine::Size> size) {
  auto root = engine::layouts().load(path);
  root->setContentSize(size.value_or(display().size));
  root->refreshLayout();
  return root;
}
