#include "ui/marquee/MsgCom.h"

#include "GameClass.h"
#include "ui/marquee/MsgDisplayer.h"

static const GameModule entry("ui.marquee.MsgCom", &GameClass::msgCom);

MsgCom::MsgCom() {
  pushes({{19100, {[this](const Reply& reply) { onReceiveMsg(reply.data); }}}});
}

std::optional<RichMessage> MsgCom::popMsg() {
  if (messages_.empty()) return {};
  RichMessage message = std::move(messages_.front());
  messages_.pop_front();
  return message;
}

void MsgCom::onReceiveMsg(const engine::Value& data) {
  RichMessage message{.content = data["content"].toText(),
                      .richtext_type = E_CONTENT_TYPE::MARQUEE,
                      .param = richParamsOf(data["param"])};
  for (const engine::Value& type : data["content_seq"].items()) {
    message.content_seq.push_back(static_cast<int>(type.toInt()));
  }
  messages_.push_back(std::move(message));

  constexpr const char* kBar = "MsgDisplayer";
  if (!isOpen(kBar)) std::make_shared<MsgDisplayer>()->addToScene(UIZorder::Hud + 1);
  if (auto* bar = getView<MsgDisplayer>(kBar)) bar->showMsg();
}
