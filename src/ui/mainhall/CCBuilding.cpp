/*
 * Runs one place of the home view: its figure, name, signs, pointing finger and taps. The
 * constructor attaches a part to each child that the widget has, and a missing child leaves that
 * part null, which is why the methods test before they use one. refresh() redraws everything from
 * the stores. A jump leaves its request in extClickParam_, which places the finger and goes along
 * with the tap that onClicked() passes on.
 */
#include "ui/mainhall/CCBuilding.h"

#include <algorithm>
#include <map>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/Clicks.h"
#include "ui/common/Pointer.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetEffects.h"
#include "ui/guide/GuideMgr.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/BuildingFigure.h"
#include "ui/mainhall/BuildingNews.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CastleBar.h"
#include "ui/mainhall/Chatter.h"
#include "ui/mainhall/Tree.h"
#include "ui/mainhall/WorkPanel.h"
#include "ui/role/PlayerDB.h"

using engine::find;
using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

// This is both the effect to create and the name of the child that plays it, by which
// showProgress() finds it again.
constexpr const char* kProgress = "building_process";
constexpr const char* kFinger = "building_figure";

/// Where the finger of a jump points, from the middle. At the other places it lies there.
const std::map<int, Vec2> kFingers{{E_BUILDING::BOOK, {0, -40}},
                                   {E_BUILDING::PEN, {0, -40}},
                                   {E_BUILDING::TARNPOMELI, {10, -30}},
                                   {E_BUILDING::JULINGTAI, {20, -20}}};

Vec2 middleOf(const Widget& widget) { return {widget.getContentWidth() / 2, widget.getContentHeight() / 2}; }

/// Null when the place has no such child.
template <class Part, class... Arguments>
Part* attachTo(Widget& building, const char* child, const Arguments&... arguments) {
  auto* const node = find<Widget>(building, child);
  return node ? &node->attach<Part>(arguments...) : nullptr;
}

}  // namespace

CCBuilding::CCBuilding(Widget& widget, const HomeViewConfigRow& config) : widget_(widget), config_(config) {
  constexpr double kSilence = 30;
  figure_ = attachTo<BuildingFigure>(widget, "anmPanel", config);
  tree_ = attachTo<Tree>(widget, "shuPanel");
  works_ = attachTo<WorkPanel>(widget, "upgradePanel", getType());
  news_ = attachTo<BubbleComp>(widget, "panTips");
  chatter_ = attachTo<Chatter>(widget, "panDialog/bubble", "slg_tpm_xiuxi_maopao", kSilence);
  if (news_) {
    auto& board = get<Widget>(widget_, "panTips/board");
    swing(board);
    // A tap on the board counts as one on the place. The request is cleared afterwards, because
    // onClicked() still has to read it.
    const auto open = [this] {
      onClicked();
      setClickParam({});
    };
    bindClickFunc(board, {this, open});
  }
  if (works_) {
    // The request is done with as soon as the player collects, so its finger goes too.
    const auto collect = [this] {
      setClickParam({});
      works_->collect();
    };
    bindClickFunc(get<Widget>(widget, "upgradePanel/btnCollect"), {this, collect});
  }
  if (auto* const buy = find<Widget>(widget_, "hpProgressPanel/btnBuy"))
    bindClickFunc(*buy, {this, [] { Game->ccBuildingCom->checkBuyLingqi(); }});
}

int CCBuilding::getType() const { return static_cast<int>(config_.id); }

// The first system of the row decides, so funcid must not be empty; front() on an empty list is
// undefined.
bool CCBuilding::isOpen() const {
  return Game->gameSystemCom->checkSystemOpenBySysId(static_cast<int>(config_.funcid.front()));
}

int CCBuilding::getLevel() const {
  // The level here is the league's, and at least 1, so a player without a league doesn't see 0.
  if (getType() == E_BUILDING::SHANMEN) return std::max(Game->leagueDB->getCurLeagueLv(), 1);
  return config_.is_can_upgrade > 0 ? Game->ccBuildingCom->getBuildingData(getHighestBuilding(config_)).lv
                                    : 1;
}

void CCBuilding::changeVisible(bool visible) { widget_.setVisible(visible); }

bool CCBuilding::isVisible() const { return widget_.isVisible(); }

// --- what shows ---

void CCBuilding::refresh() {
  if (figure_) figure_->refresh();
  showNames();
  showProgress();
  showNews();
  if (auto* const bar = find<Widget>(widget_, "hpProgressPanel")) {
    bar->setVisible(Game->ccBuildingCom->isShowHpBar());
    if (bar->isVisible()) showCastleBar(*bar);
  }
  // This has to come last, since the calls above make the same signs visible again.
  if (Game->guideMgr->isStorying()) hideSigns();
}

/// In a cut-scene the city is scenery.
void CCBuilding::hideSigns() {
  for (const char* sign : {"namePanel", "panTips", "upgradePanel", "hpProgressPanel"}) {
    if (auto* const widget = find<Widget>(widget_, sign)) widget->setVisible(false);
  }
}

void CCBuilding::showNames() {
  auto* const names = find<Widget>(widget_, "namePanel");
  if (!names) return;
  const int type = getType();
  // This place needs a second system to be open besides its own before its name shows.
  const bool isReady = type != E_BUILDING::TARNPOMELI ||
                       Game->gameSystemCom->checkSystemOpenBySysId(E_SYSTEM_TYPE::SLG_BUILDING_SHUZHUO);
  names->setVisible(isReady && isOpen());
  write(*names, {{"name", config_.name}, {"lvPanel/lv", std::to_string(getLevel())}});
  const bool hasLevel =
      type == E_BUILDING::SHANMEN ? Game->playerDB->isInLeague() : config_.is_can_upgrade == 1;
  // getLevel() gives 1 for places that have no level, so the number is hidden there.
  get<Widget>(*names, "lvPanel").setVisible(hasLevel);
}

void CCBuilding::showProgress() {
  if (!works_) return;
  works_->show(isOpen());
  // The work is up to date only after show(). When nothing is left to collect, the request to
  // collect is dropped, and its finger with it.
  if (asksToCollect() && works_->getWork().collect == 0) setClickParam({});
  engine::Node* const playing = widget_.getChildByName(kProgress);
  const bool isRising = works_->getWork().running != 0;
  // The child itself tells whether the effect plays, so no flag can disagree with it. If wish and
  // state match, nothing is done and a running effect isn't restarted; if not, it is removed or
  // created.
  if (isRising == (playing != nullptr)) return;
  if (playing) return playing->removeSelf();
  const auto effect = Spine::create(kProgress);
  if (!effect) return;
  effect->setName(kProgress);
  placeEffect(*effect);
}

/// Where the place's row says.
void CCBuilding::placeEffect(engine::Node& effect) const {
  constexpr int kAboveFigure = 10;
  // The row holds the position as two numbers and the scale in hundredths: 150 gives 1.5.
  effect.setPosition({static_cast<float>(config_.pos1[0]), static_cast<float>(config_.pos1[1])});
  effect.setScale(static_cast<float>(config_.scale1) / 100);
  // shared_from_this() needs an effect that a shared pointer already owns, as both callers see to.
  widget_.addChild(effect.shared_from_this(), kAboveFigure);
}

// This effect gets no name, so showProgress() doesn't take it for the sign of a running job.
void CCBuilding::celebrate() {
  const auto effect = Spine::create("building_up", {.ani = ""});
  if (!effect) return;
  placeEffect(*effect);
  effect->playAnimationOnce("animation", true);
}

void CCBuilding::showNews() {
  if (chatter_) {
    const CCBuildingCom& city = *Game->ccBuildingCom;
    // One tree at work is enough to change what is talked about.
    const bool isBusy = !city.getTechJob(1).isWaiting() || !city.getTechJob(2).isWaiting();
    chatter_->talkAbout(isBusy ? "slg_tpm_tech_maopao" : "slg_tpm_xiuxi_maopao");
    get<Widget>(widget_, "panDialog").setVisible(isOpen());
  }
  if (!news_) return;
  const std::string text = getBuildingNews(getType());
  // The news of SHANMEN shows even while the place isn't open; elsewhere a closed place stays
  // silent.
  const bool isShown = !text.empty() && (isOpen() || getType() == E_BUILDING::SHANMEN);
  get<Widget>(widget_, "panTips").setVisible(isShown);
  if (isShown) news_->setText(text);
}

void CCBuilding::speak(const std::string& text) {
  if (chatter_) chatter_->speak(text);
}

// --- taps ---

bool CCBuilding::isNamedAt(Vec2 touch) const {
  const auto* const names = find<Widget>(widget_, "namePanel");
  // A hidden name can't be hit, even if the touch lies where it would be.
  return names && names->isVisible() && names->contains(touch);
}

// An empty value clears the request and 0 is a request of its own. Clearing twice does nothing,
// while setting the same value again still looks whether the finger has to be shown.
void CCBuilding::setClickParam(std::optional<int> parameter) {
  if (!parameter && !extClickParam_) return;
  extClickParam_ = parameter;
  showFinger();
}

/// The arts have nothing to collect: there it is no technology in particular.
bool CCBuilding::asksToCollect() const { return extClickParam_ == 0 && getTreeOfBuilding(getType()) == 0; }

// At most one finger exists. It goes when the request does, and one that is already there stays
// where it is, even if the request has changed.
void CCBuilding::showFinger() {
  constexpr int kTop = 1000;
  engine::Node* const shown = widget_.getChildByName(kFinger);
  if (!extClickParam_ && shown) shown->removeSelf();
  if (!extClickParam_ || shown) return;
  Vec2 place;
  if (asksToCollect()) {
    // With nothing to collect there is no button to point at, so no finger is made.
    if (!works_ || works_->getWork().collect == 0) return;
    const auto& button = get<Widget>(widget_, "upgradePanel/btnCollect");
    // The button lies deeper in the tree than the finger will, so its middle is taken through
    // world coordinates into those of the widget.
    place = widget_.convertToNode(button.convertToWorld(middleOf(button)));
  } else {
    const auto finger = kFingers.find(getType());
    // In a widget of 200 by 100 the middle is (100, 50), and the offset of PEN moves the finger to
    // (100, 10).
    place = middleOf(widget_) + (finger == kFingers.end() ? Vec2() : finger->second);
  }
  const auto finger = std::make_shared<engine::Node>();
  finger->setName(kFinger);
  finger->setPosition(place);
  widget_.addChild(finger, kTop);
  showPointer(*finger, true);
}

void CCBuilding::onClicked() {
  if (ignoring_.isRunning()) return;
  const int system = static_cast<int>(config_.funcid.front());
  if (!Game->gameSystemCom->checkSystemOpenBySysId(system, true)) return;
  // Without a request the place opens with 0, the same as with a request of 0.
  const int parameter = extClickParam_.value_or(0);
  // A place without buildings only leads to another feature, so the jump goes by its system;
  // otherwise the city opens the place by its type.
  if (config_.sub_buildings.empty()) {
    Game->gameSystemCom->jump({system, parameter});
  } else {
    Game->ccBuildingCom->openBuilding(getType(), parameter);
  }
}

void CCBuilding::ignoreTaps(double seconds) {
  // A new wait replaces the old one and counts from now, so a call with 2 during a wait of 5
  // shortens it. The callback is empty because only isRunning() matters.
  ignoring_.stop();
  ignoring_ = widget_.doSthDelay({this, [] {}}, seconds);
}
