/*
 * Turns the wish to use or compose an item into a server request, another window or a tip. useTool
 * is the path from a stack: it checks the waiting time and the conditions first, then branches on
 * the item's type, and what remains ends in openUseToolUI, useSome or reqToUseItemByID. The use
 * requests leave the bag as it is until the update_tool push reaches toolDB and equipDB.
 */
#include "ui/tool/ToolCom.h"

#include "GameClass.h"
#include "config/ItemConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/equip/EquipDB.h"
#include "ui/league/LeagueCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/tool/ToolType.h"
#include "util/common_util/Sound.h"

using engine::Value;

static const GameModule toolComModule("ui.tool.toolCom", &GameClass::toolCom);
static const SystemEntry toolComSystem(E_SYSTEM_TYPE::TOOL,
                                       {.open = [](int page) { Game->toolCom->openToolUI(page); },
                                        .waiting = [] { return Game->toolDB->getToolRedNum(); },
                                        .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE,
                                                             GlobalEvent::EQUIP_UPDATE}});

namespace {

void tellUsed() {
  Game->tipMsg(stringCfgCom.content("tool_tips_3"));
  common_util::playSoundByConfig("all_use_item");
}

/// The item that adds slots for equipment, which tells of it in its own way.
bool isSlotItem(int tid) {
  const std::vector<int> items = EquipDB::getToolBuyItemId();
  return !items.empty() && items.front() == tid;
}

}  // namespace

ToolCom::ToolCom() {
  // use_tool_type has no tellUsed here, because reqToUseItemByTid decides about the tip for each
  // request.
  commands({
      {Cmd::tool_list, {applyTo(&GameClass::toolDB), callback()}},
      {Cmd::use_tool, {tellUsed, callback(), always(notify())}},
      {Cmd::use_tool_type, {callback(), always(notify())}},
  });
  pushes({{Cmd::update_tool, {applyTo(&GameClass::toolDB), applyTo(&GameClass::equipDB)}}});
}

void ToolCom::reqToUseItemByID(std::int64_t stack, std::int64_t count, Done done) {
  // A stack that has left the bag sends nothing, and done isn't called then.
  if (Game->toolDB->getToolDataById(stack)) request(Cmd::use_tool, {stack, count}, std::move(done));
}

void ToolCom::reqToUseItemByTid(int tid, std::int64_t count, Done done, bool withTip) {
  const auto onReply = [tid, done, withTip](const Value& reply) {
    // The tip comes before done and is left out after a refusal.
    if (withTip && !isRefused(reply) && !isSlotItem(tid)) tellUsed();
    done(reply);
  };
  request(Cmd::use_tool_type, {tid, count}, {this, onReply});
}

std::string ToolCom::getWaitText(const ToolData& stack) {
  // Only a time still ahead gives a text; one that has been reached gives an empty string, which
  // useTool takes as ready.
  const double wait = stack.time_can_use - TimeUtil->getCurTimeStamp();
  return wait > 0 ? stringCfgCom.contentfmt("tool_times_tips", TimeEx::Get24FormatStr(wait)) : "";
}

bool ToolCom::useTool(const ToolData& stack) {
  constexpr int kCastleMover = 10233;
  constexpr int kTreasureMap = 10025;
  constexpr int kRareTreasureMap = 10026;
  if (const std::string wait = getWaitText(stack); !wait.empty()) {
    Game->tipMsg(wait);
    return false;
  }
  if (!Game->gameSystemCom->checkConditionListAndTips(stack.condition)) return false;

  const int tid = stack.tool_tid;
  std::int64_t uses = stack.tool_num;
  if (ToolDB::isShowComposeInBag(tid)) {
    // At least 1 by getComposeCost, so the division below never meets zero.
    const std::int64_t chips = ToolDB::getComposeCost(tid);
    if (!Game->checkEnoughAndTips({tools(tid, chips)})) return true;
    // From here uses counts compositions, not chips: 25 chips at 10 each give 2, and 10 give 1,
    // which skips the window for choosing.
    uses /= chips;
  } else if (tid == kCastleMover) {
    Game->leagueCom->openMoveCastle();
    return true;
  } else if (tid == kTreasureMap || tid == kRareTreasureMap) {
    Game->slgCom->reqUseTreasureMapId(tid);
    return true;
  } else if (const auto use = Game->toolDB->getUseToolFunc(tid)) {
    // This may also be the refusal for a full recovery value; returning afterwards keeps the use
    // request from going out.
    use();
    return true;
  }
  if (stack.use_batch && uses > 1) {
    openUseToolUI(stack.id);
  } else if (ToolDB::checkIsTalismanSpirit(tid)) {
    // Spirits go by type to talismanCom instead of by stack id.
    useSome(tid, 1);
  } else {
    reqToUseItemByID(stack.id, 1);
  }
  return true;
}

void ToolCom::useSome(int tid, std::int64_t count) {
  if (ToolDB::checkIsTalismanSpirit(tid)) {
    Game->talismanCom->reqCombineTalisman(tid, count);
  } else {
    reqToUseItemByTid(tid, count);
  }
}
