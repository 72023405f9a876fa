#include "server/Feature.h"

using engine::Value;

namespace server {
namespace {

/// Everybody has seen the opening, and no other story is due.
class Story : public Feature {
 public:
  explicit Story(GameServer& server) : Feature(server) {
    commands<Story>({{11051, &Story::tellProgress}, {11052, &Story::tellNext}});
  }

 private:
  static constexpr int kOpening = 1001;

  Value tellProgress(Player&, const Value&) { return Value::record({{"id", kOpening}}); }
  Value tellNext(Player&, const Value&) { return Value::record({{"id", 0}}); }
};

const FeatureEntry<Story> featureEntry;

}  // namespace
}  // namespace server
