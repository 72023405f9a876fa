#include "config/GameSystemConfig.h"
#include "server/Feature.h"

using engine::Value;

namespace server {
namespace {

/// Opens every system that the client leaves to the server.
class Systems : public Feature {
 public:
  explicit Systems(GameServer& server) : Feature(server) { commands<Systems>({{11040, &Systems::list}}); }

 private:
  Value list(Player&, const Value&) {
    Value::List ids;
    for (const std::int64_t id : GameSystemConfig.getIds()) {
      if (GameSystemConfig.from_server(id) > 0) ids.push_back(id);
    }
    return Value::record({{"func_list", ids}});
  }
};

const FeatureEntry<Systems> featureEntry;

}  // namespace
}  // namespace server
