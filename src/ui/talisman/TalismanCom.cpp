/*
 * Sends the talisman requests to the server and reacts to their replies. Static tables register
 * the controller and its places among the game's systems; the constructor ties each command to
 * what follows its reply and hands the three talisman pushes to TalismanDB, which keeps the data.
 * The last part works out how attributes differ between two states of a talisman and which picture
 * fits a number of stars.
 */
#include "ui/talisman/TalismanCom.h"

#include "GameClass.h"
#include "data/AttrHelper.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

static const GameModule talismanComModule("ui.talisman.TalismanCom", &GameClass::talismanCom);

// Picks the first talisman in the sorted order that can still grow: by star for the Star page, by
// level for any other page. If none can, id 0 leaves the choice to the detail screen.
static void openGrowth(int page) {
  const TalismanData* const talisman = Game->talismanDB->findGrowing(page == TalismanCom::Star);
  Game->talismanCom->openTalismanDetailUI(talisman ? talisman->id : 0, page);
}

// The number passed to open differs by system: TALISMAN ignores it, TALISMAN_DETAIL takes it as a
// page and TALISMAN_BAG as a kind.
static const SystemEntry talismanComSystems[] = {
    {E_SYSTEM_TYPE::TALISMAN,
     {.open = [](int) { Game->talismanCom->openTalismanUI(); },
      .waiting = [] { return Game->talismanDB->checkTalismanAllRed() ? 1 : 0; },
      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE, Cmd::lineup, Cmd::talisman_list,
                           Cmd::update_player_attr, "on_close_talismanUI"}}},
    {E_SYSTEM_TYPE::TALISMAN_DETAIL, {.open = openGrowth}},
    {E_SYSTEM_TYPE::TALISMAN_BAG, {.open = [](int pos) { Game->talismanCom->openTalismanBagUI(pos); }}},
};

TalismanCom::TalismanCom() {
  const auto tellLock = [](const Reply& reply) {
    // Locking and unlocking share a command, so the tip is chosen by the lock value that was sent
    // with the request.
    const bool isLocked = reply.sent["lock"].toInt() == 1;
    Game->tipMsg(stringCfgCom.content(isLocked ? "talisman_tips_lock_succ" : "talisman_tips_unlock_succ"));
  };
  const auto showSuccess = [this](const Reply& reply) {
    openTalismanUpgradeStarSuccUI(reply.sent["id"].toInt());
  };
  commands({
      {Cmd::strengthen_talisman, {always(notify()), callback()}},
      {Cmd::talisman_star, {always(notify()), showSuccess, unlessRefused(callback())}},
      {Cmd::lock_talismans, {always(notify()), tellLock}},
      {Cmd::combine_talisman, {always(notify())}},
      {Cmd::decompose_talismans, {always(notify())}},
      {Cmd::share_talisman, {toast("share_tips_2")}},
  });
  // One database takes all three and tells them apart by the command.
  pushes({
      {Cmd::talisman_list, {applyTo(&GameClass::talismanDB)}},
      {Cmd::new_talismans, {applyTo(&GameClass::talismanDB)}},
      {Cmd::update_talismans, {applyTo(&GameClass::talismanDB)}},
  });
}

// --- requests ---

void TalismanCom::reqToTalismanUpStar(std::int64_t id, const Ids& same, const Ids& others, Done done) {
  // Each list follows its length: two copies and one other are sent as the id, 2, the two ids, 1
  // and the one id.
  request(Cmd::talisman_star,
          {id, same.size(), Value::List(same.begin(), same.end()), others.size(),
           Value::List(others.begin(), others.end())},
          std::move(done));
}

void TalismanCom::reqToLock(int lock, const Ids& ids) {
  request(Cmd::lock_talismans, {lock, ids.size(), Value::List(ids.begin(), ids.end())});
}

void TalismanCom::reqTalismanDecompose(const Ids& ids) {
  request(Cmd::decompose_talismans, {ids.size(), Value::List(ids.begin(), ids.end())});
}

// --- what changes bring ---

AttrHelper TalismanCom::makeTalismanAttrHelper(int tid, int level, int star) {
  AttrHelper attributes;
  // The level decides the base attributes, the star the extra ones and the team percentages. A
  // change of either therefore shows when two of these are subtracted.
  attributes.addAttrLst(TalismanDB::getBaseAttrListByLevel(tid, level));
  attributes.addAttrLst(TalismanDB::getExAttrList(tid, star));
  attributes.addAttrTeamPercent(TalismanDB::getTalismanTotalAttrFacList(tid, star));
  return attributes;
}

void TalismanCom::showAttrTips(const TalismanData& before, const TalismanData& now) {
  // The new state comes first, so that a gain is positive: 100 before and 120 now give 20.
  const AttrHelper change = makeTalismanAttrHelper(now.tid, now.level, now.star) -
                            makeTalismanAttrHelper(before.tid, before.level, before.star);
  Game->tinyCom->playCustomAttrTip(change.getFormatStringLst());
}

std::string TalismanCom::getStarTexturePath(int stars) {
  // The borders 5 and 9 must agree with kSecondSort and kLastSort in TalismanCard.cpp, or the
  // picture would change at another star than the count.
  if (stars <= 5) return "gameres/common/star1.png";
  return stars <= 9 ? "gameres/common/star2.png" : "gameres/common/star3.png";
}
