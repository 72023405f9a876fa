/*
 * Puts words into a speech bubble, fits the board around them and hides the bubble after a while.
 * Both kinds of text take the same path: write, limit the width, then size the board from the text
 * that results. speak() adds the showing and the timer, while setText alone leaves the visibility
 * as it is.
 */
#include "ui/common/BubbleComp.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "util/RichTextUtil.h"

BubbleComp::BubbleComp(engine::Node& bubble, float width, float bord)
    : bubble_(bubble), width_(width), bord_(bord) {}

void BubbleComp::setText(const std::string& text) {
  RichTextUtil::show(getText(), {});
  getText().setString(text);
  fitText(getText(), width_);
  fitBoard();
}

void BubbleComp::setText(const RichMessage& message) {
  const std::vector<RichElement> words = parseContentToTable(message);
  RichTextUtil::show(getText(), words);
  fitText(getText(), width_);
  RichTextUtil::show(getText(), words);  // emojis and links follow the lines
  fitBoard();
}

engine::Text& BubbleComp::getText() const { return engine::get<engine::Text>(bubble_, "board/txt"); }

void BubbleComp::fitBoard() {
  auto& board = engine::get<engine::Widget>(bubble_, "board");
  const engine::Size size = getText().getContentSize();
  // The border is the total for both sides: a text of 150 by 60 with a border of 40 gives a board
  // of 190 by 100.
  board.setContentSize({size.width + bord_, size.height + bord_});
  board.refreshLayout();
}

void BubbleComp::speak(const std::string& text, double seconds) {
  if (text.empty()) return;
  setText(text);
  showFor(seconds);
}

void BubbleComp::speak(const RichMessage& message, double seconds) {
  if (message.content.empty()) return;
  setText(message);
  showFor(seconds);
}

void BubbleComp::showFor(double seconds) {
  bubble_.setVisible(true);
  // Ends the earlier countdown. Words spoken at second 0 and again at second 2, for 3 seconds
  // each, stay until 5 instead of vanishing at 3.
  hide_.stop();
  hide_ = bubble_.doSthDelay({this, [this] { bubble_.setVisible(false); }}, seconds);
}
