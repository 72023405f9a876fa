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
#include "ui/common/WidgetList.h"
#include "ui/theme/ThemeCom.h"
#include "util/common_util/Sound.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What the player's balloon has brought. One that hasn't burst can still be blown, until he takes it.
class BubbleSettle : public UIer {
 public:
  BubbleSettle() : UIer("BubbleSettle", Game->themeCom) {
    setViewType(ViewType::modal);
    loadFullCsb("ui/theme/AwardView.csb");
    common_util::playSoundByConfig("all>open_box");
    const Balloon& balloon = Game->themeCom->getDB().getBalloon();
    const auto take = [this] {
      Game->themeCom->c2sDrawAward();
      onClose();
    };
    const auto close = [this, take, isBlast = balloon.isBlast] { isBlast ? take() : onClose(); };
    bindWidgetList(*_root, {{"panel/btn", {this, take}}, {"panel/btnClose", {this, close}}});
    write(*_root, {{"panel/pan/txt1/txt", std::to_string(balloon::timesOf(balloon.kind) - balloon.times)},
                   {"panel/pan/txt2/txt", balloon.isBlast ? "爆炸" : std::to_string(balloon.fullness)},
                   {"panel/pan/txt3/txt", std::to_string(balloon::scoreOf(balloon))}});
    constexpr int kPerRow = 4;
    showList<Triple>(
        get<engine::ScrollView>(*_root, "panel/lv"), get<Widget>(*_root, "panel/item"),
        balloon::awardsOf(balloon),
        {this, [](Widget& cell, const Triple& award) { addToolAttr(get<Widget>(cell, "cell"), award); }},
        {.perRow = kPerRow});
  }
};

/// A step of the greatest balloon's awards.
struct Step {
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
    std::vector<Step> steps;
    for (const Triple& award : BallonAwardConfig.award(kGreatest)) {
      if (steps.size() < fullness.size()) steps.push_back({steps.size() + 1, fullness[steps.size()], award});
    }
    const auto fill = [](Widget& cell, const Step& step) {
      write(cell, {{"txtRank", "第" + std::to_string(step.number) + "档"},
                   {"txtNum", std::to_string(step.fullness)}});
      addToolAttr(get<Widget>(cell, "pan1"), step.award);
    };
    showList<Step>(get<engine::ScrollView>(*_root, "panMain/lv"), get<Widget>(*_root, "panMain/item"), steps,
                   {this, fill});
  }
};

}  // namespace

static const ScreenEntry screenEntries[] = {
    {"ui.theme.BubbleSettle", "BubbleSettle",
     [] {
       Game->themeCom->setCurBalloon(3);
       Game->themeCom->addFullness(530);
       Game->themeCom->openSettleView();
     }},
    {"ui.theme.AwardPreview2", "AwardPreview2", [] { Game->themeCom->openPreview(); }},
};

void ThemeCom::openSettleView() { std::make_shared<BubbleSettle>()->addToScene(UIZorder::PopWin); }
void ThemeCom::openPreview() { std::make_shared<AwardPreview2>()->addToScene(); }
