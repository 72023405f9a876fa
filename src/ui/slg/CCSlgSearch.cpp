/*
 * Lets the player pick a kind and a level of target, asks the server for a place and shows it on
 * the map. The kind, the level and the remembered level are shared by all steps: a tap on a kind
 * sets the first and clears the last, then draws kinds and details again, while the slider writes
 * the level. The reply to a search either stores what was asked and moves the map, or clears the
 * stored search. The next screen begins with what is stored.
 */
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldMap.h"
#include "config/WorldSearchConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgTeam/MarchActions.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Finds the nearest monster or mine of a kind and level. Kinds that the castle's level doesn't unlock yet
/// can be looked at.
class CCSlgSearch : public UIer {
 public:
  CCSlgSearch();

 private:
  void showKinds();
  void showKind(Widget& cell, const WorldSearchConfigRow& kind);
  void showDetail();
  CountRange getLevels() const;
  void search();
  /// The player may have been told already.
  void onNothing(bool isTold);

  // kind_ has to be an id of the table, as the row found is used without a test.
  const WorldSearchConfigRow& getKind() const { return *WorldSearchConfig.find(kind_); }
  // Reaching the limit is enough: with a limit of 5, castle level 4 is locked and 5 is not.
  bool isLocked(const WorldSearchConfigRow& kind) const { return castleLevel_ < kind.dongfuLvLimit; }

  // Read once, so a castle that grows meanwhile counts only when the screen is opened anew.
  const int castleLevel_;
  int kind_ = 1;
  int level_ = 1;
  std::optional<int> remembered_;  // the level of the last search, until another kind is chosen
};

CCSlgSearch::CCSlgSearch()
    : UIer("CCSlgSearch", Game->slgCom),
      castleLevel_(Game->ccBuildingCom->getBuildingLv(
          Game->ccBuildingCom->getFirstBuildingId(E_BUILDING_TYPE::DONGFU))) {
  loadFullCsb("ui/slg/CCSlgSearch.csb");
  setViewType(ViewType::partScr);
  bindClickFunc(get<Widget>(*root_, "panMain/btnSearch"), {this, [this] { search(); }});
  // Comes before showKinds, which marks the kind in kind_.
  if (const auto& last = Game->slgCom->getLastSearchData()) {
    kind_ = last->id;
    remembered_ = last->lv;
  }
  showKinds();
  const auto& ids = WorldSearchConfig.getIds();
  // The list counts places and not ids: with ids 1, 2 and 5, kind 5 is at place 2. The cells have
  // to be there already, and ids and rows have to be in the same order.
  CellWindow::of(get<engine::ScrollView>(*root_, "panMain/scvKinds"))
      ->jumpToItem(static_cast<std::size_t>(std::ranges::find(ids, kind_) - ids.begin()));
  showDetail();
}

void CCSlgSearch::showKinds() {
  std::vector<const WorldSearchConfigRow*> kinds;
  for (const WorldSearchConfigRow& row : WorldSearchConfig.getRows()) kinds.push_back(&row);
  const auto show = [this](Widget& cell, const WorldSearchConfigRow* kind) {
    showKind(get<Widget>(cell, "panKind"), *kind);
  };
  showList(get<engine::ScrollView>(*root_, "panMain/scvKinds"), get<Widget>(*root_, "panMain/panItem"), kinds,
           {this, show})
      .setGuide(&WorldSearchConfigRow::id);
}

void CCSlgSearch::showKind(Widget& cell, const WorldSearchConfigRow& kind) {
  Widget& figure = get<Widget>(cell, "panFigure");
  const int id = static_cast<int>(kind.id);
  // Cells are filled again at each choice. The tag tells which kind the figure shows, so it is
  // built only when that changes.
  if (figure.getTag() != id) {  // the same one moves on
    figure.setTag(id);
    get<Widget>(figure, "ImgIcon").setVisible(!kind.icon.empty());
    // The cell may have shown another kind before, whose spine would stay beside the new figure.
    get<Widget>(figure, "panSpine").removeAllChildren();
    if (kind.icon.empty()) {
      showFigure(figure, kind.spine);
    } else {
      showPicture(figure, WorldSearchConfig.icon(id));
    }
  }
  setGray(figure, isLocked(kind));
  get<Widget>(cell, "imgLock").setVisible(isLocked(kind));
  get<Widget>(cell, "select").setVisible(kind.id == kind_);
  write(cell, {{"labName", kind.sName}});
  cell.setExData(guideKey, id);
  const auto choose = [this, id] {
    kind_ = id;
    remembered_.reset();
    showKinds();
    showDetail();
  };
  bindClickFunc(cell, {this, choose});
}

/// Begins with the strongest that the player can face, or the best that grows around his castle.
CountRange CCSlgSearch::getLevels() const {
  const WorldSearchConfigRow& kind = getKind();
  CountRange levels;
  if (kind.type == SLG_UNIT_TYPE::Monster) {
    levels.minNum = 1;
    levels.maxNum = static_cast<int>(SlgMonsterMaxLv[kind.sub_type]);
    // A player who can face level 34 still begins at 30 if the kind ends there.
    levels.nNum = std::min(Game->slgCom->getCanAckMaxMonsterLv(), levels.maxNum);
  } else {
    const std::int64_t around = getMineMaxLv(kind.sub_type, Game->slgCom->getSelfAreaId());
    levels.minNum = static_cast<int>(SlgMineMinLv[kind.sub_type]);
    levels.maxNum = static_cast<int>(SlgMineMaxLv[kind.sub_type]);
    // Never starts below the slider's lower end: a mine from level 3 on, with 2 as the best
    // around, begins at 3.
    levels.nNum = std::max({1, levels.minNum, static_cast<int>(around)});
  }
  return levels;
}

void CCSlgSearch::showDetail() {
  const WorldSearchConfigRow& kind = getKind();
  CountRange levels = getLevels();
  std::string tips;
  if (kind.type == SLG_UNIT_TYPE::Monster) tips = stringCfgCom.contentfmt("slg_search_tips1", levels.nNum);
  // Comes second, so that for a locked monster the castle level it needs replaces the advice.
  if (isLocked(kind)) tips = stringCfgCom.contentfmt("slg_search_tips3", kind.dongfuLvLimit);
  write(*root_, {{"panMain/labDesc", kind.desc}, {"panMain/labTips", tips}});
  get<Widget>(*root_, "panMain/btnSearch").setVisible(!isLocked(kind));
  // Comes after the tip, which keeps the advised level: with 12 advised and 9 remembered, the tip
  // says 12 and the slider begins at 9.
  if (remembered_) levels.nNum = *remembered_;
  // Copies the highest level, because levels is gone once this method returns.
  const auto onLevel = [this, most = levels.maxNum](int level) {
    level_ = level;
    write(*root_, {{"panMain/labLevel", engine::formatText("%d/%d", level, most)}});
  };
  Game->componentRender->renderSlider(get<Widget>(*root_, "panMain/panSlider"), levels, {this, onLevel});
}

void CCSlgSearch::search() {
  const WorldSearchConfigRow& kind = getKind();
  // What was asked is copied now, so moving the slider before the reply doesn't change what gets
  // stored.
  const auto onReply = [this, asked = SlgBookmarks::Search{kind_, level_}](const Value& reply) {
    // 0 covers both a refusal and a search without a find; only the refusal counts as told.
    const int pos = isRefused(reply) ? 0 : reply["pos"].toInt<int>();
    if (pos == 0) return onNothing(isRefused(reply));
    Game->slgCom->setLastSearchData(asked);
    // The way there closes all screens, and he may have opened another one meanwhile.
    if (Game->uiManager->isShow(getClassName())) showOnMap(pos, {.atOnce = true});
  };
  Game->slgCom->reqWorldSearch(static_cast<int>(kind.type), static_cast<int>(kind.sub_type), level_,
                               {this, onReply});
}

void CCSlgSearch::onNothing(bool isTold) {
  constexpr double kRest = 1;
  if (!isTold) Game->tipMsg(stringCfgCom.content("slg_search_tips2"));
  // Keeps the player from sending the same request again at once.
  delayButtonTouch(get<Widget>(*root_, "panMain/btnSearch"), kRest);
  Game->slgCom->setLastSearchData({});
}

}  // namespace

static const ScreenEntry ccSlgSearchEntry("ui.slg.CCSlgSearch", "CCSlgSearch",
                                          [] { Game->slgCom->openSlgSearchUI(); });

void SlgBaseCom::openSlgSearchUI() { std::make_shared<CCSlgSearch>()->addToScene(); }
