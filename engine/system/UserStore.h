#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

class Files;

/// The player's small values by key, kept in one file. Every change is on the disk when `set` returns.
class UserStore {
 public:
  /// An unreadable file is set aside, named in the log, and the store starts empty.
  UserStore(Files& files, std::string path);

  /// Nothing when there is no such key.
  const Value& get(std::string_view key) const { return values_[key]; }
  /// Nothing removes the key.
  void set(std::string_view key, Value value);

 private:
  Files& files_;
  std::string path_;
  Value values_;
};

}  // namespace engine
