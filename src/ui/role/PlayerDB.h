#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/AttrType.h"
#include "ui/role/DhRank.h"
#include "ui/role/Exteriors.h"

/// What the server tells about the player's own character. Screens read it and refresh at its events.
class PlayerDB : public Module, public DhRank, public Exteriors {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- who the player is ---
  /// Nothing before the record has arrived.
  const engine::Value& getPlayerUid() const { return uid_; }
  bool isPlayerSelf(const engine::Value& uid) const;
  const std::string& getPlayerName() const { return name_; }
  void setPlayerName(const std::string& name);
  /// 1 male, 2 female, 0 while the role isn't made.
  int getGender() const { return gender_; }
  void setGender(int gender) { gender_ = gender; }
  std::string getGenderName(int gender) const;
  std::string getGenderName() const { return getGenderName(gender_); }
  /// 0 for none.
  std::int64_t getLeagueID() const { return league_; }
  void setLeagueID(std::int64_t league);
  bool isInLeague() const { return league_ != 0; }

  // --- attributes: 0 when they were never set ---
  std::int64_t getRoleAttrByType(int subtype) const;
  /// The rank is the level.
  int getRoleLevel() const { return getCurDHId(); }
  int getVip() const;
  std::int64_t getVipExp() const { return getRoleAttrByType(E_ROLE_ATTR::VIP_EXP); }
  std::int64_t getRoleFightPower() const { return getRoleAttrByType(E_BASE_ATTR::POWER); }
  std::int64_t getFightAttrByType(int subtype) const;
  /// By the names that `AttrCom::getFightAttrKey` gives.
  const std::map<std::string, std::int64_t>& getFightData() const { return fight_; }
  std::int64_t getOtherValue(int subtype) const;
  void setOtherData(int subtype, std::int64_t value, double time = 0, int source = 0);

  // --- values that recover with time, `E_ROLE_RECOVER_ATTR` ---
  struct Recover {
    std::int64_t value = 0;
    double time = 0;  // when the next one comes, 0 for never
  };
  Recover getRoleRecoverData(int subtype) const;
  std::int64_t getRoleRecoverValue(int subtype) const { return getRoleRecoverData(subtype).value; }
  double getRoleRecoverTime(int subtype) const { return getRoleRecoverData(subtype).time; }
  std::int64_t getVit() const { return getRoleRecoverValue(E_ROLE_RECOVER_ATTR::VIT); }
  double getVitNextUpdateTime() const { return getRoleRecoverTime(E_ROLE_RECOVER_ATTR::VIT); }
  std::int64_t getMana() const { return getRoleRecoverValue(E_ROLE_RECOVER_ATTR::MANA); }
  double getManaRecoverTime() const { return getRoleRecoverTime(E_ROLE_RECOVER_ATTR::MANA); }
  std::int64_t getBowLeftTimes() const { return getRoleRecoverValue(E_ROLE_RECOVER_ATTR::BOW_TIMES); }
  double getBowLeftTimesRecoverTime() const { return getRoleRecoverTime(E_ROLE_RECOVER_ATTR::BOW_TIMES); }
  std::int64_t getBowSsLeftTimes() const { return getRoleRecoverValue(E_ROLE_RECOVER_ATTR::BOS_SS_TIMES); }
  double getBowSsLeftTimesRecoverTime() const {
    return getRoleRecoverTime(E_ROLE_RECOVER_ATTR::BOS_SS_TIMES);
  }
  std::int64_t getGhostDupLeftTimes() const {
    return getRoleRecoverValue(E_ROLE_RECOVER_ATTR::GHOST_DUP_TIMES);
  }
  double getGhostDupLeftTimesRecoverTime() const {
    return getRoleRecoverTime(E_ROLE_RECOVER_ATTR::GHOST_DUP_TIMES);
  }

  // --- red marks, by `E_PLAYER_RED_TYPE` ---
  bool isNotify(int mark) const;
  void cancelNotify(int mark);
  /// On the rank's button, and on the role's.
  int getOfficeRedNum() const;
  int getNotifyNum() const { return getOfficeRedNum() + getAvatarRedNum(); }

  // --- worship: the ranks whose reward can be taken ---
  const std::vector<int>& getWorshipList() const { return worship_; }
  bool isCanGetWorship(int rank) const;
  bool isSHowWorshipRed() const { return !worship_.empty(); }
  /// 0 for none.
  int getCurCanGetWorshipId() const { return worship_.empty() ? 0 : worship_.back(); }

  /// When the game server was opened, 0 while it isn't known.
  double getServerOpenTime() const { return openTime_; }

 private:
  /// An attribute as the server sends it. Its source is an `E_SOURCE`, 0 for a change that isn't announced.
  struct Attr {
    explicit Attr(const engine::Value& entry);
    int type;
    int subtype;
    std::int64_t value;
    double time;
    int source;
  };

  void readRecord(const engine::Value& record);
  void readChanges(const engine::Value& entries);
  void readGains(int source, std::vector<Triple> gains);
  void showGains(int source, std::vector<Triple> gains);
  void readRedMarks(const engine::Value& marks);
  void readWorship(const engine::Value& ranks);

  void route(const Attr& attr);
  void setFight(const Attr& attr);
  void setPlayer(const Attr& attr);
  void setRecover(const Attr& attr);
  void announceLevelUp(const Attr& attr);

  engine::Value uid_;
  std::string name_;
  int gender_ = 1;
  std::int64_t league_ = 0;
  std::map<std::string, std::int64_t> attrs_;
  std::map<std::string, std::int64_t> fight_;
  std::map<int, Recover> recover_;
  std::map<int, std::int64_t> other_;
  std::map<int, bool> redMarks_;
  std::vector<int> worship_;
  double openTime_ = 0;
};
