/*
 * Gives tests a player whose bag and companions start out empty, with the means to fill both.
 * Amounts are changed on the server's player and followed by play(), whereas have() hands a
 * message straight to the client's data and leaves the server's record as it was.
 */
#pragma once

#include <initializer_list>
#include <utility>

#include "engine/core/Value.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/tool/ToolDB.h"

/// A player with an empty bag and the companions that the test gives him.
class CompanionTest : public PlayTest {
 protected:
  CompanionTest() {
    for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) {
      spend(E_ROLE_ATTR_TYPE::TOOL, tool.tool_tid, tool.tool_num);
    }
    have({});
  }

  /// These are all, as the server would describe them.
  static void have(const engine::Value::List& companions) {
    Game->attendantDB->onProtocol(18000, engine::Value::record({{"id", 0}, {"atts", companions}}));
  }
  static AttendantPtr companion(int tid) { return Game->attendantDB->getAttendantDataByTid(tid); }

  void grant(int type, int id, std::int64_t count) {
    server_.player().grant({{type, id, static_cast<double>(count)}});
    play();
  }
  void spend(int type, int id, std::int64_t count) {
    server_.player().spend({{type, id, static_cast<double>(count)}});
    play();
  }
  void setAmount(int type, int id, std::int64_t count) {
    // Works by the difference from what the client knows: 7 held and 5 wanted spends 2, and equal
    // amounts send nothing.
    const std::int64_t held = Game->getNum(type, id);
    if (held < count) grant(type, id, count - held);
    if (held > count) spend(type, id, held - count);
  }
};
