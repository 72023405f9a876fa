/*
 * Shows the contents of a box as rewards, with a tip and a button that runs the caller's callback
 * and closes the view. The constructor does all the work: it loads the layout, binds the widgets
 * and fills them from the parameters. The widgets are held in local variables, as nothing needs
 * them later.
 */
#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "lib/protocol/Commands.h"
#include "ui/common/DialogSheet.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Sound.h"

namespace {

/// What a box holds, and a button that takes it.
class OpenBoxView : public UIer {
 public:
  OpenBoxView(BaseCom* owner, const BoxParams& box) : UIer("OpenBoxView", owner) {
    std::shared_ptr<engine::Button> btnGet;
    std::shared_ptr<engine::ListView> lv;
    std::shared_ptr<engine::Widget> reward;
    // The callback is copied, since the parameters belong to the caller and may be gone by the
    // time of the tap. It runs while the view is still open; btnClose closes without calling it.
    const auto take = [this, action = box.callback] {
      action();
      destroy();
    };
    loadFullCsb("ui/common/openBoxView.csb");
    bindWidgetList(*root_, {
                               {"panel/btnClose", {this, [this] { destroy(); }}},
                               {"panel/btnGet", btnGet, {this, take}},
                               {"panel/panColumn/panLv/lv", lv},
                               {"reward", reward},
                           });
    setViewType(ViewType::partScr);

    common_util::playSoundByConfig("all>open_box");
    btnGet->setVisible(box.bBtnVisible);
    // Independent of the line above: a button can show and yet be disabled.
    changeEnabled(*btnGet, box.bEnabled);
    showRewards(*lv, *reward, box.lst);
    auto& tip = engine::get<engine::Text>(*root_, "panel/panColumn/txtTipContent");
    tip.setString(box.txtTips);
    tip.setVisible(!box.txtTips.empty());
    // After the tip is set or hidden, as its room is part of what must fit.
    fitDialog(engine::get<engine::Widget>(*root_, "panel"));
  }
};

}  // namespace

static const ScreenEntry openBoxViewEntry("ui.common.OpenBoxView", "OpenBoxView", [] {
  Game->tinyCom->openBoxView(
      {.lst = {{1, 0, 60}, {7, 10001, 1}, {7, 10024, 5}, {17, 180512, 1}}, .txtTips = "通关本章可领"});
});

void GameCom::openBoxView(const BoxParams& box) {
  std::make_shared<OpenBoxView>(this, box)->addToScene(UIZorder::ToolGain);
}
