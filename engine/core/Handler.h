#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

#include "engine/core/Object.h"

namespace engine {

template <class Signature>
class Handler;

/// A callback and the object it belongs to, written `{this, [this] { ... }}`. Once the object has died,
/// a call does nothing and gives the empty result. The function outlives its own call, whatever it removes.
template <class Result, class... Args>
class Handler<Result(Args...)> {
 public:
  using Function = std::function<Result(Args...)>;

  Handler() = default;
  Handler(std::nullptr_t) {}  // NOLINT: "no callback"
  Handler(const Object* owner, Function function) {
    if (!owner || !function) return;
    owner_ = owner->life();
    function_ = std::make_shared<Function>(std::move(function));
  }

  /// A callback that doesn't ask for the arguments will do as well.
  template <std::same_as<Handler<void()>> Plain>
  Handler(const Plain& callback) : owner_(callback.owner_) {  // NOLINT: is meant to convert
    if (callback) function_ = std::make_shared<Function>([callback](const Args&...) { callback(); });
  }

  /// There is a function and its object is alive.
  explicit operator bool() const { return function_ && !owner_.expired(); }

  Result operator()(Args... args) const {
    if (!*this) return Result();
    const auto function = function_;
    return (*function)(std::forward<Args>(args)...);
  }

 private:
  template <class>
  friend class Handler;

  std::weak_ptr<const void> owner_;
  std::shared_ptr<Function> function_;
};

/// What must happen later, without arguments.
using Callback = Handler<void()>;

// Compiled once, not in each of the many files that use them.
class Value;
extern template class Handler<void()>;
extern template class Handler<void(const Value&)>;

}  // namespace engine

extern template class std::function<void(const engine::Value&)>;
