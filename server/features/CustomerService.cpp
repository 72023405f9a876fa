#include "lib/protocol/Commands.h"
#include "server/Feature.h"

using engine::Value;

namespace server {
namespace {

/// Knows where players are helped. Nobody waits for them on this computer.
class CustomerService : public Feature {
 public:
  explicit CustomerService(GameServer& server) : Feature(server) {
    commands<CustomerService>({{Cmd::customer_service_url, &CustomerService::tellAddress}});
  }

 private:
  Value tellAddress(Player&, const Value&) {
    return Value::record({{"url", "http://localhost/customer-service"}});
  }
};

const FeatureEntry<CustomerService> customerServiceEntry;

}  // namespace
}  // namespace server
