/*
 * Runs the message list and the line for writing and speaking. show() replaces the messages and
 * scrolls down only if the newest was in sight before. Text passes the owner's habits and the chat
 * rules before it is sent. Voice takes another path: onHold() notes the target under the
 * recording's number, and sendVoice() sends the clip once the upload event brings its address.
 */
#include "ui/chat/ChatPane.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "types/GlobalEvent.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatRow.h"
#include "ui/common/Clicks.h"
#include "ui/common/EmojiInput.h"
#include "ui/role/PlayerDB.h"
#include "util/VoiceUtil.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::TouchPhase;
using engine::Value;
using engine::Widget;

namespace {

constexpr int kLevels = 5;

}  // namespace

ChatPane::ChatPane(engine::Node& panel, Habits habits)
    : panel_(panel), list_(get<engine::ScrollView>(panel, "lv")), habits_(std::move(habits)) {
  const auto sendText = [this](const std::string& text) { send(text); };
  input_ = &panel.attach<EmojiInput>("", EmojiInput::Send{this, sendText});
  input_->limitTyping();
  bindClickFunc(get<Widget>(panel, "btnVoice"), {this, [this] { toggleVoice(); }});
  get<Widget>(panel, "panVoice").setTouchFunction({this, [this](Widget&, TouchPhase phase) {
                                                     onHold(phase);
                                                   }});
  // Each scroll event near the end counts as reading, so `read` can run many times in a row and
  // must bear that.
  const auto onScroll = [this](engine::ScrollView&, engine::ScrollEvent) {
    if (isAtEnd()) habits_.read();
  };
  list_.setScrollFunction({this, onScroll});
  engine::events().listen(GlobalEvent::ON_CHAT_VOICE_UPLOAD_FINISHED,
                          {this, [this](const Value& clip) { sendVoice(clip); }}, panel);
}

/// Nobody lets go of the button any more.
ChatPane::~ChatPane() {
  // The timer runs from the touch until the release, so it also tells whether a recording is under
  // way.
  if (levels_.isRunning()) sdk_util::endVoice();
}

// --- what has been said ---

bool ChatPane::isAtEnd() const {
  constexpr float kNear = 200;
  // The offset at the bottom of the list. With an inner height of 1000 and a visible one of 600 it
  // is 400, so offsets from 200 on count as the end. An empty list counts too, so its first
  // messages are followed.
  const float end = list_.getInnerSize().height - list_.getContentHeight();
  return count_ == 0 || end - list_.getOffset().y <= kNear;
}

void ChatPane::show(std::vector<ChatMsgData> messages) {
  // Asked before the messages change, as the old offset says nothing about the new height.
  const bool follows = isAtEnd();
  count_ = messages.size();
  const auto modelOf = [this](const ChatMsgData& message) {
    const bool isOwn = Game->playerDB->isPlayerSelf(message.uid);
    // The type goes before the sender: a system message gets panSystem whatever its uid is.
    const char* const row = message.msg_type == E_MSG_TYPE::SYS ? "panSystem"
                            : isOwn                             ? "panSelf"
                                                                : "panOther";
    return std::static_pointer_cast<Widget>(get<Widget>(panel_, row).shared_from_this());
  };
  const auto fill = [this](Widget& row, const ChatMsgData& message) {
    const VoiceClip clip = VoiceClip::of(message);
    Widget& waves = get<Widget>(row, "pan/panVoice");
    player_.show(clip, waves);
    // Bound anew at each fill, so a row that is used again plays the clip it now shows.
    const auto speak = [this, clip, &waves] { player_.play(clip, waves); };
    showChatMessage(row, message,
                    {.showsTitle = habits_.showsTitles,
                     .opensOwnLooks = habits_.opensOwnLooks,
                     .speak = engine::Callback{this, speak}});
  };
  showList<ChatMsgData>(list_, {this, modelOf}, std::move(messages), {this, fill},
                        {.hint = &get<Widget>(panel_, "panEmpty")});
  if (follows) jumpToEnd();
}

void ChatPane::jumpToEnd() {
  if (count_ > 0) CellWindow::of(list_)->jumpToItem(count_ - 1, 1);
}

void ChatPane::setRoomAbove(float room) {
  // Measured only once, so that calls don't add up: from 600, a room of 52 gives 548 however often
  // it is asked for, and a room of 0 gives 600 again.
  if (wholeHeight_ == 0) wholeHeight_ = list_.getContentHeight();
  if (list_.getContentHeight() == wholeHeight_ - room) return;
  const bool follows = isAtEnd();
  list_.setContentHeight(wholeHeight_ - room);
  if (follows) jumpToEnd();
}

// --- writing ---

/// The words stay until the server has accepted them.
void ChatPane::send(const std::string& text) {
  // mayWrite() goes first, so where writing is closed the rules add no tips of their own.
  if (!habits_.mayWrite() || !rules_.canSend(text)) return;
  const auto place = habits_.whereTo();
  if (!place) return;
  const auto onReply = [this, text](const Value& reply) {
    if (isRefused(reply)) return;
    input_->clear(text);
    jumpToEnd();
  };
  rules_.send(place->channel, place->object, text, {this, onReply});
}

// --- speaking ---

void ChatPane::toggleVoice() {
  input_->rest();
  Widget& area = get<Widget>(panel_, "panVoice");
  area.setVisible(!area.isVisible());
}

void ChatPane::onHold(TouchPhase phase) {
  constexpr double kLevel = 0.15;
  const bool isMoved = phase == TouchPhase::Moved;
  const bool isHeld = phase == TouchPhase::Began || isMoved;
  get<Widget>(panel_, "panVoice/imgVoiceSend").setVisible(isHeld);
  get<Widget>(panel_, "panSpeaking").setVisible(isHeld && !isMoved);
  get<Widget>(panel_, "panCancelSpeaking").setVisible(isMoved);
  // A move changes only what is shown; the recording and its timer go on. Each phase other than
  // Began and Moved ends them.
  if (isMoved) return;
  if (isHeld) {
    const int recording = sdk_util::startVoice();
    spokenTo_[recording] = habits_.whereToSpeak();
    levels_ = engine::realTimeScheduler().every(
        kLevel, {this, [this, step = 0](double) mutable { showLevel(++step); }});
  } else {
    levels_.stop();
    // Lights all five lines again for the next recording.
    showLevel(kLevels - 1);
    sdk_util::endVoice();
    sdk_util::playVoice();
  }
}

void ChatPane::showLevel(int step) {
  for (int i = 0; i < kLevels; ++i) {
    // Step 1 lights two lines, step 4 all five, and step 5 starts over with one.
    get<Widget>(panel_, "panSpeaking/line_" + std::to_string(i + 1)).setVisible(i <= step % kLevels);
  }
}

/// Only the pane that has recorded it sends it, to whom the player spoke when he began.
void ChatPane::sendVoice(const Value& clip) {
  // Taking the entry out means that a second event for the same recording sends nothing.
  const auto spoken = spokenTo_.extract(clip["recording"].toInt<int>());
  if (spoken.empty()) return;
  const ChatPlace& place = spoken.mapped();
  Game->chatCom->sendMsg(
      place.channel, "", place.object, E_MSG_TYPE::VOICE,
      {{E_CONTENT_TYPE::VOICE, {clip["time"].print()}}, {E_CONTENT_TYPE::VOICE_URL, {clip["url"]}}});
}
