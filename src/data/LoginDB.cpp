/*
 * Holds the identity that a login request carries and up to five remembered accounts. At the start
 * initFromLocalDB reads the slots from LocalDB, sorts them newest first and applies the first one,
 * if there is one. Later sign-ins come through setLoginInfo, which seals the password, merges the
 * record with apply and can store the account with addSaved. The password stays sealed in memory
 * and in storage until getPassword opens it. The order of saved_ matters, since lastLoginTime and
 * freeSlot rely on its two ends.
 */
#include "data/LoginDB.h"

#include <algorithm>
#include <cmath>

#include "BuildSettings.h"
#include "GameClass.h"
#include "Settings.h"
#include "data/ChannelInfo.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/Literal.h"
#include "lib/protocol/Protocol.h"
#include "util/PhoneCall.h"
#include "util/common_util/Random.h"

using engine::Value;

static const GameModule loginDBModule("data.LoginDB", &GameClass::loginDB);

namespace {

constexpr int kSlots = 5;

// LocalDB recognises these records by the text `LoginSInfo` in the key and sends them to the user
// store, so the prefix must match the one tested there.
std::string slotKey(int slot) { return "LoginSInfo" + std::to_string(slot); }

std::int64_t secondsNow() { return static_cast<std::int64_t>(std::floor(engine::deviceClock().now())); }

/// The key that protects secrets in storage. It is made once and never leaves the device.
std::string deviceKey() {
  // Passwords sealed with this key can't be opened with another, so replacing the stored one makes
  // the remembered passwords useless.
  return Game->localDB->getOrMake("devicekey", [] { return engine::sha1(engine::randomBytes(32)); });
}

std::string protect(const std::string& secret) {
  // An empty secret isn't sealed, so password_.empty() still tells that there is none.
  return secret.empty() ? secret : engine::seal(deviceKey(), secret);
}

std::string makeDeviceId() {
  if (const std::string id = platform_util::getUdid(); !id.empty()) return id;
  return Game->localDB->getOrMake("deviceid", [] { return common_util::randomString(16, 6); });
}

}  // namespace

LoginDB::LoginDB()
    : deviceId_(makeDeviceId()),
      distributionChannel_(DebugCfg.Windows_ChannelId),
      platformChannel_(DebugCfg.Windows_ChannelId) {
  initFromLocalDB();
  // A configured account replaces only account_; uid_ stays that of the remembered record.
  if (const Value& account = settings()["account"]; !account.isNothing()) account_ = account.print();
}

void LoginDB::clear() {
  remembersPassword_ = autoLogin_ = false;
  savedIndex_ = 1;
  sessionId_ = 0;
}

void LoginDB::setLoginInfo(Value record, std::optional<int> savedIndex, bool save) {
  // Sealed before apply, which takes `psw` as already protected because remembered records hold it
  // that way.
  if (record.has("psw")) record.set("psw", protect(record["psw"].print()));
  apply(record);
  savedIndex_ = savedIndex.value_or(savedIndex_);
  if (save) addSaved();
}

void LoginDB::apply(const Value& record) {
  const auto text = [&](const char* field, const std::string& otherwise) {
    return record.has(field) ? record[field].print() : otherwise;
  };
  const auto number = [&](const char* field, std::int64_t otherwise) {
    return record[field].toNumber().toInt(otherwise);
  };
  // Must come before the fields are read, since their present values serve as defaults: otherwise
  // a record for another uid without `psw` would keep the previous account's password.
  if (text("uid", uid_) != uid_) forgetAccount();
  visitor_ = text("visitor", visitor_);
  account_ = uid_ = text("uid", uid_);
  password_ = text("psw", password_);
  // Only 1 switches it on. An absent field keeps the flag, as true is passed on as 1 and false as
  // 0.
  remembersPassword_ = number("rem", remembersPassword_) == 1;
  autoLogin_ = number("auto", autoLogin_) == 1;
  sessionId_ = number("sid", sessionId_);
  agent_ = static_cast<SDK_AGENT_CFG>(number("agent", static_cast<int>(agent_)));
  if (record.has("data")) loginData_ = record["data"];
  phoneBinding_ = number("is_binding_phone", phoneBinding_);
  // These belong to one sign-in, so the ones before don't stay.
  tick_ = number("timestamp", secondsNow());
  accountName_ = text("userName", "");
  guid_ = text("guid", "--");
  cpExt_ = text("cp_ext", "");
  sign_ = text("token", "");
  // On a phone each applied record takes the channels from the app again, replacing one set by
  // setPlatformChannelId; the desktop keeps its own.
  if (isPhone()) {
    const auto app = platform_util::getAppInfo();
    distributionChannel_ = app.QZTMOB_ChanleId;
    platformChannel_ = app.QZTMOB_Platform_ChanleId.empty() ? "0" : app.QZTMOB_Platform_ChanleId;
  }
  if (record.has("market_id")) platform_util::setMarketId(record["market_id"].print());
}

/// What belongs to an account and not to the device.
void LoginDB::forgetAccount() {
  visitor_ = password_ = "";
  remembersPassword_ = autoLogin_ = isPhoneBound_ = isRealName_ = false;
  sessionId_ = 0;
  loginData_ = {};
  phoneBinding_ = 1;
}

std::string LoginDB::getPassword() const {
  // A sealed text that the key can't open counts as no password.
  return password_.empty() ? password_ : engine::unseal(deviceKey(), password_).value_or("");
}

bool LoginDB::isForDevelopers() const {
  return !isPhone() || distributionChannel_ == DebugCfg.AndroidInnerTestChannel;
}

bool LoginDB::isVerifying() const { return g_channelInfo.package_verify == Value(0); }

std::string LoginDB::getCliProtocolVer() const { return protocol.version(); }

bool LoginDB::checkSvrAndCliProtocolVer() const {
  if (serverProtocol_.print() == getCliProtocolVer()) return true;
  Game->tipMsg(stringCfgCom.content("protocol_ver_not_match"), 5);
  return false;
}

void LoginDB::initFromLocalDB() {
  saved_.clear();
  for (int slot = 1; slot <= kSlots; ++slot) {
    auto record = engine::readLiteral(Game->localDB->getUsrValue(slotKey(slot)).value_or(""));
    // A slot without a readable record is skipped, so a position in the list can differ from the
    // slot's number. The record therefore carries its slot key, which later writes and deletions
    // use.
    if (record && record->isRecord()) saved_.push_back(record->set("key", slotKey(slot)));
  }
  sortSaved();
  apply(getSavedAcnt(savedIndex_));
}

void LoginDB::sortSaved() {
  std::stable_sort(saved_.begin(), saved_.end(),
                   [](const Value& a, const Value& b) { return a["ltime"].toReal() > b["ltime"].toReal(); });
}

void LoginDB::addSaved() {
  savedIndex_ = 1;
  const auto known = std::find_if(saved_.begin(), saved_.end(),
                                  [this](const Value& record) { return record["uid"].print() == uid_; });
  const bool isNew = known == saved_.end();
  Value record = isNew ? Value::record({{"key", freeSlot()},
                                        {"uid", uid_},
                                        {"acnt", visitor_},
                                        {"psw", password_},
                                        {"rem", remembersPassword_ ? 1 : 0},
                                        {"auto", autoLogin_ ? 1 : 0},
                                        {"agent", agent_}})
                       : *known;
  // For a known account only these two fields change; the new stamp moves it to the front when the
  // list is sorted below.
  record.set("sign", protect(sign_)).set("ltime", secondsNow());
  Game->localDB->insertUsrValue(record["key"].print(), engine::writeLiteral(record));
  if (isNew) return;  // the list shows new accounts from the next start on
  *known = record;
  sortSaved();
}

/// The lowest slot that no account holds, or that of the oldest one.
std::string LoginDB::freeSlot() const {
  // With slots 1, 2 and 4 taken, this gives slot 3.
  for (int slot = 1; slot <= kSlots; ++slot) {
    const bool taken = std::any_of(saved_.begin(), saved_.end(), [slot](const Value& record) {
      return record["key"] == Value(slotKey(slot));
    });
    if (!taken) return slotKey(slot);
  }
  // Reached only when all five slots are taken; the last record is the oldest one thanks to
  // sortSaved.
  return saved_.back()["key"].print();
}

Value LoginDB::getSavedAcnt(int index, bool applies) {
  // Positions count from 1: with two accounts, 2 gives saved_[1], while 0 and 3 give nothing.
  if (index < 1 || static_cast<std::size_t>(index) > saved_.size()) return {};
  const Value record = saved_[static_cast<std::size_t>(index) - 1];
  if (applies) {
    apply(record);
    savedIndex_ = index;
  }
  return record;
}

SDK_AGENT_CFG LoginDB::getQuickLoginAgent(int index) {
  return static_cast<SDK_AGENT_CFG>(getSavedAcnt(index)["agent"].toInt());
}

std::optional<std::int64_t> LoginDB::lastLoginTime() const {
  if (saved_.empty()) return std::nullopt;
  return saved_.front()["ltime"].toInt();
}

void LoginDB::deleteSaved(int index, const engine::Handler<void(const std::string&)>& done) {
  const Value record = getSavedAcnt(index);
  if (record.isNothing()) {
    const std::string problem = stringCfgCom.content("recorde_not");
    if (done) {
      done(problem);
    } else {
      Game->tipMsg(problem, 1.5);
    }
    return;
  }
  // The slot is overwritten in storage too, or the account would be back in the list at the next
  // start.
  Game->localDB->insertUsrValue(record["key"].print(), "");
  saved_.erase(saved_.begin() + index - 1);
  done("");
}
