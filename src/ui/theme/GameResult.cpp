/*
 * Shows a modal window with what a round of a themed game has brought: a title, three named facts
 * and a list of awards. Everything is filled in while the window is built; afterwards it waits for
 * one of two buttons, each of which runs its callback from the result and then closes the window.
 */
#include "ui/theme/GameResult.h"

#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "ui/common/ItemCell.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/theme/ThemeCom.h"
#include "util/common_util/Sound.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

class GameResultUI : public UIer {
 public:
  explicit GameResultUI(const GameResult& result) : UIer(result.screen, Game->themeCom) {
    setViewType(ViewType::modal);
    loadFullCsb("ui/theme/AwardView.csb");
    common_util::playSoundByConfig("all>open_box");
    // The action is copied into the handler, because the result is a reference that may be gone by
    // the time the player taps. It runs before onClose(), while the window still stands.
    const auto after = [this](const engine::Callback& action) {
      return engine::Callback(this, [this, action] {
        action();
        onClose();
      });
    };
    bindWidgetList(*root_, {{"panel/btn", after(result.take)}, {"panel/btnClose", after(result.close)}});
    write(*root_, {{"panel/txtTitle", result.title}});
    // The places count from 1: facts[0] goes to txt1, facts[2] to txt3.
    for (std::size_t i = 0; i < result.facts.size(); ++i) {
      write(get<Widget>(*root_, engine::formatText("panel/pan/txt%d", i + 1)),
            {{"txtName", result.facts[i].name}, {"txt", result.facts[i].value}});
    }
    constexpr int kPerRow = 4;
    const auto fill = [](Widget& cell, const Triple& award) {
      addToolAttr(get<Widget>(cell, "cell"), award);
    };
    showList<Triple>(get<engine::ScrollView>(*root_, "panel/lv"), get<Widget>(*root_, "panel/item"),
                     result.awards, {this, fill},
                     {.perRow = kPerRow, .hint = &get<Widget>(*root_, "panel/panTips")});
  }
};

}  // namespace

void openGameResult(const GameResult& result) {
  std::make_shared<GameResultUI>(result)->addToScene(UIZorder::PopWin);
}
