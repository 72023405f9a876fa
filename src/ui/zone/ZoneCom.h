#pragma once

#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/zone/ZoneDB.h"

/// The names that the player and his companion of the road have for each other, which stories use.
class ZoneCom : public BaseCom {
 public:
  ZoneCom();
  void clear() override { names_ = {}; }

  ZoneDB& getDB() { return names_; }
  /// What the companion calls the player until the server knows better; kept on the device.
  std::string getDefaultNick() const;
  void setDefaultNick(const std::string& name);

  void c2sGetStateAndNickName(Done done = {}) { request(Cmd::nicknames, {0}, std::move(done)); }
  void c2sSetNickToHim(const std::string& name, Done done = {}) { setName(ToHim, name, std::move(done)); }
  void c2sSetNickToMe(const std::string& name, Done done = {}) { setName(ToMe, name, std::move(done)); }
  void c2sSetRemark(const std::string& name, Done done = {}) { setName(Remark, name, std::move(done)); }

  /// Fills in the names: "#N0" is the companion's, "#N1" the player's and "#N2" the remark.
  std::string decorateStr(std::string text) const;

 private:
  enum Kind { ToHim = 0, ToMe = 1, Remark = 2 };
  void setName(Kind kind, const std::string& name, Done done) {
    request(Cmd::set_nickname, {kind, name}, std::move(done));
  }
  void onNameSet(const Reply& reply);

  ZoneDB names_;
};
