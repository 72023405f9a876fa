/*
 * Draws the rank arena's list as rows of a list view, alternately left and right, with figures
 * that appear one by one and speak in bubbles. The commands that may change the list only ask for
 * it again; showPlaces then compares it with the copy in places_ and, if it differs, adjusts the
 * rows, rewrites them and scrolls to the player. places_ and steps_ run in parallel, and the
 * delayed work for figures and talk finds its row by index. For that reason a step's timer is
 * stopped before the step is removed. A tap on a row leads through challenge to the lineup screen.
 */
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "GameClass.h"
#include "config/BowSsSloganConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/Actor.h"
#include "ui/common/Attempts.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// The part of the rank arena around the player's place, as stairs on which the others stand and talk.
class BowSsUI : public UIer {
 public:
  BowSsUI();
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  /// A step of the stairs.
  struct Step {
    std::shared_ptr<Widget> row;
    // What the row shows now, so that showFigure can tell whether the figure is a different one.
    std::string figure = {};
    // The pending turn to speak, of which a step has one at most; talk replaces it each time.
    engine::Timer talk = {};
  };

  void onSecondEvent() override;
  void showPlaces();
  void showPlace(std::size_t index, const BowSsData& place);
  void showFigures(std::size_t nearest);
  void showFigure(Step& step, const BowSsData& place);
  void showReds();
  void goToOwn();

  void talk(std::size_t index, std::int64_t turn, double rest = 0);
  static std::string sloganOf(const BowSsData& place);
  void challenge(const BowSsData& place) const;

  // The list as last drawn, compared with that of BowDB to skip needless work.
  std::vector<BowSsData> places_;
  // steps_[i] shows places_[i]; showPlaces brings both to the same length.
  std::vector<Step> steps_;
  // How many bubbles are up now, over all steps.
  int talking_ = 0;
  int ownPlace_ = -1;  // that the player has been shown
  std::shared_ptr<engine::ListView> lv_;
};

BowSsUI::BowSsUI() : UIer("BowSsUI", Game->bowCom) {
  loadFullCsb("ui/bow/bowSsUI.csb");
  const auto defend = [] { Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOW_SS_DEF}); };
  const auto shop = [this] {
    Game->shopCom->openShopUI(E_SHOP_TYPE::BOW);
    // Clearing only sets a flag in BowDB and announces nothing, hence the showReds that follows.
    Game->bowDB->clearBowSsShopRed();
    showReds();
  };
  bindWidgetList(*root_,
                 {
                     {"lv", lv_},
                     {"panFoot/btnPlace", {this, [] { Game->bowCom->openBowSsDailyRankUI(); }}},
                     {"panFoot/btnScore", {this, [] { Game->bowCom->openBowSsWeekRankUI(); }}},
                     {"panFoot/panTimes/panRow/btnAdd", {this, [] { Game->bowCom->buyBowssTimes(); }}},
                     {"panFoot/btnFigure", {this, [] { Game->playerCom->openRoleChangeFigureUI(); }}},
                     {"panFoot/btnRecords", {this, [] { Game->bowCom->openBowRecordUI(Arena::ranks); }}},
                     {"panFoot/btnShop", {this, shop}},
                     {"panFoot/btnDefence", {this, defend}},
                 });
  // The first entry draws nothing itself. It asks for the list, and the stairs are redrawn under
  // Cmd::arena_places. Cmd::arena_battles stands in two entries, as it also touches the marks.
  redrawOn({
      // Places change with fights, of which the records tell as well, and figures, slogans and lineups with
      // them.
      {{Cmd::exterior_wear, Cmd::arena_battles, Cmd::set_slogan, Cmd::arena_fight, "bow_ss_def_deploy_close"},
       [] { Game->bowCom->reqToBowSsList(); }},
      {{Cmd::arena_places}, [this] { showPlaces(); }},
      {{Cmd::update_player_attr}, [this] { onSecondEvent(); }},
      {{Cmd::shop_goods, Cmd::save_lineup, Cmd::lineup, Cmd::arena_battles, Cmd::arena_places},
       [this] { showReds(); }},
  });
  scheduleUpdate();
}

void BowSsUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  // BowListUI names this string among its triggers and brings its cards up to date.
  Game->notify("bow_ss_ui_close");
}

// Also run on update_player_attr, so that a change in the attempts doesn't have to wait for the
// next second.
void BowSsUI::onSecondEvent() {
  write(*root_, {{"panHead/txtDate", TimeEx::getCurDateFormat()}});
  showAttempts(get<Widget>(*root_, "panFoot/panTimes"), E_ROLE_RECOVER_ATTR::BOS_SS_TIMES);
}

// --- the stairs ---

void BowSsUI::showPlaces() {
  constexpr float kHeadroom = 70;  // for the first one; the others reach up to the step above
  const BowDB& db = *Game->bowDB;
  // Written before the comparison below, because the score can change while the list stays the
  // same.
  write(*root_, {{"panFoot/btnPlace/txt", stringCfgCom.contentfmt("bow_my_rank", db.getBowSsRankStr())},
                 {"panFoot/btnScore/txt",
                  stringCfgCom.contentfmt("bow_my_score", Game->currencyDB->getBowSsScore())}});
  // BowSsData compares field by field, so a new slogan or power is enough to go on. An equal list
  // leaves rows, timers and scroll position untouched.
  if (places_ == db.getBowSsList()) return;
  places_ = db.getBowSsList();
  // Rows go from the end, which keeps the index of those that stay. The timer is stopped first,
  // since its callback reads steps_ and places_ at an index that is about to vanish.
  while (steps_.size() > places_.size()) {
    steps_.back().talk.stop();
    lv_->removeItem(steps_.size() - 1);
    steps_.pop_back();
  }
  while (steps_.size() < places_.size()) {
    // Counted before the new step is added: indices 0, 2 and 4 copy stepLeft, 1, 3 and 5 copy
    // stepRight.
    const auto& model = get<Widget>(*root_, steps_.size() % 2 == 0 ? "stepLeft" : "stepRight");
    steps_.push_back({.row = engine::copyOf(model)});
    steps_.back().row->setVisible(true);
    if (steps_.size() == 1) {
      steps_.back().row->setContentHeight(steps_.back().row->getContentSize().height + kHeadroom);
    }
    lv_->pushBackCustomItem(steps_.back().row);
  }
  for (std::size_t i = 0; i < places_.size(); ++i) showPlace(i, places_[i]);
  goToOwn();
}

/// Also the way that he has climbed since he last looked.
void BowSsUI::goToOwn() {
  // A player who is not in the list gives the end, and so an index equal to the size.
  const auto own = std::ranges::find_if(
      places_, [](const BowSsData& place) { return Game->playerDB->isPlayerSelf(place.player_id); });
  const auto index = static_cast<std::size_t>(own - places_.begin());
  // ownPlace_ starts at -1, which differs from place 0 as well, so the first list scrolls even for
  // a player without a place.
  const bool isNew = std::exchange(ownPlace_, Game->bowDB->getBowSsMyRank()) != Game->bowDB->getBowSsMyRank();
  // An index past the end is brought back to the last row. For an empty list the subtraction wraps
  // to a huge number, and min then keeps the index 0.
  showFigures(std::min(index, places_.size() - 1));
  constexpr std::size_t kAbove = 2;  // so that those whom he can challenge show as well
  // The player at index 5 scrolls the list to item 3. At index 1 the subtraction stops at 0
  // instead of wrapping below it.
  if (isNew && !places_.empty()) lv_->scrollToItem(index - std::min(index, kAbove));
}

void BowSsUI::showPlace(std::size_t index, const BowSsData& place) {
  constexpr int kTop = 3;
  Widget& row = *steps_[index].row;
  const bool isOwn = Game->playerDB->isPlayerSelf(place.player_id);
  row.setExData(guideKey, static_cast<int>(index) + 1);
  // The first three have a medal in place of the number; the loop below shows the one that fits
  // and hides the others.
  write(row, {{"plate/txtRank", place.rank <= kTop ? "" : std::to_string(place.rank)},
              {"plate/txtName", place.player_name},
              {"plate/txtPower", std::to_string(place.power)}});
  changeColor(get<Text>(row, "plate/txtName"), PlayerDB::getDHNameColor(place.dh), ColorMode::C2);
  for (int medal = 1; medal <= kTop; ++medal) {
    get<Widget>(row, engine::formatText("plate/medal%d", medal)).setVisible(place.rank == medal);
  }
  get<Widget>(row, "imgOwn").setVisible(isOwn);
  bindClickFunc(get<Widget>(row, "btn"), {this, [this, place] { challenge(place); }});
  // The player gets turn 0 and the others a random one from 1 up: 1 to 9 for ten places. The inner
  // max keeps the range valid for a list of one.
  talk(index,
       isOwn ? 0 : engine::randomSource().whole(1, std::max<std::int64_t>(std::ssize(places_) - 1, 1)));
}

/// One after another, so that no frame takes long: first those in view.
void BowSsUI::showFigures(std::size_t nearest) {
  constexpr double kPause = 0.03;
  std::vector<std::size_t> order;
  for (std::size_t i = 0; i < places_.size(); ++i) order.push_back(i);
  // The distance is taken from the larger index, as these are unsigned. With nearest 5 the order
  // is 5, 4, 6, 3, 7: the sort is stable, so of two equally far the lower index comes first.
  std::ranges::stable_sort(order, {},
                           [nearest](std::size_t i) { return i > nearest ? i - nearest : nearest - i; });
  double wait = 0;
  for (const std::size_t i : order) {
    // The list may have become shorter during the wait, so the index is checked again. Reading
    // places_ only now also shows whoever holds the place by then.
    const auto show = [this, i] {
      if (i < places_.size()) showFigure(steps_[i], places_[i]);
    };
    // The wait grows from row to row: 0.03 seconds for the first, 0.3 for the tenth.
    steps_[i].row->doSthDelay({this, show}, wait += kPause);
  }
}

void BowSsUI::showFigure(Step& step, const BowSsData& place) {
  constexpr float kScale = 0.29F;
  constexpr int kTop = 3;
  const std::string figure = PlayerDB::getFigureSpine(place.bust, place.skin_id);
  if (std::exchange(step.figure, figure) == figure) return;
  auto& stand = get<Widget>(*step.row, "panFigure");
  stand.removeAllChildren();
  if (place.rank <= kTop) {
    stand.addChild(
        std::make_shared<Actor>("battle/modeleff/tal_bglight/skeleton",
                                Actor::Params{.ani = place.rank == 1 ? "chen" : "animation", .y = 90}));
  }
  if (!figure.empty()) {
    stand.addChild(std::make_shared<Actor>(figure, Actor::Params{.ani = "idle", .scale = kScale}));
  }
}

// --- what they call out ---

/// Two at most speak at the same time, the player himself oftener than the others. `turn` counts from 0.
void BowSsUI::talk(std::size_t index, std::int64_t turn, double rest) {
  constexpr int kMost = 2;
  constexpr double kSpeech = 4;
  constexpr std::int64_t kTurn = 20;
  const auto wait = [turn] { return static_cast<double>(engine::randomSource().whole(3, 8) + kTurn * turn); };
  const auto say = [this, index, turn, wait] {
    // Whoever finds two speaking lets this turn pass and isn't queued; his next one is planned all
    // the same.
    if (talking_ < kMost) {
      ++talking_;
      auto& bubble = get<Widget>(*steps_[index].row, "bubble");
      bubble.attach<BubbleComp>(220.0F, 28.0F)
          .speak(RichMessage{.content = sloganOf(places_[index]),
                             .richtext_type = E_CONTENT_TYPE::CONTENT_FOR_BOW_SS},
                 kSpeech);
      // This timer is not the step's own. Stopping the step's talk in mid-speech therefore still
      // gives the bubble's slot back.
      doSthDelay({this, [this] { --talking_; }}, kSpeech);
    }
    talk(index, turn, kSpeech + wait());
  };
  // showPlace calls talk again for rows that already have a timer; without this stop they would
  // gather several.
  steps_[index].talk.stop();
  steps_[index].talk = doSthDelay({this, say}, rest + wait());
}

/// The best have words of their own.
std::string BowSsUI::sloganOf(const BowSsData& place) {
  // Up to place 20 a player's own words count, beyond it the slogan chosen by id. Whoever lacks
  // what his place calls for gets a random row of the config.
  constexpr int kBest = 20;
  if (place.rank <= kBest && !place.slogan.empty()) return place.slogan;
  if (place.rank > kBest && place.slogan_id != 0) return BowSsSloganConfig.slogan(place.slogan_id);
  const auto& all = BowSsSloganConfig.getRows();
  return all[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(all) - 1))].slogan;
}

// --- what the player does ---

void BowSsUI::challenge(const BowSsData& place) const {
  constexpr int kTop = 3;
  constexpr int kNearTop = 13;
  if (Game->playerDB->isPlayerSelf(place.player_id)) return;
  // The first three are out of reach from far below: from place 14 place 3 is refused with a tip,
  // from place 13 it is not.
  if (place.rank <= kTop && Game->bowDB->getBowSsMyRank() > kNearTop) {
    return Game->tipMsg(stringCfgCom.content("bow_ss_tips_1"));
  }
  // Without attempts the tap leads to buying some, and the lineup doesn't open.
  if (Game->playerDB->getBowSsLeftTimes() <= 0) return Game->bowCom->buyBowssTimes();
  // Player and computer are handed over in the same form; for a computer player_id is 0, and
  // dup_id and monster_id tell who defends.
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOW_SS_ATK,
                                 .dup_id = place.dup_id,
                                 .rank = place.rank,
                                 .player_id = place.player_id,
                                 .monster_id = place.monster_id});
}

void BowSsUI::showReds() {
  showDot(get<Widget>(*root_, "panFoot/btnRecords/panRed"), Game->bowDB->getBowSsRecordRed());
  showDot(get<Widget>(*root_, "panFoot/btnShop/panRed"), Game->bowDB->getBowSsShopRed());
  // Without an argument the check is about BOW_SS, the lineup that defends here.
  showDot(get<Widget>(*root_, "panFoot/btnDefence/panRed"), BowDB::checkDeployTotalRed());
}

}  // namespace

static const ScreenEntry bowSsUIEntry("ui.bow.BowSsUI", "BowSsUI", [] { Game->bowCom->openBowSsUI(); });

void BowCom::openBowSsUI() {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::BOW_SS)) return;
  reqToGetBowRank();  // on which the shop's goods depend, and so its mark
  // The list is asked for first, and the screen is made in the callback of that request.
  reqToBowSsList(opening([] { std::make_shared<BowSsUI>()->addToScene(); }));
}
