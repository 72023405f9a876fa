#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Handler.h"
#include "engine/core/SafeList.h"
#include "engine/core/Value.h"

namespace engine {

class Node;

/// Names of the events that the engine itself dispatches.
struct EngineEvent {
  static constexpr const char* kBackground = "APP_ENTER_BACKGROUND_EVENT";
  static constexpr const char* kForeground = "APP_ENTER_FOREGROUND_EVENT";
  /// A key was released; the data is the key's name, such as "Escape" or "F2".
  static constexpr const char* kKeyReleased = "KEY_RELEASED_EVENT";
  static constexpr const char* kKeyPressed = "KEY_PRESSED_EVENT";
  /// The data is what the player has typed.
  static constexpr const char* kTextTyped = "TEXT_TYPED_EVENT";
};

/// Custom events by name. Listeners run at once, inside `dispatch`: those with a priority below 0, then those
/// of nodes from the topmost drawn to the lowest, then those above 0; equal ones in the order of listening.
class EventDispatcher {
 public:
  using Function = Handler<void(const Value& data)>;
  /// Names a listener, for `remove`; 0 names none.
  using Id = std::uint64_t;

  Id listen(std::string_view event, Function function, int priority = 1);
  /// Hears the event only while the node is in the running scene, and goes with the node.
  Id listen(std::string_view event, Function function, Node& node);
  void remove(Id id);
  void dispatch(std::string_view event, const Value& data = {});

 private:
  struct Listener;
  Id add(std::string_view event, Listener listener);

  std::map<std::string, SafeList<std::shared_ptr<Listener>>, std::less<>> listeners_;
  Id added_ = 0;
};

}  // namespace engine
