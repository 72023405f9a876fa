/*
 * Keeps the figure, name and title on a panel in step with one stored look. initPlayer fills what
 * the caller left out from the player's own record and redraws the three parts, while a setter
 * changes one field and redraws only the part that shows it. Events about the record lead back
 * here, but have an effect only while the uid shown is the player's own. The look is completed
 * before anything is drawn, so the drawing methods may read its optional fields unchecked.
 */
#include "ui/common/PlayerComp.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/common/Actor.h"
#include "ui/common/ComponentRender.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Widget;

namespace {

constexpr float kFullHeight = 630;  // that figures and a little air need
constexpr float kTitleScale = 0.7F;

}  // namespace

PlayerComp::PlayerComp(engine::Node& panel, const PlayerLook& look) : panel_(panel) {
  const auto follow = [this](const char* event, void (PlayerComp::*update)()) {
    engine::events().listen(event, {this, [this, update](const engine::Value&) { (this->*update)(); }});
  };
  follow(GlobalEvent::create_role_event, &PlayerComp::updateSex);
  follow(GlobalEvent::ON_GET_PLAYER_DATA, &PlayerComp::updateRole);
  follow(GlobalEvent::GAME_PERSON_MODIFY_IMG, &PlayerComp::updateRole);
  initPlayer(look);
}

void PlayerComp::initPlayer(const PlayerLook& look) {
  const PlayerDB& own = *Game->playerDB;
  look_ = look;
  if (look.uid.isNothing()) look_.uid = own.getPlayerUid();
  look_.dh = look.dh.value_or(own.getCurDHId());
  look_.name = look.name.value_or(own.getPlayerName());
  look_.sex = look.sex.value_or(own.getGender());
  look_.title = look.title.value_or(own.getCurTitleId());
  showFigure();
  showName();
  showTitle();
}

void PlayerComp::showFigure() {
  panel_.setVisible(look_.sex != 0);
  const std::string figure = PlayerDB::getMoveFigureSpine(look_.sex);
  // The same figure goes on with the animation that it has; only another one is built anew.
  if (figure == figure_) return;
  figure_ = figure;
  auto& stand = get<Widget>(panel_, "panAnim");
  stand.removeAllChildren();
  // The stand's height sets the size: one of 315 shows the figure at half its scale.
  spine_ = std::make_shared<Actor>(
      figure, Actor::Params{.ani = "idle", .scale = stand.getContentHeight() / kFullHeight});
  spine_->setPosition({stand.getContentWidth() / 2, 0});
  stand.addChild(spine_);
}

void PlayerComp::showName() {
  auto& txtName = get<engine::Text>(panel_, "txtName");
  txtName.setString(*look_.name);
  changeColor(txtName, PlayerDB::getDHNameColor(*look_.dh));
}

void PlayerComp::showTitle() {
  auto& title = get<Widget>(panel_, "title");
  title.removeAllChildren();
  Game->componentRender->createTitleSpine(title, *look_.title, kTitleScale);
}

void PlayerComp::play(const std::string& animation) { spine_->changeAnimation(animation, true); }

void PlayerComp::setDh(int dh) {
  look_.dh = dh;
  showName();
}

void PlayerComp::setTitle(int title) {
  look_.title = title;
  showTitle();
}

void PlayerComp::setPlayerName(const std::string& name) {
  look_.name = name;
  showName();
}

// Reads the whole look from the record again, so a name, rank or title set by hand on the player's
// own figure is replaced.
void PlayerComp::updateRole() {
  if (Game->playerDB->isPlayerSelf(look_.uid)) initPlayer({});
}

void PlayerComp::updateSex() {
  if (!Game->playerDB->isPlayerSelf(look_.uid)) return;
  look_.sex = Game->playerDB->getGender();
  showFigure();
}
