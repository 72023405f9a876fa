/*
 * Offers shields for the city, each lasting some hours and costing some fatigue. The constructor
 * fills a row for each offer and marks the first; a tap moves the mark through choose(), and the
 * button sends the marked offer through make(). The offers are read again from the configuration
 * at each step, so the panel keeps only an index into them. It closes when ON_ADD_SAFE_TIME
 * arrives, not when the request is sent.
 */
#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/BuildingScreen.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/Chatter.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What the shop of shields offers: {hours, fatigue, picture}.
const Value& offers() { return SystemParamConfig.value(106); }

/// Puts a shield over the city for some hours, which tires the player.
class CCBuildingPingZhang : public BuildingScreen {
 public:
  CCBuildingPingZhang();

 private:
  void onSecondEvent() override;
  void choose(std::size_t offer);
  void make();

  // Index into offers(), set by choose() and read only when the button is pressed.
  std::size_t chosen_ = 0;
};

CCBuildingPingZhang::CCBuildingPingZhang()
    : BuildingScreen("CCBuildingPingZhang", E_BUILDING::TARNPOMELI, Game->ccBuildingCom) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuidingPingZhang.csb");
  bindWidgetList(*root_, {{"panMain/btnMake", {this, [this] { make(); }}}});
  get<Widget>(*root_, "panMain/bubble").attach<Chatter>("slg_pingzhang_maopao");
  const auto items = engine::family<Widget>(*root_, "panMain/item");
  for (std::size_t i = 0; i < items.size(); ++i) {
    const Value& offer = offers()[i];
    items[i]->setVisible(i < offers().size());
    if (i >= offers().size()) continue;
    get<engine::ImageView>(*items[i], "imgIcon")
        .loadTexture(engine::formatText("gameres/common/%s.png", offer[2].toText()));
    write(*items[i], {{"txt", stringCfgCom.contentfmt("slg_make_pingzhang_time", offer[0].toInt())}});
    // The index is captured by value, since i goes on changing while the other rows are bound.
    bindClickFunc(*items[i], {this, [this, i] { choose(i); }});
  }
  // Runs once the rows are filled, so that one is marked and the fatigue is written before the
  // first tap.
  choose(0);
  engine::events().listen(GlobalEvent::ON_ADD_SAFE_TIME, engine::Callback(this, [this] { destroy(); }),
                          *this);
  redrawOn({{{Cmd::city_shield}, [this] { onSecondEvent(); }}});
  scheduleUpdate();
}

void CCBuildingPingZhang::onSecondEvent() {
  const double left = city().getSafeLeftTime();
  // Without a shield the line is hidden, so the zero time written below isn't seen.
  get<Widget>(*root_, "panMain/txtTime").setVisible(left > 0);
  write(*root_,
        {{"panMain/txtTime", stringCfgCom.contentfmt("slg_pingzhang_left", TimeEx::Get24FormatStr(left))}});
}

void CCBuildingPingZhang::choose(std::size_t offer) {
  chosen_ = offer;
  const auto items = engine::family<Widget>(*root_, "panMain/item");
  for (std::size_t i = 0; i < items.size(); ++i) {
    get<Widget>(*items[i], "imgSelected").setVisible(i == offer);
  }
  // The offer's fatigue is appended rather than summed: with 30 of 100 and an offer of 20, the
  // line ends in "+20".
  const std::string now =
      stringCfgCom.contentfmt("slg_make_pingzhang_pilao", city().getFatigue(), city().getMaxFatigue());
  write(*root_, {{"panMain/txtFatigue", engine::formatText("%s　+%d", now, offers()[offer][1].toInt())}});
}

void CCBuildingPingZhang::make() {
  const auto hours = offers()[chosen_][0].toInt<int>();
  // Reaching the limit is allowed: 80 and 20 make 100 of 100 and go through, while 81 and 20 make
  // 101 and lead to the question, with no request sent.
  const std::int64_t fatigue = city().getFatigue() + offers()[chosen_][1].toInt();
  if (fatigue > city().getMaxFatigue()) {
    return askFirst(stringCfgCom.content("slg_pingzhang_tied"), {&city(), [] { city().openEatPanel(); }});
  }
  // Holds copies and nothing of the panel, which may have closed by the time this runs.
  const auto tell = [hours, fatigue] {
    Game->tipMsg(stringCfgCom.contentfmt("slg_add_huzhao_tips1", hours));
    Game->tipMsg(stringCfgCom.contentfmt("slg_add_huzhao_tips2", fatigue, city().getMaxFatigue()));
  };
  city().reqTurnSafe(hours, {&city(), tell});
}

}  // namespace

static const ScreenEntry ccBuildingPingZhangEntry("ui.mainhall.CCBuildingPingZhang", "CCBuildingPingZhang",
                                                  [] { Game->ccBuildingCom->openPingZhangPanel(); });

void CCBuildingCom::openPingZhangPanel() { std::make_shared<CCBuildingPingZhang>()->addToScene(); }
