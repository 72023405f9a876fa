#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "engine/core/Geometry.h"
#include "lib/protocol/Commands.h"
#include "types/Jump.h"
#include "types/Triple.h"

/// A system as screens show it.
struct GameSystemData {
  int id = 0;
  int m_type = 0;
  int page = 0;
  std::string name;
  std::string desc;
  std::string icon;
  std::vector<Triple> condition;
};

/// The systems: features that open as the player goes on. Each has an id, the key of its row in
/// `GameSystemConfig` (`E_SYSTEM_ID` names some), and a type, an `E_SYSTEM_TYPE`. The two numbers don't
/// always agree, so each function says which one it takes.
class GameSystemCom : public BaseCom {
 public:
  GameSystemCom();
  void clear() override;

  /// The first system of a type; 0 when it has none.
  static int getFirstId(int type);

  // --- whether a system is open now, by the state of things ---
  /// By type: the conditions of its first row. A type without a row is open.
  bool checkSystemOpen(int type) const;
  /// By type; shows what is missing, or goes on.
  bool checkSystemOpenAndTips(int type, const engine::Callback& callback = {}) const;
  /// By id. Where the server decides, whether it has said so. Shows the first thing that is missing.
  bool checkSystemOpenBySysId(int id, bool withTip = false, const engine::Callback& callback = {}) const;
  /// Whether the dungeon would be open if it asked for this stage.
  bool checkDupOpen(int stage) const;
  bool checkConditionListAndTips(const std::vector<Triple>& list, const engine::Callback& callback = {},
                                 bool withTips = true) const;

  // --- whether it has been found open since the login ---
  /// By id.
  bool isOpenBySystemId(int id) const;
  /// The same for a button of the main screen, a key of `FuncListConfig`.
  bool isOpenByFuncId(int entry) const;
  /// Whether the button shows. That of what comes and goes waits until its `SystemEntry` says that it is on.
  bool isShowEntry(int id, int entry) const;

  // --- conditions in words ---
  std::string getConditionStr(const Triple& condition, bool isShort = false) const;
  std::string getSystemOpenConditionStr(int id, bool isShort = false) const;
  /// The first that isn't met; the empty text when all are.
  std::string getDissatisfyStr(const std::vector<Triple>& list) const;
  std::string getDissatisfyStrById(int id) const;
  engine::Color getConditionColor(const std::vector<Triple>& list) const;

  // --- ways to the systems' screens ---
  /// The stage is that of a hard dungeon, which then lends the record its looks.
  GameSystemData getGameSystemData(int id, int stage = 0) const;
  /// Hands the argument to the screens that take one; the others open on the page of the system's row.
  void jump(const Jump& target);
  /// A link as tables write it: three numbers are a thing to get, fewer a system and an argument.
  void Goto(const std::vector<std::int64_t>& link);
  void gotoById(int id);
  void openHomeViewWithcloseSlgMapIfExist(const engine::Callback& callback = {});

  // --- systems that open while the player plays ---
  void reqSystemOpen() { request(Cmd::func_list, {0}); }
  /// The login is over: from now on systems that open are announced.
  void sytemUpdateEnable() { announces_ = true; }
  bool checkTrigger() const { return announces_; }
  /// Something has changed that systems may wait for.
  void onSystemStateUpdate(const engine::Value& trigger = {});

 private:
  void readServerList(const engine::Value& ids);
  void setSystemOpen(int id);
  void showOpenTips(int id);

  std::set<int> open_;
  std::set<int> openByServer_;
  bool announces_ = false;
};
