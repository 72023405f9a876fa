#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

/// Literals are how lists and records are kept as text: `{name="阿狸",level=3,[101]={1,2,nil}}`. Reading
/// never runs anything. Keys read as text; a table without keys is a list. Nothing when the text is no
/// literal.
std::optional<Value> readLiteral(std::string_view text);

/// The short form, in one line. What can't be kept (an object, an infinite number) becomes nil.
std::string writeLiteral(const Value& value);
/// The same with an entry a line, for files that people compare.
std::string writeLiteralLines(const Value& value);

}  // namespace engine
