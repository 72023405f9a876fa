#include "ui/mainhall/CCHomeView.h"

#include <algorithm>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/mainhall/CCBuildingCom.h"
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
  bindBuildings();
  moveToPosX((screen - layers_.front().panel->getContentWidth()) / 2);
  const auto onTouch = [this](const engine::Touch&) {
    isDragged_ = false;
    return true;
  };
  setTouchListener(
      {.began = {this, onTouch}, .moved = {this, [this](const engine::Touch& touch) { drag(touch); }}});
}

void HomeView::bindBuildings() {
  for (const HomeViewConfigRow& row : HomeViewConfig.getRows()) {
    for (const Layer& layer : layers_) {
      auto* const building = engine::find<engine::Widget>(*layer.panel, "landscape/" + row.widget);
      if (!building) continue;
      write(*building, {{"txtName", row.name}});
      bindClickFunc(engine::get<engine::Widget>(*building, "panTap"),
                    {this, [this, id = static_cast<int>(row.id)] { open(id); }});
    }
  }
}

/// Dragging the landscape by a building doesn't open it.
void HomeView::open(int building) const {
  if (isDragged_) return;
  if (HomeViewConfig.sub_buildings(building).empty()) {
    Game->gameSystemCom->Goto(HomeViewConfig.funcid(building));
  } else {
    Game->ccBuildingCom->openBuilding(building);
  }
}

void HomeView::moveToBuilding(int building) {
  for (const Layer& layer : layers_) {
    const std::string path = "landscape/" + HomeViewConfig.widget(building);
    if (const auto* widget = engine::find<engine::Widget>(*layer.panel, path)) return moveToWidget(*widget);
  }
}

void HomeView::onEnter() {
  UIer::onEnter();
  common_util::playSoundByConfig("MAIN_CITY");
  Game->dispatchCustomEvent(GlobalEvent::ON_ENTER_HOME_VIEW);
}

float HomeView::front() const { return layers_.front().panel->getPositionX(); }

void HomeView::drag(const engine::Touch& touch) {
  constexpr float kTap = 12;  // fingers never keep quite still
  isDragged_ |= std::abs(touch.position.x - touch.start.x) > kTap;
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

void CCBuildingCom::jumpToBuilding(int place, int argument) {
  const auto enter = [this, place, argument] {
    if (auto* const home = Game->hallCom->getView<HomeView>("HomeView")) home->moveToBuilding(place);
    openBuilding(place, argument);
  };
  Game->uiManager->closeAllView();
  Game->gameSystemCom->openHomeViewWithcloseSlgMapIfExist({this, enter});
}

void HallCom::tryOpenHomeView() {
  if (!isOpen("HomeView")) openHomeView();
}

void HallCom::setOffset(float offset) {
  if (auto* const view = getView<HomeView>("HomeView")) view->moveToPosX(-offset);
}
