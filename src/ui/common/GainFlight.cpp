/*
 * Makes copies of a widget's icon, scatters them around a starting point in the layer and moves
 * them to the icon's middle. Each copy runs its own action sequence and calls back on landing. The
 * first to land puts a light on the icon; the last takes the light away and lets the amount rise
 * from the label. The copies share no counter: each knows its number, and later numbers start
 * later.
 */
#include "ui/common/GainFlight.h"

#include <array>

#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "lib/ActionEx.h"
#include "ui/common/Spine.h"
#include "util/common_util/Nodes.h"

namespace action = engine::action;
using engine::ImageView;
using engine::Text;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr const char* kLight = "anm_collect";

// The light is named so that the last arrival can find it among the icon's children and remove it.
void lightUp(Widget& icon) {
  constexpr float kScale = 0.3F;
  const auto light = Spine::create("resource_collect", {.scale = kScale});
  if (!light) return;
  light->setName(kLight);
  icon.addChild(light);
  light->fixParentCenterPos();
}

// Works on a copy of the amount's label, which keeps its font and size while the real one stays as
// it is. Without "txt" or "labNum" nothing is told.
void tellAmount(engine::Node& layer, Widget& target, std::int64_t amount) {
  constexpr engine::Color kGain{0x2F, 0x6A, 0x4C};
  constexpr engine::Color kPaper{0xFB, 0xF4, 0xE4};
  constexpr float kBelow = 30;  // so that it ends at the amount
  Text* shown = engine::find<Text>(target, "txt");
  if (!shown) shown = engine::find<Text>(target, "labNum");
  if (!shown) return;
  const auto text = engine::copyOf(*shown);
  text->setString(engine::formatText("+%d", amount));
  text->changeLabel([&](engine::Label& label) {
    label.setTextColor(kGain);
    label.setOutline(kPaper, 2.5F);
  });
  // The copy becomes a child of the layer, so the label's world position has to be turned into the
  // layer's coordinates.
  text->setPosition(layer.convertToNode(shown->getWorldPosition()) - Vec2{0, kBelow});
  layer.addChild(text);
  ActionEx::moveUpAndFadeOut(*text, {.range = 50, .time = 1.5, .fade_time = 1.7});
}

engine::ActionPtr pulse(float peak) {
  constexpr int kTimes = 10;
  constexpr double kBeat = 0.12;
  return action::repeat(kTimes, action::sequence({action::scaleTo(kBeat, peak), action::scaleTo(kBeat, 1)}));
}

}  // namespace

// Numbers start at 1 and wrap after ten: 1 gives {26, 35}, 10 gives {31, 40}, and 11 gives {26,
// 35} again.
Vec2 scatterOf(int number) {
  static constexpr std::array<Vec2, 10> kScatter{{{26, 35},
                                                  {-10, 10},
                                                  {35, 20},
                                                  {15, 5},
                                                  {-36, 18},
                                                  {-15, 25},
                                                  {-40, 10},
                                                  {20, 25},
                                                  {32, 16},
                                                  {31, 40}}};
  return kScatter[static_cast<std::size_t>(number - 1) % kScatter.size()];
}

// With a count of 0 the loop doesn't run, so no amount is told either. The end point is taken
// once, at the start; a target that moves during the flight isn't followed.
void flyGain(engine::Node& layer, Widget& target, const GainFlight& gain) {
  constexpr double kBetween = 0.08;
  constexpr double kScattering = 0.1;
  constexpr double kStay = 0.04;
  constexpr double kFlight = 1;
  auto& icon = engine::get<ImageView>(target, "imgIcon");
  const Vec2 start = layer.convertToNode(gain.start);
  const Vec2 end = layer.convertToNode(common_util::worldMiddleOf(icon));
  const auto random = [](int most) { return static_cast<float>(engine::randomSource().whole(-most, most)); };

  for (int i = 1; i <= gain.count; ++i) {
    // The target is held weakly, as it may be gone before a copy lands; then nothing lights up.
    // With a count of 1 the same landing adds the light, removes it and tells the amount.
    const auto arrive = [&layer, aim = engine::Weak<Widget>(&target), i, count = gain.count,
                         amount = gain.amount] {
      if (!aim) return;
      auto& place = engine::get<Widget>(*aim.get(), "imgIcon");
      if (i == 1) lightUp(place);
      if (i < count) return;
      if (engine::Node* light = place.getChildByName(kLight)) light->removeSelf();
      tellAmount(layer, *aim.get(), amount);
    };
    const auto flying = engine::copyOf(icon);
    // Sideways the start varies in steps of 25, up to 125 either way; in height by up to 10.
    const Vec2 from = start + Vec2{25 * random(5), random(10)};
    flying->setAnchorPoint({0.5F, 0.5F});
    flying->setPosition(from);
    flying->setScale(gain.isFromBuilding ? 2.2F : 1);
    flying->setVisible(false);
    layer.addChild(flying);
    // Copy i lands after i * 0.08 + 0.1 + 0.04 + 1 seconds: the first of five at 1.22, the last at
    // 1.54. The pulse would take 10 * 2 * 0.12 = 2.4 seconds, so removeSelf ends it early. The
    // landing is called before removeSelf, while the copy still exists.
    flying->runSeq({
        action::delay(i * kBetween),
        action::show(),
        action::together({action::moveTo(kScattering, from + scatterOf(i)),
                          action::scaleTo(kScattering, gain.isFromBuilding ? 1 : 0.8F)}),
        action::together({action::sequence({action::delay(kStay), action::moveTo(kFlight, end),
                                            action::call({flying.get(), arrive}), action::removeSelf()}),
                          pulse(gain.isFromBuilding ? 1 : 1.2F)}),
    });
  }
}
