#include <string>

#include "GameClass.h"
#include "config/BallonAwardConfig.h"
#include "config/BallonConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/CostText.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/theme/ThemeCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Which balloon the player blows next: one that he has, or a new one.
class BubbleSelect : public UIer {
 public:
  BubbleSelect() : UIer("BubbleSelect", Game->themeCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/theme/selectBubble.csb");
    redrawOn({{{GlobalEvent::ON_TOOL_UPDATE}, [this] { showKinds(); }}});
  }

 private:
  /// Also when a bought one has become the next.
  void notify(const engine::Value& command, const engine::Value& data) override {
    UIer::notify(command, data);
    if (command == ThemeCom::kChosen) onClose();
  }

  void showKinds() {
    showList<BallonConfigRow>(
        get<engine::ScrollView>(*_root, "panMain/lv"), get<Widget>(*_root, "panMain/item"),
        BallonConfig.getRows(),
        {this, [this](Widget& cell, const BallonConfigRow& row) { showKind(cell, row); }});
  }

  void showKind(Widget& cell, const BallonConfigRow& row) {
    const int kind = static_cast<int>(row.id);
    const std::int64_t held = ThemeCom::getBubbleNum(kind);
    addToolAttr(get<Widget>(cell, "panIcon"), tools(row.tid));
    showRewards(get<engine::ListView>(cell, "panAward"), get<Widget>(*_root, "panMain/cell"),
                BallonAwardConfig.show_award(kind));
    write(cell, {{"txtName", row.name},
                 {"txtFull", stringCfgCom.contentfmt("bubble_full", row.blast_full)},
                 {"panSel/txt", std::to_string(held) + "个"}});
    get<Widget>(cell, "panSel").setVisible(held > 0);
    get<Widget>(cell, "panBuy").setVisible(held == 0);
    if (!row.price.empty()) addToolAttr(get<Widget>(cell, "panBuy"), row.price.front(), ItemTap::getWay);
    bindWidgetList(cell, {{"panSel/btnSel", {this, [kind] { Game->themeCom->setCurBalloon(kind); }}},
                          {"panBuy/btnBuy", {this, [this, kind] { buy(kind); }}}});
  }

  void buy(int kind) {
    const auto text = [kind] {
      return stringCfgCom.contentfmt("buy_and_use_confirm", costText(BallonConfig.price(kind)),
                                     BallonConfig.name(kind));
    };
    const auto canPay = [kind] { return Game->checkEnoughAndTips(BallonConfig.price(kind)); };
    Game->themeCom->ask(this, {.check = canPay,
                               .text = text,
                               .cost = [kind] { return BallonConfig.price(kind); },
                               .send = [kind] { Game->themeCom->c2sBuyTools(kind); },
                               .command = ThemeCom::kBuy,
                               .silencedAs = ""});
  }
};

}  // namespace

static const ScreenEntry screenEntry("ui.theme.BubbleSelect", "BubbleSelect",
                                     [] { Game->themeCom->openSelectBubble(); });

void ThemeCom::openSelectBubble() { std::make_shared<BubbleSelect>()->addToScene(); }
