/*
 * Leads the player through a treasure hunt: using a map asks the server, a granted request opens
 * the guide on the world map, and later answers either fetch the event or act on it. readFind()
 * takes in the event and passes it to onTreasureEventTrigger(), which picks a window, a monster or
 * a message by the event's type. Boxes go their own way, with a question about the price before
 * the request that opens one.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/TreasureMapEventConfig.h"
#include "config/WorldAreaConfig.h"
#include "config/WorldMonsterConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/UIManager.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

using engine::Value;

// How a hunt goes on, from the map in the bag to what has been dug up.

void SlgBaseCom::reqUseTreasureMapId(int tool) {
  // One hunt at a time: while one is on, nothing is sent.
  if (isInfindTreasure()) return Game->tipMsg(stringCfgCom.content("slg_treasure_tips14"));
  // The first item of the list is the better map; whatever else comes in counts as the low one.
  const bool isBetter = tool == TREASURE_MAP_ITEM.front();
  reqTreasureMapOp(isBetter ? E_TREASURE_OPT::HIGH_MAP : E_TREASURE_OPT::LOW_MAP,
                   {this, [this](const Value& reply) {
                      if (!isRefused(reply)) showTreasureGuide();
                    }});
}

void SlgBaseCom::showTreasureGuide() {
  // The guide belongs on the world map, so elsewhere this is handed to openSlgMap() instead of
  // being called at once. The tip below waits for neither.
  const engine::Callback show{this, [] { Game->notify(GlobalEvent::OPEN_TREASURE_GUIDE); }};
  if (Game->slgMapCom->isInSlgMap()) {
    Game->uiManager->closeAllView();
    show();
  } else {
    Game->slgMapCom->openSlgMap(0, show);
  }
  Game->tipMsg(stringCfgCom.content("slg_treasure_tips16"));
}

/// What follows the answer to a step of the hunt.
void SlgBaseCom::goOnHunting(const Reply& reply) {
  constexpr int kHasFound = 1;
  // The operation is read from what was sent, not from the answer.
  const auto operation = reply.sent["op"].toInt();
  if (operation == E_TREASURE_OPT::GIVE_UP) setLastUseTreasureGuideTime(0);
  // Looks at the stored state, so getTreasureData() must be up to date before this is called.
  if (operation == E_TREASURE_OPT::QUERY && getTreasureData().state == kHasFound) reqTreasureMapEvent(0);
}

void SlgBaseCom::readFind(const Value& data) {
  constexpr int kHasDug = 4;
  // Has to come first: the event is fetched from the component afterwards, not from `data`.
  readEvent(data);
  const auto [event, subject] = getTreasureEventData();
  if (data["op"] == kHasDug) onTreasureEventTrigger(event, subject);
}

void SlgBaseCom::onTreasureEventTrigger(int event, int subject) {
  constexpr int kCount = 10;
  constexpr double kUntilTold = 1;
  if (event == 0) return;
  // The finished text is copied into the timer's callback, so the event can be forgotten at once,
  // before the dialog shows. The cases that open something don't forget it here.
  const auto tellLater = [this](const std::string& text) {
    const auto tell = [this, text] {
      Game->tinyCom->showModalDialog({.content = text, .callback2 = {this, [] {}}});
    };
    treasureTold_ = engine::realTimeScheduler().after(kUntilTold, {this, tell});
    forgetEvent();
  };
  const std::string& area = WorldAreaConfig.sName(getSelfAreaId());
  const int kind = static_cast<int>(TreasureMapEventConfig.type(event));
  switch (kind) {
    case TREASURE_EVENT_TYPE::CHOICE_QUES2:
    case TREASURE_EVENT_TYPE::CHOICE_QUES3:
      return openTreasureEventUI(kind, subject);
    case TREASURE_EVENT_TYPE::KILL_MON:
      return openTreasureMon(subject);
    case TREASURE_EVENT_TYPE::STEAL_MON:
      // Here the subject is a row of `WorldMonsterConfig`; a dropped box makes no use of it.
      return tellLater(
          stringCfgCom.contentfmt("slg_treasure_tips4", kCount, WorldMonsterConfig.name(subject), area));
    case TREASURE_EVENT_TYPE::DROP_BOX:
      return tellLater(stringCfgCom.contentfmt("slg_treasure_tips5", kCount, area));
    default:
      return;
  }
}

/// Some are free each day.
void SlgBaseCom::askToOpenBox(int pos) {
  // With 3 free ones a day and 1 opened, 2 are left; with 4 opened it stays at 0. This and the two
  // below are functions, so that they count when they are called, which may be after the first
  // answer has changed the number.
  const auto countFree = [this] {
    return std::max<std::int64_t>(SystemParamConfig.value(183).toInt() - getTreasureBosTime(), 0);
  };
  const auto cost = [countFree] {
    return countFree() > 0 ? std::vector<Triple>() : triplesOf(SystemParamConfig.value(184));
  };
  // Takes its price from cost(), so words and charge agree on whether the box is free.
  const auto text = [countFree, cost] {
    const std::vector<Triple> price = cost();
    if (price.empty()) return stringCfgCom.contentfmt("slg_treasure_tips8", countFree());
    return stringCfgCom.contentfmt("slg_treasure_tips9", price.front().amount,
                                   Game->attrCom->getName(price.front()));
  };
  const auto open = [this, pos] { reqMapTreasureBox(pos); };
  // Position 0 goes out first, and the question is part of what handles its answer. The box at
  // `pos` is requested only through `open`, which is handed to the question.
  reqMapTreasureBox(0, opening([=, this] { ask(this, {.text = text, .cost = cost, .send = open}); }));
}
