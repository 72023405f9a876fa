/*
 * Runs the scene of the world boss: a map on which the player's figure walks among the others,
 * with the boss, his HP and what the player can do next. BossDB holds the state; messages and a
 * tick each second make the screen read it again. A fight begins with a walk to the boss's area,
 * after which either the lineup opens or the request goes out at once. Coming back from battle
 * leads through onEnter(), which starts a new stroll and shows a result that has arrived
 * meanwhile. Fights and revivals by themselves hang on the same tick.
 */
#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/TimeBarrageConfig.h"
#include "data/AttrCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/TextFamily.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Revival.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "ui/boss/BossCom.h"
#include "ui/boss/BossDB.h"
#include "ui/common/Actor.h"
#include "ui/common/BaseMap.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/Crowd.h"
#include "ui/common/Lanes.h"
#include "ui/common/MonsterFigure.h"
#include "ui/common/PlayerComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/Walk.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/theme/ThemeCom.h"
#include "ui/timeActivity/TimeActivityCom.h"
#include "ui/timeActivity/TimeActivityDB.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Value;
using engine::Vec2;
using engine::Widget;
using namespace E_BOSS_ROLE_STATE;

namespace {

/// The world boss, with everybody who has come to fight him.
class BossUI : public BaseMap {
 public:
  BossUI();
  void destroy(const engine::Callback& afterClose = {}) override;
  void notify(const Value& command, const Value& data) override;

 protected:
  void onEnter() override;
  void onSecondEvent() override;

 private:
  void tellPlace();
  void bindWays();
  void showBoss();
  void speak();
  void listenToTaps();
  void showMembers();
  void showMarks();
  void showPhase();
  void showHp();
  void showNotice(const Value& notice);

  void walkTo(Vec2 point, const engine::Callback& arrived = {});
  Vec2 anyPointIn(const Widget& area) const;
  void goFight(bool opensLineup);
  void revive();
  void inspire();
  void actByItself();
  void showResult();

  BossCom& com_ = *Game->bossCom;
  BossDB& db_ = *Game->bossDB;
  bool hasFought_ = false;   // by itself, since the screen has come back
  bool isReviving_ = false;  // by itself
  bool isOnHisWay_ = false;  // to a fight
  // Points to the figure that crowd_ has made. It is set once, in the constructor, before anything
  // walks or is marked.
  Widget* me_ = nullptr;
  std::unique_ptr<Crowd> crowd_;
  std::unique_ptr<Lanes> lanes_;
  std::shared_ptr<Widget> panMove_;
  std::shared_ptr<Widget> panArea_;
  std::shared_ptr<Widget> panHp_;
  std::shared_ptr<Widget> panFoot_;
  std::shared_ptr<Widget> panBubble_;
};

BossUI::BossUI() : BaseMap("BossUI", Game->bossCom) {
  loadFullCsb("ui/boss/bossUI.csb");
  std::shared_ptr<engine::ScrollView> scvMap;
  std::shared_ptr<Widget> panCrowd;
  std::shared_ptr<Widget> figure;
  std::shared_ptr<Widget> panLanes;
  bindWidgetList(*root_, {
                             {"scvMap", scvMap},
                             {"scvMap/panMap/panMove", panMove_},
                             {"scvMap/panMap/panArea", panArea_},
                             {"scvMap/panMap/panCrowd", panCrowd},
                             {"scvMap/panMap/panBubble", panBubble_},
                             {"figure", figure},
                             {"panLanes", panLanes},
                             {"panHp", panHp_},
                             {"panFoot", panFoot_},
                         });
  bindWays();
  setScollView(scvMap);
  constexpr float kLane = 44;
  lanes_ = std::make_unique<Lanes>(*panLanes, kLane);
  crowd_ = std::make_unique<Crowd>(*figure, *panCrowd, CrowdWays{.hold = [this] { return holdMap(); }});
  const PlayerDB& player = *Game->playerDB;
  const Value& spawn = SystemParamConfig.value(35);
  const std::int64_t id = player.getPlayerUid().toInt();
  // The player is put in before the server has told of anybody. He gets his real id, so that
  // entries about him in the member list lead to this figure and not to a second one.
  me_ =
      &crowd_->add({.id = id,
                    .look = {.title = 0},
                    .place = {static_cast<float>(spawn[0].toReal()), static_cast<float>(spawn[1].toReal())}});
  constexpr int kAboveAll = 10000;
  // Keeps the player in front of the others, whose order showMarks() takes from their height on
  // the map; it leaves his alone.
  me_->setZOrder(kAboveAll);
  setRole(crowd_->getFigures().at(id));
  listenToTaps();
  showBoss();
  // A command may stand in several groups. News of members moves the figures and also changes the
  // foot of the screen, because the list carries the player's own state and gives the count.
  redrawOn({
      {{Cmd::activity}, [this] { tellPlace(); }},
      {{Cmd::boss_members, Cmd::boss_revive, "bossSettingUI_Close"}, [this] { showMembers(); }},
      {{Cmd::boss_hp, Cmd::boss_info}, [this] { showHp(); }},
      {{Cmd::activity, Cmd::boss_members, Cmd::boss_info, Cmd::boss_revive}, [this] { showPhase(); }},
  });
  scheduleUpdate();
}

/// A new login has taken him out of the scene, and the server tells the hours then. It also does when the
/// boss wakes up, with more HP than he had before.
void BossUI::tellPlace() {
  com_.reqToMove(me_->getPosition());
  com_.reqToGetBossBaseData();
}

void BossUI::bindWays() {
  bindWidgetList(
      *root_,
      {
          {"btnRule", {this, [] { common_util::openComContentUI(stringCfgCom.content("boss_rules")); }}},
          {"panWays/btnRank",
           {this, [] { Game->themeCom->openCmRanking(E_THEME_RANKING::BOSS, E_THEME_RANKING::PERSONAL); }}},
          {"panWays/btnLeague",
           {this, [] { Game->themeCom->openCmRanking(E_THEME_RANKING::BOSS, E_THEME_RANKING::LEAGUE); }}},
          {"panWays/btnComment", {this, [] { common_util::openComInputUI(); }}},
          {"panWays/btnSetting", {this, [this] { com_.openBossSettingUI(); }}},
          {"panFoot/panBattle/btnBattle", {this, [this] { goFight(true); }}},
          {"panFoot/panBattle/btnInspire", {this, [this] { inspire(); }}},
          {"panFoot/panRevive/btnRevive", {this, [this] { revive(); }}},
      });
}

/// The others see that he has gone, however this closes.
void BossUI::destroy(const engine::Callback& afterClose) {
  // An empty place is (0, 0), which BossMember::hasLeft() reads as gone. It is sent before the
  // base class takes the screen down.
  if (!isDirty()) com_.reqToMove({});
  BaseMap::destroy(afterClose);
}

/// Also after a battle, from which the player comes back into the crowd.
void BossUI::onEnter() {
  BaseMap::onEnter();
  // Coming back allows one more automatic fight. A walk that was still marked as leading to a
  // fight must not block goFight() from now on.
  hasFought_ = false;
  isOnHisWay_ = false;
  // The end of this walk also tells the server where he stands.
  walkTo(anyPointIn(*panMove_));
  // Stays last, since it closes the screen if there is a result.
  showResult();
}

void BossUI::notify(const Value& command, const Value& data) {
  BaseMap::notify(command, data);
  if (command == "boss_result") return showResult();
  if (command == Cmd::act_notice) return showNotice(data);
  // It doesn't say which lineup; another one may be stored above this screen.
  if (command == Cmd::save_lineup && Game->uiManager->isShow(getClassName())) com_.reqToBattleForBoss();
}

void BossUI::onSecondEvent() {
  // Has to run by the clock too: the seconds in which a loser still seems to fight end without any
  // message. The times in showPhase() also count down this way.
  showMarks();
  showPhase();
  actByItself();
}

// --- the boss ---

void BossUI::showBoss() {
  constexpr float kScale = 0.5F;
  const BossMonster boss = db_.getCurMonsterBaseData();
  showMonsterFigure(get<Widget>(*root_, "scvMap/panMap/panBoss"), boss.monster_id, kScale);
  get<engine::ImageView>(*panHp_, "imgIcon").loadTexture(boss.icon);
  write(*panHp_, {{"txtName", boss.name}});
  constexpr float kWords = 200;
  panBubble_->attach<BubbleComp>(kWords);
  // Gives the bubble its first words; the later ones come from the callback of the fading.
  speak();
  ActionEx::FadeInAndFadeOut(*panBubble_,
                             {.delay_time_1 = 6, .delay_time_2 = 6, .callBack = {this, [this] { speak(); }}});
}

void BossUI::speak() { panBubble_->getPart<BubbleComp>()->setText(pickText("boss_dialog_")); }

/// While he sleeps nobody knows how much he can bear.
void BossUI::showHp() {
  constexpr double kSeconds = 0.5;
  const std::int64_t total = db_.getBossTotalHp();
  // Turns the HP into doubles before dividing, as whole numbers would give 0 for anything below
  // the total. 250 of 1000 is 25. With a total of 0 the bar is full and the text stays blank.
  const double percent =
      total > 0 ? 100.0 * static_cast<double>(db_.getBossHp()) / static_cast<double>(total) : 100;
  // Called at once and again by the bar's callback. It reads the database each time, so HP that
  // has changed in between is shown as it is then.
  const auto tell = [this] {
    const std::string hp =
        common_util::unitConvert(db_.getBossHp()) + "/" + common_util::unitConvert(db_.getBossTotalHp());
    write(*panHp_, {{"txtHp", db_.getBossTotalHp() > 0 ? hp : ""}});
  };
  tell();
  ActionEx::runLoadingBar3(get<Widget>(*panHp_, "panBar"), percent, kSeconds, {this, tell});
}

// --- who is there ---

void BossUI::showMembers() {
  std::vector<CrowdMember> present;
  for (const BossMember& member : db_.getMemberList()) {
    // Who has left is still in the list with the place (0, 0). He is skipped here, or he would
    // stand in the corner of the map.
    if (member.hasLeft()) continue;
    const PlayerLook look{
        .uid = member.player_id, .dh = member.dh, .name = member.name, .sex = member.gender, .title = 0};
    present.push_back({.id = member.player_id, .look = look, .place = member.place});
  }
  crowd_->update(present);
  // Newcomers have just got their figures, so their marks, order and visibility are set right away
  // and don't wait for the next second.
  showMarks();
}

void BossUI::showMarks() {
  for (const BossMember& member : db_.getMemberList()) {
    Widget* const figure = crowd_->find(member.player_id);
    // The list can name people without a figure, such as those who have left.
    if (!figure) continue;
    const int state = BossDB::getShownState(member);
    get<Widget>(*figure, "imgBattle").setVisible(state == BATTLE);
    get<Widget>(*figure, "imgDead").setVisible(state == DEAD);
    // The player's own figure gets the marks but keeps its place in front, and hideLeague doesn't
    // hide it even if he has no league.
    if (figure == me_) continue;
    // Who stands lower on the map is drawn in front: a figure at height 100 gets -100 and covers
    // one at 300 with -300.
    figure->setZOrder(-static_cast<int>(figure->getPositionY()));
    figure->setVisible(!db_.settings.hideLeague || BossDB::checkIsInMyLeague(member.league_id));
  }
}

// --- the hours ---

void BossUI::showPhase() {
  const auto activity = Game->timeActivityDB->getActDataByType(E_TIME_ACT_TYPE::BOSS);
  // Until the activity is known there are no hours to tell, so the foot stays as it was.
  if (!activity) return;
  const auto timeTo = [](double stamp) { return TimeEx::timeFormatStr(stamp - TimeUtil->getCurTimeStamp()); };
  const bool isOpen = activity->state == E_TIME_ACT_STATE::OPEN;
  const int state = db_.getMyState();
  get<Widget>(*panFoot_, "txtStart").setVisible(activity->state == E_TIME_ACT_STATE::PRE_OPEN);
  // The foot shows one panel at most: revival for the dead and battle for the idle while the
  // activity is open, the start time before that. In battle, both panels are hidden.
  get<Widget>(*panFoot_, "panRevive").setVisible(isOpen && state == DEAD);
  get<Widget>(*panFoot_, "panBattle").setVisible(isOpen && state == IDLE);
  // The rate times the inspirations, in percent: 0.1 with 3 inspirations gives 30. It is rounded
  // when written, as a cast alone would cut 0.29 * 100, which is a little below 29 in a double,
  // down to 28.
  const double bonus = SystemParamConfig.value(34).toReal() * db_.getBossBuffTimes() * 100;
  // Counts those who haven't left. The text shows at least 1, because the player himself is there
  // even while the list is still empty.
  const auto present =
      std::ranges::count_if(db_.getMemberList(), [](const auto& it) { return !it.hasLeft(); });
  write(*root_,
        {{"panFoot/txtStart", stringCfgCom.content("common_left_time") + timeTo(activity->time)},
         {"panFoot/panRevive/txt", stringCfgCom.contentfmt("boss_revive_in", timeTo(db_.getMyReviveTime()))},
         {"panFoot/panBattle/txt", engine::formatText("%s：+%d%%", stringCfgCom.content("boss_tips_2"),
                                                      static_cast<int>(std::lround(bonus)))},
         {"panTitle/txtTime", timeTo(activity->time)},
         {"panTitle/txtCount", stringCfgCom.contentfmt("boss_count", std::max<std::int64_t>(present, 1))}});
}

void BossUI::showNotice(const Value& notice) {
  const auto activity = Game->timeActivityDB->getActDataByType(E_TIME_ACT_TYPE::BOSS);
  // Notices of other activities arrive by the same command and are dropped here.
  if (!activity || notice["act_id"] != activity->id) return;
  for (const Value& entry : notice["log"].items()) {
    RichMessage message{.content = entry["content"].toText(),
                        .richtext_type = E_CONTENT_TYPE::COMMENT,
                        .param = richParamsOf(entry["param"]),
                        .content_seq = {E_CONTENT_TYPE::COMMENT_NAME, E_CONTENT_TYPE::COMMENT}};
    // An entry without words of its own names a text of the config by its id. One without a nick
    // goes out as a message without a sender.
    if (message.content.empty()) message.content = TimeBarrageConfig.content(entry["id"].toInt());
    if (!entry["nick"].toText().empty()) {
      message.nick = entry["nick"].toText();
      message.dh = entry["dh"].toInt<int>();
    }
    lanes_->send(get<Widget>(*root_, "line"), parseContentToTable(message));
  }
}

// --- walking ---

void BossUI::listenToTaps() {
  // A tap during a walk isn't taken up, so tapping can't turn a player away from his way to a
  // fight.
  const auto canWalk = [this](const engine::Touch& touch) {
    return !isWalking(*me_) && panMove_->contains(touch.position);
  };
  const auto go = [this](const engine::Touch& touch) {
    // Checks again, as the finger may have left the area before it was lifted. The point is turned
    // into the space of the figure's parent, in which walkTo() compares it with the figure's
    // position.
    if (panMove_->contains(touch.position)) walkTo(me_->getParent()->convertToNode(touch.position));
  };
  panMove_->setTouchListener({.began = {this, canWalk}, .ended = {this, go}});
}

/// The server learns of a walk when it has ended.
void BossUI::walkTo(Vec2 point, const engine::Callback& arrived) {
  if (point == me_->getPosition()) return;
  auto& look = *me_->getPart<PlayerComp>();
  // The place is reported before arrived() runs, so a request for battle made there follows the
  // move to the boss. The point and the callback are copied, as both are used after walkTo() has
  // returned.
  const auto arrive = [this, &look, point, arrived] {
    look.idle();
    com_.reqToMove(point);
    arrived();
  };
  look.move();
  moveRole({point}, {this, arrive}, {}, {.spine = look.getSpine()});
}

Vec2 BossUI::anyPointIn(const Widget& area) const {
  constexpr float kFromEdge = 120;  // whole figures stay in view
  const Vec2 corner = area.getPosition();
  const engine::Size size = area.getContentSize();
  const auto pick = [](float low, float high) {
    return static_cast<float>(engine::randomSource().whole(std::lround(low), std::lround(high)));
  };
  // Half the width is the limit for a narrow area, or the lower bound would pass the upper one. A
  // width of 600 from 0 gives 120 to 480; a width of 100 leaves just the middle, 50.
  const float margin = std::min(kFromEdge, size.width / 2);
  return {pick(corner.x + margin, corner.x + size.width - margin), pick(corner.y, corner.y + size.height)};
}

// --- what the player does ---

/// Whoever strolls about turns round; on the way to a fight he goes on. His lineup doesn't open over what the
/// player looks at meanwhile: from there it leads into no fight.
void BossUI::goFight(bool opensLineup) {
  // Without the lineup the battle is asked for directly. With it, the request follows later from
  // notify(), when the lineup has been stored and this screen is on top again.
  const auto fight = [this, opensLineup] {
    isOnHisWay_ = false;
    if (!opensLineup) return com_.reqToBattleForBoss();
    if (!Game->uiManager->isShow(getClassName())) return;
    Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOSS});
  };
  if (isOnHisWay_) return;
  walkTo(anyPointIn(*panArea_), {this, fight});
  // Read from the figure and not simply set to true: walkTo() may have nothing to do and return at
  // once, and a flag left standing would block every later fight on this visit.
  isOnHisWay_ = isWalking(*me_);
}

void BossUI::revive() {
  // Worked out at each call, since the price depends on the seconds still left; the text and the
  // cost both ask here and so follow the same rule.
  const auto getPrice = [this] {
    return std::vector{priceOfRevival(db_.getMyReviveTime() - TimeUtil->getCurTimeStamp())};
  };
  // Only a revival that was granted leads on to the fight, here with the lineup opening on
  // arrival.
  const auto goOn = [this](const Value& reply) {
    if (!isRefused(reply)) goFight(true);
  };
  // The question holds only while he is dead. He may rise by himself while it is open, and then
  // there is nothing left to pay for.
  com_.ask(this,
           {.holds = [this] { return db_.getMyState() == DEAD; },
            .text = [getPrice] { return stringCfgCom.contentfmt("boss_tips_3", getPrice().front().amount); },
            .cost = getPrice,
            .send =
                [this, goOn] {
                  // Nothing needs undoing on a timeout, as this way sets no flag, unlike the
                  // revival in actByItself().
                  com_.reqToRevive(BossCom::ByButton, {this, goOn}, {this, [] {}});
                },
            .command = Cmd::boss_revive,
            .silencedAs = "1"});
}

void BossUI::inspire() {
  const auto most = SystemParamConfig.value(32).toInt();
  const auto getCost = [] { return triplesOf(SystemParamConfig.value(33)); };
  // With a limit of 5, two inspirations pass and the question below names 3 as left; at 5 the
  // player gets a tip and the answer is false.
  const auto isLeft = [this, most] {
    const bool isFew = db_.getBossBuffTimes() < most;
    if (!isFew) Game->tipMsg(stringCfgCom.content("boss_tips_4"));
    return isFew;
  };
  com_.ask(this, {.check = isLeft,
                  .text =
                      [this, most, getCost] {
                        const AttrData price = Game->attrCom->getAttrData(getCost().front());
                        return stringCfgCom.contentfmt("boss_tips_5", price.num, price.name,
                                                       most - db_.getBossBuffTimes());
                      },
                  .cost = getCost,
                  .send = [this] { com_.reqToInspire(); },
                  .command = Cmd::boss_inspire,
                  .silencedAs = "2"});
}

/// What the player has chosen in the settings: one fight each time that the screen comes back, and revivals.
void BossUI::actByItself() {
  const auto activity = Game->timeActivityDB->getActDataByType(E_TIME_ACT_TYPE::BOSS);
  // Called each second, so a player who is already walking is left alone until he arrives.
  if (!activity || activity->state != E_TIME_ACT_STATE::OPEN || isWalking(*me_)) return;
  if (db_.settings.autoBattle && !hasFought_ && db_.getMyState() == IDLE) {
    // Set before the walk starts, so the next second doesn't begin another fight. onEnter() clears
    // it, which means that a revival alone doesn't lead to a second automatic fight.
    hasFought_ = true;
    return goFight(false);
  }
  const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND,
                     SystemParamConfig.value(29).toReal()};
  // Quietly does nothing if the price can't be paid; a tip here would come back every second.
  if (!db_.settings.autoRevive || isReviving_ || db_.getMyState() != DEAD || !Game->checkEnough(price))
    return;
  // Stays set until the server answers or the request times out, and both callbacks clear it.
  // Otherwise each second would send another request; if one of them didn't clear it, automatic
  // revival would stop for this visit.
  isReviving_ = true;
  const auto end = [this] { isReviving_ = false; };
  com_.reqToRevive(BossCom::ByItself, {this, [end](const Value&) { end(); }}, {this, end});
}

void BossUI::showResult() {
  // Taking the result empties it in the database, so the message and onEnter() can both call this
  // and it is still shown once.
  const Value result = db_.takeResult();
  if (result.isNothing()) return;
  // The result is a local copy and the new screen is opened from it before this one closes.
  com_.openBossResultUI(result);
  destroy();
}

}  // namespace

static const ScreenEntry bossUIEntry("ui.boss.BossUI", "BossUI", [] {
  // Puts in an activity whose time lies 900 seconds ahead before opening, because openBossUI()
  // asks the database whether the activity is open.
  Game->timeActivityDB->onProtocol(
      Cmd::activity,
      Value::record({{"open", Value::list({Value::record(
                                  {{"id", 1000}, {"time", TimeUtil->getCurTimeStamp() + 900}})})}}));
  Game->bossCom->openBossUI();
});

// Reached through openBossUI(), once boss_info has been answered; the constructor already reads
// the boss from BossDB to draw his figure and name.
void BossCom::showScene() { std::make_shared<BossUI>()->addToScene(UIZorder::UILayer); }
