/*
 * Draws one flying player into a ready layout panel: the constructor adds the gourd once, and
 * show() can then be called for each new look. sayOnce() stands apart and plays a speech bubble on
 * the node it is given.
 */
#include "ui/lingshan/Flyer.h"

#include "engine/scene/Action.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/Actor.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/Spine.h"
#include "ui/role/PlayerDB.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

void sayOnce(engine::Node& bubble, const std::string& words, double seconds, double fade) {
  constexpr double kPause = 0.1;
  constexpr float kWidth = 240;
  // The old sequence must end first, or its pending fade and hide would cut the new words short.
  // Empty words thus just silence the bubble.
  bubble.stopAllActions();
  bubble.setVisible(false);
  if (words.empty()) return;
  bubble.attach<BubbleComp>(kWidth).setText(words);
  bubble.setOpacity(0);
  bubble.runSeq({action::delay(kPause), action::show(), action::fadeIn(fade), action::delay(seconds),
                 action::fadeOut(fade), action::hide()});
}

Flyer::Flyer(engine::Node& panel) : panel_(panel) {
  get<Widget>(panel, "panRider/panGourd").addChild(Spine::create("hulu", {.ani = "linshan"}));
}

void Flyer::show(const FlyerLook& look) {
  constexpr float kScale = 0.32F;
  // exchange() stores the new sex and yields the old one, so the figure is rebuilt on a change
  // alone.
  if (std::exchange(sex_, look.sex) != look.sex) {
    auto& place = get<Widget>(panel_, "panRider/panSpine");
    place.removeAllChildren();
    const std::string figure = PlayerDB::getMoveFigureSpine(look.sex);
    place.addChild(std::make_shared<Actor>(figure, Actor::Params{.ani = "fly", .scale = kScale}));
  }
  auto& name = get<engine::Text>(panel_, "panHp/txtName");
  name.setString(look.name);
  changeColor(name, PlayerDB::getDHNameColor(look.dh), ColorMode::C2);
  // A maximum of 0 gives an empty bar instead of a division by zero; 30 of 120 gives 25 percent.
  const float share =
      look.hp_max > 0 ? static_cast<float>(look.hp_left) / static_cast<float>(look.hp_max) : 0;
  get<engine::LoadingBar>(panel_, "panHp/lbHp").setPercent(100 * share);
}

void Flyer::showHp(bool isShown) { get<Widget>(panel_, "panHp").setVisible(isShown); }

// A negative width mirrors the rider; the name and HP lie in panHp and stay readable.
void Flyer::turn(bool isLeft) { get<Widget>(panel_, "panRider").setScale(isLeft ? -1 : 1, 1); }
