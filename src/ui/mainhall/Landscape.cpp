/*
 * Keeps the layers of a wide view in step as it scrolls. The foremost layer's position is the only
 * state of the scrolling: every move is turned into a place for that layer, and moveTo clamps the
 * place and sets each layer to its share of it.
 */
#include "ui/mainhall/Landscape.h"

#include <algorithm>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "framework/Display.h"
#include "util/common_util/Nodes.h"

namespace {

struct LayerRow {
  const char* name;
  float share;
};
constexpr float kMiddleLayer = 0.325F;
constexpr LayerRow kLayers[] = {
    {"topFuncPanel", 1},      {"latestFuncPanel", 0.696F}, {"middleFuncPanel", kMiddleLayer},
    {"farFuncPanel", 0.286F}, {"bgPanel", 0.087F},         {"moonPanel", 0.047F},
};

}  // namespace

Landscape::Landscape(engine::Widget& root) {
  const float screen = display().size.width;
  for (const LayerRow& row : kLayers) {
    auto& panel = engine::get<engine::Panel>(root, row.name);
    layers_.push_back({std::static_pointer_cast<engine::Panel>(panel.shared_from_this()), row.share});
    // The panel is already in the list, so the foremost one measures itself in the first pass and
    // must stay first in kLayers. With a screen of 1000 and a whole of 3000, a share of 0.325
    // gives a width of 1650; at the far end this layer stands at -650, where its right edge meets
    // the screen's.
    const float whole = std::max(layers_.front().panel->getContentWidth(), screen);
    panel.setContentWidth(screen + (whole - screen) * row.share);
    panel.refreshLayout();
  }
}

void Landscape::moveTo(float x) {
  const float least = display().size.width - layers_.front().panel->getContentWidth();
  const float place = std::clamp(x, std::min(least, 0.0F), 0.0F);
  for (const Layer& layer : layers_) layer.panel->setPositionX(place * layer.share);
}

void Landscape::moveToMiddle() {
  moveTo((display().size.width - layers_.front().panel->getContentWidth()) / 2);
}

void Landscape::moveToWidget(const engine::Node& widget) {
  const std::size_t layer = getLayerIndex(widget);
  if (layer == layers_.size()) return;
  const float away = display().cx() - common_util::worldMiddleOf(widget).x;
  // The foremost layer must go further than the widget's own: 65 on a layer with a share of 0.325
  // takes 200.
  moveTo(layers_.front().panel->getPositionX() + away / layers_[layer].share);
}

void Landscape::drag(float way) { moveTo(layers_.front().panel->getPositionX() + way / kMiddleLayer); }

engine::Widget* Landscape::find(const std::string& name) const {
  for (const Layer& layer : layers_) {
    if (auto* const found = engine::find<engine::Widget>(*layer.panel, "landscape/" + name)) return found;
  }
  return nullptr;
}

// Answers layers_.size() for a node that stands in none of the layers; moveToWidget relies on
// this.
std::size_t Landscape::getLayerIndex(const engine::Node& widget) const {
  const auto holds = [&widget](const Layer& layer) {
    const engine::Node* node = &widget;
    while (node && node != layer.panel.get()) node = node->getParent();
    return node != nullptr;
  };
  return static_cast<std::size_t>(std::ranges::find_if(layers_, holds) - layers_.begin());
}
