/*
 * Lets the player walk through the days of the round and, within a day, through up to four tabs.
 * `day_` and `tab_` are the whole state: `chooseDay` and `chooseTab` change them, and the `show`
 * methods draw from them and from the databases. Server messages redraw the parts they concern,
 * and the time label is rewritten each second. The screen is made only after the event's data was
 * requested and a present round was found, because nearly all drawing reads the config row of
 * `day_`.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "config/ActivitySevenConfig.h"
#include "config/RankConfig.h"
#include "config/ShopConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/GoalRow.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "ui/shop/GoodsCell.h"
#include "ui/shop/ShopDB.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

constexpr const char* kShopTitle = "超值划算";
constexpr double kDay = 86400;

/// The days of the present round. Each has a leaderboard, two activities and goods.
class SevenDayUI : public UIer {
 public:
  SevenDayUI();
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  // These numbers also serve as the tags of the tab widgets, by which a tap finds its way back to
  // `chooseTab`.
  enum Tab { RANK = 1, ACT_1, ACT_2, SHOP };

  void notify(const Value& command, const Value& data) override;
  void onSecondEvent() override { showTime(); }
  // The row of the chosen day, which may be an earlier one than the server's present day. The
  // result of `find` is dereferenced unchecked, so `day_` must always be the id of a row.
  const ActivitySevenConfigRow& today() const { return *ActivitySevenConfig.find(day_); }
  // The second activity on ACT_2, the first on every other tab. `showHeader` relies on this for
  // the background of the goods tab.
  int activity() const;
  /// At midnight another round may have begun.
  bool isPast() const { return today().act_flag < SevenDayDB::getActFlag().value_or(0); }

  void chooseDay(int day);
  void chooseTab(int tab);
  void showDays();
  void showTabs();
  void showHeader();
  void showTime();
  void showContent();
  void showBands();
  void showBand(Widget& cell, const RankBand& band);
  void showGoals();
  void showGoods();

  // `openSevenDayUI` makes the screen only if the server's present day has a row, so this starts
  // on a valid one.
  int day_ = SevenDayDB::getOpenDay();
  int tab_ = RANK;
  // Set in the constructor before the first `chooseDay`, whose `showTabs` already uses it.
  RadioDecorator* tabs_;
};

SevenDayUI::SevenDayUI() : UIer("SevenDayUI", Game->sevenDayCom) {
  loadFullCsb("ui/sevenDay/sevenDayUI.csb");
  bindWidgetList(*root_,
                 {
                     {"panMain/panShow/panAward", {this, [] { Game->sevenDayCom->openSevenDayAwardUI(); }}},
                     {"panMain/panView1/panFoot/btnGoRank",
                      {this, [this] { Game->rankCom->openRankUI(static_cast<int>(today().rank_id)); }}},
                 });
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panSubBtnList"),
      {.callback = {this, [this](CheckBox& chosen, bool) { chooseTab(chosen.getTag()); }}});
  // Draws everything for the first time and sends the leaderboard request if that tab is chosen.
  chooseDay(day_);
  // Two groups, because a leaderboard reply changes only the content: days, tabs and header
  // needn't be redrawn for it. The other messages touch both.
  redrawOn({
      {{Cmd::shop_goods, Cmd::act_list, Cmd::act_update, Cmd::seven_days},
       [this] {
         // `chooseDay` redraws all parts itself, hence the early return. If no round is present,
         // `value_or(0)` makes `isPast` false for flags from 0 up, so the old day stays on show
         // until `seven_days_over` closes the screen.
         if (isPast()) return chooseDay(SevenDayDB::getOpenDay());
         showDays();
         showTabs();
         showHeader();
       }},
      {{Cmd::shop_goods, Cmd::act_list, Cmd::act_update, Cmd::seven_days, Cmd::rank_list},
       [this] { showContent(); }},
  });
  scheduleUpdate();
}

void SevenDayUI::destroy(const engine::Callback& afterClose) {
  // Looking at the goods sets a flag without telling anyone. This event makes the system entry in
  // `SevenDayCom` count anew what waits, so its mark can go out.
  Game->dispatchCustomEvent(GlobalEvent::ON_SEVEN_DAY_CLOSE);
  UIer::destroy(afterClose);
}

void SevenDayUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // `SevenDayCom` passes this push on when the event ends; there is no day left to draw then.
  if (command == Value(Cmd::seven_days_over)) destroy();
}

int SevenDayUI::activity() const {
  return static_cast<int>(tab_ == ACT_2 ? today().activity_id_2 : today().activity_id_1);
}

// --- which day, and what of it ---

void SevenDayUI::chooseDay(int day) {
  // A locked day leaves `day_` and the screen unchanged.
  if (!SevenDayDB::checkDayOpen(day)) return Game->tipMsg("暂未开启");
  day_ = day;
  // A day with `rank_id` 0 has no leaderboard and `showTabs` leaves its tab out, so the choice
  // moves to the first activity. It doesn't move back on a later day that has one.
  if (tab_ == RANK && today().rank_id == 0) tab_ = ACT_1;
  showDays();
  showTabs();
  // Goes through `chooseTab` even though the tab is the same: the new day needs its own
  // leaderboard request, and its goods count as seen. Header and content are drawn there too.
  chooseTab(tab_);
}

void SevenDayUI::chooseTab(int tab) {
  tab_ = tab;
  if (tab == SHOP) {
    Game->sevenDayCom->getDB().setSevenShopCheck();
    // The flag puts out the goods mark on all days, so both rows with marks are drawn again.
    showDays();
    showTabs();
  }
  if (tab == RANK) {
    constexpr int kShown = 3;
    // Only the first three places are asked for, as only they show a player. The reply comes later
    // and redraws the content through `redrawOn`; until then `showContent` below draws what
    // `rankDB` already holds.
    Game->rankCom->reqRankList(static_cast<int>(today().rank_id), 1, kShown);
  }
  showHeader();
  showContent();
}

void SevenDayUI::showDays() {
  const auto fill = [this](Widget& cell, int day) {
    const bool isOpen = SevenDayDB::checkDayOpen(day);
    get<engine::ImageView>(cell, "row/imgIcon").loadTexture(ActivitySevenConfig.icon(day));
    setGray(get<Widget>(cell, "row/imgIcon"), !isOpen);
    write(cell, {{"row/labName", ActivitySevenConfig.name(day)}});
    get<Widget>(cell, "row/panFocus").setVisible(day == day_);
    get<Widget>(cell, "row/panLock").setVisible(!isOpen);
    get<Widget>(cell, "row/imgRed").setVisible(Game->sevenDayCom->getDB().getDayRedShow(day));
    // Locked days take the tap as well, so that `chooseDay` can tell the player they aren't open.
    bindClickFunc(get<Widget>(cell, "row"), {this, [this, day] { chooseDay(day); }});
  };
  const std::vector<int> days = SevenDayDB::getActIds();
  showList<int>(get<engine::ScrollView>(*root_, "panMain/panShowList"),
                get<Widget>(*root_, "panMain/itemDay"), days, {this, fill},
                {.perRow = static_cast<int>(std::max<std::size_t>(days.size(), 1))});
}

void SevenDayUI::showTabs() {
  const ActivitySevenConfigRow& day = today();
  const SevenDayDB& event = Game->sevenDayCom->getDB();
  // Waiting point awards mark the leaderboard and both activities, but not the goods, whose mark
  // depends on the goods alone.
  const bool hasPoints = event.getSevenDayPointRed();
  struct Shown {
    int tab;
    std::string title;
    bool isRed;
  };
  std::vector<Shown> shown;
  if (day.rank_id != 0) shown.push_back({RANK, RankConfig.name(day.rank_id), hasPoints});
  for (const auto& [tab, activity] :
       {std::pair(ACT_1, day.activity_id_1), std::pair(ACT_2, day.activity_id_2)}) {
    const bool isRed = SevenDayDB::checkActCanGetAward(day_, static_cast<int>(activity)) || hasPoints;
    shown.push_back({tab, ActivityConfig.name(activity), isRed});
  }
  shown.push_back({SHOP, kShopTitle, event.checkShopCanBuy(day_)});
  const auto fill = [](CheckBox& tab, const Shown& it, std::size_t) {
    // The tag must be set for each tab, since the position in the list doesn't tell which tab it
    // is: without a leaderboard the first entry is ACT_1.
    tab.setTag(it.tab);
    setTitleString(tab, it.title);
    showDot(get<Widget>(tab, "badge"), it.isRed);
  };
  tabs_->updateRadioItems(shown, {this, fill}, get<CheckBox>(*root_, "panMain/tab"));
  tabs_->setRadioSelected(tab_, false);
}

void SevenDayUI::showHeader() {
  const SevenDayDB& event = Game->sevenDayCom->getDB();
  const bool isRank = tab_ == RANK;
  Widget& header = get<Widget>(*root_, "panMain/panShow");
  // Starts from the activity's texts, then replaces them for the leaderboard and the goods. On the
  // goods tab only name and description are replaced; the background stays that of the first
  // activity.
  std::string name = ActivityConfig.name(activity());
  std::string desc = ActivityConfig.desc(activity());
  if (isRank) {
    name = RankConfig.name(today().rank_id);
    desc = today().desc;
  } else if (tab_ == SHOP) {
    name = kShopTitle;
    desc = stringCfgCom.content("seven_goods_desc");
  }
  write(header, {{"panText/labName", name},
                 {"panText/labDesc", desc},
                 {"panAward/labValue",
                  engine::formatText("%s/%s", event.getSevenDayPoint(), SevenDayDB::getMaxPoint())}});
  fitIconSize(get<engine::ImageView>(header, "imgBg"),
              isRank ? "gameres/active/bg_cz02.png" : ActivityConfig.bg(activity()), IconFit::Cover);
  get<Widget>(header, "panAward/imgRed").setVisible(event.getSevenDayPointRed());
  showTime();
}

/// The leaderboard closes with its day, all else with the event.
void SevenDayUI::showTime() {
  constexpr int kLastDay = 14;
  std::string time;
  if (tab_ != RANK) {
    const double opened = Game->playerDB->getServerOpenTime();
    // `start_date` counts from 1, so the first day adds nothing. A `start_date` of 3 gives the
    // opening time plus 2 * 86400 = 172800 seconds.
    const double start = opened + static_cast<double>(today().start_date - 1) * kDay;
    time = engine::formatText("%s - %s", TimeEx::FormatTime1(start),
                              TimeEx::FormatTime1(opened + kLastDay * kDay - 1));
  } else if (day_ == Game->shopDB->getOpenDate()) {
    // The present day's leaderboard runs until the day is over, so this is a countdown;
    // `onSecondEvent` keeps it moving.
    time = stringCfgCom.contentfmt("seven_left", TimeUtil->getTodayCountDownFormat());
  } else {
    // The chosen day isn't the present one here, so a day that is open has already ended.
    time = SevenDayDB::checkDayOpen(day_) ? "已结束" : "未开启";
  }
  write(*root_, {{"panMain/panShow/panText/labTime", time}});
}

// --- what the day brings ---

void SevenDayUI::showContent() {
  // The two activities share one panel, so three panels serve four tabs. Just the visible one is
  // filled.
  get<Widget>(*root_, "panMain/panView1").setVisible(tab_ == RANK);
  get<Widget>(*root_, "panMain/panView2").setVisible(tab_ == ACT_1 || tab_ == ACT_2);
  get<Widget>(*root_, "panMain/panContentView2").setVisible(tab_ == SHOP);
  if (tab_ == RANK) {
    showBands();
  } else if (tab_ == SHOP) {
    showGoods();
  } else {
    showGoals();
  }
}

void SevenDayUI::showBands() {
  const auto fill = [this](Widget& cell, const RankBand& band) { showBand(cell, band); };
  showList<RankBand>(get<engine::ScrollView>(*root_, "panMain/panView1/lv"),
                     get<Widget>(*root_, "panMain/panView1/itemRank"), ActivitySevenConfig.getBands(day_),
                     {this, fill});
  const RankBoardData* const board = Game->rankDB->getRankInfoByType(static_cast<int>(today().rank_id));
  // The bands come from the config and can be shown without a board. The player's own place can't,
  // so that label stays as it is until the reply redraws it.
  if (!board) return;
  const std::int64_t listed = RankConfig.rank_num(today().rank_id);
  const std::int64_t own = board->my_rank_data.rank;
  // Beyond the listed places only the bound is told: with 100 listed, place 42 reads "42" and
  // place 150 reads ">100".
  const std::string place = own >= listed ? ">" + std::to_string(listed) : std::to_string(own);
  write(*root_, {{"panMain/panView1/panFoot/labMyRank", stringCfgCom.contentfmt("seven_my_rank", place)}});
}

/// The first three show who holds them, and the title that comes with them.
void SevenDayUI::showBand(Widget& cell, const RankBand& band) {
  constexpr int kMedals = 3;
  constexpr float kTitleScale = 0.6F;
  // Needs a leaderboard row. `chooseDay` leaves RANK when `rank_id` is 0, and any other id must be
  // in `RankConfig`.
  const RankConfigRow& row = *RankConfig.find(today().rank_id);
  const bool isTop = band.first <= kMedals;
  for (int medal = 1; medal <= kMedals; ++medal) {
    // The medal follows the first place of the band: a band from 2 shows only `imgRank_2`, a band
    // from 4 to 10 shows none and gets "4~10" as text.
    get<Widget>(cell, engine::formatText("panRank/imgRank_%d", medal)).setVisible(medal == band.first);
  }
  write(cell, {{"labRank", isTop ? "" : engine::formatText("%s~%s", band.first, band.last)}});
  fillPlaces(cell, "panAward/item", band.rewards,
             [](Widget& place, const Triple& reward) { addToolAttr(place, reward); });

  const RankBoardData* const board = Game->rankDB->getRankInfoByType(static_cast<int>(today().rank_id));
  // A copy, which must outlive `holder`, an iterator into it. Without a board it is empty, and
  // every top place then counts as not held.
  const auto entries = board ? board->data : std::vector<RankEntryData>();
  // Searched by rank and not by position, so a gap in the list can't put a player in the wrong
  // place.
  const auto holder = std::ranges::find(entries, band.first, &RankEntryData::rank);
  const bool isHeld = isTop && holder != entries.end();
  get<Widget>(cell, "pan").setVisible(isHeld);
  get<Widget>(cell, "labTips").setVisible(isTop && !isHeld);
  // Titles are listed from place 1, so a band from 1 takes index 0. With three titles, a band from
  // 4 gives index 3 and shows none.
  const auto place = static_cast<std::size_t>(band.first - 1);
  const bool hasTitle = place < row.title_id.size();
  Widget& title = get<Widget>(cell, "panTitle");
  title.setVisible(hasTitle);
  if (hasTitle) {
    Game->componentRender->createTitleSpine(title, static_cast<int>(row.title_id[place]), kTitleScale);
  }
  // `holder` may be the end of the list, so it is read only past this point. The title is drawn
  // before, because it shows whether or not someone holds the place.
  if (!isHeld) return;
  Widget& player = get<Widget>(cell, "pan");
  showPlayerWithCard(player, {.id = holder->player_id,
                              .name = holder->name,
                              .dh = holder->dh_id,
                              .avatar = holder->avatar,
                              .pendant = holder->pendant});
  write(player, {{"labValue", row.value_name_2 + "：" + holder->value_2.print()}});
}

void SevenDayUI::showGoals() {
  const auto fill = [](Widget& cell, const ActContent& item) { showGoalRow(cell, goalRowOf(item)); };
  showList<ActContent>(get<engine::ScrollView>(*root_, "panMain/panView2/lv"),
                       get<Widget>(*root_, "panMain/panView2/panItem"),
                       Game->actCom->getDB().getActData(activity()), {this, fill});
}

void SevenDayUI::showGoods() {
  const ShopGoodsData goods = Game->shopDB->getShopItemDataById(static_cast<int>(today().shop_id));
  // Without a config row there is nothing to draw, and both `decorateShopItem` and the price below
  // read it.
  if (!goods.row) return;
  Widget& panel = get<Widget>(*root_, "panMain/panContentView2");
  // Fills what all shop cells share, including the price to pay. The lines after it add the limit
  // and the full price from the config, which stays zero-like, a default `Triple`, if none is
  // given.
  decorateShopItem(panel, goods);
  const Triple full = goods.row->price.empty() ? Triple() : goods.row->price.front();
  write(panel, {{"labShopCondition", stringCfgCom.contentfmt("seven_goods", goods.max_value)},
                {"txtOld", stringCfgCom.contentfmt("vip_gift_old_price", full.amount)}});
  get<Widget>(panel, "txtOld").refreshLayout();  // the stroke is as long as the text
}

}  // namespace

static const ScreenEntry sevenDayUIEntry("ui.sevenDay.SevenDayUI", "SevenDayUI",
                                         [] { Game->sevenDayCom->openSevenDayUI(); });

void SevenDayCom::openSevenDayUI() {
  // The activities are asked for as well, since two tabs and the marks draw from `actCom`. Their
  // reply may come after the screen is up; `redrawOn` then fills it in.
  Game->actCom->c2s_activity_info();
  reqToSevenDayData(opening([] {
    // No round means no row for the server's day, and the constructor would dereference a missing
    // one.
    if (SevenDayDB::getActFlag()) std::make_shared<SevenDayUI>()->addToScene();
  }));
}
