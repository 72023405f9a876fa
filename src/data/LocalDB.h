#pragma once

#include <functional>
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
  /// For what the database keeps for good: the stored value, or the first time what the function makes. While
  /// the database can't be read, what is made isn't stored, for it would take the place of what is there.
  std::string getOrMake(const std::string& key, const std::function<std::string()>& make);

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

  /// Writes the keys of all rows to the debug log; the values may be secret.
  void printTest();

 private:
  /// Nothing when the database can't be read.
  std::optional<engine::Value::List> findRows(const std::string& key);

  engine::Database database_;
};
