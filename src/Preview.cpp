/*
 * Two shortcuts into the interface: one waits for the HudView and then opens a registered screen,
 * the other replaces the scene with a bare layout.
 */
#include "Preview.h"

#include <memory>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "framework/LayoutBinding.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/uiext.h"

void openOnceInside(const std::string& path, const engine::Object& owner) {
  const auto entry = ScreenEntry::all().find(path);
  if (entry == ScreenEntry::all().end()) throw engine::Error("there is no screen " + path);
  constexpr double kUntilTheSceneStands = 1;
  const auto isOpening = std::make_shared<bool>();
  const auto onOpen = [&owner, isOpening, open = entry->second.open](const engine::Value& screen) {
    // `addLayer` sends this event for every screen, so the name is tested first and the flag is
    // set only by a HudView. A second HudView finds it set and doesn't open the screen again.
    if (screen["name"].toText() != "HudView" || std::exchange(*isOpening, true)) return;
    engine::scheduler().after(kUntilTheSceneStands, {&owner, open});
  };
  engine::events().listen(GlobalEvent::VIEW_OPEN_EVENT, {&owner, onOpen});
}

void showLayout(const std::string& path) {
  const auto scene = std::make_shared<engine::Scene>();
  const auto root = createCsbNode(path, display().size);
  bindChildren(*root);
  scene->addChild(root);
  engine::director().replaceScene(scene);
}
