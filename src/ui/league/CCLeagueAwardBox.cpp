/*
 * Lists the league gifts that wait for the player, newest first, beside the main gift and the
 * league's gift level. `showGifts` copies the gifts from `LeagueDB` into `gifts_` and draws
 * everything anew from there; it runs again when gifts change or are opened. In between,
 * `onSecondEvent` only renews the time texts, finding each cell's gift by the place in its tag.
 * Opening goes through `LeagueCom`, one gift by its id or all at once, and what comes of it
 * returns as a redraw.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/LeagueGiftConfig.h"
#include "config/LeagueGiftLvConfig.h"
#include "config/SystemParamConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The first activity that brings gifts and is open, or all of them.
void openOffers() {
  constexpr int kActivities = 168;
  for (const engine::Value& id : SystemParamConfig.value(kActivities).items()) {
    // The order of the ids in the parameter decides: with the first closed and the second and
    // third open, the second is opened.
    if (Game->actCom->isOpenAct(id.toInt<int>())) return Game->actCom->openActById(id.toInt<int>());
  }
  Game->actCom->openActView();
}

/// The gifts that wait for the player, and the great one that his league is filling.
class CCLeagueAwardBox : public MemberScreen {
 public:
  CCLeagueAwardBox();

 private:
  void onSecondEvent() override;
  void showGifts();
  void showGift(Widget& cell, const LeagueGiftData& gift, std::size_t place);
  static void showTime(Widget& cell, const LeagueGiftData& gift);
  void showMainGift();
  void openAll();

  // In the order of the list on screen. Cells carry their place in it as a tag, so it may only
  // change together with a redraw of the list.
  std::vector<LeagueGiftData> gifts_;
  std::shared_ptr<engine::Button> btnConfirm_;
};

CCLeagueAwardBox::CCLeagueAwardBox() : MemberScreen("CCLeagueAwardBox") {
  loadFullCsb("ui/league/CCLeagueAwardBox.csb");
  bindWidgetList(
      *root_, {
                  {"panMain/btnConfirm", btnConfirm_, {this, [this] { openAll(); }}},
                  {"panMain/panHint/btnBuy", {this, [] { openOffers(); }}},
                  {"panMain/btnHelp",
                   {this, [] { common_util::openComContentUI(stringCfgCom.content("league_gift_tips3")); }}},
                  {"panMain/btnRecord", {this, [] { Game->leagueCom->openLeagueGiftLogUI(); }}},
              });
  redrawOn({{{Cmd::league_gifts, Cmd::league_gift_changes, Cmd::league_open_gift,
              GlobalEvent::ON_LEAGUE_GIFT_UPDATE},
             [this] { showGifts(); }}});
  scheduleUpdate();
}

void CCLeagueAwardBox::showGifts() {
  const LeagueDB& league = *Game->leagueDB;
  gifts_.clear();
  for (const auto& [id, gift] : league.getGiftList()) gifts_.push_back(gift);
  // The latest time comes first; gifts of the same time keep the order they have in the league's
  // list.
  std::ranges::stable_sort(gifts_, std::greater<>(), &LeagueGiftData::time);
  showList(get<engine::ScrollView>(*root_, "panMain/scvGifts"), get<Widget>(*root_, "panMain/gift"), gifts_,
           {this, [this](Widget& cell, const LeagueGiftData& gift,
                         std::size_t place) { showGift(cell, gift, place); }},
           {.hint = &get<Widget>(*root_, "panMain/panHint")});
  // The caption follows what `openAll` will do: without gifts the button leads to the offers,
  // otherwise it opens the gifts.
  setTitleString(*btnConfirm_,
                 stringCfgCom.content(gifts_.empty() ? "league_gift_tips6" : "league_gift_tips7"));

  constexpr int kMost = 162;
  write(*root_, {{"panMain/txtCount", stringCfgCom.contentfmt("league_gift_tips1", gifts_.size(),
                                                              SystemParamConfig.value(kMost).toInt())}});
  // Without a level for this score both texts stay as they were. The second number is the upper
  // end of the level's range: a score of 120 in a range of 100 to 250 is written with 120 and 250.
  if (const LeagueGiftLvConfigRow* level = leagueGiftLevelOf(league.getGiftScore())) {
    write(*root_, {{"panMain/txtLevel", stringCfgCom.contentfmt("common_lv3", level->id)},
                   {"panMain/txtScore", stringCfgCom.contentfmt("league_gift_tips1", league.getGiftScore(),
                                                                std::ranges::max(level->score_range))}});
  }
  showMainGift();
}

void CCLeagueAwardBox::showGift(Widget& cell, const LeagueGiftData& gift, std::size_t place) {
  // Lets `onSecondEvent` find the gift again from the cell alone.
  cell.setTag(static_cast<int>(place));
  showTime(cell, gift);
  const LeagueGiftConfigRow* kind = LeagueGiftConfig.find(gift.tid);
  get<Widget>(cell, "row/panItem").setVisible(kind != nullptr);
  if (!kind) return;
  addToolAttr(get<Widget>(cell, "row/panItem"), {E_ROLE_ATTR_TYPE::LEAGUE_GIFT, gift.tid, 1});
  constexpr int kFromMember = 1;
  // Only a gift of the member type names its giver; for the others the name is replaced by a
  // general text.
  write(cell, {{"row/txtGiver",
                kind->type == kFromMember ? gift.player_name : stringCfgCom.content("common_none")}});
  changeColor(get<engine::Text>(cell, "row/txtGiver"), PlayerDB::getDHNameColor(gift.player_dh),
              ColorMode::C2);
  // Keeps a copy of the id and not the gift itself, because `showGifts` clears `gifts_` while the
  // button may still be there to press.
  bindClickFunc(get<Widget>(cell, "row/btnOpen"),
                {Game->leagueCom, [id = gift.id] { Game->leagueCom->reqOpenLeagueGift(id); }});
}

/// What is in it, once that is known; until then how long it waits.
void CCLeagueAwardBox::showTime(Widget& cell, const LeagueGiftData& gift) {
  std::string text;
  if (!gift.award.empty()) {
    const Triple& first = gift.award.front();
    text = engine::formatText("%s*%s", Game->attrCom->getName(first), first.amount);
  } else if (gift.time > 0) {
    // Counts down from the gift's time plus the fixed wait: a gift of time 1000 with a wait of 500
    // has 300 left at 1200. A gift with neither award nor time gets an empty text.
    const double left = gift.time + kLeagueGiftTime - TimeUtil->getCurTimeStamp();
    text = stringCfgCom.contentfmt("league_gift_tips4", TimeEx::Get24FormatStr(left));
  }
  write(cell, {{"row/txtTime", text}});
}

void CCLeagueAwardBox::onSecondEvent() {
  for (Widget* cell : CellWindow::of(get<engine::ScrollView>(*root_, "panMain/scvGifts"))->getItems()) {
    const auto place = static_cast<std::size_t>(cell->getTag());
    // A tag outside the list is passed over; a negative one becomes a huge number in the cast and
    // fails the same test.
    if (place < gifts_.size()) showTime(*cell, gifts_[place]);
  }
}

void CCLeagueAwardBox::showMainGift() {
  const int id = Game->leagueDB->getMainGiftId();
  const LeagueGiftConfigRow* gift = LeagueGiftConfig.find(id);
  auto& panel = get<Widget>(*root_, "panMain/panMainGift");
  // Until the main gift's id has a row, the panel keeps what it shows.
  if (!gift) return;
  get<engine::ImageView>(panel, "imgGift").loadTexture(gift->res);
  write(panel, {{"txtTitle", stringCfgCom.contentfmt("league_gift_tips2", gift->sName)}});
  setProgress(get<engine::LoadingBar>(panel, "bar"), static_cast<double>(Game->leagueDB->getGiftProgress()),
              static_cast<double>(gift->max_progress));
}

void CCLeagueAwardBox::openAll() {
  if (gifts_.empty()) return openOffers();
  const LeagueGiftNeeds needs = needsToOpenAllGifts();
  const int cave = Game->ccBuildingCom->getFirstBuildingId(E_BUILDING_TYPE::DONGFU);
  // Either one is enough, so it refuses only when both fall short: with needs of VIP 5 and cave
  // 10, a player of VIP 3 with a cave of level 12 may open all.
  if (Game->playerDB->getVip() < needs.vip && Game->ccBuildingCom->getBuildingLv(cave) < needs.cave) {
    return Game->tipMsg(stringCfgCom.contentfmt("league_gift_tips8", needs.vip, needs.cave));
  }
  // 0 in place of a gift's id asks for all of them.
  Game->leagueCom->reqOpenLeagueGift(0);
}

}  // namespace

static const ScreenEntry ccLeagueAwardBoxEntry("ui.league.CCLeagueAwardBox", "CCLeagueAwardBox",
                                               [] { Game->leagueCom->openLeagueGiftUI(); });

void LeagueCom::openLeagueGiftUI() { std::make_shared<CCLeagueAwardBox>()->addToScene(); }
