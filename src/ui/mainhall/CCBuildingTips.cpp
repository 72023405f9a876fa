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
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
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
  std::int64_t most = 0;
  std::string note;
};

/// What a building stores and makes.
class CCBuildingTips : public UIer {
 public:
  explicit CCBuildingTips(int building);

 private:
  void show();
  std::vector<Store> listStores() const;

  const int building_;
  std::shared_ptr<engine::ScrollView> _listView;
  std::shared_ptr<Widget> _storeItem;
};

CCBuildingTips::CCBuildingTips(int building)
    : UIer("CCBuildingTips", Game->ccBuildingCom), building_(building) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuildingTips.csb");
  bindWidgetList(*_root, {{"panMain/listView", _listView}, {"panMain/storeItem", _storeItem}});
  redrawOn({{{GlobalEvent::ON_BUILDING_OUTPUT_CHANGE, GlobalEvent::ON_RESOURCES_UPDATE, 31001, 31006},
             [this] { show(); }}});
}

std::string speed(double anHour) {
  return stringCfgCom.contentfmt("slg_res_speed", unitConvert(static_cast<std::int64_t>(anHour)));
}

std::vector<Store> CCBuildingTips::listStores() const {
  using namespace E_BUILDING_LIMIT_TYPE;
  const CCBuildingCom& city = *Game->ccBuildingCom;
  std::vector<Store> stores;
  if (getBuildingType(building_) == E_BUILDING_TYPE::CANGKU) {
    for (const Triple& hidden : city.getBuildingLimit(building_, PROTECT_NUM)) {
      stores.push_back({hidden.id, city.getResourceNum(hidden.id), city.getResCapacity(hidden.id),
                        stringCfgCom.contentfmt("slg_res_store", speed(city.getResOutPutSpeed(hidden.id)),
                                                unitConvert(static_cast<std::int64_t>(hidden.amount)))});
    }
  }
  const auto& output = city.getBuildingLimit(building_, OUTPUT);
  if (!output.empty()) {
    const Triple& base = output.front();
    const double byTechnology =
        base.amount * city.getTechDevAttrVal(E_TECHDEV_ATTR_TYPE::RESOURCE_SPEED, base.id) / 10000;
    const CityOutput made = city.getBuildingOutput(building_);
    stores.push_back({base.id, made.stored, made.most,
                      stringCfgCom.contentfmt("slg_res_made", speed(base.amount), speed(byTechnology),
                                              speed(base.amount * city.getBuildingOutputSpeed(base.id)))});
  }
  return stores;
}

void CCBuildingTips::show() {
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const BuildingData data = city.getBuildingData(building_);
  const int type = getBuildingType(building_);
  get<engine::ImageView>(*_root, "panMain/imgIcon").loadTexture(SlgBuildLvConfig.imgName(data.getLvid()));
  changeString(get<engine::Text>(*_root, "panMain/txtDesc"), SlgBuildLvConfig.desc(data.getLvid()));

  std::string info;
  const bool isRuins = type == E_BUILDING_TYPE::CANGKU && city.isBuildingRuins();
  if (isRuins) info = stringCfgCom.content("slg_building_reduce");
  if (type == E_BUILDING_TYPE::DONGFU) {
    info = stringCfgCom.contentfmt("slg_soldiers_held", city.getSoldierNum(), city.getSoldierMaxNum());
  }
  write(*_root, {{"panMain/txtName", SlgBuildLvConfig.name(data.getLvid())},
                 {"panMain/txtLv", engine::formatText("%d%s", data.lv, stringCfgCom.content("common_lv"))},
                 {"panMain/txtInfo", info}});
  setTextColor(get<engine::Text>(*_root, "panMain/txtInfo"), colorOfEnough(!isRuins));

  const auto fill = [](Widget& cell, const Store& store) {
    const Triple resource{E_ROLE_ATTR_TYPE::RESOURCE, store.resource};
    initTinyIconAndTips(get<engine::ImageView>(cell, "imgIcon"), resource);
    const double share =
        store.most > 0 ? static_cast<double>(store.held) / static_cast<double>(store.most) : 0;
    get<engine::LoadingBar>(cell, "bar").setPercent(static_cast<float>(std::min(share, 1.0) * 100));
    write(cell, {{"txtName", Game->attrCom->getName(resource)},
                 {"bar/txt", unitConvert(store.held) + "/" + unitConvert(store.most)},
                 {"txtNote", store.note}});
  };
  showList(*_listView, *_storeItem, listStores(), {this, fill});
}

}  // namespace

static const ScreenEntry screenEntry("ui.mainhall.CCBuildingTips", "CCBuildingTips", [] {
  constexpr int kWarehouse = 31;
  Game->ccBuildingCom->openBuildingTips(kWarehouse);
});

void CCBuildingCom::openBuildingTips(int building) {
  std::make_shared<CCBuildingTips>(building)->addToScene();
}
