/*
 * Shows the chest of one slot with its name, four possible rewards, its time left and a single
 * button whose meaning depends on the state. The window keeps the slot number, not the chest, and
 * asks taskDB again at each step, because the chest can change or go while the window stands.
 * showOffer words the button once a second and open acts on the same tests in a matching order:
 * claim a finished chest, pay while some chest is opening, else start this one. A change to one of
 * the two methods needs the same change in the other.
 */
#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/CultivatedChestConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/slgAward/ChestLook.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Numbers.h"

namespace action = engine::action;
using common_util::unitConvert;
using engine::get;
using engine::Widget;

namespace {

/// What a chest may hold, and how it is opened.
class CCSlgBoxopen : public UIer {
 public:
  CCSlgBoxopen(int slot, std::optional<float> x);

 private:
  void onSecondEvent() override { showOffer(); }
  void appear(std::optional<float> x);
  void showRewards(int chest);
  void showReward(const char* cell, Triple reward, const std::vector<std::int64_t>& range = {});
  void showOffer();
  void open();
  void buy(const ChestSlot& chest);

  int slot_;
};

CCSlgBoxopen::CCSlgBoxopen(int slot, std::optional<float> x)
    : UIer("CCSlgBoxopen", Game->taskCom), slot_(slot) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/slg/slgAward/CCSlgBoxopen.csb");
  bindWidgetList(*root_, {{"panMain/btnOpen", {this, [this] { open(); }}}});
  appear(x);
  // An empty slot leaves the window as loaded: no rewards, no redraws and no ticking.
  const ChestSlot* chest = Game->taskDB->getSlgAwardBox(slot);
  if (!chest) return;
  writeChestName(get<engine::Text>(*root_, "panMain/txtName"), chest->tid);
  showRewards(chest->tid);
  if (const auto casket = addCasket(get<Widget>(*root_, "panMain/panSpine"))) {
    casket->playSeq({chestAnimation(chest->tid, "go"), chestAnimation(chest->tid, "stand")}, {}, true);
  }
  showOffer();
  // A claim ends here: open sends the request and leaves the window standing, and the chest list
  // that comes back without this chest closes it.
  const auto closeWithChest = [this] {
    if (!Game->taskDB->getSlgAwardBox(slot_)) destroy();
  };
  redrawOn({{{Cmd::chest_list}, closeWithChest}});
  scheduleUpdate();
}

// The x is in world coordinates and is optional; without it the pointer is hidden. The window
// starts invisible, waits 0.08 seconds and fades in over 0.2, so it stands in full after 0.28.
void CCSlgBoxopen::appear(std::optional<float> x) {
  constexpr double kPause = 0.08;
  constexpr double kFade = 0.2;
  Widget& window = get<Widget>(*root_, "panMain");
  Widget& pointer = get<Widget>(window, "imgPointer");
  pointer.setVisible(x.has_value());
  // Converted because the pointer is placed in the window's own coordinates; just the x of the
  // result is used.
  if (x) pointer.setPositionX(window.convertToNode({*x, 0}).x);
  window.setOpacity(0);
  window.runAction(action::sequence({action::delay(kPause), action::fadeIn(kFade)}));
}

// --- what it may hold ---

void CCSlgBoxopen::showRewards(int chest) {
  // The row is used without a test, so the chest's key must exist in CultivatedChestConfig.
  const CultivatedChestConfigRow& row = *CultivatedChestConfig.find(chest);
  showReward("item1", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER}, row.silver_award);
  showReward("item2", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT}, row.soul_fire_award);
  showReward("item3", tripleOf(row.drop3));
  // The fourth reward is drop4 unless an activity replaces it. The first listed content that has
  // an award and is open wins: if the first has no award, the second is closed and the third is
  // open, the third's first award is shown. Without the break a later one would overwrite it.
  Triple last = tripleOf(row.drop4);
  for (const std::int64_t content : row.act_content_id) {
    const auto& award = ActivityContentConfig.award(content);
    if (award.empty() || !Game->actCom->isAcContentOpen(static_cast<int>(content))) continue;
    last = award.front();
    break;
  }
  showReward("item4", last);
}

// Shows the kind of reward, not a fixed amount, so the amount is set to 1 on the method's own
// copy. A range needs both ends; with fewer than two values the cell keeps its range text
// untouched, as for the third and fourth rewards.
void CCSlgBoxopen::showReward(const char* cell, Triple reward, const std::vector<std::int64_t>& range) {
  reward.amount = 1;
  Widget& shown = addToolAttr(get<Widget>(get<Widget>(*root_, "panMain/panAward"), cell), reward);
  if (range.size() < 2) return;
  write(shown, {{"txtRange", engine::formatText("%s~%s", unitConvert(range[0]), unitConvert(range[1]))}});
}

// --- how it is opened ---

void CCSlgBoxopen::showOffer() {
  // The chest may have been claimed or moved since the last second; then the old text simply
  // stays.
  const ChestSlot* chest = Game->taskDB->getSlgAwardBox(slot_);
  if (!chest) return;
  // Concerns the whole set of slots, not this one. If another chest is opening and this one waits,
  // the window shows tips3 and a price; with this one opening, tips4 and a price; with none
  // opening, tips2 and no price.
  const bool isBusy = Game->taskDB->isOpeningSlgAwardBox();
  const bool costsGold = isBusy && !chest->isComplete();
  const char* const title = chest->isComplete()  ? "slg_award_box_tips5"
                            : chest->isOpening() ? "slg_award_box_tips4"
                            : isBusy             ? "slg_award_box_tips3"
                                                 : "slg_award_box_tips2";
  setTitleString(get<Widget>(*root_, "panMain/btnOpen"), stringCfgCom.content(title));
  get<Widget>(*root_, "panMain/panGold").setVisible(costsGold);
  write(*root_, {{"panMain/panGold/txt", std::to_string(chest->getCostGold())},
                 {"panMain/txtTime", stringCfgCom.contentfmt("slg_award_box_tips7",
                                                             TimeEx::Get24FormatStr(chest->getLeftTime()))}});
}

// Claiming and starting go out directly, while paying first asks the player.
void CCSlgBoxopen::open() {
  constexpr double kAnswer = 0.1;
  const ChestSlot* chest = Game->taskDB->getSlgAwardBox(slot_);
  if (!chest) return;
  if (chest->isComplete()) return Game->taskCom->reqOPSlgAwardBox(chest->id, chest->tid, ChestAction::claim);
  if (Game->taskDB->isOpeningSlgAwardBox()) return buy(*chest);
  Game->taskCom->reqOPSlgAwardBox(chest->id, chest->tid, ChestAction::start);
  // Starting does not wait for the server's reply; the window leaves after a tenth of a second.
  doSthDelay({this, [this] { destroy(); }}, kAnswer);
}

void CCSlgBoxopen::buy(const ChestSlot& chest) {
  // Worked out anew at each call, since the price can change while the question is on the screen.
  // A chest that has gone costs 0.
  const auto cost = [this] {
    const ChestSlot* now = Game->taskDB->getSlgAwardBox(slot_);
    return now ? static_cast<double>(now->getCostGold()) : 0;
  };
  // Id and kind are copied because the reference passed in points to a chest in the store, which
  // may be gone by the time the player agrees.
  const auto send = [this, id = chest.id, tid = chest.tid] {
    Game->taskCom->reqOPSlgAwardBox(id, tid, ChestAction::buy);
    destroy();
  };
  // The question holds for one particular chest. Comparing the id catches another chest that has
  // come into the same slot, and a chest that finished meanwhile no longer needs paying for.
  const auto isStillShut = [this, id = chest.id] {
    const ChestSlot* now = Game->taskDB->getSlgAwardBox(slot_);
    return now && now->id == id && !now->isComplete();
  };
  Game->taskCom->ask(this, {.holds = isStillShut,
                            .text = [cost] { return stringCfgCom.contentfmt("slg_award_box_tips6", cost()); },
                            .cost =
                                [cost] {
                                  return std::vector<Triple>{
                                      {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, cost()}};
                                },
                            .send = send});
}

}  // namespace

static const ScreenEntry ccSlgBoxopenEntry("ui.slg.slgAward.CCSlgBoxopen", "CCSlgBoxopen",
                                           [] { Game->taskCom->openSlgBoxopen(2); });

void TaskCom::openSlgBoxopen(int slot, std::optional<float> x) {
  std::make_shared<CCSlgBoxopen>(slot, x)->addToScene();
}
