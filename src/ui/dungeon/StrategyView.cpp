/*
 * Shows recorded fights of a stage on one tab and a comment board on the other.
 * DungeonCom::openStrategyView asks for the records first and builds the view from the reply, so
 * the records are there from the start, while comments are asked for when their tab is chosen. A
 * chosen tab reaches showTab through the RadioDecorator, and the comment commands redraw the
 * board. From a record the player can open the lineup in StrategyPreview or watch the battle
 * again.
 */
#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/forum/CommentBoard.h"
#include "ui/forum/ForumCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// How others have fought in a stage, and what players say about it.
class StrategyView : public UIer {
 public:
  StrategyView(const Value& reply, int stage);

 private:
  // These are compared with the tags of the tab widgets, so they must match the tags in the
  // layout.
  enum Tab { Records = 1, Comments = 2 };

  void onEnter() override;
  void showTab(int tab);
  void showRecords();
  static void showRecord(Widget& cell, const Value& record);
  void setUpBarrage();
  static std::optional<std::string> voiceOf(int stage);

  Value::List records_;
  // This and tabs_ are plain pointers to what attach and decorate return; the view doesn't delete
  // them.
  CommentBoard* comments_ = nullptr;
  RadioDecorator* tabs_ = nullptr;
  std::shared_ptr<Widget> panRecords_;
  std::shared_ptr<Widget> panComments_;
  std::shared_ptr<engine::ScrollView> scvRecords_;
  std::shared_ptr<Widget> record_;
  std::shared_ptr<Widget> panTips_;
};

StrategyView::StrategyView(const Value& reply, int stage)
    : UIer("StrategyView", Game->dungeonCom), records_(reply["battle"].items()) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/dungeon/strategy.csb");
  bindWidgetList(*root_, {
                             {"panMain/panRecords", panRecords_},
                             {"panMain/panRecords/scv", scvRecords_},
                             {"panMain/panRecords/record", record_},
                             {"panMain/panRecords/panTips", panTips_},
                             {"panMain/panComments", panComments_},
                         });
  // Needs panComments_, which the binding above has filled. The key joins the dungeon forum with
  // the stage, so each stage has a board of its own.
  comments_ = &get<Widget>(*panComments_, "panBoard")
                   .attach<CommentBoard>(BoardKey{ForumCom::DUNGEON, stage}, voiceOf(stage));
  const auto choose = [this](engine::CheckBox& tab, bool) { showTab(tab.getTag()); };
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}});
  setUpBarrage();
  // showRecords is called from nowhere else. Its entry names no commands, as records_ doesn't
  // change after construction; the board, in contrast, is drawn again for each of its three
  // commands.
  redrawOn({
      {{}, [this] { showRecords(); }},
      {{Cmd::comment_list, Cmd::comment_like, Cmd::comment_news}, [this] { comments_->show(); }},
  });
}

/// Also after a battle that the player has watched.
void StrategyView::onEnter() {
  UIer::onEnter();
  // Selecting goes through the callback set in the constructor, so showTab also sets which panel
  // is visible.
  tabs_->setRadioSelected(Records);
}

void StrategyView::showTab(int tab) {
  panRecords_->setVisible(tab == Records);
  panComments_->setVisible(tab == Comments);
  // Opening the view on its records costs no request for comments. The board is drawn when
  // Cmd::comment_list comes in.
  if (tab == Comments) comments_->ask();
}

void StrategyView::showRecords() {
  showList<Value>(*scvRecords_, *record_, records_,
                  {this, [](Widget& cell, const Value& record) { showRecord(cell, record); }},
                  {.hint = panTips_.get()});
}

void StrategyView::showRecord(Widget& cell, const Value& record) {
  write(cell, {{"txtName", record["name"].toText()},
               {"txtRank", Game->playerDB->getDHName(record["dh"].toInt<int>())},
               {"txtPower", stringCfgCom.contentfmt("strategy_power", record["force"].toInt())}});
  // Both handlers run long after this call, so they hold the queue and the battle's id themselves
  // and not the reference to the record.
  const auto preview = [queue = record["queue"]] { Game->dungeonCom->openStrategyPreview(queue); };
  const auto replay = [battle = record["battle_id"].toInt()] { Game->battleCom->reqToReviewBattle(battle); };
  bindWidgetList(cell, {{"btnLineup", {&cell, preview}}, {"btnReplay", {&cell, replay}}});
}

/// Whether comments pass over battles. Who has never said sees them from now on.
void StrategyView::setUpBarrage() {
  BattleComments& comments = Game->battleCom->getComments();
  // Refreshing comes first, so that the value written back and the one shown in the box are both
  // up to date. Writing it back turns a default into a choice that has been made.
  comments.refreshIsOpenBarrage();
  comments.setOpenBarrageValue(comments.getIsOpenBarrage());
  auto& box = get<engine::CheckBox>(*panComments_, "cbBarrage");
  box.setSelected(comments.getIsOpenBarrage());
  // The box may be captured by reference because the handler is bound to that same box and isn't
  // needed after it.
  bindClickFunc(box, {this, [&box, &comments] { comments.setOpenBarrageValue(box.isSelected()); }});
}

/// What the stage itself has to say, if anything.
std::optional<std::string> StrategyView::voiceOf(int stage) {
  // 0 stands for no text. Any other number picks its entry: 12 leads to "dungeon_danmu_12".
  const std::int64_t number = DungeonConfig.danmu(stage);
  if (number == 0) return {};
  return stringCfgCom.content("dungeon_danmu_" + std::to_string(number));
}

}  // namespace

static const ScreenEntry strategyViewEntry("ui.dungeon.StrategyView", "StrategyView", [] {
  Game->dungeonCom->openStrategyView(DungeonCom::HardDup, 200001);
});

void DungeonCom::openStrategyView(int kind, int stage) {
  // Runs when the reply arrives, by which time openStrategyView has returned; the stage is
  // therefore captured by value.
  const auto open = [stage](const Value& reply) {
    std::make_shared<StrategyView>(reply, stage)->addToScene(UIZorder::UILayer);
  };
  request(Cmd::strategies, {kind, stage}, opening(open));
}
