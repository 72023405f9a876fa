#include <functional>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/RadioTab.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

namespace {

/// Whom the player's league takes. Each choice goes to the server at once.
class LeagueSettingUI : public MemberScreen {
 public:
  LeagueSettingUI();

 private:
  using Choice = std::int64_t LeagueCondition::*;
  using Name = std::function<std::string(std::int64_t value)>;
  void showCondition();
  /// The values come from a row of `SystemParamConfig`.
  void showChoices(const char* view, int values, Choice choice, const Name& nameOf);
  void change(const std::function<void(LeagueCondition& condition)>& set);

  LeagueCondition condition_;  // what is chosen
  LeagueCondition accepted_;   // and what the server has taken
};

LeagueSettingUI::LeagueSettingUI()
    : MemberScreen("LeagueSettingUI"),
      condition_(Game->leagueDB->getLeagueData().condition),
      accepted_(condition_) {
  loadFullCsb("ui/league/leagueSettingUI.csb");
  const auto switchAuto = [this] {
    change([](LeagueCondition& condition) { condition.isAuto = !condition.isAuto; });
  };
  bindWidgetList(*root_, {{"panMain/cbAuto", {this, switchAuto}}});
  redrawOn({{{}, [this] { showCondition(); }}});
}

void LeagueSettingUI::showCondition() {
  showChoices("panMain/scvRanks", 18, &LeagueCondition::dh,
              [](std::int64_t rank) { return Game->playerDB->getDHName(static_cast<int>(rank)); });
  showChoices("panMain/scvPowers", 19, &LeagueCondition::power,
              [](std::int64_t power) { return common_util::unitConvert(power); });
  get<CheckBox>(*root_, "panMain/cbAuto").setSelected(condition_.isAuto);
}

void LeagueSettingUI::showChoices(const char* view, int values, Choice choice, const Name& nameOf) {
  std::vector<std::int64_t> options;
  for (const engine::Value& value : SystemParamConfig.value(values).items()) options.push_back(value.toInt());
  const auto show = [this, choice, nameOf](Widget& cell, std::int64_t value) {
    auto& box = get<CheckBox>(cell, "cb");
    setTitleString(box, value == 0 ? stringCfgCom.content("common_none") : nameOf(value));
    RadioTab::of(box).__setFocus(condition_.*choice == value);
    bindClickFunc(box, {this, [this, choice, value] {
                          change([=](LeagueCondition& condition) { condition.*choice = value; });
                        }});
  };
  showList(get<engine::ScrollView>(*root_, view), get<Widget>(*root_, "panMain/choice"), options,
           {this, show}, {.perRow = 3});
}

/// What the server refuses is chosen no more.
void LeagueSettingUI::change(const std::function<void(LeagueCondition& condition)>& set) {
  set(condition_);
  showCondition();
  const auto onReply = [this, sent = condition_](const engine::Value& reply) {
    if (!isRefused(reply)) {
      accepted_ = sent;
    } else {
      condition_ = accepted_;
      showCondition();
    }
  };
  Game->leagueCom->reqToChangeLeagueSetting(condition_, {this, onReply});
}

}  // namespace

static const ScreenEntry leagueSettingUIEntry("ui.league.LeagueSettingUI", "LeagueSettingUI",
                                              [] { Game->leagueCom->openLeagueSettingUI(); });

void LeagueCom::openLeagueSettingUI() {
  reqLeagueData(0, opening([] { std::make_shared<LeagueSettingUI>()->addToScene(); }));
}
