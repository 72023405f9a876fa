#include "GameClass.h"
#include "config/MsgConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/RoleName.h"
#include "util/common_util/Text.h"

using engine::TextField;
using engine::Value;

namespace {

/// Gives the player another name, for a rename card.
class RoleChangeNameUI : public UIer {
 public:
  RoleChangeNameUI();

 private:
  void onBtnComfirmClicked();
  void onImgRandomClicked();
  /// The key of the text that says what is wrong with a name; null when nothing is.
  static const char* findFault(const std::string& name);
  void onReply(const Value& reply);

  std::shared_ptr<TextField> _tfInput;
  std::shared_ptr<engine::Text> _labTips;
};

RoleChangeNameUI::RoleChangeNameUI() : UIer("roleChangeNameUI", Game->playerCom) {
  loadCsb("ui/role/roleChangeNameUI.csb");
  const engine::Callback close{this, [this] { destroy(); }};
  bindWidgetList(*_root, {
                             {"panShade", close},
                             {"panMain/panContent/btnClose", close},
                             {"panMain/panContent/btnCancel", close},
                             {"panMain/panContent/btnConfirm", {this, [this] { onBtnComfirmClicked(); }}},
                             {"panMain/panContent/imgRandom", {this, [this] { onImgRandomClicked(); }}},
                             {"panMain/panContent/labTips", _labTips},
                             {"panMain/panContent/panTf/tfInput", _tfInput},
                         });
  TextInput::of(*_tfInput).onEvent({this, [this](TextField&, TextField::Event event) {
                                      if (event == TextField::Event::Deleted) _labTips->setString("");
                                    }});
  setViewType(ViewType::partScr);
}

void RoleChangeNameUI::onBtnComfirmClicked() {
  const std::string name = _tfInput->getString();
  if (const char* const fault = findFault(name)) return _labTips->setString(stringCfgCom.content(fault));
  Game->playerCom->reqToChangeName(name, {this, [this](const Value& reply) { onReply(reply); }});
}

const char* RoleChangeNameUI::findFault(const std::string& name) {
  if (name.empty()) return "role_tips_11";
  if (!common_util::isChineseOnly(name)) return "common_only_chinese";
  if (Game->checkIsHadBlock(name)) return "common_illegal";
  return nullptr;
}

void RoleChangeNameUI::onReply(const Value& reply) {
  const std::int64_t code = reply["code"].toInt();
  if (code != 0) return _labTips->setString(MsgConfig.text(code));
  Game->tipMsg(stringCfgCom.content("common_modify_succ"));
  destroy();
}

void RoleChangeNameUI::onImgRandomClicked() {
  _labTips->setString("");
  _tfInput->setString(drawRoleName());
}

}  // namespace

static const ScreenEntry screenEntry("ui.role.roleChangeNameUI", "roleChangeNameUI",
                                     [] { Game->playerCom->openRoleChangeNameUI(); });

void PlayerCom::openRoleChangeNameUI() { std::make_shared<RoleChangeNameUI>()->addToScene(); }
