#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

class Files;

/// The player's small values by key, kept in one file. Every change is on the disk when `set` returns.
class UserStore {
 public:
  /// A file that holds something else is set aside, named in the log, and the store starts empty. One that
  /// can't be read now stays as it is: it is read at a later use, and nothing is written until then.
  UserStore(Files& files, std::string path);

  /// Nothing when there is no such key.
  const Value& get(std::string_view key);
  /// Nothing removes the key.
  void set(std::string_view key, Value value);

 private:
  void load();

  Files& files_;
  std::string path_;
  Value values_;
  bool isLoaded_ = false;
};

}  // namespace engine
