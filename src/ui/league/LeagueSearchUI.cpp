#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/Texts.h"
#include "ui/chat/FriendCom.h"
#include "ui/common/NameField.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"

using engine::Value;

namespace {

/// Looks for a league or a player by name.
class LeagueSearchUI : public UIer {
 public:
  explicit LeagueSearchUI(LeagueCom::Sought sought);

 private:
  void confirm();

  LeagueCom::Sought sought_;
  std::shared_ptr<engine::TextField> tfInput_;
  std::shared_ptr<engine::Text> labTips_;
};

LeagueSearchUI::LeagueSearchUI(LeagueCom::Sought sought)
    : UIer("LeagueSearchUI", Game->leagueCom), sought_(sought) {
  const bool isLeague = sought == LeagueCom::League;
  loadCsb("ui/league/leagueSearchUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/tfInput", tfInput_},
                             {"panMain/labTips", labTips_},
                             {"panMain/btnCancel", {this, [this] { destroy(); }}},
                             {"panMain/btnConfirm", {this, [this] { confirm(); }}},
                         });
  const auto text = [](const char* key) { return stringCfgCom.content(key); };
  write(*root_, {{"panMain/txtTitle", text(isLeague ? "league_search_title" : "player_search_title")},
                 {"panMain/txtPrompt", text(isLeague ? "enter_league_name" : "enter_player_name")}});
  bindNameField(*tfInput_, *labTips_);
  setViewType(ViewType::partScr);
}

void LeagueSearchUI::confirm() {
  const std::string name = takeName(*tfInput_, *labTips_, "league_tips_7");
  if (name.empty()) return;
  if (sought_ == LeagueCom::League) {
    return Game->leagueCom->reqToSearchLeague(name, {this, [this](const Value&) { destroy(); }});
  }
  const auto onReply = [this](const Value& reply) {
    if (reply["player_id"].toInt() != 0) return destroy();
    labTips_->setString(stringCfgCom.content("this_player_not_exist"));
  };
  Game->friendCom->reqToSearchPlayer(name, {this, onReply});
}

}  // namespace

static const ScreenEntry leagueSearchUIEntry("ui.league.LeagueSearchUI", "LeagueSearchUI",
                                             [] { Game->leagueCom->openLeagueSearchUI(LeagueCom::League); });

void LeagueCom::openLeagueSearchUI(Sought sought) { std::make_shared<LeagueSearchUI>(sought)->addToScene(); }
