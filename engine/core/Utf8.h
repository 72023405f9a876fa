#pragma once

#include <cstddef>
#include <iterator>
#include <string>
#include <string_view>

namespace engine {

/// Walks over the characters of a text: `for (std::string_view character : Characters(text))`.
/// Broken text is walked as well: a cut character counts as one, a stray byte as one of its own.
class Characters {
 public:
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = std::string_view;
    using difference_type = std::ptrdiff_t;
    using pointer = const std::string_view*;
    using reference = std::string_view;

    Iterator() = default;
    explicit Iterator(std::string_view rest) : rest_(rest), length_(lengthOfFirst(rest)) {}

    std::string_view operator*() const { return rest_.substr(0, length_); }
    Iterator& operator++() { return *this = Iterator(rest_.substr(length_)); }
    Iterator operator++(int) {
      const Iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const Iterator& other) const { return rest_.size() == other.rest_.size(); }

   private:
    std::string_view rest_;
    std::size_t length_ = 0;
  };

  explicit Characters(std::string_view text) : text_(text) {}
  Iterator begin() const { return Iterator(text_); }
  Iterator end() const { return Iterator(text_.substr(text_.size())); }

 private:
  static std::size_t lengthOfFirst(std::string_view text);

  std::string_view text_;
};

/// The code point of one character; U+FFFD, the replacement character, when its bytes are none.
char32_t codePoint(std::string_view character);

/// The number of characters.
std::size_t utf8len(std::string_view text);
/// The width in Latin letters: a Chinese character is as wide as two.
std::size_t utf8AllToEnglishLen(std::string_view text);
/// The part that starts at a character, counting from 1, and fills a width in Latin letters. The last
/// character may pass the width by one.
std::string utf8sub(std::string_view text, int first, int width);

}  // namespace engine
