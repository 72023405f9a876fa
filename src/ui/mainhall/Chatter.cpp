/*
 * Keeps a speech bubble talking: each speech shows a text and sets the timer for the next one.
 */
#include "ui/mainhall/Chatter.h"

#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/Node.h"
#include "ui/common/BubbleComp.h"

Chatter::Chatter(engine::Node& bubble, std::string key, double pause)
    : node_(bubble), bubble_(bubble.attach<BubbleComp>(260.0F)), key_(std::move(key)), pause_(pause) {
  speak();
}

void Chatter::speak(const std::string& text) {
  constexpr int kTexts = 5;
  constexpr double kSeconds = 5;
  const std::int64_t number = engine::randomSource().whole(1, kTexts);
  bubble_.speak(text.empty() ? stringCfgCom.content(engine::formatText("%s%d", key_, number)) : text,
                kSeconds);
  // A text said in between replaces the waiting timer, so only one chain runs. With the default
  // pause the next text comes 5 + 5 = 10 seconds later.
  next_.stop();
  next_ = engine::scheduler().after(kSeconds + pause_, {this, [this] { speak(); }}, &node_);
}
