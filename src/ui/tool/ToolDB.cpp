/*
 * Keeps the bag's stacks by server id and derives from them the totals by type and the set of
 * types with enough chips to compose. A full list replaces everything and dispatches its event at
 * once; a change updates single stacks, gathers what grew and announces the refresh once for a
 * frame. Both go through recount, which must follow a change of stacks_, since totals_ and
 * composable_ are filled nowhere else. The static lookups read the config tables and follow chips
 * to the whole item and on to its companion or talisman.
 */
#include "ui/tool/ToolDB.h"

#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/ColorConfig.h"
#include "config/ItemConfig.h"
#include "config/RecoverConfig.h"
#include "config/TalismanStarChipsConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "engine/Engine.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/equip/EquipDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolType.h"
#include "util/common_util/Sound.h"

using engine::Value;

static const GameModule toolDBModule("ui.tool.toolDB", &GameClass::toolDB);

namespace {

void show(const Triple& triple, AttrData& data) {
  data.name = ItemConfig.name(triple.id);
  data.name_color = ToolDB::getToolNameColor(triple.id);
  data.quality_icon = ToolDB::getToolColorIcon(triple.id);
  const auto* row = ItemConfig.find(triple.id);
  // An item that the table lacks still gets a name, a color and a frame; the other fields keep
  // what data came with.
  if (!row) return;
  data.desc = row->desc;
  data.icon = ItemConfig.icon(triple.id);
  data.tiny_icon = row->tiny_icon;
  data.quality = static_cast<int>(row->color);
  data.precious = row->precious != 0;
  data.effect_ani = static_cast<int>(row->effect_ani);
  data.gain_type = row->gain_type;
  data.related_tool = row->related_tool;
  data.related_shop_id = row->related_shop_id;
  data.condition = row->condition;
}

void describe(const Triple& triple) {
  if (ToolDB::checkIsTalismanCard(triple.id)) {
    Game->talismanCom->openTalismanShareUI(ToolDB::getCardToTalismanId(triple.id));
  } else {
    Game->toolCom->openToolDescUI(triple);
  }
}

const TripleEntry toolsEntry(E_ROLE_ATTR_TYPE::TOOL,
                             {.held = [](int tid) { return Game->toolDB->getToolNum(tid); },
                              .describe = describe,
                              .show = show});

int colorOf(int tid) {
  const auto* row = ItemConfig.find(tid);
  return row ? static_cast<int>(row->color) : E_COLOR_TYPE::WHITE;
}

bool isOfKind(int tid, int type, int subtype) {
  const auto* row = ItemConfig.find(tid);
  return row && row->type == type && row->subtype == subtype;
}

/// What so many chips make.
struct Composition {
  int whole = 0;
  std::int64_t chips = 0;
};

std::optional<Composition> compositionOf(int tid) {
  const auto* row = ItemConfig.find(tid);
  // chip_compose needs two entries: the whole's id is the second value of the first one, and the
  // second one is the number of chips. A shorter row means that the item composes nothing.
  if (!row || row->chip_compose.size() < 2) return {};
  return Composition{row->chip_compose[0][1].toInt<int>(), row->chip_compose[1].toInt()};
}

/// What the server says about a stack, and what the table says about its type.
ToolData parseToolData(int tid, std::int64_t count, const Value& stack = {}) {
  ToolData data{.id = stack["id"].toInt(),
                .tool_tid = tid,
                .tool_num = count,
                .color = stack["color"].toInt<int>(colorOf(tid)),
                .time_can_use = stack["time_can_use"].toReal(),
                .tool_name = ItemConfig.name(tid),
                .icon = ItemConfig.icon(tid),
                .name_color = ToolDB::getToolNameColor(tid),
                .quality_icon = ToolDB::getToolColorIcon(tid)};
  if (const auto* row = ItemConfig.find(tid)) {
    data.tool_type = static_cast<int>(row->type);
    data.tool_subtype = static_cast<int>(row->subtype);
    data.page = static_cast<int>(row->page);
    data.order = static_cast<int>(row->sort);
    data.tool_desc = row->desc;
    data.condition = row->condition;
    data.effect_param = row->effect_param;
    data.gain_type = row->gain_type;
    data.related_tool = row->related_tool;
    data.related_shop_id = row->related_shop_id;
    // usebatch carries two flags: 0 is no batch, 1 a batch with batch_min, and 2 a batch without
    // it.
    data.use_in_bag = row->use_in_bag == 1;
    data.use_batch = row->usebatch > 0;
    data.batch_min = row->usebatch == 1;
  }
  return data;
}

ToolData parseStack(const Value& stack) {
  return parseToolData(stack["tid"].toInt<int>(), stack["num"].toInt(), stack);
}

}  // namespace

// --- what the server says ---

void ToolDB::clear() {
  stacks_.clear();
  totals_.clear();
  composable_.clear();
}

void ToolDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::tool_list) readBag(data["item_list"]);
  if (command == Cmd::update_tool) readChanges(data);
}

void ToolDB::readBag(const Value& items) {
  clear();
  for (const Value& stack : items.items()) stacks_[stack["id"].toInt()] = parseStack(stack);
  // Listeners may ask for totals, so these have to be ready before the event goes out.
  recount();
  Game->dispatchCustomEvent(GlobalEvent::ON_TOOL_UPDATE);
}

void ToolDB::readChanges(const Value& data) {
  std::vector<Gain> gains;
  for (const Value& stack : data["update_items"].items()) {
    // A new id makes an empty stack here, so before is 0 and the whole amount counts as gained.
    ToolData& own = stacks_[stack["id"].toInt()];
    // Has to be read before own is replaced: 3 growing to 5 is a gain of 2, while a drop to 1 adds
    // no entry.
    const std::int64_t before = own.tool_num;
    own = parseStack(stack);
    if (own.tool_num > before) gains.push_back({own.id, own.tool_tid, own.tool_num - before});
  }
  // Deleting comes after updating, so an id in both lists ends up gone.
  for (const Value& stack : data["del_items"].items()) stacks_.erase(stack["id"].toInt());
  recount();
  announceChange();
  const Value& source = data["source"];
  announceGains(gains, source.isNumber() ? std::optional(source.toInt<int>()) : std::nullopt);
}

void ToolDB::recount() {
  totals_.clear();
  // A type may lie in several stacks: 30 and 12 of one tid add up to 42.
  for (const auto& [id, stack] : stacks_) totals_[stack.tool_tid] += stack.tool_num;
  std::set<int> composable;
  for (const auto& [tid, total] : totals_) {
    if (isEnoughToCompose(tid, total)) composable.insert(tid);
  }
  // exchange stores the new set and returns the old one, so the notice goes out only if a type has
  // joined or left. composable is copied, not moved, since it is still needed for the comparison.
  if (std::exchange(composable_, composable) != composable) Game->notify(GlobalEvent::ON_COMPOSE_NUM_CHANGE);
}

/// Once a frame, however many pushes come.
void ToolDB::announceChange() {
  // The flag is already up when a refresh is waiting, so further pushes until then add nothing.
  if (std::exchange(isRefreshPending_, true)) return;
  engine::realTimeScheduler().after(0, {this, [this] {
                                          // Lowered before the events, so a change that a listener
                                          // causes can schedule the next refresh.
                                          isRefreshPending_ = false;
                                          Game->dispatchCustomEvent(GlobalEvent::ON_TOOL_UPDATE);
                                          Game->notify(Cmd::update_tool);
                                        }});
}

void ToolDB::announceGains(const std::vector<Gain>& gains, std::optional<int> source) {
  // A push without a source, or with one that checkShowGetGoodsView accepts, gives neither tips
  // nor the event.
  if (gains.empty() || !source || AttrCom::checkShowGetGoodsView(*source)) return;
  Value::List list;
  for (const Gain& gain : gains) {
    list.push_back(Value::record({{"id", gain.id}, {"tool_tid", gain.tid}, {"tool_num", gain.count}}));
    // Skips just the tip; the gain is already in the list for ON_TOOL_ADD.
    if (AttrCom::isInSheildTipsList(source)) continue;
    Game->attrCom->tellGain(*source, tools(gain.tid, gain.count), "all_get_item");
  }
  Game->dispatchCustomEvent(
      GlobalEvent::ON_TOOL_ADD,
      Value::record({{"type", E_ROLE_ATTR_TYPE::TOOL}, {"list", list}, {"source", *source}}));
}

// --- what the player has ---

std::int64_t ToolDB::getToolNum(int tid) const {
  const auto found = totals_.find(tid);
  return found == totals_.end() ? 0 : found->second;
}

ToolData ToolDB::getToolDataByTid(int tid, std::optional<std::int64_t> count) const {
  // Built from the table, so what the server said of a single stack, such as time_can_use, isn't
  // in it.
  ToolData data = parseToolData(tid, count.value_or(getToolNum(tid)));
  data.id = getToolSidByTid(tid).value_or(0);
  return data;
}

const ToolData* ToolDB::getToolDataById(std::int64_t id) const {
  const auto found = stacks_.find(id);
  return found == stacks_.end() ? nullptr : &found->second;
}

std::optional<std::int64_t> ToolDB::getToolSidByTid(int tid) const {
  // With several stacks of the type this finds the lowest id, since stacks_ is sorted by it.
  const auto found = std::find_if(stacks_.begin(), stacks_.end(),
                                  [tid](const auto& stack) { return stack.second.tool_tid == tid; });
  return found == stacks_.end() ? std::nullopt : std::optional(found->first);
}

std::vector<ToolData> ToolDB::getToolListByPage(int page) const {
  std::vector<ToolData> list;
  for (const auto& [id, stack] : stacks_) {
    if (page == 0 || stack.page == page) list.push_back(stack);
  }
  const auto place = [](const ToolData& tool) {
    // false sorts before true, hence the negation puts usable items first. The stack id comes last
    // to settle ties between stacks of one type.
    return std::tuple(!tool.use_in_bag, tool.order, tool.tool_tid, tool.id);
  };
  std::sort(list.begin(), list.end(),
            [&](const ToolData& a, const ToolData& b) { return place(a) < place(b); });
  return list;
}

// --- types of items ---

std::string ToolDB::getToolName(int tid) { return ItemConfig.name(tid); }

std::string ToolDB::getToolIcon(int tid) { return ItemConfig.icon(tid); }

engine::Color ToolDB::getToolNameColor(int tid) {
  const int color = colorOf(tid);
  // A color outside WHITE to DARKGRAY counts as white, and a key that ColorConfig lacks gives the
  // constant WHITE.
  const bool isKnown = color >= E_COLOR_TYPE::WHITE && color <= E_COLOR_TYPE::DARKGRAY;
  return ColorConfig.color(E_TYPE_FOR_COLOR::TOOL * 10 + (isKnown ? color : E_COLOR_TYPE::WHITE))
      .value_or(WHITE);
}

const std::string& ToolDB::getToolColorIcon(int tid) {
  const std::string& frame = E_COLOR_ICON[colorOf(tid)];
  return frame.empty() ? E_COLOR_ICON[E_COLOR_TYPE::WHITE] : frame;
}

bool ToolDB::isCanUseInBag(int tid) { return ItemConfig.use_in_bag(tid) == 1; }

bool ToolDB::isCanUseBatch(int tid) { return ItemConfig.usebatch(tid) > 0; }

bool ToolDB::isBatchMin(int tid) { return ItemConfig.usebatch(tid) == 1; }

bool ToolDB::isShowComposeInBag(int tid) { return ItemConfig.show_merge(tid) == 1; }

// Tried in order: the rename card, the exchange, then a refusal when a RECOVER effect meets a
// value that is already full. ToolCom::useTool runs the result instead of sending a use request.
std::function<void()> ToolDB::getUseToolFunc(int tid) const {
  constexpr int kRenameCard = 10001;
  if (tid == kRenameCard) return [] { Game->playerCom->openRoleChangeNameUI(); };
  if (isOfKind(tid, E_TOOL_TYPE::UNIVERSAL, 1)) return [tid] { Game->toolCom->openToolExchangeUI(tid); };
  std::function<void()> refuse;
  for (const Triple& effect : ItemConfig.effect_param(tid)) {
    if (effect.type != E_ROLE_ATTR_TYPE::RECOVER) continue;
    const auto* recover = RecoverConfig.find(effect.id);
    // At a limit of 100 a value of 100 refuses and 99 lets the item through. With several full
    // values the tip names the last one.
    if (!recover || Game->playerDB->getRoleRecoverValue(effect.id) < recover->limit) continue;
    refuse = [effect] {
      Game->tipMsg(stringCfgCom.contentfmt("tool_tips_4", Game->attrCom->getName(effect)));
    };
  }
  return refuse;
}

// --- what chips make ---

bool ToolDB::isEnoughToCompose(int tid, std::int64_t count) {
  const auto composition = compositionOf(tid);
  return composition && composition->chips <= count;
}

std::int64_t ToolDB::getComposeCost(int tid) {
  // A row in the star chips table wins over chip_compose. The floor of 1 covers items in neither,
  // since useTool divides by the result.
  const auto* forStar = TalismanStarChipsConfig.find(tid);
  const std::int64_t chips = forStar ? forStar->need_num : compositionOf(tid).value_or(Composition()).chips;
  return std::max<std::int64_t>(chips, 1);
}

bool ToolDB::checkCanComposeRed(int page) const {
  return std::any_of(composable_.begin(), composable_.end(),
                     [page](int tid) { return page == 0 || ItemConfig.page(tid) == page; });
}

bool ToolDB::checkHasTalismanCanCombine() const {
  const auto& ids = TalismanStarChipsConfig.getIds();
  // Star chips are counted here because composable_ knows only what chip_compose makes.
  return std::any_of(ids.begin(), ids.end(),
                     [this](std::int64_t id) {
                       return getToolNum(static_cast<int>(id)) >= TalismanStarChipsConfig.need_num(id);
                     }) ||
         Game->talismanDB->checkHasTalismanCanCombine();
}

int ToolDB::getToolRedNum() const {
  // A yes or no rather than a count: the result is 1 however many things wait.
  const bool isRed =
      Game->equipDB->checkEquipToolRedDot() || checkHasTalismanCanCombine() || checkCanComposeRed(0);
  return isRed ? 1 : 0;
}

// --- companions and talismans behind items ---

bool ToolDB::isAttendantCard(const Triple& triple) {
  return triple.type == E_ROLE_ATTR_TYPE::TOOL &&
         isOfKind(triple.id, E_TOOL_TYPE::ATTENDANT, E_TOOL_ATTENDANT_SUBTYPE::CARD);
}

int ToolDB::getCardToAttendantId(int tid) {
  const auto* row = ItemConfig.find(tid);
  // Only a first effect of type ATTENDANT counts, so other items give 0, which
  // getItemToAttendantId takes as the cue to try them as chips.
  const bool isCard =
      row && !row->effect_param.empty() && row->effect_param.front().type == E_ROLE_ATTR_TYPE::ATTENDANT;
  return isCard ? row->effect_param.front().id : 0;
}

int ToolDB::getChipToAttendantId(int tid) {
  const auto composition = compositionOf(tid);
  // Two steps: the chip's tid leads to the whole card, and the card's first effect to the
  // companion.
  return composition ? getCardToAttendantId(composition->whole) : 0;
}

int ToolDB::getItemToAttendantId(int tid) {
  const int attendant = getCardToAttendantId(tid);
  return attendant > 0 ? attendant : getChipToAttendantId(tid);
}

int ToolDB::getAttendantCardId(int attendant) {
  // The way back goes from companion to chip to card. A chip that composes nothing gives 0 from
  // the empty Composition.
  return compositionOf(static_cast<int>(BaseAttendantConfig.chip_id(attendant)))
      .value_or(Composition())
      .whole;
}

bool ToolDB::checkIsTalismanCard(int tid) {
  return isOfKind(tid, E_TOOL_TYPE::ATTENDANT, E_TOOL_ATTENDANT_SUBTYPE::TALISMAN_CARD);
}

int ToolDB::getCardToTalismanId(int tid) {
  const auto* row = ItemConfig.find(tid);
  // Takes the first effect's id whatever its type, unlike getCardToAttendantId, so the kind has to
  // be checked beforehand, as describe does.
  return row && !row->effect_param.empty() ? row->effect_param.front().id : 0;
}

bool ToolDB::checkIsTalismanChip(int tid) {
  return isOfKind(tid, E_TOOL_TYPE::ATTENDANT, E_TOOL_ATTENDANT_SUBTYPE::TALISMAN_CHIP);
}

int ToolDB::getTalismanIdByChipId(int tid) {
  const auto composition = compositionOf(tid);
  return composition ? getCardToTalismanId(composition->whole) : 0;
}

bool ToolDB::checkIsTalismanSpirit(int tid) {
  return isOfKind(tid, E_TOOL_TYPE::ATTENDANT, E_TOOL_ATTENDANT_SUBTYPE::TALISMAN_SPIRIT);
}
