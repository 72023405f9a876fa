/*
 * Holds the player's record and keeps it up to date from what the server sends. onProtocol picks a
 * reader for each command; the full record and later changes both pass through route, which sends
 * each attribute to the setter of its type. A setter stores the value first, then dispatches
 * events and toasts, so listeners read the new state. What must wait for a quiet screen goes as a
 * condition and an action to logicCom. The source of a change decides how loudly it is told, and
 * INIT keeps the gain events silent.
 */
#include "ui/role/PlayerDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/VipConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/LogicCom.h"
#include "data/LoginCom.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/common/UIManager.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/theme/ThemeCom.h"
#include "util/common_util/Sound.h"

using engine::Value;

// Ties the module's name to the playerDB member of GameClass during static initialization.
static const GameModule playerDBModule("ui.role.PlayerDB", &GameClass::playerDB);

namespace {

// Reads without inserting, which operator[] would do, so it works on const maps. A missing key
// counts as 0, the same start that the setters get from operator[].
template <class Key>
std::int64_t valueIn(const std::map<Key, std::int64_t>& values, const Key& key) {
  const auto found = values.find(key);
  return found == values.end() ? 0 : found->second;
}

bool isInBattle() { return Game->getScenceIdx() == SCENCE_ID::BATTLE; }

// The one place where toasts of this class are held back by source; tipGain and tipRise both pass
// through it.
void tip(int source, const std::string& text) {
  if (!AttrCom::isInSheildTipsList(source)) Game->attrCom->tellGain(source, text);
}

/// "获得银两 * 30"
void tipGain(const Triple& gain, int source) {
  const AttrData data = Game->attrCom->getAttrData(gain);
  // Something without a name can't be told in a sentence, so it is skipped.
  if (data.name.empty()) return;
  tip(source, engine::formatText("%s%s * %s", stringCfgCom.content("common_get"), data.name, data.num));
}

/// "体力+3"
void tipRise(const Triple& rise, int source) {
  tip(source, engine::formatText("%s+%s", Game->attrCom->getName(rise), rise.amount));
}

}  // namespace

// Entries of the full record and of later changes share this layout, so both can go through route.
PlayerDB::Attr::Attr(const Value& attr)
    : type(attr["type"].toInt<int>()),
      subtype(attr["subtype"].toInt<int>()),
      value(attr["value"].toInt()),
      time(attr["time"].toReal()),
      source(attr["source"].toInt<int>()) {}

void PlayerDB::clear() {
  resetExteriors();
  uid_ = {};
  name_.clear();
  // The same default that readRecord uses when the record has no gender.
  gender_ = 1;
  league_ = 0;
  attrs_.clear();
  fight_.clear();
  recover_.clear();
  other_.clear();
  redMarks_.clear();
  worship_.clear();
  openTime_ = 0;
}

// --- what the server says ---

void PlayerDB::onProtocol(int command, const Value& data) {
  // Each case reads its own field of the message. Commands that aren't listed leave the data as it
  // is.
  switch (command) {
    case Cmd::player_info:
      return readRecord(data["player_info"]);
    case Cmd::update_player_attr:
      return readChanges(data["attr_list"]);
    case Cmd::red_values:
      return readRedMarks(data["info"]);
    case Cmd::server_info:
      openTime_ = data["open_time"].toReal();
      return;
    case Cmd::dh_worship:
      return readWorship(data["value"]);
    case Cmd::update_exterior:
      return changeExteriors(data["op"].toInt<int>(), data["value"]);
    case Cmd::update_player_gain:
      return readGains(data["source"].toInt<int>(), gainsOf(data["gain_list"]));
    default:
      return;
  }
}

void PlayerDB::readRecord(const Value& record) {
  uid_ = record["uid"].toInt();
  name_ = record["player_name"].toText();
  gender_ = record["sex"].toInt<int>(1);
  league_ = record["league"].toInt();
  readExteriors(record);
  // Goes straight to route and not through readChanges, so the levels in a fresh record aren't
  // celebrated as level-ups.
  for (const Value& attr : record["attr"].items()) route(Attr(attr));
  // Comes after all fields and attributes are stored, so whatever follows the login state or the
  // data requests finds a full record.
  Game->loginCom->setLoginState(LoginState::Logined);
  Game->loginCom->reqDataSeries();
}

void PlayerDB::readChanges(const Value& entries) {
  for (const Value& change : entries.items()) {
    const Attr attr(change);
    announceLevelUp(attr);
    route(attr);
  }
}

/// With a sound, once no battle is shown.
void PlayerDB::announceLevelUp(const Attr& attr) {
  // Of all attributes only the rank and the VIP level go on; the other changes return here.
  if (attr.type != E_ROLE_ATTR_TYPE::PLAYER) return;
  const bool isRank = attr.subtype == E_BASE_ATTR::DH_ID;
  if (!isRank && attr.subtype != E_ROLE_ATTR::VIP) return;
  // The first function is the condition, the second the action. The level is captured by value, so
  // a further change while the command waits doesn't alter what this one reports.
  Game->logicCom->addCmd({this, [] { return !isInBattle(); }},
                         {this, [isRank, level = attr.value] {
                            common_util::playSoundByConfig(isRank ? "all_dh_levelup" : "all_vip_levelup");
                            Game->dispatchCustomEvent(
                                isRank ? GlobalEvent::ON_ROLE_DH_UPGRADE : GlobalEvent::ON_ROLE_VIP_UPGRADE,
                                level);
                          }});
}

void PlayerDB::readGains(int source, std::vector<Triple> gains) {
  // The source picks one of three ways: a window, keeping the gains in attrCom without a toast
  // here, or toasts. The first match wins, so a source on both lists gets the window.
  if (AttrCom::checkShowGetGoodsView(source)) return showGains(source, std::move(gains));
  if (AttrCom::isInSheildTipsList(source)) return Game->attrCom->keepGains(source, gains);
  // Toasts tell of the rest as its amounts come. Those of equipment and resources come without their source.
  std::erase_if(gains, [](const Triple& gain) {
    return gain.type != E_ROLE_ATTR_TYPE::EQUIP && gain.type != E_ROLE_ATTR_TYPE::RESOURCE;
  });
  Game->attrCom->tellGains(gains);
}

/// Companions present themselves. What comes together shows one after another.
void PlayerDB::showGains(int source, std::vector<Triple> gains) {
  // Furniture and companions are left out of the window. If nothing else came, no command is
  // queued.
  std::erase_if(gains, [](const Triple& gain) {
    const bool isFurniture = gain.type == E_ROLE_ATTR_TYPE::FISH && gain.id == E_FISH_ATTR::FURNITURE;
    return isFurniture || gain.type == E_ROLE_ATTR_TYPE::ATTENDANT;
  });
  if (gains.empty()) return;
  // Asked when the command is due, not now. A window that is still open blocks the next one, which
  // is how several gains show in turn.
  const auto isFree = [] {
    const auto isOpen = [](const char* screen) { return Game->uiManager->isOpen(screen); };
    return !isInBattle() && !Game->actCom->isLotteryRolling() && !isOpen("GetNewTalismanUI") &&
           !isOpen("GetGoodsView");
  };
  // Holds its own copy of the gains, since the command may run long after this method has
  // returned.
  const engine::Callback show(this, [gains] { Game->tinyCom->openGetGoodsView(gains); });
  Game->logicCom->addCmd({this, isFree}, {this, [source, show] {
                                            // For this source actCom receives the window as a
                                            // callback and decides when it opens; for the others
                                            // it opens at once.
                                            if (source == E_SOURCE::GOT_MANA) {
                                              Game->actCom->onManaTaken(show);
                                            } else {
                                              show();
                                            }
                                          }});
}

void PlayerDB::readRedMarks(const Value& marks) {
  // The message replaces all marks, including those that cancelNotify has set. A type that it
  // doesn't name becomes absent, which isNotify treats differently from false. If a type comes
  // twice, the last entry counts.
  redMarks_.clear();
  for (const Value& mark : marks.items()) {
    redMarks_[mark["type"].toInt<int>()] = mark["value"].toInt() == 1;
  }
  // PlayerCom's system entry lists this event among those on which its count of waiting things
  // changes.
  Game->dispatchCustomEvent(GlobalEvent::ROLE_RED_NOTIFY);
}

void PlayerDB::readWorship(const Value& ranks) {
  // The list is replaced as a whole, so an empty message leaves no rank to collect from.
  worship_.clear();
  for (const Value& rank : ranks.items()) worship_.push_back(rank.toInt<int>());
}

// --- attributes ---

void PlayerDB::route(const Attr& attr) {
  // Currencies are kept by currencyDB, the other types here. Types without a case, such as
  // equipment, are ignored.
  switch (attr.type) {
    case E_ROLE_ATTR_TYPE::ASSETS:
      return Game->currencyDB->updateCurrency(attr.subtype, attr.value, attr.source);
    case E_ROLE_ATTR_TYPE::FIGHT:
      return setFight(attr);
    case E_ROLE_ATTR_TYPE::PLAYER:
      return setPlayer(attr);
    case E_ROLE_ATTR_TYPE::RECOVER:
      return setRecover(attr);
    case E_ROLE_ATTR_TYPE::OTHER:
      return setOtherData(attr.subtype, attr.value, attr.time, attr.source);
    default:
      return;
  }
}

namespace {

// Carries the new value, the old one and their difference: from 100 to 120 "val" is 20. When the
// fight power falls, "val" is negative.
void announceAttr(int type, int subtype, std::int64_t value, std::int64_t before, int source) {
  Game->dispatchCustomEvent(GlobalEvent::ON_ROLE_ATTR_ADD, Value::record({{"type", type},
                                                                          {"sub_type", subtype},
                                                                          {"value", value},
                                                                          {"old_value", before},
                                                                          {"val", value - before},
                                                                          {"source", source}}));
}

/// A risen value that recovers, or one of the others.
void announceRise(const Triple& rise, int source, double time, bool isTold = true) {
  // Falls and unchanged values end here, without toast or event.
  if (rise.amount <= 0) return;
  if (isTold) tipRise(rise, source);
  // INIT stops only the event at this point; whether the toast shows was settled by tip. Here
  // "value" is the rise and not the new total, unlike in announceAttr: from 5 to 8 it sends 3.
  if (source == E_SOURCE::INIT) return;
  Game->dispatchCustomEvent(GlobalEvent::ON_RECOVER_DATA_ADD, Value::record({{"type", rise.type},
                                                                             {"sub_type", rise.id},
                                                                             {"value", rise.amount},
                                                                             {"source", source},
                                                                             {"time", time}}));
}

}  // namespace

void PlayerDB::setFight(const Attr& attr) {
  const std::string& key = AttrCom::getFightAttrKey(attr.subtype);
  // An empty key means that the subtype isn't one of the fight attributes, and nothing is stored.
  if (key.empty()) return;
  // An attribute seen for the first time starts from 0, so its whole value counts as a rise.
  const std::int64_t before = std::exchange(fight_[key], attr.value);
  Game->dispatchCustomEvent(GlobalEvent::ON_GET_PLAYER_DATA);
  const std::int64_t rise = attr.value - before;
  // The power is stored but not announced here. For the others 100 to 130 dispatches a rise of 30
  // and tells it in a toast.
  if (attr.subtype == E_BASE_ATTR::POWER || rise <= 0 || attr.source == E_SOURCE::INIT) return;
  announceAttr(attr.type, attr.subtype, attr.value, before, attr.source);
  tipGain({attr.type, attr.subtype, static_cast<double>(rise)}, attr.source);
}

void PlayerDB::setPlayer(const Attr& attr) {
  const std::string& key = AttrCom::getPlayerAttrKey(attr.subtype);
  if (key.empty()) return;
  const std::int64_t before = std::exchange(attrs_[key], attr.value);
  Game->dispatchCustomEvent(GlobalEvent::ON_GET_PLAYER_DATA);
  const std::int64_t rise = attr.value - before;
  // A fight power that falls is told as well.
  if (attr.source == E_SOURCE::INIT || (rise <= 0 && attr.subtype != E_BASE_ATTR::POWER)) return;
  announceAttr(attr.type, attr.subtype, attr.value, before, attr.source);
  // Only these three get a toast here; the rest are left to whoever listens to the event.
  const bool isExperience = attr.subtype == E_BASE_ATTR::EXP || attr.subtype == E_BASE_ATTR::DH_EXP ||
                            attr.subtype == E_ROLE_ATTR::VIP_EXP;
  if (isExperience) tipGain({attr.type, attr.subtype, static_cast<double>(rise)}, attr.source);
}

void PlayerDB::setRecover(const Attr& attr) {
  // Value and time are replaced together, because the time belongs to this value. The old pair is
  // needed only for the difference.
  const Recover before = std::exchange(recover_[attr.subtype], {attr.value, attr.time});
  Game->dispatchCustomEvent(GlobalEvent::ON_GET_PLAYER_DATA);
  // Fatigue sends its event like the others but shows no toast.
  announceRise({attr.type, attr.subtype, static_cast<double>(attr.value - before.value)}, attr.source,
               attr.time, attr.subtype != E_ROLE_RECOVER_ATTR::FATIGUE);
}

void PlayerDB::setOtherData(int subtype, std::int64_t value, double time, int source) {
  // Must be read before the score is set below: for BALLON_SCORE this value comes from themeCom,
  // and reading it afterwards would always give a rise of 0.
  const std::int64_t before = getOtherValue(subtype);
  if (subtype == E_OTHER_ATTR::BALLON_SCORE) Game->themeCom->setScore(value);
  other_[subtype] = value;
  Game->dispatchCustomEvent(GlobalEvent::ON_GET_PLAYER_DATA);
  announceRise({E_ROLE_ATTR_TYPE::OTHER, subtype, static_cast<double>(value - before)}, source, time);
}

std::int64_t PlayerDB::getRoleAttrByType(int subtype) const {
  return valueIn(attrs_, AttrCom::getPlayerAttrKey(subtype));
}

int PlayerDB::getVip() const {
  // Takes the last id as the highest level, so the config's ids must ascend. With 12 as the last
  // id, a level of 15 counts as 12. An empty config gives 0.
  const std::int64_t highest = VipConfig.getIds().empty() ? 0 : VipConfig.getIds().back();
  return static_cast<int>(std::min(getRoleAttrByType(E_ROLE_ATTR::VIP), highest));
}

std::int64_t PlayerDB::getFightAttrByType(int subtype) const {
  return valueIn(fight_, AttrCom::getFightAttrKey(subtype));
}

std::int64_t PlayerDB::getOtherValue(int subtype) const {
  // These two live in other modules, so the copy in other_ isn't what readers get.
  if (subtype == E_OTHER_ATTR::LEAGUE_DONATE) return Game->leagueDB->getMyData().cur_contribution;
  if (subtype == E_OTHER_ATTR::BALLON_SCORE) return Game->themeCom->getScore();
  return valueIn(other_, subtype);
}

PlayerDB::Recover PlayerDB::getRoleRecoverData(int subtype) const {
  // Returns a copy, and a default one for a subtype that the server hasn't sent.
  const auto found = recover_.find(subtype);
  return found == recover_.end() ? Recover() : found->second;
}

// --- who the player is ---

bool PlayerDB::isPlayerSelf(const Value& uid) const { return !uid_.isNothing() && uid.toNumber() == uid_; }

void PlayerDB::setPlayerName(const std::string& name) {
  // Stored before the event, which goes out even if the name is the same.
  name_ = name;
  Game->dispatchCustomEvent(GlobalEvent::ON_NICK_CHANGE);
}

std::string PlayerDB::getGenderName(int gender) const {
  return stringCfgCom.content(gender == 1 ? "common_male" : "common_female");
}

void PlayerDB::setLeagueID(std::int64_t league) {
  // The new league is in place before anything below runs. Repeating the same id still clears the
  // chat or the mark, but only a real change dispatches the event. readRecord sets the field
  // directly and so dispatches none.
  const std::int64_t before = std::exchange(league_, league);
  if (league == 0) {
    Game->chatDB->clearLeagueMsg();
  } else {
    cancelNotify(E_PLAYER_RED_TYPE::LEAGUE_JOINED);
  }
  if (league != before) Game->dispatchCustomEvent(GlobalEvent::ON_LEAGUE_CHANGE);
}

// --- red marks ---

bool PlayerDB::isNotify(int mark) const {
  // A mark that the server hasn't sent counts as set, except XUNXING_RESET, which must be sent to
  // count.
  const auto found = redMarks_.find(mark);
  return found == redMarks_.end() ? mark != E_PLAYER_RED_TYPE::XUNXING_RESET : found->second;
}

void PlayerDB::cancelNotify(int mark) {
  // Stores false instead of erasing, because isNotify takes most absent marks as set. This changes
  // only the local copy, and the next list from the server replaces it.
  redMarks_[mark] = false;
  Game->dispatchCustomEvent(GlobalEvent::ROLE_RED_NOTIFY);
}

// Between 0 and 3: one each for a prayer, a worship and a rank upgrade. While the DH_RANK system
// is closed the result is 0, whatever the marks say. The prayer needs both its mark and its own
// open system.
int PlayerDB::getOfficeRedNum() const {
  const GameSystemCom& systems = *Game->gameSystemCom;
  if (!systems.checkSystemOpenBySysId(E_SYSTEM_ID::DH_RANK)) return 0;
  const bool canPray = isNotify(E_PLAYER_RED_TYPE::PRAY) && systems.checkSystemOpen(E_SYSTEM_TYPE::PRAY);
  return (canPray ? 1 : 0) + (isSHowWorshipRed() ? 1 : 0) + (checkDHCanUpgrade() ? 1 : 0);
}

// True only for ranks in the last list that the server sent; before any list arrives, and after
// clear, it is false for all.
bool PlayerDB::isCanGetWorship(int rank) const {
  return std::find(worship_.begin(), worship_.end(), rank) != worship_.end();
}
