#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/TextRun.h"

namespace engine {

/// Reads a text with tags: `<font color='#RRGGBB' size='24' face='path'>`, `<outline color='#RRGGBB'
/// size='2'>`, `<b>`, `<u>` and `<br/>`. What no tag changes looks like `base`. Nothing when the text isn't
/// well formed or has other tags: then it means itself.
std::optional<std::vector<TextRun>> parseMarkup(std::string_view text, const TextRun& base);

/// Lets a text from outside, such as a player's name, stand for itself inside of markup.
std::string escapeMarkup(std::string_view text);

}  // namespace engine
