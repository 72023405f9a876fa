/*
 * Lets the player mark an exact number of talismans with a given star and position, then hands
 * their ids to a callback. The candidates are filtered and sorted once, while the screen is built,
 * and a PickGrid laid over the root keeps the marks. A change of marks asks for a refresh, which
 * redraws the counter, the button and the list. Confirming closes the screen first and calls back
 * afterwards.
 */
#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "ui/common/PickGrid.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// Serves both the grid's own list and the box in each cell, so the two agree on a talisman's id
// and on whether it is free.
Pickable pickableOf(const TalismanData& talisman) { return {.id = talisman.id, .isFree = talisman.isFree()}; }

/// Lets the player choose exactly so many of his talismans. Those that he can't give away stand at the end.
class TalismanSelectUI : public UIer {
 public:
  TalismanSelectUI(const TalismanChoice& choice, TalismanCom::Chosen onChosen);

 private:
  void show();
  void showRow(Widget& cell, const TalismanData& talisman);
  void confirm();

  std::size_t count_;
  std::string desc_;
  TalismanCom::Chosen onChosen_;
  // A copy taken when the screen is built. Redraws show these same records, even if the player's
  // talismans have changed meanwhile.
  std::vector<TalismanData> talismans_;
  // Null only until the constructor has decorated the root.
  PickGrid* picks_ = nullptr;

  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<Widget> panTips_;
  std::shared_ptr<Widget> btnOK_;
};

/// The weakest first.
std::vector<TalismanData> findTalismans(const TalismanChoice& choice) {
  const TalismanMaterial& wanted = choice.material;
  std::vector<TalismanData> talismans = Game->talismanDB->getTailsmanList();
  // Star and position must match exactly; a tid of 0 in the material accepts every kind. Ignored
  // ids drop out here, so they never reach the grid.
  std::erase_if(talismans, [&](const TalismanData& talisman) {
    return choice.ignored.contains(talisman.id) || talisman.star != wanted.star ||
           talisman.pos != wanted.pos || (wanted.tid != 0 && talisman.tid != wanted.tid);
  });
  std::ranges::sort(talismans, {}, [](const TalismanData& talisman) {
    // False sorts before true, so free ones lead whatever their power: free ones of 300 and 500
    // and a bound one of 100 come out as 300, 500, 100. With equal power and quality the larger id
    // comes first.
    return std::tuple(!talisman.isFree(), talisman.power, talisman.quality, -talisman.id);
  });
  return talismans;
}

TalismanSelectUI::TalismanSelectUI(const TalismanChoice& choice, TalismanCom::Chosen onChosen)
    : UIer("TalismanSelectUI", Game->talismanCom),
      count_(choice.material.count),
      desc_(choice.desc),
      onChosen_(std::move(onChosen)),
      talismans_(findTalismans(choice)) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/talisman/talismanSelectUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/lv", lv_},
                             {"panMain/panItem", panItem_},
                             {"panMain/panTips", panTips_},
                             {"panMain/btnOK", btnOK_, {this, [this] { confirm(); }}},
                         });
  // Follows the order of talismans_, which is also the order in which show lists the cells.
  const auto listThings = [this] {
    std::vector<Pickable> things;
    for (const TalismanData& talisman : talismans_) things.push_back(pickableOf(talisman));
    return things;
  };
  picks_ = &PickGrid::decorate(
      *root_, {.things = {this, listThings}, .onChange = {this, [this] { requestRefresh(); }}});
  // Must come before redrawOn, because show asks the grid for its marks. The earlier selection
  // goes in here, so a reopened choice starts from what was already picked.
  picks_->start(choice.selected, count_);
  redrawOn({{{}, [this] { show(); }}});
}

void TalismanSelectUI::show() {
  const bool isFull = picks_->isFull();
  write(*root_, {{"panMain/panDesc/txt1", stringCfgCom.contentfmt("talisman_attr_name", desc_)},
                 {"panMain/panDesc/txt2", std::to_string(picks_->getChosen().size())},
                 {"panMain/panDesc/txt3", engine::formatText("/%d", count_)}});
  setTextColor(get<engine::Text>(*root_, "panMain/panDesc/txt2"), colorOfEnough(isFull));
  // Without candidates the counter and the button hide, and the list is left with panTips_ as its
  // hint.
  get<Widget>(*root_, "panMain/panDesc").setVisible(!talismans_.empty());
  btnOK_->setVisible(!talismans_.empty());
  changeEnabled(*btnOK_, isFull);
  showList(*lv_, *panItem_, talismans_,
           {this, [this](Widget& cell, const TalismanData& talisman) { showRow(cell, talisman); }},
           {.hint = panTips_.get()});
}

void TalismanSelectUI::showRow(Widget& cell, const TalismanData& talisman) {
  auto& shown = get<Widget>(cell, "panShow");
  showTalisman(shown, talisman);
  picks_->showBox(shown, pickableOf(talisman));
  // Deployment is tested first, so a talisman that is both deployed and locked is only called
  // deployed.
  write(shown, {{"txtState", stringCfgCom.content(talisman.is_deploy ? "talisman_deployed"
                                                  : talisman.is_lock ? "talisman_locked"
                                                                     : "")}});
}

void TalismanSelectUI::confirm() {
  const std::vector<std::int64_t> chosen = picks_->getChosen();
  // The marks and the callback are copied to locals, so that nothing after destroy has to touch
  // the screen or its grid.
  const TalismanCom::Chosen onChosen = onChosen_;
  destroy();
  onChosen({chosen.begin(), chosen.end()});
}

}  // namespace

static const ScreenEntry talismanSelectUIEntry("ui.talisman.TalismanSelectUI", "TalismanSelectUI", [] {
  Game->talismanCom->openTalismanSelectUI(
      {.material = {.pos = ETalismanPos::Main, .star = 1, .count = 2}, .desc = "一星主法宝"}, {});
});

void TalismanCom::openTalismanSelectUI(const TalismanChoice& choice, const Chosen& onChosen) {
  std::make_shared<TalismanSelectUI>(choice, onChosen)->addToScene();
}
