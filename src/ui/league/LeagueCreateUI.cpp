/*
 * Lets the player name and pay for a new league. confirm() takes the name, checks the price and
 * only then sends the request. A refusal is shown on the screen, while success is handled by
 * LeagueCom, which closes all views and opens the league.
 */
#include "GameClass.h"
#include "config/MsgConfig.h"
#include "config/SystemParamConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "ui/common/ItemCell.h"
#include "ui/common/NameField.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"

using engine::Value;

namespace {

std::vector<Triple> getPrice() {
  constexpr int kPrice = 13;
  return triplesOf(SystemParamConfig.value(kPrice));
}

/// Gives a new league its name.
class LeagueCreateUI : public UIer {
 public:
  LeagueCreateUI();

 private:
  void confirm();

  std::shared_ptr<engine::TextField> tfInput_;
  std::shared_ptr<engine::Text> labTips_;
};

LeagueCreateUI::LeagueCreateUI() : UIer("LeagueCreateUI", Game->leagueCom) {
  loadCsb("ui/league/leagueCreateUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/tfInput", tfInput_},
                             {"panMain/labTips", labTips_},
                             {"panMain/btnCancel", {this, [this] { destroy(); }}},
                             {"panMain/btnConfirm", {this, [this] { confirm(); }}},
                         });
  // Must follow the binding above, which fills both pointers.
  bindNameField(*tfInput_, *labTips_);
  const std::vector<Triple> price = getPrice();
  // front() on an empty list would be undefined, so without a price the cost panel is left as it
  // is.
  if (!price.empty()) {
    addToolAttr(engine::get<engine::Widget>(*root_, "panMain/panCost"), price.front(), ItemTap::getWay);
  }
  setViewType(ViewType::partScr);
}

void LeagueCreateUI::confirm() {
  const std::string name = takeName(*tfInput_, *labTips_, "league_tips_7");
  // An empty name means there is nothing to send, so the price isn't checked either.
  if (name.empty()) return;
  const auto create = [this, name] {
    // The callback hears of success too, hence the test; the screen stays open after a refusal for
    // another try.
    const auto tellFault = [this](const Value& reply) {
      if (isRefused(reply)) labTips_->setString(MsgConfig.text(reply["code"].toInt()));
    };
    Game->leagueCom->reqToCreateLeague(name, {this, tellFault});
  };
  // The price is read afresh here, and create runs only if the player has enough.
  Game->checkEnoughAndTips(getPrice(), {this, create});
}

}  // namespace

static const ScreenEntry leagueCreateUIEntry("ui.league.LeagueCreateUI", "LeagueCreateUI",
                                             [] { Game->leagueCom->openLeagueCreateUI(); });

void LeagueCom::openLeagueCreateUI() { std::make_shared<LeagueCreateUI>()->addToScene(); }
