/*
 * Runs the recruitment hall, a screen with a page of pools and a page of ranks, and leads a draw
 * from the tap to the last reward. A tap passes onBtnLuckClicked(), which makes sure of fresh
 * prices and then lets TavernCom ask and send. The reply arrives through notify(): showDraw()
 * queues the companions, and presentNext() shows them one after another until the rewards window
 * opens. untold_ holds the reply meanwhile, so closing the hall early still tells of the gains.
 */
#include "ui/wards/TavernUI.h"

#include <string>

#include "GameClass.h"
#include "config/LuckPoolConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/ListFilling.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/perform/PerformMgr.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/PoolEntry.h"
#include "ui/wards/RankRow.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/WardsCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr const char* kPoolsTab = "btnTongLing";
constexpr const char* kRanksTab = "btnZhaoMu";

Triple currency(int kind) {
  return {E_ROLE_ATTR_TYPE::ASSETS, kind, static_cast<double>(Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, kind))};
}

/// All open ones, and the next that will open: more than one when they wait for the same.
std::vector<TavernPool> listPools() {
  std::vector<TavernPool> shown;
  // A pool without conditions gives an empty Triple, so two such pools count as waiting for the
  // same.
  const auto firstOf = [](const TavernPool& pool) {
    return pool.condition.empty() ? Triple() : pool.condition.front();
  };
  for (const TavernPool& pool : Game->tavernDB->getTavernList()) {
    // Relies on getTavernList() putting open pools first. With A and B open, C and D waiting for
    // rank 5 and E for rank 7, C enters because B is open and D because it matches C, while E is
    // left out. With nothing open, the first closed pool starts the list.
    const bool isNext = shown.empty() || shown.back().is_open || firstOf(shown.back()) == firstOf(pool);
    if (pool.is_open || isNext) shown.push_back(pool);
  }
  return shown;
}

}  // namespace

TavernUI::TavernUI(int page) : UIer("TavernUI", Game->tavernCom), page_(page) {
  loadFullCsb("ui/wards/tavernUI.csb");
  std::shared_ptr<Widget> panDivtSpine;
  const auto showHelp = [] { common_util::openComContentUI(stringCfgCom.content("wards_desc")); };
  bindWidgetList(*root_, {
                             {"panPage/panMain/btnTips", {this, showHelp}},
                             {"panPage/panMain/panTabs", panTabs_},
                             {"panPage/panMain/panRes", panRes_},
                             {"panPage/panMain/panRes/btnConvert",
                              btnConvert_,
                              {this, [] { Game->wardsCom->openExchangeUI(); }}},
                             {"panPage/panMain/lv", lv_},
                             {"panPage/panMain/scvRanks", scvRanks_},
                             {"panPage/panMain/panItem", panItem_},
                             {"panPage/panMain/panRecruitItem", panRecruitItem_},
                             {"panPage/panMain/panRank", panRank_},
                             {"panPage/panMain/panAtandList", panAtandList_},
                             {"panDivtSpine", panDivtSpine},
                         });
  show_ = std::make_unique<DrawShow>(*panDivtSpine);
  const auto choose = [this](engine::CheckBox& tab, bool) {
    // Any tab but the one for pools means the ranks.
    choosePage(tab.getName() == kPoolsTab ? TavernCom::POOLS : TavernCom::RANKS);
  };
  RadioDecorator::decorate(*panTabs_, {.callback = {this, choose}})
      .setRadioSelected(page == TavernCom::POOLS ? kPoolsTab : kRanksTab, false);
  // Currencies, tools, VIP level, activities and the pools themselves all change what either page
  // shows, so each of these redraws the page in view.
  redrawOn({{{Cmd::companion_list, Cmd::recruit_companion, Cmd::tavern, Cmd::update_tool,
              Cmd::update_player_attr, GlobalEvent::ON_ROLE_VIP_UPGRADE, GlobalEvent::ON_ACT_UPDATE},
             [this] { showPage(); }}});
  scheduleUpdate();
}

/// Toasts tell of a draw that nobody sees to its end.
void TavernUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  // The exchange empties untold_, so a reply is told once at most. It's already empty when
  // presentNext() has passed the reply to the rewards window, and no draw is told twice.
  TavernCom::tellDraw(std::exchange(untold_, {}));
}

// --- what shows ---

void TavernUI::choosePage(int page) {
  page_ = page;
  showPage();
}

// Both pages share one screen, and this switches between their lists and refills only the one in
// view. The badge on the pools tab is updated on either page, so it also calls from the page of
// ranks.
void TavernUI::showPage() {
  const bool isPools = page_ == TavernCom::POOLS;
  lv_->setVisible(isPools);
  scvRanks_->setVisible(!isPools);
  get<Widget>(*root_, "panPage/panMain/vista").setVisible(isPools);
  showDot(get<Widget>(*panTabs_, "btnTongLing/badge"), Game->tavernDB->getTavernRedNum() > 0);
  showResources();
  isPools ? showPools() : showRanks();
}

void TavernUI::showResources() {
  const bool isPools = page_ == TavernCom::POOLS;
  const std::vector<Triple> held =
      isPools ? std::vector{currency(E_CURRENCY_ATTR::SILVER), currency(E_CURRENCY_ATTR::GOLD),
                            currency(E_CURRENCY_ATTR::DIAMOND)}
              : TavernDB::getDrawDropItems();
  const std::vector<Widget*> cells = engine::family<Widget>(*panRes_, "itemRes");
  // Runs over the cells rather than the items, because cells left over from the other page have to
  // be hidden: pools show three currencies, ranks four items.
  for (std::size_t i = 0; i < cells.size(); ++i) {
    ::changeVisible(*cells[i], i < held.size());
    if (i >= held.size()) continue;
    initTinyIconAndTips(get<engine::ImageView>(*cells[i], "imgIcon"), held[i]);
    get<engine::Text>(*cells[i], "labNum").setString(common_util::unitConvert(held[i].amount));
  }
  ::changeVisible(*btnConvert_, !isPools);
}

void TavernUI::showPools() {
  const AskForDraw ask{
      this, [this](int pool, int count, Widget& button) { onBtnLuckClicked(pool, count, &button); }};
  // Takes ask by copy, since the list may fill entries after this method has returned.
  const auto fill = [ask](Widget& entry, const TavernPool& pool, std::size_t) {
    showPoolEntry(entry, pool, ask);
  };
  updateItems(*lv_, listPools(), {this, fill}, panItem_);
}

void TavernUI::showRanks() {
  // Picks the template of a row by its content: rank 0 comes first in the test, so such a row gets
  // panRecruitItem_ whether or not it has companions.
  const auto choose = [this](const RankRow& row) {
    if (row.dh == 0) return panRecruitItem_;
    return row.companions.empty() ? panRank_ : panAtandList_;
  };
  showList(*scvRanks_, {this, choose}, listRankRows(), {this, showRankRow});
}

/// The state of the pools is asked for once when a free draw comes.
void TavernUI::onSecondEvent() {
  if (page_ != TavernCom::POOLS) return;
  bool hasNews = false;
  for (const auto& entry : lv_->getItems()) {
    // The tag of an entry is the id of its pool.
    const int pool = entry->getTag();
    showPoolTimes(*entry, pool);
    const double left = Game->tavernDB->getRefreshTime(pool);
    // The window of one second lets a passing timer match about once: 0.4 seconds left asks, and a
    // second later -0.6 doesn't. Pools whose free draw has long been waiting are negative and
    // cause no requests.
    hasNews |= left >= 0 && left < 1;
  }
  if (hasNews) Game->tavernCom->reqTavernData();
}

// --- draws ---

/// Who is short of draws learns which VIP level has enough of them.
bool TavernUI::CheckDrawCost(int pool, int count) const {
  const std::int64_t limit = TavernDB::getOneDrawLimitCount(pool);
  // How far this draw would go beyond the limit. With a limit of 20, 18 draws made and 5 wanted, 3
  // are missing.
  const std::int64_t missing = count + Game->tavernDB->getLdGoldDrawCount(pool) - limit;
  if (missing <= 0) return true;
  const std::vector<std::int64_t>& limits = LuckPoolConfig.limit(pool);  // by VIP level
  for (auto level = static_cast<std::size_t>(Game->playerDB->getVip()) + 1; level < limits.size(); ++level) {
    // Looks above the player's own level for the first one that adds enough. For 3 missing at a
    // limit of 20, a level with 22 is passed over and one with 25 is named. If no level suffices,
    // the plain tip after the loop is shown.
    if (limits[level] - limit < missing) continue;
    Game->rcgCom->showRcgTips(stringCfgCom.contentfmt("vip_prvge_buy1", level),
                              stringCfgCom.content("vip_prvge_buy2"));
    return false;
  }
  Game->tipMsg(stringCfgCom.content("buy_tips2"));
  return false;
}

/// What a draw costs is known once the one before it has been answered.
void TavernUI::onBtnLuckClicked(int pool, int count, Widget* button) {
  if (Game->tavernCom->arePoolsOutdated()) {
    // Repeats the tap after the pools have arrived. By then the button may be gone, hence the weak
    // pointer, and a refusal or a player who has moved on ends it here. The repeat gets past the
    // test above because the reply has lowered the flag.
    const auto goOn = [=, this, tapped = engine::Weak<Widget>(button),
                       from = TapRequest::askedFrom()](const Value& reply) {
      if (!isRefused(reply) && from->isStillThere()) onBtnLuckClicked(pool, count, tapped.get());
    };
    return Game->tavernCom->reqTavernData({this, goOn});
  }
  // A function rather than a value, so the price is worked out when it's needed: a free draw may
  // come, or a ticket be used, between the tap and the answer. An empty list means that the draw
  // is free.
  const auto cost = [pool, count] {
    const bool isFree = count == TavernCom::ONE && Game->tavernDB->getRefreshTime(pool) <= 0;
    return isFree ? std::vector<Triple>()
                  : std::vector<Triple>{Game->tavernDB->getLotteryDrawCost(pool, count)};
  };
  // Gold, diamonds and other currencies except silver call for a question first; silver, tickets
  // and free draws don't.
  const auto isPrecious = [](const Triple& part) {
    return part.type == E_ROLE_ATTR_TYPE::ASSETS && part.id != E_CURRENCY_ATTR::SILVER;
  };
  // Refuses while an earlier draw is unanswered or still being played. The limit comes last,
  // because CheckDrawCost() shows a tip when it fails.
  const auto check = [=, this] {
    return !TavernCom::isDrawing() && !isPlayingSpineAction() && CheckDrawCost(pool, count);
  };
  Question question{.check = check,
                    .cost = cost,
                    .send = [this, pool, count,
                             tapped = engine::Weak<Widget>(button)] { sendDraw(pool, count, tapped.get()); },
                    .silencedAs = "1"};
  if (std::ranges::any_of(cost(), isPrecious)) {
    question.text = [=] { return questionAbout(cost().front(), count); };
  }
  Game->tavernCom->ask(this, question);
}

std::string TavernUI::questionAbout(const Triple& cost, int count) {
  const std::vector<Triple> parts = Game->attrCom->getTransferList({cost});
  const AttrData first = Game->attrCom->getAttrData(parts.front());
  // A cost that stays in one piece is named with its amount. If it's split, the amount comes from
  // the whole cost, and the names of the first and the last part tell what is used.
  return parts.size() == 1
             ? stringCfgCom.contentfmt("tavern_tips_4", first.num, first.name, count)
             : stringCfgCom.contentfmt("tavern_tips_5", Game->attrCom->getAttrData(cost).num, first.name,
                                       Game->attrCom->getName(parts.back()), count, first.name);
}

void TavernUI::sendDraw(int pool, int count, Widget* button) {
  constexpr double kRest = 1;
  drawnPool_ = pool;
  Game->tavernCom->reqToLotteryDraw(pool, count);
  show_->playSound();
  // The button rests for a second after the request. It may be null here, when its widget has gone
  // since the tap.
  if (button) delayButtonTouch(*button, kRest);
}

void TavernUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  if (command == Cmd::draw) showDraw(data);
  // The scene behind the rewards stays until their window closes.
  if (command == "DivtGetRewardsUI_close") show_->hide();
}

/// Companions show themselves before everything else, and toasts wait for the last. Whose card it is when the
/// player has him already, is known only now: the new ones are about to join him.
void TavernUI::showDraw(const Value& reply) {
  // Without companions or items from luck there is nothing to play, and neither the queue nor the
  // toasts are touched.
  if (reply["luck_award"].size() == 0) return;
  untold_ = reply;
  // Held until messages_ is released in presentNext(), after the last card.
  messages_ = Game->pfmMgr->holdMsg(PerformMgr::Toasts::Delayed);
  for (const Triple& award : gainsOf(reply["luck_award"])) {
    if (!ToolDB::isAttendantCard(award)) continue;
    const int tid = ToolDB::getCardToAttendantId(award.id);
    // Looks at the cards already queued as well: if five draws bring the same new companion twice,
    // the first card counts as new and the second as owned, though AttendantDB doesn't list him
    // yet.
    const bool isAgain = std::ranges::count(cards_, tid, &Card::tid) > 0;
    cards_.push_back({tid, isAgain || Game->attendantDB->isHaveAttendant(tid)});
  }
  show_->play({this, [this] { presentNext(); }});
}

void TavernUI::presentNext() {
  if (cards_.empty()) {
    messages_.release();
    return Game->tavernCom->openDivtGetRewardsUI(std::exchange(untold_, {}));
  }
  // Copied, because pop_front() destroys the element.
  const Card card = cards_.front();
  cards_.pop_front();
  // Goes through a delay of 0 instead of a direct call, so the next card isn't opened from within
  // the callback of the one before.
  const auto goOn = [this] { doSthDelay({this, [this] { presentNext(); }}, 0); };
  Game->wardsCom->openRecruitSucceedUI(card.tid, {.is_show_chip = card.isOwned, .callBack = {this, goOn}});
}

static const ScreenEntry tavernUIEntries[] = {
    {"ui.wards.TavernUI", "TavernUI", [] { Game->tavernCom->openTavernUI(TavernCom::POOLS); }},
    {"ui.wards.TavernUI.ranks", "TavernUI", [] { Game->tavernCom->openTavernUI(TavernCom::RANKS); }},
};

// Defined beside the screen, so that TavernCom.cpp needn't include it.
void TavernCom::addHall(int page) { std::make_shared<TavernUI>(page)->addToScene(); }
