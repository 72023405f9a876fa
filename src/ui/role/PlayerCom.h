#pragma once

#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"

/// Marks that the server sets on the player's buttons.
namespace E_PLAYER_RED_TYPE {
enum Type {
  DH_REWARDS = 1,
  PRAY = 2,
  LEAGUE_JOINED = 14,
  XUNXING_RESET = 15,
};
}  // namespace E_PLAYER_RED_TYPE

/// The player's controller: his requests and his screens.
class PlayerCom : public BaseCom {
 public:
  PlayerCom();
  void clear() override { hasRecord_ = false; }

  /// Whether the player's record has arrived.
  bool hasGotBaseData() const { return hasRecord_; }

  // --- requests; callbacks hear refused replies as well, unless told otherwise ---
  /// Another player's card.
  void reqPlayerDataByID(const engine::Value& uid, Done done) {
    request(Cmd::look_player, {uid}, std::move(done));
  }
  /// Puts a piece on, or off with flag 0. The kind is an `E_ROLE_SHAPE_TYPE`; only success is called back.
  void reqExteriorChange(int kind = 3, int id = 0, int flag = 1, Done done = {}) {
    request(Cmd::exterior_wear, {kind, id, flag}, std::move(done));
  }
  void reqToChangeName(const std::string& name, Done done = {}) {
    request(Cmd::rename, {name}, std::move(done));
  }
  void reqToPray(int prayer, Done done = {}) { request(Cmd::pray, {prayer}, std::move(done)); }
  /// The new rank comes as a change of the record.
  void reqToDHUpgrade(Done done = {}, engine::Callback timeout = {}) {
    request(Cmd::up_dh, {0}, std::move(done), std::move(timeout));
  }
  void reqToGetDHWorship(int rank, Done done = {}) { request(Cmd::get_worship, {rank}, std::move(done)); }
  void reqToGetRedValue(Done done = {}) { request(Cmd::red_values, {0}, std::move(done)); }
  void reqServerOpenTime(Done done = {}) { request(Cmd::server_info, {0}, std::move(done)); }
  void c2sCreateRole(int gender, const std::string& name, Done done = {}) {
    request(Cmd::create_role, {gender, name}, std::move(done));
  }
  void reqToGetRecoverDataUpdate() { request(Cmd::recover_refresh, {0}); }
  /// The avatar or the figure that comes with a companion.
  void reqToActivateRoleShape(int companion, int kind) { request(Cmd::act_exterior, {companion, kind}); }
  void reqToGetWorshipList(Done done = {}) { request(Cmd::dh_worship, {0}, std::move(done)); }
  void reqToResetInteriorPoint() { request(Cmd::reset_inner_points, {0}); }

  /// The picture of a piece that the player can wear.
  std::string getRoleResIcon(int id) const;
  struct Prayer {
    int id;
    std::string name;
    std::string desc;
    std::string icon;
    int dh;  // days of cultivation that it gives
    std::vector<Triple> assets;
  };
  std::vector<Prayer> getPrayListData() const;

  // --- screens ---
  enum RoleTab { About = 1, Rank = 2 };
  void openRoleInfoUI(int tab);
  void openRoleChangeShapeUI();
  void openRoleChangeFigureUI();
  void openRoleChangeNameUI();
  /// Presents the rank after that one.
  void openDHUpgradeUI(int rank);
  void openDHAttrTipsUI();
  void openPrayUI();
  void openWorshipUI();
  /// A new player chooses gender and name, which creates the role.
  void openSelectSexual();

 private:
  void onRecord(const Reply& reply);
  void onExteriorPush(const Reply& reply);
  void onWear(const Reply& reply);
  void onRoleCreated(const Reply& reply);

  bool hasRecord_ = false;
};
