/*
 * Gives the titles of some boards to those at the top. handOver() walks the boards and calls
 * crown() for each place with a title; crown() records the holder in `TitleHolders`, moves the
 * look over, sends letters and may announce the change. This runs at midnight, and on start only
 * while no holder is recorded.
 */
#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "config/LanguageConfig.h"
#include "config/RankConfig.h"
#include "config/TitleMangerConfig.h"
#include "server/Boards.h"
#include "server/Feature.h"
#include "server/Letters.h"
#include "server/Looks.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/CommType.h"

using engine::Value;

namespace server {
namespace {

struct TitleHolders {
  std::map<int, int> all;  // players, by their titles
};
KEPT(TitleHolders, all)

/// The first three of some boards bear titles, which go over to others at midnight.
class Titles : public Feature {
 public:
  explicit Titles(GameServer& server) : Feature(server) {
    eachMidnight(server, {this, [this] { handOver(); }});
  }

  /// Those who have lived here longest have earned theirs before.
  void onStart() override {
    if (holders().empty()) handOver();
  }

 private:
  std::map<int, int>& holders() const { return server_.of<TitleHolders>().all; }

  void handOver() {
    constexpr int kBoards[] = {8, 1, 2};  // those without a client wear what comes last
    for (const int board : kBoards) {
      const auto* const row = RankConfig.find(board);
      if (!row) continue;
      const std::vector<Standing> standings = standingsOf(server_, board);
      // A place in the standings picks the title at the same place in the row. If there are fewer
      // standings than titles, the remaining titles stay with whoever held them.
      for (std::size_t place = 0; place < std::min(standings.size(), row->title_id.size()); ++place) {
        const auto& titles = TitleMangerConfig.getRows();
        const auto title = std::ranges::find(titles, row->title_id[place], &TitleMangerConfigRow::title_id);
        if (title != titles.end()) crown(*standings[place].player, *title);
      }
    }
  }

  void crown(Player& player, const TitleMangerConfigRow& row) {
    const int title = static_cast<int>(row.title_id);
    const int former = std::exchange(holders()[title], player.id);
    // Set before the return below, so for a title kept as well: a neighbour who keeps that of
    // board 2 and gains one of board 1 must end up wearing that of board 2.
    if (server_.isNeighbour(player)) player.worn[E_ROLE_SHAPE_TYPE::TITLE] = title;
    if (former == player.id) return;
    if (Player* const before = server_.findPlayer(former)) {
      takeLook(*before, title);
      write(*before, row.lose_name, row.lose_mail);
    }
    giveLook(player, title);
    write(player, row.gain_name, row.gain_mail);
    // `former` is 0 for a title that nobody has held; its first holder isn't announced.
    if (row.lan_id == 0 || former == 0) return;
    server_.announce(LanguageConfig.content(row.lan_id), {nameOf(player)});
  }

  void write(Player& player, const std::string& title, const std::string& content) const {
    if (server_.isNeighbour(player)) return;
    deliver(player, {.title = title, .sender = "执事堂", .content = content}, server_.now());
  }
};

const FeatureEntry<Titles> titlesEntry;

}  // namespace
}  // namespace server
