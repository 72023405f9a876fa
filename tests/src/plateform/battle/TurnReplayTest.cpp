/*
 * Plays made-up battle reports through TurnReplay and compares what it asks of the show, in order,
 * with lists of short notes. The fixture builds the report, hands it to BattleDB, lets BattleRules
 * take it in and starts the replay against Notes. Notes answers within the call, so a battle runs
 * to its end inside start and no clock is needed. In place of a skill's timeline, doSkill calls
 * back into the replay for damage and chained skills before it reports the end.
 */
#include <gmock/gmock.h>

#include "plateform/battle/models/BattleDB.h"
#include "plateform/battle/models/BattleRules.h"
#include "plateform/battle/models/BattleShow.h"
#include "plateform/battle/models/SkillTimeline.h"
#include "plateform/battle/models/TurnReplay.h"
#include "support/PlayTest.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;

// Fields in more are set last, so they add to the three basic ones or replace them. The companion
// follows from the side: 2102 for side 1, 2105 for side 2.
Value attackOf(int side, int skill, const Value::Record& more = {}) {
  const int companion = side == 1 ? 2102 : 2105;
  Value attack = Value::record({{"attend_part", side}, {"atd_id", companion}, {"skill_id", skill}});
  for (const auto& [field, value] : more) attack.set(field, value);
  return attack;
}

Value hurt(int side, int damage) {
  return Value::record({{"damage_part", side}, {"damage_type", 1}, {"damage", damage}, {"damage_res", 1}});
}

/// Answers at once and notes what it is asked for. Skills strike, chain and end as their timelines would have
/// it.
class Notes : public BattleShow {
 public:
  void refreshRoundShow(int round) override { note("round " + std::to_string(round)); }
  void cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived) override {
    note("out " + std::to_string(attack.attend_part));
    arrived();
  }
  void cardBack(SideEnum::Type side) override { note("back " + std::to_string(side)); }
  void cardBackTopNode(SideEnum::Type side) override { note("top " + std::to_string(side)); }
  void changeMiddleRole(SideEnum::Type) override {}
  void doSkill(const BattleAttack& attack, const engine::Callback& finished) override {
    // The replay is asked while the skill is being played, so "last" marks the very blow that it
    // holds to be the final one.
    note((replay->getIsLastAtk() ? "last " : "skill ") + std::to_string(attack.skill_id));
    // One call for each hurt of the timeline, whatever the report holds. The replay itself matches
    // them with the entries of dam_list.
    for (int i = 0; i < hurts; ++i) replay->onDamage({});
    // Once playChained has taken up a further skill, this one must not report its end as well.
    // Only a skill with nothing left to chain calls finished, so the card goes back once for the
    // whole chain.
    if (replay->playChained()) return;
    finished();
  }
  void playBuffs(const std::vector<BuffStep>& steps) override {
    for (const BuffStep& step : steps) note("buff " + std::to_string(step.buff_tid));
  }
  void showHurt(const TimelineAct&, const BattleDamage& damage) override {
    note("hurt " + std::to_string(damage.damage));
  }
  void refreshFury(SideEnum::Type) override {}
  void playSkipBattleGuide() override { note("guide"); }
  void wait(double, const engine::Callback& then) override { then(); }

  // Set by fight before the replay starts, as doSkill uses it without a check.
  TurnReplay* replay = nullptr;
  int hurts = 1;
  std::vector<std::string> notes;

 private:
  void note(std::string text) { notes.push_back(std::move(text)); }
};

class TurnReplayTest : public PlayTest {
 protected:
  /// Plays a battle of these rounds, each a list of attacks.
  const std::vector<std::string>& fight(const Value::List& rounds, bool isWon = false) {
    // Makes the list of companions for one side, here with a single one in it.
    const auto companions = [](int companion) {
      return Value::list({Value::record({{"atd_tid", companion}})});
    };
    Value::List infos;
    for (const Value& attacks : rounds) infos.push_back(Value::record({{"dam_settle", attacks}}));
    battle_.setReport(Value::record({{"result", isWon ? 1 : 2},
                                     {"scene_id", 1},
                                     {"a_atd_info", companions(attacker_)},
                                     {"b_atd_info", companions(2105)},
                                     {"round_info", infos}}));
    // The rules look at the battle that setReport has just stored, so this comes after it and
    // before the replay.
    rules_.onNewBattle();
    // Notes and ends are cleared for each battle, as a test may fight several. The list returned
    // is the show's own and changes with the next fight.
    show_.notes.clear();
    ends_ = 0;
    TurnReplay replay(battle_, rules_, show_, {this, [this] { ++ends_; }});
    show_.replay = &replay;
    replay.start();
    // Checked for every battle, even one without rounds: the end is reported exactly once.
    EXPECT_EQ(ends_, 1);
    return show_.notes;
  }

  int attacker_ = 2102;
  BattleDB battle_;
  BattleRules rules_{battle_};
  Notes show_;
  int ends_ = 0;
};

TEST_F(TurnReplayTest, BothSidesHaveTheirTurns) {
  const Value third = attackOf(1, 13);  // a round shows two
  EXPECT_THAT(fight({Value::list({attackOf(1, 11), attackOf(2, 12), third}), Value::List(),
                     Value::list({attackOf(1, 14)})}),
              ElementsAre("round 1", "out 1", "skill 11", "back 1", "out 2", "skill 12", "back 2", "round 2",
                          "round 3", "out 1", "skill 14", "back 1"));
  // Without rounds nothing is shown, yet fight still expects the end to be reported.
  EXPECT_THAT(fight({}), ElementsAre());
}

TEST_F(TurnReplayTest, ChainedSkillsComeFirstThenTheLeaderThenTheTalismans) {
  const Value attack = attackOf(1, 1,
                                {{"multi_skill", Value::list({attackOf(1, 2), attackOf(1, 3)})},
                                 {"double_dam", Value::list({attackOf(1, 4)})},
                                 {"lead_ack", Value::list({attackOf(1, 5), attackOf(1, 6)})},
                                 {"talisman_settle", Value::list({attackOf(1, 7), attackOf(1, 8)})}});
  // Skills 2 to 4 are chained to the first, so one "back 1" serves all four. Each leader's skill
  // and each talisman is a blow of its own and has its own "back 1".
  EXPECT_THAT(fight({Value::list({attack})}),
              ElementsAre("round 1", "out 1", "skill 1", "skill 2", "skill 3", "skill 4", "back 1", "skill 5",
                          "back 1", "skill 6", "back 1", "skill 7", "back 1", "skill 8", "back 1"));
}

TEST_F(TurnReplayTest, InALeadersTurnNoCompanionActs) {
  // Skill 0 with a leader's blow: there is neither "out 1" nor "skill 0", and the turn closes with
  // "top 1".
  const Value turn = attackOf(1, 0, {{"lead_ack", Value::list({attackOf(1, 5)})}});
  EXPECT_THAT(fight({Value::list({turn})}), ElementsAre("round 1", "skill 5", "back 1", "top 1"));
}

TEST_F(TurnReplayTest, DamageGoesToTheHPOneByOneWithItsBuffs) {
  const Value buff = Value::list({Value::record({{"buff_tid", 9}, {"buff_part", 2}, {"op", 2}})});
  Value second = hurt(2, 20);
  // A buff of a single damage is shown right after that damage, one of the whole attack only after
  // the card has gone back. Hence "buff 9" comes twice, around "back 1".
  second.set("sin_buff_settle", buff);
  const Value attack =
      attackOf(1, 1, {{"dam_list", Value::list({hurt(2, 10), second})}, {"buff_settle", buff}});
  // The report has two damages for three hurts. The third shows nothing and is logged.
  show_.hurts = 3;  // one too many
  EXPECT_THAT(fight({Value::list({attack})}),
              ElementsAre("round 1", "out 1", "skill 1", "hurt 10", "buff 9", "hurt 20", "back 1", "buff 9"));
  EXPECT_TRUE(game_.engine.hasLogged("hurts more often"));
}

TEST_F(TurnReplayTest, TheLastKindOfBlowEndsAWonBattle) {
  const Value leaders = Value::list({attackOf(1, 5), attackOf(1, 6)});
  const Value plain = Value::list({attackOf(2, 1), attackOf(1, 2)});
  // Only the final blow of the battle is "last": the same skill 2 in round 1 is an ordinary one.
  EXPECT_THAT(fight({plain, plain}, true),
              ElementsAre("round 1", "out 2", "skill 1", "back 2", "out 1", "skill 2", "back 1", "round 2",
                          "out 2", "skill 1", "back 2", "out 1", "last 2", "back 1"));
  // With leaders in the turn the final blow is the second leader's, so neither skill 1 nor skill 5
  // is marked.
  EXPECT_THAT(fight({Value::list({attackOf(1, 1, {{"lead_ack", leaders}})})}, true),
              ElementsAre("round 1", "out 1", "skill 1", "back 1", "skill 5", "back 1", "last 6", "back 1"));
}

TEST_F(TurnReplayTest, WhoCantAttackIsShownTheWayOut) {
  const Value::List rounds(7, Value::list({attackOf(1, 1)}));
  // Fights the whole battle anew at each call, with the attacker set at that time.
  const auto guides = [this, &rounds] { return std::ranges::count(fight(rounds), "guide"); };
  EXPECT_EQ(guides(), 0);
  attacker_ = 2101;  // of a kind that defends
  // The guide comes once in the battle, not in each of the seven rounds.
  EXPECT_EQ(guides(), 1);
  EXPECT_TRUE(rules_.checkCanTiaoguo());
}

}  // namespace
