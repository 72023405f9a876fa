/*
 * Turns triples of type, id and amount into what players read, and decides when a gain is told.
 * Display data comes from a shared table row first, then from the kind's own function. Gains that
 * a screen has asked for wait in keptGains_ until BaseCom, once the reply has come, drops them or
 * has them told as toasts. A toast for a triple enters dueGains_ first, so that later gains of the
 * same thing add to it until it shows. The rest looks up record names and works out costs.
 */
#include "data/AttrCom.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "GameClass.h"
#include "config/AttrTransConfig.h"
#include "config/BreachConfig.h"
#include "config/ColorConfig.h"
#include "data/LogicCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "engine/core/Log.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/perform/PerformMgr.h"
#include "ui/role/CurrencyDB.h"
#include "util/common_util/Colors.h"
#include "util/common_util/Sound.h"

static const GameModule attrComModule("data.AttrCom", &GameClass::attrCom);

// --- how things show ---

AttrData AttrCom::getAttrData(const Triple& triple) const {
  AttrData data{.m_type = triple.type,
                .sub_type = triple.id,
                .i_num = triple.amount,
                .num = engine::Value(triple.amount).print(),
                .name_color = ColorConfig.color(E_COLOR_TYPE::WHITE).value_or(WHITE)};
  const TripleKind& kind = tripleKind(triple.type);
  // The key packs both numbers: type 3 with id 25 gives 3025. Ids have to stay below 1000, since
  // type 3 with id 1000 would give 4000, the key of type 4 with id 0.
  const std::int64_t key = getAttrKey(triple.type, triple.id);
  if (const auto* row = AttrTransConfig.find(key)) {
    data.name = row->name;
    data.desc = row->desc;
    data.icon = AttrTransConfig.icon(key);
    data.tiny_icon = row->tiny_icon;
    data.quality = static_cast<int>(row->quality);
    data.precious = row->precious != 0;
    data.effect_ani = static_cast<int>(row->effect_ani);
    data.gain_type = row->gain_type;
    data.related_tool = row->related_tool;
    data.related_shop_id = row->related_shop_id;
  } else if (!kind.show) {
    // A kind with a show of its own may do without a row, so a missing one is logged just for the
    // others.
    AttrTransConfig.name(key);  // logs that it is missing
  }
  // Without a row the quality is still 0 here. The frame is chosen before the kind's show runs, so
  // a show that changes the quality has to set quality_icon as well.
  data.quality_icon = E_COLOR_ICON[data.quality];
  if (kind.show) kind.show(triple, data);
  return data;
}

// --- names in the player's record ---

namespace {

/// Gains with these sources get no floating tip.
const std::set<int> E_SHEILD_TIPS_LIST{
    E_SOURCE::INIT,
    E_SOURCE::ACK_DUP,
    E_SOURCE::ACK_HARD_DUP,
    E_SOURCE::ACK_ELI_DUP,
    E_SOURCE::BOSS_KILL,
    E_SOURCE::BOW_BATTLE,
    E_SOURCE::BOSS,
    E_SOURCE::TRAVEL_DICE,
    E_SOURCE::TRAVEL,
    E_SOURCE::SOURCE_RECOVER,
    E_SOURCE::FIGHT_CHANGE,
    E_SOURCE::FISH_PACKAGE,
    E_SOURCE::DRAW_CARD,
    E_SOURCE::QUICK_FIGHT,
    E_SOURCE::LOTTERY_ACT,
    E_SOURCE::INTERACTION_EVENT,
    E_SOURCE::DAILY_DUNGEON,
    E_SOURCE::BOW_SS,
    E_SOURCE::ACT_JU,
    E_SOURCE::GHOST_DUP,
    E_SOURCE::MONSTER_WIPE,
    E_SOURCE::SOURCE_MK_MON_FAST,
    E_SOURCE::SOURCE_LUNDAO_ACK,
    E_SOURCE::SLG_AWARD_BOX,
    E_SOURCE::SLG_MAP_TREASURE,
    E_SOURCE::SLG_MAP_TREASURE_BOX,
};

using Keys = std::map<int, std::string>;

// The texts are matched letter by letter and don't follow from the constants: TALISMAN_XINCHEN is
// kept as xing_chen. Respelling one loses the value behind it.
const Keys kCurrencyKeys{
    {E_CURRENCY_ATTR::GOLD, "gold"},
    {E_CURRENCY_ATTR::SILVER, "silver"},
    {E_CURRENCY_ATTR::SEYEN, "seyen"},
    {E_CURRENCY_ATTR::ACHIEVE, "achieve"},
    {E_CURRENCY_ATTR::SPIRIT_STONE, "spirit_stone"},
    {E_CURRENCY_ATTR::BOW_SCORE, "bow_score"},
    {E_CURRENCY_ATTR::FIRE_SPIRIT, "fire_spirit"},
    {E_CURRENCY_ATTR::LEAF, "leaf"},
    {E_CURRENCY_ATTR::FETTER, "fetter"},
    {E_CURRENCY_ATTR::BOW_SS_SCORE, "bow_ss_score"},
    {E_CURRENCY_ATTR::DIAMOND, "diamond"},
    {E_CURRENCY_ATTR::GOLD_AND_DIAMOND, "gold_and_diamond"},
    {E_CURRENCY_ATTR::TALISMAN_XINCHEN, "xing_chen"},
    {E_CURRENCY_ATTR::SPIRIT_CRYSTAL, "spirit_crystal"},
    {E_CURRENCY_ATTR::ASSESTS_14, "assests14"},
    {E_CURRENCY_ATTR::ASSESTS_15, "assests15"},
    {E_CURRENCY_ATTR::ASSESTS_16, "assests16"},
    {E_CURRENCY_ATTR::ASSESTS_17, "assests17"},
    {E_CURRENCY_ATTR::ASSESTS_18, "assests18"},
    {E_CURRENCY_ATTR::ASSESTS_19, "assests19"},
    {E_CURRENCY_ATTR::ASSESTS_20, "assests20"},
};

const Keys kFightKeys{
    {E_FIGHT_ATTR::HP, "hp"},
    {E_FIGHT_ATTR::ATK, "atk"},
    {E_FIGHT_ATTR::DEF, "def"},
    {E_FIGHT_ATTR::MDF, "mdf"},
    {E_FIGHT_ATTR::UPPER_HAND, "upper_hand"},
    {E_FIGHT_ATTR::CRTICAL_RATE, "crtical_rate"},
    {E_FIGHT_ATTR::CRIT_DAM, "crt_dam"},
    {E_FIGHT_ATTR::ATTR_P_CRIT, "attr_p_crit"},
    {E_FIGHT_ATTR::BLOCK_RATE, "block_rate"},
    {E_FIGHT_ATTR::DODGE_RATE, "dodge_rate"},
    {E_FIGHT_ATTR::ATTR_P_BLOCK_RATE, "p_block_rate"},
    {E_FIGHT_ATTR::HIT, "hit"},
    {E_FIGHT_ATTR::RAGE, "rage"},
    {E_FIGHT_ATTR::DAM_LEVEL, "dam_level"},
    {E_FIGHT_ATTR::RESIST_LEVEL, "resist_level"},
};

const Keys kPlayerKeys{
    {E_ROLE_ATTR::VIP, "vip"},
    {E_ROLE_ATTR::VIP_EXP, "vip_exp"},
    {E_ROLE_ATTR::DUP_PROCESS, "dup_process"},
};

/// Both the player and the fight attributes have these.
const Keys kBaseKeys{
    {E_BASE_ATTR::LV, "level"},    {E_BASE_ATTR::EXP, "exp"},       {E_BASE_ATTR::POWER, "power"},
    {E_BASE_ATTR::DH_ID, "dh_id"}, {E_BASE_ATTR::DH_EXP, "dh_exp"},
};

// Searches the tables in the given order and the first hit wins, so a number in both a special
// table and kBaseKeys gets the special name. The reference returned points into a table or to the
// static empty text, which both outlive the call.
const std::string& keyIn(std::initializer_list<const Keys*> tables, int subtype, const char* operation) {
  for (const Keys* keys : tables) {
    if (const auto found = keys->find(subtype); found != keys->end()) return found->second;
  }
  static const std::string none;
  engine::printInfo("%s: there is no value %d", operation, subtype);
  return none;
}

}  // namespace

const std::string& AttrCom::getCurrencyAttrKey(int subtype) {
  return keyIn({&kCurrencyKeys}, subtype, "getCurrencyAttrKey");
}

const std::string& AttrCom::getFightAttrKey(int subtype) {
  return keyIn({&kFightKeys, &kBaseKeys}, subtype, "getFightAttrKey");
}

const std::string& AttrCom::getPlayerAttrKey(int subtype) {
  return keyIn({&kPlayerKeys, &kBaseKeys}, subtype, "getPlayerAttrKey");
}

// --- gains ---

bool AttrCom::checkShowGetGoodsView(int source) {
  using namespace E_SOURCE;
  static const std::set<int> sources{
      PRAY,
      SHOW_ITEM,
      USE_IETM,
      TASK,
      DUP_BOX,
      DUP_HAND,
      FURNACE,
      VIP_GIFT,
      ACTIVITY_AWARD,
      SOURCE_ACTIVITY_LOGIN,
      RMB_GIFT,
      POINT_BOX,
      TALISMAN_REBORD,
      FRIEND_CHIP,
      GOT_MANA,
      ATTENDANT_REBORN,
      TALISMAN_CHIP_EXCHANGE,
      EQUIP_DECOM,
      DAILY_SIGN,
      ACTIVITY_SEVEN,
      GHOST_FIRST_PASS,
      INVESTMENT_ACT,
      CHIP_COMPOSE,
      TALISMAN_DECOMPOSE,
      SOURCE_LUNDAO_ACK,
      SLG_TREASURE_BOX,
      QUICK_FIGHT,
      SLG_AWARD_LEVY,
      SGL_AWARD_PRISE,
      SOURCE_LEAGUE_GIFT_OPEN,
      SLG_MAP_TREASURE,
      SLG_MAP_TREASURE_BOX,
  };
  return sources.contains(source);
}

bool AttrCom::isInSheildTipsList(std::optional<int> source) {
  // A gain without a source gets no tip, nor does one that the reward pop-up shows, which would
  // tell it twice. QUICK_FIGHT, for example, stands in both lists, so taking it out of one doesn't
  // bring its tip back.
  return !source || checkShowGetGoodsView(*source) || E_SHEILD_TIPS_LIST.contains(*source);
}

void AttrCom::showGetToolTip(const Triple& gain) const {
  const AttrData data = getAttrData(gain);
  const std::string color = common_util::colorToString(data.name_color);
  Game->tipMsg(stringCfgCom.contentfmt("common_get_tip", color, data.name, data.num));
}

void AttrCom::tellGain(int source, const engine::Callback& tip) const {
  if (source == E_SOURCE::LOTTERY && Game->actCom->isLotteryRolling()) {
    Game->actCom->onLotteryStop(tip);
  } else {
    Game->logicCom->addCmd({Game->pfmMgr, [] { return !Game->pfmMgr->isLockMsg(); }}, tip);
  }
}

void AttrCom::tellGain(int source, const std::string& toast) const {
  tellGain(source, engine::Callback{this, [toast] { Game->tipMsg(toast); }});
}

// Merges gains of the same type and id into one toast. If 100 of a thing are due and 50 more come
// before the toast runs, the second call adds to the entry and returns, and the one toast tells
// 150. The source and sound of the first call stand; those of the later one go unused.
void AttrCom::tellGain(int source, const Triple& gain, const std::string& sound) {
  const auto isSame = [type = gain.type, id = gain.id](const Triple& due) {
    return due.type == type && due.id == id;
  };
  // Has to be read before addTriples, after which the entry exists in any case and no toast would
  // be queued.
  const bool isDue = std::ranges::any_of(dueGains_, isSame);
  addTriples(dueGains_, {gain});
  if (isDue) return;
  const auto tell = [this, isSame, sound] {
    // Looked up when the toast runs, as the amount may have grown and the vector may have moved
    // its entries since.
    const auto due = std::ranges::find_if(dueGains_, isSame);
    if (due == dueGains_.end()) return;  // he has logged out meanwhile
    if (!sound.empty()) common_util::playSoundByConfig(sound);
    showGetToolTip(*due);
    // Taking the entry out lets the next gain of this thing queue a toast of its own. It comes
    // after the tip, which still reads the entry.
    dueGains_.erase(due);
  };
  tellGain(source, engine::Callback{this, tell});
}

void AttrCom::keepGains(int source, const std::vector<Triple>& gains) {
  // Nobody asks for the first four, and what a draw brings stands in its answer.
  static const std::set<int> others{E_SOURCE::INIT, E_SOURCE::SOURCE_RECOVER, E_SOURCE::FIGHT_CHANGE,
                                    E_SOURCE::BOSS, E_SOURCE::DRAW_CARD};
  if (!others.contains(source)) addTriples(keptGains_, gains);
}

void AttrCom::tellKeptGains() { tellGains(std::exchange(keptGains_, {})); }

void AttrCom::tellGains(const std::vector<Triple>& gains) {
  for (const Triple& gain : gains) {
    // Things without a name are skipped, as the toast would have nothing to call them. With INIT
    // as the source the toasts don't wait for a lottery wheel.
    if (!getName(gain).empty()) tellGain(E_SOURCE::INIT, gain);
  }
}

// --- costs ---

bool AttrCom::isBreakNeed(const Triple& triple) const {
  const auto costsSuch = [&](int attendant) {
    const int breach = Game->attendantDB->getAttendantDataByTid(attendant)->breach;
    const auto* row = BreachConfig.findStep(attendant, breach);
    return row && std::ranges::any_of(row->consume, [&](const Triple& cost) {
             return cost.type == triple.type && cost.id == triple.id;
           });
  };
  const auto& lineup = Game->deployDB->getDeployListByType(E_DEPLOY_TYPE::ATTENDANT).pos;
  // Empty places in the lineup hold 0 and are passed over before the lookup, whose result is used
  // without a check for null.
  return std::any_of(lineup.begin(), lineup.end(),
                     [&](int attendant) { return attendant != 0 && costsSuch(attendant); });
}

// With 300 gold, a cost of 500 gold becomes 300 gold and 200 diamonds, one diamond for each
// missing gold. Without any gold the gold entry stays, with the amount 0. The list is a copy, so
// the caller's keeps its amounts.
std::vector<Triple> AttrCom::getTransferList(std::vector<Triple> costs) const {
  const auto gold = static_cast<double>(Game->currencyDB->getGold());
  double missing = 0;
  for (Triple& cost : costs) {
    if (cost.type != E_ROLE_ATTR_TYPE::ASSETS || cost.id != E_CURRENCY_ATTR::GOLD || cost.amount <= gold)
      continue;
    missing += cost.amount - gold;
    cost.amount = gold;
  }
  if (missing > 0) costs.push_back({E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, missing});
  return costs;
}
