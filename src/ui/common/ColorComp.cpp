/*
 * Keeps three colour values for a node and writes them to its colour and shader whenever one
 * changes. They can be set directly, moved to a target by one change per attribute, or driven
 * together by a play through keys. In a frame update runs the caller's function first, then the
 * changes, then the play, so a running play has the last word over the other two.
 */
#include "ui/common/ColorComp.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scheduler.h"
#include "util/Shaders.h"

ColorComp& ColorComp::decorate(engine::Node& node) { return node.attach<ColorComp>(); }

ColorComp::ColorComp(engine::Node& node) : node_(node) {
  // Not a timer of the node: stopping its actions doesn't stop its colours.
  engine::scheduler().every(0, {this, [this](double dt) { update(dt); }}, &node);
  updateValue();
}

void ColorComp::setAttr(Attr attr, float value) {
  values_[attr] = value;
  updateValue();
}

void ColorComp::setAttrTo(Attr attr, double seconds, float target, engine::Callback onEnd) {
  // A new change replaces a running one and starts from the value reached so far. With no duration
  // the target shows at once, yet the change stays until the next update, which calls onEnd.
  changes_[attr] =
      Change{values_[attr], target, seconds, 0, attr == f ? std::move(onEnd) : engine::Callback()};
  if (seconds <= 0) setAttr(attr, target);
}

void ColorComp::setAttrFromTo(Attr attr, double seconds, float from, float to, engine::Callback onEnd) {
  setAttr(attr, from);
  setAttrTo(attr, seconds, to, std::move(onEnd));
}

void ColorComp::play(std::vector<Key> keys, engine::Callback onEnd) {
  lst_ = std::move(keys);
  playCb_ = std::move(onEnd);
  elapse_ = 0;
}

std::optional<ColorComp::Key> ColorComp::getValue(double time) const {
  for (std::size_t i = 0; i + 1 < lst_.size(); ++i) {
    const Key& from = lst_[i];
    const Key& to = lst_[i + 1];
    // The start of a span belongs to it and the end doesn't, so two keys at the same time are
    // skipped and never divide by zero. With k going from 1 at 0 s to 0 at 2 s, the time 0.5 gives
    // a share of 0.25 and k = 0.75.
    if (time < from.t || time >= to.t) continue;
    const auto share = static_cast<float>((time - from.t) / (to.t - from.t));
    const auto between = [share](float a, float c) { return a + (c - a) * share; };
    return Key{time, between(from.k, to.k), between(from.f, to.f), between(from.b, to.b)};
  }
  return std::nullopt;
}

void ColorComp::update(double dt) {
  update_(dt);
  for (const Attr attr : {k, b, f}) {
    auto& change = changes_[attr];
    if (!change) continue;
    change->passed += dt;
    if (change->passed < change->seconds) {
      const auto share = static_cast<float>(change->passed / change->seconds);
      setAttr(attr, change->from + (change->to - change->from) * share);
      continue;
    }
    // Emptied before onEnd runs, so that a change started in there survives.
    const Change ended = *std::exchange(change, std::nullopt);
    setAttr(attr, ended.to);
    ended.onEnd();
  }
  updatePlay(dt);
}

void ColorComp::updatePlay(double dt) {
  if (lst_.empty()) return;
  elapse_ += dt;
  if (const auto value = getValue(elapse_)) {
    show(*value);
  } else if (elapse_ > lst_.back().t) {
    // Copied because the callback may replace the keys through play, and the last key must still
    // be shown after they are cleared.
    const Key last = lst_.back();
    playCb_();
    lst_.clear();
    show(last);
  }
}

void ColorComp::show(const Key& key) {
  values_ = {key.k, key.f, key.b};
  updateValue();
}

void ColorComp::updateValue() {
  const auto gray = static_cast<std::uint8_t>(std::clamp(values_[k], 0.0F, 1.0F) * 255);
  node_.setColor({gray, gray, gray});
  node_.setShader(normalShader(std::clamp(values_[f], -1.0F, 1.0F), values_[b]));
}
