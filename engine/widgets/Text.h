#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

/// A text in a layout. It is as large as its words, or as the area that it was given.
///
/// One that the layout places keeps clear, as long as it has a single line, of its parent's edges and of what
/// begins beside it: too long a text is shown smaller, and ends in dots before it is too small to read.
class Text : public Widget {
 public:
  Text();
  void setUp(Attributes& attributes) override;

  void setString(const std::string& text);
  const std::string& getString() const { return label_->getString(); }
  /// Words with tags (engine/text/Markup.h) in the looks that these give them. What isn't well formed is
  /// shown as it is.
  void setRichText(const std::string& markup);
  void setTextArea(Size area);
  /// Another room than that. 0 lets it grow, where the others make way for it.
  void setMaxWidth(float width);
  /// The same, unless the layout gives a greatest width.
  void letGrow();
  /// Everything else about how it looks.
  template <class Change>
  void changeLabel(Change change) {
    change(*label_);
    adopt();
  }
  const Label& getLabel() const { return *label_; }

 protected:
  /// A size that comes from outside is the area that the text wraps in.
  void onSizeChanged() override;
  void onPlaced() override { fit(); }

 private:
  void adopt();
  void fit();
  /// What the parent leaves for a single line.
  float getRoom() const;
  /// Of the words as they show.
  Size getOwnSize() const;

  std::shared_ptr<Label> label_;
  float maxWidth_ = 0;  // 0 for any
  bool keepsClear_ = false;
};

/// Font, colours and outline are written in the same way for every control that shows words.
void setUpLabel(Label& label, Attributes& attributes);

}  // namespace engine
