/*
 * Draws a tree of technologies as a scrolling list of rows, each with up to three places, and lets
 * the player open or finish a research from it. A technology may appear at several places, each
 * for its own range of levels, and holds() decides which one its current level belongs to. The
 * constructor fills the list and then scrolls to the place that findFocus() names. After that,
 * queue and building events, and time while a research runs, draw the rows again from the city's
 * data, so the places keep no state of their own.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SlgTechLvConfig.h"
#include "config/SlgTechTreeConfig.h"
#include "config/VipConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Pointer.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/JobRow.h"
#include "ui/mainhall/UpgradeRules.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/component/RecordList.h"

using E_UPGRADE_KIND::TECH;
using engine::get;
using engine::Widget;

namespace {

/// One to three places side by side, each for some levels of a technology.
using TreeRow = std::vector<TechCell>;

// The lower end belongs to the range, the upper one doesn't: a place from 0 to 4 holds levels 0 to
// 3, and level 4 falls to a place that begins at 4. So adjoining places never both hold the same
// level, and a place doesn't hold a level that completes it.
bool holds(const TechCell& cell, int technology, int level) {
  return cell.id == technology && cell.from <= level && level < cell.to;
}

/// One of the two trees of technologies, from its root on top.
class CCBuildingTechTree : public UIer {
 public:
  /// A finger points at the technology, when one is given.
  CCBuildingTechTree(int tree, const TechData& meant);

 private:
  void onSecondEvent() override;
  TechData findFocus() const;
  void showTree();
  void showRow(Widget& row, const TreeRow& cells, std::size_t index);
  void showCell(Widget& place, const TechCell& cell);
  void showQueue();
  void onTap(const TechCell& cell);

  const int tree_;
  // Where the finger points. An id of 0 means nowhere, and the first tap on a place sets it so.
  TechData meant_;
  std::vector<std::shared_ptr<Widget>> models_;  // by the number of places
  std::shared_ptr<engine::ScrollView> scv_;
};

CCBuildingTechTree::CCBuildingTechTree(int tree, const TechData& meant)
    : UIer("CCBuildingTechTree", Game->ccBuildingCom), tree_(tree), meant_(meant) {
  loadFullCsb("ui/mainhall/CCBuildingTechTree.csb");
  // Captures nothing of the panel; the number of extra places is read at the tap, so a purchase
  // made meanwhile counts.
  const auto buyPlace = [] {
    const std::int64_t places = Game->slgCom->getParams().tech_queue;
    Game->tinyCom->openBuyTimesByVipPrvge(
        E_VIP_PRVGE_TYPE::SLG_PRV, city().getQueue(TECH).kind().vipPlaces, places, {},
        {stringCfgCom.content("slg_building_tips"), {}, stringCfgCom.content("slg_building_tips1")});
  };
  bindWidgetList(*root_, {{"panMain/scv", scv_}, {"panMain/panQueue/btnAdd", {this, buyPlace}}});
  // Kept as shared pointers, so that modelOf() can hand out a row model whenever the list asks for
  // one.
  for (Widget* model : engine::family<Widget>(*root_, "panMain/pan_")) {
    models_.push_back(std::static_pointer_cast<Widget>(model->shared_from_this()));
  }
  write(*root_,
        {{"panMain/txtTitle", stringCfgCom.content(tree == 1 ? "slg_tech_tree1" : "slg_tech_tree2")}});

  // The list must have its rows before it can jump to one of them.
  showTree();
  const auto& rows = SlgTechTreeConfig.TechTypeList(tree_);
  const TechData focus = findFocus();
  const auto found = std::ranges::find_if(rows, [&](const TreeRow& row) {
    return std::ranges::any_of(row, [&](const TechCell& cell) { return holds(cell, focus.id, focus.lv); });
  });
  // The focus may belong to the other tree, as when a research is running there. Then no row fits,
  // and the list stays where it is.
  if (found != rows.end()) {
    CellWindow::of(*scv_)->jumpToItem(static_cast<std::size_t>(found - rows.begin()), 0.5F);
  }
  // A change in the queue is in both groups, because it alters the places as well as the number of
  // jobs.
  redrawOn({
      {{GlobalEvent::ON_TECH_QUEUE_UPDATE, GlobalEvent::ON_BUILDING_UPDATE}, [this] { showTree(); }},
      {{GlobalEvent::ON_TECH_QUEUE_UPDATE, GlobalEvent::ON_SLG_PARAMS_CHANGE}, [this] { showQueue(); }},
  });
  scheduleUpdate();
}

void CCBuildingTechTree::onSecondEvent() {
  // Without a running research nothing in the rows changes with time alone.
  if (!city().getQueue(TECH).getProcessingList().empty()) showTree();
}

/// What the player is meant to see, what he researches, or the last place that he has reached.
TechData CCBuildingTechTree::findFocus() const {
  if (meant_.id != 0) return meant_;
  const auto& jobs = city().getQueue(TECH).getJobs();
  if (!jobs.empty()) return city().getTechData(jobs.front().id);
  // The loop doesn't stop at a match, so the last row that is unlocked wins. Only the first place
  // of a row is tested. If none is unlocked, the result is an empty focus.
  TechData reached;
  for (const TreeRow& row : SlgTechTreeConfig.TechTypeList(tree_)) {
    if (isTechUnlocked(row.front().id, row.front().from)) reached = {row.front().id, row.front().from};
  }
  return reached;
}

void CCBuildingTechTree::showTree() {
  // A row with two places takes the second model, at index 1. A row with more places than there
  // are models gets none.
  const auto modelOf = [this](const TreeRow& row) {
    return row.size() <= models_.size() ? models_[row.size() - 1] : nullptr;
  };
  const auto fill = [this](Widget& row, const TreeRow& cells, std::size_t index) {
    showRow(row, cells, index);
  };
  // Lets a guide find the row of a technology by its id, even if the row isn't on the screen.
  const auto hasGuide = [](const TreeRow& row, const engine::Value& id) {
    return std::ranges::any_of(row, [&id](const TechCell& cell) { return id == engine::Value(cell.id); });
  };
  showList<TreeRow>(*scv_, {this, modelOf}, SlgTechTreeConfig.TechTypeList(tree_), {this, fill})
      .setGuide(hasGuide);
}

/// Lines lead on to the next row. They are faint until something of it can be researched.
void CCBuildingTechTree::showRow(Widget& row, const TreeRow& cells, std::size_t index) {
  const auto places = engine::family<Widget>(row, "item");
  // The smaller number counts, so a model and a row that differ in size don't lead past the end of
  // either.
  for (std::size_t i = 0; i < std::min(places.size(), cells.size()); ++i) showCell(*places[i], cells[i]);

  const auto& rows = SlgTechTreeConfig.TechTypeList(tree_);
  auto& lines = get<Widget>(row, "lines");
  // The last row leads nowhere. With 5 rows, index 4 gives 5 < 5, so its lines are hidden, and the
  // return keeps rows[index + 1] within range.
  lines.setVisible(index + 1 < rows.size());
  if (!lines.isVisible()) return;
  const TreeRow& next = rows[index + 1];
  const bool leadsOn =
      std::ranges::any_of(next, [](const TechCell& cell) { return isTechUnlocked(cell.id, cell.from); });
  lines.setOpacity(leadsOn ? 255 : 90);
  // Of each group of lines just the one for the given count is shown. From a row with one place to
  // a row with three, that is the first of "from" and the third of "across" and "to".
  const auto showOnly = [&lines](const char* name, std::size_t count) {
    const auto groups = engine::family<Widget>(lines, name);
    for (std::size_t i = 0; i < groups.size(); ++i) groups[i]->setVisible(i + 1 == count);
  };
  showOnly("from", cells.size());
  showOnly("across", std::max(cells.size(), next.size()));
  showOnly("to", next.size());
}

void CCBuildingTechTree::showCell(Widget& place, const TechCell& cell) {
  const TechData data = city().getTechData(cell.id);
  // A place from 4 to 8 reads 4/8 for a technology at level 2, and 8/8 for one at level 9.
  const int level = std::clamp(data.lv, cell.from, cell.to);
  const std::int64_t lvid = getTechLvid(cell.id, level);
  // A level beyond the start shows that the place was open already, so the conditions are checked
  // only when it hasn't been begun.
  const bool isOpen = data.lv > cell.from || isTechUnlocked(cell.id, cell.from);
  // Several places can share a technology. Only the one that holds its present level may show the
  // job and the effect; otherwise one research would appear to run in all of them.
  const bool isPresent = holds(cell, data.id, data.lv);
  const bool isRunning = isPresent && city().getQueue(TECH).getState(cell.id) == E_BUILDING_STATE::PROCESSING;
  get<engine::ImageView>(place, "imgIcon").loadTexture(SlgTechLvConfig.imgName(lvid));
  setGray(get<Widget>(place, "imgIcon"), !isOpen);
  get<Widget>(place, "imgLock").setVisible(!isOpen);
  write(place,
        {{"txtName", SlgTechLvConfig.name(lvid)}, {"txtLv", engine::formatText("%d/%d", level, cell.to)}});
  // The other places pass 0 instead of an id, so that no technology's job is drawn there.
  showJob(get<Widget>(place, "panJob"), TECH, isPresent ? cell.id : 0);
  showEffect(get<Widget>(place, "panEffect"), "tech_up", isRunning);
  showPointer(get<Widget>(place, "panGuide"), meant_.id != 0 && holds(cell, meant_.id, meant_.lv));
  place.setExData(guideKey, cell.id);
  bindClickFunc(place, {this, [this, cell] { onTap(cell); }});
}

/// What has come to its end is finished first.
void CCBuildingTechTree::onTap(const TechCell& cell) {
  const UpgradeQueue& queue = city().getQueue(TECH);
  meant_ = {};
  // Takes the finger away now that meant_ is empty, before another panel opens on top.
  showTree();
  // A job can still count as running when its time is up. A tap then completes it instead of
  // opening the details.
  const bool isOver =
      queue.getState(cell.id) == E_BUILDING_STATE::PROCESSING && queue.getTime(cell.id).left <= 0;
  if (isOver) {
    city().hurryUpgrade(TECH, cell.id);
  } else {
    city().openTechLevelUpPanel(cell);
  }
}

void CCBuildingTechTree::showQueue() {
  const UpgradeQueue& queue = city().getQueue(TECH);
  const std::int64_t more = Game->slgCom->getParams().tech_queue;
  // One place is there from the start, so with 1 extra the text tells of 2 in all.
  write(*root_, {{"panMain/panQueue/txt",
                  stringCfgCom.contentfmt("slg_tech_queue", queue.getJobs().size(), more + 1)}});
  // A level is worth offering only if it is above the player's own and brings more extra places
  // than he has. With 1 extra, a higher level that brings 2 keeps the button visible; if none
  // brings more, it is hidden.
  const auto givesMore = [&](std::int64_t level) {
    return level > Game->playerDB->getVip() &&
           VipConfig.findPrvgeCount(level, E_VIP_PRVGE_TYPE::SLG_PRV, queue.kind().vipPlaces) > more;
  };
  get<Widget>(*root_, "panMain/panQueue/btnAdd")
      .setVisible(std::ranges::any_of(VipConfig.getMinSortIds(), givesMore));
}

}  // namespace

static const ScreenEntry ccBuildingTechTreeEntry("ui.mainhall.CCBuildingTechTree", "CCBuildingTechTree",
                                                 [] { Game->ccBuildingCom->openTechTreePanel(2); });

// A technology of 0 opens the tree without a finger, and findFocus() then chooses the place by
// itself.
void CCBuildingCom::openTechTreePanel(int tree, int technology, int level) {
  std::make_shared<CCBuildingTechTree>(tree, TechData{technology, level})->addToScene();
}
