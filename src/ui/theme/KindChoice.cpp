/*
 * Lists the kinds that a themed game can be played with, and lets the player take one that he
 * holds or buy one. The window doesn't change the choice itself: it calls choose or buy from the
 * KindChoice and closes when the command named by `chosen` is told, whichever way led there. It
 * redraws its list when the bag changes and goes away when the game is no longer open.
 */
#include "ui/theme/KindChoice.h"

#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/CostText.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/theme/ThemeCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

class KindChoiceUI : public UIer {
 public:
  explicit KindChoiceUI(const KindChoice& choice) : UIer(choice.screen, Game->themeCom), choice_(choice) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/theme/selectTools.csb");
    write(*root_, {{"panMain/txtTitle", choice.title}});
    redrawOn({{{GlobalEvent::ON_TOOL_UPDATE}, [this] { showKinds(); }},
              {{Cmd::theme_activities}, [this] {
                 if (!Game->themeCom->isOpen(choice_.game)) destroy();
               }}});
  }

 private:
  /// Also when a bought one has become the next.
  void notify(const engine::Value& command, const engine::Value& data) override {
    // The base class gets the command first, since onClose() may end this window and nothing
    // should touch it after that.
    UIer::notify(command, data);
    if (command == choice_.chosen) onClose();
  }

  void showKinds() {
    showList<GameKind>(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/item"),
                       choice_.kinds,
                       {this, [this](Widget& cell, const GameKind& kind) { showKind(cell, kind); }});
  }

  void showKind(Widget& cell, const GameKind& kind) {
    const std::int64_t held = Game->toolDB->getToolNum(kind.item);
    addToolAttr(get<Widget>(cell, "panIcon"), tools(kind.item));
    showRewards(get<engine::ListView>(cell, "panAward"), get<Widget>(*root_, "panMain/cell"), kind.awards);
    write(cell,
          {{"txtName", kind.name}, {"txtFull", kind.note}, {"panSel/txt", std::to_string(held) + "个"}});
    // The count decides between the two halves of the cell: with 3 in the bag panSel shows, with 0
    // panBuy does.
    get<Widget>(cell, "panSel").setVisible(held > 0);
    get<Widget>(cell, "panBuy").setVisible(held == 0);
    // A kind without a price has no first entry, and front() on an empty vector is undefined.
    if (!kind.price.empty()) {
      addToolAttr(get<Widget>(cell, "panBuy"), kind.price.front(), ItemTap::getWay);
    }
    bindWidgetList(cell, {{"panSel/btnSel", {this, [this, id = kind.id] { choice_.choose(id); }}},
                          {"panBuy/btnBuy", {this, [this, kind] { buy(kind); }}}});
  }

  // The question stays open after this call, and the list may be redrawn meanwhile. So its
  // callbacks hold copies: the whole kind for check, text and cost, and the buy function with the
  // id for send.
  void buy(const GameKind& kind) {
    const auto text = [kind] {
      return stringCfgCom.contentfmt("buy_and_use_confirm", costText(kind.price), kind.name);
    };
    Game->themeCom->ask(this, {.check = [kind] { return Game->checkEnoughAndTips(kind.price); },
                               .text = text,
                               .cost = [kind] { return kind.price; },
                               .send = [buy = choice_.buy, id = kind.id] { buy(id); },
                               .command = Cmd::activity_buy,
                               .silencedAs = ""});
  }

  KindChoice choice_;
};

}  // namespace

void openKindChoice(const KindChoice& choice) { std::make_shared<KindChoiceUI>(choice)->addToScene(); }
