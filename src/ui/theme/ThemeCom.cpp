#include "ui/theme/ThemeCom.h"

#include <algorithm>

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.theme.ThemeCom", &GameClass::themeCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::POMELI_BUBBLE,
                                     {.open = [](int) { Game->themeCom->openBubbleView(); },
                                      .waiting = [] { return Game->themeCom->getBubbleNum(); },
                                      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}});

ThemeCom::ThemeCom() {
  // The replies don't name the ranking.
  const auto keepRanking = [this](const Reply& reply) {
    _DB.setRankingList(reply.data, reply.sent[0].toInt<int>());
  };
  commands({{29001, {keepRanking, callback()}}});
  pushes({{29000, {[this](const Reply& push) { _DB.setOpenList(push.data["open"]); }}}});
}

bool ThemeCom::isOpen(int activity) const { return std::ranges::count(_DB.getOpenList(), activity) > 0; }

void ThemeCom::c2sGetRankingList(int type, int first, int last, Done done) {
  request(29001, {type, first, last}, std::move(done));
}
