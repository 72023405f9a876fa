/*
 * Keeps the map tiles that a player has marked, and tells his client what changes. The marks are
 * stored with the player, at most one for each tile, as the position is the key. `list` sends them
 * whole; `change` adds, alters or removes one and pushes just that difference before it answers.
 * What stands on a tile is looked up when a mark is sent and is not stored.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "server/World.h"
#include "server/world/Units.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

struct Bookmark {
  int pos = 0;
  std::string name;
  int type = 0;
};
KEPT(Bookmark, pos, name, type)
struct Bookmarks {
  std::vector<Bookmark> all;
};
KEPT(Bookmarks, all)

/// Tiles of the world map that players want to find again.
class BookmarkKeeper : public Feature {
 public:
  explicit BookmarkKeeper(GameServer& server) : Feature(server) {
    commands<BookmarkKeeper>(
        {{Cmd::bookmarks, &BookmarkKeeper::list}, {Cmd::change_bookmark, &BookmarkKeeper::change}});
  }

 private:
  // Removed marks are named by position alone, changed ones come as whole records.
  static void push(Player& player, Value::List gone, Value::List changed) {
    player.push(Cmd::bookmark_changes,
                Value::record({{"del", std::move(gone)}, {"list", std::move(changed)}}));
  }

  /// With what stands there now.
  Value describe(const Bookmark& bookmark) {
    const Value unit = describeUnit(server_.world, bookmark.pos);
    return Value::record({{"pos", bookmark.pos},
                          {"mark_name", bookmark.name},
                          {"type", bookmark.type},
                          {"opp_type", unit["opp_type"]},
                          {"id", unit["id"]}});
  }

  Value list(Player& player, const Value&) {
    Value::List records;
    for (const Bookmark& bookmark : player.of<Bookmarks>().all) records.push_back(describe(bookmark));
    return Value::record({{"list", std::move(records)}});
  }

  Value change(Player& player, const Value& request) {
    auto& bookmarks = player.of<Bookmarks>().all;
    const int pos = request["pos"].toInt<int>();
    const auto [x, y] = convertKeyToGrid(pos);
    // Points into the list, so it must be used before anything is added or removed.
    const auto known = std::ranges::find(bookmarks, pos, &Bookmark::pos);
    const bool isKnown = known != bookmarks.end();
    const auto operation = request["opt"].toInt();
    if (!isSlgGrid(x, y)) return code(kFailed);
    if (operation == E_BOOKMARK_OPT::REMOVE) {
      if (!isKnown) return code(kFailed);
      bookmarks.erase(known);
      push(player, {pos}, {});
      return code(0);
    }
    const Bookmark now{pos, request["name"].toText(), request["type"].toInt<int>()};
    // CHANGE needs a mark that exists, adding needs a free tile. Adding on a marked tile makes
    // both sides of the comparison true and false in turn, and fails, so no tile is marked twice.
    if (now.name.empty() || isKnown != (operation == E_BOOKMARK_OPT::CHANGE)) return code(kFailed);
    // The limit counts for new marks only; with a full list the old ones can still be changed.
    if (isKnown) {
      *known = now;
    } else if (std::ssize(bookmarks) < SystemParamConfig.value(130).toInt()) {
      bookmarks.push_back(now);
    } else {
      return code(kFailed);
    }
    push(player, {}, {describe(now)});
    return code(0);
  }
};

const FeatureEntry<BookmarkKeeper> bookmarkKeeperEntry;

}  // namespace
}  // namespace server
