/*
 * Shows the prizes of the current travel level on a wheel and turns it to the place named in the
 * server's reply. The constructor fills the slots and claim() sends the request. An accepted reply
 * goes to spin(), which plays the Spine animation, then turns the wheel, then calls announce().
 * The prize waits in prize_ meanwhile, so closing the screen halfway still announces it: destroy()
 * goes through announce() too, which empties prize_ as it shows it.
 */
#include <memory>
#include <optional>

#include "GameClass.h"
#include "config/TravelBoxConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Places.h"
#include "lib/ActionEx.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr int kSlots = 8;

/// The wheel in the last box of the travel board, which the player turns once. The server has chosen by then.
class WheelUI : public UIer {
 public:
  WheelUI();

 private:
  void destroy(const engine::Callback& afterClose) override;
  static void showPrize(Widget& slot, const Triple& prize);
  void claim();
  void spin(const Value& reply);
  void announce();

  std::shared_ptr<Widget> panMain_;
  std::shared_ptr<Widget> btnGo_;
  std::shared_ptr<Spine> spine_;
  std::optional<Triple> prize_;
};

WheelUI::WheelUI() : UIer("WheelUI", Game->travelCom) {
  loadFullCsb("ui/travel/wheelUI.csb");
  setViewType(ViewType::modal);
  bindWidgetList(*root_, {
                             {"panMain", panMain_},
                             {"panMain/btnGo", btnGo_},
                             {"panMain/btnGo", {this, [this] { claim(); }}},
                         });
  spine_ = Spine::create("travel2",
                         {.ani = "animation", .isLoop = false, .file_name = "uieffect/travel2/skeleton"});
  get<Widget>(*panMain_, "panSpine").addChild(spine_);
  spine_->alignCenter();
  fillPlaces(*panMain_, "pan_", TravelBoxConfig.award(Game->travelDB->getTravelLevel()),
             [](Widget& slot, const Triple& prize) { showPrize(slot, prize); });
}

/// It pops in once the wheel has had its moment.
void WheelUI::showPrize(Widget& slot, const Triple& prize) {
  constexpr double kWait = 0.6;
  constexpr double kPop = 0.2;
  addToolAttr(slot, prize);
  // Hidden and at half size until the 0.6 s are over, so the slot has something to grow from when
  // open() is called.
  slot.setVisible(false);
  slot.setScale(0.5F);
  slot.doSthDelay({&slot, [&slot] { slot.open(kPop); }}, kWait);
}

void WheelUI::claim() {
  if (!Game->travelDB->isBoxWaiting(TravelDB::kWheel)) {
    return Game->tipMsg(stringCfgCom.content("travel_tips_10"));
  }
  Game->travelCom->reqToGetRewards(TravelDB::kWheel, {this, [this](const Value& reply) {
                                                        // After a refusal the button stays and prize_ stays
                                                        // empty, so the player can press again.
                                                        if (!isRefused(reply)) spin(reply);
                                                      }});
}

void WheelUI::spin(const Value& reply) {
  constexpr int kRounds = 11;
  const int chosen = reply["award_index"].toInt<int>();
  // An index of 0 means place 8 and leaves prize_ empty, so nothing is announced. An index of 3
  // gives slot 3, prizes[2] and the widget pan_3, as places count from 1 and the vector from 0.
  const int slot = chosen == 0 ? kSlots : chosen;
  const auto& prizes = TravelBoxConfig.award(Game->travelDB->getTravelLevel());
  // Both the vector access and the pan_ lookup below need a slot within the prizes. For any other
  // the wheel doesn't turn.
  if (slot < 1 || slot > std::ssize(prizes)) return;
  if (chosen != 0) prize_ = prizes[static_cast<std::size_t>(slot - 1)];
  btnGo_->setVisible(false);
  const auto rest = [this, slot] {
    playEffect(get<Widget>(*panMain_, "pan_" + std::to_string(slot)), "travel4");
    announce();
  };
  const auto run = [this, slot, rest] {
    ActionEx::runWheelAction(*panMain_, {.cycle_times = kRounds, .end_index = slot, .endFunc = {this, rest}});
  };
  spine_->playAnimationOnce("animation1", false, {this, run});
}

/// Once, when the wheel has stopped or the player doesn't wait for it.
void WheelUI::announce() {
  if (prize_) Game->attrCom->showGetToolTip(*std::exchange(prize_, {}));
}

void WheelUI::destroy(const engine::Callback& afterClose) {
  announce();
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry wheelUIEntry("ui.travel.WheelUI", "WheelUI", [] {
  // The constructor picks the prizes by travel level, so the level has to be set before the screen
  // is made.
  Game->travelDB->setTravelLevel(1);
  Game->travelCom->openWheelUI();
});

void TravelCom::openWheelUI() { std::make_shared<WheelUI>()->addToScene(); }
