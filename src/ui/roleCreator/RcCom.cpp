#include "ui/roleCreator/RcCom.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

static const GameModule rcComModule("ui.roleCreator.RcCom", &GameClass::rcCom);

void RcCom::play() {
  const auto showSign = [this] {
    Game->tinyCom->clearMem();
    openSymbolView({this, [this] { finishOpening(); }});
  };
  Game->storyCom->run(StoryExecutor::kOpening, {this, showSign});
}

/// The server answers with the story that follows the choice. The choice itself needn't wait for it.
void RcCom::finishOpening() {
  Game->tinyCom->clearMem();
  Game->storyCom->finish(StoryExecutor::kOpening);
  if (Game->playerDB->getGender() == 0) Game->playerCom->openSelectSexual();
}
