#pragma once

#include <vector>

#include "Module.h"
#include "engine/text/TextRun.h"
#include "util/RichMessage.h"

namespace engine {
class Node;
class Text;
}  // namespace engine

struct RichOptions {
  float max_width = 0;             // where the text wraps; 0 is the parent's width
  bool auto_fit_width = false;     // the parent takes the text's size
  engine::Node* bgNode = nullptr;  // grows and shrinks with the parent then
  bool is_one_line = false;        // what doesn't fit gives way to "..."
  bool bIsC2 = false;              // in the colours for light grounds
};

/// Shows rich messages: words in many looks, emojis and links.
class RichTextUtil : public Module {
 public:
  /// Fills the parent with the message. Each line is as high as the parent is now, so whoever uses one again
  /// gives it back its height first.
  void createByParams(engine::Node& parentNode, const RichMessage& message,
                      const RichOptions& options = {}) const;
  void createByParams(engine::Node& parentNode, std::vector<RichElement> tData,
                      const RichOptions& options = {}) const;

  /// Every rich text of the game is made of these.
  static engine::TextRun parseElement(const RichElement& element, bool isC2 = false);
  /// Shows the elements in place of the label's own words, with their emojis and taps. These stay where they
  /// are when the label's width changes; call this again then.
  static void show(engine::Text& label, const std::vector<RichElement>& elements, bool isC2 = false);
  /// Keeps what fits into a line, with "..." for the rest.
  static void dealWithOneLine(std::vector<RichElement>& elements, float width);
};
