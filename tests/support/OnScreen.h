#pragma once

#include <functional>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Widget.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "util/component/CellWindow.h"

/// What tests do with open screens: they look at widgets and tap on them.
struct OnScreen {
  static bool isOpen(const char* screen) { return Game->uiManager->isOpen(screen); }
  /// The test ends here when the screen isn't open.
  template <class T>
  static T& find(const char* screen, const char* path) {
    UIer* const open = Game->uiManager->getLayer(screen);
    if (!open) throw engine::Error(std::string(screen) + " isn't open");
    return engine::get<T>(open->getRoot(), path);
  }
  /// All that shows of a node, in drawing order.
  static void visitShown(engine::Node& node, const std::function<void(engine::Node&)>& act) {
    if (!node.isVisible()) return;
    act(node);
    const auto children = node.getChildren();
    for (const auto& child : children) visitShown(*child, act);
  }
  /// What a row of a list shows, counting from those in view.
  static engine::Widget& row(const char* screen, const char* list, std::size_t index, const char* path) {
    const auto rows = CellWindow::of(find<engine::ScrollView>(screen, list))->getItems();
    return engine::get<engine::Widget>(*rows.at(index), path);
  }
  static void tap(const char* screen, const char* path) { tap(find<engine::Widget>(screen, path)); }
  static void tap(const engine::Widget& widget) {
    const engine::Size size = widget.getContentSize();
    constexpr double kLook = 0.5;  // nobody taps at once on what has just opened
    dynamic_cast<engine::SteppedClock&>(engine::deviceClock()).advance(kLook);
    const engine::Vec2 middle = widget.convertToWorld({size.width / 2, size.height / 2});
    engine::touches().began(0, middle);
    engine::touches().ended(0, middle);
  }
};
