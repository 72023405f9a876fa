/*
 * Describes a building in a small window: its level, its text, and a row for each resource that it
 * stores or makes. The events all lead to show(), which reads everything again, lets listStores()
 * gather the rows, gives the window its height through fit(), and then fills the list. Rows of a
 * store tell of the city's stock as a whole, while the row of a producer tells of what lies in
 * that building. Both come as a Store, so the drawing needs to tell them apart only by how the
 * numbers are written.
 */
#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/CityOutput.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using common_util::unitConvert;
using engine::get;
using engine::Widget;

namespace {

/// How much there is of a resource, and how it grows.
struct Store {
  int resource = 0;
  std::int64_t held = 0;
  // The capacity. Zero is possible and leaves the bar empty.
  std::int64_t most = 0;
  std::string note;
  bool isWhole = false;  // its numbers are written in full
};

/// What a building stores and makes.
class CCBuildingTips : public UIer {
 public:
  explicit CCBuildingTips(int building);

 private:
  void show();
  /// The window is as high as what it tells.
  void fit(std::size_t stores, bool hasInfo);
  std::vector<Store> listStores() const;

  const int building_;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<Widget> storeItem_;
};

CCBuildingTips::CCBuildingTips(int building)
    : UIer("CCBuildingTips", Game->ccBuildingCom), building_(building) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuildingTips.csb");
  bindWidgetList(*root_, {{"panMain/listView", listView_}, {"panMain/storeItem", storeItem_}});
  redrawOn({{{GlobalEvent::ON_BUILDING_OUTPUT_CHANGE, GlobalEvent::ON_RESOURCES_UPDATE, Cmd::prosperity,
              Cmd::soldiers},
             [this] { show(); }}});
}

std::string speed(double anHour) {
  // The part after the point is dropped before the number is shortened, so 12.9 an hour is shown
  // as 12.
  return stringCfgCom.contentfmt("slg_res_speed", unitConvert(static_cast<std::int64_t>(anHour)));
}

std::vector<Store> CCBuildingTips::listStores() const {
  using namespace E_BUILDING_LIMIT_TYPE;
  const CCBuildingCom& city = *Game->ccBuildingCom;
  std::vector<Store> stores;
  if (getBuildingType(building_) == E_BUILDING_TYPE::CANGKU) {
    // One row for each resource that the store protects. The amount in the list is the protected
    // part, not the stock; it goes into the note after getHiddenStock() has taken the VIP level
    // into account.
    for (const Triple& hidden : city.getBuildingLimit(building_, PROTECT_NUM)) {
      stores.push_back(
          {hidden.id, city.getResourceNum(hidden.id), city.getResCapacity(hidden.id),
           stringCfgCom.contentfmt("slg_res_store", speed(city.getResOutPutSpeed(hidden.id)),
                                   unitConvert(getHiddenStock(static_cast<std::int64_t>(hidden.amount),
                                                              Game->playerDB->getVip())))});
    }
  }
  const auto& output = city.getBuildingLimit(building_, OUTPUT);
  // A building without output adds no row here. Of its list only the first entry is used.
  if (!output.empty()) {
    const Triple& base = output.front();
    // The technology's value counts in ten-thousandths: a base of 1000 an hour with a value of 500
    // gives 1000 * 500 / 10000, so 50 more.
    const double byTechnology =
        base.amount * city.getTechDevAttrVal(E_TECHDEV_ATTR_TYPE::RESOURCE_SPEED, base.id) / 10000;
    const CityOutput made = city.getBuildingOutput(building_);
    // The note names three speeds: the building's own, the part that technology adds, and the base
    // times the output speed that the city gives for this resource.
    stores.push_back({base.id, made.stored, made.most,
                      stringCfgCom.contentfmt("slg_res_made", speed(base.amount), speed(byTechnology),
                                              speed(base.amount * city.getBuildingOutputSpeed(base.id))),
                      true});
  }
  return stores;
}

// Only the rows and the optional line change the height. Two rows of 80 with the line make 164 +
// 160 + 44 = 368; without it, 324.
void CCBuildingTips::fit(std::size_t stores, bool hasInfo) {
  constexpr float kHead = 164;
  constexpr float kInfo = 44;
  auto& window = get<Widget>(*root_, "panMain");
  const float rows = static_cast<float>(stores) * storeItem_->getContentHeight();
  window.setContentHeight(kHead + rows + (hasInfo ? kInfo : 0));
  // Has to follow the new height, so that what is placed relative to the window moves along.
  window.refreshLayout();
}

void CCBuildingTips::show() {
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const BuildingData data = city.getBuildingData(building_);
  const int type = getBuildingType(building_);
  get<engine::ImageView>(*root_, "panMain/imgIcon").loadTexture(SlgBuildLvConfig.imgName(data.getLvid()));
  changeString(get<engine::Text>(*root_, "panMain/txtDesc"), SlgBuildLvConfig.desc(data.getLvid()));

  // The ruins concern the whole city, but only the store's window mentions them.
  const bool isRuins = type == E_BUILDING_TYPE::CANGKU && city.isBuildingRuins();
  const bool hasSoldiers = type == E_BUILDING_TYPE::DONGFU;
  const std::string soldiers =
      stringCfgCom.contentfmt("slg_soldiers_held", city.getSoldierNum(), city.getSoldierMaxNum());
  write(*root_, {{"panMain/txtName", SlgBuildLvConfig.name(data.getLvid())},
                 {"panMain/txtLv", engine::formatText("%d%s", data.lv, stringCfgCom.content("common_lv"))},
                 {"panMain/txtSoldiers", soldiers}});
  get<Widget>(*root_, "panMain/txtRuins").setVisible(isRuins);
  get<Widget>(*root_, "panMain/txtSoldiers").setVisible(hasSoldiers);

  const std::vector<Store> stores = listStores();
  // Ruins and soldiers share one line of space, so either of them adds its height once.
  fit(stores.size(), isRuins || hasSoldiers);
  // Captures the flag by value and nothing else, so the rows can be filled after this method has
  // returned.
  const auto fill = [isRuins](Widget& cell, const Store& store) {
    const Triple resource{E_ROLE_ATTR_TYPE::RESOURCE, store.resource};
    initTinyIconAndTips(get<engine::ImageView>(cell, "imgIcon"), resource);
    // A capacity of zero would divide by zero, so it counts as empty.
    const double share =
        store.most > 0 ? static_cast<double>(store.held) / static_cast<double>(store.most) : 0;
    // Stock above the capacity fills the bar and no more: 150 of 100 gives 100 percent, while the
    // text beside it still says 150.
    get<engine::LoadingBar>(cell, "bar").setPercent(static_cast<float>(std::min(share, 1.0) * 100));
    write(cell, {{"txtName", Game->attrCom->getName(resource)},
                 {"bar/txt", store.isWhole ? engine::formatText("%d/%d", store.held, store.most)
                                           : unitConvert(store.held) + "/" + unitConvert(store.most)},
                 {"txtNote", store.note}});
    get<Widget>(cell, "imgLess").setVisible(isRuins);
  };
  showList(*listView_, *storeItem_, stores, {this, fill});
}

}  // namespace

// Opens the window for building 31.
static const ScreenEntry ccBuildingTipsEntry("ui.mainhall.CCBuildingTips", "CCBuildingTips", [] {
  constexpr int kWarehouse = 31;
  Game->ccBuildingCom->openBuildingTips(kWarehouse);
});

void CCBuildingCom::openBuildingTips(int building) {
  std::make_shared<CCBuildingTips>(building)->addToScene();
}
