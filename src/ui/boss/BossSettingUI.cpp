/*
 * Lets the player edit BossDB's settings through three check boxes. The boxes hold the changes
 * until save() writes them back together and tells the boss screen. Automatic battle and revival
 * have a condition, which is checked when they are ticked; hiding others has none.
 */
#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "engine/widgets/CheckBox.h"
#include "ui/boss/BossCom.h"
#include "ui/boss/BossDB.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

namespace {

/// What the player wants to see of the boss's scene, and what goes on there by itself.
class BossSettingUI : public UIer {
 public:
  BossSettingUI() : UIer("BossSettingUI", Game->bossCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/boss/bossSettingUI.csb");
    bindWidgetList(*root_, {
                               {"panMain/btnClose", {this, [this] { save(); }}},
                               {"panMain/panHide/check", hide_},
                               {"panMain/panBattle/check", battle_},
                               {"panMain/panRevive/check", revive_},
                           });
    const BossDB::Settings& settings = Game->bossDB->settings;
    // The stored ticks are set before the boxes get their listeners, so opening the screen doesn't
    // check the condition again.
    hide_->setSelected(settings.hideLeague);
    battle_->setSelected(settings.autoBattle);
    revive_->setSelected(settings.autoRevive);
    for (const auto& box : {battle_, revive_}) {
      // Unticking needs no right. That also keeps the untick made by checkRight() from starting
      // another check.
      box->setSelectFunction({this, [this](engine::CheckBox& it, bool isTicked) {
                                if (isTicked) checkRight(it);
                              }});
    }
  }

 private:
  /// Who may not have it learns what it takes.
  void checkRight(engine::CheckBox& box) {
    constexpr int kCondition = 30;
    // One of the conditions in the parameter is enough; they needn't all be met.
    if (Game->checkSatisfyOne(triplesOf(SystemParamConfig.value(kCondition)))) return;
    // Unticks after the handler has returned and not from within it. The box is captured by
    // reference, and battle_ or revive_ holds it as long as the screen lives.
    doSthDelay({this, [&box] { box.setSelected(false); }}, 0);
  }

  void save() {
    Game->bossDB->settings = {.hideLeague = hide_->isSelected(),
                              .autoBattle = battle_->isSelected(),
                              .autoRevive = revive_->isSelected()};
    // Sent after the settings are stored, because BossUI answers it by redrawing the members and
    // reads hideLeague while doing so.
    Game->notify("bossSettingUI_Close");
    onClose();
  }

  std::shared_ptr<engine::CheckBox> hide_;
  std::shared_ptr<engine::CheckBox> battle_;
  std::shared_ptr<engine::CheckBox> revive_;
};

}  // namespace

static const ScreenEntry bossSettingUIEntry("ui.boss.BossSettingUI", "BossSettingUI",
                                            [] { Game->bossCom->openBossSettingUI(); });

void BossCom::openBossSettingUI() { std::make_shared<BossSettingUI>()->addToScene(); }
