#pragma once

#include <memory>

namespace engine {

/// Anything that a callback can belong to. Whoever keeps a callback forgets it when this object dies.
class Object {
 public:
  Object();
  Object(const Object&);
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();

  /// Expires when the object dies.
  std::weak_ptr<const void> life() const;

 protected:
  /// Ends all callbacks of this object now. For destructors whose own steps could still raise some.
  void expire();

 private:
  mutable std::shared_ptr<char> life_;
};

/// Points to an object without keeping it; reads as null once it has died.
template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(T* object) : object_(object) {  // NOLINT: a plain pointer is meant to convert
    if (object) life_ = object->life();
  }
  template <class U>
  Weak(const Weak<U>& other) : Weak(other.get()) {}  // NOLINT

  T* get() const { return life_.expired() ? nullptr : object_; }
  T* operator->() const { return get(); }
  explicit operator bool() const { return get() != nullptr; }

 private:
  T* object_ = nullptr;
  std::weak_ptr<const void> life_;
};

}  // namespace engine
