/*
 * Keeps one slogan for a player, an id with its words, and serves two commands on it: one reads it
 * back, the other replaces both parts at once with what the request holds. The defaults are id 1
 * and no words.
 */
#include <string>

#include "server/Feature.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

/// What players call out in the rank arena.
class Arena : public Feature {
 public:
  explicit Arena(GameServer& server) : Feature(server) {
    commands<Arena>({{26021, &Arena::tellSlogan}, {26022, &Arena::setSlogan}});
  }

 private:
  struct Slogan {
    int id = 1;
    std::string words;
  };

  Value tellSlogan(Player& player, const Value&) {
    const Slogan& slogan = player.of<Slogan>();
    return Value::record({{"id", slogan.id}, {"words", slogan.words}});
  }

  Value setSlogan(Player& player, const Value& request) {
    player.of<Slogan>() = {request["id"].toInt<int>(), request["words"].toText()};
    return code(0);
  }
};

const FeatureEntry<Arena> featureEntry;

}  // namespace
}  // namespace server
