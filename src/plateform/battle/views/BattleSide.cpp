/*
 * Ties one side of the battle to its widgets and its layout constants. The constructor picks a
 * `SideLayout` by side and by whether the enemy is a boss, looks up the widgets below
 * "Panel_forclip" with that layout's prefix, and then builds cards, bars and numbers on top of
 * them. The team is asked of the battle database on each call and isn't kept here.
 */
#include "plateform/battle/views/BattleSide.h"

#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleBars.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/HeadCards.h"
#include "plateform/battle/views/HurtNumbers.h"
#include "ui/common/ScreenFit.h"

using engine::Widget;

namespace {

constexpr SideLayout kPlayer{.prefix = "bottom",
                             .firstCard = {-20, 350},
                             .cardStep = -78,
                             .cardRow = {300, 0.5F},
                             .cardFlight = {404, 0},
                             .cardFlightScale = 1.2F,
                             .talismanRow = {185, 0.5F},
                             .talismanBanner = -200};
constexpr SideLayout kEnemy{.prefix = "top",
                            .firstCard = {-26, 164},
                            .cardStep = 78,
                            .cardRow = {200, -0.5F},
                            .cardFlight = {711, 0.5F},
                            .cardFlightScale = 1,
                            .talismanRow = {315, -0.5F},
                            .talismanBanner = 200};
constexpr SideLayout kBoss = [] {
  SideLayout boss = kEnemy;
  boss.cardStep = 75;
  return boss;
}();

// Returns a reference to one of the constants above, which last as long as the program, so a side
// can keep it in `at`.
const SideLayout& layoutOf(SideEnum::Type side) {
  if (side == SideEnum::ME) return kPlayer;
  return Game->battleCom->getBattleDB().checkEnemyIsBoss() ? kBoss : kEnemy;
}

}  // namespace

// Members are initialised in the order the header declares them. `side`, `view` and `at` must come
// first, as `find`, `isMe` and `isBoss` read them; the parts come last, as they receive this
// object with its widgets bound.
BattleSide::BattleSide(BattleView& screen, SideEnum::Type which)
    : side(which),
      view(screen),
      at(layoutOf(which)),
      panel(find("Panel_%s")),
      panelR(find("Panel_%s_r")),
      heads(find("Panel_%s_head/heads")),
      headArea(find("Panel_%s_head")),
      fury(find("Panel_%s/Panel_fury")),
      buffList(find("Panel_%s/ListView_buff")),
      numbersArea(find(isMe() || isBoss() ? "Panel_%s_hpeffc" : "Panel_%s_team_hpeffc")),
      front(find(isMe() ? "Panel_bottom_player/Panel_player" : "Panel_middle/Panel_role")),
      back(find(isMe() ? "Panel_bottom_player/Panel_back" : "Panel_middle/Panel_role_back")),
      skillBanner(find(isMe() ? "Panel_bottom/Panel_skill" : "Panel_skill")),
      talismanBanner(find(isMe() ? "Panel_skill_fb" : "Panel_skill_fb_eny")),
      cards_(std::make_unique<HeadCards>(*this)),
      bars_(std::make_unique<BattleBars>(*this)),
      numbers_(std::make_unique<HurtNumbers>(*this)) {}

BattleSide::~BattleSide() = default;

Widget& BattleSide::find(const char* path) const {
  return engine::get<Widget>(view.getRoot(), "Panel_forclip/" + engine::formatText(path, at.prefix));
}

bool BattleSide::isBoss() const {
  return side == SideEnum::ENEMY && Game->battleCom->getBattleDB().checkEnemyIsBoss();
}

const BattleTeam& BattleSide::getTeam() const { return Game->battleCom->getBattleDB().getTeam(side); }

// With 100 units to spare, the player's card row lies at 300 + 0.5 * 100 = 350 and the enemy's at
// 200 - 0.5 * 100 = 150: the rows move apart on a taller screen.
float BattleSide::getY(const SideLayout::Place& place) {
  return place.y + place.rises * getAdaptSpaceSize().height;
}
