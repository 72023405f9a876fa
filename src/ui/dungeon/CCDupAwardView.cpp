/*
 * Lists the contents of one activity as awards for reaching stages and rebuilds the list when the
 * HUD is notified. Each cell weighs the state of the award against the furthest stage the player
 * has beaten to choose between taken, ready and not yet. Taking an award only sends the request;
 * the cell changes when the list is next redrawn.
 */
#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/RewardStrip.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What the player gets for the stages that he has reached.
class CCDupAwardView : public UIer {
 public:
  CCDupAwardView() : UIer("CCDupAwardView", Game->dungeonCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/dungeon/CCDupAwardView.csb");
    bindWidgetList(*root_, {
                               {"panMain/panContent/scv", scv_},
                               {"panMain/panItem", panItem_},
                               {"panMain/txtEmpty", txtEmpty_},
                           });
    txtEmpty_->setString(stringCfgCom.content("dup_no_award"));
    redrawOn({{{GlobalEvent::NOTIFY_HUD}, [this] { showAwards(); }}});
  }

 private:
  void showAwards() {
    // The empty text is handed over as the hint of the list, to go with a list that has no awards.
    showList(*scv_, *panItem_, Game->actCom->getDB().getActData(DungeonCom::kAwardActivity),
             {this, [this](Widget& cell, const ActContent& award) { showAward(cell, award); }},
             {.hint = txtEmpty_.get()});
  }

  void showAward(Widget& cell, const ActContent& award) {
    const int beaten = Game->dungeonCom->getMaxPassDupId();
    const auto& goal = ActivityContentConfig.value(award.content_id);
    // An award without a goal counts as stage 0 instead of reading from an empty list.
    const std::int64_t stage = goal.empty() ? 0 : goal.front();
    const bool isDone = award.state == ActState::Finish;
    // Both the state and the stage must agree. With a goal of 20 and 19 beaten, the award can't be
    // taken yet even if its state allows it.
    const bool canTake = award.state == ActState::CanSubmit && stage <= beaten;
    // The tap handler keeps its own copy of the award, as it runs long after this reference has
    // gone. The go button only closes the view.
    bindWidgetList(cell, {
                             {"btnGet", {this, [award] { Game->actCom->c2sGetReward(award.content_id); }}},
                             {"btnGo", {this, [this] { destroy(); }}},
                         });
    // Exactly one of the three is visible, since a finished award can't be ready to take as well.
    get<Widget>(cell, "imgGot").setVisible(isDone);
    get<Widget>(cell, "btnGet").setVisible(canTake);
    get<Widget>(cell, "btnGo").setVisible(!isDone && !canTake);
    write(cell, {{"panText/txtDupId", ActivityContentConfig.desc(award.content_id)},
                 {"panText/txtCount", stringCfgCom.contentfmt("dup_award_tips3", beaten, stage)}});
    showRewardStrip(get<Widget>(cell, "panAward"), ActivityContentConfig.award(award.content_id));
  }

  std::shared_ptr<engine::ScrollView> scv_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<engine::Text> txtEmpty_;
};

}  // namespace

static const ScreenEntry ccDupAwardViewEntry("ui.dungeon.CCDupAwardView", "CCDupAwardView",
                                             [] { Game->dungeonCom->openYonchuangView(); });

void DungeonCom::openYonchuangView() { std::make_shared<CCDupAwardView>()->addToScene(); }
