#include "engine/core/Json.h"

#include <nlohmann/json.hpp>
#include <sstream>

namespace engine {
namespace {

using nlohmann::json;

constexpr int kMaxDepth = 100;

/// What lies deeper than any honest sender nests is left out.
Value toValue(const json& node, int depth = 0) {
  if (depth > kMaxDepth) return {};
  switch (node.type()) {
    case json::value_t::boolean:
      return node.get<bool>();
    case json::value_t::number_integer:
      return node.get<std::int64_t>();
    case json::value_t::number_unsigned:
      return node.get<std::uint64_t>() <= INT64_MAX ? Value(node.get<std::int64_t>()) : node.get<double>();
    case json::value_t::number_float:
      return node.get<double>();
    case json::value_t::string:
      return node.get<std::string>();
    case json::value_t::array: {
      Value::List list;
      for (const auto& item : node) list.push_back(toValue(item, depth + 1));
      return list;
    }
    case json::value_t::object: {
      Value::Record record;
      for (const auto& [name, field] : node.items()) {
        if (!field.is_null()) record.emplace(name, toValue(field, depth + 1));
      }
      return record;
    }
    default:
      return {};
  }
}

json toJson(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Boolean:
      return value.toBool();
    case Value::Kind::Whole:
      return value.toInt();
    case Value::Kind::Real:
      return value.toReal();
    case Value::Kind::Text:
      return value.toText();
    case Value::Kind::List: {
      json list = json::array();
      for (const Value& item : value.items()) list.push_back(toJson(item));
      return list;
    }
    case Value::Kind::Record: {
      json record = json::object();
      for (const auto& [name, field] : value.fields()) record[name] = toJson(field);
      return record;
    }
    default:
      return nullptr;
  }
}

}  // namespace

std::optional<Value> readJson(std::string_view text) {
  std::istringstream stream{std::string(text)};
  json node;
  try {
    stream >> node;
  } catch (const json::exception&) {
    return std::nullopt;
  }
  return toValue(node);
}

std::string writeJson(const Value& value) {
  return toJson(value).dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace engine
