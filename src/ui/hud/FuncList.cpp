/*
 * Fills a grid with a button for each open row of `FuncListConfig`. `initLv` compares the open
 * rows with its cells and rebuilds the grid only if ids or order differ; otherwise it just renews
 * the countdowns. A cell refers to a widget that is a child of `list_`, so the children and
 * `cells_` must be cleared together. The marks for "new" follow the daily records in
 * `Game->localDB` and are renewed on a rebuild, on a tap and on ON_BEFORE_DAWN.
 */
#include "ui/hud/FuncList.h"

#include <algorithm>
#include <array>
#include <utility>

#include "GameClass.h"
#include "config/FuncListConfig.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/SlideTray.h"
#include "ui/common/SystemButton.h"

using engine::copyOf;
using engine::get;
using engine::Widget;

namespace {

constexpr std::size_t kInRow = 6;
constexpr float kStep = 91;
// These are ids of rows, not of systems. `showNew` leaves the `panRed` of all other cells alone.
constexpr std::array kNewEveryDay{10, 11, 12, 13, 14, 15, 16};

std::string dayKey(std::int64_t id) { return engine::formatText("Func_id%d", id); }
bool isNewEveryDay(std::int64_t id) { return std::ranges::count(kNewEveryDay, id) > 0; }

const SystemKind& kindOf(int system) {
  return systemKind(Game->gameSystemCom->getGameSystemData(system).m_type);
}

std::vector<const FuncListConfigRow*> findOpen() {
  std::vector<const FuncListConfigRow*> open;
  for (const FuncListConfigRow& row : FuncListConfig.getRows()) {
    const auto system = static_cast<int>(row.gamesystem_id);
    if (Game->gameSystemCom->isShowEntry(system, static_cast<int>(row.id))) open.push_back(&row);
  }
  // Rows of equal `order` are sorted by id, which fixes the sequence that `initLv` compares cell
  // by cell.
  std::ranges::sort(open, {}, [](const auto* row) { return std::pair(row->order, row->id); });
  return open;
}

/// A gift opens its own offer, all others their system.
void enter(const FuncListConfigRow& row) {
  const auto gift = static_cast<int>(row.content_id);
  if (gift == 0) return Game->gameSystemCom->gotoById(static_cast<int>(row.gamesystem_id));
  const std::vector<int> offers = Game->actCom->getLvGiftLst();
  // A gift that is no longer among the offers opens nothing.
  if (std::ranges::count(offers, gift) > 0) Game->actCom->openRmbRcgView(gift);
}

}  // namespace

FuncList::FuncList(Widget& panel, const Widget& model) : list_(get<Widget>(panel, "lv")), model_(model) {
  slideWith(get<engine::CheckBox>(panel, "cb"), list_, list_.getPositionX(), -list_.getContentWidth());
  engine::events().listen(GlobalEvent::ON_BEFORE_DAWN, {this, [this](const engine::Value&) { showNew(); }});
}

void FuncList::initLv() {
  const auto open = findOpen();
  const auto isSame = [](const Cell& cell, const FuncListConfigRow* row) { return cell.id == row->id; };
  if (std::ranges::equal(cells_, open, isSame)) return showTimes();
  list_.removeAllChildren();
  cells_.clear();
  for (const FuncListConfigRow* row : open) {
    const auto cell = copyOf(model_);
    const auto column = static_cast<float>(cells_.size() % kInRow);
    const auto line = static_cast<float>(cells_.size() / kInRow);
    cell->setPosition({column * kStep, list_.getContentHeight() - (line + 1) * model_.getContentHeight()});
    list_.addChild(cell);
    cells_.push_back({static_cast<int>(row->id), static_cast<int>(row->gamesystem_id), *cell});
    initCell(*cell, *row);
  }
  showNew();
  showTimes();
}

void FuncList::showTimes() {
  for (const Cell& cell : cells_) {
    const auto& endsAt = kindOf(cell.system).endsAt;
    // A system without an end has 0 left, which hides the time just as an end in the past does.
    const double left = endsAt ? endsAt() - TimeUtil->getCurTimeStamp() : 0;
    Widget& time = get<Widget>(cell.widget, "panTime");
    time.setVisible(left > 0);
    if (left > 0)
      write(time, {{"txt", TimeEx::countDownString(left, TimeEx::CountDown::HoursMinutesSeconds, true)}});
  }
}

float FuncList::getExcess() const {
  // Rounds up to whole lines: 7 cells give (7 + 5) / 6 = 2. With cells 100 high and a list of 150,
  // the excess is 50; rows that fit give 0.
  const std::size_t lines = (cells_.size() + kInRow - 1) / kInRow;
  return std::max(static_cast<float>(lines) * model_.getContentHeight() - list_.getContentHeight(), 0.0F);
}

void FuncList::initCell(Widget& cell, const FuncListConfigRow& row) {
  cell.setExData(guideKey, row.id);
  auto& picture = get<engine::ImageView>(cell, "btn");
  picture.loadTexture(row.res);
  picture.setVisible(row.spine.empty());
  get<engine::ImageView>(cell, "img").loadTexture(row.res_word);
  showEffect(get<Widget>(cell, "anim"), row.spine, !row.spine.empty());
  const auto onTap = [this, &row] {
    // The record is written before `showNew` reads it, so that the mark reacts to this very tap.
    if (isNewEveryDay(row.id)) Game->localDB->setDailyRecord(dayKey(row.id));
    showNew();
    enter(row);
  };
  const auto system = static_cast<int>(row.gamesystem_id);
  bindSystem(cell, Jump{system}, {this, onTap});
}

void FuncList::showNew() {
  for (const Cell& cell : cells_) {
    if (!isNewEveryDay(cell.id)) continue;
    get<Widget>(cell.widget, "panRed").setVisible(Game->localDB->isResetDailyRecord(dayKey(cell.id)));
  }
}
