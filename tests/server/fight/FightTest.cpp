/*
 * Checks the fights that the server computes. Most tests take lineups from the neighbours of the
 * test server, run `fight` with a seed and read the report it returns. Chances are measured by
 * victories, which runs a fixed range of seeds, so a share changes only when the rules or the
 * lineups do. Replay recomputes the hit points from a report alone and compares them with what the
 * report claims. The remaining tests need no fight: they look at the effects of skills, or drive a
 * single Side by hand.
 */
#include <functional>
#include <set>

#include "config/DungeonConfig.h"
#include "config/SkillConfig.h"
#include "server/Rivals.h"
#include "server/fight/Fight.h"
#include "server/fight/Side.h"
#include "server/fight/SkillEffect.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"

namespace {

using engine::Value;
using server::Lineup;

class FightTest : public PlayTest {
 protected:
  // Only the power is replaced; the rest stays as lineupOf gives it for that neighbour. Both sides
  // come from neighbour 0 unless told otherwise, so equal powers make an even match.
  Lineup player(std::int64_t power, std::size_t neighbour = 0) {
    Lineup lineup = lineupOf(*server_->neighbours[neighbour]);
    lineup.power = power;
    return lineup;
  }
};

// A result of 1 is a win for the challenger, the first argument; any other result counts against
// him. The seeds run from 0 to fights - 1, so two calls compare the same seeds, and with 200
// fights one win is worth 0.005.
double victories(const Lineup& challenger, const Lineup& defender, int fights = 200) {
  int count = 0;
  for (int seed = 0; seed < fights; ++seed) count += fight(challenger, defender, seed)["result"] == 1 ? 1 : 0;
  return static_cast<double>(count) / fights;
}

/// Plays a report as clients do, and notes whatever doesn't add up.
class Replay {
 public:
  // The constructor does the whole check. Within a round the buffs settle before the turns, and
  // only then are the hit points compared with the round's own; another order would clamp at zero
  // in the wrong places.
  explicit Replay(const Value& report) {
    hp_[1] = report["a_bat_info"]["hp"].toInt();
    hp_[2] = report["b_bat_info"]["hp"].toInt();
    for (const Value& round : report["round_info"].items()) {
      EXPECT_TRUE(isOpen()) << "a round after the end";
      play(round["buff_settle"]);
      EXPECT_TRUE(isOpen()) << "a buff has decided the fight";
      for (const Value& attack : round["dam_settle"].items()) playTurn(attack);
      EXPECT_EQ(round["a_hp"], Value(hp_[1]));
      EXPECT_EQ(round["b_hp"], Value(hp_[2]));
    }
    // Result 1 and a fallen second side must go together, so a fight that ends with both standing
    // can't be reported as 1. The next line rules out that both have fallen.
    EXPECT_EQ(report["result"] == 1, hp_[2] == 0);
    EXPECT_GT(std::max(hp_[1], hp_[2]), 0);
  }

 private:
  bool isOpen() { return hp_[1] > 0 && hp_[2] > 0; }

  // A skill_id of 0 marks a turn without a blow of its own, yet its lists of further blows are
  // still played.
  void playTurn(const Value& attack) {
    if (attack["skill_id"] != 0) play(attack, "");
    for (const char* list : {"multi_skill", "double_dam", "lead_ack", "talisman_settle"}) {
      for (const Value& more : attack[list].items()) play(more, list);
    }
  }

  // Whether both sides stand is asked once, before the first damage, so later hits of the same
  // skill may land on somebody who is already at zero. The buffs tied to a single hit settle right
  // after it, the others before or after the whole blow.
  void play(const Value& attack, const std::string& kind) {
    EXPECT_TRUE(isOpen()) << "somebody has fallen before " << kind;
    const int skill = attack["skill_id"].toInt<int>();
    EXPECT_TRUE(SkillConfig.find(skill)) << skill;
    const int damages = static_cast<int>(attack["dam_list"].size());
    // A blow may carry no damage at all, but if it carries some, there is one entry for each hit
    // of the skill.
    EXPECT_TRUE(damages == 0 || damages == server::effectOf(skill).hits) << skill;
    play(attack["pre_buff_settle"]);
    for (const Value& damage : attack["dam_list"].items()) {
      change(damage);
      play(damage["sin_buff_settle"]);
    }
    play(attack["buff_settle"]);
  }

  void play(const Value& buffs) {
    for (const Value& buff : buffs.items()) {
      if (buff["damage_type"] != BuffHpKind::Other) change(buff, "buff_part");
    }
  }

  // ADD_HP heals and every other type hurts. The result is kept at zero or above: 30 points less a
  // damage of 50 give 0, not -20, so later healing starts from 0. Healing has no upper bound here.
  void change(const Value& record, const char* side = "damage_part") {
    const int sign = record["damage_type"] == DamageType::ADD_HP ? 1 : -1;
    std::int64_t& hp = hp_[record[side].toInt()];
    hp = std::max<std::int64_t>(hp + sign * record["damage"].toInt(), 0);
  }

  // Hit points left, under 1 for the a_ side and 2 for the b_ side, the numbers that damage_part
  // and buff_part carry.
  std::map<std::int64_t, std::int64_t> hp_;
};

TEST_F(FightTest, WhoDealsMoreWinsMore) {
  Lineup own = player(90'000);
  const Lineup other = player(90'000);
  const double before = victories(own, other);
  own.damage = 1.25;
  // Compared with the measured share rather than with one half, because the challenger's place
  // alone may be worth something.
  EXPECT_GT(victories(own, other), before + 0.1);
}

TEST_F(FightTest, TheSameSeedGivesTheSameFight) {
  const Lineup own = player(90'000);
  const Lineup other = player(90'000, 1);
  EXPECT_EQ(fight(own, other, 7), fight(own, other, 7));
  // Without this, a fight that ignored its seed would pass too.
  EXPECT_FALSE(fight(own, other, 7) == fight(own, other, 8));
}

TEST_F(FightTest, TheStrongerSideWins) {
  const Lineup own = player(100'000);
  // Out of 200 fights this asks for at least 195 wins, and the next line allows at most 5.
  EXPECT_GT(victories(own, player(70'000)), 0.97);
  EXPECT_LT(victories(own, player(140'000)), 0.03);
  const double amongEquals = victories(own, player(100'000));
  EXPECT_GT(amongEquals, 0.35);
  EXPECT_LT(amongEquals, 0.65);
}

/// Between equals, one of whom has more of something that the power doesn't count.
TEST_F(FightTest, SkillsAndChancesHelpButNoneDecidesAlone) {
  using namespace E_FIGHT_ATTR;
  struct Gain {
    const char* name;
    std::function<void(Lineup&)> give;
  };
  const auto learn = [](int form) {
    return [form](Lineup& own) {
      // Each fighter is left with one skill, whose id is built from his own: companion 2001 gets
      // 200100 in form 0 and 200120 in form 2.
      for (Lineup::Fighter& fighter : own.fighters) fighter.skills = {fighter.companion * 100 + form * 10};
    };
  };
  const Gain gains[] = {
      {"all arts",
       [](Lineup& own) {
         own.attributes = {{CRTICAL_RATE, 2500}, {CRIT_DAM, 5000},   {ATTR_P_CRIT, 2500},
                           {BLOCK_RATE, 2500},   {DODGE_RATE, 2500}, {ATTR_P_BLOCK_RATE, 2500},
                           {HIT, 2500}};
       }},
      {"better soldiers",
       [](Lineup& own) {
         own.attributes = {{DAM_LEVEL, 12}, {RESIST_LEVEL, 8}};
       }},
      {"better skills", learn(2)},
      {"five of a race", [](Lineup& own) { own.resonance = 15; }},
  };
  for (const Gain& gain : gains) {
    double share = 0;
    constexpr int kNeighbours = 6;
    for (int i = 0; i < kNeighbours; ++i) {
      Lineup plain = player(100'000, i);
      // Attributes, resonance and skills are levelled before the copy is made, so the gain is all
      // that sets the two lineups apart.
      plain.attributes = {};
      plain.resonance = 0;
      learn(0)(plain);
      Lineup better = plain;
      gain.give(better);
      // Each pair meets in both roles, which cancels what the challenger's place is worth. If the
      // better side wins 0.8 as challenger and the plain one wins 0.3 in that place, the share is
      // (0.8 + 1 - 0.3) / 2 = 0.75, and a sixth of it goes into the average.
      share += (victories(better, plain) + 1 - victories(plain, better)) / 2 / kNeighbours;
    }
    EXPECT_GT(share, 0.6) << gain.name;
    EXPECT_LT(share, 0.95) << gain.name;
  }
}

/// Players read what a skill does, and count on it.
TEST_F(FightTest, DescriptionsOfSkillsSayNothingThatDoesntHappen) {
  for (const SkillConfigRow& skill : SkillConfig.getRows())
    EXPECT_EQ(server::effectOf(static_cast<int>(skill.id)).unread, std::vector<std::string>()) << skill.desc;
}

/// The next round ends what a skill gives for one, so that must have done its work by then.
TEST_F(FightTest, NoEffectEndsBeforeItHappens) {
  using Deed = server::SkillEffect::Deed;
  for (const SkillConfigRow& skill : SkillConfig.getRows()) {
    const server::SkillEffect& effect = server::effectOf(static_cast<int>(skill.id));
    for (const Deed& deed : effect.deeds) {
      for (const server::SkillEffect::Buff& buff : deed.buffs) {
        const server::BuffRule& rule = server::ruleOf(buff.id);
        const bool takesTurns = rule.isFrozen || rule.isHeld || rule.isSilent;
        // Harm is asked of the whole skill, not just of the deed that gives the buff. The three
        // gains are added up, so a loss in one can cancel a gain in another.
        const bool helpsTheBlow = effect.sum(&Deed::harm) > 0 && rule.attack + rule.critical + rule.hit > 0;
        EXPECT_TRUE(buff.duration > 1 || takesTurns || rule.healing != 0 || helpsTheBlow) << skill.desc;
      }
    }
  }
}

TEST_F(FightTest, AWeakerEffectTakesNothingFromAStrongerOne) {
  constexpr int kCourage = 1;
  const Lineup lineup{.power = 1};
  server::Side side(SideEnum::ME, lineup);
  side.give(kCourage, {.left = 2, .strength = 2});
  const double before = side.total(&server::BuffRule::attack);
  // This gift is weaker and also shorter, so it would show in the total or in the turns left if it
  // replaced the first or mixed with it.
  side.give(kCourage, {.left = 1, .strength = 0.5});
  EXPECT_EQ(side.total(&server::BuffRule::attack), before);
  EXPECT_EQ(side.buffs[kCourage].left, 2);
}

/// A chief has the skills of a whole team.
TEST_F(FightTest, EachSkillHasAFirstTime) {
  const auto countFirstTimes = [](std::vector<Lineup::Fighter> fighters) {
    const Lineup lineup{.power = 1, .fighters = std::move(fighters)};
    server::Side side(SideEnum::ME, lineup);
    int count = 0;
    // Ten turns are more than either lineup has skills, so skills come round again and the repeats
    // must not count.
    for (int turn = 0; turn < 10; ++turn) {
      side.nextTurn();
      count += side.isFirstTime() ? 1 : 0;
    }
    return count;
  };
  EXPECT_EQ(countFirstTimes({{.skills = {1}}, {.skills = {2}}, {.skills = {3}}}), 3);
  EXPECT_EQ(countFirstTimes({{.skills = {1, 2, 3, 4}}}), 4);
}

TEST_F(FightTest, WhoseSightIsDimmedMissesMore) {
  constexpr int kBlows = 200100;
  constexpr int kDrunkenness = 240700;  // lowers the chance to hit
  const auto lineupWith = [this](int skill) {
    Lineup lineup = player(100'000);
    // Talismans are taken away and each fighter has a single skill, so the two measurements differ
    // in the challenger's skill alone.
    lineup.talismans.clear();
    for (Lineup::Fighter& fighter : lineup.fighters) fighter.skills = {skill};
    return lineup;
  };
  const auto shareOfMisses = [&](int skill) {
    int blows = 0;
    int misses = 0;
    for (int seed = 0; seed < 100; ++seed) {
      const Value report = fight(lineupWith(skill), lineupWith(kBlows), seed);
      for (const Value& round : report["round_info"].items()) {
        for (const Value& attack : round["dam_settle"].items()) {
          // Only the defender's turns count, since his is the sight that the challenger's skill
          // dims. The first damage of a turn stands for all of it.
          if (attack["attend_part"] != 2) continue;
          ++blows;
          misses += attack["dam_list"][0]["damage_res"] == DamageResult::DODGE ? 1 : 0;
        }
      }
    }
    return static_cast<double>(misses) / blows;
  };
  EXPECT_GT(shareOfMisses(kDrunkenness), shareOfMisses(kBlows) + 0.08);
}

TEST_F(FightTest, AllTalismansActOnceTheFuryIsFull) {
  const Lineup own = player(100'000);
  ASSERT_EQ(own.talismans.size(), 3U);
  std::set<std::int64_t> seen;
  for (const Value& round : fight(own, player(100'000, 1), 1)["round_info"].items()) {
    for (const Value& attack : round["dam_settle"].items()) {
      if (attack["attend_part"] != 1) continue;
      for (const Value& spell : attack["talisman_settle"].items()) seen.insert(spell["skill_id"].toInt());
    }
  }
  std::set<std::int64_t> worn;
  for (const Lineup::Talisman& talisman : own.talismans) worn.insert(talisman.skill);
  // Equality works both ways: no worn talisman stays idle, and none acts that isn't worn.
  EXPECT_EQ(seen, worn);
}

TEST_F(FightTest, StagesOfEachKindAreWonFourTimesInFiveWithTheRecommendedPower) {
  constexpr int kTower = 100;  // where races resonate by rows of their own
  struct Sum {
    double victories = 0;
    int stages = 0;
  };
  std::map<std::int64_t, Sum> kinds;
  for (const DungeonConfigRow& stage : DungeonConfig.getRows()) {
    // A sample keeps the test short: ids divisible by 7 on the main line and by 3 elsewhere,
    // leaving out stages that recommend no power.
    if (stage.commend_power == 0 || stage.id % (stage.type == BatDungeonType::MAIN_LINE ? 7 : 3) != 0)
      continue;
    const Lineup monsters = server::monstersOf(static_cast<int>(stage.id));
    const auto& neighbours = server_->neighbours;
    // The neighbours take turns by stage: id 96 gives 96 / 3 = 32, and 32 % 30 picks number 2.
    Lineup own = rivalOf(*neighbours[static_cast<std::size_t>(stage.id / 3 % 30)], stage.commend_power);
    own.initiative = monsters.initiative;
    // The offset is added to the player's resonance as well, so that both sides are read from the
    // tower's rows.
    if (monsters.resonance >= kTower) own.resonance += kTower;
    Sum& kind = kinds[stage.type];
    kind.victories += victories(own, monsters, 20);
    ++kind.stages;
  }
  // Guards the sample itself: a kind of stage that drops out of it would otherwise go unnoticed.
  // The share below is the mean of a kind's stages and may lie between 0.73 and 0.87.
  EXPECT_EQ(kinds.size(), 7U);
  for (const auto& [type, sum] : kinds) EXPECT_NEAR(sum.victories / sum.stages, 0.8, 0.07) << type;
}

TEST_F(FightTest, ReportsAddUp) {
  for (int seed = 0; seed < 50; ++seed) {
    SCOPED_TRACE(seed);
    // The two neighbours are seven places apart and so never the same: seed 25 pairs 25 with 32 %
    // 30 = 2. The stages below run from 90 to 580 in steps of ten.
    Replay(fight(player(100'000, seed % 30), player(105'000, (seed + 7) % 30), seed));
    Replay(fight(player(100'000, seed % 30), server::monstersOf(90 + seed * 10), seed));
  }
}

}  // namespace
