/*
 * Adds or removes a finger named after its effect, which is how a later call finds it. A new one
 * starts hidden if a guide is current, and from then on follows the event of the guide's
 * visibility.
 */
#include "ui/common/Pointer.h"

#include "GameClass.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"
#include "ui/common/Spine.h"
#include "ui/guide/operate/OperateExecutor.h"

void showPointer(engine::Node& place, bool isShown) {
  constexpr const char* kEffect = "zhiyin";
  constexpr int kTop = 999;
  engine::Node* const pointing = place.getChildByName(kEffect);
  // It is as wanted already, so repeated calls don't pile up fingers.
  if (isShown == (pointing != nullptr)) return;
  if (pointing) return pointing->removeSelf();
  const auto finger = Spine::create(kEffect);
  if (!finger) return;
  finger->setName(kEffect);
  place.addChild(finger, kTop);
  finger->fixParentCenterPos();
  const auto stepBack = [finger = finger.get()](const engine::Value& isGuiding) {
    finger->setVisible(!isGuiding.toBool());
  };
  stepBack(Game->opCom->getCurGuideId() != 0);
  engine::events().listen(GlobalEvent::on_guide_visible, {finger.get(), stepBack});
}
