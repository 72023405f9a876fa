/*
 * Adds a figure to the layout's stand, centred across its width at height 0, and passes speech on
 * to a bubble attached to the panel. The whole panel stays hidden for the first 0.1 seconds.
 */
#include "ui/common/RoleComp.h"

#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/BubbleComp.h"

using engine::get;
using engine::Widget;

RoleComp::RoleComp(engine::Node& panel, const Args& args)
    : actor_(std::make_shared<Actor>(args.path, Actor::Params{.ani = args.action, .scale = args.scale})),
      bubble_(get<Widget>(panel, "bubble").attach<BubbleComp>()) {
  constexpr double kReady = 0.1;  // then the figure stands in its place
  auto& stand = get<Widget>(panel, "panAnim");
  actor_->setPosition({stand.getContentWidth() / 2, 0});
  stand.addChild(actor_);
  get<Widget>(panel, "bubble").setVisible(false);
  panel.setVisible(false);
  panel.doSthDelay({&panel, [&panel] { panel.setVisible(true); }}, kReady);
}

void RoleComp::playAnim(const std::string& name, const engine::Callback& onEnd) {
  // The animation loops, so it would end again and again; dropping the event first keeps `onEnd`
  // to the first end.
  const auto end = [this, onEnd] {
    actor_->unregisterEvent();
    onEnd();
  };
  actor_->playSeq({name}, {this, end}, true);
}

void RoleComp::speak(const std::string& text) { bubble_.speak(text); }
