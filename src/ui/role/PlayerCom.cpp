#include "ui/role/PlayerCom.h"

#include <set>

#include "GameClass.h"
#include "config/PrayConfig.h"
#include "config/RoleResConfig.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerDB.h"
#include "util/SdkUtil.h"

using engine::Value;

static const GameModule gameModule("ui.role.PlayerCom", &GameClass::playerCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::ROLE,
     {.open = [](int page) { Game->playerCom->openRoleInfoUI(page); },
      .waiting = [] { return Game->playerDB->getNotifyNum(); },
      .waitingChangesOn = {GlobalEvent::ROLE_RED_NOTIFY, 11001}}},
    {E_SYSTEM_TYPE::PRAY, {.open = [](int) { Game->playerCom->openPrayUI(); }}},
};

PlayerCom::PlayerCom() {
  const auto is = [this](void (PlayerCom::*handle)(const Reply&)) {
    return [this, handle](const Reply& reply) { (this->*handle)(reply); };
  };
  commands({
      {11003, {always(is(&PlayerCom::onWear))}},
      {11004,
       {[](const Reply& reply) { Game->playerDB->setPlayerName(reply.sent[0].toText()); }, callback()}},
      {11005, {[] { Game->playerDB->cancelNotify(E_PLAYER_RED_TYPE::PRAY); }, always(notify()), callback()}},
      {11006, {always(notify()), callback()}},
      {11007, {always([this] { reqToGetRedValue(); }), always(notify()), callback()}},
      {11008, {applyTo(&GameClass::playerDB), always(notify()), callback()}},
      {11009, {applyTo(&GameClass::playerDB), callback()}},
      {11011, {is(&PlayerCom::onRoleCreated), callback()}},
      {11015, {toast("role_shape_active")}},
      {11041, {toast("role_tips_3"), [this] { reqToGetRedValue(); }}},
  });
  pushes({
      {11000, {applyTo(&GameClass::playerDB), is(&PlayerCom::onRecord)}},
      {11001, {applyTo(&GameClass::playerDB)}},
      {11016, {applyTo(&GameClass::playerDB)}},
      {11061, {}},  // only brings a result code, which has been reported
      {11103, {is(&PlayerCom::onExteriorPush)}},
      {11111,
       {applyTo(&GameClass::playerDB),
        [](const Reply& reply) { Game->dispatchCustomEvent(GlobalEvent::GAIN_AWARD_11111, reply.data); }}},
  });
}

/// By now whoever waits for the record finds it complete.
void PlayerCom::onRecord(const Reply&) {
  hasRecord_ = true;
  Game->battleCom->refreshIsOpenBarrage();
}

void PlayerCom::onExteriorPush(const Reply& push) {
  static const std::set<std::int64_t> kinds{E_ROLE_SHAPE_TYPE::AVATAR, E_ROLE_SHAPE_TYPE::PENDANT,
                                            E_ROLE_SHAPE_TYPE::TITLE, E_ROLE_SHAPE_TYPE::FIGURE,
                                            E_ROLE_SHAPE_TYPE::POMELI};
  if (kinds.contains(push.data["type"].toInt())) Game->playerDB->onProtocol(push.command, push.data);
  Game->dispatchCustomEvent(GlobalEvent::ON_SHAPE_CHANGE);
}

void PlayerCom::onWear(const Reply& reply) {
  const bool isWorn = !isRefused(reply.data);
  if (isWorn) {
    const int id = reply.sent[1].toInt<int>();
    switch (reply.sent[0].toInt()) {  // the other kinds change by a push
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
    reply.done(reply.data);
  }
  Game->dispatchCustomEvent(GlobalEvent::ON_SHAPE_CHANGE);
  Game->tipMsg(stringCfgCom.content(isWorn ? "common_modify_succ" : "common_modify_fail"));
  Game->notify(reply.command);
}

void PlayerCom::onRoleCreated(const Reply& reply) {
  sdk_util::ExtDataStateCreateRole = true;
  Game->playerDB->setPlayerName(reply.sent[1].toText());
  Game->playerDB->setGender(reply.sent[0].toInt<int>());
}

// --- pictures and data ---

std::string PlayerCom::getRoleResIcon(int id) const {
  const auto* row = RoleResConfig.find(id);
  if (!row) return "";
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

std::vector<PlayerCom::Prayer> PlayerCom::getPrayListData() const {
  std::vector<Prayer> prayers;
  for (const std::int64_t id : PrayConfig.getIds()) {
    const auto& row = *PrayConfig.find(id);
    prayers.push_back(
        {static_cast<int>(id), row.name, row.desc, row.icon, static_cast<int>(row.dh), row.assets});
  }
  return prayers;
}
