/*
 * Runs a lottery wheel, with its prizes, costs and log of winners, for one draw or up to ten in a
 * row. A tap goes through start, sometimes a question, then drawPrizes, the server's reply in
 * onAnswer, turnTo and onRest, which either asks for the next draw or ends the series in finish.
 * Two members tie these steps together: draws_ is above zero while a series is under way and
 * blocks a new one, and gains_ is the hold that keeps news of a prize back until the wheel rests.
 */
#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/ItemConfig.h"
#include "config/LotteryDrawConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/Lottery.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/WinnersList.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Links.h"
#include "util/effect_utils/Dial.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

// The most draws that one tap can start while the box is ticked.
constexpr std::int64_t kTen = 10;

/// The wheel of a lottery. It turns to where the server's answer says; what has been won is told when it has
/// come to rest, or when the screen closes.
class LotteryAct : public UIer {
 public:
  explicit LotteryAct(int content);

 private:
  void showSectors();
  void showSector(Widget& sector, const Value& prize, int share);
  void showTexts();

  std::int64_t getHeld() const { return Game->toolDB->getToolNum(static_cast<int>(row_.cost_item_id)); }
  bool isTen() const;
  void start();
  bool checkGold() const;
  void drawPrizes(int times);
  /// Until they are over, nobody can begin anew.
  void lock(int draws);
  void onAnswer(const Value& reply);
  void turnTo(std::int64_t place);
  void onRest();
  void finish();
  void leaveWhenOver();

  int content_;
  const LotteryDrawConfigRow& row_;
  std::shared_ptr<Dial> dial_;
  double angle_ = 0;    // where the wheel rests
  int draws_ = 0;       // still to come, that under way included
  bool isRun_ = false;  // of ten draws, which turn faster
  // Taken in lock before each request and released in onRest or finish; it also goes when the
  // screen is destroyed.
  Hold gains_;
};

// The config row is dereferenced without a test, so it must exist before the screen is made;
// openLotteryView checks this.
LotteryAct::LotteryAct(int content)
    : UIer("LotteryAct", Game->actCom),
      content_(content),
      row_(*LotteryDrawConfig.find(ActivityContentConfig.activity_id(content))) {
  loadFullCsb("ui/activity/LotteryAct.csb");
  setViewType(ViewType::modal);
  bindWidgetList(*root_, {{"panMain/panWheel/btnStart", {this, [this] { start(); }}},
                          {"panMain/cb", {this, [this] { showTexts(); }}}});
  fitIconSize(get<engine::ImageView>(*root_, "panMain/title"), LotteryDrawConfig.title_res(row_.id));
  const auto showLog = [this] {
    constexpr int kSentence = 85;
    showWinners(get<Widget>(*root_, "panMain/panLog"), get<Widget>(*root_, "panMain/item"),
                Game->actCom->getDB().getLog(), kSentence);
  };
  // The sectors come from the config row alone, so no command is listed for them. The texts also
  // follow tool and VIP changes, because the number of held items and the daily limit depend on
  // them.
  redrawOn({
      {{}, [this] { showSectors(); }},
      {{Cmd::act_list}, [this] { leaveWhenOver(); }},
      {{Cmd::act_list, Cmd::lottery, Cmd::lottery_draw, Cmd::lottery_pool, Cmd::update_tool,
        GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_ROLE_VIP_UPGRADE},
       [this] { showTexts(); }},
      {{Cmd::lottery, Cmd::lottery_log},
       [this, showLog] {
         // A new log entry would give the prize away while the wheel still turns. The refresh
         // requested in finish makes up for the skipped redraw.
         if (!gains_) showLog();
       }},
  });
}

// --- what it shows ---

void LotteryAct::showSectors() {
  // Counts anew on each redraw and only for shares of the pool. Prizes whose first values are
  // 1000, 5 and 1000 are passed on with the share numbers 1, 0 and 2.
  int shares = 0;
  const auto fill = [this, &shares](Widget& sector, const Value& prize) {
    constexpr std::int64_t kShare = 1000;
    if (prize[0].toInt() == kShare) ++shares;
    showSector(sector, prize, prize[0].toInt() == kShare ? shares : 0);
  };
  fillPlaces(get<Widget>(*root_, "panMain/panWheel/dial"), "p", row_.droplist.items(), fill);
}

/// Shares of the pool stand in their order on the wheel: the first, the second or the third.
void LotteryAct::showSector(Widget& sector, const Value& prize, int share) {
  constexpr std::int64_t kSpecial = 1001;
  auto& icon = get<engine::ImageView>(sector, "imgIcon");
  // Neither a share nor the special prize, so it is an ordinary item and its cell needs no help
  // text.
  if (share == 0 && prize[0].toInt() != kSpecial) {
    addToolAttr(sector, tripleOf(prize));
    return;
  }
  // The share is stored in hundredths of a percent and cut to whole percents: 1500 is shown as
  // 15%.
  write(sector, {{"txtNum", share > 0 ? engine::formatText("%d%%", prize[2].toInt() / 100) : ""}});
  fitIconSize(icon, share > 0 ? engine::formatText("gameres/active/lotterydraw/10%d.png", share)
                              : "gameres/active/lotterydraw/1.png");
  const std::string help =
      share > 0
          ? stringCfgCom.contentfmt("lottery_yuanbao", engine::formatText("%d%%", prize[2].toInt() / 100))
          : row_.tips;
  // The text is captured by value because the tap comes long after this method has returned.
  bindClickFunc(icon, {this, [help] { common_util::openComContentUI(help); }});
}

void LotteryAct::showTexts() {
  const ActivityDB& lottery = Game->actCom->getDB();
  const std::int64_t held = getHeld();
  const std::string item = ItemConfig.icon(row_.cost_item_id);
  const std::string gold =
      Game->attrCom->getIcon({E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND});
  const std::int64_t most = lotteryDrawsOf(row_.id, Game->playerDB->getVip());
  Widget& main = get<Widget>(*root_, "panMain");
  write(main, {{"txtTime", stringCfgCom.contentfmt(
                               "act_runs", Game->actCom->getShowTime(static_cast<int>(row_.id), false))}});
  // The two panels exclude each other: a lottery with a pool shows its amount, one without shows
  // the draws left today.
  const bool hasPool = row_.in_pool > 0;
  get<Widget>(main, "panTxt").setVisible(hasPool);
  get<Widget>(main, "panTxt3").setVisible(!hasPool);
  setContent(get<Widget>(main, "panTxt/txt1"),
             stringCfgCom.contentfmt("act_lottery_pool", lottery.getPoolData()));
  fitIconSize(get<engine::ImageView>(main, "panTxt/img1"), gold);
  // More draws may have been made than the limit allows for, so the rest is kept from going
  // negative: 7 made of 5 shows 0/5.
  setContent(get<Widget>(main, "panTxt3/txt2"),
             engine::formatText("%d/%d", std::max<std::int64_t>(most - lottery.getTdyLdTimes(), 0), most));

  fitIconSize(get<engine::ImageView>(main, "panHeld/imgHeld"), item);
  setContent(get<Widget>(main, "panHeld/txtHeld"), std::to_string(held));
  // A held item pays before gold does, so the price reads 1 item as long as there is one, and the
  // gold price otherwise.
  fitIconSize(get<engine::ImageView>(main, "panCost/imgCost"), held > 0 ? item : gold);
  setContent(get<Widget>(main, "panCost/txtCost"), held > 0 ? "1" : std::to_string(row_.cost_gold));
}

// --- draws ---

bool LotteryAct::isTen() const { return get<engine::CheckBox>(*root_, "panMain/cb").isSelected(); }

bool LotteryAct::checkGold() const {
  // One held item covers a draw, whatever the gold. The price compared here is that of a single
  // draw.
  if (getHeld() > 0 || Game->currencyDB->getGoldAndDiamond() >= row_.cost_gold) return true;
  Game->rcgCom->showRcgTips();
  return false;
}

void LotteryAct::start() {
  if (draws_ > 0) return;
  // Only draws for gold count against the daily limit here; held items are added on top. With a
  // limit of 10, 12 made and 3 items held, this gives -2, which is raised to 0, and 3 draws are
  // possible.
  const std::int64_t forGold =
      lotteryDrawsOf(row_.id, Game->playerDB->getVip()) - Game->actCom->getDB().getTdyLdTimes();
  const std::int64_t possible = getHeld() + std::max<std::int64_t>(forGold, 0);
  if (possible <= 0) {
    // Nothing is left to draw with, so the player is shown how many draws each VIP level adds.
    std::vector<GameCom::VipCount> ladder;
    for (const auto& [level, draws] : row_.vip_add_times) ladder.push_back({level, draws});
    return Game->tinyCom->showVipBuyTimesTips(ladder);
  }
  // Ten is an upper bound: with 6 possible the series has 6 draws. If just one is possible, it is
  // treated as a single draw even with the box ticked.
  const int times = isTen() ? static_cast<int>(std::min(possible, kTen)) : 1;
  const auto begin = [this, times] {
    // Tested again because this may run only after the question is answered, when another series
    // could already be under way.
    if (draws_ == 0) drawPrizes(times);
  };
  // Items cover all the draws, so no gold is spent and nothing is asked.
  if (getHeld() >= times) return begin();
  const char* const question = times == 1 ? "lottery_act_tips1" : "lottery_act_tips2";
  // The draws that gold must pay for: 10 draws with 4 items held leave 6. The text gets this
  // number along with the price of one draw.
  const std::int64_t paid = times - getHeld();
  // The gold is checked here for a single draw only; for several the check passes at once.
  Game->actCom->ask(this, {.check = [this, times] { return times > 1 || checkGold(); },
                           .text =
                               [this, question, times, paid] {
                                 return times == 1
                                            ? stringCfgCom.contentfmt(question, row_.cost_gold)
                                            : stringCfgCom.contentfmt(question, times, paid, row_.cost_gold);
                               },
                           .send = begin,
                           .command = Cmd::lottery_draw,
                           .silencedAs = times == 1 ? "" : question});
}

/// The button stays locked from the tap to the end of all draws, a refusal or a time-out.
void LotteryAct::drawPrizes(int times) {
  // Set at the first draw of a series only. A series of 3 calls this with 3, 2 and 1, and the last
  // call must not switch back to the slow turn. In those later calls draws_ is still above zero.
  if (draws_ == 0) isRun_ = times > 1;
  lock(times);
  // Each request is for one draw, however many are still to come. The lock is taken first, so the
  // reply finds the hold in place.
  Game->actCom->c2sDrawAward(content_, {this, [this](const Value& reply) { onAnswer(reply); }},
                             {this, [this] { finish(); }});
}

void LotteryAct::lock(int draws) {
  draws_ = draws;
  changeEnabled(get<Widget>(*root_, "panMain/panWheel/btnStart"), false);
  gains_ = Game->actCom->lotteryGains().wait();
}

void LotteryAct::onAnswer(const Value& reply) {
  // A refusal drops the remaining draws of the series too.
  if (isRefused(reply)) return finish();
  // A reply can arrive after finish has already run on a time-out. Locking for one draw lets the
  // wheel turn to it, and onRest then ends instead of asking for another draw.
  if (draws_ == 0) lock(1);  // nobody waited for it any more
  for (const Triple& gain : gainsOf(reply["awards"])) {
    // Tied to attrCom and not to this screen, with the gain copied, because the telling may come
    // when the screen is already closing.
    Game->actCom->onLotteryStop({Game->attrCom, [gain] { Game->attrCom->showGetToolTip(gain); }});
  }
  turnTo(reply["pos"].toInt());
}

void LotteryAct::turnTo(std::int64_t place) {
  // Places count from 1, and the wheel stops in the middle of a sector of 30 degrees. Place 3 lies
  // at 75; with three full turns the target is 1155, with the two of a series it is 795.
  constexpr double kSector = 30;
  const int turns = isRun_ ? 2 : 3;
  const double target = static_cast<double>(place) * kSector - kSector / 2 + 360 * turns;
  // The last target still contains its full turns, so only the remainder is the start: 1155
  // becomes 75. Even place 1 in a series has the target 735, which is beyond any start below 360,
  // so the wheel runs forward.
  Dial::Args args{.from = std::fmod(angle_, 360), .to = target, .dur = isRun_ ? 2.0 : 5.0, .count = 0};
  if (isRun_) {
    args.vertList = {{0.2, 600}, {std::nullopt, 600}, {0.1, 45}, {0.1, 0}};
  } else {
    args.vertList = {{0.5, 500}, {std::nullopt, 500}, {1, 45}, {1, 0}};
  }
  // Stored before the wheel moves; from here on it is the place where this turn will end.
  angle_ = target;
  dial_ = std::make_shared<Dial>(get<Widget>(*root_, "panMain/panWheel/dial"), args,
                                 engine::Callback{this, [this] { onRest(); }});
  dial_->run();
}

void LotteryAct::onRest() {
  // Released before the next request, so that each prize of a series is told after its own turn.
  // The next lock takes a new hold.
  gains_.release();
  // The draw that has just ended is still counted, so 1 means that it was the last.
  if (draws_ > 1) return drawPrizes(draws_ - 1);
  finish();
}

void LotteryAct::finish() {
  // Must be zero before the refresh, or leaveWhenOver would still take the series for running and
  // keep a closed activity on the screen.
  draws_ = 0;
  gains_.release();
  changeEnabled(get<Widget>(*root_, "panMain/panWheel/btnStart"), true);
  requestRefresh();
}

/// The last turn is shown to its end.
void LotteryAct::leaveWhenOver() {
  if (draws_ > 0 || Game->actCom->isAcContentOpen(content_)) return;
  Game->tipMsg(stringCfgCom.content("common_act_closed"));
  destroy();
}

}  // namespace

static const ScreenEntry lotteryActEntry("ui.activity.LotteryAct", "LotteryAct",
                                         [] { Game->actCom->openLotteryView(); });

void ActivityCom::openLotteryView(int content) {
  // 0 stands for no particular content: the current lottery is looked up, and if there is none it
  // stays 0 and the player is told that the activity is closed.
  if (content == 0) content = getLotteryContenId().value_or(0);
  if (content == 0 || !LotteryDrawConfig.find(ActivityContentConfig.activity_id(content))) {
    return Game->tipMsg(stringCfgCom.content("common_act_closed"));
  }
  // The screen is made in the callback handed to the data request, not right here.
  c2sGetLotteryData(content, opening([content] { std::make_shared<LotteryAct>(content)->addToScene(); }));
}
