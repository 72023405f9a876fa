#pragma once

#include <string>

#include "engine/text/Label.h"
#include "engine/widgets/Panel.h"

namespace engine {

/// A text that the player types. What was typed never goes to the log.
class TextField : public Panel {
 public:
  enum class Event { Attached = 0, Detached = 1, Inserted = 2, Deleted = 3 };
  using EditFunction = Handler<void(TextField&, Event)>;

  TextField();
  void setUp(Attributes& attributes) override;

  void setString(const std::string& text);
  const std::string& getString() const { return text_; }
  /// Of the text that shows while there is none.
  void setPlaceHolderColor(Color color);
  void setTextColor(Color color);
  /// Shows a dot for each letter.
  void setPasswordEnabled(bool enabled);
  /// The most characters that can be typed; 0 is no limit.
  void setMaxLength(int characters) { maxLength_ = characters; }
  void setEditFunction(EditFunction function) { edited_ = std::move(function); }
  /// What Return does in place of ending the typing. A field that wraps keeps it for new lines.
  void setReturnFunction(Callback function) { returned_ = std::move(function); }

  /// The keyboard types into the field that was attached last.
  void attachWithIME();
  void detachWithIME();
  bool isAttached() const { return attached_; }

 protected:
  void onTouch(TouchPhase phase, const Touch& touch) override;
  void onSizeChanged() override { refresh(); }
  void onExit() override { detachWithIME(); }

 private:
  void onKey(const std::string& key);
  void insert(const std::string& typed);
  void onReturn();
  void deleteBackward();
  void moveCaret(std::size_t place);
  /// To the line above or below.
  void changeLine(int step);
  std::size_t getPlaceBefore() const;
  std::size_t getPlaceAfter() const;

  /// The text up to a place, as it shows.
  std::string shownTo(std::size_t place) const;
  /// How far that reaches: to the right, and down to the end of its last line.
  Vec2 measureTo(std::size_t place) const;
  void refresh();
  void placeInput();

  std::string text_;
  std::size_t caret_ = 0;  // in bytes: what is typed goes there
  std::shared_ptr<Label> label_;
  std::shared_ptr<Label> placeHolder_;
  std::shared_ptr<Panel> cursor_;
  float padding_ = 0;
  bool wraps_ = false;
  bool password_ = false;
  bool attached_ = false;
  int maxLength_ = 0;
  EditFunction edited_;
  Callback returned_;
};

}  // namespace engine
