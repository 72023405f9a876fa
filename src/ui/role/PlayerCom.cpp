/*
 * Ties the player's commands to what happens on their replies and pushes, and turns config rows
 * into data for the screens. The constructor fills both tables: most entries hand the data to
 * playerDB, and the handlers below do what needs more than that. Data is stored before events go
 * out, so that listeners who read playerDB find the new state. The only state kept here is whether
 * the record has arrived.
 */
#include "ui/role/PlayerCom.h"

#include <set>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "config/PrayConfig.h"
#include "config/RoleResConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerDB.h"
#include "util/SdkUtil.h"

using engine::Value;

static const GameModule playerComModule("ui.role.PlayerCom", &GameClass::playerCom);
// The functions look up Game when they are called, not when this table is built during static
// initialization, before the game object need exist.
static const SystemEntry playerComSystems[] = {
    {E_SYSTEM_TYPE::ROLE,
     {.open = [](int page) { Game->playerCom->openRoleInfoUI(page); },
      .waiting = [] { return Game->playerDB->getNotifyNum(); },
      .waitingChangesOn = {GlobalEvent::ROLE_RED_NOTIFY, Cmd::update_player_attr}}},
    {E_SYSTEM_TYPE::PRAY, {.open = [](int) { Game->playerCom->openPrayUI(); }}},
};

PlayerCom::PlayerCom() {
  // Turns a private handler into a function of the reply alone, bound to this object, so that the
  // tables can list it beside plain lambdas.
  const auto is = [this](void (PlayerCom::*handle)(const Reply&)) {
    return [this, handle](const Reply& reply) { (this->*handle)(reply); };
  };
  commands({
      {Cmd::exterior_wear, {always(is(&PlayerCom::onWear))}},
      {Cmd::rename,
       {[](const Reply& reply) { Game->playerDB->setPlayerName(reply.sent["name"].toText()); }, callback()}},
      {Cmd::pray,
       {[] { Game->playerDB->cancelNotify(E_PLAYER_RED_TYPE::PRAY); }, always(notify()), callback()}},
      {Cmd::up_dh,
       {[](const Reply& reply) {  // who has closed the screen hears of it all the same
          // With a callback, the caller presents the gains himself; without one they are told
          // here.
          if (!reply.done) Game->attrCom->tellGains(DhConfig.up_award(Game->playerDB->getCurDHId()));
        },
        always(notify()), callback()}},
      {Cmd::get_worship, {always([this] { reqToGetRedValue(); }), always(notify()), callback()}},
      {Cmd::red_values, {applyTo(&GameClass::playerDB), always(notify()), callback()}},
      {Cmd::server_info, {applyTo(&GameClass::playerDB), callback()}},
      {Cmd::create_role, {is(&PlayerCom::onRoleCreated), callback()}},
      {Cmd::act_exterior, {toast("role_shape_active")}},
      {Cmd::reset_inner_points, {toast("role_tips_3"), [this] { reqToGetRedValue(); }}},
  });
  pushes({
      {Cmd::player_info, {applyTo(&GameClass::playerDB), is(&PlayerCom::onRecord)}},
      {Cmd::update_player_attr, {applyTo(&GameClass::playerDB)}},
      {Cmd::dh_worship, {applyTo(&GameClass::playerDB)}},
      {Cmd::common_error_code, {}},  // only brings a result code, which has been reported
      {Cmd::update_exterior, {is(&PlayerCom::onExteriorPush)}},
      {Cmd::update_player_gain,
       {applyTo(&GameClass::playerDB),
        [](const Reply& reply) { Game->dispatchCustomEvent(GlobalEvent::GAIN_AWARD_11111, reply.data); }}},
  });
}

/// By now whoever waits for the record finds it complete.
void PlayerCom::onRecord(const Reply&) {
  // The table lists applyTo ahead of this handler, so the flag follows the stored data.
  hasRecord_ = true;
  Game->battleCom->refreshIsOpenBarrage();
}

void PlayerCom::onExteriorPush(const Reply& push) {
  // Only these kinds reach playerDB. A push of another kind changes nothing there, but the event
  // still goes out for it.
  static const std::set<std::int64_t> kinds{E_ROLE_SHAPE_TYPE::AVATAR, E_ROLE_SHAPE_TYPE::PENDANT,
                                            E_ROLE_SHAPE_TYPE::TITLE, E_ROLE_SHAPE_TYPE::FIGURE,
                                            E_ROLE_SHAPE_TYPE::POMELI};
  if (kinds.contains(push.data["type"].toInt())) Game->playerDB->onProtocol(push.command, push.data);
  Game->dispatchCustomEvent(GlobalEvent::ON_SHAPE_CHANGE);
}

// A refused reply changes no data and doesn't call the caller back, but the event, the toast and
// the notification follow in both cases.
void PlayerCom::onWear(const Reply& reply) {
  const bool isWorn = !isRefused(reply.data);
  if (isWorn) {
    // The piece is read from the request that was sent. When something is taken off, the id is 0
    // and goes the same way.
    const int id = reply.sent["id"].toInt<int>();
    switch (reply.sent["type"].toInt()) {  // the other kinds change by a push
      case E_ROLE_SHAPE_TYPE::AVATAR:
        Game->playerDB->updateCurRoleAvatar(id);
        break;
      case E_ROLE_SHAPE_TYPE::PENDANT:
        Game->playerDB->updateCurPendant(id);
        break;
      case E_ROLE_SHAPE_TYPE::FIGURE:
        Game->playerDB->updateCurFigure(id);
        break;
      default:
        break;
    }
    // Called after the update, so the caller already reads the new piece from playerDB.
    reply.done(reply.data);
  }
  Game->dispatchCustomEvent(GlobalEvent::ON_SHAPE_CHANGE);
  Game->tipMsg(stringCfgCom.content(isWorn ? "common_modify_succ" : "common_modify_fail"));
  Game->notify(reply.command);
}

void PlayerCom::onRoleCreated(const Reply& reply) {
  sdk_util::ExtDataStateCreateRole = true;
  Game->playerDB->setPlayerName(reply.sent["name"].toText());
  Game->playerDB->setGender(reply.sent["sex"].toInt<int>());
}

// --- pictures and data ---

std::string PlayerCom::getRoleResIcon(int id) const {
  // An id without a row gives an empty path, which callers have to expect.
  const auto* row = RoleResConfig.find(id);
  if (!row) return "";
  // Values of the type column. They decide the folder and whether the file is named by the icon
  // column or by the id: a row 6001 of type 10 gives "gameres/icon/attr/6001.png". Type 9 gives
  // the path of a skeleton, not of a picture.
  enum { CompanionAvatar = 3, CompanionFigure = 8, Skeleton = 9, OwnPicture = 10 };
  switch (row->type) {
    case CompanionAvatar:
    case CompanionFigure:
      return engine::formatText("gameres/icon/monster/%s.png", row->icon);
    case Skeleton:
      return Exteriors::getFigureSpine(id);
    case OwnPicture:
      return engine::formatText("gameres/icon/attr/%s.png", id);
    default:
      return engine::formatText("gameres/icon/attr/%s.png", row->icon);
  }
}

// Builds a new list at each call, in the order of the config's ids, so the caller may change it
// freely.
std::vector<PlayerCom::Prayer> PlayerCom::getPrayListData() const {
  std::vector<Prayer> prayers;
  for (const std::int64_t id : PrayConfig.getIds()) {
    const auto& row = *PrayConfig.find(id);
    prayers.push_back(
        {static_cast<int>(id), row.name, row.desc, row.icon, static_cast<int>(row.dh), row.assets});
  }
  return prayers;
}
