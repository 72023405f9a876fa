/*
 * Carries the lighter half of the common pop-ups: tips, the black transition, upgrade panels,
 * checks of VIP counts and events held back until a battle ends. Upgrade panels are held weakly
 * and used again while they run, so repeated upgrades feed one panel instead of piling up. The VIP
 * checks either let the player go on, point to a higher level, or say that no level helps.
 */
#include "data/GameCom.h"

#include "GameClass.h"
#include "config/VipConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/draw/Picture.h"
#include "types/CommType.h"
#include "ui/common/Mask.h"
#include "ui/common/TipStack.h"
#include "ui/perform/CCAttrTipsAnimUI.h"
#include "ui/perform/CCPowerUpAnimUI.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"

static const GameModule tinyComModule("data.TinyCom", &GameClass::tinyCom);

GameCom::GameCom() : tips_(std::make_unique<TipStack>()) {}
// Stands here because the header only declares `TipStack`, and the `unique_ptr` needs the complete
// type to delete it.
GameCom::~GameCom() = default;

// Events still waiting for the end of a battle are dropped here, not sent.
void GameCom::clear() {
  canShowLoading_ = true;
  tips_->clear();
  eventsAfterBattle_.clear();
}

void GameCom::push(const TipMessage& tip) { tips_->push(tip); }

void GameCom::transition(const engine::Callback& action) { Mask::cover(action); }

// --- what an upgrade has brought ---

namespace {

/// The panel that plays in this scene, or a new one; null while there is no scene.
template <class Panel>
Panel* show(engine::Weak<Panel>& panel) {
  // A panel that still exists but has left the scene isn't used again. `added` owns the new one
  // until the scene takes it; if nothing does, it dies at the end of this block.
  if (!panel || !panel->isRunning()) {
    const auto added = std::make_shared<Panel>();
    panel = added.get();
    Game->addLayer(added);
  }
  return panel.get();
}

}  // namespace

void GameCom::playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::Type kind, std::int64_t before, std::int64_t now) {
  if (auto* panel = show(powerUp_)) panel->playCustomPowerUp(kind, before, now);
}

void GameCom::playCustomAttrTip(const std::vector<AttrTip>& tips) {
  if (tips.empty()) return;
  if (auto* panel = show(attrTips_)) panel->playerAttrTip(tips);
}

// --- counts that a higher VIP level raises ---

bool GameCom::openBuyTimesByVipPrvge(int privilege, int id, std::int64_t used, const Purchase& buy,
                                     const BuyTimesTexts& texts) {
  const auto textOr = [](const std::string& text, const char* key) {
    return text.empty() ? stringCfgCom.content(key) : text;
  };
  const int vip = Game->playerDB->getVip();
  const std::int64_t allowed = VipConfig.findPrvgeCount(vip, privilege, id);
  // With 5 allowed and 3 used, `buy` gets 5 and 2. With 5 used the player falls through to the
  // hint.
  if (allowed > used) {
    buy(allowed, allowed - used);
    return true;
  }
  // Skips levels that bring no gain: at VIP 2 with 3 allowed, a level 3 that also gives 3 is
  // passed over and a level 4 that gives 5 is named.
  for (const auto level : VipConfig.getMinSortIds()) {
    if (level <= vip || VipConfig.findPrvgeCount(level, privilege, id) <= allowed) continue;
    Game->rcgCom->showRcgTips(engine::formatText(textOr(texts.contentFmt, "vip_prvge_buy1"), level),
                              textOr(texts.desc, "vip_prvge_buy2"));
    return false;
  }
  Game->tipMsg(textOr(texts.tips, "buy_tips2"));
  return false;
}

// The ladder must ascend by level, since `best` takes the count of the last level reached.
// Example: at VIP 3 with {1,2}, {3,4}, {5,4}, {6,6}, `best` ends at 4, level 5 adds nothing and
// level 6 is named.
void GameCom::showVipBuyTimesTips(const std::vector<VipCount>& ladder) {
  const int vip = Game->playerDB->getVip();
  std::int64_t best = 0;
  for (const auto& [level, count] : ladder) {
    if (level <= vip) {
      best = count;
    } else if (count > best) {
      Game->rcgCom->showRcgTips(stringCfgCom.contentfmt("vip_prvge_buy1", level),
                                stringCfgCom.content("vip_prvge_buy2"));
      return;
    }
  }
  Game->tipMsg(stringCfgCom.content("buy_tips2"));
}

// --- for the home view ---

void GameCom::addDispEventAfterBat(const std::string& event, const engine::Value& data) {
  eventsAfterBattle_.emplace_back(event, data);
}

void GameCom::dispEventAfterBat() {
  // The list is emptied before the first event goes out, so a listener may add another without
  // disturbing this loop. That one waits for the next call.
  for (const auto& [event, data] : std::exchange(eventsAfterBattle_, {}))
    Game->dispatchCustomEvent(event, data);
}

void GameCom::clearMem() {
  // What has just closed is gone in the next frame.
  const auto forget = [] {
    engine::pictures().removeUnused();
    engine::skeletons().removeUnused();
  };
  engine::scheduler().after(0, {this, forget});
}
