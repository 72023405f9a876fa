#include "ui/common/BubbleComp.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"

BubbleComp::BubbleComp(engine::Node& bubble, float width, float bord)
    : bubble_(bubble), width_(width), bord_(bord) {}

void BubbleComp::setText(const std::string& text) {
  auto& board = engine::get<engine::Widget>(bubble_, "board");
  auto& txt = engine::get<engine::Text>(board, "txt");
  txt.setString(text);
  fitText(txt, width_);
  const engine::Size size = txt.getContentSize();
  board.setContentSize({size.width + bord_, size.height + bord_});
  board.refreshLayout();
}

void BubbleComp::speak(const std::string& text, double seconds) {
  if (text.empty()) return;
  setText(text);
  bubble_.setVisible(true);
  hide_.stop();
  hide_ = bubble_.doSthDelay({this, [this] { bubble_.setVisible(false); }}, seconds);
}
