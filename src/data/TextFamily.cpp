/*
 * Gathers texts by asking for the key with 1, 2 and so on appended until one comes back empty, and
 * picks at random among them.
 */
#include "data/TextFamily.h"

#include <algorithm>

#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"

std::vector<std::string> textFamily(std::string_view key) {
  std::vector<std::string> texts;
  while (true) {
    std::string text = stringCfgCom.content(std::string(key) + std::to_string(texts.size() + 1));
    if (text.empty()) return texts;
    texts.push_back(std::move(text));
  }
}

std::string pickText(std::string_view key, std::string_view last) {
  std::vector<std::string> texts = textFamily(key);
  // Every text equal to `last` goes, so a family of identical texts can end up empty.
  if (texts.size() > 1) std::erase(texts, last);
  if (texts.empty()) return {};
  return texts[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(texts) - 1))];
}
