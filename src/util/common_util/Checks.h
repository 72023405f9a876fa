#pragma once

#include <string_view>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

/// What a typed text may look like. Lengths are counted in bytes.
namespace common_util {

/// Letters, digits and underscores only.
bool wordValidCheck(std::string_view text);
bool checkStrLen(std::string_view text, std::size_t min = 6, std::size_t max = 16);
/// Both: the rule for account names and for passwords.
bool checkUsername(std::string_view name);
bool checkPwd(std::string_view password);

bool isHasChinese(const engine::Value& value);
/// At least one character, and all of them Chinese ones.
bool checkAllChinese(std::string_view text);
bool checkisEndWithChineseFont(std::string_view text);

bool is_email(std::string_view text);
/// Asks a look-up service for a mobile number. The answer is true or false, or the reason why there is none.
void is_phone(const engine::Value& number, engine::Handler<void(const engine::Value& answer)> callback);
/// Equal but for the case of Latin letters.
bool equelStr(std::string_view a, std::string_view b);
/// Nothing, false, 0, the empty text, or a list or record without entries.
bool is_empty(const engine::Value& value);

}  // namespace common_util
