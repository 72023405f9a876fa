/*
 * Holds the amounts of the player's currencies by attribute key and tells the game when one
 * changes. updateCurrency stores the new amount first, then queues a change event with the
 * scheduler and plays the sound of a loss. A gain outside the initial load is also reported to the
 * player and sent out as an event of its own at once. The price entry near the top lets general
 * price handling ask this store what is held and whether it is enough.
 */
#include "ui/role/CurrencyDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "data/AttrCom.h"
#include "data/TripleKind.h"
#include "engine/Engine.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/bow/BowDB.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Numbers.h"
#include "util/common_util/Sound.h"

using engine::Value;
using namespace E_CURRENCY_ATTR;

static const GameModule currencyDBModule("ui.role.CurrencyDB", &GameClass::currencyDB);

namespace {

void leadToCurrency(const Triple& price, const std::string&) {
  if (price.id == GOLD || price.id == DIAMOND || price.id == GOLD_AND_DIAMOND) {
    Game->rcgCom->showRcgTips();
  } else {
    Game->toolCom->openGainWayUI(price);
  }
}

void showCurrency(const Triple&, AttrData& data) {
  // Lifted to at least WHITE before it serves as an index into the icons and as the key of the
  // colour.
  data.quality = std::max<int>(data.quality, E_COLOR_TYPE::WHITE);
  data.quality_icon = E_COLOR_ICON[data.quality];
  data.name_color = ColorConfig.color(data.quality).value_or(WHITE);
}

const TripleEntry currenciesEntry(
    E_ROLE_ATTR_TYPE::ASSETS,
    {
        .held = [](int kind) { return Game->currencyDB->getCurrencyValueByType(kind); },
        .isEnough = [](const Triple& price) { return Game->currencyDB->isEnough(price.id, price.amount); },
        .whenShort = leadToCurrency,
        .show = showCurrency,
    });

struct Sounds {
  const char* gain;
  const char* cost;
};

/// The empty names stay silent.
Sounds soundsOf(int kind) {
  switch (kind) {
    case GOLD:
      return {"all_get_gold", "all_use_gold"};
    case SILVER:
      return {"all_get_silver", "all_use_silver"};
    case SEYEN:
      return {"all_get_seyen", ""};
    default:
      return {"", ""};
  }
}

void play(const std::string& sound) {
  if (!sound.empty()) common_util::playSoundByConfig(sound);
}

}  // namespace

void CurrencyDB::clear() {
  amounts_.clear();
  gainedSilver_ = 0;
}

void CurrencyDB::updateCurrency(int kind, std::int64_t amount, int source) {
  const std::string& key = AttrCom::getCurrencyAttrKey(kind);
  // A kind without a key is dropped before anything is stored or told.
  if (key.empty()) return;
  // Stores the new amount and hands back the old one. A key not seen before starts at 0, so a
  // first amount of 50 is a rise of 50.
  const std::int64_t before = std::exchange(amounts_[key], amount);
  const std::int64_t rise = amount - before;
  announceChange(kind, amount, before);
  if (rise < 0) play(soundsOf(kind).cost);
  // From 120 to 100 the rise is -20, which ends here after its sound. The initial load ends here
  // too, or the whole balance would be reported as a gain.
  if (rise <= 0 || source == E_SOURCE::INIT) return;

  // Counted before the list is asked, so silver from a source without a tip still joins the count.
  if (kind == SILVER) gainedSilver_ += rise;
  if (!AttrCom::isInSheildTipsList(source)) {
    const Triple gain{E_ROLE_ATTR_TYPE::ASSETS, kind, static_cast<double>(rise)};
    Game->attrCom->tellGain(source, gain, soundsOf(kind).gain);
  }
  Game->dispatchCustomEvent(
      GlobalEvent::ON_CURRENCY_ADD,
      Value::record(
          {{"type", E_ROLE_ATTR_TYPE::ASSETS}, {"sub_type", kind}, {"value", rise}, {"source", source}}));
}

/// Once a frame, whatever changes; it tells the first change.
void CurrencyDB::announceChange(int kind, std::int64_t amount, std::int64_t before) {
  // If gold and then silver change in one frame, the event names gold only. A listener that needs
  // the others has to ask for their amounts.
  if (std::exchange(isChangePending_, true)) return;
  const Value change = Value::record(
      {{"type", E_ROLE_ATTR_TYPE::ASSETS}, {"sub_type", kind}, {"value", amount}, {"old_value", before}});
  engine::realTimeScheduler().after(0, {this, [this, change] {
                                          // Cleared before the event goes out, so a change made by
                                          // a listener queues an event of its own.
                                          isChangePending_ = false;
                                          Game->dispatchCustomEvent(GlobalEvent::ON_CURRENCY_CHANGE, change);
                                        }});
}

std::int64_t CurrencyDB::getCurrencyValueByType(int kind) const {
  // The sum is not stored. Its two parts come back to this method with their own kinds.
  if (kind == GOLD_AND_DIAMOND) return getGoldAndDiamond();
  const auto found = amounts_.find(AttrCom::getCurrencyAttrKey(kind));
  return found == amounts_.end() ? 0 : found->second;
}

bool CurrencyDB::isEnough(int kind, double amount) const {
  // With 30 gold and 80 diamonds a price of 100 gold can be paid, but one of 100 diamonds cannot.
  return amount <= static_cast<double>(getCurrencyValueByType(kind == GOLD ? GOLD_AND_DIAMOND : kind));
}

AttrData CurrencyDB::getCurrencyDataByType(int kind, std::optional<double> amount) const {
  const auto held = static_cast<double>(getCurrencyValueByType(kind));
  // A given 0 is kept; the amount held is used only when none is given.
  AttrData data = Game->attrCom->getAttrData({E_ROLE_ATTR_TYPE::ASSETS, kind, amount.value_or(held)});
  data.num = common_util::unitConvert(data.i_num);
  return data;
}

std::int64_t CurrencyDB::getBowScore() const { return Game->bowDB->getLastRankScore(); }
