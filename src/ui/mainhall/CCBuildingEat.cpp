/*
 * Lets the player trade candies for less fatigue. A redraw runs from showCandies, which settles
 * the chosen candy, to showPicker, which sets the range of the picker, and on to setCount, which
 * writes the text and switches the button. They share candy_, count_ and most_, and a most_ of -1
 * makes showPicker start afresh. eat() checks the stock, sends the request and, once it is
 * accepted, plays the animation. The list and the picker are then redrawn by the tool and player
 * data events.
 */
#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/ItemConfig.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/Chatter.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/zone/ZoneCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr const char* kAtRest = "tpm_shuzuo";
const EffectOptions kSize{.scale = 0.32F};

/// What one candy takes of the player's fatigue.
std::int64_t reliefOf(int candy) {
  const ItemConfigRow* const row = ItemConfig.find(candy);  // null until one has been chosen
  if (!row || row->effect_param.empty()) return 1;
  // The amount loses its fraction and is then raised to at least 1, so 0.5 gives 1 and 30.8 gives
  // 30. showPicker divides by the result, which must not be 0.
  return std::max<std::int64_t>(static_cast<std::int64_t>(row->effect_param.front().amount), 1);
}

/// Candies against fatigue. It shares its name with the screen that makes the player tired, so that each
/// closes the other.
class CCBuildingEat : public UIer {
 public:
  CCBuildingEat();

 private:
  void showCandies();
  void showPicker();
  void setCount(int count);
  void eat();

  int candy_ = 0;
  int count_ = 0;
  int most_ = -1;  // -1 until a candy has been chosen
  CountPicker* picker_ = nullptr;
  Chatter* chatter_ = nullptr;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<Widget> candyItem_;
  std::shared_ptr<Widget> btnMake_;
  std::shared_ptr<Widget> animPanel_;
};

CCBuildingEat::CCBuildingEat() : UIer("CCBuildingPingZhang", Game->ccBuildingCom) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuildingEat.csb");
  bindWidgetList(*root_, {
                             {"panMain/listView", listView_},
                             {"panMain/candyItem", candyItem_},
                             {"panMain/btnMake", btnMake_, {this, [this] { eat(); }}},
                             {"panMain/panScene/animPanel", animPanel_},
                         });
  chatter_ = &get<Widget>(*root_, "panMain/panScene/bubble").attach<Chatter>("slg_eat_maopao");
  showEffect(*animPanel_, kAtRest, true, kSize);
  // setCount does not touch picker_, so it may be called before renderSlider has returned.
  // showPicker does and has to come later.
  picker_ = &Game->componentRender->renderSlider(get<Widget>(*root_, "panMain/slider"), {},
                                                 {this, [this](int count) { setCount(count); }});
  engine::events().listen(GlobalEvent::ON_ADD_SAFE_TIME, engine::Callback(this, [this] { destroy(); }),
                          *this);
  redrawOn({{{GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_GET_PLAYER_DATA}, [this] { showCandies(); }}});
}

/// Those that the player has, or the first kind.
void CCBuildingEat::showCandies() {
  std::vector<int> candies;
  for (const engine::Value& id : SystemParamConfig.value(113).items()) candies.push_back(id.toInt<int>());
  if (candies.empty()) return;
  // Remembered before the filter, since the list may be empty after it and the picker still needs
  // a kind to show.
  const int first = candies.front();
  std::erase_if(candies, [](int candy) { return !Game->toolDB->isHaveTool(candy); });
  if (candies.empty()) candies.push_back(first);
  // A chosen candy that has dropped out of the list, or the 0 from the beginning, gives way to the
  // first one, and the old count is not carried over.
  if (std::ranges::count(candies, candy_) == 0) {
    candy_ = candies.front();
    most_ = -1;
  }
  showPicker();

  const auto fill = [this](Widget& cell, int candy) {
    const auto held = static_cast<double>(Game->toolDB->getToolNum(candy));
    addToolAttr(get<Widget>(cell, "panTool"), {E_ROLE_ATTR_TYPE::TOOL, candy, held}, ItemTap::nothing);
    get<Widget>(cell, "imgSelected").setVisible(candy == candy_);
    const auto onTap = [this, candy] {
      // exchange returns the former choice, so a tap on the candy already chosen keeps the count,
      // while another candy starts at its own maximum.
      if (std::exchange(candy_, candy) != candy) most_ = -1;
      showCandies();
    };
    bindClickFunc(get<Widget>(cell, "panTool/imgIcon"), {this, onTap});
  };
  showList(*listView_, *candyItem_, candies, {this, fill});
}

/// It begins with as many as help, and keeps what the player has chosen as long as there are so many. Without
/// any the button leads to where they are.
void CCBuildingEat::showPicker() {
  const std::int64_t held = Game->toolDB->getToolNum(candy_);
  // Counted in whole candies: a fatigue of 25 and a relief of 10 give 2, and 5 remain.
  const std::int64_t useful = std::max<std::int64_t>(city().getFatigue() / reliefOf(candy_), 0);
  // With none held the range still reaches 1, so that the button can be pressed and eat() can lead
  // on. Otherwise the smaller number counts: 2 useful and 7 held give 2.
  const auto most = engine::Value(held == 0 ? 1 : std::min(useful, held)).toInt<int>();
  // A chosen count of 3 stays 3 when the maximum goes from 5 to 4, and becomes 2 when it falls to
  // 2.
  const int count = most_ < 0 ? most : std::min(count_, most);
  most_ = most;
  picker_->initWithNum({.nNum = count, .minNum = 0, .maxNum = most});
  setCount(count);
}

void CCBuildingEat::setCount(int count) {
  count_ = count;
  const std::string now =
      stringCfgCom.contentfmt("slg_make_eat_pilao", city().getFatigue(), city().getMaxFatigue());
  write(*root_, {{"panMain/txtFatigue", engine::formatText("%s　-%d", now, reliefOf(candy_) * count)}});
  changeEnabled(*btnMake_, count > 0);
}

void CCBuildingEat::eat() {
  // Worked out before the request, because a redraw after the eating may change count_ before the
  // message appears.
  const std::int64_t relief = reliefOf(candy_) * count_;
  const auto onEaten = [this, relief](const engine::Value& reply) {
    if (isRefused(reply)) return;
    chatter_->speak(stringCfgCom.contentfmt("slg_pilao_bubble", Game->zoneCom->getDB().getNickToMe()));
    // The resting figure gives way first; then the panel is made visible, because the next
    // animation plays in it.
    showEffect(*animPanel_, kAtRest, false);
    animPanel_->setVisible(true);
    // The message would cover her while she eats.
    playEffect(*animPanel_, "tpm_chitang", kSize,
               {this, [this, relief] {
                  showEffect(*animPanel_, kAtRest, true, kSize);
                  Game->tipMsg(stringCfgCom.contentfmt("slg_pilao_minus", relief));
                }});
  };
  const auto use = [this, onEaten] {
    Game->toolCom->reqToUseItemByTid(candy_, count_, {this, onEaten}, false);
  };
  Game->checkEnoughAndTips({tools(candy_, count_)}, {this, use});
}

}  // namespace

static const ScreenEntry ccBuildingEatEntry("ui.mainhall.CCBuildingEat", "CCBuildingPingZhang",
                                            [] { Game->ccBuildingCom->openEatPanel(); });

void CCBuildingCom::openEatPanel() { std::make_shared<CCBuildingEat>()->addToScene(); }
