/*
 * Lists the player's talismans in a grid and runs three modes over it: looking, locking and taking
 * apart. setMode is the hub: it starts or stops the picking, shows or hides the filter panel and
 * redraws through show, which reads the talismans afresh from the database. The chosen ids live in
 * the PickGrid, so lockChosen and decomposeChosen fetch them before they return to Normal mode,
 * which stops the picking. Messages about talismans redraw the screen as well.
 */
#include <algorithm>
#include <set>
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/PickGrid.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployDB.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The player's talismans, all or those of a kind. He locks those that he wants to keep, and takes others
/// apart.
class TalismanBagUI : public UIer {
 public:
  explicit TalismanBagUI(int pos);

 private:
  enum class Mode { Normal, Lock, Decompose };

  void choosePos(int pos);
  void setMode(Mode mode);
  void beginToDecompose();
  std::vector<TalismanData> findTalismans() const;
  std::vector<Pickable> findPickables() const;
  Pickable pickableOf(const TalismanData& talisman) const;
  void show();
  void showCell(Widget& cell, const TalismanData& talisman);
  void lockChosen();
  void decomposeChosen();

  // 0 stands for all kinds; any other number keeps only the talismans whose pos equals it. The
  // tags of the tabs carry the same numbers.
  int pos_;
  Mode mode_ = Mode::Normal;
  // Stands on panDecomposeSel_, so it can be made only after the widgets are bound.
  PickGrid* picks_ = nullptr;
  RadioDecorator* tabs_ = nullptr;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<Widget> panTips_;
  std::shared_ptr<Widget> panDecomposeSel_;
};

TalismanBagUI::TalismanBagUI(int pos) : UIer("TalismanBagUI", Game->talismanCom), pos_(pos) {
  loadFullCsb("ui/talisman/CCTalismanBagUI.csb");
  const engine::Callback leave(this, [this] { setMode(Mode::Normal); });
  // Reads panDecomposeSel_ when the button is clicked, not here, where it is still null.
  const auto toggleFilter = [this] { panDecomposeSel_->setVisible(!panDecomposeSel_->isVisible()); };
  bindWidgetList(*root_, {
                             {"panMain/lv", lv_},
                             {"panMain/panItem", panItem_},
                             {"panMain/panTips", panTips_},
                             {"panMain/panTips/btnAll", {this, [] { Game->talismanCom->openTalismanUI(); }}},
                             {"panMain/panDecomposeSel", panDecomposeSel_},
                             {"panMain/pnlNormal/btnEnterLock", {this, [this] { setMode(Mode::Lock); }}},
                             {"panMain/pnlNormal/btnEnterDecompose", {this, [this] { beginToDecompose(); }}},
                             {"panMain/pnlLock/btnBack", leave},
                             {"panMain/pnlLock/btnLock", {this, [this] { lockChosen(); }}},
                             {"panMain/pnlDecompose/btnBack", leave},
                             {"panMain/pnlDecompose/btnSelect", {this, toggleFilter}},
                             {"panMain/pnlDecompose/btnRunDecompose", {this, [this] { decomposeChosen(); }}},
                         });
  // The groups are stars, because pickableOf puts the star there.
  picks_ = &PickGrid::decorate(*panDecomposeSel_, {.things = {this, [this] { return findPickables(); }},
                                                   .groups = {1},
                                                   .onChange = {this, [this] { show(); }}});
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panBtnList"),
      {.callback = {this, [this](engine::CheckBox& tab, bool) { choosePos(tab.getTag()); }}});
  // Marks the tab that fits the opening kind. A pos_ that no tab carries leaves the tabs as they
  // were made.
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    if (tab->getTag() == pos_) tabs_->setSelectedNode(*tab, false);
  }
  redrawOn({{{Cmd::talisman_list, Cmd::new_talismans, Cmd::update_talismans}, [this] { show(); }}});
}

void TalismanBagUI::choosePos(int pos) {
  // Set first, since setMode redraws with it. Changing the tab also ends any locking or
  // decomposing, and what was picked for it isn't carried over.
  pos_ = pos;
  setMode(Mode::Normal);
  lv_->jumpToPercent({0, 0});
}

// --- modes ---

void TalismanBagUI::setMode(Mode mode) {
  // Has to change before the picks start and before show, as pickableOf reads it to tell which
  // talismans are free.
  mode_ = mode;
  panDecomposeSel_->setVisible(mode == Mode::Decompose);
  if (mode == Mode::Normal) picks_->stop();
  if (mode == Mode::Decompose) picks_->start();
  if (mode == Mode::Lock) {
    // Locking starts with the locked talismans already picked, so that lockChosen can find out by
    // comparison what the player has changed. Only those of the present tab count.
    std::set<std::int64_t> locked;
    for (const TalismanData& talisman : findTalismans()) {
      if (talisman.is_lock) locked.insert(talisman.id);
    }
    picks_->start(locked);
  }
  show();
}

void TalismanBagUI::beginToDecompose() {
  // Looks at the present tab alone: an empty kind gives the tip and keeps the mode, even if the
  // bag holds others.
  if (findTalismans().empty()) return Game->tipMsg(stringCfgCom.content("talisman_tips_26"));
  setMode(Mode::Decompose);
}

// --- what shows ---

std::vector<TalismanData> TalismanBagUI::findTalismans() const {
  // A copy, so that filtering and sorting leave the database's own list alone.
  std::vector<TalismanData> talismans = Game->talismanDB->getTailsmanList();
  if (pos_ != 0) {
    std::erase_if(talismans, [this](const TalismanData& talisman) { return talisman.pos != pos_; });
  }
  TalismanDB::sortTalismanList(talismans);
  return talismans;
}

Pickable TalismanBagUI::pickableOf(const TalismanData& talisman) const {
  // In Lock mode every talisman can be picked, deployed or not; otherwise its own isFree decides.
  return {.id = talisman.id, .group = talisman.star, .isFree = mode_ == Mode::Lock || talisman.isFree()};
}

std::vector<Pickable> TalismanBagUI::findPickables() const {
  std::vector<Pickable> things;
  for (const TalismanData& talisman : findTalismans()) things.push_back(pickableOf(talisman));
  return things;
}

void TalismanBagUI::show() {
  const std::vector<TalismanData> talismans = findTalismans();
  // The count is for the whole bag: with 40 talismans, 10 of them on this tab, the text still gets
  // 40.
  const TalismanDB& all = *Game->talismanDB;
  write(*root_,
        {{"panMain/txtMaxNum",
          stringCfgCom.contentfmt("talisman_tips_31", all.getTailsmanList().size(), all.getMaxNum())}});
  get<Widget>(*root_, "panMain/pnlNormal").setVisible(mode_ == Mode::Normal);
  get<Widget>(*root_, "panMain/pnlLock").setVisible(mode_ == Mode::Lock);
  get<Widget>(*root_, "panMain/pnlDecompose").setVisible(mode_ == Mode::Decompose);
  if (mode_ == Mode::Decompose) picks_->showGroups();
  lv_->setVisible(!talismans.empty());
  // A cell without a talisman hides only its content. showCell turns that on again, so a cell can
  // go from empty to filled.
  const auto showEmpty = [](Widget& cell) { get<Widget>(cell, "panShow").setVisible(false); };
  showList(*lv_, *panItem_, talismans,
           {this, [this](Widget& cell, const TalismanData& talisman) { showCell(cell, talisman); }},
           {.perRow = 5, .empty = {this, showEmpty}, .hint = panTips_.get()});
}

void TalismanBagUI::showCell(Widget& cell, const TalismanData& talisman) {
  auto& shown = get<Widget>(cell, "panShow");
  shown.setVisible(true);
  showTalisman(shown, talisman);
  // In Lock mode neither mark shows, as the boxes tell what is locked. In the other modes the lock
  // goes before the fight: a locked talisman that is deployed shows only imgLock.
  const bool isMarked = mode_ != Mode::Lock;
  get<Widget>(shown, "imgLock").setVisible(isMarked && talisman.is_lock);
  // is_deploy leaves one of the map teams out, so DeployDB is asked too.
  const bool fights = talisman.is_deploy || Game->deployDB->checkTalismanIsInDeploy(talisman.id);
  get<Widget>(shown, "imgFight").setVisible(isMarked && fights && !talisman.is_lock);
  picks_->showBox(shown, pickableOf(talisman));
  // Keeps the id and not the reference, which leads into a list that is gone once show returns.
  bindClickFunc(shown, {this, [id = talisman.id] { Game->talismanCom->openTalismanDetailUI(id); }});
}

// --- what is done with those that are chosen ---

void TalismanBagUI::lockChosen() {
  const std::vector<std::int64_t> chosen = picks_->getChosen();
  TalismanCom::Ids toLock;
  TalismanCom::Ids toUnlock;
  for (const TalismanData& talisman : findTalismans()) {
    const bool isChosen = std::ranges::find(chosen, talisman.id) != chosen.end();
    // Only differences are collected: if A and B are locked and the player leaves B and C picked,
    // C goes to toLock and A to toUnlock, while B is in neither.
    if (isChosen != talisman.is_lock) (isChosen ? toLock : toUnlock).push_back(talisman.id);
  }
  setMode(Mode::Normal);
  // An unchanged choice sends nothing at all. When both lists have entries, two requests go out.
  if (!toLock.empty()) Game->talismanCom->reqLockTalisman(toLock);
  if (!toUnlock.empty()) Game->talismanCom->reqUnlockTalisman(toUnlock);
}

void TalismanBagUI::decomposeChosen() {
  const std::vector<std::int64_t> chosen = picks_->getChosen();
  // Without a choice the player stays in Decompose mode. Otherwise the ids go to the tips screen,
  // and nothing is sent to the server from here.
  if (chosen.empty()) return;
  Game->talismanCom->openTalismanDecomposeTipsUI(chosen);
  setMode(Mode::Normal);
}

}  // namespace

static const ScreenEntry talismanBagUIEntry("ui.talisman.TalismanBagUI", "TalismanBagUI",
                                            [] { Game->talismanCom->openTalismanBagUI(); });

void TalismanCom::openTalismanBagUI(int pos) { std::make_shared<TalismanBagUI>(pos)->addToScene(); }
