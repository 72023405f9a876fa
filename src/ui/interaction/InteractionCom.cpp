/*
 * Sends the player's answer to a visitor and has the `visitor` push applied to `InteractionDB`,
 * from which the waiting event and the index sent with the answer are read; event 0 means nobody
 * waits.
 */
#include "ui/interaction/InteractionCom.h"

#include "GameClass.h"
#include "lib/protocol/Commands.h"
#include "ui/interaction/InteractionDB.h"

static const GameModule interactionComModule("ui.interaction.InteractionCom", &GameClass::interactionCom);

InteractionCom::InteractionCom() {
  commands({{Cmd::answer_visitor, {unlessRefused(callback())}}});
  pushes({{Cmd::visitor, {applyTo(&GameClass::interactionDB)}}});
}

bool InteractionCom::isEventWaiting() const { return Game->interactionDB->getCurEventId() != 0; }

void InteractionCom::reqToSelectChoice(int choice, Done done) {
  request(Cmd::answer_visitor, {Game->interactionDB->getCurIndex(), choice}, std::move(done));
}
