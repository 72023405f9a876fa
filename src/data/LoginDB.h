#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "util/PlatformUtil.h"

/// Who signs in from where, and the accounts that the device remembers.
class LoginDB : public Module {
 public:
  LoginDB();
  /// Logout. Whoever has signed in stays known, for the next automatic login.
  void clear() override;

  // --- the identity that the login request carries ---
  /// Merges what a sign-in answered; absent fields keep their value or get their default, and another uid
  /// starts with empty ones. With `save` the account is remembered.
  void setLoginInfo(engine::Value record, std::optional<int> savedIndex = {}, bool save = false);
  const std::string& getAccount() const { return account_; }
  void setAccount(const std::string& account) { account_ = account; }
  const std::string& getAcntName() const { return accountName_; }
  const std::string& getUid() const { return uid_; }
  std::string getPassword() const;
  const std::string& getLoginSign() const { return sign_; }
  std::int64_t getTick() const { return tick_; }
  const std::string& getGuid() const { return guid_; }
  const std::string& getCPExt() const { return cpExt_; }
  std::int64_t getSessionId() const { return sessionId_; }
  const engine::Value& getLoginData() const { return loginData_; }
  SDK_AGENT_CFG getLoginAgent() const { return agent_; }
  void setLoginAgent(SDK_AGENT_CFG agent) { agent_ = agent; }
  const std::string& getDeviceId() const { return deviceId_; }
  /// The distribution channel.
  const std::string& getDisbuteId() const { return distributionChannel_; }
  const std::string& getPlatformChanleId() const { return platformChannel_; }
  void setPlatformChannelId(const std::string& id) { platformChannel_ = id; }
  std::string getGameVersion() const { return "1.0"; }

  // --- switches ---
  bool getRemPsw() const { return remembersPassword_; }
  bool getAutoLogin() const { return autoLogin_; }
  void setAutoLogin(bool automatic) { autoLogin_ = automatic; }
  bool isBindedPhone() const { return phoneBinding_ == 0; }
  bool getIsPhoneBind() const { return isPhoneBound_; }
  void setIsPhoneBind(bool bound) { isPhoneBound_ = bound; }
  bool getIsRealName() const { return isRealName_; }
  void setIsRealName(bool isRealName) { isRealName_ = isRealName; }
  /// For those who make the game: on the desktop, and on phones in the channel of internal tests.
  bool isForDevelopers() const;
  /// Store-review mode.
  bool isVerifying() const;

  // --- versions of the protocol ---
  std::string getCliProtocolVer() const;
  const engine::Value& getSvrProtocolVer() const { return serverProtocol_; }
  void setSvrProtocolVer(const engine::Value& version) { serverProtocol_ = version; }
  /// A difference is only shown.
  bool checkSvrAndCliProtocolVer() const;

  // --- remembered accounts, newest first, counted from 1 ---
  void initFromLocalDB();
  void addSaved();
  const std::vector<engine::Value>& getSavedAcntList() const { return saved_; }
  /// One of them, or nothing; with `apply` it becomes the identity.
  engine::Value getSavedAcnt(int index, bool apply = false);
  SDK_AGENT_CFG getQuickLoginAgent(int index = 1);
  /// The stamp of the last login, or nothing.
  std::optional<std::int64_t> lastLoginTime() const;
  /// `done` gets what went wrong, or the empty text; without it that is a toast.
  void deleteSaved(int index, const engine::Handler<void(const std::string& problem)>& done = {});

 private:
  void apply(const engine::Value& record);
  void forgetAccount();
  void sortSaved();
  std::string freeSlot() const;

  std::string account_;
  std::string accountName_;
  std::string uid_;
  std::string visitor_;
  std::string password_;  // protected
  std::string sign_;
  std::int64_t tick_ = 0;
  std::string guid_ = "--";
  std::string cpExt_;
  std::int64_t sessionId_ = 0;
  engine::Value loginData_;
  SDK_AGENT_CFG agent_ = SDK_AGENT_CFG::AGENT_SELFUSE;
  std::string deviceId_;
  std::string distributionChannel_;
  std::string platformChannel_;

  bool remembersPassword_ = false;
  bool autoLogin_ = false;
  std::int64_t phoneBinding_ = 1;
  bool isPhoneBound_ = false;
  bool isRealName_ = false;
  engine::Value serverProtocol_;

  std::vector<engine::Value> saved_;
  int savedIndex_ = 1;
};
