/*
 * Shows the switches for music and sounds, and buttons for changing the account, reaching customer
 * service and copying the player's id. bindSwitch ties a row to a state read from SettingCom and
 * to the setter that takes the new one. A tap is stored at once, so there is nothing to confirm or
 * save on closing.
 */
#include "GameClass.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/setting/SettingCom.h"
#include "util/PlatformUtil.h"

using engine::get;
using engine::Widget;

namespace {

/// Music and sounds, and what belongs to the account.
class SettingUI : public UIer {
 public:
  SettingUI();

 private:
  /// A row whose box turns something on and off, and says so.
  void bindSwitch(const char* row, SwitchState state, void (*change)(SwitchState));
  static void changeAccount();
  static void copyId();
};

SettingUI::SettingUI() : UIer("settingUI", Game->settingCom) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/setting/settingUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/btnChange", {this, [] { changeAccount(); }}},
                             {"panMain/btnTalkGM", {this, [] { Game->settingCom->openCustomerService(); }}},
                             {"panMain/btnCopy", {this, [] { copyId(); }}},
                         });
  bindSwitch("panMain/panBGM", SettingCom::getBGMStatus(), SettingCom::setBGMStatus);
  bindSwitch("panMain/panAudio", SettingCom::getAudioStatus(), SettingCom::setAudioStatus);
  // Read once, when the window is built; a later change of isVerifying shows only when the window
  // is opened again.
  get<Widget>(*root_, "panMain/btnTalkGM").setVisible(!Game->loginDB->isVerifying());
}

void SettingUI::bindSwitch(const char* row, SwitchState state, void (*change)(SwitchState)) {
  auto& line = get<Widget>(*root_, row);
  auto& box = get<engine::CheckBox>(line, "cb");
  // line and box refer to widgets of the layout, not to locals, so the handlers can still use them
  // after this function has returned.
  const auto show = [&line](bool isOn) {
    get<Widget>(line, "labOn").setVisible(isOn);
    get<Widget>(line, "labOff").setVisible(!isOn);
  };
  box.setSelected(state == G_ON);
  // The labels need setting here too, since the handler below runs only on a tap.
  show(state == G_ON);
  // isSelected is taken as the state after the tap, so it is passed on as it stands, and the
  // labels follow it.
  bindClickFunc(box, {this, [&box, show, change] {
                        change(box.isSelected() ? G_ON : G_OFF);
                        show(box.isSelected());
                      }});
}

void SettingUI::changeAccount() {
  Game->loginCom->onLogout();
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
}

void SettingUI::copyId() {
  constexpr double kHold = 2;
  const std::string& id = Game->loginDB->getGuid();
  platform_util::setCopyToClipboard(id, false);
  Game->tipMsg(stringCfgCom.contentfmt("setting_id_copied", id), kHold, {}, true);
}

}  // namespace

static const ScreenEntry settingUIEntry("ui.setting.SettingUI", "settingUI",
                                        [] { Game->settingCom->openSettingUI(); });

void SettingCom::openSettingUI() { std::make_shared<SettingUI>()->addToScene(); }
