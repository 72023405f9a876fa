/*
 * Answers what clients ask about leagues and changes who belongs to them. A league holds two lists
 * of candidates, applicants and invited, whose entries have ids of their own. Players come in
 * through begin(), found(), apply() to an open league, or when a candidate is accepted in
 * answerApplicants() or answerInvitation(). Handlers that need one right get the league from
 * leagueFor(), while appoint() compares the jobs of both players. Joining, leaving and writing the
 * league's record are left to server_.leagues, and update ids tell clients what has changed.
 */
#include <algorithm>

#include "config/SystemParamConfig.h"
#include "config/TaskLeagueConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Names.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/ContentType.h"

using engine::Value;
using namespace E_LEAGUE_UPDATE_ID;

namespace server {
namespace {

// Result codes.
constexpr int kNameTaken = 27001001;
constexpr int kHasLeague = 27001002;
constexpr int kNoRight = 27003001;
constexpr int kFull = 27003002;
// No place in the job, as against kFull, which means no room in the league.
constexpr int kNoPlace = 27005001;
constexpr int kMustHandOver = 27008001;
constexpr int kUnfit = 27007001;

// Lines of a league's record, rows of `LeagueLogConfig`.
constexpr int kLeft = 3;
constexpr int kFiredByLeader = 4;
constexpr int kDemoted = 6;
constexpr int kNewLeader = 7;
constexpr int kFiredByElder = 11;
constexpr int kPromoted = 12;

/// Most flags of the league's messages read 0 as yes.
int flag(bool isSo) { return isSo ? 0 : 1; }

Value jobName(int job) { return param(E_CONTENT_TYPE::STRING, {LeagueJobConfig.name(job)}); }

/// Who is in which league, with which rights, and how players get in and out.
class LeagueMembers : public Feature {
 public:
  explicit LeagueMembers(GameServer& server) : Feature(server) {
    commands<LeagueMembers>({
        {Cmd::league, &LeagueMembers::tellLeague},
        {Cmd::league_found, &LeagueMembers::found},
        {Cmd::league_invite, &LeagueMembers::invite},
        {Cmd::league_answer_applicants, &LeagueMembers::answerApplicants},
        {Cmd::league_set_condition, &LeagueMembers::setCondition},
        {Cmd::league_appoint, &LeagueMembers::appoint},
        {Cmd::league_notice, &LeagueMembers::setNotice},
        {Cmd::league_apply, &LeagueMembers::apply},
        {Cmd::league_quit, &LeagueMembers::quit},
        {Cmd::my_league, &LeagueMembers::tellMembership},
        {Cmd::league_list, &LeagueMembers::list},
        {Cmd::league_condition, &LeagueMembers::tellCondition},
        {Cmd::league_undo_apply, &LeagueMembers::undoApply},
        {Cmd::league_answer_invitation, &LeagueMembers::answerInvitation},
        {Cmd::league_items, &LeagueMembers::tellLeague},  // clients take what they have asked for
        {Cmd::my_league_items, &LeagueMembers::tellMembership},
        {Cmd::league_log, &LeagueMembers::tellLog},
        {Cmd::league_search, &LeagueMembers::search},
    });
  }

  /// Who has come far belongs to a league, and the first of them help to lead it.
  void begin(Player& player) override {
    League* home = server_.leagues.find(1);
    if (player.isNewcomer || !home || !server_.leagues.hasRoom(*home)) return;
    // With a limit of two managers, the first two to come get the job and the others are
    // followers.
    const bool isNeeded = hasPlaceFor(*home, E_LEAGUE_JOB::MANAGER);
    server_.leagues.join(player, *home, isNeeded ? E_LEAGUE_JOB::MANAGER : E_LEAGUE_JOB::FOLLOWER);
  }

 private:
  League* leagueOf(const Player& player) { return server_.leagues.leagueOf(player); }

  /// The player's league, where his job has the right.
  League* leagueFor(Player& player, LeagueRight right) {
    // The right is a column of LeagueJobConfigRow. Null comes back both without the right and
    // without a league, and callers answer kNoRight to both.
    return hasLeagueRight(player.of<Membership>().job, right) ? leagueOf(player) : nullptr;
  }

  bool hasPlaceFor(const League& league, int job) const {
    const auto has = [job](Player* member) { return member->of<Membership>().job == job; };
    const std::int64_t limit = LeagueJobConfig.limit(job);
    // A limit of 0 means none. Otherwise the holders are counted and one more must fit: with a
    // limit of 2 and two of them it is false.
    return limit == 0 || std::ranges::count_if(server_.leagues.membersOf(league), has) < limit;
  }

  // --- what clients know of leagues ---

  Value describeMember(Player& player) const {
    const Membership& membership = player.of<Membership>();
    // A lastSeen still ahead of the clock counts as there, even without a session; he then gets
    // the present time as his login time.
    const bool isThere = player.session || player.lastSeen > server_.now();
    Value entry = player.describe();
    // The values of dh and power go out a second time as lv and ss_power.
    entry.set("lv", entry["dh"]);
    entry.set("job", membership.job);
    entry.set("devote", player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE));
    entry.set("adevote", membership.contribution);
    entry.set("active", membership.active);
    entry.set("is_online", flag(isThere));
    entry.set("login_time", isThere ? server_.now() : player.lastSeen);
    entry.set("ss_power", entry["power"]);
    return entry;
  }

  Value describeCandidates(const std::vector<League::Candidate>& candidates) const {
    Value::List list;
    for (const League::Candidate& candidate : candidates) {
      Value entry = server_.findPlayer(candidate.player)->describe();
      entry.set("lv", entry["dh"]);
      // The id is that of the entry, which answerApplicants() looks for, and not the player's.
      entry.set("id", candidate.id);
      list.push_back(entry);
    }
    return list;
  }

  static Value describeCondition(const League& league) {
    return Value::record(
        {{"dh", league.lowestRank}, {"power", league.lowestPower}, {"auto", flag(league.isOpen)}});
  }

  Value describe(const League& league) const {
    Value::List members;
    for (Player* member : server_.leagues.membersOf(league)) members.push_back(describeMember(*member));
    // is_open speaks of the banquet. Whether players may join without being accepted goes out as
    // auto in the condition, which is sent under two keys with the same content.
    return Value::record({{"code", 0},
                          {"id", league.id},
                          {"name", league.name},
                          {"exp", league.exp},
                          {"notice", league.notice},
                          {"member", members},
                          {"apply", describeCandidates(league.applicants)},
                          {"invitas", describeCandidates(league.invited)},
                          {"condition", describeCondition(league)},
                          {"con", describeCondition(league)},
                          {"is_open", flag(league.banquetEnd > server_.now())},
                          {"deadline", league.banquetEnd}});
  }

  static const League::Candidate* findIn(const std::vector<League::Candidate>& list, const Player& player) {
    // The pointer leads into the list, so it is good until the list changes.
    const auto found = std::ranges::find(list, player.id, &League::Candidate::player);
    return found == list.end() ? nullptr : &*found;
  }

  static bool isFit(const Player& player, const League& league) {
    // Both minimums are included: who has exactly the lowest rank and power is fit.
    return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID) >= league.lowestRank &&
           player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER) >= league.lowestPower;
  }

  /// As the player sees it from outside.
  Value describeFor(const Player& player, const League& league, int invitation = 0) const {
    // The id is 0 unless the player has been invited; then it is the one that answerInvitation()
    // expects back.
    return Value::record({{"id", invitation},
                          {"leagueId", league.id},
                          {"name", league.name},
                          {"exp", league.exp},
                          {"num", server_.leagues.membersOf(league).size()},
                          {"is_can_apply", flag(isFit(player, league))},
                          {"is_apply", flag(findIn(league.applicants, player) != nullptr)}});
  }

  Value tellLeague(Player& player, const Value&) {
    const League* league = leagueOf(player);
    // Without a league the answer is code 0 and nothing more, so it is no error.
    return league ? describe(*league) : code(0);
  }

  Value tellMembership(Player& player, const Value&) {
    Membership& membership = player.of<Membership>();
    const auto contribution = player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE);
    Value::List applications;
    Value::List invitations;
    // Applications and invitations are kept with the leagues, so each league has to be looked
    // through for him.
    for (const auto& [id, league] : server_.leagues.all()) {
      if (const auto* own = findIn(league.applicants, player))
        applications.push_back(Value::record({{"id", own->id}, {"leagueId", id}}));
      if (const auto* own = findIn(league.invited, player))
        invitations.push_back(describeFor(player, league, own->id));
    }
    Value::List tasks;
    for (const TaskLeagueConfigRow& task : TaskLeagueConfig.getRows()) {
      const int times = membership.tasks.on(server_.today())[static_cast<int>(task.id)];
      tasks.push_back(Value::record({{"id", task.id}, {"process", times}, {"times", times}}));
    }
    // The attribute LEAGUE_DONATE goes out as devote and donate, the membership's contribution as
    // adevote and adonate. is_donate is 0 once he has donated today, the same way round as flag().
    return Value::record({{"code", 0},
                          {"id", player.league},
                          {"leagueId", player.league},
                          {"name", server_.leagues.nameOf(player.league)},
                          {"apply", applications},
                          {"invitas", invitations},
                          {"task", tasks},
                          {"is_donate", membership.hasDonated.on(server_.today()) ? 0 : 1},
                          {"job", membership.job},
                          {"devote", contribution},
                          {"donate", contribution},
                          {"adevote", membership.contribution},
                          {"adonate", membership.contribution},
                          {"active", membership.active}});
  }

  Value tellLog(Player& player, const Value&) {
    const League* league = leagueOf(player);
    return Value::record({{"code", 0}, {"log", league ? league->log : Value::List()}});
  }

  // --- the way in ---

  Value found(Player& player, const Value& request) {
    constexpr int kPrice = 13;
    const std::string& name = request["name"].toText();
    if (!isName(name)) return code(kBadName);
    if (player.league != 0) return code(kHasLeague);
    for (const auto& [id, league] : server_.leagues.all()) {
      if (league.name == name) return code(kNameTaken);
    }
    // Paying is the last check, so a bad or taken name, or a league he already has, costs nothing.
    if (const int missing = player.spend(triplesOf(SystemParamConfig.value(kPrice)))) return code(missing);
    return Value::record({{"code", 0}, {"id", server_.leagues.found(player, name).id}});
  }

  Value list(Player& player, const Value&) {
    Value::List leagues;
    for (const auto& [id, league] : server_.leagues.all()) leagues.push_back(describeFor(player, league));
    return Value::record({{"code", 0}, {"list", leagues}});
  }

  Value tellCondition(Player&, const Value& request) {
    const League* league = server_.leagues.find(request["id"].toInt());
    if (!league) return code(kNoMember);
    const Player* leader = server_.leagues.leaderOf(*league);
    return Value::record({{"code", 0},
                          {"name", leader ? leader->name : ""},
                          {"notice", league->notice},
                          {"cont", describeCondition(*league)}});
  }

  Value search(Player&, const Value& request) {
    for (const auto& [id, league] : server_.leagues.all()) {
      // The name is wrapped so that it can be compared with whatever the client sent; it has to
      // match in full. If none does, the answer is league 0.
      if (Value(league.name) == request["name"]) return Value::record({{"code", 0}, {"league", id}});
    }
    return Value::record({{"code", 0}, {"league", 0}});
  }

  Value apply(Player& player, const Value& request) {
    League* league = server_.leagues.find(request["id"].toInt());
    if (!league) return code(kNoMember);
    if (player.league != 0) return code(kHasLeague);
    if (!isFit(player, *league)) return code(kUnfit);
    if (!server_.leagues.hasRoom(*league)) return code(kFull);
    // An open league takes him at once. A closed one gets him as an applicant, and a second
    // application changes nothing and still answers 0.
    if (league->isOpen) {
      server_.leagues.join(player, *league);
    } else if (!findIn(league->applicants, player)) {
      // The entry gets an id of its own, which undoApply() and answerApplicants() take instead of
      // the player's.
      league->applicants.push_back({server_.leagues.nextId(), player.id});
      server_.leagues.tell(*league, {APPLY});
      Leagues::tell(player, {APPLY});
    }
    return code(0);
  }

  Value undoApply(Player& player, const Value& request) {
    for (const auto& [id, league] : server_.leagues.all()) {
      const auto* own = findIn(league.applicants, player);
      // A player can have applied to several leagues; the id picks the one he means.
      if (!own || own->id != request["id"].toInt()) continue;
      // The loop has the league as const, so it is looked up again to be changed. own leads into
      // the changed list and must not be used afterwards.
      remove(server_.leagues.find(id)->applicants, own->id);
      server_.leagues.tell(league, {APPLY});
      Leagues::tell(player, {APPLY});
      return code(0);
    }
    return code(kNoMember);
  }

  static void remove(std::vector<League::Candidate>& list, int id) {
    // The id comes by value, because callers read it from an entry of the very list that is
    // changed here.
    std::erase_if(list, [id](const League::Candidate& candidate) { return candidate.id == id; });
  }

  Value answerInvitation(Player& player, const Value& request) {
    for (const auto& [id, league] : server_.leagues.all()) {
      const auto* own = findIn(league.invited, player);
      if (!own || own->id != request["id"].toInt()) continue;
      League& inviting = *server_.leagues.find(id);
      const bool accepts = request["op"].toInt() == 0;
      // Worked out before anything changes. Declining is a success with 0; accepting fails for
      // somebody who has a league or when there is no more room.
      const int result = !accepts                             ? 0
                         : player.league != 0                 ? kHasLeague
                         : !server_.leagues.hasRoom(inviting) ? kFull
                                                              : 0;
      // The invitation goes whatever the result is: who accepts while the league is full gets
      // kFull and needs a new one.
      remove(inviting.invited, own->id);
      Leagues::tell(player, {INVITE});
      if (accepts && result == 0) server_.leagues.join(player, inviting);
      return code(result);
    }
    return code(kNoMember);
  }

  // --- for those whose job allows it ---

  Value invite(Player& player, const Value& request) {
    League* league = leagueFor(player, &LeagueJobConfigRow::invite);
    if (!league) return code(kNoRight);
    for (const Value& id : request["players"].items()) {
      Player* other = server_.findPlayer(id.toInt());
      if (!other) return code(kNobody);
      // Passed over without an error, so inviting the same player twice leaves one entry.
      if (other->league != 0 || findIn(league->invited, *other)) continue;
      league->invited.push_back({server_.leagues.nextId(), other->id});
      Leagues::tell(*other, {INVITE});
    }
    server_.leagues.tell(*league, {INVITE});
    return code(0);
  }

  Value answerApplicants(Player& player, const Value& request) {
    League* league = leagueFor(player, &LeagueJobConfigRow::accept_apply);
    if (!league) return code(kNoRight);
    // Stands if no id matches, also for an empty list; an applicant who is dealt with sets it to
    // 0.
    int result = kNoMember;
    for (const Value& id : request["ids"].items()) {
      // Looked up anew for each id, because refusing one erases from the list and makes older
      // iterators invalid.
      const auto found = std::ranges::find(league->applicants, id.toInt<int>(), &League::Candidate::id);
      if (found == league->applicants.end()) continue;
      // Taken before the erase, after which found can't be read.
      Player& applicant = *server_.findPlayer(found->player);
      // An op of 0 accepts, as in answerInvitation(), and anything else refuses.
      if (request["op"].toInt() != 0) {
        league->applicants.erase(found);
        Leagues::tell(applicant, {APPLY});
      } else if (server_.leagues.hasRoom(*league)) {
        server_.leagues.join(applicant, *league);
      } else {
        // With room for one and three ids to accept, the first joins, the second ends the loop and
        // the third isn't looked at; the answer is kFull though one came in.
        result = kFull;
        break;
      }
      result = 0;
    }
    server_.leagues.tell(*league, {APPLY});
    return code(result);
  }

  Value setCondition(Player& player, const Value& request) {
    League* league = leagueFor(player, &LeagueJobConfigRow::change_condition);
    if (!league) return code(kNoRight);
    league->lowestRank = request["dh"].toInt<int>();
    league->lowestPower = request["power"].toInt();
    // 0 is yes here, the same way round as describeCondition() sends it.
    league->isOpen = request["auto"].toInt() == 0;
    server_.leagues.tell(*league, {CONDITION});
    return code(0);
  }

  Value setNotice(Player& player, const Value& request) {
    League* league = leagueFor(player, &LeagueJobConfigRow::change_announcement);
    if (!league) return code(kNoRight);
    league->notice = request["text"].toText();
    server_.leagues.tell(*league, {E_LEAGUE_UPDATE_ID::NOTICE});
    return code(0);
  }

  Value appoint(Player& player, const Value& request) {
    constexpr int kHandOver = 0;
    Player* other = server_.findPlayer(request["player_id"].toInt());
    League* league = leagueOf(player);
    if (!other || !league || other->league != league->id) return code(kNobody);
    const int operation = request["op"].toInt<int>();
    // References into both memberships, so what is assigned or swapped below is stored at once.
    int& own = player.of<Membership>().job;
    int& job = other->of<Membership>().job;
    const std::vector<E_LEAGUE_PRIVILEGE_TYPE::Type> privileges = privilegesOver(own, job);
    // Handing over has no privilege of its own and is checked as a promotion.
    const int needed = operation == kHandOver ? E_LEAGUE_PRIVILEGE_TYPE::PROMOTION : operation;
    if (std::ranges::count(privileges, needed) == 0) return code(kNoRight);

    if (operation == E_LEAGUE_PRIVILEGE_TYPE::FIRE) {
      // own is the job of the one who fires, and it picks the line for the record.
      const int line = own == E_LEAGUE_JOB::LEADER ? kFiredByLeader : kFiredByElder;
      server_.leagues.leave(*other);
      server_.leagues.write(*league, line, {nameOf(*other), nameOf(player)});
      return code(0);
    }
    if (operation == kHandOver) {
      if (job != E_LEAGUE_JOB::MANAGER) return code(kFailed);
      // The two trade jobs, so the number in each job stays the same and no place has to be looked
      // for.
      std::swap(own, job);
      server_.leagues.write(*league, kNewLeader, {nameOf(*other)});
    } else {
      const bool rises = operation == E_LEAGUE_PRIVILEGE_TYPE::PROMOTION;
      if (rises && !hasPlaceFor(*league, E_LEAGUE_JOB::MANAGER)) return code(kNoPlace);
      // What is left here is a promotion or, for any other operation that privilegesOver() allows,
      // a demotion to follower.
      job = rises ? E_LEAGUE_JOB::MANAGER : E_LEAGUE_JOB::FOLLOWER;
      // Comes after the assignment, since jobName() has to give the new job.
      server_.leagues.write(*league, rises ? kPromoted : kDemoted, {nameOf(*other), jobName(job)});
    }
    server_.leagues.tell(*league, {MEMBER});
    return code(0);
  }

  Value quit(Player& player, const Value&) {
    League* league = leagueOf(player);
    if (!league) return code(kNoMember);
    const auto members = static_cast<int>(server_.leagues.membersOf(*league).size());
    // The count includes himself, as he is still a member.
    if (!mayQuitLeague(player.of<Membership>().job, members)) return code(kMustHandOver);
    // Written while he still belongs to the league, which isn't touched again after leave().
    server_.leagues.write(*league, kLeft, {nameOf(player)});
    server_.leagues.leave(player);
    return code(0);
  }
};

const FeatureEntry<LeagueMembers> leagueMembersEntry;

}  // namespace
}  // namespace server
