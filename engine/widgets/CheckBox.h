#pragma once

#include "engine/widgets/ImageView.h"

namespace engine {

/// Is ticked or not, and changes with each tap.
class CheckBox : public ImageView {
 public:
  using SelectFunction = Handler<void(CheckBox&, bool selected)>;

  CheckBox();
  void setUp(Attributes& attributes) override;

  /// The pictures of the empty and of the ticked box.
  void loadTextures(const std::string& off, const std::string& on);
  /// Changes the look without telling anybody.
  void setSelected(bool selected);
  bool isSelected() const { return selected_; }
  /// Called after a tap.
  void setSelectFunction(SelectFunction function) { changedByTap_ = std::move(function); }

 protected:
  void onTouch(TouchPhase phase, const Touch& touch) override;

 private:
  Picture off_;
  Picture on_;
  bool selected_ = false;
  SelectFunction changedByTap_;
};

}  // namespace engine
