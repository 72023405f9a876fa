#include "plateform/battle/views/BattleActor.h"

BattleActor::BattleActor(std::string file, Params params, int model)
    : Actor(std::move(file), std::move(params)), model_(model) {}

void BattleActor::onHurt(const HurtLook& /*look*/) { changeAnimation("hurt", true, idle_, true); }
void BattleActor::onAppear() { setVisible(true); }
void BattleActor::onDisappear() { setVisible(false); }
void BattleActor::onDie(std::optional<engine::Vec2> /*place*/) {}
void BattleActor::playDodge(engine::Vec2 /*home*/, float /*scale*/) {}
void BattleActor::setNihility(bool /*on*/) {}
void BattleActor::setFreeze(bool /*on*/) {}
void BattleActor::hide() { setVisible(false); }
void BattleActor::show() { setVisible(true); }
void BattleActor::addActorShadow(float /*scale*/, const ModelLayout* /*layout*/, float /*divisor*/) {}
void BattleActor::setPosFromEditor(engine::Vec2 place) { setPosition(place); }
void BattleActor::setFlip(bool /*flipped*/) {}
void BattleActor::setLvSeEnable(bool /*on*/) {}
