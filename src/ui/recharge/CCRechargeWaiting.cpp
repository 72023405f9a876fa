/*
 * Keeps a waiting screen up while a payment is under way and takes it down by itself. It goes when
 * the server reports the payment done, or when its own count of seconds runs out, so silence can't
 * hold it open. notify and onSecondEvent share that count: one may set it back, the other raises
 * it.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/recharge/RechargeCom.h"

using engine::Value;

namespace {

/// Shows while the payment service takes a payment. The service's own news grant it another wait.
class CCRechargeWaiting : public UIer {
 public:
  CCRechargeWaiting() : UIer("CCRechargeWaiting") {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/recharge/CCRechargeWaiting.csb");
    showEffect(engine::get<engine::Widget>(*root_, "panMain/panSpine"), "recharge2", true);
    scheduleUpdate();
  }

 private:
  void notify(const Value& command, const Value& data) override {
    UIer::notify(command, data);
    constexpr int kFirstNews = 2;
    if (command == Value(Cmd::top_up_done)) {
      destroy();
    } else if (command == Value(GlobalEvent::ON_SDK_RECHARGE_CALLBACK) && seconds_ >= kFirstNews) {
      // News that comes at a count of 0 or 1 changes nothing. At 4, say, it sets the count back to
      // 0, and the full wait begins again.
      seconds_ = 0;
    }
  }
  void onSecondEvent() override {
    constexpr int kLongest = 5;
    // The sixth call in a row closes the screen: 5 > 5 is false, 6 > 5 is true.
    if (++seconds_ > kLongest) destroy();
  }

  int seconds_ = 0;
};

}  // namespace

static const ScreenEntry ccRechargeWaitingEntry("ui.recharge.CCRechargeWaiting", "CCRechargeWaiting",
                                                [] { Game->rcgCom->openRcgWaitingView(); });

void RechargeCom::openRcgWaitingView() { std::make_shared<CCRechargeWaiting>()->addToScene(); }
