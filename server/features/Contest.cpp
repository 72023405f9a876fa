#include "server/Feature.h"

using engine::Value;

namespace server {
namespace {

/// The contest over the caves. Nobody has opened one yet, so there are no conquerors.
class Contest : public Feature {
 public:
  explicit Contest(GameServer& server) : Feature(server) {
    commands<Contest>({
        {31300, &Contest::tell},
        {31303, &Contest::listConquests},
        {31350, &Contest::tellMine},
    });
  }

 private:
  Value tell(Player&, const Value&) {
    return Value::record({{"round", 1}, {"fl_state", 0}, {"open_list", Value::list({})}});
  }
  Value listConquests(Player&, const Value&) { return Value::record({{"fairy_land_info", Value::list({})}}); }
  Value tellMine(Player&, const Value&) {
    return Value::record({{"tdy_liked", 0}, {"fairy_land_player", Value::list({})}});
  }
};

const FeatureEntry<Contest> featureEntry;

}  // namespace
}  // namespace server
