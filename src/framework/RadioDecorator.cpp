/*
 * Turns the check boxes of a container into a group of tabs. The group stores no list of them but
 * collects and sorts them anew for each request, so tabs added or removed elsewhere are taken into
 * account. Focus and callbacks live in the `RadioTab` of each check box. A selection by key goes
 * through `findTab` to `setSelectedNode`, which moves the focus and then, if asked, calls the
 * tab's function.
 */
#include "framework/RadioDecorator.h"

#include <algorithm>

#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "framework/Buttons.h"
#include "framework/LayoutBinding.h"
#include "ui/common/AlignDecorator.h"

using engine::CheckBox;
using engine::Node;

namespace {

/// Layouts write what a list holds as its children.
Node& contentOf(Node& container) {
  auto* view = dynamic_cast<engine::ScrollView*>(&container);
  return view ? view->getContainer() : container;
}

// Adds the check boxes below a parent in order of arrival, depth first. A check box is never
// searched itself, so one nested in another is not found. Without `deeply` only direct children
// count.
void collect(Node& parent, bool deeply, std::vector<CheckBox*>& tabs) {
  // Sorting works on a copy and leaves the parent's own order alone.
  std::vector<engine::NodePtr> children = parent.getChildren();
  std::sort(children.begin(), children.end(),
            [](const engine::NodePtr& a, const engine::NodePtr& b) { return a->arrivedBefore(*b); });
  for (const engine::NodePtr& child : children) {
    if (auto* tab = dynamic_cast<CheckBox*>(child.get())) {
      tabs.push_back(tab);
    } else if (deeply) {
      collect(contentOf(*child), deeply, tabs);
    }
  }
}

}  // namespace

RadioDecorator& RadioDecorator::decorate(Node& container, const RadioParams& params) {
  return container.attach<RadioDecorator>(params);
}

RadioDecorator::RadioDecorator(Node& container, const RadioParams& params)
    : container_(container), params_(params) {
  // No tab has the focus after this; the first one gets it through a selection, which the caller
  // makes.
  for (CheckBox* tab : getRadioChildren()) __decorateChild(*tab);
}

void RadioDecorator::__decorateChild(CheckBox& tab) {
  RadioTab& decorated = RadioTab::of(tab);
  decorated.setGroup(this);
  // A tab that already has a function keeps it, and the shared callback only fills the gap.
  if (!decorated.hasEvent()) decorated.onEvent(params_.callback);
  decorated.__setFocus(false);
}

std::vector<CheckBox*> RadioDecorator::getRadioChildren() const {
  std::vector<CheckBox*> tabs;
  collect(contentOf(container_), params_.bRecursion, tabs);
  // The sort must be stable to keep the order of arrival among equal data: tabs a, b, c with data
  // 2, 1, 1 come out as b, c, a.
  std::stable_sort(tabs.begin(), tabs.end(),
                   [](const CheckBox* a, const CheckBox* b) { return getInnerData(*a) < getInnerData(*b); });
  return tabs;
}

std::vector<CheckBox*> RadioDecorator::getVisibleChildren() const {
  auto tabs = getRadioChildren();
  std::erase_if(tabs, [](const CheckBox* tab) { return !tab->isVisible(); });
  return tabs;
}

// Tries the exact name, the tag, "cb" and "cb_" before the name, and last the place; the first
// match wins. Key 2 finds "cb2" wherever it stands, if no tab is named "2" or tagged 2. Among
// "home" and "shop" without tags it finds "shop", the second.
CheckBox* RadioDecorator::findTab(const engine::Value& key) const {
  const auto tabs = getRadioChildren();
  const std::string name = key.print();
  const std::int64_t number = key.toInt();
  const auto first = [&tabs](auto matches) {
    const auto found = std::find_if(tabs.begin(), tabs.end(), matches);
    return found == tabs.end() ? nullptr : *found;
  };
  const auto isNamed = [&first](const std::string& wanted) {
    return first([&wanted](const CheckBox* tab) { return tab->getName() == wanted; });
  };
  if (CheckBox* tab = isNamed(name)) return tab;
  // Zero is no valid tag here, so key 0 doesn't match tabs whose tag is 0.
  if (CheckBox* tab = first([&](const CheckBox* t) { return number != 0 && t->getTag() == number; }))
    return tab;
  if (CheckBox* tab = isNamed("cb" + name)) return tab;
  if (CheckBox* tab = isNamed("cb_" + name)) return tab;
  const auto place = static_cast<std::size_t>(number);
  // `number >= 1` is tested first, because a negative number turns into a huge place in the cast.
  return number >= 1 && place <= tabs.size() ? tabs[place - 1] : nullptr;
}

void RadioDecorator::setRadioSelected(const engine::Value& key, bool fire) {
  // An empty key leaves the focus where it is, and so does one that matches no tab.
  if (key.isNothing()) return;
  if (CheckBox* tab = findTab(key)) setSelectedNode(*tab, fire);
}

void RadioDecorator::setSelectedNode(CheckBox& tab, bool fire) {
  RadioTab& selected = RadioTab::of(tab);
  selected.__setFocus(true);
  if (fire) selected.tell(true);
}

void RadioDecorator::onFocus(CheckBox& tab) {
  if (auto* list = dynamic_cast<engine::ListView*>(&container_)) list->bringIntoView(tab);
}

void RadioDecorator::setEnabled(bool enabled) {
  for (CheckBox* tab : getRadioChildren()) changeEnabled(*tab, enabled);
}

void RadioDecorator::addRadioButton(const std::shared_ptr<CheckBox>& tab, std::optional<int> z) {
  if (auto* list = dynamic_cast<engine::ListView*>(&container_)) {
    list->pushBackCustomItem(tab);
  } else {
    // Without a given `z` the tab keeps its own order. A list ignores `z` and appends.
    container_.addChild(tab, z.value_or(tab->getZOrder()));
  }
  __decorateChild(*tab);
}

// Brings the number of tabs to `count`: missing ones are cloned from the model, and surplus ones
// are taken from the end of the sorted order. With five tabs and a count of three, the first three
// stay.
std::vector<CheckBox*> RadioDecorator::makeTabs(std::size_t count, const CheckBox& model) {
  while (getRadioChildren().size() < count) addRadioButton(cloneAndBind(model));
  // Collected again, since new tabs are sorted among the old ones by their inner data.
  auto tabs = getRadioChildren();
  const auto end = tabs.begin() + static_cast<std::ptrdiff_t>(count);
  remove({end, tabs.end()});
  // The pointers go right after the removal, which may have destroyed their tabs.
  tabs.erase(end, tabs.end());
  for (CheckBox* tab : tabs) tab->setVisible(true);
  spread(tabs);
  return tabs;
}

void RadioDecorator::spread(const std::vector<CheckBox*>& tabs) {
  auto* const panel = dynamic_cast<engine::Widget*>(&container_);
  if (!panel) return;
  const bool isList = dynamic_cast<engine::ListView*>(panel) != nullptr;
  // A list places its items itself, so it only gets the new layout at the end.
  for (std::size_t i = 0; i < tabs.size() && !isList; ++i) {
    engine::LayoutRules rules = tabs[i]->getLayoutRules();
    // The distances to the edges are cleared so that the percentage alone places the tab.
    rules.left = rules.right = {};
    // The middle of each equal share: four tabs stand at 12.5, 37.5, 62.5 and 87.5 percent. The
    // anchor at 0.5 below puts the tab's centre there.
    rules.percentX = (static_cast<float>(i) + 0.5F) * 100 / static_cast<float>(tabs.size());
    tabs[i]->setLayoutRules(rules);
    tabs[i]->setAnchorPoint({0.5F, tabs[i]->getAnchorPoint().y});
  }
  panel->refreshLayout();
}

void RadioDecorator::removeAllButtons() {
  std::vector<CheckBox*> tabs;
  // Passes false whatever `bRecursion` says, so tabs inside other children stay.
  collect(contentOf(container_), false, tabs);
  remove(tabs);
}

void RadioDecorator::remove(const std::vector<CheckBox*>& tabs) {
  for (CheckBox* tab : tabs) tab->removeSelf();
  // The list is laid out once after all removals, to close the gaps.
  if (auto* list = dynamic_cast<engine::ListView*>(&container_)) list->refreshLayout();
}
