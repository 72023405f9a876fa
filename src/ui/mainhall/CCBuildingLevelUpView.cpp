/*
 * Shows the buildings of one place, lets the player switch between them and presents the chosen
 * one with its figure, output and details. index_ is the choice, which the drawing methods read
 * through chosen(). choose() changes it and calls showChoice, which redraws the list and all that
 * belongs to the chosen building. City events lead to the same showChoice, while onSecondEvent
 * refreshes what depends on time without rebuilding the list. The reply to an upgrade request
 * comes back through notify, which may close the screen.
 */
#include <algorithm>
#include <map>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Pointer.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/hud/HudCom.h"
#include "ui/mainhall/BuildingDetail.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/mainhall/CastleBar.h"
#include "ui/mainhall/JobRow.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Nodes.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using E_UPGRADE_KIND::BUILDING;
using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Where the home view shows a kind of building. The blacksmith has no entry: it stands in the castle.
const std::map<int, int> BUILDING_TYPE_MAP{
    {E_BUILDING_TYPE::CANGKU, E_BUILDING::DONGFU},      {E_BUILDING_TYPE::DONGFU, E_BUILDING::DONGFU},
    {E_BUILDING_TYPE::DESKTOP, E_BUILDING::TARNPOMELI}, {E_BUILDING_TYPE::GRASS, E_BUILDING::XIANCAO},
    {E_BUILDING_TYPE::SPRING, E_BUILDING::XIANQUAN},    {E_BUILDING_TYPE::TREE, E_BUILDING::GUSHU},
    {E_BUILDING_TYPE::ZIJING, E_BUILDING::ZIKUANG},     {E_BUILDING_TYPE::JULINGTAI, E_BUILDING::JULINGTAI},
};

/// The buildings of one place in the home city, and what the chosen one gives and needs.
class CCBuildingLevelUpView : public UIer {
 public:
  /// Without a building it begins with one that is being built. A finger points at the one of the guide,
  /// which counts from 1.
  CCBuildingLevelUpView(std::vector<int> buildings, int building, int guide);

 private:
  void notify(const Value& command, const Value& data) override;
  void onSecondEvent() override;
  // buildings_ is not empty, as openLevelUpPanel turns an empty place away, and index_ is 0, the
  // result of a search in it or a row of its list.
  int chosen() const { return buildings_[index_]; }
  void choose(std::size_t index);
  void showStock();
  /// What has come into the stock flies there from the building.
  void flyGains();
  void showChoice();
  void showBuilding();
  void showCastle();
  void showOutput();
  void collect();

  const std::vector<int> buildings_;
  std::size_t index_ = 0;
  // 0 means that no finger is shown.
  int guide_ = 0;
  // What the panel shows at present, to tell a new level from a new choice. Both start at 0, so
  // the first draw is neither skipped nor celebrated.
  int shownBuilding_ = 0;
  int shownLevel_ = 0;
  std::unique_ptr<BuildingDetail> detail_;
  std::shared_ptr<engine::ScrollView> subItemListView_;
  std::shared_ptr<Widget> subItem_;
  std::shared_ptr<Widget> animPanel_;
  std::shared_ptr<Widget> hpProgressPanel_;
  std::shared_ptr<Widget> collectPan_;
};

CCBuildingLevelUpView::CCBuildingLevelUpView(std::vector<int> buildings, int building, int guide)
    : UIer("CCBuildingLevelUpView", Game->ccBuildingCom), buildings_(std::move(buildings)), guide_(guide) {
  setRepeat(true);
  loadFullCsb("ui/mainhall/CCBuildingLevelUpView.csb");
  bindWidgetList(*root_, {
                             {"panTop/btnAdd", {this, [] { Game->rcgCom->openRcgView(); }}},
                             {"panMain/subItemListView", subItemListView_},
                             {"panMain/subItem", subItem_},
                             {"panMain/animPanel", animPanel_},
                             {"panMain/hpProgressPanel", hpProgressPanel_},
                             {"panMain/hpProgressPanel/btnBuy", {this, [] { city().checkBuyLingqi(); }}},
                             {"panMain/collectPan", collectPan_},
                             {"panMain/collectPan/btnCollect", {this, [this] { collect(); }}},
                         });
  // Nothing lies before the only building of a place, and it may be a tower.
  if (buildings_.size() == 1) animPanel_->setPosition(get<Widget>(*root_, "panMain/panGround").getPosition());
  swing(get<Widget>(*collectPan_, "imgIcon"));
  // Has to exist before the redraws and the tick, since showChoice and onSecondEvent both use it.
  detail_ = std::make_unique<BuildingDetail>(*this, get<Widget>(*root_, "panMain/panelDetail"));

  // A given id wins; with 0 the search is for a building in progress. If nothing is found index_
  // stays 0. With building 0 and work on the third building, index_ becomes 2.
  const auto isMeant = [building](int id) {
    return building != 0 ? id == building
                         : city().getQueue(BUILDING).getState(id) == E_BUILDING_STATE::PROCESSING;
  };
  const auto found = std::ranges::find_if(buildings_, isMeant);
  if (found != buildings_.end()) index_ = static_cast<std::size_t>(found - buildings_.begin());
  // The finger is not needed when its building is already chosen: a guide of 2 is dropped at index
  // 1.
  if (static_cast<int>(index_) + 1 == guide_) guide_ = 0;

  redrawOn({
      {{GlobalEvent::ON_RESOURCES_UPDATE, GlobalEvent::ON_CURRENCY_CHANGE}, [this] { showStock(); }},
      {{GlobalEvent::ON_BUILDING_UPDATE, GlobalEvent::ON_RESOURCES_UPDATE, GlobalEvent::ON_SLG_PARAMS_CHANGE,
        Cmd::prosperity},
       [this] { showChoice(); }},
  });
  // Stands apart from redrawOn because it plays a movement in answer to a change, rather than
  // drawing a state.
  engine::events().listen(GlobalEvent::ON_RESOURCES_UPDATE, engine::Callback(this, [this] { flyGains(); }),
                          *this);
  scheduleUpdate();
}

/// Who has begun to build is done here.
void CCBuildingLevelUpView::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  const UpgradeQueue& queue = city().getQueue(BUILDING);
  // Replies to other commands, and to other options of the same command, change nothing here.
  if (command != Value(queue.kind().request) || data["opt"].toInt() != E_BUILDING_OPT::UPGRADE) return;
  const int building = data["id"].toInt<int>();
  // A building may have been put in line rather than started, and the message differs.
  const bool waits = queue.getState(building) == E_BUILDING_STATE::WAITING;
  const std::string name = buildings_.size() > 1 ? getBuildingName(building) : "";
  Game->tipMsg(stringCfgCom.contentfmt(waits ? "slg_building_upgrade9" : "slg_building_upgrade8", name));
  // A reply about a building that is no longer the chosen one leaves the screen open.
  if (building == chosen()) destroy();
}

void CCBuildingLevelUpView::onSecondEvent() {
  // The tag holds the id of the building, set by fill in showChoice. Going over the present cells
  // renews their job display without building the list again.
  for (Widget* cell : CellWindow::of(*subItemListView_)->getItems()) {
    showJob(get<Widget>(*cell, "panJob"), BUILDING, cell->getTag());
  }
  detail_->showTime();
  showCastle();
  showOutput();
}

/// Grass and crystals come later than the others.
std::vector<int> listResources() {
  constexpr int kGrass = 1009;
  constexpr int kCrystals = 1008;
  // The order is that of the items at the top. showStock and flyGains both use it, so a gain flies
  // to the item that shows its resource.
  std::vector<int> resources{E_BUILDING_SOURCE::SPRING, E_BUILDING_SOURCE::LEAF};
  if (Game->gameSystemCom->isOpenBySystemId(kGrass)) resources.push_back(E_BUILDING_SOURCE::GRASS);
  if (Game->gameSystemCom->isOpenBySystemId(kCrystals)) resources.push_back(E_BUILDING_SOURCE::CRYSTAL);
  return resources;
}

void CCBuildingLevelUpView::flyGains() {
  const auto items = engine::family<Widget>(*root_, "panTop/item");
  std::vector<Widget*> targets(E_BUILDING_SOURCE::CRYSTAL);  // by resource; null for those that don't show
  const std::vector<int> resources = listResources();
  for (std::size_t i = 0; i < std::min(items.size(), resources.size()); ++i) {
    // Needs ids that run from 1 to CRYSTAL, the highest: the one with id 3 lies at index 2.
    targets[static_cast<std::size_t>(resources[i] - 1)] = items[i];
  }
  Game->hudCom->playAddResAnimation(*root_, common_util::worldMiddleOf(*animPanel_), targets);
}

void CCBuildingLevelUpView::showStock() {
  using namespace E_ROLE_ATTR_TYPE;
  std::vector<Triple> shown;
  for (const int resource : listResources()) shown.push_back({RESOURCE, resource});
  // Empty entries fill the resources up to four, so that the currency stays the fifth item. With
  // two resources open, the third and fourth items are hidden.
  shown.resize(4);
  shown.push_back({ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND});
  const auto items = engine::family<Widget>(*root_, "panTop/item");
  for (std::size_t i = 0; i < std::min(items.size(), shown.size()); ++i) {
    const Triple& thing = shown[i];
    items[i]->setVisible(thing.type != 0);
    if (thing.type == 0) continue;
    initTinyIconAndTips(get<engine::ImageView>(*items[i], "imgIcon"), thing);
    write(*items[i], {{"txt", common_util::unitConvert(Game->getNum(thing.type, thing.id))}});
    // Captured by value, because shown is gone when the tap comes.
    bindClickFunc(*items[i], {this, [thing] { Game->toolCom->openGainWayUI(thing); }});
  }
}

// --- which building ---

void CCBuildingLevelUpView::choose(std::size_t index) {
  // A tap on the chosen building or on a locked one leaves everything as it is. Otherwise index_
  // and guide_ must be set before showChoice, which compares each row with them.
  if (index == index_ || !city().isUnlocked(buildings_[index], true)) return;
  index_ = index;
  if (static_cast<int>(index) + 1 == guide_) guide_ = 0;
  showChoice();
}

void CCBuildingLevelUpView::showChoice() {
  const auto fill = [this](Widget& cell, int id, std::size_t index) {
    const BuildingData data = city().getBuildingData(id);
    const bool isChosen = index == index_;
    cell.setTag(id);
    get<engine::ImageView>(cell, "imgIcon").loadTexture(SlgBuildLvConfig.imgName(data.getLvid()));
    write(cell, {{"txtName", getBuildingName(id)}, {"txtLv", engine::formatText("%d", data.lv)}});
    get<Widget>(cell, "imgSelected").setVisible(isChosen);
    get<Widget>(cell, "imgLock").setVisible(!data.isUnlocked);
    setGray(get<Widget>(cell, "imgIcon"), !data.isUnlocked);
    showPointer(get<Widget>(cell, "panGuide"), static_cast<int>(index) + 1 == guide_);
    showJob(get<Widget>(cell, "panJob"), BUILDING, id);
    bindClickFunc(cell, {this, [this, index] { choose(index); }});
  };
  // With a single building there is nothing to choose from, so the list gets no rows.
  showList(*subItemListView_, *subItem_, buildings_.size() > 1 ? buildings_ : std::vector<int>(),
           {this, fill});
  showBuilding();
  showCastle();
  showOutput();
  detail_->show(chosen());
}

/// A new level is celebrated.
void CCBuildingLevelUpView::showBuilding() {
  const BuildingData data = city().getBuildingData(chosen());
  const bool isSame = shownBuilding_ == data.id;
  // Resource events lead here too; without this return each of them would remove the figure and
  // start it again.
  if (isSame && shownLevel_ == data.lv) return;
  // The same building with another level counts as upgraded; a change of choice plays nothing.
  if (isSame) playEffect(get<Widget>(*root_, "panMain/panUp"), "building_up");
  animPanel_->removeAllChildren();
  constexpr float kNear = 1.6F / 10000;  // the player stands before it
  // The table counts in ten-thousandths: 10000 there ends as a scale of 1.6.
  const auto scale = static_cast<float>(SlgBuildLvConfig.scale(data.getLvid()));
  const std::string& effect = SlgBuildLvConfig.anmation(data.getLvid());
  showEffect(*animPanel_, effect, true, {.scale = scale * kNear});
  // Half the height of the panel limits the figure, which is shrunk but never enlarged. With a
  // panel of 600, a figure of 400 gets 300 / 400 = 0.75, and one of 200 would get 1.5 but is held
  // at 1. If no Spine is found under this name, the scale given to showEffect remains.
  if (auto* figure = engine::find<Spine>(*animPanel_, effect)) {
    const float room = animPanel_->getContentHeight() / 2 / figure->getBoundSize().height;
    figure->setScale(scale * kNear * std::min(room, 1.0F));
  }
  shownBuilding_ = data.id;
  shownLevel_ = data.lv;
}

// --- what it has and gives ---

void CCBuildingLevelUpView::showCastle() {
  const bool isShown = getBuildingType(chosen()) == E_BUILDING_TYPE::DONGFU && city().isShowHpBar();
  hpProgressPanel_->setVisible(isShown);
  if (isShown) showCastleBar(*hpProgressPanel_);
}

void CCBuildingLevelUpView::showOutput() {
  const CityOutput output = city().getBuildingOutput(chosen());
  // With nothing stored the panel is hidden, and its icon and numbers are left as they were.
  collectPan_->setVisible(output.stored > 0);
  if (output.stored == 0) return;
  const Triple made{E_ROLE_ATTR_TYPE::RESOURCE, city().getOutputResource(chosen())};
  initTinyIconAndTips(get<engine::ImageView>(*collectPan_, "imgIcon"), made);
  write(*collectPan_, {{"txt", engine::formatText("%d/%d", output.stored, output.most)}});
}

void CCBuildingLevelUpView::collect() {
  // When collecting is not possible, a message takes the place of the request. The numbers are not
  // touched here; they follow when showOutput runs again.
  if (!city().checkBuildingResCanBeCollect(chosen())) {
    Game->tipMsg(stringCfgCom.content("slg_building_res_full"));
  } else {
    city().reqCollect(chosen());
  }
}

}  // namespace

static const ScreenEntry ccBuildingLevelUpViewEntry("ui.mainhall.CCBuildingLevelUpView",
                                                    "CCBuildingLevelUpView", [] {
                                                      Game->ccBuildingCom->openLevelUpPanel(
                                                          E_BUILDING::XIANQUAN);
                                                    });

void CCBuildingCom::openLevelUpPanel(int place, int building, int guide) {
  const auto& ids = HomeViewConfig.sub_buildings(place);
  // chosen() needs at least one building, so a place without any opens no screen.
  if (ids.empty()) return;
  std::make_shared<CCBuildingLevelUpView>(std::vector<int>(ids.begin(), ids.end()), building, guide)
      ->addToScene();
}

void CCBuildingCom::openLevelUpPanelBySlgBuildgingType(int type, int building) {
  // A type that is not in the map falls back to DONGFU, while GRASS, for example, leads to
  // XIANCAO.
  const auto place = BUILDING_TYPE_MAP.find(type);
  openLevelUpPanel(place == BUILDING_TYPE_MAP.end() ? E_BUILDING::DONGFU : place->second, building);
}
