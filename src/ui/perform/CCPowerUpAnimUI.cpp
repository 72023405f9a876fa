/*
 * Shows a change of power on a banner with a picture for its kind. The constructor loads the
 * layout and builds the banner, whose end removes the node; playCustomPowerUp() picks the picture
 * and starts it.
 */
#include "ui/perform/CCPowerUpAnimUI.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "framework/LayoutBinding.h"
#include "ui/common/uiext.h"

using engine::get;
using engine::Widget;

CCPowerUpAnimUI::CCPowerUpAnimUI() {
  constexpr double kFade = 0.8;
  const auto root = createCsbNode("ui/msgTips/CCPowerUpAnimUI.csb", display().size);
  bindChildren(*root);
  addChild(root);
  banner_.emplace(get<Widget>(*root, "panAnim"), kFade, engine::Callback{this, [this] { removeSelf(); }});
}

void CCPowerUpAnimUI::playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::Type kind, std::int64_t before,
                                        std::int64_t now) {
  // The layout is the only child that the constructor adds, hence the first.
  Widget& root = get<Widget>(*getChildren().front(), "panAnim/panTxt");
  get<Widget>(root, "img1").setVisible(kind == E_CUSTOM_POWER_UP_TYPE::ATTENDANT);
  get<Widget>(root, "img2").setVisible(kind == E_CUSTOM_POWER_UP_TYPE::TALISMAN);
  banner_->play(before, now);
}
