/*
 * Turns the server's league messages into plain data and answers the screens' questions from it.
 * onProtocol picks a reader by command: full messages replace a whole structure, while those with
 * an ids_list replace just the named fields through onLeagueItem and onMyItem. Level and limits
 * are worked out from experience in setExp, which therefore has to follow each new reading of the
 * league. Every command handled here ends with a word to the HUD, whose count comes from
 * getRedNum. The sorting getters work on copies, so the stored lists keep the order in which they
 * came.
 */
#include "ui/league/LeagueDB.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/LeagueGiftConfig.h"
#include "config/LeagueLogConfig.h"
#include "config/LeagueSkillConfig.h"
#include "config/TaskLeagueConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule leagueDBModule("ui.league.LeagueDB", &GameClass::leagueDB);

namespace {

// The name is set even for an id without a row; the other fields then keep what the caller's
// AttrData held. The quality selects the frame icon and also the colour: quality 3 reads the
// colour row TOOL * 10 + 3, or white if there is none.
void show(const Triple& triple, AttrData& data) {
  data.name = LeagueGiftConfig.sName(triple.id);
  const auto* row = LeagueGiftConfig.find(triple.id);
  if (!row) return;
  data.desc = row->desc;
  data.icon = LeagueGiftConfig.icon(triple.id);
  data.quality = static_cast<int>(row->quality);
  data.quality_icon = E_COLOR_ICON[data.quality];
  data.effect_ani = static_cast<int>(row->effect_ani);
  data.name_color = ColorConfig.color(E_TYPE_FOR_COLOR::TOOL * 10 + data.quality).value_or(WHITE);
}

const TripleEntry leagueGiftKindEntry(E_ROLE_ATTR_TYPE::LEAGUE_GIFT, {.show = show});

// --- how the server writes it all; in most flags 0 is yes ---

template <class Read>
auto readList(const Value& entries, Read read) {
  // The element type is whatever the reader returns. The call inside decltype is never run, it
  // only asks for that type.
  std::vector<decltype(read(Value()))> list;
  std::ranges::transform(entries.items(), std::back_inserter(list), read);
  return list;
}

// The second argument is a key into the string table, not the text itself.
std::string textOr(const Value& text, const char* otherwise) {
  return text.isText() ? text.toText() : stringCfgCom.content(otherwise);
}

// The automatic flag follows the rule above: 0 switches it on.
LeagueCondition readCondition(const Value& data) {
  return {.dh = data["dh"].toInt(), .power = data["power"].toInt(), .isAuto = data["auto"].toInt() == 0};
}

LeagueMemberData readMember(const Value& data) {
  return {.player_id = data["player_id"].toInt(),
          .name = data["name"].toText(),
          .level = data["lv"].toInt<int>(1),
          .dh_id = data["dh"].toInt<int>(1),
          .job_id = data["job"].toInt<int>(E_LEAGUE_JOB::LEADER),
          .contribution = data["devote"].toInt(),
          .total_contribution = data["adevote"].toInt(),
          .active_score = data["active"].toInt(),
          .is_online = data["is_online"].toInt(1) == 0,
          .timestamp = data["login_time"].toReal(),
          .ss_power = data["ss_power"].toInt(),
          .avatar = data["avatar"].toInt<int>(),
          .pendant = data["pendant"].toInt<int>(),
          .gender = data["sex"].toInt<int>(1),
          .vip = data["vip"].toInt<int>()};
}

LeagueApplyData readApplicant(const Value& data) {
  return {.id = data["id"].toInt(1),
          .player_id = data["player_id"].toInt(),
          .name = data["name"].toText(),
          .level = data["lv"].toInt<int>(1),
          .dh_id = data["dh"].toInt<int>(1),
          .power = data["power"].toInt(1)};
}

// The message has neither level nor member limit. Both are derived here, the level from the
// experience and the limit from that level.
LeagueListData readLeague(const Value& data) {
  const int level = leagueLevelOf(data["exp"].toInt());
  // Two ids that mustn't be mixed up: updateLeagueInviteList looks for an invitation by the
  // entry's own id, while updateLeagueOp looks for a league by league_id.
  return {.id = data["id"].toInt(),
          .league_id = data["leagueId"].toInt(),
          .name = textOr(data["name"], "league_name_unknown"),
          .lv = level,
          .member_num = data["num"].toInt<int>(1),
          .member_limit = leagueMemberLimit(level),
          .boOperator = data["is_can_apply"].toInt() == 0,
          .isApply = data["is_apply"].toInt(1) == 0};
}

// Ties the id of an application to the league it went to, so that getApplyId can find the one by
// the other.
LeagueOwnApply readOwnApply(const Value& data) {
  return {.id = data["id"].toInt(), .leagueId = data["leagueId"].toInt()};
}

// Only the id and the two progress numbers come from the message. Limit, score, texts and the way
// to the task are looked up in TaskLeagueConfig by that id.
LeagueTaskData readTask(const Value& data) {
  const int id = data["id"].toInt<int>(1);
  return {.id = id,
          .process = data["process"].toInt<int>(1),
          .value = data["times"].toInt<int>(1),
          .limit = static_cast<int>(TaskLeagueConfig.limit(id)),
          .score = static_cast<int>(TaskLeagueConfig.score(id)),
          .name = TaskLeagueConfig.name(id),
          .icon = TaskLeagueConfig.icon(id),
          .Goto = TaskLeagueConfig.Goto(id)};
}

// Leaves exp, lv and both limits at their defaults, so the caller must call setExp on the result.
LeagueData readOwnLeague(const Value& data) {
  return {.id = data["id"].toInt(),
          .name = textOr(data["name"], "league_name_unknown"),
          .announcement = textOr(data["notice"], "league_notice_unknown"),
          .member_list = readList(data["member"], readMember),
          .apply_list = readList(data["apply"], readApplicant),
          .invite_list = readList(data["invitas"], readApplicant),
          .condition = readCondition(data["condition"])};
}

// The same message also brings invitations and the donation flag; onProtocol reads those into
// fields outside this structure.
LeagueMyData readMembership(const Value& data) {
  return {.id = data["id"].toInt(),
          .name = data["name"].toText(),
          .my_job_id = data["job"].toInt<int>(E_LEAGUE_JOB::LEADER),
          .cur_contribution = data["devote"].toInt(),
          .total_contribution = data["adevote"].toInt(),
          .active = data["active"].toInt(),
          .apply_list = readList(data["apply"], readOwnApply),
          .task_list = readList(data["task"], readTask)};
}

// --- orders ---

using SortKeys = std::array<std::int64_t, 3>;

/// The lowest first. Orders that members don't have leave them as they are.
SortKeys sortKeysOf(const LeagueMemberData& member, int sort) {
  using namespace E_LEAGUE_SORT_TYPE;
  // Arrays compare key by key, and a minus turns a key around: levels 30 and 20 become -30 and
  // -20, so level 30 comes first. Keys that aren't given are 0 and decide nothing.
  switch (sort) {
    case DEFAULT:
      return {-member.total_contribution, -member.active_score, -member.level};
    case JOB:
      return {member.job_id, -member.level};
    case JOB_ADVERSE:
      // Only the job order is turned around. Within one job the higher level still comes first, as
      // in JOB.
      return {-member.job_id, -member.level};
    case LEVEL:
      return {-member.level, member.job_id};
    case LEVEL_ADVERSE:
      return {member.level, member.job_id};
    case ACTIVE_SCORE:
      return {-member.active_score, member.job_id};
    case ACTIVE_SCORE_ADVERSE:
      return {member.active_score, member.job_id};
    case TOTAL_CONTRIBUTION:
      return {-member.total_contribution, member.job_id};
    case TOTAL_CONTRIBUTION_ADVERSE:
      return {member.total_contribution, member.job_id};
    default:
      return {};
  }
}

// With equal power the lower application id comes first. The level orders have no second key, so
// ties there, and orders not listed here, rely on the stable sort to keep the server's order.
SortKeys sortKeysOf(const LeagueApplyData& applicant, int sort) {
  using namespace E_LEAGUE_SORT_TYPE;
  switch (sort) {
    case POWER:
      return {-applicant.power, applicant.id};
    case POWER_ADVERSE:
      return {applicant.power, applicant.id};
    case LEVEL:
      return {-applicant.level};
    case LEVEL_ADVERSE:
      return {applicant.level};
    default:
      return {};
  }
}

// Local changes to the applications, the invitations and the donation flag call it as well,
// because getRedNum counts them and no message need follow.
void tellHud() { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "league"); }

}  // namespace

// --- what the server says ---

void LeagueDB::clear() {
  // The three base classes hold state of their own, which the assignments below don't reach.
  clearHelp();
  clearGifts();
  clearCp();
  my_league_info_ = {};
  my_data_ = {};
  league_list_.clear();
  league_invite_list_.clear();
  league_record_.clear();
  // Not an empty map: raiseSkill and the screens expect an entry for each kind, even before the
  // server has listed the skills.
  league_skill_data_ = lowestSkills();
  canDonate_ = true;
  is_show_btn_ = false;
}

void LeagueDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::league:
      my_league_info_ = readOwnLeague(data);
      // Must come after the assignment, which has just reset the level and the limits. No level-up
      // event is sent on this path, since the level from before is gone.
      setExp(data["exp"].toInt());
      break;
    case Cmd::my_league:
      my_data_ = readMembership(data);
      league_invite_list_ = readList(data["invitas"], readLeague);
      // Here 1 is yes, unlike most flags.
      canDonate_ = data["is_donate"].toInt(1) == 1;
      break;
    case Cmd::league_list:
      league_list_ = readList(data["list"], readLeague);
      // Higher levels come first, and within a level the fuller league: level 5 with 20 members,
      // then level 5 with 12, then level 4 with 50.
      std::ranges::stable_sort(league_list_, std::greater<>(), [](const LeagueListData& league) {
        return std::pair(league.lv, league.member_num);
      });
      break;
    case Cmd::league_items:
      // One message can carry several fields. Each id picks its own out of the same data, so the
      // whole message is handed on every time.
      for (const Value& item : data["ids_list"].items()) onLeagueItem(item.toInt<int>(), data);
      break;
    case Cmd::my_league_items:
      for (const Value& item : data["ids_list"].items()) onMyItem(item.toInt<int>(), data);
      break;
    case Cmd::league_log:
      // The full log replaces what is there, while league_new_log below adds a single entry to it.
      league_record_.clear();
      for (const Value& entry : data["log"].items()) addRecord(entry);
      break;
    case Cmd::league_new_log:
      addRecord(data["log"]);
      break;
    case Cmd::league_skills:
      readSkills(data["skills"]);
      break;
    case Cmd::league_pair:
    case Cmd::league_pair_invitation:
    case Cmd::league_pair_event:
    case Cmd::league_pair_answer:
    case Cmd::league_pair_end:
      // The command goes along because five different messages share this one handler.
      onLeagueCp(command, data);
      break;
    case Cmd::league_help:
      onLeagueHelpData(data);
      break;
    case Cmd::league_gifts:
      onLeagueGiftInfo(data);
      break;
    case Cmd::league_gift_changes:
      onLeagueGiftUpdate(data);
      break;
    default:
      // Commands that belong to others must not reach tellHud below.
      return;
  }
  tellHud();
}

// Fields that aren't named in ids_list stay as they are, and an id without a branch here is
// ignored.
void LeagueDB::onLeagueItem(int item, const Value& data) {
  using namespace E_LEAGUE_UPDATE_ID;
  LeagueData& league = my_league_info_;
  if (item == NOTICE) league.announcement = data["notice"].toText();
  if (item == MEMBER) league.member_list = readList(data["member"], readMember);
  if (item == APPLY) league.apply_list = readList(data["apply"], readApplicant);
  if (item == INVITE) league.invite_list = readList(data["invitas"], readApplicant);
  // This message calls the field con, the full one condition.
  if (item == CONDITION) league.condition = readCondition(data["con"]);
  if (item == PARTY) {
    // The party's state is kept by its own module, though it arrives among the league's fields.
    // Only a 0 opens the party.
    Game->leaguePartyDB->setPartyOpen(data["is_open"].toInt(1) == 0);
    Game->leaguePartyDB->setPartyTime(data["deadline"].toReal());
  }
  if (item == LEAGUE_EXP) {
    // league refers to the stored data, so the old level has to be saved before setExp overwrites
    // it. Experience gained within one level sends no event.
    const int before = league.lv;
    setExp(data["exp"].toInt());
    if (league.lv != before) Game->dispatchCustomEvent(GlobalEvent::ON_LEAGUE_LEVEL_UP);
  }
}

void LeagueDB::onMyItem(int item, const Value& data) {
  using namespace E_LEAGUE_UPDATE_ID;
  if (item == TASK) my_data_.task_list = readList(data["task"], readTask);
  if (item == ACTIVE_SCORE) my_data_.active = data["active"].toInt();
  // The ids are shared with onLeagueItem but mean the other side here: the player's own
  // applications, and below them the leagues that invite him.
  if (item == APPLY) my_data_.apply_list = readList(data["apply"], readOwnApply);
  if (item == INVITE) league_invite_list_ = readList(data["invitas"], readLeague);
  if (item == CONTRIBUTION) {
    // These fields are called devote and adevote in the full message, so readMembership can't be
    // used for this one.
    my_data_.cur_contribution = data["donate"].toInt();
    my_data_.total_contribution = data["adonate"].toInt();
  }
}

// The only place that writes the experience and what follows from it, which keeps the four fields
// in step. The level must be set first, as both limits are looked up by it.
void LeagueDB::setExp(std::int64_t exp) {
  LeagueData& league = my_league_info_;
  league.exp = exp;
  league.lv = leagueLevelOf(exp);
  league.member_limit = leagueMemberLimit(league.lv);
  league.exp_limit = leagueExpLimit(league.lv);
}

void LeagueDB::addRecord(const Value& entry) {
  LeagueRecordData record{
      .id = entry["id"].toInt<int>(1), .param = richParamsOf(entry["param"]), .time = entry["time"].toReal()};
  // An entry whose id has no row is still stored, just without content or type.
  if (const LeagueLogConfigRow* row = LeagueLogConfig.find(record.id)) {
    record.content = row->content;
    // Rows of another type keep the default m_type, so a value unknown to the record list never
    // gets into it.
    const bool isKnown = row->type == E_RECORD_TYPE::OTHER || row->type == E_RECORD_TYPE::WAR;
    if (isKnown) record.m_type = static_cast<int>(row->type);
  }
  // Added in order of arrival, not of time; the readers below compare times themselves.
  league_record_.push_back(std::move(record));
}

// --- the league ---

std::string LeagueDB::getLeagueName() const {
  return my_data_.name.empty() ? stringCfgCom.content("common_none") : my_data_.name;
}

std::vector<LeagueMemberData> LeagueDB::getSortMemberList(int sort) const {
  std::vector<LeagueMemberData> members = my_league_info_.member_list;
  std::ranges::stable_sort(members, {}, [sort](const LeagueMemberData& member) {
    // false sorts before true, so the negation puts members who are online first. The chosen order
    // counts only within each of the two groups.
    return std::pair(!member.is_online, sortKeysOf(member, sort));
  });
  return members;
}

std::vector<LeagueApplyData> LeagueDB::getSortApplyList(int sort) const {
  std::vector<LeagueApplyData> applicants = my_league_info_.apply_list;
  std::ranges::stable_sort(applicants, {},
                           [sort](const LeagueApplyData& applicant) { return sortKeysOf(applicant, sort); });
  return applicants;
}

// Expects the id of the application, not of the player who made it.
void LeagueDB::updateApplyList(std::int64_t application) {
  std::erase_if(my_league_info_.apply_list,
                [application](const LeagueApplyData& applicant) { return applicant.id == application; });
  tellHud();
}

std::vector<LeagueRecordData> LeagueDB::getLeagueRecordByType(int type) const {
  std::vector<LeagueRecordData> records;
  std::ranges::copy_if(league_record_, std::back_inserter(records),
                       [type](const LeagueRecordData& record) { return record.m_type == type; });
  // Entries of the same time keep the order in which they arrived.
  std::ranges::stable_sort(records, std::greater<>(), &LeagueRecordData::time);
  return records;
}

std::optional<LeagueRecordData> LeagueDB::getNewRecord() const {
  // An empty log gives end, which becomes an empty result. Among equal times the entry stored
  // first wins.
  const auto newest = std::ranges::max_element(league_record_, {}, &LeagueRecordData::time);
  if (newest == league_record_.end()) return {};
  return *newest;
}

// --- the player's membership ---

bool LeagueDB::checkHasApplyPlayer() const {
  return !my_league_info_.apply_list.empty() &&
         hasLeagueRight(my_data_.my_job_id, &LeagueJobConfigRow::accept_apply);
}

std::vector<E_LEAGUE_PRIVILEGE_TYPE::Type> LeagueDB::getPrivilegeToOther(int job, std::int64_t player) const {
  // Rights over somebody else depend on the two jobs. On the player's own entry the one possible
  // privilege is FIRE, which there means quitting, and it is offered only if his job and the
  // number of members let him go.
  if (!Game->playerDB->isPlayerSelf(player)) return privilegesOver(my_data_.my_job_id, job);
  if (!mayQuitLeague(my_data_.my_job_id, my_league_info_.member_num())) return {};
  return {E_LEAGUE_PRIVILEGE_TYPE::FIRE};
}

void LeagueDB::setIsCanDonate(bool canDonate) {
  canDonate_ = canDonate;
  tellHud();
}

// --- the league's skills ---

std::map<int, int> LeagueDB::lowestSkills() {
  std::map<int, int> skills;
  // The row ids of a kind start at kind * 10000, so kind 2 starts at 20000 and its next level is
  // 20001. The loop needs the kinds from ATK to UPPER_HAND to be consecutive numbers.
  for (int kind = E_L_SKILL_TYPE::ATK; kind <= E_L_SKILL_TYPE::UPPER_HAND; ++kind)
    skills[kind] = kind * 10000;
  return skills;
}

void LeagueDB::readSkills(const Value& rows) {
  // Starts from the lowest rows so that a kind the server leaves out falls back to its beginning
  // instead of keeping an old level.
  league_skill_data_ = lowestSkills();
  for (const Value& id : rows.items()) {
    const LeagueSkillConfigRow* row = LeagueSkillConfig.find(id.toInt());
    if (row) league_skill_data_[static_cast<int>(row->type)] = static_cast<int>(row->id);
  }
}

// The next level is the next row id, 20003 to 20004 for instance. At the last row, or for an
// unknown kind, nothing changes.
void LeagueDB::raiseSkill(int kind) {
  const auto skill = league_skill_data_.find(kind);
  if (skill != league_skill_data_.end() && LeagueSkillConfig.find(skill->second + 1)) ++skill->second;
}

bool LeagueDB::checkCanUpgrade(int skillLevel) const {
  // The limit itself can be reached but not passed: with a limit of 10, level 9 may still rise and
  // level 10 may not.
  return skillLevel < leagueSkillLimit(getCurLeagueLv());
}

bool LeagueDB::isShowLeagueSkillRed() const {
  const int system = GameSystemCom::getFirstId(E_SYSTEM_TYPE::LEAGUESKILL);
  if (!Game->gameSystemCom->isOpenBySystemId(system)) return false;
  return std::ranges::any_of(league_skill_data_, [this](const auto& skill) {
    const LeagueSkillConfigRow* row = LeagueSkillConfig.find(skill.second);
    // The row is tested first because the other two conditions read from it. One skill that is
    // both allowed and affordable is enough.
    return row && checkCanUpgrade(static_cast<int>(row->lv)) && Game->checkConditionList(row->cost);
  });
}

// --- the way into a league ---

void LeagueDB::updateLeagueOp(std::int64_t league, bool isApply) {
  for (LeagueListData& entry : league_list_) {
    if (entry.league_id == league) entry.isApply = isApply;
  }
}

std::int64_t LeagueDB::getApplyId(std::int64_t league) const {
  // If several applications name the same league, the last one in the list counts.
  std::int64_t id = 0;
  for (const LeagueOwnApply& apply : my_data_.apply_list) {
    if (apply.leagueId == league) id = apply.id;
  }
  return id;
}

void LeagueDB::updateLeagueInviteList(std::int64_t invitation) {
  std::erase_if(league_invite_list_,
                [invitation](const LeagueListData& entry) { return entry.id == invitation; });
  tellHud();
}

int LeagueDB::getRedNum() const {
  // Outside a league any number of invitations counts as one.
  if (!Game->playerDB->isInLeague()) return league_invite_list_.empty() ? 0 : 1;
  // Each reason adds one, however much waits behind it: seven applicants and an open donation make
  // 2.
  return (checkHasApplyPlayer() ? 1 : 0) + (isCanDonate() ? 1 : 0) + (isShowLeagueSkillRed() ? 1 : 0) +
         (isLeagueGiftRed() ? 1 : 0) + (Game->leaguePartyDB->isWaiting() ? 1 : 0);
}
