/*
 * Shows what fish are worth, in two ways: a preview lists the weight steps of a fish with their
 * scores and awards, and a result window tells what a round brought. The preview reads the
 * configuration alone; the result takes a `FishingSettle` and hands it on as title, facts and
 * awards to the common result screen. Screen entries open both by name.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/FishingAwardConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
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

/// A step of what a fish is worth.
struct CatchStep {
  std::int64_t weight;
  std::int64_t score;
  Triple award;

  bool operator==(const CatchStep&) const = default;
};

/// What each fish brings, the better it is caught.
class FishingAwardPreview : public UIer {
 public:
  FishingAwardPreview() : UIer("FishingAwardPreview", Game->themeCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/theme/FishingAwardPreview.csb");
    Widget& tabs = get<Widget>(*root_, "panMain/panCb");
    // Tabs 1 to 4 stand for fish 6 to 9, by `fishOf`.
    for (int tab = 1; tab <= kFish; ++tab) {
      setTitleString(get<Widget>(tabs, engine::formatText("cb%d", tab)),
                     FishingAwardConfig.name(fishOf(tab)));
    }
    // The tag of a box is taken as the number of its tab, so the tags must run from 1 to 4 as the
    // names do.
    const auto choose = [this](engine::CheckBox& box, bool) { showFish(fishOf(box.getTag())); };
    RadioDecorator::decorate(tabs, {.callback = {this, choose}}).setRadioSelected(1);
  }

 private:
  static constexpr int kFish = 4;
  /// Those before are no fish.
  static int fishOf(int tab) { return 5 + tab; }

  void showFish(int fish) {
    const auto& scores = FishingAwardConfig.score(fish);
    const auto& weights = FishingAwardConfig.weight(fish);
    const auto& awards = FishingAwardConfig.award(fish);
    std::vector<CatchStep> steps;
    // The lists are offset by one: score i goes with weight and award i - 1, so the first score is
    // left out. With 4 scores, 3 weights and 3 awards this gives 3 steps. The shortest list sets
    // the end, and empty lists give no steps.
    for (std::size_t i = 1; i < scores.size() && i <= weights.size() && i <= awards.size(); ++i) {
      steps.push_back({.weight = weights[i - 1].second, .score = scores[i], .award = awards[i - 1]});
    }
    const auto fill = [name = FishingAwardConfig.name(fish)](Widget& cell, const CatchStep& step) {
      write(cell,
            {{"txtName", name}, {"txtData", engine::formatText("%d斤(%d分)", step.weight, step.score)}});
      addToolAttr(get<Widget>(cell, "reward"), step.award);
    };
    showList<CatchStep>(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/item"),
                        steps, {this, fill});
  }
};

}  // namespace

static const ScreenEntry fishingAwardEntries[] = {
    {"ui.theme.FishingAward", "FishingAward",
     [] {
       // Opened by name, the window has no round to tell of, so a fixed catch of fish 9 fills it.
       Game->themeCom->openFishingAward({.fishName = FishingAwardConfig.name(9),
                                         .weight = "6",
                                         .score = 580,
                                         .award = FishingAwardConfig.award(9)});
     }},
    {"ui.theme.FishingAwardPreview", "FishingAwardPreview",
     [] { Game->themeCom->openFishingAwardPreview(); }},
};

void ThemeCom::openFishingAward(const FishingSettle& settle) {
  // An empty name means that nothing was caught, which is how `getSettleData` reports it: name and
  // weight then get words of their own, while the score is printed as it is, 0 in that case. A
  // broken line comes with a text as its name and so does not count as empty.
  const bool isEmpty = settle.fishName.empty();
  const std::string none = stringCfgCom.content("common_none");
  openGameResult({.screen = "FishingAward",
                  .title = stringCfgCom.content("fishing_result"),
                  .facts = {{{stringCfgCom.content("fishing_name"),
                              isEmpty ? stringCfgCom.content("fishing_none") : settle.fishName},
                             {stringCfgCom.content("fishing_weight"), isEmpty ? none : settle.weight},
                             {stringCfgCom.content("fishing_score"), std::to_string(settle.score)}}},
                  .awards = settle.award});
}

void ThemeCom::openFishingAwardPreview() { std::make_shared<FishingAwardPreview>()->addToScene(); }
