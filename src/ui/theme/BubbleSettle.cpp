/*
 * Shows what a balloon has brought and, in a second window, what the greatest kind can bring. The
 * result screen is put together from the balloon in db_ and handed to the shared game result, with
 * taking the award as its callback. The preview doesn't look at the player's balloon at all; it
 * reads its steps from the config.
 */
#include <string>

#include "GameClass.h"
#include "config/BallonAwardConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/theme/GameResult.h"
#include "ui/theme/ThemeCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// A step of the greatest balloon's awards.
struct BalloonStep {
  // Counted from 1, as it is shown to the player.
  std::size_t number;
  std::int64_t fullness;
  Triple award;
};

/// What a balloon can bring, step by step.
class AwardPreview2 : public UIer {
 public:
  AwardPreview2() : UIer("AwardPreview2", Game->themeCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/theme/awardPreview2.csb");
    constexpr int kGreatest = 3;
    const auto& fullness = BallonAwardConfig.full(kGreatest);
    std::vector<BalloonStep> steps;
    for (const Triple& award : BallonAwardConfig.award(kGreatest)) {
      // Awards and fullness are paired by position, and the number of steps so far serves as the
      // index. The check stops at the shorter list: 5 awards with 4 fullness values give 4 steps.
      if (steps.size() < fullness.size()) steps.push_back({steps.size() + 1, fullness[steps.size()], award});
    }
    const auto fill = [](Widget& cell, const BalloonStep& step) {
      write(cell, {{"txtRank", "第" + std::to_string(step.number) + "档"},
                   {"txtNum", std::to_string(step.fullness)}});
      addToolAttr(get<Widget>(cell, "pan1"), step.award);
    };
    showList<BalloonStep>(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/item"),
                          steps, {this, fill});
  }
};

}  // namespace

static const ScreenEntry bubbleSettleEntries[] = {
    {"ui.theme.BubbleSettle", "BubbleSettle",
     [] {
       // This entry opens the screen directly, so it first puts a balloon of kind 3 in place. The
       // fullness comes second because beginning a balloon replaces the former one with its count.
       Game->themeCom->setCurBalloon(3);
       Game->themeCom->addFullness(530);
       Game->themeCom->openSettleView();
     }},
    {"ui.theme.AwardPreview2", "AwardPreview2", [] { Game->themeCom->openPreview(); }},
};

/// One that hasn't burst can still be blown, until the player takes what it has brought.
void ThemeCom::openSettleView() {
  const Balloon& balloon = db_.getBalloon();
  // One callback for two uses: the take button, and closing the window when the balloon has burst.
  // Closing with an intact balloon takes nothing, so the player can go on blowing.
  const engine::Callback take{this, [this] { c2sDrawAward(); }};
  // The facts are turned into text now and don't follow the balloon later. Blows made are those
  // allowed less those left: 10 allowed with 7 left shows 3. A burst balloon shows a word in place
  // of its fullness.
  openGameResult(
      {.screen = "BubbleSettle",
       .title = stringCfgCom.content("bubble_result"),
       .facts = {{{stringCfgCom.content("bubble_blows"),
                   std::to_string(balloon::timesOf(balloon.kind) - balloon.times)},
                  {stringCfgCom.content("bubble_fullness"),
                   balloon.isBlast ? "爆炸" : std::to_string(balloon.fullness)},
                  {stringCfgCom.content("bubble_score"), std::to_string(balloon::scoreOf(balloon))}}},
       .awards = balloon::awardsOf(balloon),
       .take = take,
       .close = balloon.isBlast ? take : engine::Callback()});
}

void ThemeCom::openPreview() { std::make_shared<AwardPreview2>()->addToScene(); }
