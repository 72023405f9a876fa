/*
 * Shows a league's conditions for joining beside the player's own power and rank.
 * LeagueCom::openLegaueConditionDetailUI() fetches the conditions, adds the league's name to the
 * reply and builds the screen from it; the constructor then fills one row for each condition
 * through showNeed(). The values are read once, so the screen doesn't follow later changes.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What a league asks of those who want to join, and whether the player has it.
class LeagueConditionDetailUI : public UIer {
 public:
  /// The server's answer, with the league's name.
  explicit LeagueConditionDetailUI(const Value& league);

 private:
  void showNeed(const char* path, bool isMet, const std::string& needed, const std::string& own);
};

LeagueConditionDetailUI::LeagueConditionDetailUI(const Value& league)
    : UIer("LeagueConditionDetailUI", Game->leagueCom) {
  loadCsb("ui/league/leagueConditionDetailUI.csb");
  write(*root_, {{"panMain/txtTitle", league["league_name"].toText()},
                 {"panMain/txtLeader", league["name"].toText()},
                 {"panMain/panNotice/txtNotice", league["notice"].toText()}});

  const PlayerDB& player = *Game->playerDB;
  // A condition of 0 asks for nothing and is written as "none". The text is built before this call
  // either way, so getDHName() also runs for rank 0.
  const auto orNone = [](bool isAsked, const std::string& text) {
    return isAsked ? text : stringCfgCom.content("common_none");
  };
  const std::int64_t power = league["cont"]["power"].toInt();
  // Meeting the number exactly is enough: a need of 5000 is met with 5000 and unmet with 4200.
  showNeed("panMain/power", power <= player.getRoleFightPower(), orNone(power != 0, std::to_string(power)),
           std::to_string(player.getRoleFightPower()));
  const int rank = league["cont"]["dh"].toInt<int>();
  // Ranks are compared by their ids, so a higher id counts as the higher rank; the names are only
  // for display.
  showNeed("panMain/rank", rank <= player.getCurDHId(), orNone(rank != 0, player.getDHName(rank)),
           player.getDHName());
  setViewType(ViewType::partScr);
}

void LeagueConditionDetailUI::showNeed(const char* path, bool isMet, const std::string& needed,
                                       const std::string& own) {
  auto& row = get<Widget>(*root_, path);
  write(row, {{"txtNeed", needed}, {"txtOwn", own}});
  // The colour and the two pictures all follow isMet, so exactly one of the pictures is visible.
  changeColor(get<engine::Text>(row, "txtOwn"), colorOfEnough(isMet));
  get<Widget>(row, "imgMet").setVisible(isMet);
  get<Widget>(row, "imgUnmet").setVisible(!isMet);
}

}  // namespace

static const ScreenEntry leagueConditionDetailUIEntry("ui.league.LeagueConditionDetailUI",
                                                      "LeagueConditionDetailUI", [] {
                                                        Game->leagueCom->openLegaueConditionDetailUI(
                                                            3, "听松阁");
                                                      });

void LeagueCom::openLegaueConditionDetailUI(std::int64_t league, const std::string& name) {
  reqLeagueCondition(league, opening([name](const Value& reply) {
                       Value data = reply;
                       // The league's name gets a key of its own, because "name" in the reply
                       // already holds the leader's. It is captured by value, as the reply comes
                       // after this method has returned.
                       data.set("league_name", name);
                       std::make_shared<LeagueConditionDetailUI>(data)->addToScene();
                     }));
}
