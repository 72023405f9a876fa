#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"

struct AttrData;
struct ToolData;

/// What the player is asked who chooses how many of a stack; by default how many to use or to compose.
struct ToolUse {
  std::int64_t most = std::numeric_limits<std::int64_t>::max();
  std::optional<std::int64_t> start = {};
  engine::Handler<void(int count)> confirm = {};  // exchanges them, or uses them up
  std::string action = "tool_exchange";           // the text's key for that
  int bought = 0;  // an item that the player gets in place of using a stack, up to `most`
};

/// Something that is bought piece by piece.
struct PieceTrade {
  Triple data;                                      // what the player gets
  Triple cost_data;                                 // what one of it costs
  engine::Handler<void(int count)> exec_func = {};  // he can pay for so many
  engine::Callback callBack = {};                   // the window has closed
};

/// The bag's controller. What its requests change comes back as a push.
class ToolCom : public BaseCom {
 public:
  ToolCom();

  void reqToolList(Done done = {}) { request(Cmd::tool_list, {0}, std::move(done)); }
  /// Uses some of a stack. Of chips, the count is that of the things composed, here and below.
  void reqToUseItemByID(std::int64_t stack, std::int64_t count, Done done = {});
  void reqToUseItemByTid(int tid, std::int64_t count, Done done = {}, bool withTip = true);
  /// Exchanges items for one of the things that they can become.
  void reqToExchange(int tid, std::int64_t count, const Triple& chosen) {
    request(Cmd::exchange_tool, {tid, count, chosen.type, chosen.id});
  }
  /// What "use" and "compose" do, wherever a stack shows. False when the player can't do it now.
  bool useTool(const ToolData& stack);
  /// Uses or composes so many, without asking.
  void useSome(int tid, std::int64_t count);

  /// Pages count from 1; 0 is the first one, too.
  void openToolUI(int page = 0);
  void openToolDetailUI(const ToolData& stack);
  /// Describes something that the player can own.
  void openToolDescUI(const Triple& thing);
  void openUseToolUI(std::int64_t stack, const ToolUse& use = {});
  /// Tells where to get something; false when it can't be told now.
  bool openGainWayUI(const Triple& wanted);
  /// The same for something that no table has.
  bool openGainWayFor(const AttrData& thing);
  /// The same for things of a kind as a whole, an `E_ROLE_ATTR_TYPE`, such as any piece of equipment.
  void openGainWayOfKind(int type);
  /// Exchanges an item for one of several things.
  void openToolExchangeUI(int tool);
  void openComExchangeUI(const PieceTrade& trade);
};
