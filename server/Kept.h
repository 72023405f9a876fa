#pragma once

#define MSGPACK_NO_BOOST
#include <array>
#include <cstddef>
#include <cstdint>
#include <msgpack.hpp>
#include <msgpack/preprocessor/seq/enum.hpp>
#include <msgpack/preprocessor/seq/transform.hpp>
#include <msgpack/preprocessor/variadic/to_seq.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>

#include "engine/core/Value.h"
#include "types/Triple.h"

/// One line beside a type lets it be written and read, with all its fields:
///
///     struct Letters { std::vector<Letter> all; int lastId = 0; };
///     KEPT(Letters, all, lastId)
///
/// A field that is missing there doesn't compile. What has come since a file was written begins at its
/// default, and what is gone is passed over.
#define KEPT(Type, ...)                                                                        \
  [[maybe_unused]] inline auto fieldsOf(Type& kept) {                                          \
    [[maybe_unused]] auto& [__VA_ARGS__] = kept; /* as many as there are */                    \
    return std::tie(MSGPACK_PP_SEQ_ENUM(                                                       \
        MSGPACK_PP_SEQ_TRANSFORM(KEPT_FIELD, kept, MSGPACK_PP_VARIADIC_TO_SEQ(__VA_ARGS__)))); \
  }                                                                                            \
  [[maybe_unused]] constexpr std::string_view namesOf(const Type& /*kept*/) { return #__VA_ARGS__; }

#define KEPT_FIELD(_, kept, field) kept.field

KEPT(Triple, type, id, amount, level)

namespace server {

template <class T>
concept Kept = requires(T& kept) {
  fieldsOf(kept);
};

/// The names of its fields, in their order.
template <Kept T>
const std::vector<std::string_view>& fieldNamesOf(const T& kept) {
  static const std::vector<std::string_view> names = [&kept] {
    constexpr std::string_view kBetween = ", ";
    std::vector<std::string_view> all;
    std::string_view rest = namesOf(kept);
    while (true) {
      const std::size_t end = rest.find(kBetween);
      all.push_back(rest.substr(0, end));
      if (end == std::string_view::npos) return all;
      rest.remove_prefix(end + kBetween.size());
    }
  }();
  return names;
}

/// Where packed bytes go.
struct PackedText {
  std::string& bytes;
  void write(const char* data, std::size_t size) { bytes.append(data, size); }
};

/// Both forms of anything that is kept. What can't be read throws a `std::exception`.
template <class T>
std::string pack(const T& kept) {
  std::string bytes;
  PackedText text{bytes};
  msgpack::pack(text, kept);
  return bytes;
}
template <class T>
void unpack(std::string_view bytes, T& kept) {
  msgpack::unpack(bytes.data(), bytes.size()).get().convert(kept);
}

/// A value in its packed form.
std::string packValue(const engine::Value& value);
engine::Value unpackValue(std::string_view bytes);

}  // namespace server

namespace msgpack {
MSGPACK_API_VERSION_NAMESPACE(MSGPACK_DEFAULT_API_NS) {
  namespace adaptor {

  template <server::Kept T>
  struct pack<T> {
    template <class Stream>
    packer<Stream>& operator()(packer<Stream>& out, const T& kept) const {
      const auto& names = server::fieldNamesOf(kept);
      out.pack_map(static_cast<std::uint32_t>(names.size()));
      auto name = names.begin();
      const auto add = [&](const auto& field) {
        out.pack(*name++);
        out.pack(field);
      };
      std::apply([&add](const auto&... fields) { (add(fields), ...); }, fieldsOf(const_cast<T&>(kept)));
      return out;
    }
  };
  template <server::Kept T>
  struct convert<T> {
    const msgpack::object& operator()(const msgpack::object& in, T& kept) const {
      const auto all = in.as<std::map<std::string_view, msgpack::object>>();
      auto name = server::fieldNamesOf(kept).begin();
      const auto take = [&](auto& field) {
        const auto found = all.find(*name++);
        if (found != all.end()) found->second.convert(field);
      };
      std::apply([&take](auto&... fields) { (take(fields), ...); }, fieldsOf(kept));
      return in;
    }
  };

  template <class T>
  requires std::is_enum_v<T>
  struct pack<T> {
    template <class Stream>
    packer<Stream>& operator()(packer<Stream>& out, T kept) const {
      return out.pack(static_cast<std::int64_t>(kept));
    }
  };
  template <class T>
  requires std::is_enum_v<T>
  struct convert<T> {
    const msgpack::object& operator()(const msgpack::object& in, T& kept) const {
      kept = static_cast<T>(in.as<std::int64_t>());
      return in;
    }
  };

  template <>
  struct pack<engine::Value> {
    template <class Stream>
    packer<Stream>& operator()(packer<Stream>& out, const engine::Value& kept) const {
      return out.pack(server::packValue(kept));
    }
  };
  template <>
  struct convert<engine::Value> {
    const msgpack::object& operator()(const msgpack::object& in, engine::Value& kept) const {
      kept = server::unpackValue(in.as<std::string_view>());
      return in;
    }
  };

  }  // namespace adaptor
}
}  // namespace msgpack
