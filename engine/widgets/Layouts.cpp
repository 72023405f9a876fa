/*
 * Makes widget trees from layout files, and further copies of widgets made that way. `load` has a
 * file read into a blueprint once and keeps it; `build` turns the blueprint into widgets, calling
 * itself for the children. Each widget remembers its own blueprint, which is what `copy` builds
 * from, so a part of a tree can be copied as well as its root.
 */
#include "engine/widgets/Layouts.h"

#include "engine/core/Log.h"
#include "engine/widgets/Blueprint.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/LayoutReader.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"

namespace engine {
namespace {

/// What the elements of a layout file stand for.
const std::map<std::string, std::function<std::shared_ptr<Widget>()>> kControls{
    {"panel", std::make_shared<Panel>},       {"image", std::make_shared<ImageView>},
    {"text", std::make_shared<Text>},         {"button", std::make_shared<Button>},
    {"checkbox", std::make_shared<CheckBox>}, {"bar", std::make_shared<LoadingBar>},
    {"slider", std::make_shared<Slider>},     {"textfield", std::make_shared<TextField>},
    {"scroll", std::make_shared<ScrollView>}, {"list", std::make_shared<ListView>},
    {"pages", std::make_shared<PageView>},
};

}  // namespace

Layouts::Layouts() : reader_(std::make_unique<LayoutReader>()) {}
Layouts::~Layouts() = default;

// Widgets built before share their blueprints, so they can still be copied afterwards, as the
// files described them then.
void Layouts::purge() {
  reader_ = std::make_unique<LayoutReader>();
  blueprints_.clear();
  complaints_.clear();
}

std::shared_ptr<Widget> Layouts::load(const std::string& path) {
  const std::string file = path.substr(0, path.rfind('.')) + ".xml";
  const auto [found, isNew] = blueprints_.try_emplace(file);
  if (isNew) found->second = reader_->read(file);
  auto root = build(found->second);
  // Without a slash `rfind` gives `npos`, and adding 1 makes it 0. The name ends at its first dot:
  // "ui/main.big.json" is named "main", though its file is "ui/main.big.xml".
  const std::size_t start = path.rfind('/') + 1;
  root->setLayoutName(path.substr(start, path.find('.', start) - start));
  return root;
}

std::shared_ptr<Widget> Layouts::copy(const Widget& model) {
  if (!model.blueprint_) {
    printError("%s can't be copied, as it comes from no layout", model.getName());
    return nullptr;
  }
  auto copy = build(model.blueprint_);
  copy->setVisible(true);
  // The copy has no parent yet, so its rules are worked out against the model's.
  if (const Node* parent = model.getParent()) copy->applyRules(parent->getContentSize());
  return copy;
}

std::shared_ptr<Widget> Layouts::build(const std::shared_ptr<const Blueprint>& blueprint) {
  const auto control = kControls.find(blueprint->kind);
  if (control == kControls.end()) complain(*blueprint, "there is no such control");
  // An unknown kind becomes a panel, so that its children are still built.
  auto widget = control == kControls.end() ? std::make_shared<Panel>() : control->second();
  Attributes attributes(blueprint->attributes);
  widget->setUp(attributes);
  for (const std::string& problem : attributes.getProblems()) complain(*blueprint, problem);
  for (const auto& child : blueprint->children) widget->addContent(build(child));
  widget->refreshLayout();
  widget->blueprint_ = blueprint;
  return widget;
}

/// Each problem is told once, however often its widget is made.
void Layouts::complain(const Blueprint& blueprint, const std::string& problem) {
  if (complaints_.insert(blueprint.place + problem).second) {
    printError("Layout %s: %s", blueprint.place, problem);
  }
}

}  // namespace engine
