/*
 * Lets the player look at two skins, choose one and put it on, using up an item first if the skin
 * must still be activated. The cells of the radio group carry skin ids as tags; a pick goes to
 * choose(), which keeps it in skin_ and shows the figure, and confirm() acts on skin_. Events of
 * items and exterior redraw the cells through initView(), while the red mark has a handler of its
 * own.
 */
#include "GameClass.h"
#include "config/EffMgrConfig.h"
#include "config/RoleResConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Widget;

namespace {

// These ids must match the tags of the check boxes, the cb4002 in the path used by showMarks(),
// and the rows of RoleResConfig.
enum Skin { PLAIN = 4001, FESTIVE = 4002 };

/// What the protagonist wears on the road through the dungeon.
class PomeliSkin : public UIer {
 public:
  PomeliSkin();

 private:
  void addFigure(const char* path, const char* effect, Skin skin);
  void initView();
  void choose(int skin);
  void showMarks();
  void confirm();

  // The skin being looked at, which needn't be the one worn.
  int skin_ = PLAIN;
  // Must be set before the first redraw, because initView() uses it without a test.
  RadioDecorator* skins_ = nullptr;
};

PomeliSkin::PomeliSkin() : UIer("PomeliSkin", Game->dungeonCom) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/dungeon/PomeliSkin.csb");
  bindWidgetList(*root_, {{"panMain/btnConfirm", {this, [this] { confirm(); }}}});
  skins_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panSkins"),
      {.callback = {this, [this](engine::CheckBox& cell, bool) { choose(cell.getTag()); }}});
  addFigure("panMain/panRole/panSkin1", "zoneSkin1", PLAIN);
  addFigure("panMain/panRole/panSkin2", "zoneSkin2", FESTIVE);
  // The handlers are kept apart because choose() itself sends GAME_PERSON_MODIFY_IMG. If that ran
  // initView(), the selection would jump back to the worn skin just after a pick.
  redrawOn({
      {{GlobalEvent::ON_TOOL_UPDATE, Cmd::update_exterior}, [this] { initView(); }},
      {{GlobalEvent::GAME_PERSON_MODIFY_IMG}, [this] { showMarks(); }},
  });
}

/// It stands on the lower edge of its place.
void PomeliSkin::addFigure(const char* path, const char* effect, Skin skin) {
  constexpr float kHeight = 600;
  constexpr float kWhole = 10000;
  auto& place = get<Widget>(*root_, path);
  // Fits a figure 600 high to its place and then applies the configured scale, counted in
  // ten-thousandths: a place 300 high and a scale of 12000 give 0.5 * 1.2 = 0.6.
  const float scale =
      place.getContentHeight() / kHeight * static_cast<float>(RoleResConfig.scale(skin)) / kWhole;
  const auto figure = Actor::create(effect, {.ani = EffMgrConfig.anim_name(effect), .scale = scale});
  figure->setPosition({place.getContentWidth() / 2, 0});
  place.addChild(figure);
}

void PomeliSkin::initView() {
  const auto stateOf = [](int skin) -> std::pair<const char*, engine::Color> {
    constexpr engine::Color kGold{0x7E, 0x5C, 0x0C};
    constexpr engine::Color kGreen{0x2F, 0x6A, 0x4C};
    constexpr engine::Color kRed{0xB5, 0x40, 0x2C};
    // No value means that the skin isn't owned, 1 that it is worn, and any other value that it is
    // owned but not worn. Only a skin that isn't owned goes on to the test for activation, which
    // FESTIVE alone can pass.
    if (const auto state = Game->playerDB->getPomeliSkinState(skin)) {
      return *state == 1 ? std::pair("pomeli_worn", kGold) : std::pair("pomeli_owned", kGreen);
    }
    const bool canActivate = skin == FESTIVE && DungeonCom::canActivateSkin();
    return canActivate ? std::pair("pomeli_can_activate", kGreen) : std::pair("pomeli_missing", kRed);
  };
  for (engine::CheckBox* cell : skins_->getRadioChildren()) {
    const auto [words, color] = stateOf(cell->getTag());
    get<engine::ImageView>(*cell, "imgIcon").loadTexture(Game->playerCom->getRoleResIcon(cell->getTag()));
    write(*cell,
          {{"labName", RoleResConfig.name(cell->getTag())}, {"labState", stringCfgCom.content(words)}});
    changeColor(get<engine::Text>(*cell, "labState"), color);
  }
  // Any worn id other than FESTIVE selects PLAIN. As this runs at each redraw of the cells, an
  // update of items takes the selection back to the worn skin.
  skins_->setRadioSelected(Game->playerDB->getActPomeliSkinId() == FESTIVE ? FESTIVE : PLAIN);
}

void PomeliSkin::choose(int skin) {
  skin_ = skin;
  get<Widget>(*root_, "panMain/panRole/panSkin1").setVisible(skin == PLAIN);
  get<Widget>(*root_, "panMain/panRole/panSkin2").setVisible(skin == FESTIVE);
  const char* const festive = Game->playerDB->isSwinSkinAct() ? "pomeli_skin3" : "pomeli_skin2";
  write(*root_, {{"panMain/txtDesc", stringCfgCom.content(skin == PLAIN ? "pomeli_plain" : festive)}});
  get<Widget>(*root_, "panMain/txtTip").setVisible(skin == FESTIVE && DungeonCom::canActivateSkin());
  // Looking at the festive skin counts as having seen its news. The tips are cleared before the
  // event goes out, because showMarks() reads the state when it arrives.
  if (skin != FESTIVE) return;
  Game->playerDB->clearNewSkinTips();
  Game->dispatchCustomEvent(GlobalEvent::GAME_PERSON_MODIFY_IMG);
}

void PomeliSkin::showMarks() {
  get<Widget>(*root_, "panMain/panSkins/cb4002/imgRed").setVisible(Game->playerDB->hasNewPomeliSkin());
}

/// The item is used up only for the skin that it brings.
void PomeliSkin::confirm() {
  // While this holds, confirming either skin only shows the dialog with its way to the offer;
  // nothing is worn or used up.
  if (Game->rcgCom->isOpenFrcg()) {
    const auto openOffer = [] { Game->rcgCom->openFrcgView(); };
    return Game->tinyCom->showModalDialog(
        {.content = stringCfgCom.content("pomeli_skin1"), .callback2 = {Game, openOffer}});
  }
  // Copies skin_, so another pick made while the item's reply is awaited doesn't change which skin
  // is put on.
  const engine::Callback wear(Game->dungeonCom,
                              [skin = skin_] { Game->dungeonCom->c2sPomeliSkinUpdate(skin); });
  if (Game->playerDB->isSkinAct(skin_)) return wear();
  // Reached only for a skin that isn't owned. The item brings FESTIVE alone, so PLAIN ends here
  // with a message even if the item is at hand.
  if (skin_ != FESTIVE || !DungeonCom::canActivateSkin()) {
    return Game->tipMsg(stringCfgCom.content("pomeli_lacking"));
  }
  // The skin is put on only after the item has been accepted; a refused reply leaves everything as
  // it was.
  const auto onUsed = [wear](const engine::Value& reply) {
    if (!isRefused(reply)) wear();
  };
  Game->toolCom->reqToUseItemByTid(DungeonCom::kSkinItem, 1, {this, onUsed});
}

}  // namespace

static const ScreenEntry pomeliSkinEntry("ui.dungeon.PomeliSkin", "PomeliSkin",
                                         [] { Game->dungeonCom->openPomeliSkinView(); });

void DungeonCom::openPomeliSkinView() { std::make_shared<PomeliSkin>()->addToScene(); }
