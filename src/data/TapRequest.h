#pragma once

#include <functional>
#include <memory>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

namespace engine {
class Widget;
}
class Whereabouts;

/// A request that a tap has sent. Until its answer has come, or can't come any more, a tap on the same widget
/// does nothing, and nor does the same request from any other: who taps twice pays once.
class TapRequest : public engine::Object {
 public:
  /// Runs what a click on the widget does.
  static void click(engine::Widget& widget, const engine::Callback& onClick);
  static bool isBusy(const engine::Widget& widget);
  /// Where the player was after the tap that has asked for what happens now; where he is, when none has.
  static std::shared_ptr<const Whereabouts> askedFrom();

  /// Whether this would be sent a second time, by a tap, while the first is unanswered.
  static bool isRepeated(int command, const engine::Value& payload);
  /// Whether a tap has sent this command, whatever it has asked for, and the answer is on its way.
  static bool isUnanswered(int command);
  /// Who sends the request keeps the record for as long as it lasts. Null when no tap is behind it.
  static std::shared_ptr<TapRequest> begin(int command, const engine::Value& payload);
  /// Runs what follows its answer. The widget waits for what that asks for as well, but nobody else does. The
  /// request may be null.
  static void end(const std::shared_ptr<TapRequest>& request, const std::function<void()>& follow);

  /// The click with its widget, which fades when the answers take long. It lasts as long as its requests.
  class Tap;
  TapRequest(std::shared_ptr<Tap> tap, int command, const engine::Value& payload);
  ~TapRequest() override;

 private:
  static void run(const std::shared_ptr<Tap>& tap, bool isAnswer, const std::function<void()>& act);

  std::shared_ptr<Tap> tap_;
  int command_;
  engine::Value payload_;
  bool isFirst_;  // sent by the tap itself, not by what followed an answer
};
