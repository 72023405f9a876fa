/*
 * Shows the furnace and sends off the order to smelt. Drawing runs down a chain: showTypes,
 * showSubTypes, showRecipes, choose, and from there the slider's callback to showQuantity. A tap
 * on a tab or a recipe enters the chain at its own level, while a change in the bag starts it at
 * the top. type_, subType_, recipe_ and quantity_ carry the choice from step to step, so a field
 * must be set before the next step is called.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SmeltTypeConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Stepper.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/smelt/SmeltCom.h"
#include "ui/tool/ToolCom.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

namespace {

/// The furnace: recipes by type and sub-type, and how many the player makes of the chosen one.
class SmeltView : public UIer {
 public:
  SmeltView();

 private:
  void showTypes();
  void showSubTypes();
  void showRecipes();
  void choose(int recipe);
  void showQuantity(int quantity);
  void onSmeltClicked();
  static void showTabs(RadioDecorator& tabs, const std::vector<int>& types, const CheckBox& model,
                       int chosen);

  int type_ = 1;
  // 0 means that none is chosen yet; showSubTypes then takes the first.
  int subType_ = 0;
  int recipe_ = 0;
  // Counts the things made, not the makes.
  int quantity_ = 0;
  // Both are set once, in the constructor, and used afterwards without a check for null.
  RadioDecorator* types_ = nullptr;
  RadioDecorator* subTypes_ = nullptr;
  // The model from which the tabs of both rows are made.
  std::shared_ptr<CheckBox> cbTab_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> itemCb_;
  std::shared_ptr<Widget> panDetail_;
  std::shared_ptr<engine::ListView> panExpend_;
  std::shared_ptr<Widget> panMaterial_;
  std::shared_ptr<engine::Slider> sld_;
};

SmeltView::SmeltView() : UIer("SmeltView", Game->smeltCom) {
  loadFullCsb("ui/smelt/smeltView.csb");
  // The members have to be bound before anything is drawn, since showTypes dereferences cbTab_ at
  // once.
  bindWidgetList(*root_, {
                             {"panMain/cbTab", cbTab_},
                             {"panMain/lv", lv_},
                             {"panMain/itemCb", itemCb_},
                             {"panMain/panDetail", panDetail_},
                             {"panMain/panDetail/panExpend", panExpend_},
                             {"panMain/panMaterial", panMaterial_},
                             {"panMain/panDetail/panSlider/sld", sld_},
                             {"panMain/panDetail/btnSmelt", {this, [this] { onSmeltClicked(); }}},
                         });
  const auto onType = [this](CheckBox& tab, bool) {
    type_ = tab.getTag();
    // The old sub-type belongs to another type. Clearing it lets showSubTypes choose the first of
    // the new one.
    subType_ = 0;
    showSubTypes();
  };
  const auto onSubType = [this](CheckBox& tab, bool) {
    subType_ = tab.getTag();
    showRecipes();
  };
  types_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panCb"), {.callback = {this, onType}});
  subTypes_ =
      &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panSubCb"), {.callback = {this, onSubType}});
  // The numbers on the tabs and the most that can be made both depend on the bag, so a change
  // redraws from the top. The chosen type and sub-type stay, but showRecipes picks the recipe
  // anew.
  redrawOn({{{GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_CURRENCY_ADD}, [this] { showTypes(); }}});
}

void SmeltView::showTabs(RadioDecorator& tabs, const std::vector<int>& types, const CheckBox& model,
                         int chosen) {
  const auto fill = [](CheckBox& tab, int type, std::size_t) {
    // The tag carries the type's id, which onType and onSubType read back.
    tab.setTag(type);
    setTitleString(tab, SmeltTypeConfig.name(type));
    // Type 3 and its sub-types get 0 here, since getAbleToCompoundNum doesn't count exchanges.
    showBadge(get<Widget>(tab, "badge"), Game->smeltCom->getAbleToCompoundNum(type));
  };
  tabs.updateRadioItems(types, {&tabs, fill}, model);
  tabs.setRadioSelected(chosen, false);
}

void SmeltView::showTypes() {
  showTabs(*types_, Game->smeltCom->getTypeList(), *cbTab_, type_);
  showSubTypes();
}

void SmeltView::showSubTypes() {
  // Types 1 and 2 take the words for combining, higher ones those for exchanging.
  constexpr int kLastCombining = 2;
  const bool combines = type_ <= kLastCombining;
  const auto types = Game->smeltCom->getSubTypeList(type_);
  if (subType_ == 0 && !types.empty()) subType_ = types.front();
  write(*root_, {{"panMain/txt", stringCfgCom.content(combines ? "smelt_select_combine_target"
                                                               : "smelt_select_exchange_target")},
                 {"panMain/panDetail/panSlider/txt",
                  stringCfgCom.content(combines ? "smelt_combine_num" : "smelt_exchange_num")}});
  setTitleString(get<Widget>(*panDetail_, "btnSmelt"),
                 stringCfgCom.content(combines ? "smelt_combine" : "smelt_exchange"));
  showTabs(*subTypes_, types, *cbTab_, subType_);
  showRecipes();
}

/// Begins with the first that can be made.
void SmeltView::showRecipes() {
  const auto recipes = Game->smeltCom->getRecipeList(subType_);
  const auto canMake = [](int recipe) { return Game->smeltCom->getMaxTargetNum(recipe) > 0; };
  const auto first = std::ranges::find_if(recipes, canMake);
  if (!recipes.empty()) return choose(first == recipes.end() ? recipes.front() : *first);
  // Without recipes the list is emptied and choose isn't called.
  showList(*lv_, *itemCb_, recipes, {this, [](Widget&, int) {}});
}

void SmeltView::choose(int recipe) {
  const auto show = [this](Widget& cell, int shown) {
    const Triple target{E_ROLE_ATTR_TYPE::TOOL, SmeltCom::getTarget(shown),
                        static_cast<double>(Game->smeltCom->getMaxTargetNum(shown))};
    addToolAttr(cell, target, shown == recipe_ ? ItemTap::detail : ItemTap::nothing);
    // Only the chosen recipe's icon takes touches, for its details. On the others the tap is left
    // to the cell, which chooses the recipe.
    get<Widget>(cell, "imgIcon").setTouchEnabled(shown == recipe_);
    get<Widget>(cell, "imgSelected").setVisible(shown == recipe_);
    bindClickFunc(cell, {this, [this, shown] { choose(shown); }});
  };
  // Has to come before showList, as the cells compare themselves with recipe_ to find the chosen
  // one.
  recipe_ = recipe;
  showList(*lv_, *itemCb_, Game->smeltCom->getRecipeList(subType_), {this, show}, {.perRow = 4});
  const int most = Game->smeltCom->getMaxTargetNum(recipe);
  const int yield = SmeltCom::getYield(recipe);
  const auto onSlide = [this, yield](engine::Slider& slider) { showQuantity(slider.getValue() * yield); };
  // The slider counts makes, and onSlide turns them into things. With most = 6 and yield = 2 the
  // origin is 3, and a slider at 3 gives a quantity of 6. The division leaves no remainder, since
  // getMaxTargetNum answers with a multiple of the yield.
  Stepper::decorate(*sld_, {.max = most, .step = yield, .origin = most / yield, .callback = {this, onSlide}});
}

void SmeltView::showQuantity(int quantity) {
  const int yield = SmeltCom::getYield(recipe_);
  quantity_ = quantity;
  // At a quantity of 0 the panel still shows what one make gives, needs and costs. With a yield of
  // 2, quantity 0 shows 2 things and the materials of one make; quantity 6 shows 6 things and the
  // materials of 3.
  addToolAttr(get<Widget>(*panDetail_, "panTarget"), {E_ROLE_ATTR_TYPE::TOOL, SmeltCom::getTarget(recipe_),
                                                      static_cast<double>(std::max(quantity, yield))});
  showRewards(*panExpend_, *panMaterial_, SmeltCom::getMaterialList(recipe_, std::max(1, quantity / yield)));
  // The slider's maximum comes from the materials held, so one test of the quantity does for the
  // whole list.
  for (const auto& item : panExpend_->getItems()) {
    setTextColor(get<engine::Text>(*item, "panNum/txt1"), colorOfEnough(quantity > 0));
  }
  Widget& panCost = get<Widget>(*panDetail_, "panCost");
  const auto cost = SmeltCom::getCost(recipe_, std::max(1, quantity / yield));
  panCost.setVisible(cost.has_value());
  if (!cost) return;
  addToolAttr(panCost, *cost, ItemTap::getWay);
  setTextColor(get<engine::Text>(panCost, "txtNum"), colorOfEnough(Game->checkEnough(*cost)));
}

void SmeltView::onSmeltClicked() {
  // The order decides what the player is told: first a missing material, then the cost, then a
  // quantity of 0. Materials are checked for a single make, the cost for the chosen number of
  // makes but at least one.
  const auto missing = Game->smeltCom->getLackMaterialList(recipe_);
  const auto cost = SmeltCom::getCost(recipe_, std::max(1, quantity_ / SmeltCom::getYield(recipe_)));
  if (!missing.empty()) {
    // Leads to the first missing material only; the next one comes up at a later tap.
    Game->toolCom->openGainWayUI(missing.front());
  } else if (cost && !Game->checkEnoughAndTips({*cost})) {
    return;  // he has been led to it
  } else if (quantity_ <= 0) {
    Game->tipMsg(stringCfgCom.content("smelt_0_tips"));
  } else {
    Game->smeltCom->reqSmelt(recipe_, quantity_);
  }
}

}  // namespace

static const ScreenEntry smeltViewEntry("ui.smelt.SmeltView", "SmeltView",
                                        [] { Game->smeltCom->openSmeltView(); });

// Defined here because SmeltView is visible in this file alone. The view is made inside the
// callback, so none is built unless the check on the system calls it.
void SmeltCom::openSmeltView() {
  Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::FURNACE,
                                              {this, [] { std::make_shared<SmeltView>()->addToScene(); }});
}
