#pragma once

#include <optional>
#include <string>
#include <string_view>

/// The login request travels enciphered. `keyText` is the setting `login_key`, which client and server share.
std::string encipherLogin(std::string_view keyText, std::string_view payload);
/// Nothing when the key is another one or the text is broken.
std::optional<std::string> decipherLogin(std::string_view keyText, std::string_view cipher);
