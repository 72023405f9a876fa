#pragma once

#include "ui/common/UIer.h"

namespace engine {
class Panel;
class Text;
}  // namespace engine

struct GuideConfigRow;

/// Shows a step of a guide. Either a pointer aims at the widget, with a few words, or the screen is dimmed
/// but for the widget, and a tap anywhere goes on. It decides which touches reach the game meanwhile.
class GuideMask : public UIer {
 public:
  GuideMask();

  /// In every frame in which the step shows: the widget may move.
  void focusWidget(const GuideConfigRow& step, engine::Node& widget);

 private:
  void begin();
  void point(const engine::Rect& widget);
  void light(const engine::Rect& widget);
  void placeBubble(engine::Vec2 middle, float height);
  void onTap();
  void onTouched(const engine::Touch& touch);
  void goOn();

  std::shared_ptr<engine::Widget> panel_;
  std::shared_ptr<engine::Widget> pan_;
  std::shared_ptr<engine::Widget> dir_;
  std::shared_ptr<engine::Widget> board_;
  std::shared_ptr<engine::Text> txt_;
  std::shared_ptr<engine::Widget> window_;
  std::shared_ptr<engine::Widget> bubble_;
  std::shared_ptr<engine::Widget> top_;
  std::shared_ptr<engine::Widget> bottom_;
  std::shared_ptr<engine::Text> words_;
  std::shared_ptr<engine::Panel> hole_;
  std::shared_ptr<engine::Node> dim_;

  const GuideConfigRow* step_ = nullptr;
  engine::Weak<engine::Node> widget_;
  engine::Vec2 touchedAt_;  // where the widget was as the touch began
  double lockedUntil_ = 0;  // taps don't go on before
};
