#include "engine/system/UserStore.h"

#include "engine/core/Json.h"
#include "engine/system/Files.h"

namespace engine {

UserStore::UserStore(Files& files, std::string path) : files_(files), path_(std::move(path)) {
  if (!files_.exists(path_)) return;
  const auto text = files_.read(path_);
  if (auto values = text ? readJson(*text) : std::nullopt; values && values->isRecord()) {
    values_ = std::move(*values);
  } else {
    files_.setAside(path_);
  }
}

void UserStore::set(std::string_view key, Value value) {
  if (values_[key] == value && values_[key].kind() == value.kind()) return;
  values_.set(key, std::move(value));
  files_.write(path_, writeJson(values_));
}

}  // namespace engine
