/*
 * Fills a page with one cell per skin of the current companion and lets the player try skins on,
 * wear them or unlock them. Two values drive each cell: chosen_, the skin being tried on, kept
 * here, and the skin_id in the companion's data, the skin really worn. Taps change chosen_ or send
 * a request, and the list is then rebuilt whole from both values. Other views learn of a try-on
 * and of the closing through Game->notify.
 */
#include "GameClass.h"
#include "config/AttendantSkinConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Widget;

namespace {

/// The skins that a companion can wear.
class ComponentSkin : public CompanionPage {
 public:
  explicit ComponentSkin(Shown shown);
  void setAttendantId(int tid) override;
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showSkins();
  void fill(Widget& cell, int skin);
  void choose(int skin);
  void wear(int skin);
  static void activate(int item);

  int chosen_;
  std::shared_ptr<Widget> panSkinList_;
  std::shared_ptr<Widget> panSkinItem_;
};

// The base is built before chosen_, so getData() can already find the companion; shown has been
// moved away by then and must not be read here.
ComponentSkin::ComponentSkin(Shown shown)
    : CompanionPage("ComponentSkin", "ui/attendant/componentSkin.csb", std::move(shown)),
      chosen_(getData()->skin_id) {
  bindWidgetList(*root_, {
                             {"panMain/panSkinList", panSkinList_},
                             {"panMain/panSkinItem", panSkinItem_},
                             {"panMain/btnReturn", {this, [this] { destroy(); }}},
                         });
  redrawOn({{{Cmd::companion_list, Cmd::companion_skin, Cmd::new_skins, Cmd::update_tool},
             [this] { showSkins(); }}});
}

// The page can be switched to another companion while open. The base takes the new id first, so
// getData() gives the new companion and the choice falls back to what that one wears.
void ComponentSkin::setAttendantId(int tid) {
  CompanionPage::setAttendantId(tid);
  chosen_ = getData()->skin_id;
}

void ComponentSkin::showSkins() {
  const std::vector<int> skins = AttendantDB::getSkinList(getAttendantId());
  // Dividing by one more than the count leaves equal gaps at both ends: with a width of 600 and
  // two skins the step is 200 and the cells stand at 200 and 400. An empty list still divides by
  // 1.
  const float step = panSkinList_->getContentWidth() / static_cast<float>(skins.size() + 1);
  // Cells keep no state of their own, so dropping them all loses nothing; without this each redraw
  // would add a second set.
  panSkinList_->removeAllChildren();
  for (std::size_t i = 0; i < skins.size(); ++i) {
    const auto cell = cloneAndBind(*panSkinItem_);
    cell->setVisible(true);
    cell->setPosition({step * static_cast<float>(i + 1), panSkinList_->getContentHeight() / 2});
    panSkinList_->addChild(cell);
    fill(*cell, skins[i]);
  }
}

void ComponentSkin::fill(Widget& cell, int skin) {
  const AttendantPtr companion = getData();
  const auto item = static_cast<int>(AttendantSkinConfig.tool_tid(skin));
  // The default skin has no item to draw, so it borrows the companion's own icon and a fixed name.
  // A skin that is not the default and has item 0 keeps the look of the template.
  if (AttendantDB::isDefaultSkin(skin)) {
    get<engine::ImageView>(cell, "imgIcon").loadTexture(companion->icon);
    get<engine::Text>(cell, "labName").setString(stringCfgCom.content("attendant_skin_default"));
  } else if (item != 0) {
    addToolAttr(cell, {E_ROLE_ATTR_TYPE::TOOL, item}, ItemTap::nothing, false);
  }
  // At most one of the three marks shows. With skin 1 worn, skin 2 owned and skin 3 not owned, the
  // cells show labUsing, btnUse and btnActivate in turn. imgSelected is independent of them and
  // follows chosen_.
  const bool isWorn = skin == companion->skin_id;
  const bool isOwned = Game->attendantDB->isOwnThisSkin(companion->tid, skin);
  get<Widget>(cell, "imgSelected").setVisible(skin == chosen_);
  get<Widget>(cell, "labUsing").setVisible(isWorn);
  get<Widget>(cell, "btnUse").setVisible(!isWorn && isOwned);
  get<Widget>(cell, "btnActivate").setVisible(!isWorn && !isOwned);
  get<Widget>(cell, "btnActivate/imgRed").setVisible(checkSkinRed(companion->tid, skin));
  const engine::Callback tryOn{this, [this, skin] { choose(skin); }};
  bindClickFunc(cell, tryOn);
  bindClickFunc(get<Widget>(cell, "imgIcon"), tryOn);
  bindClickFunc(get<Widget>(cell, "btnUse"), {this, [this, skin] { wear(skin); }});
  bindClickFunc(get<Widget>(cell, "btnActivate"), {this, [item] { activate(item); }});
}

// Changes nothing in the player's data: it moves the mark, tells listeners which skin to preview
// and asks for a redraw.
void ComponentSkin::choose(int skin) {
  chosen_ = skin;
  Game->notify("on_attendant_skin_change", skin);
  requestRefresh();
}

// The mark moves at once, without waiting for an answer, while labUsing follows only when the
// companion's skin_id changes.
void ComponentSkin::wear(int skin) {
  Game->attendantCom->reqToChangeSkin(getAttendantId(), skin);
  choose(skin);
}

// Unlocking a skin means using up one of its item; without the item the player just gets a tip.
void ComponentSkin::activate(int item) {
  if (Game->toolDB->isHaveTool(item)) {
    Game->toolCom->reqToUseItemByTid(item, 1);
  } else {
    Game->tipMsg(stringCfgCom.content("attendant_tips_5"));
  }
}

void ComponentSkin::destroy(const engine::Callback& afterClose) {
  // Read before the base call, so that closing itself cannot alter the answer. Listeners hear of
  // the closing only if the page was not dirty already.
  const bool isFirst = !isDirty();
  CompanionPage::destroy(afterClose);
  if (isFirst) Game->notify("on_skin_view_close");
}

}  // namespace

static const ScreenEntry componentSkinEntry("ui.attendant.ComponentSkin", "ComponentSkin", [] {
  AttendantCom& com = *Game->attendantCom;
  com.openAttendantDetailOnMain();
  // The skin page is placed inside the detail view, so that view is opened first; if it can't be
  // found, nothing more happens.
  if (UIer* host = com.getView("attendantDetailUI")) {
    com.openComponentSkinUI({.tid = 2103}, get<Widget>(host->getRoot(), "panMain/panHead/panSkin"));
  }
});

void AttendantCom::openComponentSkinUI(const Shown& shown, engine::Node& host) {
  std::make_shared<ComponentSkin>(shown)->addToPage(host);
}
