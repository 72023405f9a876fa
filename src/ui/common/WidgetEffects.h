#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/widgets/Widget.h"

namespace engine {
class LoadingBar;
class ScrollView;
class Text;
class TextField;
}  // namespace engine
class Actor;

/// Takes no taps for so many seconds.
void delayButtonTouch(engine::Widget& widget, double seconds);

/// Counts the label's number up or down to the target, after a delay. With a step it moves in multiples of
/// it. A count that is under way ends where it stands.
void scrollToNum(engine::Text& label, std::int64_t target, double duration = 0.5, double delay = 0.5,
                 std::int64_t step = 0);

struct ProgressOptions {
  bool bOver = true;      // the value may show more than the greatest
  std::string path = {};  // the fill's picture once the bar is full
};
/// Sets the bar and the words "value/greatest" of its child "txt".
void handleProgress(engine::LoadingBar& bar, double value, double greatest,
                    const ProgressOptions& options = {});

/// The same, and in the bar's numbered row "group", which shows no more than the total unless it may.
void setProgress(engine::LoadingBar& bar, double current, double total = 1, bool allowOver = true);

/// How a bar shows more than fits into it: layer upon layer.
struct LayerLooks {
  std::int64_t limit = 1;             // the most that one layer may stand for
  float width = 0;                    // of a full layer
  std::vector<std::string> pictures;  // of the layers, in turn
  std::string first;                  // of the lowest one
};
/// The bar "imgProgress1" of the panel shows the last full layer, and "imgProgress2" above it the one that is
/// being used up.
void updateMultiProgress(engine::Node& panel, std::int64_t value, std::int64_t total,
                         const LayerLooks& looks);

/// Places the scroll bar of a view that shows one; by default half its width from the side.
void sideScrollBar(engine::ScrollView& view, float corner = 10, float width = 10,
                   std::optional<float> side = {});

/// Shakes the node every few seconds, to draw the eye to it.
void setShake(engine::Node& node, bool on, double pause = 1.5);
/// Draws the eye to a button of a scene, such as the home view, as long as it shows.
void swing(engine::Node& node);

/// An outline without a width keeps the one it has.
void setTextColor(engine::Text& label, std::optional<engine::Color> color,
                  std::optional<engine::Color> outline = {}, std::optional<float> width = {});
/// The colour of the words in an empty field.
void setTFPlaceColor(engine::TextField& field, engine::Color color);

/// A click on a button whose figure lights up while it is pressed.
void setBtnSpineClickHandle(engine::Widget& button, Actor& figure, const engine::Callback& onClick);

/// A hidden light above the widget's child "effPanel", for screens to show on a touch.
void addTouchEffect(engine::Widget& widget);

struct HollowCover {
  int grayOpacity = 175;
  int zorder = 9998;
  bool touchEnabled = true;  // false lets touches through
  engine::Widget::TouchFunction onTouch = {};
  bool ripple = false;  // the shown copy pulses
};
/// Dims the whole scene but for a copy of the widget. There is one cover a scene; it shows what was asked
/// last.
void addHollowCover(const engine::Widget& widget, const HollowCover& options = {});
void removeHollowCover();
