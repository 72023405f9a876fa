/*
 * Builds a question with up to two buttons from a set of parameters and reports the choice. The
 * constructor loads the layout, binds its widgets and fills them, in that order, as each step uses
 * what the one before has set. Both buttons lead through choose, which may record the ticked box,
 * to destroy, which first calls the dialog's own close callback and then passes the button's
 * action on to run after closing.
 */
#include <memory>
#include <string>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/DialogSheet.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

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

  // A copy, as the dialog outlives the call that opened it and needs the callbacks later.
  ModalDialogParams params_;
  std::string key_;
  std::shared_ptr<engine::Widget> panel_;
  std::shared_ptr<engine::CheckBox> box_;
  std::shared_ptr<engine::Button> btn1_;
  std::shared_ptr<engine::Button> btn2_;
};

ModalDialog::ModalDialog(const ModalDialogParams& params, bool showBox, std::string key)
    : UIer("ModalDialog"), params_(params), key_(std::move(key)) {
  loadFullCsb("ui/common/confirmBox.csb");
  bindWidgetList(*root_, {
                             {"panel", panel_},
                             {"panel/panColumn/panNoTips/cb", box_},
                             {"panel/btn1", btn1_},
                             {"panel/btn2", btn2_},
                         });
  setViewType(ViewType::modal);
  fill(showBox);
}

void ModalDialog::fill(bool showBox) {
  Widget& column = get<Widget>(*panel_, "panColumn");
  write(column, {{"panTitle/txtTitle", params_.title}, {"txtContent", params_.content}});
  get<Widget>(column, "panTitle").setVisible(!params_.title.empty());

  constexpr float kRoomBeside = 36;
  auto& confirm = get<Text>(column, "panConfirm/txtConfirm");
  confirm.setString(params_.confirm);
  if (params_.confirmColor) {
    confirm.changeLabel([this](engine::Label& label) { label.setTextColor(*params_.confirmColor); });
  }
  Widget& chip = get<Widget>(column, "panConfirm");
  chip.setVisible(!params_.confirm.empty());
  // The chip grows with its text but never shrinks below its width in the layout: a text of 100
  // needs 100 + 2 * 36 = 172, so a chip of 150 becomes 172 and one of 200 stays.
  chip.setContentWidth(std::max(chip.getContentWidth(), confirm.getContentWidth() + 2 * kRoomBeside));
  chip.refreshLayout();

  Widget& noTips = get<Widget>(column, "panNoTips");
  noTips.setVisible(showBox);
  // Without a text of its own, the box keeps the one from the layout.
  if (!params_.checkTxt.empty()) write(noTips, {{"txt", params_.checkTxt}});
  AlignDecorator::decorate(noTips, {.d = 12});

  fillButton(*btn1_, params_.str1, params_.callback1);
  fillButton(*btn2_, params_.str2, params_.callback2);
  // True when exactly one button shows. Both are centred, which spares asking which one it is; the
  // hidden one doesn't matter.
  if (btn1_->isVisible() != btn2_->isVisible()) {
    btn1_->alignCenter(Center::Horizontal);
    btn2_->alignCenter(Center::Horizontal);
  }
  // Comes last, when all texts and visibilities that can change the size are set.
  fitDialog(*panel_);
}

void ModalDialog::fillButton(engine::Button& button, const std::string& title,
                             const engine::Callback& action) {
  // A button exists for the player only if it has a callback, so even a choice without
  // consequences needs one that does nothing. A title alone doesn't show it.
  button.setVisible(static_cast<bool>(action));
  if (!title.empty()) button.setTitleString(title);
  // The second button is the one that confirms; choose treats the first as a refusal.
  const bool confirms = &button == btn2_.get();
  bindClickFunc(button, {this, [this, action, confirms] { choose(action, confirms); }});
}

void ModalDialog::choose(const engine::Callback& action, bool confirms) {
  // A refusal is recorded too if bRecordall is set. An empty key records nothing, whatever the box
  // says.
  const bool counts = confirms || params_.bRecordall;
  if (counts && !key_.empty() && box_->isSelected()) Game->localDB->setStringForKey(key_, "true");
  // The action isn't called here but handed on as afterClose, so the record is already written
  // when it runs.
  destroy(action);
}

void ModalDialog::destroy(const engine::Callback& afterClose) {
  // The callback is taken out of the parameters before it is called, so it runs once even if
  // destroy is called again, be it from within the callback itself.
  std::exchange(params_.destroycallBack, {})();
  UIer::destroy(afterClose);
}

void ModalDialog::onTouchEnded(const engine::Touch&) {
  // Closes without an action and without recording the box.
  if (!btn1_->isVisible() && !btn2_->isVisible()) destroy();
}

}  // namespace

static const ScreenEntry modalDialogEntry("ui.common.ModalDialog", "ModalDialog", [] {
  // Empty functions, but set ones, so that both buttons show.
  const engine::Callback nothing(Game, [] {});
  Game->tinyCom->showModalDialog({.title = "邀友同行",
                                  .content = "请顾长风同游云梦泽三日？",
                                  .callback1 = nothing,
                                  .callback2 = nothing,
                                  .str2 = "同行",
                                  .confirm = "60 元宝"},
                                 true);
});

void GameCom::showModalDialog(const ModalDialogParams& dialog, bool showBox, const std::string& key) {
  std::make_shared<ModalDialog>(dialog, showBox, key)->addToScene(UIZorder::Dialog);
}
