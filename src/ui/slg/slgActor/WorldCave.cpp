/*
 * Shows a cave from its record and its config row: picture, plate, hit points and the shield of a
 * closed one. updateInfo has to store the record and the open state before it calls updateHp and
 * updateSafeSpine, since both read them from the fields. Later changes of hit points come through
 * onCaveHpChange, which redraws the bar and lets a loss float up.
 */
#include "ui/slg/slgActor/WorldCave.h"

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "lib/ActionEx.h"
#include "types/SlgType.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetEffects.h"
#include "ui/slg/SlgBaseCom.h"

using engine::get;
using engine::Widget;

bool WorldCave::canShow(const CaveInfo& cave) { return WorldFairyLandConfig.find(cave.npc_id) != nullptr; }

void WorldCave::updateInfo(const CaveInfo& cave) {
  const WorldFairyLandConfigRow* const row = WorldFairyLandConfig.find(cave.npc_id);
  if (!row) return;
  cave_ = cave;
  isOpen_ = Game->slgCom->getCaveOpenState(cave.npc_id) == SLG_CAVE_OPEN_STATE::Open;
  updateHp(cave.left_hp);
  setName(row->sName);
  setLevel(cave.lv);
  setNamePos(static_cast<float>(row->hight));
  adjustNamePosX();
  updateSafeSpine();
  showEffect(get<Widget>(top(), "panName/panSpine"), "slgattack", isOpen_, {.scale = 0.6F});
}

engine::Callback WorldCave::getClick() const {
  return {this, [this] { Game->slgCom->openSlgCaveInfo(cave_); }};
}

void WorldCave::updateHp(std::int64_t current) {
  constexpr int kWhole = 100;
  // A closed cave passes 100 of 100 to the bar, so a record with left_hp 0 still shows a full one
  // and the usual icon. A total of 0 doesn't count as beaten.
  const bool isBeaten = isOpen_ && current <= 0 && cave_.total_hp > 0;
  setActorSprite(isBeaten ? WorldFairyLandConfig.icon2(cave_.npc_id)
                          : WorldFairyLandConfig.icon(cave_.npc_id));
  auto& bar = get<Widget>(top(), "panName/panHp");
  updateMultiProgress(bar, isOpen_ ? current : kWhole, isOpen_ ? cave_.total_hp : kWhole,
                      {.limit = SLG_SINGLE_HP_LIMIT,
                       .width = bar.getContentWidth(),
                       .pictures = {SLG_CAVE_HP_IMG.begin(), SLG_CAVE_HP_IMG.end()},
                       .first = SLG_LAST_HP_IMG});
}

void WorldCave::updateSafeSpine() {
  const engine::Value& place = WorldFairyLandConfig.deviation(cave_.npc_id);
  // Created the first time the cave is seen closed, then kept and only hidden or shown.
  if (!isOpen_ && !shield_) {
    shield_ = Spine::create("slghuzhao");
    if (shield_) item().addChild(shield_, 100);
  }
  if (!shield_) return;
  shield_->setVisible(!isOpen_);
  shield_->setPosition({static_cast<float>(place[0].toReal()), static_cast<float>(place[1].toReal())});
  shield_->setScale(static_cast<float>(place[2].toReal(1)));
}

void WorldCave::onCaveHpChange(std::int64_t before, std::int64_t change) {
  updateHp(before + change);
  // In an open cave, 500 hit points and a change of -120 set the bar to 380 and float "-120"; a
  // gain moves the bar alone.
  if (change > 0) return;
  constexpr float kRise = 80;
  constexpr double kSeconds = 3;
  const auto number = engine::copyOf(get<engine::Text>(item(), "labDecHp"));
  number->setString(std::to_string(change));
  get<Widget>(top(), "panTxt").addChild(number);
  ActionEx::moveUpAndFadeOut(*number, {.range = kRise, .time = kSeconds});
}

void WorldCave::onReturn() {
  // Numbers still rising would otherwise show on the next cave that uses this actor.
  get<Widget>(top(), "panTxt").removeAllChildren();
  BaseActor::onReturn();
}
