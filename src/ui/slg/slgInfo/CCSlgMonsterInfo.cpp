/*
 * Shows a monster of the world map and what the player can do about it. openSlgMonsterInfo()
 * decides by the row's type what has to be asked from the server first, and a treasure box gets a
 * question in place of the panel. The panel is drawn once in the constructor, and afterwards only
 * the time left changes. isTooStrong() governs both rewards and buttons. Attack and search leave
 * their work to callbacks that outlast the panel, which closes right away.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldMonsterConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/SlgType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgInfo/SampleTarget.h"
#include "ui/slg/slgInfo/TargetPanel.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// A monster of the world map. The strongest that the player can hunt are one level above those that he has
/// beaten.
class CCSlgMonsterInfo : public TargetPanel {
 public:
  /// An end of 0 is none.
  CCSlgMonsterInfo(const MonsterInfo& monster, const WorldMonsterConfigRow& row, std::int64_t spent,
                   double end);

 private:
  void showMonster(std::int64_t spent);
  void showTimeLeft();
  void showAwards();
  void showFoot();
  void attack();
  void findNext();

  int getId() const { return static_cast<int>(row_.id); }
  bool isRare() const { return row_.type == SLG_MON_TYPE::Locate; }
  // A rare monster never counts as too strong, whatever its level, so checkCanAckMon() is not even
  // asked.
  bool isTooStrong() const { return !isRare() && !Game->slgCom->checkCanAckMon(getId()); }

  // Refers to the row in the config table, which has to outlive the panel.
  const WorldMonsterConfigRow& row_;
  const double end_;
  engine::Timer tick_;
};

CCSlgMonsterInfo::CCSlgMonsterInfo(const MonsterInfo& monster, const WorldMonsterConfigRow& row,
                                   std::int64_t spent, double end)
    : TargetPanel("CCSlgMonsterInfo", {SLG_UNIT_TYPE::Monster, monster.pos}), row_(row), end_(end) {
  constexpr double kTick = 0.25;
  bindWidgetList(*root_, {
                             {"panMain/btnGoto", {this, [this] { findNext(); }}},
                             {"panMain/panBtnList/btnSave", {this, [this] { bookmark(row_.name); }}},
                             {"panMain/panBtnList/btnCheck", {this, [this] { spy({.closes = true}); }}},
                             {"panMain/panBtnList/btnAck", {this, [this] { attack(); }}},
                         });
  showMonster(spent);
  showAwards();
  showFoot();
  showTimeLeft();
  // Without an end nothing on the panel moves, so no timer is started.
  if (end_ > 0) tick_ = schedule({this, [this](double) { showTimeLeft(); }}, kTick);
}

/// The mark tells how dangerous its kind is.
std::string markOf(const WorldMonsterConfigRow& row) {
  // The type goes before the subtype: a Locate monster gets this mark even if its subtype is 1, 2
  // or 3.
  if (row.type == SLG_MON_TYPE::Locate) return "gameres/common/icon_65_1.png";
  switch (row.subtype) {
    case 1:
      return "gameres/common/icon_65.png";
    case 2:
      return "gameres/common/icon_64.png";
    case 3:
      return "gameres/common/icon_63.png";
    default:
      // An empty path means no mark, and showMonster() then hides the picture instead of loading
      // one.
      return {};
  }
}

void CCSlgMonsterInfo::showMonster(std::int64_t spent) {
  initMonsterFigure(get<Widget>(*root_, "panMain/panScene/panFigure"), getId());
  const std::string mark = markOf(row_);
  auto& picture = get<engine::ImageView>(*root_, "panMain/imgType");
  picture.setVisible(!mark.empty());
  if (!mark.empty()) picture.loadTexture(mark);
  write(*root_, {{"panMain/panFacts/labName", row_.name},
                 {"panMain/panFacts/txtLevel/labLevel", std::to_string(row_.lv)},
                 {"panMain/txtMonDes", row_.desc}});
  showPosition();
  showPower(row_.recom_power);
  // Only for this type does openSlgMonsterInfo() ask for the spent spirit. The others come with a
  // 0 that says nothing, so their line is left out.
  if (row_.type == SLG_MON_TYPE::Nomarl) {
    showSpiritDrop(spent);
  } else {
    leaveOut("panSpriteDrop");
  }
}

void CCSlgMonsterInfo::showTimeLeft() {
  Widget& line = get<Widget>(*root_, "panMain/panFacts/txtLeftTime");
  // An end of 0 hides the line. Otherwise it counts down, so an end of 1000 leaves 60 at 940.
  line.setVisible(end_ > 0);
  write(line, {{"labLeftTime", TimeEx::timeFormatStr(end_ - TimeUtil->getCurTimeStamp())}});
}

void CCSlgMonsterInfo::showAwards() {
  // A monster that is still too strong is treated as not yet beaten. The same flag picks title and
  // list, so the two agree.
  const bool isFirst = isTooStrong() || Game->slgCom->checkMonCanFirstKill(getId());
  write(*root_,
        {{"panMain/txtBotTitle", stringCfgCom.content(isFirst ? "slg_mon_info_tip1" : "slg_mon_info_tip2")}});
  showRewards(get<engine::ListView>(*root_, "panMain/lvAward"), get<Widget>(*root_, "panMain/itemAward"),
              isFirst ? row_.first_award_show : row_.drop_award);
}

void CCSlgMonsterInfo::showFoot() {
  Widget& buttons = get<Widget>(*root_, "panMain/panBtnList");
  // A monster that is too strong swaps the whole row of buttons for the tip and the search, so one
  // of the two sets is visible at a time.
  buttons.setVisible(!isTooStrong());
  for (const char* name : {"panMain/labTip", "panMain/btnGoto"}) {
    get<Widget>(*root_, name).setVisible(isTooStrong());
  }
  if (!isRare()) return;
  // It is hunted by whoever finds it, and not for long.
  ::changeVisible(get<Widget>(buttons, "btnSave"), false);
  setTitleString(get<Widget>(buttons, "btnAck"), stringCfgCom.content("slg_locate"));
  Widget& level = get<Widget>(*root_, "panMain/panFacts/txtLevel");
  level.setVisible(false);
  // The position moves to where the hidden level was, so no gap remains in the facts.
  get<Widget>(*root_, "panMain/panFacts/txtPos").setPosition(level.getPosition());
}

/// The panel makes room for the choice of a team, and the monster may be gone when that is made.
void CCSlgMonsterInfo::attack() {
  // The position is captured by value and the callback is tied to slgCom, because destroy() below
  // ends the panel before a team is chosen.
  const auto send = [pos = getTarget().pos](int team) {
    if (Game->slgMapCom->getAttackPosData(pos)) {
      Game->slgCom->reqWar(pos, team);
    } else {
      Game->tipMsg(stringCfgCom.content("slg_ack_tips2"));
    }
    return true;
  };
  Game->slgCom->openSlgTeamSelectView(SLG_TEAM_DEPLOY_TYPE::Atk, {Game->slgCom, send});
  destroy();
}

/// Unless the player has left the map meanwhile.
void CCSlgMonsterInfo::findNext() {
  // Captures nothing of the panel, since that is already closed when the answer arrives.
  const auto goThere = [](const Value& found) {
    if (isRefused(found) || !Game->slgMapCom->isInSlgMap()) return;
    const int pos = found["pos"].toInt<int>();
    // A position of 0 is the answer for nothing found, so it must not be taken for a place to jump
    // to.
    if (pos == 0) return Game->tipMsg(stringCfgCom.content("slg_search_tips2"));
    Game->slgMapCom->jumpToSlgMapPosByKey(pos, {}, {.atOnce = true});
  };
  // The search keeps the subtype of this monster but asks for the highest level that the player
  // can attack, and not for the level shown here.
  Game->slgCom->reqWorldSearch(SLG_UNIT_TYPE::Monster, static_cast<int>(row_.subtype),
                               Game->slgCom->getCanAckMaxMonsterLv(), {Game->slgCom, goThere});
  destroy();
}

}  // namespace

static const ScreenEntry ccSlgMonsterInfoEntry("ui.slg.slgInfo.CCSlgMonsterInfo", "CCSlgMonsterInfo", [] {
  findSampleTarget({.unit = SLG_UNIT_TYPE::Monster, .subType = 1}, [](int pos) {
    if (const auto* monster = Game->slgMapCom->getWorldMonsterData(pos)) {
      Game->slgCom->openSlgMonsterInfo(*monster);
    }
  });
});

void SlgBaseCom::openSlgMonsterInfo(const MonsterInfo& monster) {
  const auto* const row = WorldMonsterConfig.find(monster.npc_id);
  // An id that the table does not know opens nothing.
  if (!row) return;
  // May run only when an answer is there, so the monster is copied instead of kept by reference.
  const auto open = [monster, row](std::int64_t spent, double end) {
    std::make_shared<CCSlgMonsterInfo>(monster, *row, spent, end)->addToScene();
  };
  switch (row->type) {
    case SLG_MON_TYPE::TreasureBox:
      return askToOpenBox(monster.pos);
    case SLG_MON_TYPE::Nomarl:
      return request(Cmd::spent_spirit, {0},
                     opening([open](const Value& reply) { open(reply["num"].toInt(), 0); }));
    case SLG_MON_TYPE::Locate:
    case SLG_MON_TYPE::TreasureMon:
      // Both types have an end that only the server can tell. The 0 for the spirit does no harm,
      // since showMonster() reads it for the Nomarl type alone.
      return request(Cmd::timed_monster, {monster.pos},
                     opening([open](const Value& reply) { open(0, reply["end_time"].toReal()); }));
    default:
      // No other type needs a number from the server, so the panel opens without a request.
      return open(0, 0);
  }
}
