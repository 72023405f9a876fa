#include "ui/mainhall/CCHomeView.h"

#include <algorithm>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "data/GameCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/mainhall/HallCom.h"
#include "util/common_util/Sound.h"

namespace {

struct LayerRow {
  const char* name;
  float share;
};
constexpr LayerRow kLayers[] = {
    {"topFuncPanel", 1},      {"latestFuncPanel", 0.696F}, {"middleFuncPanel", 0.325F},
    {"farFuncPanel", 0.286F}, {"bgPanel", 0.087F},         {"moonPanel", 0.047F},
};
constexpr float kMiddleLayer = 0.325F;  // follows the finger

}  // namespace

HomeView::HomeView() : UIer("HomeView", Game->hallCom) {
  loadFullCsb("ui/mainhall/HomeView.csb");
  const float screen = display().size.width;
  for (const LayerRow& row : kLayers) {
    auto& panel = engine::get<engine::Panel>(*_root, row.name);
    layers_.push_back({std::static_pointer_cast<engine::Panel>(panel.shared_from_this()), row.share});
    // So wide that all layers have the middle of the landscape in the middle of the screen at the same time.
    const float whole = layers_.front().panel->getContentWidth();
    panel.setContentWidth(screen + (whole - screen) * row.share);
    panel.refreshLayout();
  }
  nameBuildings();
  moveToPosX((screen - layers_.front().panel->getContentWidth()) / 2);
  setTouchListener({.began = {this, [](const engine::Touch&) { return true; }},
                    .moved = {this, [this](const engine::Touch& touch) { drag(touch); }}});
}

void HomeView::nameBuildings() {
  for (const HomeViewConfigRow& row : HomeViewConfig.getRows()) {
    for (const Layer& layer : layers_) {
      auto* const name = engine::find<engine::Text>(*layer.panel, "landscape/" + row.widget + "/txtName");
      if (name) name->setString(row.name);
    }
  }
}

void HomeView::onEnter() {
  UIer::onEnter();
  common_util::playSoundByConfig("MAIN_CITY");
  Game->dispatchCustomEvent(GlobalEvent::ON_ENTER_HOME_VIEW);
}

float HomeView::front() const { return layers_.front().panel->getPositionX(); }

void HomeView::drag(const engine::Touch& touch) {
  moveToPosX(front() + (touch.position.x - touch.previous.x) / kMiddleLayer);
}

void HomeView::moveToPosX(float x) {
  const float least = std::min(0.0F, display().size.width - layers_.front().panel->getContentWidth());
  const float place = std::clamp(x, least, 0.0F);
  for (const Layer& layer : layers_) layer.panel->setPositionX(place * layer.share);
}

void HomeView::moveToWidget(const engine::Node& widget) {
  const auto isAround = [&](const Layer& layer) {
    const engine::Node* node = &widget;
    while (node && node != layer.panel.get()) node = node->getParent();
    return node != nullptr;
  };
  const auto layer = std::find_if(layers_.begin(), layers_.end(), isAround);
  if (layer == layers_.end()) return;
  const float away = display().cx() - convertToNode(widget.getWorldPosition()).x;
  moveToPosX(front() + away / layer->share);
}

static const ScreenEntry screenEntry("ui.mainhall.CCHomeView", "HomeView",
                                     [] { Game->hallCom->openHomeView(); });

void HallCom::preload() {
  preloadView("ui.mainhall.CCHomeView", [] { return std::make_shared<HomeView>(); });
}

void HallCom::openHomeView(bool withTransition) {
  const auto open = [this] {
    closeView();
    std::make_shared<HomeView>()->addToScene();
  };
  if (withTransition) {
    Game->tinyCom->transition({this, open});
  } else {
    open();
  }
}

void HallCom::tryOpenHomeView() {
  if (!isOpen("HomeView")) openHomeView();
}

void HallCom::setOffset(float offset) {
  if (auto* const view = getView<HomeView>("HomeView")) view->moveToPosX(-offset);
}
