#include "ui/interaction/InteractionCom.h"

#include "GameClass.h"
#include "ui/interaction/InteractionDB.h"

static const GameModule gameModule("ui.interaction.InteractionCom", &GameClass::interactionCom);

InteractionCom::InteractionCom() {
  commands({{24013, {unlessRefused(callback())}}});
  pushes({{24009, {applyTo(&GameClass::interactionDB)}}});
}

bool InteractionCom::isEventWaiting() const { return Game->interactionDB->getCurEventId() != 0; }

void InteractionCom::reqToSelectChoice(int choice, Done done) {
  request(24013, {Game->interactionDB->getCurIndex(), choice}, std::move(done));
}
