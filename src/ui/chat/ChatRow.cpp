/*
 * Fills a list row from a message and gives it its height. showChatMessage() draws the sender's
 * head and title, then lets showVoice() or showWords() fill the bubble and return its size, from
 * which the row's height follows. Rows are used again, so visibility, touch and size are set anew
 * each time.
 */
#include "ui/chat/ChatRow.h"

#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatMsgData.h"
#include "ui/chat/VoiceClip.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

namespace {

// With kAround on both sides a bubble of words reaches 372 + 2 * 16 = 404, which is also
// kWholeBubble in showVoice().
constexpr float kMostWords = 372;
constexpr float kAround = 16;  // the words, on each side of the bubble
constexpr float kLine = 36;

void showSender(Widget& row, const ChatMsgData& message, const ChatRowLook& look) {
  constexpr int kNoTitle = 3000;  // so that a row that is used again loses its old one
  const auto open = [uid = message.uid, opensLooks = look.opensOwnLooks] {
    if (opensLooks && Game->playerDB->isPlayerSelf(uid)) return Game->playerCom->openRoleChangeShapeUI();
    Game->chatCom->openChatInfoUI(uid);
  };
  Widget& head = get<Widget>(row, "panPlayer");
  Game->componentRender->renderPanRoleHead(
      head, {.avatar_id = message.avatar,
             .pendant_id = message.pendant,
             .title = look.showsTitle && message.title != 0 ? message.title : kNoTitle,
             .title_scale = 0.75F});
  bindClickFunc(get<Widget>(head, "pan"), {Game->chatCom, open});
  // The click is bound in any case, but on a system message the head takes no touch and so opens
  // no card.
  get<Widget>(head, "pan").setTouchEnabled(message.msg_type != E_MSG_TYPE::SYS);
}

/// Who has said it, and when.
void showTitle(Widget& title, const ChatMsgData& message) {
  using namespace E_CONTENT_TYPE;
  // The words are emptied in a copy, since the message itself is still needed for the bubble.
  ChatMsgData sender = message;
  sender.content.clear();
  std::vector<RichElement> parts;
  for (RichElement& part :
       parseContentToTable(richMessageOf(sender, TITLE_FOR_CHAT, {PLAYER_NAME, VIP, TIME_FOR_CHAT}))) {
    // A blank goes before each part but the first, so three parts become five elements with none
    // at the ends.
    if (!parts.empty()) parts.push_back(parseElementByType(TITLE_FOR_CHAT, " "));
    parts.push_back(std::move(part));
  }
  title.removeAllChildren();
  title.setContentSize({kMostWords, 30});
  Game->richTextUtil->createByParams(title, std::move(parts),
                                     {.max_width = kMostWords, .auto_fit_width = true});
}

/// A bubble is as wide as its clip is long. The waves stand on the speaker's side.
engine::Size showVoice(Widget& bubble, const ChatMsgData& message, const engine::Callback& speak) {
  constexpr float kWholeBubble = 404;
  constexpr float kWholeLength = 30;
  constexpr float kInset = 40;
  const auto length = static_cast<float>(VoiceClip::of(message).seconds);
  // A clip of 15 seconds gives half of 404, that is 202. Up to 6 seconds the bubble stays at a
  // fifth, about 81, and from 21 seconds on at 0.7, about 283.
  const float width = kWholeBubble * std::clamp(length / kWholeLength, 0.2F, 0.7F);
  Widget& waves = get<Widget>(bubble, "panVoice");
  // In a bubble 202 wide the middle of the waves is at 162 for the player's own clip and at 40 for
  // another's.
  const float middle = Game->playerDB->isPlayerSelf(message.uid) ? width - kInset : kInset;
  waves.setPositionX(middle - waves.getContentWidth() / 2);
  bindClickFunc(bubble, speak);
  return {width, kLine + kAround};
}

engine::Size showWords(Widget& bubble, const ChatMsgData& message) {
  Widget& words = get<Widget>(bubble, "panContent");
  // The panel may still hold the words of an earlier message and the width fitted to them, so both
  // are reset before the new text is built.
  words.removeAllChildren();
  words.setContentSize({kMostWords, kLine});
  Game->richTextUtil->createByParams(
      words, richMessageOf(message, E_CONTENT_TYPE::CONTENT_FOR_CHAT, {E_CONTENT_TYPE::CONTENT_FOR_CHAT}),
      {.max_width = kMostWords, .auto_fit_width = true});
  // The margin counts twice in the width but once in the height: words of 100 by 36 give a bubble
  // of 132 by 52.
  return {words.getContentWidth() + 2 * kAround, words.getContentHeight() + kAround};
}

}  // namespace

void showChatMessage(Widget& row, const ChatMsgData& message, const ChatRowLook& look) {
  constexpr float kAbove = 70;  // with room for the sender's title, also in the first row
  constexpr float kLeast = 112;
  showSender(row, message, look);

  showTitle(get<Widget>(row, "panContentTitle"), message);
  const bool isVoice = message.msg_type == E_MSG_TYPE::VOICE;
  Widget& bubble = get<Widget>(row, "pan");
  get<Widget>(bubble, "panVoice").setVisible(isVoice);
  get<Widget>(bubble, "panContent").setVisible(!isVoice);
  // On a row used again this also silences the click left from an earlier clip.
  bubble.setTouchEnabled(isVoice);
  const engine::Size size = isVoice ? showVoice(bubble, message, look.speak) : showWords(bubble, message);
  bubble.setContentSize(size);
  // A bubble 52 high makes a row of 122; the least height applies only to bubbles lower than 42.
  row.setContentHeight(std::max(kAbove + size.height, kLeast));
  row.refreshLayout();
}
