/*
 * Lets the player pick a figure on one tab and a slogan with his own words on the other. The
 * figures run through `LooksUI`, which is given a shelf of looks here and draws them with
 * `showPicture` and `showChosen`. The slogan's id and words are edited locally and compared with
 * `bowDB` in `destroy`, which sends them together. The slogan data is requested before the window
 * is built, because its fields are filled from `bowDB` during construction.
 */
#include <string>

#include "GameClass.h"
#include "config/BowSsSloganConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "framework/RadioDecorator.h"
#include "framework/TextInput.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/EmojiPanel.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/role/LooksUI.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/RichMessage.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

namespace {

/// The tags of the tabs.
enum FigureTab { FIGURE = 1, SLOGAN = 2 };

/// The figure that stands for the player, and what he calls out in the rank arena. The slogan is kept when
/// the window closes.
class RoleChangeFigure : public LooksUI {
 public:
  RoleChangeFigure();
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void onChangeState(int tab);
  void showPicture(Widget& cell, int figure) override;
  void showChosen() override;
  void showSlogans();
  void addEmoji(const std::string& emoji);

  // Starts as the stored slogan and then follows the clicks. `bowDB` keeps the old one meanwhile,
  // which is how `destroy` can tell a change.
  int slogan_ = Game->bowDB->getMySloganId();
  std::shared_ptr<engine::ScrollView> lv_slogan_;
  std::shared_ptr<Widget> panSloganItem_;
  std::shared_ptr<Widget> panEmoji_;
  std::shared_ptr<engine::TextField> tfInput_;
};

RoleChangeFigure::RoleChangeFigure()
    : LooksUI("RoleChangeFigure", "ui/role/roleChangeFigure.csb", "panMain/panFigureView") {
  // Captures `this` and not the panel: `panEmoji_` is still null here and is filled by the binding
  // below.
  const auto switchEmojis = [this] { panEmoji_->setVisible(!panEmoji_->isVisible()); };
  bindWidgetList(get<Widget>(*root_, "panMain/panSloganView"),
                 {
                     {"lv_slogan", lv_slogan_},
                     {"panSloganItem", panSloganItem_},
                     {"panEmoji", panEmoji_},
                     {"panInput/tfInput", tfInput_},
                     {"panInput/btnEmoji", {this, switchEmojis}},
                 });
  TextInput::of(*tfInput_);
  tfInput_->setString(Game->bowDB->getMySloganContent());
  fillEmojis(*panEmoji_, {this, [this](const std::string& emoji) { addEmoji(emoji); }});

  auto& tabs = RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTabs"),
      {.callback = {this, [this](CheckBox& tab, bool) { onChangeState(tab.getTag()); }}});
  // The tab is selected and its view set in two explicit steps, so that the views agree with the
  // tab from the start.
  tabs.setRadioSelected(FIGURE, false);
  onChangeState(FIGURE);
  const LookShelf figures{.kind = E_ROLE_SHAPE_TYPE::FIGURE,
                          .groups = {{6, "role_tips_6"}, {7, "role_tips_7"}, {8, "role_tips_8"}},
                          .missing = "role_tips_9",
                          .ownedFirst = false};
  // `offer` takes the model cell as a shared pointer while `get` gives a reference, hence the way
  // through `shared_from_this`.
  offer(figures, Game->playerDB->getCurFigureId(),
        std::static_pointer_cast<Widget>(get<Widget>(getView(), "panItem").shared_from_this()));
  showSlogans();
  // Redraws the figures alone. The slogans change by the player's clicks, and `showSlogans` is
  // called from there.
  redrawOn({{{GlobalEvent::ON_GET_PLAYER_DATA, Cmd::update_exterior}, [this] { showLooks(); }}});
}

// The tags set in the layout have to match `FigureTab`. Tag 2 hides the figures and shows the
// slogans; a tag that is neither 1 nor 2 would hide both.
void RoleChangeFigure::onChangeState(int tab) {
  getView().setVisible(tab == FIGURE);
  get<Widget>(*root_, "panMain/panSloganView").setVisible(tab == SLOGAN);
}

// --- figures ---

void RoleChangeFigure::showPicture(Widget& cell, int figure) {
  get<engine::ImageView>(cell, "imgFigure").loadTexture(Game->playerCom->getRoleResIcon(figure));
}

// Draws with the same method as the cells, so `panRole` needs a child `imgFigure` just as they do.
void RoleChangeFigure::showChosen() { showPicture(get<Widget>(getView(), "panChosen/panRole"), getChosen()); }

// --- the slogan ---

void RoleChangeFigure::showSlogans() {
  const auto show = [this](Widget& cell, std::int64_t slogan) {
    // Redraws the whole list after a choice, so the box of the previous slogan is cleared along
    // with the new one being ticked.
    const auto choose = [this, slogan] {
      slogan_ = static_cast<int>(slogan);
      showSlogans();
    };
    write(cell, {{"row/labDes", BowSsSloganConfig.slogan(slogan)}});
    get<CheckBox>(cell, "row/cb").setSelected(slogan == slogan_);
    bindClickFunc(cell, {this, choose});
  };
  showList(*lv_slogan_, *panSloganItem_, BowSsSloganConfig.getIds(), {this, show});
}

// The limit is tested on the text before the emoji is added: a count of exactly 15 still takes one
// more, a higher count is refused. After a refusal the panel stays open; after a success it
// closes.
void RoleChangeFigure::addEmoji(const std::string& emoji) {
  constexpr double kMost = 15;
  const std::string& text = tfInput_->getString();
  if (getContentCharNum(text) > kMost) return Game->tipMsg(stringCfgCom.content("role_slogan_full"));
  // The sum is a new string, finished before `setString` runs, so `text` isn't read while the
  // field replaces it.
  tfInput_->setString(text + emoji);
  panEmoji_->setVisible(false);
}

// A difference in either the slogan or the words is enough, and both are then sent. With slogan 2
// stored and 3 chosen, the request carries 3 and the unchanged words. Nothing is sent while
// `isDirty()` holds. The field has to be read before the base class takes the window down.
void RoleChangeFigure::destroy(const engine::Callback& afterClose) {
  const std::string& words = tfInput_->getString();
  const bool isChanged =
      slogan_ != Game->bowDB->getMySloganId() || words != Game->bowDB->getMySloganContent();
  if (!isDirty() && isChanged) Game->bowCom->reqToSetMySloganData(slogan_, words);
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry roleChangeFigureEntry("ui.role.RoleChangeFigure", "RoleChangeFigure",
                                               [] { Game->playerCom->openRoleChangeFigureUI(); });

void PlayerCom::openRoleChangeFigureUI() {
  // The window has to wait for this reply: `slogan_` and the text field read `bowDB` once, at
  // construction, and aren't refreshed later.
  Game->bowCom->reqToGetMySloganData(opening([] { std::make_shared<RoleChangeFigure>()->addToScene(); }));
}
