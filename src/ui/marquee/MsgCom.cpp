/*
 * Turns announcements pushed by the server into rich messages and queues them in order of arrival.
 * Each arrival also opens the bar if needed and nudges it; the bar then fetches messages itself
 * through popMsg(), one at a time.
 */
#include "ui/marquee/MsgCom.h"

#include "GameClass.h"
#include "lib/protocol/Commands.h"
#include "ui/marquee/MsgDisplayer.h"

static const GameModule msgComModule("ui.marquee.MsgCom", &GameClass::msgCom);

namespace {

// Keeps a missing field apart from a zero: nothing gives an empty optional, 0 gives an optional
// that holds 0.
std::optional<int> numberIn(const engine::Value& field) {
  return field.isNothing() ? std::nullopt : std::optional(field.toInt<int>());
}

/// Announcements that begin with who has sent them name him as chat messages do.
RichMessage messageOf(const engine::Value& data) {
  RichMessage message{.content = data["content"].toText(),
                      .richtext_type = E_CONTENT_TYPE::MARQUEE,
                      .param = richParamsOf(data["param"]),
                      .channel = numberIn(data["channel"]),
                      .msg_type = numberIn(data["msg_type"]),
                      .dh = numberIn(data["dh"]),
                      .vip_lv = data["vip_lv"].toInt<int>()};
  if (!data["nick"].isNothing()) message.nick = data["nick"].toText();
  if (!data["time"].isNothing()) message.time = data["time"].toReal();
  for (const engine::Value& type : data["content_seq"].items()) {
    message.content_seq.push_back(type.toInt<int>());
  }
  return message;
}

}  // namespace

MsgCom::MsgCom() {
  pushes({{Cmd::marquee, {[this](const Reply& reply) { onReceiveMsg(reply.data); }}}});
}

std::optional<RichMessage> MsgCom::popMsg() {
  if (messages_.empty()) return {};
  RichMessage message = std::move(messages_.front());
  messages_.pop_front();
  return message;
}

void MsgCom::onReceiveMsg(const engine::Value& data) {
  // Has to come before the bar is nudged: showMsg() pops at once, and on an empty queue it would
  // start to fade out.
  messages_.push_back(messageOf(data));
  constexpr const char* kBar = "MsgDisplayer";
  if (!isOpen(kBar)) std::make_shared<MsgDisplayer>()->addToScene(UIZorder::Hud + 1);
  if (auto* bar = getView<MsgDisplayer>(kBar)) bar->showMsg();
}
