/*
 * Lets the player change portrait, frame or title in one window that shows one kind at a time. A
 * tab's tag is its kind: `onChangeState` stores it in `kind_` and offers `LooksUI` the matching
 * shelf, and the drawing methods then go by `kind_`. The kinds also serve as indexes once `AVATAR`
 * is subtracted, so `AVATAR`, `PENDANT` and `TITLE` have to be consecutive and in this order.
 * Server events redraw both the looks and the badges.
 */
#include <array>

#include "GameClass.h"
#include "config/RoleResConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ScreenEntry.h"
#include "ui/role/LooksUI.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;
using namespace E_ROLE_SHAPE_TYPE;

namespace {

constexpr float kTitleScale = 0.75F;

// `tip` is the key of a text, which `showChosen` looks up when it draws.
struct ShelfTab {
  LookShelf shelf;
  const char* tip;
};
// The rows stand in the order of the kinds: `AVATAR` gives index 0 and `TITLE` index 2. The index
// isn't checked, so `kind` must be one of the three. The table is static, so the returned
// reference stays valid.
const ShelfTab& tabOf(int kind) {
  static const std::array<ShelfTab, 3> tabs{{
      {{AVATAR, {{1, "role_tips_15"}, {2, "role_tips_16"}, {3, "role_tips_17"}}, "role_tips_20"},
       "role_tips_12"},
      {{.kind = PENDANT,
        .groups = {{4, "role_tips_18"}, {5, "role_tips_19"}},
        .missing = "role_tips_21",
        .canGoWithout = true},
       "role_tips_13"},
      {{TITLE, {{0, nullptr}}, "role_tips_22"}, "role_tips_14"},
  }};
  return tabs[static_cast<std::size_t>(kind - AVATAR)];
}

/// The portrait, the frame around it and the title that others see with the player's name.
class RoleChangeShapeUI : public LooksUI {
 public:
  RoleChangeShapeUI();

 private:
  void onChangeState(int kind);
  void showTabs();
  void showPicture(Widget& cell, int look) override;
  void showChosen() override;

  int kind_ = AVATAR;
  // Not owned. It is null until the constructor has decorated the tabs.
  RadioDecorator* tabs_ = nullptr;
};

RoleChangeShapeUI::RoleChangeShapeUI()
    : LooksUI("roleChangeShapeUI", "ui/role/roleChangeShape.csb", "panMain") {
  // Must come before the first `onChangeState`, which ends in `showTabs` and goes through `tabs_`.
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTabs"),
      {.callback = {this, [this](CheckBox& tab, bool) { onChangeState(tab.getTag()); }}});
  tabs_->setRadioSelected(kind_, false);
  onChangeState(kind_);
  redrawOn({{{GlobalEvent::ON_GET_PLAYER_DATA, Cmd::update_exterior}, [this] {
               showLooks();
               showTabs();
             }}});
}

/// Begins with what the player wears.
void RoleChangeShapeUI::onChangeState(int kind) {
  const PlayerDB& own = *Game->playerDB;
  // In the same order as the table in `tabOf`, since both are indexed by the kind less `AVATAR`.
  const std::array worn{own.getCurAvatarId(), own.getCurPendantId(), own.getCurTitleId()};
  // Titles have a model cell of their own, with the children `txtName` and `pan` that
  // `showPicture` looks for; the other kinds need `head`.
  const char* const model = kind == TITLE ? "panTitleItem" : "panItem";
  // Set before `offer`, because `showPicture` and `showChosen` go by it and would otherwise treat
  // the new looks as the previous kind.
  kind_ = kind;
  offer(tabOf(kind).shelf, worn[static_cast<std::size_t>(kind - AVATAR)],
        std::static_pointer_cast<Widget>(get<Widget>(getView(), model).shared_from_this()));
  if (kind == AVATAR) jumpToWaiting();  // its mark has led the player here
  showTabs();
}

void RoleChangeShapeUI::showTabs() {
  // Having the title tab open counts as seeing the news, so the mark is cleared before the badges
  // are worked out. This also covers a mark that arrives while the tab is open. With the mark set,
  // the title's badge gets 1 on the portrait tab and 0 on the title tab.
  if (kind_ == TITLE && Game->playerDB->getTitleMark()) Game->playerDB->setTitleMark(false);
  for (CheckBox* tab : tabs_->getRadioChildren()) {
    // Portraits have a count, titles a yes or no taken as 1 or 0, and frames have no mark.
    const int waiting = tab->getTag() == AVATAR  ? Game->playerDB->getAvatarRedNum()
                        : tab->getTag() == TITLE ? int{Game->playerDB->getTitleMark()}
                                                 : 0;
    showBadge(get<Widget>(*tab, "badge"), waiting);
  }
}

void RoleChangeShapeUI::showPicture(Widget& cell, int look) {
  if (kind_ == TITLE) {
    // Titles are pictures of their words, but for the lack of one.
    write(cell, {{"txtName", RoleResConfig.animation_name(look).empty() ? RoleResConfig.name(look) : ""}});
    Game->componentRender->createTitleSpine(get<Widget>(cell, "pan"), look, kTitleScale);
  } else {
    // A cell shows one look by itself: the id of the other kind is 0, so a frame's cell doesn't
    // carry a portrait's id.
    Game->componentRender->renderPanRoleHead(
        get<Widget>(cell, "head"),
        {.avatar_id = kind_ == AVATAR ? look : 0, .pendant_id = kind_ == PENDANT ? look : 0});
  }
}

void RoleChangeShapeUI::showChosen() {
  const PlayerDB& own = *Game->playerDB;
  // The preview joins the look being tried with what is worn of the other kinds. On the frame tab
  // it has the chosen frame, the worn portrait and the worn title.
  const auto shown = [this](int kind, int worn) { return kind == kind_ ? getChosen() : worn; };
  Game->componentRender->renderPanRoleHead(get<Widget>(getView(), "panChosen/panRole"),
                                           {.avatar_id = shown(AVATAR, own.getCurAvatarId()),
                                            .pendant_id = shown(PENDANT, own.getCurPendantId()),
                                            .title = shown(TITLE, own.getCurTitleId()),
                                            .title_scale = kTitleScale});
  // Null on the other tabs, and for a title that isn't configured. The two descriptions are then
  // written empty, so those of an earlier title don't stay on the screen.
  const auto* title = kind_ == TITLE ? RoleResConfig.find(getChosen()) : nullptr;
  write(getView(), {{"panChosen/labTips", stringCfgCom.content(tabOf(kind_).tip)},
                    {"panChosen/labAttrDesc", title ? title->attr_desc : ""},
                    {"panChosen/labAttrSource", title ? title->source_desc : ""}});
}

}  // namespace

static const ScreenEntry roleChangeShapeUIEntry("ui.role.roleChangeShapeUI", "roleChangeShapeUI",
                                                [] { Game->playerCom->openRoleChangeShapeUI(); });

void PlayerCom::openRoleChangeShapeUI() { std::make_shared<RoleChangeShapeUI>()->addToScene(); }
