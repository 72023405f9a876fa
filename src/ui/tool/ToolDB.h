#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "types/Jump.h"
#include "types/Triple.h"

/// How an item shows: one stack in the bag, or all of one type.
struct ToolData {
  std::int64_t id = 0;  // of the stack; the server names it so. 0 when the player has none
  int tool_tid = 0;     // the type, a key of `ItemConfig`
  std::int64_t tool_num = 0;
  int color = 0;  // the quality
  double time_can_use = 0;
  int tool_type = 0;  // an `E_TOOL_TYPE`
  int tool_subtype = 0;
  int page = 0;
  int order = 0;
  std::string tool_name;
  std::string tool_desc;
  std::string icon;
  engine::Color name_color;
  std::string quality_icon;
  std::vector<Triple> condition;  // for using it
  std::vector<Triple> effect_param;
  std::vector<Jump> gain_type;
  std::vector<std::int64_t> related_tool;
  std::vector<std::int64_t> related_shop_id;
  bool use_in_bag = false;
  bool use_batch = false;
  bool batch_min = false;  // a batch starts with one
};

/// The bag. The server sends all of it once and then every change. Items are asked for by their type.
class ToolDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- what the player has ---
  std::int64_t getToolNum(int tid) const;
  bool isHaveTool(int tid) const { return getToolNum(tid) > 0; }
  /// With this amount, or with all that he has.
  ToolData getToolDataByTid(int tid, std::optional<std::int64_t> count = {}) const;
  const ToolData* getToolDataById(std::int64_t id) const;
  /// A stack of the type, if there is one.
  std::optional<std::int64_t> getToolSidByTid(int tid) const;
  const std::map<std::int64_t, ToolData>& getToolList() const { return stacks_; }
  std::size_t getToolListCount() const { return stacks_.size(); }
  /// In the bag's order: first what can be used. Page 0 holds everything.
  std::vector<ToolData> getToolListByPage(int page) const;

  // --- types of items ---
  static std::string getToolName(int tid);
  static std::string getToolIcon(int tid);
  static engine::Color getToolNameColor(int tid);
  static const std::string& getToolColorIcon(int tid);
  static bool isCanUseInBag(int tid);
  static bool isCanUseBatch(int tid);
  static bool isBatchMin(int tid);
  static bool isShowComposeInBag(int tid);
  /// What using it does; empty when the server does it.
  std::function<void()> getUseToolFunc(int tid) const;

  // --- what chips make ---
  static bool isEnoughToCompose(int tid, std::int64_t count);
  /// How many chips one whole thing takes; never 0.
  static std::int64_t getComposeCost(int tid);
  bool checkToolsComposeRed(int tid) const { return composable_.contains(tid); }
  bool checkCanComposeRed(int page) const;
  bool checkHasTalismanCanCombine() const;
  int getToolRedNum() const;

  // --- companions and talismans behind items; 0 for none ---
  static bool isAttendantCard(const Triple& triple);
  static int getCardToAttendantId(int tid);
  static int getChipToAttendantId(int tid);
  static int getItemToAttendantId(int tid);
  static int getAttendantCardId(int attendant);
  static bool checkIsTalismanCard(int tid);
  static int getCardToTalismanId(int tid);
  static bool checkIsTalismanChip(int tid);
  static int getTalismanIdByChipId(int tid);
  /// Chips that make a talisman of so many stars, whichever it will be.
  static bool checkIsTalismanSpirit(int tid);

 private:
  struct Gain {
    std::int64_t id;
    int tid;
    std::int64_t count;
  };
  void readBag(const engine::Value& items);
  void readChanges(const engine::Value& data);
  void recount();
  void announceChange();
  void announceGains(const std::vector<Gain>& gains, std::optional<int> source);

  std::map<std::int64_t, ToolData> stacks_;  // by the server's id
  std::map<int, std::int64_t> totals_;       // by type
  std::set<int> composable_;
  bool isRefreshPending_ = false;
};
