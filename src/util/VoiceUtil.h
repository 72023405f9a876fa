#pragma once

#include <string>

/// Voice messages. The phone's own code records them; the client stores them where all players can fetch them
/// and then dispatches `ON_CHAT_VOICE_UPLOAD_FINISHED` with the message's `url`, its `time`, the length that
/// shows, and the number of its `recording`. The desktop has no recorder and answers with a message from the
/// settings.
namespace sdk_util {

/// Begins a recording and gives its number. One that still waits to be sent goes out first.
int startVoice();
void endVoice();
/// Sends the recording in a second, unless the scene changes meanwhile. On iOS it goes nowhere.
void playVoice();

// --- nothing in the client asks for this yet ---
/// Lets the recorder turn what was said into text.
void parseVoiceToText(const std::string& text);

}  // namespace sdk_util
