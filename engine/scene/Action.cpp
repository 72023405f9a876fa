/*
 * Implements actions as objects that are started on a node and then stepped with the time of each
 * frame. A step answers with the time it left unused once it is over, and the composites pass that
 * on, so a chain of actions doesn't lose time at frame borders. Most of the factory functions wrap
 * a `Tween`, whose `begin` reads the node at the start and returns the function that shows
 * progress. Progress is kept inside the action objects, and `start` has to come before `step`.
 */
#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/Node.h"

namespace engine::action {
namespace {

class Tween : public Action {
 public:
  Tween(double seconds, std::function<Progress(Node&)> begin, Ease ease)
      : seconds_(seconds), begin_(std::move(begin)), ease_(std::move(ease)) {}

  void start(Node& node) override {
    elapsed_ = 0;
    // Each start asks for a new progress function, so a repeated tween reads the node's values
    // afresh.
    show_ = begin_(node);
  }

  std::optional<double> step(Node& node, double dt) override {
    elapsed_ += dt;
    // The end skips the ease, so the last progress is exactly 1. It also keeps a duration of 0
    // from being divided by. A step of 0.5 in a tween of 0.2 seconds leaves 0.3.
    const bool over = elapsed_ >= seconds_;
    const float progress = over ? 1 : static_cast<float>(elapsed_ / seconds_);
    if (show_) show_(node, ease_ && !over ? ease_(progress) : progress);
    return over ? std::optional(elapsed_ - seconds_) : std::nullopt;
  }

 private:
  double seconds_;
  std::function<Progress(Node&)> begin_;
  Ease ease_;
  Progress show_;
  double elapsed_ = 0;
};

/// Runs a function, and takes no time.
class Instant : public Action {
 public:
  explicit Instant(std::function<void(Node&)> function) : function_(std::move(function)) {}

  std::optional<double> step(Node& node, double dt) override {
    function_(node);
    return dt;
  }

 private:
  std::function<void(Node&)> function_;
};

/// An action made of others.
class Composite : public Action {
 public:
  explicit Composite(std::vector<ActionPtr> actions) : actions_(std::move(actions)) {}

  void stop() override {
    // Marks the whole before its parts, so that a running loop ends after the current part.
    // Nothing clears the mark, so a stopped action can't be used again.
    Action::stop();
    for (const auto& action : actions_) action->stop();
  }

 protected:
  const std::vector<ActionPtr>& actions() const { return actions_; }

 private:
  std::vector<ActionPtr> actions_;
};

class Sequence : public Composite {
 public:
  using Composite::Composite;

  void start(Node&) override { next_ = 0; }

  std::optional<double> step(Node& node, double dt) override {
    while (!isStopped()) {
      if (!current_) {
        if (next_ == actions().size()) return dt;
        // A part starts only when its turn comes, and so finds the node as the earlier ones left
        // it. With a delay of 0.1, a fade of 0.2 and a step of 0.15, the delay leaves 0.05, and
        // the fade gets to a quarter in the same frame.
        current_ = actions()[next_++];
        current_->start(node);
      }
      const auto left = current_->step(node, dt);
      if (!left) return std::nullopt;
      current_ = nullptr;
      dt = *left;
    }
    return dt;
  }

 private:
  std::size_t next_ = 0;
  ActionPtr current_;
};

class Together : public Composite {
 public:
  using Composite::Composite;

  void start(Node& node) override {
    // A copy, since parts that are over are erased from it while `actions()` stays whole for
    // another start and for `stop`.
    running_ = actions();
    for (const auto& action : running_) action->start(node);
  }

  std::optional<double> step(Node& node, double dt) override {
    // The smallest rest belongs to the part that ended last: rests of 0.3 and 0.1 give 0.1.
    // Without parts the whole step is left.
    double left = dt;
    std::erase_if(running_, [&](const ActionPtr& action) {
      const auto unused = isStopped() ? dt : action->step(node, dt);
      if (unused) left = std::min(left, *unused);
      return unused.has_value();
    });
    return running_.empty() ? std::optional(left) : std::nullopt;
  }

 private:
  std::vector<ActionPtr> running_;
};

class Repeat : public Composite {
 public:
  Repeat(int times, ActionPtr action) : Composite({std::move(action)}), times_(times) {}

  void start(Node& node) override {
    done_ = 0;
    if (times_ != 0) actions().front()->start(node);
  }

  std::optional<double> step(Node& node, double dt) override {
    // With a part of 0.2 seconds and a step of 0.5, two rounds end and the third gets the last
    // 0.1. A count of 0 is over at once, without a start.
    while (done_ != times_ && !isStopped()) {
      const auto left = actions().front()->step(node, dt);
      if (!left) return std::nullopt;
      ++done_;
      // Checked before the restart, so that the part isn't started once too often.
      if (done_ == times_) return left;
      actions().front()->start(node);
      // An action that takes no time runs once a frame, or this loop would not end.
      if (*left >= dt) return std::nullopt;
      dt = *left;
    }
    return dt;
  }

 private:
  int times_;  // below 0: forever
  int done_ = 0;
};

float mix(float from, float to, float t) { return from + (to - from) * t; }

// Goes through float, so the difference may be negative, and rounds: halfway from 255 to 0 is 128.
// The result has to fit a byte; `tintTo` takes no ease, which keeps `t` within 0 and 1.
std::uint8_t mix(std::uint8_t from, std::uint8_t to, float t) {
  return static_cast<std::uint8_t>(std::lround(mix(static_cast<float>(from), static_cast<float>(to), t)));
}

}  // namespace

// Dips below 0 first, to about -0.09 at half time, and is 1 at the end; `backOut` is the same
// curve turned round and rises above 1.
float backIn(float t) { return t * t * (2.70158F * t - 1.70158F); }
float backOut(float t) { return 1 - backIn(1 - t); }
float sineOut(float t) { return std::sin(t * std::numbers::pi_v<float> / 2); }
float sineInOut(float t) { return (1 - std::cos(t * std::numbers::pi_v<float>)) / 2; }

Ease easeIn(float rate) {
  return [rate](float t) { return std::pow(t, rate); };
}
Ease easeOut(float rate) { return easeIn(1 / rate); }

float bounceOut(float t) {
  // The square of 2.75, so the first arc reaches 1 just at 1 / 2.75. In later arcs `top` / 2.75 is
  // the middle and `rest` the lowest value: 0.5 lies in the second and gives about 0.016 + 0.75 =
  // 0.766.
  constexpr float kPull = 7.5625F;
  if (t < 1 / 2.75F) return kPull * t * t;
  const float top = t < 2 / 2.75F ? 1.5F : t < 2.5F / 2.75F ? 2.25F : 2.625F;
  const float rest = t < 2 / 2.75F ? 0.75F : t < 2.5F / 2.75F ? 0.9375F : 0.984375F;
  t -= top / 2.75F;
  return kPull * t * t + rest;
}

ActionPtr tween(double seconds, std::function<Progress(Node&)> begin, Ease ease) {
  return std::make_shared<Tween>(seconds, std::move(begin), std::move(ease));
}

ActionPtr delay(double seconds) {
  // An empty progress function, which `Tween` doesn't call.
  return tween(seconds, [](Node&) { return Progress(); });
}

ActionPtr call(Callback function) {
  return std::make_shared<Instant>([function = std::move(function)](Node&) { function(); });
}

ActionPtr moveTo(double seconds, Vec2 position, Ease ease) {
  const auto begin = [position](Node& start) {
    // Sets the position outright at each step, so moves by others in the meantime are overwritten.
    return [from = start.getPosition(), position](Node& node, float t) {
      node.setPosition({mix(from.x, position.x, t), mix(from.y, position.y, t)});
    };
  };
  return tween(seconds, begin, ease);
}

ActionPtr moveBy(double seconds, Vec2 offset, Ease ease) {
  // Adds to the position, so that several moves of one node add up.
  const auto begin = [offset](Node&) {
    // `done` remembers the progress already applied: for an offset of 10, progress 0.3 and then
    // 0.5 move by 3 and then 2.
    return [offset, done = 0.0F](Node& node, float t) mutable {
      node.moveVec2(offset * (t - done));
      done = t;
    };
  };
  return tween(seconds, begin, ease);
}

ActionPtr scaleTo(double seconds, float x, float y, Ease ease) {
  const auto begin = [x, y](Node& start) {
    return [fromX = start.getScaleX(), fromY = start.getScaleY(), x, y](Node& node, float t) {
      node.setScale(mix(fromX, x, t), mix(fromY, y, t));
    };
  };
  return tween(seconds, begin, ease);
}

ActionPtr scaleTo(double seconds, float scale, Ease ease) { return scaleTo(seconds, scale, scale, ease); }

ActionPtr rotateTo(double seconds, float degrees, Ease ease) {
  const auto begin = [degrees](Node& start) {
    // Goes straight from number to number, not the shorter way round: from 350 to 10 it passes
    // 180.
    return [from = start.getRotation(), degrees](Node& node, float t) {
      node.setRotation(mix(from, degrees, t));
    };
  };
  return tween(seconds, begin, ease);
}

ActionPtr rotateBy(double seconds, float degrees, Ease ease) {
  const auto begin = [degrees](Node& start) {
    // Counts from the rotation at the start, so unlike `moveBy` it overwrites what others set in
    // between.
    return
        [from = start.getRotation(), degrees](Node& node, float t) { node.setRotation(from + degrees * t); };
  };
  return tween(seconds, begin, ease);
}

ActionPtr fadeTo(double seconds, int opacity, Ease ease) {
  const auto begin = [opacity](Node& start) {
    return [from = start.getOpacity(), opacity](Node& node, float t) {
      // The rounded part is the difference, which may be negative: halfway from 255 to 0 it is
      // -128, which gives 127.
      node.setOpacity(from + static_cast<int>(std::lround(static_cast<float>(opacity - from) * t)));
    };
  };
  return tween(seconds, begin, ease);
}

ActionPtr fadeIn(double seconds) { return fadeTo(seconds, 255); }

ActionPtr fadeOut(double seconds) { return fadeTo(seconds, 0); }

ActionPtr tintTo(double seconds, Color color) {
  return tween(seconds, [color](Node& start) {
    return [from = start.getColor(), color](Node& node, float t) {
      node.setColor({mix(from.r, color.r, t), mix(from.g, color.g, t), mix(from.b, color.b, t)});
    };
  });
}

ActionPtr show() {
  return std::make_shared<Instant>([](Node& node) { node.setVisible(true); });
}

ActionPtr hide() {
  return std::make_shared<Instant>([](Node& node) { node.setVisible(false); });
}

ActionPtr removeSelf() {
  return std::make_shared<Instant>([](Node& node) { node.removeSelf(); });
}

ActionPtr sequence(std::vector<ActionPtr> actions) { return std::make_shared<Sequence>(std::move(actions)); }

// The parts should be different objects: one listed twice would be stepped twice a frame.
ActionPtr together(std::vector<ActionPtr> actions) { return std::make_shared<Together>(std::move(actions)); }

ActionPtr repeat(int times, ActionPtr action) { return std::make_shared<Repeat>(times, std::move(action)); }

ActionPtr repeatForever(ActionPtr action) { return std::make_shared<Repeat>(-1, std::move(action)); }

}  // namespace engine::action
