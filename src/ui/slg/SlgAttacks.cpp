/*
 * Keeps the list of attacks that are coming, and from it the set of teams concerned and whether
 * there is any attack at all. Messages replace the list, time and news of help thin it out, and
 * each such change ends with markTeams and tellBeginAndEnd, in that order, so listeners find the
 * set already right. Code that changes attacks_ elsewhere has to do the same.
 */
#include "ui/slg/SlgAttacks.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

namespace {

/// Somebody else's team is called as he calls it, or after who leads it.
std::string nameOfHelper(const std::string& name, const std::vector<int>& members) {
  // A team without a name and without members stays nameless, as there is no leader to call it
  // after.
  if (!name.empty() || members.empty()) return name;
  return stringCfgCom.contentfmt("slg_team_att_name", BaseAttendantConfig.name(members.front()));
}

}  // namespace

void SlgAttacks::readAttacks(const Value& list) {
  attacks_.clear();
  for (const Value& record : list.items()) {
    IncomingAttack attack{.id = record["id"].toInt<int>(),
                          .ack_start_time = record["ack_start_time"].toReal(),
                          .ack_time = record["ack_time"].toReal(),
                          .num = record["num"].toInt<int>(),
                          .unit_info = readWorldUnit(record["unit_info"])};
    // An attack on a helped castle counts only while the player's defence is there. The help has
    // to be read before the attacks, or such an entry is dropped.
    if (attack.id == SlgHelpTeamId && helped_.pos == 0) continue;
    // Worked out at once, so a new attack doesn't show an empty progress until the next update.
    attack.progress = calcMarchProgress(attack.ack_start_time, attack.ack_time, TimeUtil->getCurTimeStamp());
    attacks_.push_back(std::move(attack));
  }
  markTeams();
  tellBeginAndEnd();
}

// Replaces what was known of both directions of help. Once the defence helps nobody, the attack on
// the castle it had helped no longer concerns the player and goes too.
void SlgAttacks::readHelp(const Value& data) {
  helped_ = readWorldUnit(data["help_info"]);
  helpers_.clear();
  for (const Value& record : data["helpers"].items()) {
    helpers_.push_back({readWorldUnit(record["unit_info"]), readSlgTeam(record["queue"])});
    SlgTeam& team = helpers_.back().queue;
    team.name = nameOfHelper(record["queue"]["name"].toText(), team.att_queue);
  }
  if (helped_.pos == 0) forgetAttack(SlgHelpTeamId);
}

// A team that has gone idle can't be met any more; the castle and the helped castle, which aren't
// teams, go by time alone. An attack ends when less than a second is left: with ack_time 100 it
// stays at 99.0 and goes at 99.2. The others get their new progress in the same pass.
void SlgAttacks::updateAttacks(double now) {
  const auto isOver = [now](IncomingAttack& attack) {
    const bool isTeam = attack.id > 0 && attack.id != SlgHelpTeamId;
    if (isTeam && Game->slgCom->getTeamInfo(attack.id).state == SLG_TEAM_STATE::Idle) return true;
    attack.progress = calcMarchProgress(attack.ack_start_time, attack.ack_time, now);
    return attack.ack_time - now < 1;
  };
  // Nothing has ended, so the teams and listeners need no news; new progress alone isn't told.
  if (std::erase_if(attacks_, isOver) == 0) return;
  markTeams();
  Game->notify(GlobalEvent::SLG_BE_ACK_STATE_CHANGE);
  tellBeginAndEnd();
}

void SlgAttacks::forgetAttack(int id) {
  const auto found = std::ranges::find(attacks_, id, &IncomingAttack::id);
  if (found == attacks_.end()) return;
  attacks_.erase(found);
  markTeams();
  tellBeginAndEnd();
}

// Built anew each time. Several attacks on one team make one entry, and those on either castle are
// entered under the team that defends.
void SlgAttacks::markTeams() {
  attackedTeams_.clear();
  for (const IncomingAttack& attack : attacks_) {
    const bool concernsDefence = attack.id == 0 || attack.id == SlgHelpTeamId;
    attackedTeams_.insert(concernsDefence ? Game->slgCom->getDefTeamId() : attack.id);
  }
}

// Acts only when the list turns from empty to filled or back, so a second attack brings neither
// the view nor the event again.
void SlgAttacks::tellBeginAndEnd() {
  const bool isAttacked = !attacks_.empty();
  if (isAttacked == isAttacked_) return;
  isAttacked_ = isAttacked;
  if (isAttacked) Game->slgCom->showSlgBeAttackView();
  Game->notify(isAttacked ? GlobalEvent::SLG_BE_ACK_BEGIN : GlobalEvent::SLG_BE_ACK_END);
}

// Resets the flag directly, without an end event. The next attack then counts as a first one.
void SlgAttacks::clearAttacks() {
  attacks_.clear();
  attackedTeams_.clear();
  isAttacked_ = false;
  helped_ = {};
  helpers_.clear();
}
