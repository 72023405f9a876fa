/*
 * Puts a Spine effect into the middle of a node, either for one run or until it is switched off.
 * Both ways build it through the same helper, which returns null when the spine can't be created.
 * The single run then calls its end function at once, so that a caller who waits for it goes on.
 */
#include "ui/common/PlayEffect.h"

#include "config/EffMgrConfig.h"
#include "ui/common/Spine.h"

namespace {

std::shared_ptr<Spine> addEffect(engine::Node& place, const std::string& effect,
                                 const EffectOptions& options) {
  auto spine = Spine::create(effect, {.ani = "", .scale = options.scale});
  if (!spine) return nullptr;
  place.addChild(spine, options.z);
  spine->fixParentCenterPos();
  spine->hideFirstFrame();
  return spine;
}

std::string animationOf(const std::string& effect, const EffectOptions& options) {
  return options.ani.empty() ? EffMgrConfig.anim_name(effect) : options.ani;
}

}  // namespace

void playEffect(engine::Node& place, const std::string& effect, const EffectOptions& options,
                const engine::Callback& onEnd) {
  const auto spine = addEffect(place, effect, options);
  if (!spine) return onEnd();
  spine->playAnimationOnce(animationOf(effect, options), true, onEnd);
}

void showEffect(engine::Node& place, const std::string& effect, bool isShown, const EffectOptions& options) {
  place.setVisible(isShown);
  auto* const playing = place.getChildByName(effect);
  if (!isShown && playing) playing->removeSelf();
  if (!isShown || playing) return;
  const auto spine = addEffect(place, effect, options);
  if (!spine) return;
  // The lookup above goes by this name, so a second call neither adds another effect nor starts
  // the playing one anew.
  spine->setName(effect);
  spine->changeAnimation(animationOf(effect, options), true);
}
