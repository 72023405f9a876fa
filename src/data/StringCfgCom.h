#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

/// The texts of the language file by key.
class StringCfgCom {
 public:
  /// Reads "lang/Lang.txt" anew; false when a line is broken, and then the texts before it stay.
  bool load();

  /// The empty text when there is no such key.
  std::string content(std::string_view key) const;
  /// The text filled like a printf template.
  template <class... Args>
  std::string contentfmt(std::string_view key, const Args&... arguments) const {
    return engine::formatText(content(key), arguments...);
  }

 private:
  std::map<std::string, std::string, std::less<>> texts_;
};

extern StringCfgCom stringCfgCom;
