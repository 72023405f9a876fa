/*
 * Shows a list of rewards in a modal dialog, with a line of text when there is one, and fits the
 * sheet to them. `openDupJieSuan` builds the screen and adds it in the dialog layer. On closing,
 * `destroy` first runs the caller's callback, then takes the screen down and at last hands the
 * goods to `tellRankExp`.
 */
#include <memory>
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"
#include "ui/common/DialogSheet.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Sound.h"

namespace {

/// The rewards of a finished fight.
class DupJieSuan : public UIer {
 public:
  DupJieSuan(const std::vector<Triple>& goods, const std::string& text, engine::Callback onClosed);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  // Kept beyond the constructor because `destroy` needs them.
  std::vector<Triple> goods_;
  engine::Callback onClosed_;
};

DupJieSuan::DupJieSuan(const std::vector<Triple>& goods, const std::string& text, engine::Callback onClosed)
    : UIer("DupJieSuan"), goods_(goods), onClosed_(std::move(onClosed)) {
  std::shared_ptr<engine::Widget> frame;
  std::shared_ptr<engine::Widget> nothing;
  std::shared_ptr<engine::ListView> lv;
  std::shared_ptr<engine::Text> txt;
  std::shared_ptr<engine::Widget> item;
  loadFullCsb("ui/common/DupJieSuan.csb");
  bindWidgetList(*root_, {
                             {"panel/panbg", frame},
                             {"panel/panbg/btnClose", {this, [this] { onClose(); }}},
                             {"panel/panbg/panColumn/lv", lv},
                             {"panel/panbg/panColumn/panTips", nothing},
                             {"panel/panbg/panColumn/txt", txt},
                             {"item", item},
                         });
  setViewType(ViewType::modal);

  common_util::playSoundByConfig("use_silver");
  popInRewards(*lv, *item, goods);
  // Without goods the list is empty, and the tips panel shows in the column.
  nothing->setVisible(goods.empty());
  txt->setString(text);
  txt->setVisible(!text.empty());
  // Has to come after the list, the text and what is visible are set, because it lays the column
  // out as it finds it.
  fitDialog(*frame);
}

void DupJieSuan::destroy(const engine::Callback& afterClose) {
  // The member is emptied before the callback runs, so the one handed in is called once, even if
  // `destroy` is called again from within it.
  std::exchange(onClosed_, {})();
  UIer::destroy(afterClose);
  tellRankExp(goods_);
}

}  // namespace

static const ScreenEntry dupJieSuanEntry("ui.common.DupJieSuan", "DupJieSuan", [] {
  // Twelve equal rewards and two of other kinds, fourteen in all, fill the list when the screen is
  // opened by its entry.
  std::vector<Triple> goods(12, {7, 10002, 3});
  goods.push_back({1, 1, Cmd::friend_list});
  goods.push_back({6, 104, 30});
  Game->tinyCom->openDupJieSuan(goods, "扫荡三次，所获如上");
});

void GameCom::openDupJieSuan(const std::vector<Triple>& goods, const std::string& text,
                             const engine::Callback& onClosed) {
  std::make_shared<DupJieSuan>(goods, text, onClosed)->addToScene(UIZorder::Dialog);
}
