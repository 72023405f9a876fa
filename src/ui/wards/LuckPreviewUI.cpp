/*
 * Lists the companions a pool can bring, grouped by rarity under titles. listPreview turns the
 * draw config into a flat list in which a title row is followed by rows of companions; the screen
 * picks a cell template for each row and showRow fills it. A row without companions is a title,
 * and both the choice of template and showRow depend on that.
 */
#include <array>
#include <map>
#include <string>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/LuckDrawConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/CardRows.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr std::array<const char*, 3> kTitles{"A侍从", "S侍从", "SS侍从"};  // by rarity, from 1 on

/// The title of a rarity, or companions of it.
struct PreviewRow {
  // Set on companion rows too, though only the title reads it; it also takes part in the
  // comparison of rows.
  int rarity = 0;
  std::string aptitude = {};
  std::vector<int> companions = {};

  bool operator==(const PreviewRow&) const = default;
};

/// The rarest first. What a pool that isn't open brings keeps its aptitude for itself.
std::vector<PreviewRow> listPreview(int pool) {
  std::map<int, std::vector<int>> groups;
  for (const LuckDrawConfigRow& row : LuckDrawConfig.getRows()) {
    // Only the first award of a config row counts, and only if it is a companion's card. The check
    // for an empty list has to come before front().
    if (row.pool_type != pool || row.award.empty() || !ToolDB::isAttendantCard(row.award.front())) continue;
    const int tid = ToolDB::getCardToAttendantId(row.award.front().id);
    // The card's id differs from the companion's, so it is converted before the rarity is looked
    // up.
    groups[static_cast<int>(BaseAttendantConfig.rarity(tid))].push_back(tid);
  }
  std::vector<PreviewRow> rows;
  // Runs from 3 down to 1, the range that has titles; companions of a rarity outside it are left
  // out of the list.
  for (int rarity = static_cast<int>(kTitles.size()); rarity > 0; --rarity) {
    // Looking up a missing rarity adds an empty group, which the next check skips, so no title
    // stands without companions.
    const std::vector<int>& companions = groups[rarity];
    if (companions.empty()) continue;
    // One companion, the last in config order, speaks for the whole group: the title shows his
    // aptitude even if others of the rarity differ.
    const std::int64_t aptitude = BaseAttendantConfig.aptitude(companions.back());
    rows.push_back({rarity, TavernDB::isOpen(pool) ? engine::formatText("%s", aptitude) : "???"});
    for (const auto& part : splitIntoRows(companions)) rows.push_back({rarity, "", part});
  }
  return rows;
}

void showRow(Widget& cell, const PreviewRow& row) {
  if (row.companions.empty()) {
    // Rarities start at 1 and the array at 0, so rarity 3 takes index 2, "SS侍从". A row with rarity
    // 0 would read outside the array.
    return write(cell, {{"panTitle/labTitle", kTitles[static_cast<std::size_t>(row.rarity) - 1]},
                        {"panTitle/labAptitude", row.aptitude}});
  }
  fillPlaces(cell, "cell", row.companions, [](Widget& place, int tid) {
    const AttendantPtr companion = getAttendantInitDataByTid(tid);
    // The companion is captured by value because a tap comes long after this call has returned.
    const auto open = [companion] { openOrObtain(*companion, {.composes = false}); };
    showCompanionCard(
        get<Widget>(place, "card"), *companion,
        {.line = getLevelStr(*companion), .showsStar = true, .isOther = true, .tap = {&place, open}});
  });
}

/// Which companions a pool can bring.
class LuckPreviewUI : public UIer {
 public:
  explicit LuckPreviewUI(int pool) : UIer("LuckPreviewUI", Game->tavernCom) {
    loadFullCsb("ui/wards/luckPreviewUI.csb");
    setViewType(ViewType::partScr);
    bindWidgetList(*root_, {
                               {"panMain/lv", lv_},
                               {"panMain/panTitleItem", panTitleItem_},
                               {"panMain/panItemAttendant", panItemAttendant_},
                               {"panMain/txtEmpty", txtEmpty_},
                           });
    // The pool is captured by value, as the redraw outlives the constructor. A change of
    // companions matters for the cards, one of the tavern for whether the aptitude is shown.
    redrawOn({{{Cmd::companion_list, Cmd::tavern}, [this, pool] { showPool(pool); }}});
  }

 private:
  void showPool(int pool) {
    const auto choose = [this](const PreviewRow& row) {
      return row.companions.empty() ? panTitleItem_ : panItemAttendant_;
    };
    showList(*lv_, {this, choose}, listPreview(pool), {this, showRow}, {.hint = txtEmpty_.get()});
  }

  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panTitleItem_;
  std::shared_ptr<Widget> panItemAttendant_;
  std::shared_ptr<Widget> txtEmpty_;
};

}  // namespace

static const ScreenEntry luckPreviewUIEntry("ui.wards.LuckPreviewUI", "LuckPreviewUI",
                                            [] { Game->tavernCom->openLuckPreviewUI(E_LUCK_TYPE::TAIJI); });

void TavernCom::openLuckPreviewUI(int pool) { std::make_shared<LuckPreviewUI>(pool)->addToScene(); }
