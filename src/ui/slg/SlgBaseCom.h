#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/SlgType.h"
#include "types/Triple.h"
#include "ui/slg/SlgAttacks.h"
#include "ui/slg/SlgBookmarks.h"
#include "ui/slg/SlgContest.h"
#include "ui/slg/SlgKills.h"
#include "ui/slg/SlgTeams.h"
#include "ui/slg/SlgTreasures.h"

class Whereabouts;
struct CastleInfo;
struct CaveInfo;
struct MineInfo;
struct MonsterInfo;

/// What the player's city and technologies allow him, as the server works it out. Times are in seconds, and
/// what isn't a number of things is a factor.
struct SlgParams {
  double build_free = 0;  // an upgrade that takes no longer any more ends for free
  double tech_free = 0;
  int build_queue = 0;  // beside the first
  int tech_queue = 0;
  double build_speed = 1;  // of the time that it takes, as the next two
  double tech_speed = 1;
  double expedition_speed = 1;
  double loading = 0;                                   // what soldiers carry
  std::map<std::pair<int, int>, double> collect_speed;  // by the types and ids of triples
  std::map<int, double> res_per_hour;                   // by city resources
  std::map<int, std::int64_t> res_max;
  int soldier_lv = 1;
  std::int64_t soldier_max = 0;
  int equip_limit = 0;       // the highest level that equipment can be refined to
  std::int64_t exp_min = 0;  // what companions learn in a minute of training
  int att_renew = 0;         // companions up to this gradation can be reborn
};

/// The player's side of the world map: his castle, his teams and what they do. What he keeps of it lies by
/// theme in the bases.
class SlgBaseCom : public BaseCom,
                   public SlgTeams,
                   public SlgAttacks,
                   public SlgContest,
                   public SlgTreasures,
                   public SlgBookmarks,
                   public SlgKills {
 public:
  SlgBaseCom();
  void clear() override;
  void onDataReady() override { initMaxOpenTeam(); }
  void onDisconnected() override {
    isPlacing_ = false;
    isSpyReportComing_ = false;
  }

  void reqParams() { request(Cmd::slg_params, {0}); }
  const SlgParams& getParams() const { return params_; }
  /// How much of it is gathered in the time that the tables give for the triple.
  double calcCollectSpeed(const Triple& gathered) const;

  // --- the castle ---
  /// The key of its tile; 0 while it isn't placed.
  int getSelfPos() const { return pos_; }
  /// An `SLG_MY_CASTLE_STATE`.
  int getCastleState() const { return castleState_; }
  /// The area of the world in which it stands, 0 while that isn't known, and the highest that it may move to.
  int getSelfAreaId() const { return area_; }
  int getCanMoveMaxAreaId() const { return highestArea_; }
  /// 0 asks how it stands, 1 raises it from its ruins, 2 places the first one.
  void reqWorldPosState(int operation = 0, Done done = {}) {
    request(Cmd::castle_state, {operation}, std::move(done));
  }
  /// Has the first castle placed where there is none, and says whether it was needed. The map opens by itself
  /// once it stands.
  bool reqInitWorlCastle();
  void reqMoveCastle(int pos, Done done = {}) { request(Cmd::move_castle, {pos}, std::move(done)); }
  /// With 0 the reply tells the price, `cost_gold`, of all that the castle lacks, `add_num`; 1 buys it.
  void reqBuyProsperity(int operation, Done done = {}) {
    request(Cmd::buy_prosperity, {operation}, std::move(done));
  }

  // --- marches; how they go is told by pushes ---
  void reqMyMapInfo(Done done = {}) { request(Cmd::my_map, {0}, std::move(done)); }
  /// Sends a team to fight or to gather there.
  void reqWar(int pos, int team, Done done = {}) { request(Cmd::march, {pos, team}, std::move(done)); }
  void reqWarSpeedUp(int team, Done done = {}) { request(Cmd::hurry_march, {team}, std::move(done)); }
  void reqWarBackNow(int team, Done done = {}) { request(Cmd::recall_march, {team}, std::move(done)); }
  void reqSpy(int pos, Done done = {});
  /// Whether the defence stands; without it nobody can be helped.
  void reqSetDefQueue(int isSet, Done done = {});

  // --- attacks and help ---
  void reqBeAckInfo() { request(Cmd::attacks, {0}); }
  /// While somebody marches against the player.
  void showSlgBeAttackView();
  bool checkInHelpDistance(int pos) const;
  /// Offers the defence to a player of the league whose castle stands there.
  void openLeagueHelpUI(std::int64_t player, int pos);
  void reqHelpLeague(int pos, std::int64_t player, Done done = {}) {
    request(Cmd::help_castle, {pos, player}, std::move(done));
  }
  void reqHelpLeagueBack(std::int64_t player, Done done = {}) {
    request(Cmd::help_castle, {0, player}, std::move(done));
  }
  /// Sends home whom this player has sent.
  void reqKickHelpLeague(std::int64_t player, Done done = {}) {
    request(Cmd::dismiss_helper, {player}, std::move(done));
  }
  /// Calls the defence back from wherever it helps.
  void checkCanHelpLeagueBack();

  // --- teams ---
  enum TeamTab { EDIT = 1, STATUS = 2 };
  void openSlgTeamMainView(int tab = EDIT);
  /// For a march the player picks one, and the screen stays until the function answers true. The defence has
  /// its lineup set.
  void openSlgTeamSelectView(int kind, const engine::Handler<bool(int team)>& confirm = {}, int target = 0);

  // --- what stands on the map, and what has happened there ---
  void reqMonKillInfo(Done done = {}) { request(Cmd::killed_monsters, {0}, std::move(done)); }
  void openSlgPlayerCastleInfo(const CastleInfo& castle);
  void openSlgMineInfo(const MineInfo& mine);
  /// Boxes of treasure open at once.
  void openSlgMonsterInfo(const MonsterInfo& monster);
  void openSlgCaveInfo(const CaveInfo& cave);
  /// What a mine of `WorldMineConfig` yields.
  void openPreciousMineTips(int mine);
  /// Reports that came by mail delete their mail.
  void openSpyReportUI(const engine::Value& report, std::int64_t mail = 0);
  /// Whether one that has come may open by itself.
  bool canShowSpyReport() const;
  void opeSlgWarReportUI(const engine::Value& report, std::int64_t mail = 0);

  // --- the contest over the caves ---
  void reqCaveOpenList() { request(Cmd::cave_contest, {0}); }
  void reqCaveMyInfo() { request(Cmd::my_caves, {0}); }
  void reqCaveConqueryShow() { request(Cmd::cave_conquests, {0}); }
  /// Collects what a cave yields.
  void reqCaveCollect(int cave) { request(Cmd::cave_levy, {cave}); }
  /// Praises one of those who took it.
  void reqPrise(int cave, int conqueror) { request(Cmd::praise_conqueror, {cave, conqueror}); }
  void reqCaveSupply(int cave, int supply) { request(Cmd::buy_supply, {cave, supply}); }
  /// The contest's hub, on one of the caves or on that which matters now.
  void openContestMainUi(int cave = 0);
  void openCaveTips(int cave);
  /// Leaderboards are those of `CaveBoard`.
  void openCaveRankUi(int board);
  void openCaveRankAwardUi(int board, std::int64_t rank);
  /// What the cave yields, and what it sells: to those who have taken it, and while it is fought over.
  void openCaveZhengShouUi(int cave);
  void openCaveShop(int cave);
  void openCaveSupply(int cave);
  /// Tells once who has taken the caves in the last round.
  void openCaveConqueryShowUi();

  // --- treasures; the callbacks only hear of success ---
  void reqTreasureBoxInfo() { request(Cmd::world_box, {0}); }
  void reqGainTreasureBox() { request(Cmd::take_world_box, {0}); }
  /// Opens a box that stands on the map; 0 only asks how many he has opened today.
  void reqMapTreasureBox(int pos, Done done = {}) { request(Cmd::open_map_box, {pos}, std::move(done)); }
  /// On a hunt, an `E_TREASURE_OPT`. This callback also hears of a refusal.
  void reqTreasureMapOp(int operation, Done done = {}) {
    request(Cmd::treasure_hunt, {operation}, std::move(done));
  }
  /// Begins a hunt with a map of `TREASURE_MAP_ITEM` and leads to the world map.
  void reqUseTreasureMapId(int tool);
  /// What the player does about that which he has dug up; 0 asks what it is.
  void reqTreasureMapEvent(int choice, Done done = {}) {
    request(Cmd::treasure_find, {choice}, std::move(done));
  }
  /// The question that he has dug up, and the monster, a stage of `DungeonConfig`, that guards the treasure.
  void openTreasureEventUI(int kind, int question);
  void openTreasureMon(int stage);
  /// Lets what has been dug up happen to the player, once more when nothing has come of it yet.
  void onTreasureEventTrigger(int event, int subject);

  // --- bookmarks, search and rare things ---
  /// Marks a place, or without an operation changes the bookmark that is there already.
  void openSlgAddFavoriteUI(int pos, const std::string& name, std::optional<int> operation = {});
  void openSlgFavoriteListUI();
  void openSlgSearchUI();
  void openTinyMapUI();
  void reqGetFavoriteList(Done done = {}) { request(Cmd::bookmarks, {0}, std::move(done)); }
  /// An `E_BOOKMARK_OPT`.
  void reqAddFavorite(int operation, int pos, const std::string& name = {}, int type = 0) {
    request(Cmd::change_bookmark, {pos, operation, name, type});
  }
  /// Shows others the place, or what a mail reports, in a channel of the chat.
  void reqFavoriteShare(int channel, int pos) { request(Cmd::share_bookmark, {channel, pos}); }
  void reqShareWarReportOrSpy(int channel, std::int64_t mail) { request(Cmd::share_report, {channel, mail}); }
  /// By the types of `WorldSearchConfig`. The callback also hears of a refusal; 0 is no tile.
  void reqWorldSearch(int type, int subType, int level, Done done = {}) {
    request(Cmd::world_search, {type, subType, level}, std::move(done));
  }
  void reqWorldSpecNum() { request(Cmd::rare_spots, {0}); }

 private:
  void update(double dt) override;
  void readParams(const engine::Value& data);
  void readMap(const engine::Value& data);
  void onTeams(const engine::Value& data);
  void onCastleMoved(const engine::Value& data);
  void onCastleState(const engine::Value& data);
  /// Once the player sees home or the map.
  void checkCastleRebuild();
  void readAreas(const engine::Value& data);
  /// Leads to the map, where the guide waits.
  void showTreasureGuide();
  void goOnHunting(const Reply& reply);
  void readFind(const engine::Value& data);
  void showCaveLogNotify(const engine::Value& log);
  void askToOpenBox(int pos);

  SlgParams params_;
  int pos_ = 0;
  int castleState_ = SLG_MY_CASTLE_STATE::NotInit;
  bool isPlacing_ = false;  // the first castle is on its way
  bool isRebuildRefused_ = false;
  bool isSpyReportComing_ = false;                // it will open by itself
  std::shared_ptr<const Whereabouts> spiedFrom_;  // where the player has last asked for one
  int area_ = 0;
  int highestArea_ = 0;
  engine::Timer treasureTold_;
};
