#pragma once

#include <utility>

#include "engine/core/Handler.h"

/// A lock, a pause or a silence that somebody holds. It ends when this object dies, or before by `release`:
///
///     Game->opCom->setGuideEnabled(false);
///     guides_ = Hold{{Game->opCom, [] { Game->opCom->setGuideEnabled(true); }}};
class Hold {
 public:
  Hold() = default;
  explicit Hold(engine::Callback end) : end_(std::move(end)) {}
  ~Hold() { release(); }
  Hold(Hold&& other) noexcept : end_(std::exchange(other.end_, {})) {}
  Hold& operator=(Hold&& other) noexcept {
    if (this == &other) return *this;
    release();
    end_ = std::exchange(other.end_, {});
    return *this;
  }

  /// Something is held.
  explicit operator bool() const { return static_cast<bool>(end_); }
  void release() {
    if (const engine::Callback end = std::exchange(end_, {})) end();
  }

 private:
  engine::Callback end_;
};
