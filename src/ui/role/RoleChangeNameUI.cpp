/*
 * Takes a new name from the player, typed or drawn at random, and asks the server to accept it.
 * Confirming runs `takeName`, then the request, then `onReply`. The window stays open until a
 * reply reports success, so a refused name can be corrected in place. `labTips_` carries the error
 * text.
 */
#include "GameClass.h"
#include "config/MsgConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "ui/common/NameField.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/RoleName.h"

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
  void onReply(const Value& reply);

  std::shared_ptr<TextField> tfInput_;
  std::shared_ptr<engine::Text> labTips_;
};

RoleChangeNameUI::RoleChangeNameUI() : UIer("roleChangeNameUI", Game->playerCom) {
  loadCsb("ui/role/roleChangeNameUI.csb");
  const engine::Callback close{this, [this] { destroy(); }};
  bindWidgetList(*root_, {
                             {"panShade", close},
                             {"panMain/panContent/btnClose", close},
                             {"panMain/panContent/btnCancel", close},
                             {"panMain/panContent/btnConfirm", {this, [this] { onBtnComfirmClicked(); }}},
                             {"panMain/panContent/imgRandom", {this, [this] { onImgRandomClicked(); }}},
                             {"panMain/panContent/labTips", labTips_},
                             {"panMain/panContent/panTf/tfInput", tfInput_},
                         });
  // Has to follow the binding, which fills the two pointers that are dereferenced here.
  bindNameField(*tfInput_, *labTips_);
  setViewType(ViewType::partScr);
}

// An empty result means there is no name to send, and the window stays as it is.
void RoleChangeNameUI::onBtnComfirmClicked() {
  const std::string name = takeName(*tfInput_, *labTips_, "role_tips_11");
  if (name.empty()) return;
  Game->playerCom->reqToChangeName(name, {this, [this](const Value& reply) { onReply(reply); }});
}

// Code 0 is success and closes the window. With another code the message for it goes to the label,
// and the typed name is left for the next attempt.
void RoleChangeNameUI::onReply(const Value& reply) {
  const std::int64_t code = reply["code"].toInt();
  if (code != 0) return labTips_->setString(MsgConfig.text(code));
  Game->tipMsg(stringCfgCom.content("common_modify_succ"));
  destroy();
}

// Clears the label first, since its message was about the name being replaced. The drawn name just
// fills the field; it is sent when the player confirms.
void RoleChangeNameUI::onImgRandomClicked() {
  labTips_->setString("");
  tfInput_->setString(drawRoleName());
}

}  // namespace

static const ScreenEntry roleChangeNameUIEntry("ui.role.roleChangeNameUI", "roleChangeNameUI",
                                               [] { Game->playerCom->openRoleChangeNameUI(); });

void PlayerCom::openRoleChangeNameUI() { std::make_shared<RoleChangeNameUI>()->addToScene(); }
