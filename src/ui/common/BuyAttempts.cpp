#include "ui/common/BuyAttempts.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/tables/Steps.h"

void offerAttempt(const AttemptOffer& offer) {
  const auto ask = [offer](std::int64_t allowed, std::int64_t left) {
    const Triple price = stepOf(offer.prices, offer.bought + 1);
    const auto pay = [price, buy = offer.buy] { Game->checkEnoughAndTips({price}, buy); };
    Game->tinyCom->showModalDialog(
        {.content = offer.ask(allowed, left, price), .callback1 = {Game, [] {}}, .callback2 = {Game, pay}});
  };
  Game->tinyCom->openBuyTimesByVipPrvge(offer.privilege, offer.id, offer.bought, {Game, ask});
}
