#pragma once

/// Calls from the phone's code with what the publisher's service answers.
namespace sdk_util {

/// Hears them for as long as `Game` lives.
void listenToPhone();

}  // namespace sdk_util
