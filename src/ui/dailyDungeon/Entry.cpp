/*
 * Shows a list of cards, one for each row of PveEntryConfig, and leads from a tapped card to its
 * system or to an explanation. The constructor creates the cards once, in the order of the table's
 * `order` column, and gives each the row's id as its tag. Their content comes from showCards(),
 * which finds the row again by that tag whenever one of the listed events asks for a redraw.
 * Whether a card is open is asked of gameSystemCom both when it is drawn and when it is tapped.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/PveEntryConfig.h"
#include "config/SystemParamConfig.h"
#include "config/WorldAreaConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Colors.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// The ways to all fights against the computer that have no place in the main dungeon.
class Entry : public UIer {
 public:
  Entry();

 private:
  void showCards();
  static void showCard(Widget& card, const PveEntryConfigRow& row);
  static void showPlaces(Widget& card, int entry);
  static void enter(int entry);

  std::shared_ptr<engine::ListView> lv_;
  std::shared_ptr<Widget> item1_;
  std::shared_ptr<Widget> item2_;
};

Entry::Entry() : UIer("Entry", Game->ddCom) {
  loadFullCsb("ui/dailyDungeon/Entry.csb");
  bindWidgetList(*root_, {{"panMain/lv", lv_}, {"panMain/item1", item1_}, {"panMain/item2", item2_}});
  // Sorting pointers leaves the table itself untouched. They point into the table's own rows,
  // which is why the loop variable has to be a reference.
  std::vector<const PveEntryConfigRow*> rows;
  for (const PveEntryConfigRow& row : PveEntryConfig.getRows()) rows.push_back(&row);
  std::ranges::sort(rows, {}, &PveEntryConfigRow::order);
  for (const PveEntryConfigRow* row : rows) {
    // The two models stand for the two card layouts; `img_right` of the row picks one.
    const auto card = engine::copyOf(row->img_right == 1 ? *item1_ : *item2_);
    // The tag is the card's link to its row. showCards() dereferences what find() returns for it,
    // so a card without a valid id must not get into this list.
    card->setTag(static_cast<int>(row->id));
    lv_->pushBackCustomItem(card);
  }
  using namespace GlobalEvent;
  redrawOn({{{NOTIFY_HUD, ON_SYSTEM_OPEN, ON_GET_PLAYER_DATA, ON_TOOL_UPDATE, on_daily_dungeon_update,
              on_devil_town_data_update, ON_MONSTER_DUP_VIEW_CLOSE, ON_MONSTER_II_DUP_VIEW_CLOSE,
              SLG_WORLD_SPEC_NUM_UPDATE},
             [this] { showCards(); }}});
}

void Entry::showCards() {
  for (const auto& card : lv_->getItems()) showCard(*card, *PveEntryConfig.find(card->getTag()));
}

void Entry::showCard(Widget& card, const PveEntryConfigRow& row) {
  const int id = static_cast<int>(row.id);
  const int system = static_cast<int>(row.System_id);
  const bool isOpen = Game->gameSystemCom->isOpenBySystemId(system);
  auto& background = get<engine::ImageView>(card, "panView/imgBg");
  background.loadTexture(PveEntryConfig.bg_res(id));
  // Puts the row's id on the background under `guideKey`, so the guide can tell the cards apart
  // although they are copies of two models.
  background.setExData(guideKey, row.id);
  get<engine::ImageView>(card, "imgName").loadTexture(PveEntryConfig.name_word(id));
  auto& figure = get<engine::ImageView>(card, "imgRole");
  figure.loadTexture(PveEntryConfig.img_res(id));
  // A closed card shows its lock in place of the figure. The reason is written in either case, but
  // is seen only while the lock is visible.
  figure.setVisible(isOpen);
  auto& desc = get<engine::Text>(card, "txtDesc");
  desc.setString(row.award_desc);
  setTextColor(desc, common_util::colorFromString(row.word_color),
               common_util::colorFromString(row.outline_color));
  get<Widget>(card, "lock").setVisible(!isOpen);
  write(card, {{"lock/txt", Game->gameSystemCom->getDissatisfyStrById(system)}});
  showBadge(get<Widget>(card, "panRed"), DailyDungeonCom::getRedNumById(id));
  showPlaces(card, id);
  // The handler keeps just the id, by value, and enter() looks up the rest, so a tap doesn't
  // depend on `card` or `row` from this call.
  bindClickFunc(card, {Game->ddCom, [id] { enter(id); }});
}

/// In which areas of the world map the rare things are.
void Entry::showPlaces(Widget& card, int entry) {
  // Stays empty for the other entries, and for the two rare ones when no area has anything. An
  // empty text hides the panel further down.
  std::string places;
  if (entry == DailyDungeonCom::kRareMonsters || entry == DailyDungeonCom::kRareMines) {
    const SpecialSpots spots = Game->slgCom->getSpecialInfo();
    for (const auto& [area, count] :
         entry == DailyDungeonCom::kRareMonsters ? spots.spec_monster : spots.spec_mine) {
      // The separator goes before each area but the first, so two areas read as "A、B" with none
      // left at the end.
      if (!places.empty()) places += "、";
      places += stringCfgCom.contentfmt(
          "slg_precious_mine_count",
          entry == DailyDungeonCom::kRareMonsters ? WorldAreaConfig.desc(area) : WorldAreaConfig.sName(area),
          count);
    }
  }
  get<Widget>(card, "panExtinfo").setVisible(!places.empty());
  write(card, {{"panExtinfo/labExtInfo", stringCfgCom.contentfmt("slg_precious_mine_title", places)}});
}

// The check for a closed system comes first, so that it also holds for the two rare entries. Those
// open an explanation or a tip, while the others jump to their system.
void Entry::enter(int entry) {
  constexpr int kShownMine = 138;
  const int system = static_cast<int>(PveEntryConfig.System_id(entry));
  if (!Game->gameSystemCom->isOpenBySystemId(system)) {
    Game->tipMsg(Game->gameSystemCom->getDissatisfyStrById(system));
  } else if (entry == DailyDungeonCom::kRareMonsters) {
    common_util::openComContentUI(stringCfgCom.content("daily_dungeon_monster"));
  } else if (entry == DailyDungeonCom::kRareMines) {
    Game->slgCom->openPreciousMineTips(SystemParamConfig.value(kShownMine).toInt<int>());
  } else {
    Game->gameSystemCom->jump({system});
  }
}

}  // namespace

// Registers the screen under its path, so that it can be opened by name without anything else
// knowing the class.
static const ScreenEntry entryEntry("ui.dailyDungeon.Entry", "Entry", [] { Game->ddCom->openEntry(); });

void DailyDungeonCom::openEntry() { std::make_shared<Entry>()->addToScene(); }
