/*
 * Fills the cells of the lineup panel and of the candidate lists, and turns taps and drags on them
 * into changes of one `DelegateDeploy`. The show methods read that lineup and its rules, choose
 * which parts of a cell are visible, and bind closures that hold copies of what they need. A tap
 * ends in `describeSkill`, `tap` or a take-out method; a drag goes from `dragOf` through the drag
 * layer to `drop`, which finds the place under the finger. Changes end with `onChange_`, and since
 * these handlers redraw no cell themselves, showing the new state is up to whoever gave that
 * callback.
 */
#include "ui/deploy/DeployCards.h"

#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/SkillCard.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetLooks.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/deploy/DeployCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanCard.h"

using engine::Callback;
using engine::get;
using engine::Text;
using engine::Vec2;
using engine::Widget;

namespace {

// Places count from 1 and containers from 0, so place 1 reads index 0. The range isn't checked:
// place 0 would wrap round to a huge index, so callers must rule it out first.
template <class Places>
auto at(const Places& places, int place) {
  return places[static_cast<std::size_t>(place - 1)];
}

/// The last of the places, from 1, that has this point; 0 for none.
int findPlace(const std::vector<Widget*>& places, Vec2 point) {
  // Counting down lets the higher number win where two places overlap, and leaves 0 free to mean a
  // miss.
  for (int place = static_cast<int>(places.size()); place > 0; --place) {
    // A hidden place takes no drop, even when the point lies within its bounds.
    if (at(places, place)->isShow() && at(places, place)->contains(point)) return place;
  }
  return 0;
}

/// For the finger, without what belongs to the place of the model.
template <class Show>
std::shared_ptr<engine::Node> copyCard(const Widget& model, Show show) {
  const auto copy = cloneAndBind(model);
  // With the anchor in the middle, the position of the copy is that of its centre.
  copy->setAnchorPoint({0.5F, 0.5F});
  show(*copy);
  get<Widget>(*copy, "panTouch").setVisible(false);
  return copy;
}

}  // namespace

// `panel` and `lineup` are kept as references and must outlive this object. The places are
// collected once, here, so cells added to the panel later would not be seen. `drag_` gets its
// value in the class, which is why the body can already add it.
DeployCards::DeployCards(Widget& panel, DelegateDeploy& lineup, Callback onChange)
    : panel_(panel),
      lineup_(lineup),
      onChange_(std::move(onChange)),
      positions_(engine::family<Widget>(panel, "panItem_")),
      slots_(engine::family<Widget>(panel, "panTalismanView/itemTalisman_")) {
  panel.addChild(drag_, 1);
}

// --- the lineup ---

void DeployCards::showPositions() {
  for (int position = 1; position <= std::ssize(positions_); ++position) {
    showPosition(*at(positions_, position), position);
  }
}

// An open position with a companion shows the card. One without a companion shows the lock panel,
// with `labSelected` if it is open and `imgLock` if it is closed. The lineup's list needs an entry
// for each cell, because `at` doesn't check.
void DeployCards::showPosition(Widget& cell, int position) {
  const bool isOpen = lineup_.rules().isPositionOpen(position);
  const AttendantPtr companion = lineup_.getAttendantDataById(at(lineup_.getDeployAttendantList(), position));
  get<Widget>(cell, "panLock").setVisible(!companion);
  get<Widget>(cell, "panLock/imgLock").setVisible(!isOpen);
  get<Widget>(cell, "panLock/labSelected").setVisible(isOpen);
  write(cell, {{"panLock/imgLock/labCondition", lineup_.rules().getPositionCondition(position)}});
  auto& card = get<Widget>(cell, "panCard");
  card.setVisible(isOpen && companion);
  // Below this line the companion is known to exist, and the code dereferences him.
  if (!card.isVisible()) return;
  // The lender travels with the companion, so that `drop` can check later whether he is still on
  // offer; 0 stands for the player's own.
  const LeagueHelpData placed{.companion = companion,
                              .player_id = lineup_.checkDeloyAttIsHelp(companion->tid)};
  showFace(card, placed, false);
  // `showsSkills_` is read when the tap comes and not when the card is drawn, so one binding
  // serves both modes.
  const auto tapped = [this, companion] {
    showsSkills_ ? describeSkill(companion->skill) : takeOut(companion->tid);
  };
  bindTap(card, {this, tapped}, dragOf(card, placed, true));
}

void DeployCards::showSlots() {
  // Where the rules have no slots the whole view is hidden; its cells are still filled below.
  get<Widget>(panel_, "panTalismanView").setVisible(lineup_.rules().showsSlots());
  for (int slot = 1; slot <= std::ssize(slots_); ++slot) showSlot(*at(slots_, slot), slot);
}

void DeployCards::showSlot(Widget& cell, int slot) {
  const bool isOpen = lineup_.rules().isSlotOpen(slot);
  // A talisman is known by its 64-bit id, and 0 marks an empty slot.
  const std::int64_t talisman = at(lineup_.getDeployTalismanList(), slot);
  setWidgetIsDark(get<Widget>(cell, "imgType"), !isOpen);
  get<Widget>(cell, "panLock").setVisible(!isOpen);
  write(cell, {{"panLock/labLock", lineup_.rules().getSlotCondition(slot)}});
  auto& card = get<Widget>(cell, "panCard");
  card.setVisible(isOpen && talisman != 0);
  if (!card.isVisible()) return;
  const TalismanData record = lineup_.getTalismanDataById(talisman);
  showFace(card, record, false);
  // The id and the skill are captured by value, because `record` is a local that is gone by the
  // time of the tap.
  const auto tapped = [this, talisman, skill = record.skill] {
    showsSkills_ ? describeSkill(skill) : takeOutTalisman(talisman);
  };
  // No drag is bound here: a talisman fits only the slot in its `pos`, so a placed one has nowhere
  // else to go.
  bindTap(card, {this, tapped});
}

// --- the lists ---

engine::Value DeployCards::guideOf(const LeagueHelpData& candidate) const {
  // `checkIsSelect` gives the position in the lineup, or 0 for one who isn't in it. A cell without
  // a companion and a candidate already chosen both get an empty value.
  const bool isFree = candidate.companion && lineup_.checkIsSelect(candidate) == 0;
  return isFree ? engine::Value(candidate.tid()) : engine::Value();
}

// Serves three kinds of cell: an empty one that offers lending through `panAdd`, the companion the
// player has lent out himself (`myDispath`), and a candidate who can be chosen. The first two lead
// to the lending screen.
void DeployCards::showCandidate(Widget& cell, const LeagueHelpData& candidate) {
  const int tid = candidate.tid();
  // The player's own lent companion counts as not chosen, so he gets neither the number nor the
  // mark.
  const int position = candidate.myDispath ? 0 : lineup_.checkIsSelect(candidate);
  const bool isAllowed = lineup_.rules().isAllowed(tid);
  auto& card = get<Widget>(cell, "panCard");
  card.setVisible(candidate.companion != nullptr);
  card.setExData(guideKey, guideOf(candidate));
  get<Widget>(cell, "panAdd").setVisible(!candidate.companion);
  get<Widget>(cell, "panSelected").setVisible(position != 0 && !showsSkills_);
  write(cell, {{"panSelected/fntIndex", std::to_string(position)}});
  showLender(cell, candidate);
  const Callback lend{this, [] { Game->deployCom->openDispathAttendUI(); }};
  bindClickFunc(get<Widget>(cell, "panAdd"), lend);
  // `panAdd` has to be bound before this return, since the cell without a companion is the one
  // that shows it.
  if (!candidate.companion) return;

  const bool isUsed = candidate.used > 0 && !showsSkills_;
  // A candidate at position 3 is dark and marked "3". When skills are shown the mark goes and
  // `used` no longer darkens, but being chosen or not allowed still does.
  showFace(card, candidate, !isAllowed || position != 0 || isUsed);
  const Callback takeBack{this, [this, tid] { takeOut(tid); }};
  bindClickFunc(get<Widget>(cell, "panSelected"), takeBack);
  if (candidate.myDispath) return bindTap(card, lend);
  const Callback tapped{this, [this, candidate] { tap(candidate); }};
  // One who isn't allowed gets no drag, but keeps his tap, so that `tap` can show the warning.
  // `drop` relies on this and doesn't ask the rules again.
  bindTap(card, tapped, isAllowed ? dragOf(card, candidate, false) : Callback());
}

void DeployCards::showLender(Widget& cell, const LeagueHelpData& candidate) {
  const bool isLent = candidate.myDispath || candidate.player_id != 0;
  get<Widget>(cell, "panRoleName").setVisible(isLent);
  if (!isLent) return;
  auto& name = get<Text>(cell, "panRoleName/labPlayerName");
  // For his own lent companion the player sees a fixed text, for a borrowed one the lender's name.
  name.setString(candidate.myDispath ? stringCfgCom.content("deploy_tips_16") : candidate.playerName);
  constexpr engine::Color kOwn{47, 106, 76};
  setTextColor(name, candidate.myDispath ? kOwn : PlayerDB::getDHNameColor(candidate.playerdh, true));
}

void DeployCards::showCandidate(Widget& cell, const TalismanData& talisman) {
  const std::int64_t key = DelegateDeploy::keyOf(talisman);
  const bool isChosen = lineup_.checkIsSelectTalisman(key);
  auto& card = get<Widget>(cell, "panCard");
  card.setExData(guideKey, talisman.tid);
  showFace(card, talisman, isChosen);
  auto& mark = get<Widget>(cell, "panSelected");
  // The mark lies with the take-out click, so it is hidden while skills are shown; the face stays
  // dark in both modes.
  mark.setVisible(isChosen && !showsSkills_);
  bindClickFunc(mark, {this, [this, key] { takeOutTalisman(key); }});
  bindTap(card, {this, [this, talisman] { tap(talisman); }}, dragOf(card, talisman));
}

// --- faces ---

void DeployCards::showFace(Widget& card, const LeagueHelpData& it, bool isDark) {
  // Callers must have checked that there is a companion. Both `panShow` and `panSkill` are filled,
  // whichever of them the mode makes visible.
  const AttendantData& companion = *it.companion;
  auto& skill = get<Widget>(card, "panSkill");
  get<Widget>(card, "panShow").setVisible(!showsSkills_);
  skill.setVisible(showsSkills_);
  showSkill(skill, companion.skill);
  setWidgetIsDark(skill, isDark);
  showCompanionCard(card, companion, {.line = getLevelStr(companion), .isOther = true, .isDark = isDark});
  write(card, {{"panShow/labPower", std::to_string(DeployDB::getAttendBaseDeloyPower(companion))}});
  showBadge(card, companion.tid);
}

/// He does better in this battle.
void DeployCards::showBadge(Widget& card, int companion) {
  const std::string shown = lineup_.rules().getBonusBadge(companion);
  auto& badges = get<Widget>(card, "panDouble");
  badges.setVisible(!shown.empty());
  // Picks the one child whose name equals the badge and hides its siblings, so a new badge needs a
  // child of that name under `panDouble`.
  for (const auto& badge : badges.getChildren()) badge->setVisible(badge->getName() == shown);
}

void DeployCards::showFace(Widget& card, const TalismanData& talisman, bool isDark) {
  auto& shown = get<Widget>(card, "panShow");
  auto& skill = get<Widget>(card, "panSkill");
  shown.setVisible(!showsSkills_);
  skill.setVisible(showsSkills_);
  showSkill(skill, talisman.skill);
  showTalisman(shown, talisman);
  write(shown,
        {{"labLevel", stringCfgCom.contentfmt("talisman_tips_11", talisman.level, talisman.max_level)}});
  // Darkens the whole card at once, where the companion's card has its skill part darkened
  // separately.
  setWidgetIsDark(card, isDark);
}

// --- taps ---

void DeployCards::bindTap(Widget& card, const Callback& tap, const Callback& touchBegan) {
  // The handlers sit on the child `panTouch` and not on the card, which is why `copyCard` only has
  // to hide that child.
  bindClickFunc(get<Widget>(card, "panTouch"), tap, {.touchBegan = touchBegan});
}

void DeployCards::describeSkill(int skill) { Game->attendantCom->openSkillDescUI(skill); }

void DeployCards::tap(const LeagueHelpData& candidate) {
  // The order of the checks decides which answer the player gets: the skill text first, then the
  // warning of the rules, then the obstacle. `findObstacle` returns the key of a text, or null
  // when nothing stands in the way.
  if (showsSkills_) return describeSkill(candidate.companion->skill);
  if (!lineup_.rules().isAllowed(candidate.tid())) return Game->tipMsg(lineup_.rules().getWarning());
  if (const char* obstacle = lineup_.findObstacle(candidate)) {
    return Game->tipMsg(stringCfgCom.content(obstacle));
  }
  lineup_.setAttendantDeploy(candidate, lineup_.getFreePosition());
  onChange_();
}

void DeployCards::tap(const TalismanData& talisman) {
  if (showsSkills_) return describeSkill(talisman.skill);
  const bool isOpen = lineup_.rules().isSlotOpen(talisman.pos);
  // A tap never replaces a talisman: an occupied slot only gives a message, and putting another in
  // its place takes a drag.
  if (!isOpen || lineup_.checkThisTalismanPosIsOccupy(talisman.pos)) {
    return Game->tipMsg(stringCfgCom.content(isOpen ? "deploy_tips_1" : "deploy_tips_6"));
  }
  lineup_.setTalismanDeploy(DelegateDeploy::keyOf(talisman), talisman.pos);
  onChange_();
}

void DeployCards::takeOut(int companion) {
  lineup_.onCancelSelectDeploy(companion);
  onChange_();
}

void DeployCards::takeOutTalisman(std::int64_t talisman) {
  lineup_.onCancelTalismanSelect(talisman);
  onChange_();
}

// --- drags ---

Callback DeployCards::dragOf(Widget& card, const LeagueHelpData& companion, bool isPlaced) {
  // The model is the panel's own item and not the touched card, and it is filled undarkened, so
  // the lifted copy is bright even when the card in the list is dark.
  const auto copy = [this, companion] {
    return copyCard(get<Widget>(panel_, "panAttendantItem/panCard"),
                    [&](Widget& shown) { showFace(shown, companion, false); });
  };
  const auto onDrop = [this, companion, isPlaced](Vec2 place) { drop(companion, isPlaced, place); };
  // `card` is held by reference, which works because the callback hangs on that card's own
  // `panTouch`. The two closures are copied in, as they are locals.
  return {this, [=, this, &card] { drag_->pick(card, {.copy = {this, copy}, .drop = {this, onDrop}}); }};
}

Callback DeployCards::dragOf(Widget& card, const TalismanData& talisman) {
  const auto copy = [this, talisman] {
    return copyCard(get<Widget>(panel_, "panTalismanItem/panCard"),
                    [&](Widget& shown) { showFace(shown, talisman, false); });
  };
  const auto onDrop = [this, talisman](Vec2 place) { drop(talisman, place); };
  return {this, [=, this, &card] { drag_->pick(card, {.copy = {this, copy}, .drop = {this, onDrop}}); }};
}

/// Free places are filled by taps, so that no gap opens.
void DeployCards::drop(const LeagueHelpData& companion, bool isPlaced, Vec2 place) {
  const int position = findPlace(positions_, place);
  // The miss must be tested first, since `at` can't take 0. In a lineup of 101, 0, 0 a drop on
  // position 2 therefore does nothing.
  if (position == 0 || at(lineup_.getDeployAttendantList(), position) == 0) return;
  // A borrowed companion is looked up once more, because the offer can end while the finger is
  // still down. The player's own have lender 0 and skip this.
  const std::int64_t lender = companion.player_id;
  if (lender != 0 && !Game->leagueDB->getLeagueHelpData(companion.tid(), lender)) return;  // no more
  if (isPlaced) {
    // He may have moved, or have gone, since he was lifted.
    const int from = lineup_.checkIsSelect(companion);
    // Both stay in the lineup: one who was at 4 and is dropped on 2 sends the one at 2 to 4.
    if (from != 0) lineup_.swapAttendants(from, position);
  } else if (const char* obstacle = lineup_.findObstacle(companion, position)) {
    return Game->tipMsg(stringCfgCom.content(obstacle));
  } else {
    lineup_.setAttendantDeploy(companion, position);
  }
  onChange_();
}

void DeployCards::drop(const TalismanData& talisman, Vec2 place) {
  const int slot = findPlace(slots_, place);
  // Only the talisman's own slot accepts it, and only when something is there to be replaced; a
  // free slot is filled by a tap.
  if (slot != talisman.pos || !lineup_.checkThisTalismanPosIsOccupy(slot)) return;
  lineup_.setTalismanDeploy(DelegateDeploy::keyOf(talisman), slot);
  onChange_();
}
