/*
 * Remembers each player's progress through his guides in a kept Guidance record. The steps are
 * whatever value the client last sent, handed back unread, while the finished series are gathered
 * in a set that begin() fills at once for those who are no newcomers and complete() extends one by
 * one.
 */
#include <set>

#include "config/GuideConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

struct Guidance {
  Value steps = Value::List{};
  std::set<std::int64_t> completed;  // series
};
KEPT(Guidance, steps, completed)

/// Where each player is with his guides.
class Guides : public Feature {
 public:
  explicit Guides(GameServer& server) : Feature(server) {
    commands<Guides>({
        {Cmd::get_guide_info, &Guides::tell},
        {Cmd::update_guide_info, &Guides::keepSteps},
        {Cmd::close_guide, &Guides::complete},
    });
  }

  /// Whoever began far on needs no guide.
  void begin(Player& player) override {
    if (player.isNewcomer) return;
    // Several steps may belong to one series; the set takes the series once, however many rows
    // name it.
    for (const GuideConfigRow& step : GuideConfig.getRows()) {
      player.of<Guidance>().completed.insert(step.belong);
    }
  }

 private:
  static Value listCompleted(Player& player) {
    const auto& completed = player.of<Guidance>().completed;
    return Value::List(completed.begin(), completed.end());
  }

  Value tell(Player& player, const Value&) {
    return Value::record({{"value", player.of<Guidance>().steps}, {"finished", listCompleted(player)}});
  }

  Value keepSteps(Player& player, const Value& request) {
    // The new value replaces the old one whole, so the client has to send everything it wants
    // back.
    player.of<Guidance>().steps = request["value"];
    return code(0);
  }

  Value complete(Player& player, const Value& request) {
    player.of<Guidance>().completed.insert(request["series"].toInt());
    return Value::record({{"finished", listCompleted(player)}});
  }
};

const FeatureEntry<Guides> guidesEntry;

}  // namespace
}  // namespace server
