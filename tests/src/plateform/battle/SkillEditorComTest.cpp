/*
 * Rewrites a skill file while its battle is running and checks that the change takes hold. The
 * write helper puts the file into the test engine, openSkillTest starts from it once, and
 * playRounds gives the battle time to reach its next attack, where the new contents are read. So
 * each write has to be followed by playRounds before its effect can be checked.
 */
#include "engine/Engine.h"
#include "engine/system/Files.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/models/SkillEditorCom.h"
#include "plateform/battle/models/TurnReplay.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"

namespace {

class SkillEditorComTest : public PlayTest, public OnScreen {
 protected:
  SkillEditorComTest() { Game->openGameWithIdx(SCENCE_ID::PLATEFORM); }

  void write(const std::string& info, int hurts) {
    std::string acts;
    // Each act ends with a comma, so the closing next_skill act can follow any number of them,
    // even none.
    for (int i = 0; i < hurts; ++i) acts += R"({ED_tl_idx=3,ED_tl_act="hurt",ED_hurt_action=1},)";
    game_.engine.putFile("battle/skillCfg/file_for_show.elua",
                         "{battle_info={ES_my_role=2102,ES_emy_role_1=2105," + info + "},self_timelines={" +
                             acts + R"({ED_tl_idx=6,ED_tl_act="next_skill"}}})");
  }
  void playRounds() { play(15); }
  static BattleCom& battle() { return *Game->battleCom; }
};

TEST_F(SkillEditorComTest, AChangeOfTheFileShowsWithTheNextAttack) {
  write("ES_DEBUG_MODE=1", 1);
  battle().openSkillTest();
  playRounds();
  const BattleView* const view = battle().getBattleView();
  ASSERT_TRUE(view);
  // One hurt and the closing act make two; the next file has two hurts and so three acts.
  EXPECT_EQ(battle().getSkillData(0)->self_timelines.size(), 2);
  EXPECT_EQ(battle().getBattleDB().getCurHP(SideEnum::ENEMY), 1);

  write("ES_DEBUG_MODE=1,ES_scene_id=2", 2);
  playRounds();
  EXPECT_EQ(battle().getSkillData(0)->self_timelines.size(), 3);
  // The same pointer as before: another scene doesn't replace the view.
  EXPECT_EQ(battle().getBattleView(), view);

  write("ES_DEBUG_MODE=2,ES_list_my_role={2101},ES_list_emy_role={2103}", 2);
  playRounds();
  EXPECT_EQ(battle().getBattleDB().getTeam(SideEnum::ENEMY).attendants.front().atd_tid, 2103);
  battle().exitBat();
  EXPECT_EQ(battle().getSkillEditor(), nullptr);
}

}  // namespace
