/*
 * Fills the reward window from a list of goods, and tells the rest of the game when it goes. The
 * constructor binds the ways to close it, starts the sound and the blinking hint, and then fills
 * the list and the text lines before the dialog is fitted. GameCom::openGetGoodsView makes the
 * window and puts it in the scene at the height the caller gives.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"
#include "ui/common/DialogSheet.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;

namespace {

/// What the player has gained, with up to two lines of text. Whoever waits for its end hears the notification
/// "GetGoodsViewClosed".
class GetGoodsView : public UIer {
 public:
  GetGoodsView(BaseCom* owner, const std::vector<Triple>& goods, const std::string& text,
               const std::string& text2);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  // A copy, since destroy needs the goods long after the caller's list may have gone.
  std::vector<Triple> goods_;
};

// An empty text hides its line, so a window without texts shows neither.
void showLine(engine::Widget& panel, const char* name, const std::string& words) {
  auto& line = engine::get<engine::Text>(panel, std::string("panColumn/") + name);
  line.setString(words);
  line.setVisible(!words.empty());
}

// Placed once, from the ground's size at the time of the call: 600 by 400 gives {298, 200}.
// Without the skeleton the window just has no burst.
void addBurst(engine::Widget& ground) {
  const auto burst = Spine::create("huodejiangli_1", {.ani = "animation", .isLoop = false});
  if (!burst) return;
  burst->setPosition({ground.getContentWidth() / 2 - 2, ground.getContentHeight() / 2});
  ground.addChild(burst);
}

GetGoodsView::GetGoodsView(BaseCom* owner, const std::vector<Triple>& goods, const std::string& text,
                           const std::string& text2)
    : UIer("GetGoodsView", owner), goods_(goods) {
  constexpr int kLightShade = 127;
  std::shared_ptr<engine::Widget> panel;
  std::shared_ptr<engine::Widget> hint;
  std::shared_ptr<engine::ListView> lv;
  std::shared_ptr<engine::Widget> item;
  const engine::Callback close(this, [this] { onClose(); });
  loadFullCsb("ui/common/rewardBox.csb");
  // The panel and its top share one callback, which goes through onClose; the button calls destroy
  // directly.
  bindWidgetList(*root_, {
                             {"panel", panel, close},
                             {"panel/panTop", close},
                             {"panel/panTop/txtTitle", close},
                             {"panel/panTop/btnClose", close},
                             {"panel/btn", {this, [this] { destroy(); }}},
                             {"panel/imgtxt", hint},
                             {"panel/panColumn/lv", lv},
                             {"item", item},
                         });
  setViewType(ViewType::partScr);
  setDark(true, kLightShade);

  common_util::playSoundByConfig("use_silver");
  // Starts invisible, so that the first fadeIn has something to do; one blink then takes two
  // seconds.
  hint->setOpacity(0);
  hint->runAction(action::repeatForever(action::sequence({action::fadeIn(1), action::fadeOut(1)})));
  popInRewards(*lv, *item, goods);
  showLine(*panel, "textContent", text);
  showLine(*panel, "textContent2", text2);
  // Comes after the list and both lines have their contents, and before the burst, which reads the
  // size of "bg".
  fitDialog(*panel);
  addBurst(engine::get<engine::Widget>(*panel, "bg"));
}

// The base closes first, then the rank experience is told, and the notification comes last, so its
// listeners run after both. goods_ is read after the base call, so the object has to outlive that.
void GetGoodsView::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  tellRankExp(goods_);
  Game->notify("GetGoodsViewClosed");
}

}  // namespace

static const ScreenEntry getGoodsViewEntry("ui.common.GetGoodsView", "GetGoodsView", [] {
  Game->tinyCom->openGetGoodsView(
      {{1, 0, 128000}, {7, 10001, 1}, {17, 180512, 1, 3}, {16, 3001, 6, 12}, {7, 10024, 24}, {9, 0, 60}},
      UIZorder::Dialog, "断桥听雨，首次通关");
});

void GameCom::openGetGoodsView(const std::vector<Triple>& goods, int z, const std::string& text,
                               const std::string& text2) {
  std::make_shared<GetGoodsView>(this, goods, text, text2)->addToScene(z);
}
