/*
 * Keeps a copy of the chosen talisman and an ordered copy of the player's list, and refreshes both
 * from TalismanDB when a talisman command arrives. The upper part is a page made for the chosen
 * id: a change of tab replaces it, while a choice in the strip keeps it and hands it the new id.
 * Marks, strip and page all depend on the chosen talisman, so the copy has to be updated before
 * they are drawn.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployDB.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanPage.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Shows one talisman of the player on one of two pages, and all of them in a strip below.
class TalismanDetailUI : public UIer {
 public:
  TalismanDetailUI(const TalismanData& talisman, int page);
  void notify(const Value& command, const Value& data) override;
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showPage(int page);
  void choose(std::int64_t id);
  void showMarks();
  void showStrip();
  void showInStrip(Widget& cell, const TalismanData& talisman);
  void jumpToTalisman();
  void onTalismansChanged();

  TalismanData talisman_;
  // Sorted once, when the window opens. Later updates keep this order, so that cells do not jump
  // about under the player's finger.
  std::vector<TalismanData> strip_;
  std::shared_ptr<TalismanPage> page_;

  std::shared_ptr<Widget> panSubSystem_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panItem_;
  RadioDecorator* tabs_ = nullptr;
};

TalismanDetailUI::TalismanDetailUI(const TalismanData& talisman, int page)
    : UIer("TalismanDetailUI", Game->talismanCom),
      talisman_(talisman),
      strip_(Game->talismanDB->getTailsmanList()) {
  TalismanDB::sortTalismanList(strip_);
  loadFullCsb("ui/talisman/talismanDetailUI.csb");
  bindWidgetList(*root_,
                 {
                     {"panMain/panSubSystem", panSubSystem_},
                     {"panMain/panBottom/lv", lv_},
                     {"panMain/panBottom/panItem", panItem_},
                     {"panMain/panBottom/btnLst", {this, [] { Game->talismanCom->openTalismanBagUI(); }}},
                     {"panMain/panBottom/btnAll", {this, [] { Game->talismanCom->openTalismanUI(); }}},
                 });
  // The tag of a tab is its page number, the same value that showPage and showMarks compare with
  // TalismanCom::Star.
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTop"),
      {.callback = {this, [this](engine::CheckBox& tab, bool) { showPage(tab.getTag()); }}});
  // A change of items can alter just the red marks, while a change of talismans can also alter the
  // chosen record, the strip and its length.
  redrawOn(
      {{{Cmd::update_tool}, [this] { showMarks(); }},
       {{Cmd::talisman_list, Cmd::new_talismans, Cmd::update_talismans}, [this] { onTalismansChanged(); }}});
  showStrip();
  jumpToTalisman();
  showPage(page);
}

void TalismanDetailUI::destroy(const engine::Callback& afterClose) {
  // The page is a screen of its own placed inside this one, so it is closed explicitly, and before
  // the window that holds it.
  if (page_) page_->destroy();
  UIer::destroy(afterClose);
}

// --- pages ---

void TalismanDetailUI::showPage(int page) {
  // A page can also be asked for by code, as the constructor and notify do, so the tab that
  // belongs to it is selected here.
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    if (tab->getTag() == page) tabs_->setSelectedNode(*tab, false);
  }
  if (page_) page_->destroy();
  // A page number other than Star gives the info page. The page gets the id and not the copy, so
  // it can look up the current record itself.
  page_ =
      page == TalismanCom::Star ? TalismanPage::makeStar(talisman_.id) : TalismanPage::makeInfo(talisman_.id);
  page_->addToPage(*panSubSystem_);
}

void TalismanDetailUI::showMarks() {
  const TalismanDB& talismans = *Game->talismanDB;
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    const bool isRed = tab->getTag() == TalismanCom::Star ? talismans.checkUpgradeStarRed(talisman_)
                                                          : TalismanDB::checkUpgradeRed(talisman_);
    showDot(get<Widget>(*tab, "badge"), isRed);
  }
  get<Widget>(*root_, "panMain/panBottom/btnAll/imgRed").setVisible(talismans.checkHasTalismanCanCombine());
}

// --- the strip ---

void TalismanDetailUI::showStrip() {
  showList(*lv_, *panItem_, strip_,
           {this, [this](Widget& cell, const TalismanData& talisman) { showInStrip(cell, talisman); }});
}

void TalismanDetailUI::showInStrip(Widget& cell, const TalismanData& talisman) {
  auto& shown = get<Widget>(cell, "panShow");
  showTalisman(shown, talisman);
  // Both marks are set either way, so a cell that showed another talisman before keeps nothing of
  // it.
  get<Widget>(shown, "imgSelected").setVisible(talisman.id == talisman_.id);
  get<Widget>(shown, "imgRed").setVisible(Game->talismanDB->checkTalismanRed(talisman));
  // The id is copied into the handler, because the talisman is a reference that need not live
  // until the click.
  bindClickFunc(shown, {this, [this, id = talisman.id] { choose(id); }});
}

void TalismanDetailUI::choose(std::int64_t id) {
  const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id);
  // A click on the chosen talisman, or on one that has gone, changes nothing.
  if (!talisman || id == talisman_.id) return;
  talisman_ = *talisman;
  showStrip();
  showMarks();
  page_->changeTalisman(id);
}

void TalismanDetailUI::jumpToTalisman() {
  const auto found = std::ranges::find(strip_, talisman_.id, &TalismanData::id);
  // A talisman that is not in the strip counts as place 0, so the strip goes to its start.
  const std::ptrdiff_t place = found == strip_.end() ? 0 : found - strip_.begin();
  if (const auto window = CellWindow::of(*lv_)) window->jumpToItem(static_cast<std::size_t>(place));
}

// --- news ---

void TalismanDetailUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // After a star command the player is taken to the info page, whichever tab was open.
  if (command == Cmd::talisman_star) showPage(TalismanCom::Info);
}

void TalismanDetailUI::onTalismansChanged() {
  constexpr double kUntilBanner = 0.5;
  const TalismanDB& talismans = *Game->talismanDB;
  const TalismanData* now = talismans.getTailsmanDataById(talisman_.id);
  // The chosen talisman can vanish, for instance by being taken apart, and then the window has
  // nothing to show and closes.
  if (!now) return destroy();
  // The old power has to be read before the record is overwritten, or there would be no rise to
  // compare. From 1200 to 1500 the banner plays; from 1500 to 1200 it does not.
  const std::int64_t before = talisman_.power;
  talisman_ = *now;
  // The power of the main lineup has a banner of its own.
  const bool isInLineup = Game->deployDB->checkTalismanIsInDeploy(talisman_.id, E_DEPLOY_TYPE::ATTENDANT);
  if (talisman_.power > before && !isInLineup) {
    // Both numbers are captured by value, since talisman_ may have changed again by the time the
    // delay is over.
    const auto tell = [before, power = talisman_.power] {
      Game->tinyCom->playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::TALISMAN, before, power);
    };
    doSthDelay({this, tell}, kUntilBanner);
  }

  // Those that the player has seen keep their order, and new ones come last.
  const std::size_t count = strip_.size();
  std::vector<TalismanData> fresh = talismans.getTailsmanList();
  const auto placeOf = [this](const TalismanData& talisman) {
    return std::ranges::find(strip_, talisman.id, &TalismanData::id) - strip_.begin();
  };
  // An unknown id gets the place strip_.size(), behind all known ones. With 7, 3, 5 in the strip
  // and 3, 5, 7, 9 in the new list, the places are 1, 2, 0, 3 and the result is 7, 3, 5, 9. The
  // sort reads the old strip_, so it has to run before the assignment.
  std::ranges::stable_sort(fresh, {}, placeOf);
  strip_ = std::move(fresh);
  showStrip();
  showMarks();
  // With an unchanged count the scroll position is left alone; otherwise places may have shifted
  // and the chosen talisman is looked up again.
  if (strip_.size() != count) jumpToTalisman();
}

}  // namespace

static const ScreenEntry talismanDetailUIEntry("ui.talisman.TalismanDetailUI", "TalismanDetailUI",
                                               [] { Game->talismanCom->openTalismanDetailUI(); });

void TalismanCom::openTalismanDetailUI(std::int64_t id, int page) {
  const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id);
  // An id without a record falls back to the first talisman, and a player who has none gets the
  // bag instead.
  if (!talisman) talisman = Game->talismanDB->getFirstOpendTalisman();
  if (!talisman) return openTalismanBagUI();
  std::make_shared<TalismanDetailUI>(*talisman, page == Star ? Star : Info)->addToScene();
}
