/*
 * Routes the client's small values to one of two stores and reads them back as text, numbers or
 * flags. insertUsrValue and getUsrValue choose the store by looking at the key: version and
 * account keys go to the engine's user store, other keys to the USERINFO table of the database.
 * getOrMake looks in the table, while the typed ForKey methods work on the user store. The daily
 * records are time stamps in the user store, under keys that end in the player's uid.
 */
#include "data/LocalDB.h"

#include <cmath>

#include "ClientVersion.h"
#include "GameClass.h"
#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "engine/system/UserStore.h"
#include "lib/TimeEx.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule localDBModule("data.LocalDB", &GameClass::localDB);

namespace {

// A match anywhere in the key counts. Writing and reading must use the same tests, or a value
// would go to one store and be looked for in the other.
bool isVersion(const std::string& key) { return key.find(GSubVerKey) != std::string::npos; }
bool isAccount(const std::string& key) { return key.find("LoginSInfo") != std::string::npos; }

// Needs the player's uid, so that players who share a device keep separate records.
std::string keyOfPlayer(const std::string& key) { return key + Game->playerDB->getPlayerUid().print(); }

}  // namespace

LocalDB::LocalDB()
    : database_(engine::files(), engine::files().getWritablePath() + "games.db",
                settings().text("database_key"),
                "CREATE TABLE IF NOT EXISTS USERINFO (userkey PRIMARY KEY, uservalue);"
                "CREATE TABLE IF NOT EXISTS TEST (username PRIMARY KEY, svrip, svrport)") {}

void LocalDB::insertUsrValue(const std::string& key, const Value& value) {
  if (isVersion(key) || isAccount(key)) {
    setStringForKey(key, value.print());
  } else {
    database_.run("INSERT OR REPLACE INTO USERINFO VALUES (?, ?)", {key, value.print()});
  }
}

std::optional<std::string> LocalDB::getUsrValue(const std::string& key) {
  // A version that was never stored reads as the client's own, so this branch always yields a
  // text.
  if (isVersion(key)) return getStringForKey(key, ClientAppVersion);
  if (isAccount(key)) return getStringForKey(key);
  const auto rows = findRows(key);
  if (!rows || rows->empty()) return std::nullopt;
  return rows->front()["uservalue"].print();
}

std::string LocalDB::getOrMake(const std::string& key, const std::function<std::string()>& make) {
  // Asks the table directly. A key that insertUsrValue sends to the user store would not be found
  // here and would be made anew on each call.
  const auto rows = findRows(key);
  if (rows && !rows->empty()) return rows->front()["uservalue"].print();
  const std::string made = make();
  if (rows) insertUsrValue(key, made);
  return made;
}

std::optional<Value::List> LocalDB::findRows(const std::string& key) {
  return database_.run("SELECT uservalue FROM USERINFO WHERE userkey = ?", {key});
}

void LocalDB::setStringForKey(const std::string& key, const std::string& value) {
  engine::userStore().set(key, value);
}

std::string LocalDB::getStringForKey(const std::string& key, const std::string& otherwise) const {
  const Value& value = engine::userStore().get(key);
  return value.isNothing() ? otherwise : value.print();
}

void LocalDB::setIntForKey(const std::string& key, std::int64_t value) {
  engine::userStore().set(key, value);
}

std::int64_t LocalDB::getIntForKey(const std::string& key, std::int64_t otherwise) const {
  return engine::userStore().get(key).toNumber().toInt(otherwise);
}

void LocalDB::setFloatForKey(const std::string& key, double value) { engine::userStore().set(key, value); }

double LocalDB::getFloatForKey(const std::string& key, double otherwise) const {
  return engine::userStore().get(key).toNumber().toReal(otherwise);
}

void LocalDB::setBoolForKey(const std::string& key, bool value) { engine::userStore().set(key, value); }

bool LocalDB::getBoolForKey(const std::string& key, bool otherwise) const {
  return engine::userStore().get(key).toBool(otherwise);
}

void LocalDB::setDailyRecord(const std::string& key) {
  setIntForKey(keyOfPlayer(key), static_cast<std::int64_t>(TimeUtil->getCurTimeStamp()));
}

bool LocalDB::isResetDailyRecord(const std::string& key) const {
  // A record that was never set reads as 0, a stamp from 1970, which isn't today, so the answer is
  // true.
  return !TimeUtil->isSameDay(static_cast<double>(getIntForKey(keyOfPlayer(key))));
}

void LocalDB::printTest() {
  for (const char* query : {"SELECT userkey FROM USERINFO", "SELECT username FROM TEST"}) {
    for (const Value& row : database_.run(query).value_or(Value::List())) {
      engine::printInfo("%s", engine::writeJson(row));
    }
  }
}
