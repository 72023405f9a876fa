/*
 * The walks prepare one reason for a mark at a time, for the player, his bag, his companions or
 * his talismans, then follow the marks to the button that removes it. They change amounts or
 * records on the server, play some time so that the client hears of it, and enter. The helpers
 * find a mark by its widget name among what is shown and tap what it belongs to. Between steps
 * finish() expects zero waiting, so each step has to use up exactly what it was given. A separate
 * test at the end fills a lineup until no badge is left.
 */
#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "rules/CompanionGrowth.h"
#include "rules/Refining.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "support/MarkWalk.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/attendant/Pellets.h"
#include "ui/common/GuideTarget.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/deploy/DeployCom.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"

// Marks of the player himself, his bag, his companions and his talismans.
namespace {

using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

/// The first widget with this name that shows on a part of the screen.
Widget* findFirst(const char* screen, const char* part, const char* name) {
  // The visit goes on after a hit, so the check for null keeps the earliest one. A node with the
  // right name that isn't a Widget leaves it null, and the search continues. Null comes back when
  // nothing fits.
  Widget* first = nullptr;
  MarkTest::visitShown(MarkTest::find<Widget>(screen, part), [&](engine::Node& node) {
    if (!first && node.getName() == name) first = dynamic_cast<Widget*>(&node);
  });
  return first;
}

/// Scrolls to it and taps on it.
void tapFirst(MarkTest& he, const char* screen, const char* part, const char* name) {
  // Throws rather than noting a failure, because the rest of a walk makes no sense once a step is
  // missing. The message names both sides, as in "no btnGet in prayUI".
  Widget* const first = findFirst(screen, part, name);
  if (!first) throw engine::Error(std::string("no ") + name + " in " + screen);
  moveToWidget(*first);
  MarkTest::tap(*first);
  he.play(0.5);
}

/// Taps on what the first red mark on a part of the screen belongs to.
void follow(MarkTest& he, const char* screen, const char* part, const char* mark = "imgRed") {
  // The mark is only a child that lies on a button, tab or row, so the tap goes to its parent. The
  // parent has to be a Widget, or the cast throws. Tabs mostly call their mark "badge", which the
  // callers then pass.
  Widget* const first = findFirst(screen, part, mark);
  if (!first) throw engine::Error(std::string("no mark in ") + screen);
  moveToWidget(*first);
  MarkTest::tap(dynamic_cast<Widget&>(*first->getParent()));
  he.play(0.5);
}

/// Opens a record of a list, wherever it stands there.
void tapRecord(MarkTest& he, const char* screen, int id) {
  // The screen has to be open already. A record's widget carries the id as its tag, and the list
  // jumps there before the widget is looked up.
  UIer& open = *Game->uiManager->getLayer(screen);
  jumpToRecord(open, id);
  MarkTest::tap(dynamic_cast<Widget&>(*getWidgetByTag(open, id)));
  he.play(0.5);
}

/// He has done what there was to do, and nothing new has come.
void finish(const MarkTest& he, const char* deed) {
  // The views are closed before counting. A wrong count is reported with the name of the deed, but
  // doesn't stop the walk, so the next steps still run.
  Game->uiManager->closeAllView();
  EXPECT_EQ(he.waiting(), 0) << deed;
}

const MarkWalk role(E_SYSTEM_TYPE::ROLE, [](MarkTest& he) {
  constexpr const char* kScreen = "roleInfoUI";
  // Needed twice, since all views are closed between the worship and the blessing.
  const auto enterRank = [&he] {
    he.enter();
    he.choose(kScreen, "panMain/panTabs", PlayerCom::Rank);
  };
  // Both amounts are set before entering, so that the upgrade is possible as soon as he opens the
  // tab.
  he.setAmount(PLAYER, E_BASE_ATTR::DH_EXP, 1000);
  he.setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 100000);
  enterRank();
  he.clickOn(kScreen, "panMain/panDH/btnUpgrade");
  he.play(2);
  he.clickOn("ComAwardContent", "panMain/pan_bg/panBgTop/BtnClose");
  he.clickOn(kScreen, "panMain/panDH/btnWorship");
  // The worship button is tapped twice, and the news of the first time has to be closed before the
  // second.
  for (int rank = 0; rank < 2; ++rank) {
    he.clickOn("WorshipUI", "panMain/btnGet");
    he.closeNews();
  }
  Game->uiManager->closeAllView();

  enterRank();
  he.clickOn(kScreen, "panMain/panDH/btnBless");
  tapFirst(he, "prayUI", "panMain/lv", "btnGet");
  he.confirm();
  Game->uiManager->closeAllView();

  // Of most companions he has the portrait.
  for (const int portrait : {82103, 82504, 82301, 82205, 82108, 82112, 82202, 82311, 82210})
    he.player().grant({{OTHER_2, 3, static_cast<double>(portrait)}});
  he.enter();
  he.clickOn(kScreen, "panMain/panBaseInfo/btnChange");
  // Two portraits can be activated. The same search serves both, because the first loses its sign
  // once it is tapped.
  for (int i = 0; i < 2; ++i) tapFirst(he, "roleChangeShapeUI", "panMain/lv", "imgCanActivate");
});

const MarkWalk bag(E_SYSTEM_TYPE::TOOL, [](MarkTest& he) {
  constexpr int kEquipment = 4;
  constexpr int kBuckle = 10129;  // room for more pieces
  constexpr const char* kEquipmentPage = "EquipToolUI";
  // Empties this page of the bag, so that only what a step adds below can be waiting.
  for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) he.setAmount(TOOL, tool.tool_tid, 0);
  // Iron, spirits of talismans, and the shards of a companion and of a talisman.
  for (const int shard : {10125, 10164, 14103, 23103}) {
    // Gives exactly what one composition costs: if it takes 30 shards, he gets 30 and none are
    // left. Anything over that could keep the mark alive and fail finish().
    he.setAmount(TOOL, shard, static_cast<double>(ToolDB::getComposeCost(shard)));
    he.play();
    he.enter();
    tapRecord(he, "toolUI", shard);
    he.clickOn("ToolDetailUI", "panMain/panBtn/btnCompose");
    finish(he, ToolDB::getToolName(shard).c_str());
  }

  he.setAmount(TOOL, kBuckle, 1);
  he.play();
  he.enter();
  he.choose("toolUI", "panMain/panTabs", kEquipment);
  he.clickOn(kEquipmentPage, "panMain/pnlNormal/pnlSlotBuy/btnSlotBuy");
  he.confirm();
  finish(he, "more room");

  // Fills the bag to its last slot. The number is read after the purchase above, so it covers the
  // new room too.
  he.player().grant({{EQUIP, 180111, static_cast<double>(Game->equipDB->getSlotEmptyCnt())}});
  he.play();
  he.enter();
  he.choose("toolUI", "panMain/panTabs", kEquipment);
  // Breaking the pieces up makes room again. Nothing is checked here, as the test that runs the
  // walk counts what waits after it.
  he.clickOn(kEquipmentPage, "panMain/pnlNormal/btnDecompose");
  he.clickOn(kEquipmentPage, "panMain/pnlDecompose/btnRunDecompose");
  he.clickOn("EquipDecompose", "panMain/panFoot/btnKeep");
  he.clickOn("EquipDecomposeTips", "panMain/panFoot/btnDescompose");
});

/// Nothing waits with his companions: their entries are activated, and their pellets are the best.
void settleCompanions(MarkTest& he) {
  auto& companions = he.player().of<server::Companions>();
  for (auto& [tid, companion] : companions.owned) {
    companions.atlas.insert(tid);
    std::vector<Pellet> pellets;
    // Fills each hole that the companion's level has opened, starting from 1. It stops at the
    // first hole that asks for more: if holes opened at 10, 20 and 30, level 25 would get pellets
    // in holes 1 and 2.
    for (int hole = 1; getPelletLevel(hole) <= companion.level; ++hole) {
      pellets.push_back({hole, E_COLOR_TYPE::RED, 100});
    }
    // The pellets are put in on the server; the update passes the companion on to the client.
    server::putPellets(companion, pellets);
    server::updateCompanion(he.player(), companion);
  }
  // Spare equipment could be better than what is worn and would ask to be put on, so all of it is
  // broken up.
  std::vector<std::int64_t> equipment;
  for (const EquipData& piece : Game->equipDB->getEquipLst()) equipment.push_back(piece.id);
  Game->equipCom->reqDecompose(equipment);
  Game->tavernCom->reqTavernData();
  he.play();
  // Comes after the decomposing and some play, because that yields tools, and the list is read
  // from the client's store, which has to know them before they can be emptied.
  for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) he.setAmount(TOOL, tool.tool_tid, 0);
  for (const int currency : {E_CURRENCY_ATTR::SEYEN, E_CURRENCY_ATTR::SILVER})
    he.setAmount(ASSETS, currency, 0);
  he.play();
}

const MarkWalk companions(E_SYSTEM_TYPE::ATTENDANT, [](MarkTest& he) {
  constexpr int kYoung = 2210;
  constexpr int kNew = 2401;  // completes a combination
  constexpr const char* kAtlas = "AtlasPage";
  settleCompanions(he);
  // Takes the pellets from this one companion only, so the first marks lead to him and to nobody
  // else.
  AttendantData& young = he.player().of<server::Companions>().owned[kYoung];
  young.pellet.clear();
  server::updateCompanion(he.player(), young);
  he.play();
  he.enter();
  follow(he, "RosterPage", "scvCompanions");
  follow(he, "attendantDetailUI", "panMain/panTabs", "badge");
  he.clickOn("ComponentPellet", "panPelletButton/panPelletActivate/btnActivate");
  he.play(5);
  finish(he, "pellets");

  const auto chips = static_cast<int>(BaseAttendantConfig.chip_id(kNew));
  // Exactly as many chips as the companion still needs, so that none are left over once he has
  // come.
  he.setAmount(TOOL, chips, static_cast<double>(getChipCount(kNew).needed));
  he.play();
  he.enter();
  tapFirst(he, "RosterPage", "scvCompanions", "card");
  he.play(2);
  Game->uiManager->closeAllView();

  // The new companion wasn't there when settleCompanions() filled the atlas, so his entry is still
  // open. The marks lead from the tab to his gradation and entry, and from there to the
  // combination that he completes.
  he.enter();
  follow(he, "attendantUI", "panMain/panTabs", "badge");
  follow(he, kAtlas, "panAtlasSingle/panGradations", "badge");
  follow(he, kAtlas, "panAtlasSingle/lvSingle");
  he.play(3);
  // Closes just the view of the gain, since the atlas underneath is needed for the next steps.
  Game->uiManager->closeView("AtlasGainView");
  follow(he, kAtlas, "panModes", "badge");
  follow(he, kAtlas, "panAtlasCombi/lvCombi");
  he.clickOn(kAtlas, "panAtlasCombi/panCombi/btnGet");
});

/// Those who fight for him: the first of them opens, and the others stand in a strip below.
const MarkWalk companion(E_SYSTEM_TYPE::ATTENDANT_DETAIL, [](MarkTest& he) {
  constexpr int kDue = 2205;  // for a breakthrough
  constexpr const char* kScreen = "attendantDetailUI";
  constexpr const char* kTabs = "panMain/panTabs";
  settleCompanions(he);
  // A reference to the server's own records: what is changed through it reaches the client only
  // with updateCompanion().
  auto& owned = he.player().of<server::Companions>().owned;
  const AttendantPtr first = Game->attendantDB->getAttendantsList().front();
  // Sets what is missing to the next level: with 500 needed and 120 gathered, that is 380, which a
  // single upgrade spends.
  const auto giveEssenceFor = [&he](const AttendantData& one) {
    he.setAmount(ASSETS, E_CURRENCY_ATTR::SEYEN,
                 static_cast<double>(getAttendantLevelExp(one.level) - one.exp));
    he.play();
  };
  // This one stands before a breakthrough, so enough essence for a level must not raise a mark for
  // him. Only the same gift for the first companion does.
  giveEssenceFor(*Game->attendantDB->getAttendantDataByTid(kDue));
  EXPECT_EQ(he.waiting(), 0) << "the breakthrough comes first";
  giveEssenceFor(*first);
  he.enter();
  follow(he, kScreen, kTabs, "badge");
  he.clickOn("ComponentInfo", "panFoot/btnUpgrade");
  finish(he, "level");

  he.setAmount(PLAYER, E_BASE_ATTR::DH_ID, 3100);
  // The cost of just one breakthrough, at the grade that he has now.
  he.player().grant(getBreachComsume(kDue, owned[kDue].breach));
  he.play();
  he.enter();
  follow(he, kScreen, "panMain/scvCompanions");
  follow(he, kScreen, "panMain/panTabs/cbBreach", "badge");
  he.clickOn("breachUI", "panBreachInfo/btnBreach2");
  finish(he, "breakthrough");

  // Swaps the best pellet in the first hole for the poorest, so that washing is worth it, and then
  // grants the cost of that hole.
  owned[first->tid].pellet[1] = {1, E_COLOR_TYPE::WHITE, 1};
  server::updateCompanion(he.player(), owned[first->tid]);
  he.player().grant(getPelletHoleData(first->pellet_type, 1).cost);
  he.play();
  he.enter();
  follow(he, kScreen, kTabs, "badge");
  he.clickOn("ComponentPellet", "panPelletButton/panPelleWash/btnWash");
  finish(he, "wash");

  constexpr const char* kEquipment = "CCEquipDeployUI";
  // All three steps on equipment take the same way in: first the marked tab, then the marked
  // companion in the strip.
  const auto enterEquipment = [&he] {
    he.play();
    he.enter();
    follow(he, kScreen, kTabs, "badge");
    follow(he, kEquipment, "panIdxLst");
  };
  he.player().grant({{EQUIP, 180441}});
  enterEquipment();
  follow(he, kEquipment, "panMain/panBtn");
  finish(he, "better equipment");

  // A copy, so its position and level stay as they were read while the steps below change what is
  // worn.
  const EquipData worn = Game->equipDB->getDeployEquipListByIdx(5).at(1);
  he.player().grant(EquipDB::getRefineCost(worn.pos, worn.lv));
  enterEquipment();
  follow(he, kEquipment, "panMain/panBtn");
  he.clickOn("EquipRefineAllUI", "panMain/one/btn1");
  finish(he, "refining");

  // Covers the whole way from 0 to the target, so that one upgrade spends all of the items.
  const std::int64_t cost = calcGodUpgradeCost(0, EquipDB::getGodTarget(&worn, 0), worn.pos);
  he.setAmount(TOOL, EquipmentConfigTable::GodEquipItemId, static_cast<double>(cost));
  enterEquipment();
  follow(he, kEquipment, "panMain/panEquip");
  he.clickOn("CCEquipGodUpgradeUI", "panMain/btnUpgrade");
  he.setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 0);  // what the old piece was worth
});

const MarkWalk talismans(E_SYSTEM_TYPE::TALISMAN, [](MarkTest& he) {
  constexpr int kDust = BaseTalismanConfigTable::LevelUpItemId;
  constexpr int kShards = 23103;
  constexpr const char* kScreen = "TalismanDetailUI";
  // Goes in by the button of the HUD, and first makes sure that something waits, so a mark that
  // never came up is noticed here.
  const auto enter = [&he] {
    he.play();
    EXPECT_GT(he.waiting(), 0);
    he.clickOn("HudView", "panBottom/pan4/btn4");
  };
  for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) he.setAmount(TOOL, tool.tool_tid, 0);
  he.play();
  // The starting point has to be quiet, or the counts below would say nothing about the step they
  // belong to.
  EXPECT_EQ(he.waiting(), 0);
  he.setAmount(TOOL, kShards, static_cast<double>(ToolDB::getComposeCost(kShards)));
  enter();
  follow(he, kScreen, "panMain/panBottom/btnAll");
  tapRecord(he, "TalismanUI", 3003);
  finish(he, "chips");

  // He sends out a sword that has come to the end of its star.
  const auto& all = Game->talismanDB->getTailsmanList();
  // One of his talismans has to be ready for a star. The element is read again after some play, so
  // the list has to keep it in place.
  const auto ripe = std::ranges::find_if(all, TalismanDB::checkIsCanUpgradeStar);
  // The first companion takes the first place and the sword the first of three slots; 0 leaves a
  // place empty.
  Game->deployCom->reqToDeploySLGTroops(1, {Game->attendantDB->getAttendantsList().front()->tid, 0, 0, 0, 0},
                                        {ripe->id, 0, 0});
  // One dust would be enough to count for a talisman that can still gain levels. This one can't
  // before its star, so nothing may wait.
  he.setAmount(TOOL, kDust, 1);
  he.play();
  EXPECT_TRUE(ripe->is_deploy);
  EXPECT_EQ(he.waiting(), 0) << "a star comes first";
  he.setAmount(TOOL, BaseTalismanConfigTable::UpstarItemId, TalismanDB::getUpstarCost(*ripe).amount);
  enter();
  follow(he, kScreen, "panMain/panTop", "badge");
  // The star takes another talisman as material, which he picks and confirms in a view of its own
  // before the upgrade.
  follow(he, "TalismanUpgradeStarUI", "panMaterial");
  tapFirst(he, "TalismanSelectUI", "panMain/lv", "cbSelected");
  he.clickOn("TalismanSelectUI", "panMain/btnOK");
  he.clickOn("TalismanUpgradeStarUI", "panUpgrade/btnUpgrade");
  Game->uiManager->closeAllView();
  // The dust from before is still there. With the new star the sword can gain levels again, so it
  // counts now and is spent here.
  enter();
  he.clickOn("TalismanInfoUI", "panMain/btnUpgrade");
});

/// The lineup asks for whom and what could still join it.
class LineupMarkTest : public MarkTest {};

TEST_F(LineupMarkTest, FilledPlacesAskForNothing) {
  const auto& roster = Game->attendantDB->getAttendantsList();
  server::StoredLineup& lineup = player().of<server::Lineups>().own[E_DEPLOY_TYPE::ATTENDANT];
  // Three companions leave places free, which the rest of the test fills one after the other.
  lineup = {.companions = {roster[0]->tid, roster[1]->tid, roster[2]->tid}};
  Game->deployCom->openDeployUI({.dup_id = 1});
  untilOpen(kLineup);
  follow(*this, kLineup, "panMain/panAttendantFilter", "badge");
  tapFirst(*this, kLineup, "panMain/lv_attendant", "panAdd");
  tapFirst(*this, "DispathAttendant", "panMain/lv", "btnSelect");
  tapRecord(*this, kLineup, Game->leagueDB->getSortHelpData()[1].tid());
  // The filter still stands where the mark led him. All have to be listed again before his own
  // fourth companion can be found.
  choose(kLineup, "panMain/panAttendantFilter", E_DEPLOY_ATT_FILTER::ALL);
  tapRecord(*this, kLineup, roster[3]->tid);
  follow(*this, kLineup, "panMain/panTabs", "badge");
  // Each kind of talisman is listed under its own filter, so one of each is added in turn.
  for (const int kind : {1, 2, 3}) {
    choose(kLineup, "panMain/panTalismanFilter", kind);
    tapFirst(*this, kLineup, "panMain/lv_talisman", "panCard");
  }
  // Searches the whole panel, not just the tabs, so a badge left on any shown part of it fails the
  // test.
  EXPECT_EQ(findFirst(kLineup, "panMain", "badge"), nullptr);
}

}  // namespace
