/*
 * Lists the player's bookmarks with figure, level and position, and lets each be shared, edited or
 * removed. A tab sets the kind and redraws; SLG_FAVORITE_UPDATE redraws too. The rows are built
 * from the list in slgCom at each draw, and the screen itself remembers only the chosen kind. The
 * buttons just send requests or open a dialog, and leave the rows as they are until that event
 * comes.
 */
#include <vector>

#include "GameClass.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/PositionLink.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/WorldUnit.h"
#include "ui/slg/slgFavorites/ShareTile.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The player's bookmarks, of one kind or all. The tabs' tags are the kinds.
class CCSlgFavorites : public UIer {
 public:
  CCSlgFavorites();

 private:
  void showPage();
  void showBookmark(Widget& cell, const Bookmark& bookmark);

  // Has to equal the tag of the tab that shows everything and differ from the kinds of bookmarks,
  // or that tab would filter too.
  static constexpr int kAll = 3;
  int kind_ = kAll;
};

CCSlgFavorites::CCSlgFavorites() : UIer("CCSlgFavorites", Game->slgCom) {
  loadFullCsb("ui/slg/slgFavorites/CCSlgFavorites.csb");
  const auto choose = [this](engine::CheckBox& tab, bool) {
    kind_ = tab.getTag();
    showPage();
  };
  RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}})
      .setRadioSelected("cb_1", false);
  redrawOn({{{GlobalEvent::SLG_FAVORITE_UPDATE}, [this] { showPage(); }}});
}

void CCSlgFavorites::showPage() {
  const std::vector<Bookmark>& all = Game->slgCom->getFavoriteList();
  std::vector<Bookmark> shown = all;
  // Filters a copy, so the stored list stays whole and the count still tells all: with 12
  // bookmarks, 4 of them of kind 1, that tab shows 4 rows and a count of 12.
  std::erase_if(shown, [this](const Bookmark& each) { return kind_ != kAll && each.type != kind_; });
  write(*root_, {{"panMain/txtCount", stringCfgCom.contentfmt("slg_favorite_num", all.size(),
                                                              SlgBookmarks::getAddFavoriteMax())}});
  const auto show = [this](Widget& cell, const Bookmark& bookmark) {
    showBookmark(get<Widget>(cell, "row"), bookmark);
  };
  showList(get<engine::ScrollView>(*root_, "panMain/scvList"), get<Widget>(*root_, "panMain/panItem"), shown,
           {this, show}, {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
}

// Mines and monsters are looked up in their tables by id, while a castle's id already is its
// level. Other kinds have none and give 0.
std::int64_t levelOf(const Bookmark& bookmark) {
  switch (bookmark.opp_type) {
    case SLG_UNIT_TYPE::Mine:
      return WorldMineConfig.lv(bookmark.id);
    case SLG_UNIT_TYPE::Monster:
      return WorldMonsterConfig.lv(bookmark.id);
    case SLG_UNIT_TYPE::Castle:
      return bookmark.id;
    default:
      return 0;
  }
}

void CCSlgFavorites::showBookmark(Widget& cell, const Bookmark& bookmark) {
  // The buttons are tapped after this call has returned, and the bookmark belongs to a list local
  // to showPage. So they capture the position or a whole copy, and not the reference.
  const int pos = bookmark.pos;
  const auto remove = [pos] {
    Game->slgCom->ask(Game->slgCom,
                      {.text = [] { return stringCfgCom.content("slg_del_confirm"); },
                       .send = [pos] { Game->slgCom->reqAddFavorite(E_BOOKMARK_OPT::REMOVE, pos); },
                       .command = Cmd::change_bookmark});
  };
  const auto edit = [bookmark] {
    Game->slgCom->openSlgAddFavoriteUI(bookmark.pos, bookmark.mark_name, E_BOOKMARK_OPT::CHANGE);
  };
  bindWidgetList(cell, {
                           {"panButtons/btnShare", {this, [pos] { shareTile(pos); }}},
                           {"panButtons/btnEdit", {this, edit}},
                           {"panButtons/btnDel", {this, remove}},
                       });
  // A cave is drawn as Empty, though its id is passed on all the same.
  const bool hasFigure = bookmark.opp_type != SLG_UNIT_TYPE::Cave;
  updateWidgetByUnitInfo(get<Widget>(cell, "panFigure"),
                         {.opp_type = hasFigure ? bookmark.opp_type : +SLG_UNIT_TYPE::Empty,
                          .id = bookmark.id,
                          .totle_prosperity = 1});
  write(cell, {{"labName", bookmark.mark_name},
               {"labLv", stringCfgCom.contentfmt("common_lv3", levelOf(bookmark))}});
  showPositionLink(get<engine::Text>(cell, "labPos"), pos);
}

}  // namespace

static const ScreenEntry ccSlgFavoritesEntry("ui.slg.slgFavorites.CCSlgFavorites", "CCSlgFavorites",
                                             [] { Game->slgCom->openSlgFavoriteListUI(); });

void SlgBaseCom::openSlgFavoriteListUI() { std::make_shared<CCSlgFavorites>()->addToScene(); }
