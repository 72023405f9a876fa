#include "server/Player.h"

#include "server/Session.h"

using engine::Value;

namespace server {
namespace {

constexpr int kKick = 10007;
constexpr int kAmounts = 11001;

Value describe(const std::pair<int, int>& kind, std::int64_t number, int source = 0) {
  return Value::record(
      {{"type", kind.first}, {"subtype", kind.second}, {"value", number}, {"source", source}});
}

}  // namespace

void Player::push(int command, const Value& record) const {
  if (session) session->send(command, 0, record);
}

void Player::kick(int reason) {
  push(kKick, Value::record({{"reason", reason}}));
  if (session) session->close();
}

std::int64_t Player::has(int type, int subtype) const {
  const auto found = amounts_.find({type, subtype});
  return found == amounts_.end() ? 0 : found->second;
}

bool Player::change(const std::vector<Amount>& amounts, int sign, int source) {
  auto after = amounts_;
  for (const Amount& amount : amounts) {
    if ((after[{amount.type, amount.subtype}] += sign * amount.number) < 0) return false;
  }
  amounts_ = std::move(after);
  Value::List changed;
  for (const Amount& amount : amounts) {
    changed.push_back(describe({amount.type, amount.subtype}, has(amount.type, amount.subtype), source));
  }
  push(kAmounts, Value::record({{"attr_list", changed}}));
  return true;
}

Value Player::listAmounts() const {
  Value::List list;
  for (const auto& [kind, number] : amounts_) list.push_back(describe(kind, number));
  return list;
}

}  // namespace server
