#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"

/// How screens write numbers. A value that is no number comes back as its text.
namespace common_util {

/// From 10000 on in 万, rounded to hundreds: 12345 is 1.23万, or 1.2万 with `oneDecimal`.
std::string checkToTenThousand(const engine::Value& number, bool oneDecimal = false);
/// From 1000000 on in whole 万, from 100000000 on in 亿; the empty text for what is no number.
std::string checkMillion(const engine::Value& number, bool oneDecimal = false);
/// The usual short form: from 10000 on in 万, from 100000000 on in 亿, with no more decimals than needed.
std::string unitConvert(const engine::Value& number, bool oneDecimal = false);
/// From 100000 on in 万, from 100000000 on in 亿, always with so many decimals. Nothing is 0.
std::string getShortString(const engine::Value& number, std::string_view separator = {}, int decimals = 2);

/// 0.5 is 50%, 0.1234 is 12.34%; put into a format with one %s.
std::string format_percent(double ratio, std::string_view format = "%s", int decimals = 2);

}  // namespace common_util
