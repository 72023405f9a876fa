/*
 * Chains the check of the VIP privilege to a question with a price, and passes on the purchase as
 * the question's `send` step.
 */
#include "ui/common/BuyAttempts.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/tables/Steps.h"

void offerAttempt(const AttemptOffer& offer) {
  const auto ask = [offer](std::int64_t allowed, std::int64_t left) {
    const std::int64_t bought = offer.bought();
    // The price is that of the next purchase: after two bought today, step 3.
    const Triple price = stepOf(offer.prices, bought + 1);
    // `holds` compares today's count with the one the price was taken from, as another purchase
    // meanwhile would make that price stale.
    Game->tinyCom->ask(Game, {.holds = [=] { return offer.bought() == bought; },
                              .text = [=] { return offer.ask(allowed, left, price); },
                              .cost = [=] { return std::vector<Triple>{price}; },
                              .send = offer.buy});
  };
  Game->tinyCom->openBuyTimesByVipPrvge(offer.privilege, offer.id, offer.bought(), {Game, ask});
}
