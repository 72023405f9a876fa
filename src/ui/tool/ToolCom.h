#pragma once

#include <cstdint>
#include <optional>

#include "data/BaseCom.h"
#include "types/Triple.h"

struct AttrData;
struct ToolData;

/// The bag's controller. What its requests change comes back as a push.
class ToolCom : public BaseCom {
 public:
  ToolCom();

  void reqToolList(Done done = {}) { request(13000, {0}, std::move(done)); }
  /// Uses some of a stack. Of chips, the count is that of the things composed, here and below.
  void reqToUseItemByID(std::int64_t stack, std::int64_t count, Done done = {});
  void reqToUseItemByTid(int tid, std::int64_t count, Done done = {}, bool withTip = true);
  /// Exchanges items for one of the things that they can become.
  void reqToExchange(int tid, std::int64_t count, const Triple& chosen) {
    request(13005, {tid, count, chosen.type, chosen.id});
  }
  /// What "use" and "compose" do, wherever a stack shows. False when the player can't do it now.
  bool useTool(const ToolData& stack);

  /// Page 0 shows everything.
  void openToolUI(int page = 1);
  void openToolDetailUI(const ToolData& stack);
  /// Describes something that the player can own.
  void openToolDescUI(const Triple& thing);
  /// Asks how many of a stack to use or compose; or to exchange for something that is wanted.
  void openUseToolUI(std::int64_t stack, const std::optional<Triple>& wanted = {});
  /// Asks how many of a stack to use for something, at most so many.
  void openUseToolFor(std::int64_t stack, int most, engine::Handler<void(int count)> use);
  /// Tells where to get something; false when it can't be told now.
  bool openGainWayUI(const Triple& wanted);
  /// The same for something that no table has.
  bool openGainWayFor(const AttrData& thing);
  /// Exchanges an item for one of several things.
  void openToolExchangeUI(int tool);
};
