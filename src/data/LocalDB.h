#pragma once

#include <optional>
#include <string>

#include "Module.h"
#include "engine/core/Value.h"
#include "engine/system/Database.h"

/// The client's small values that outlive it: a keyed database, and the engine's user store.
class LocalDB : public Module {
 public:
  LocalDB();

  // --- the key tells which of the two holds the value: "res_ver_" and "LoginSInfo" name the user store ---
  /// Kept as text.
  void insertUsrValue(const std::string& key, const engine::Value& value);
  std::optional<std::string> getUsrValue(const std::string& key);

  // --- the user store ---
  void setStringForKey(const std::string& key, const std::string& value);
  std::string getStringForKey(const std::string& key, const std::string& otherwise = {}) const;
  void setIntForKey(const std::string& key, std::int64_t value);
  std::int64_t getIntForKey(const std::string& key, std::int64_t otherwise = 0) const;
  void setFloatForKey(const std::string& key, double value);
  double getFloatForKey(const std::string& key, double otherwise = 0) const;
  void setBoolForKey(const std::string& key, bool value);
  bool getBoolForKey(const std::string& key, bool otherwise = false) const;

  /// Notes that the player has done something today.
  void setDailyRecord(const std::string& key);
  /// True until the player has done it on this day of the server's clock.
  bool isResetDailyRecord(const std::string& key) const;

  /// Writes the whole database to the debug log.
  void printTest();

 private:
  engine::Database database_;
};
