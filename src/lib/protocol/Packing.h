#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

/// What arrived can't be read; the text says why.
struct BrokenPayload : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// MessagePack, as the game server reads and writes it.
namespace packing {

/// Appends one value in its shortest form.
void add(std::string& bytes, const engine::Value& value);
/// A request's payload: lists are taken apart into their values one after another, absent ones are left out,
/// and records give their fields in the order of the names. A count before a list is up to the caller.
std::string flatten(const engine::Value& payload);
/// Takes one value off the front. Throws `BrokenPayload` when there is no whole one. Numbers beyond 2^53
/// become that: everybody can add them up, and turn them into other types, without an overflow.
engine::Value take(std::string_view& bytes);
/// The same for an id, which is compared and sent back, never added up: it stays what it is.
engine::Value takeExact(std::string_view& bytes);

}  // namespace packing
