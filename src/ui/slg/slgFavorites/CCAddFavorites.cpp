/*
 * Lets the player name a place of the world map, pick its kind and send it as a bookmark.
 * openSlgAddFavoriteUI decides whether this adds or changes one, and hands the dialog a name to
 * begin with, the tile and the operation; the last two stay fixed while it is open. The boxes only
 * set the kind. Nothing is sent until confirm has checked the name and the room, and then the
 * dialog closes without waiting for a reply.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/TextField.h"
#include "framework/RadioDecorator.h"
#include "framework/TextInput.h"
#include "framework/Texts.h"
#include "types/SlgType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgFavorites/ShareTile.h"

using engine::get;
using engine::TextField;

namespace {

/// Marks a place of the world map, or changes what the player has called it. The boxes' tags are the kinds of
/// bookmarks; whatever it was before, it begins as a plain one.
class CCAddFavorites : public UIer {
 public:
  CCAddFavorites(int pos, const std::string& name, int operation)
      : UIer("CCAddFavorites", Game->slgCom), pos_(pos), operation_(operation) {
    loadFullCsb("ui/slg/slgFavorites/CCAddFavorites.csb");
    setViewType(ViewType::partScr);
    bindWidgetList(*root_, {
                               {"panMain/btnShare", {this, [pos] { shareTile(pos); }}},
                               {"panMain/btnSure", {this, [this] { confirm(); }}},
                           });
    const SlgGrid tile = convertKeyToGrid(pos);
    write(*root_, {{"panMain/labPos", stringCfgCom.contentfmt("slg_pos", tile.x, tile.y)}});
    auto& field = get<TextField>(*root_, "panMain/tfName");
    TextInput::of(field);
    field.setString(name);
    const auto choose = [this](engine::CheckBox& chosen, bool) { kind_ = chosen.getTag(); };
    RadioDecorator::decorate(get<engine::Widget>(*root_, "panMain/panType"), {.callback = {this, choose}})
        .setRadioSelected("cb_1");
  }

 private:
  void confirm() {
    const std::string name = get<TextField>(*root_, "panMain/tfName").getString();
    const auto held = std::ssize(Game->slgCom->getFavoriteList());
    // Only a new bookmark needs room: with a limit of 50 and 50 held, ADD is turned away but
    // CHANGE still goes through.
    const bool isFull = operation_ == E_BOOKMARK_OPT::ADD && held >= SlgBookmarks::getAddFavoriteMax();
    if (name.empty()) return Game->tipMsg(stringCfgCom.content("slg_add_favorite_empty"));
    if (isFull) return Game->tipMsg(stringCfgCom.content("slg_add_favorite_full"));
    Game->slgCom->reqAddFavorite(operation_, pos_, name, kind_);
    destroy();
  }

  const int pos_;
  const int operation_;
  int kind_ = 0;
};

}  // namespace

static const ScreenEntry ccAddFavoritesEntry("ui.slg.slgFavorites.CCAddFavorites", "CCAddFavorites", [] {
  Game->slgCom->openSlgAddFavoriteUI(Game->slgCom->getSelfPos(), stringCfgCom.content("slg_castle_title"));
});

void SlgBaseCom::openSlgAddFavoriteUI(int pos, const std::string& name, std::optional<int> operation) {
  const auto known = std::ranges::find(getFavoriteList(), pos, &Bookmark::pos);
  // A caller that names the operation gets it, with its own name unaltered. Otherwise a tile
  // already in the list opens as CHANGE under its stored name, and an unlisted one as ADD under
  // the name passed in.
  const bool isKnown = !operation && known != getFavoriteList().end();
  std::make_shared<CCAddFavorites>(pos, isKnown ? known->mark_name : name,
                                   operation.value_or(isKnown ? E_BOOKMARK_OPT::CHANGE : E_BOOKMARK_OPT::ADD))
      ->addToScene();
}
