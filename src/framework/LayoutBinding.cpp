/*
 * Walks a tree of nodes, parents before children, and gives each widget its click and then its
 * tags in order. A tag that is no known mark names an effect, which becomes an `Actor` child; its
 * "fileName" data is what `getSpines` later recognises it by. Without an owner, clicks and "__"
 * names are passed over while the other tags still work.
 */
#include "framework/LayoutBinding.h"

#include <charconv>

#include "BuildSettings.h"
#include "config/EffMgrConfig.h"
#include "engine/core/Log.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "ui/common/Actor.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"

using engine::Widget;

namespace {

void addEffect(Widget& widget, const std::string& effect, std::size_t tagNumber) {
  // The place of the tag is part of the name, so an effect listed twice gives two actors, while a
  // second binding finds the first actor and stops. A tag "glow" in second place is named "glow2".
  const std::string name = effect + std::to_string(tagNumber);
  if (widget.getChildByName(name)) return;
  if (auto* panel = dynamic_cast<engine::Panel*>(&widget); panel && DebugCfg.D_RENDER) {
    panel->setBackground({0x96, 0xC8, 0xFF});
  }
  const EffMgrConfigRow* row = EffMgrConfig.find(effect);
  if (!row) engine::printInfo("EFFECT NAME:%sNOT EXIST IN `EffMgrConfig` Please Config no it", effect);
  if (!row || row->file_name.empty()) return;

  const auto type = static_cast<ActorType::Type>(row->type);
  const auto actor = std::make_shared<Actor>(
      row->file_name, Actor::Params{.animType = type, .scale = static_cast<float>(row->scale)});
  actor->setExData("fileName", effect);
  actor->setName(name);
  actor->setAnchorPoint({0.5F, 1});
  actor->setPosition({widget.getContentWidth() / 2, widget.getContentHeight() / 3});
  widget.addChild(actor);
  // Only a spine effect with a list plays a sequence; the others play their single animation.
  if (type == ActorType::spine && !row->ani_list.empty()) {
    actor->playSeq(row->ani_list, {}, true);
  } else {
    actor->changeAnimation(row->anim_name, row->is_loop != 0);
  }
  actor->hideFirstFrame();
}

/// The number behind a tag's letters.
float numberIn(const std::string& tag, std::size_t letters) {
  // Stays 0 when no number follows the letters, as `from_chars` leaves it untouched on failure.
  // "ROW12" gives 12 and "LS-3.5" gives -3.5.
  float number = 0;
  std::from_chars(tag.data() + letters, tag.data() + tag.size(), number);
  return number;
}

template <class Change>
void changeStyle(engine::Text& text, Change change) {
  text.changeLabel([&change](engine::Label& label) {
    // Works on the label's present style, so a change of one spacing keeps the other and the rest
    // of the style.
    engine::TextStyle style = label.getStyle();
    change(style);
    label.setStyle(style);
  });
}

void applyTag(Widget& widget, const std::string& tag, std::size_t number, LayoutOwner* owner) {
  auto* text = dynamic_cast<engine::Text*>(&widget);
  // Compared whole, unlike the prefixes below, so that "LS4" goes on to the line spacing.
  if (tag == "L") {
    if (text) text->changeLabel([](engine::Label& label) { label.setGlow(label.getOutlineColor()); });
  } else if (tag.starts_with("LS")) {
    if (text) changeStyle(*text, [&](engine::TextStyle& style) { style.lineSpacing = numberIn(tag, 2); });
  } else if (tag.starts_with("HS")) {
    if (text) changeStyle(*text, [&](engine::TextStyle& style) { style.letterSpacing = numberIn(tag, 2); });
  } else if (tag.starts_with("ROW")) {
    AlignDecorator::decorate(widget, {.d = numberIn(tag, 3), .follows = true});
  } else if (tag.starts_with("__")) {
    if (owner) owner->addLogicWidget(tag.substr(2), widget);
  } else if (tag != "B" && tag != "C1" && tag != "C2" && !tag.starts_with("CSS")) {
    // What remains is taken as an effect's name. An effect whose name begins with one of the
    // prefixes above can't be started by a tag.
    addEffect(widget, tag, number);
  }
}

void bind(Widget& widget, LayoutOwner* owner) {
  const std::string& click = widget.getCallbackName();
  if (owner && !click.empty()) {
    // An owner that knows no such action returns an empty callback, and the widget's click is then
    // left as it is.
    if (const engine::Callback action = owner->getClick(click)) bindClickFunc(widget, action);
  }
  const std::vector<std::string>& tags = widget.getUserData();
  for (std::size_t i = 0; i < tags.size(); ++i) applyTag(widget, tags[i], i + 1, owner);
}

}  // namespace

void bindChildren(engine::Node& root, LayoutOwner* owner) {
  if (auto* widget = dynamic_cast<Widget*>(&root)) bind(*widget, owner);
  // A list of its own keeps the loop steady if binding a child changes this node's children. It is
  // read after `bind`, so it includes effects just added.
  const auto children = root.getChildren();
  for (const auto& child : children) bindChildren(*child, owner);
}

std::vector<Actor*> getSpines(const engine::Node& node) {
  std::vector<Actor*> spines;
  for (const auto& child : node.getChildren()) {
    auto* actor = dynamic_cast<Actor*>(child.get());
    if (actor && !actor->getExData("fileName").isNothing()) spines.push_back(actor);
  }
  return spines;
}
