#pragma once

#include <memory>
#include <string>

#include "data/GameCom.h"
#include "ui/common/UIer.h"

namespace engine {
class Button;
class CheckBox;
}  // namespace engine

/// The general question of all features; `GameCom::showModalDialog` opens it. The back key leaves it open.
class ModalDialog : public UIer {
 public:
  /// "true" is kept under the key once the player confirms with the box ticked.
  ModalDialog(const ModalDialogParams& params, bool showBox, std::string key);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void fill(bool showBox);
  void fillButton(engine::Button& button, const std::string& title, const engine::Callback& action);
  void choose(const engine::Callback& action, bool confirms);
  /// Without any button a tap closes the dialog.
  void onTouchEnded(const engine::Touch& touch) override;

  ModalDialogParams params_;
  std::string key_;
  std::shared_ptr<engine::Widget> panel_;
  std::shared_ptr<engine::CheckBox> box_;
  std::shared_ptr<engine::Button> btn1_;
  std::shared_ptr<engine::Button> btn2_;
};
