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
    bindWidgetList(*_root, {
                               {"panMain/btnClose", {this, [this] { save(); }}},
                               {"panMain/panHide/check", _hide},
                               {"panMain/panBattle/check", _battle},
                               {"panMain/panRevive/check", _revive},
                           });
    const BossDB::Settings& settings = Game->bossDB->settings;
    _hide->setSelected(settings.hideLeague);
    _battle->setSelected(settings.autoBattle);
    _revive->setSelected(settings.autoRevive);
    for (const auto& box : {_battle, _revive}) {
      box->setSelectFunction({this, [this](engine::CheckBox& it, bool isTicked) {
                                if (isTicked) checkRight(it);
                              }});
    }
  }

 private:
  /// Who may not have it learns what it takes.
  void checkRight(engine::CheckBox& box) {
    constexpr int kCondition = 30;
    if (Game->checkSatisfyOne(triplesOf(SystemParamConfig.value(kCondition)))) return;
    doSthDelay({this, [&box] { box.setSelected(false); }}, 0);
  }

  void save() {
    Game->bossDB->settings = {.hideLeague = _hide->isSelected(),
                              .autoBattle = _battle->isSelected(),
                              .autoRevive = _revive->isSelected()};
    Game->notify("bossSettingUI_Close");
    onClose();
  }

  std::shared_ptr<engine::CheckBox> _hide;
  std::shared_ptr<engine::CheckBox> _battle;
  std::shared_ptr<engine::CheckBox> _revive;
};

}  // namespace

static const ScreenEntry screenEntry("ui.boss.BossSettingUI", "BossSettingUI",
                                     [] { Game->bossCom->openBossSettingUI(); });

void BossCom::openBossSettingUI() { std::make_shared<BossSettingUI>()->addToScene(); }
