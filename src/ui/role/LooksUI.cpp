/*
 * Sorts the looks of a shelf into rows of cells, keeps track of the chosen one, and sends the
 * requests to wear, take off or activate it. Control starts in offer, which stores the shelf and
 * the model, lets addGroup build the rows and draws them with showLooks. A tap changes the choice
 * and draws again without sorting, so the cells keep their places. Ownership is asked of playerDB
 * and attendantDB at each drawing and isn't kept here.
 */
#include "ui/role/LooksUI.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/RoleResConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

LooksUI::LooksUI(const std::string& className, const std::string& layout, const std::string& view)
    : UIer(className, Game->playerCom) {
  loadCsb(layout);
  bindWidgetList(*root_, {
                             {view.c_str(), view_},
                             {"panMain/btnConfirm", {this, [this] { onBtnConfirmClicked(); }}},
                         });
  // These two are looked up inside the view, so the list above must have bound it first.
  bindWidgetList(*view_, {{"lv", lv_}, {"panTitle", panTitle_}});
  setViewType(ViewType::partScr);
  scheduleUpdate();
}

// --- the list ---

void LooksUI::offer(const LookShelf& shelf, int chosen, std::shared_ptr<Widget> model) {
  shelf_ = shelf;
  chosen_ = chosen;
  // Must be set before the groups are added, since addGroup counts the places in the model.
  model_ = std::move(model);
  rows_.clear();
  for (const LookShelf::Group& group : shelf_.groups) addGroup(group);
  showLooks();
}

void LooksUI::addGroup(const LookShelf::Group& group) {
  std::vector<int> looks;
  for (const std::int64_t id : RoleResConfig.getIds()) {
    const auto& row = *RoleResConfig.find(id);
    // A titled group takes the rows of its own type. An untitled one goes by the shelf's kind, and
    // its type isn't read.
    const bool belongs = group.title ? row.type == group.type : row.sub_type == shelf_.kind;
    if (belongs) looks.push_back(static_cast<int>(id));
  }
  if (looks.empty()) return;
  std::ranges::sort(looks, {}, [this](int look) {
    // Ties go by id. With 5 locked, 7 owned and 9 ready to activate, the order is 7, 9, 5; without
    // ownedFirst it is 5, 7, 9.
    const int place = !shelf_.ownedFirst || isOwned(look) ? 0 : canActivate(look) ? 1 : 2;
    return std::pair(place, look);
  });
  if (group.title) rows_.push_back({.title = stringCfgCom.content(group.title)});
  // At least 1, because the loop divides by it. Seven looks on a model with three places give rows
  // of 3, 3 and 1.
  const std::size_t perRow = std::max<std::size_t>(engine::family<Widget>(*model_, "pan").size(), 1);
  for (std::size_t i = 0; i < looks.size(); ++i) {
    if (i % perRow == 0) rows_.emplace_back();
    rows_.back().looks.push_back(looks[i]);
  }
}

void LooksUI::jumpToWaiting() {
  // A title row has no looks, so the search passes over it.
  const auto waits = [this](const Row& row) {
    return std::ranges::any_of(row.looks, [this](int look) { return canActivate(look); });
  };
  const auto found = std::ranges::find_if(rows_, waits);
  if (found != rows_.end()) CellWindow::of(*lv_)->jumpToItem(found - rows_.begin(), 0.5F);
}

bool LooksUI::isOwned(int look) const { return Game->playerDB->isOwned(shelf_.kind, look); }

bool LooksUI::canActivate(int look) const {
  const auto* row = RoleResConfig.find(look);
  return row && row->is_need_activate == 1 && !isOwned(look) &&
         Game->attendantDB->isHaveAttendant(static_cast<int>(row->attendant_tid));
}

// --- what shows ---

void LooksUI::showLooks() {
  showList(*lv_, {this, [this](const Row& row) { return row.title.empty() ? model_ : panTitle_; }}, rows_,
           {this, [this](Widget& cell, const Row& row) { showRow(cell, row); }});
  const auto* const chosen = RoleResConfig.find(chosen_);
  write(*view_, {{"panChosen/labDes", chosen ? chosen->name : ""}});
  showChosen();
  onSecondEvent();
}

void LooksUI::showRow(Widget& cell, const Row& row) {
  if (!row.title.empty()) return write(cell, {{"labTitle", row.title}});
  fillPlaces(cell, "pan", row.looks, [this](Widget& place, int look) { showLook(place, look); });
}

void LooksUI::showLook(Widget& cell, int look) {
  const bool canBeActivated = canActivate(look);
  get<Widget>(cell, "imgUnactive").setVisible(!isOwned(look) && !canBeActivated);
  get<Widget>(cell, "imgCanActivate").setVisible(canBeActivated);
  get<Widget>(cell, "imgSelected").setVisible(look == chosen_);
  bindClickFunc(cell, {this, [this, look] { updateSelected(look); }});
  showPicture(cell, look);
}

void LooksUI::onSecondEvent() {
  const double deadline = Game->playerDB->getDeadline(shelf_.kind, chosen_);
  Widget& time = get<Widget>(*view_, "panChosen/txtTime");
  time.setVisible(deadline > 0);
  // A deadline of 1000 at time 940 leaves 60. Once it has passed, the clock stays at zero instead
  // of going negative.
  const double left = std::max(0.0, deadline - TimeUtil->getCurTimeStamp());
  write(time, {{"labTime", TimeEx::Get24FormatStr(left)}});
}

// --- what the player does ---

void LooksUI::updateSelected(int look) {
  // 0 stands for no choice, and confirming it takes the worn piece off.
  chosen_ = shelf_.canGoWithout && look == chosen_ ? 0 : look;
  showLooks();
  if (!canActivate(look)) return;
  const int companion = static_cast<int>(RoleResConfig.attendant_tid(look));
  Game->playerCom->reqToActivateRoleShape(companion, shelf_.kind);
}

void LooksUI::onBtnConfirmClicked() {
  // Flag 0 takes off what is worn. With nothing worn there is nothing to take off, and the check
  // of ownership below decides.
  if (chosen_ == 0 && Game->playerDB->getWorn(shelf_.kind)) {
    return Game->playerCom->reqExteriorChange(shelf_.kind, 0, 0);
  }
  if (!isOwned(chosen_)) return Game->tipMsg(stringCfgCom.content(shelf_.missing));
  Game->playerCom->reqExteriorChange(shelf_.kind, chosen_);
}
