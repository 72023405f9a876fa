/*
 * Registers the championship's controller as a game module and opens its rules as a text in the
 * common content screen.
 */
#include "ui/championShip/CCChampionCom.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "util/common_util/Links.h"

static const GameModule ccChampionComModule("ui.championShip.CCChampionCom", &GameClass::championCom);

void CCChampionCom::openRulePanel() { common_util::openComContentUI(stringCfgCom.content("chp_rules_text")); }
