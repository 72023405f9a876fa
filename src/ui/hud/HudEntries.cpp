/*
 * Binds the buttons of the HUD's lower part to the features they open, and redraws what depends on
 * the state of the game. The constructor walks one table, then adds the clicks that the table
 * can't express. The other methods can be called again at will: they read the stores afresh, and a
 * later call replaces what an earlier one drew.
 */
#include "ui/hud/HudEntries.h"

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/GameSystemCom.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/Clicks.h"
#include "ui/common/SlideTray.h"
#include "ui/common/Spine.h"
#include "ui/common/SystemButton.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/mail/MailCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/talisman/TalismanCom.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kStages = 1;
constexpr int kFriends = 9;
constexpr int kWorldMap = 11;

/// Button "btn3" stands in "pan3"; its tag is the same number, by which guides find it.
struct Entry {
  int number;
  E_SYSTEM_TYPE::Type system;
  void (*open)() = nullptr;  // in place of the system's usual screen
  bool isHidden = false;     // until the system is open; the others show a lock
};
constexpr Entry kEntries[] = {
    {kStages, E_SYSTEM_TYPE::DUP},
    {3, E_SYSTEM_TYPE::ATTENDANT, [] { Game->attendantCom->openAttendantDetailOnMain(); }},
    {4, E_SYSTEM_TYPE::TALISMAN, [] { Game->talismanCom->openTalismanDetailUI(); }},
    {5, E_SYSTEM_TYPE::TASK},
    {6, E_SYSTEM_TYPE::TOOL},
    {7, E_SYSTEM_TYPE::RANK, nullptr, true},
    {8, E_SYSTEM_TYPE::MAIL, [] { Game->mailCom->openMailBox(); }, true},
    {kFriends, E_SYSTEM_TYPE::FRIEND, [] { Game->friendCom->onOpenFriendView(); }, true},
    {kWorldMap, E_SYSTEM_TYPE::SLG_MAP, [] { Game->slgMapCom->switchSlgMap(); }},
};

/// Those at the left edge have a panel of their own.
Widget& frameOf(Widget& bottom, int number) {
  // For number 7 it looks for "pan7" in the lower part itself, and goes on to "panSides/pan7" only
  // when that finds nothing. The callers needn't know where a button stands.
  const std::string name = engine::formatText("pan%d", number);
  Widget* const direct = engine::find<Widget>(bottom, name);
  return direct ? *direct : get<Widget>(bottom, engine::formatText("panSides/%s", name));
}
Widget& buttonOf(Widget& bottom, int number) {
  return get<Widget>(frameOf(bottom, number), engine::formatText("btn%d", number));
}

// The record is read at the tap, so one that was dealt with in the meantime opens nothing; 0
// stands for none.
void openFlowers() {
  const std::int64_t record = Game->friendDB->getUnreadFlowerRecord();
  if (record != 0) Game->friendCom->openFlowersUI(record);
}

}  // namespace

HudEntries::HudEntries(Widget& bottom) : bottom_(bottom) {
  for (const Entry& entry : kEntries) {
    // Without a function of its own an entry passes an empty callback, which leaves the screen to
    // the system's binding.
    const engine::Callback open =
        entry.open ? engine::Callback{this, [open = entry.open] { open(); }} : engine::Callback();
    bindSystem(buttonOf(bottom, entry.number), entry.system, open);
  }
  // The first stages are open before the system is.
  bindClickFunc(buttonOf(bottom, kStages), {this, [] { Game->dungeonCom->openDungeonView(); }});
  // The flowers lie inside the friends' button and have a click of their own, apart from the one
  // the table gave the button.
  bindClickFunc(get<Widget>(buttonOf(bottom, kFriends), "panFlowerSpine"), {this, [] { openFlowers(); }});

  bindClickFunc(get<Widget>(bottom, "pan_GM/btn_gm"), {this, [] { Game->openGMView(); }});
  get<Widget>(bottom, "pan_GM").setVisible(Game->loginDB->isForDevelopers());

  Widget& tray = get<Widget>(bottom, "panPacker/panContent");
  bindSystem(get<Widget>(tray, "cell/btn"), E_SYSTEM_TYPE::SIGN_IN);
  constexpr float kBeyond = 40;
  slideWith(get<engine::CheckBox>(bottom, "panPacker/cb"), tray, kBeyond, tray.getPositionX());
}

void HudEntries::showOpen(bool hasSides) {
  for (const char* const group : {"panSides", "panPacker"}) get<Widget>(bottom_, group).setVisible(hasSides);
  for (const Entry& entry : kEntries) {
    // The entries that show a lock are left as they are; only 7, 8 and 9 are switched. Without
    // room these hide even when their feature is open.
    if (!entry.isHidden) continue;
    const int system = GameSystemCom::getFirstId(entry.system);
    frameOf(bottom_, entry.number).setVisible(hasSides && Game->gameSystemCom->isOpenBySystemId(system));
  }
}

void HudEntries::updateSlgEnterBtn(bool isOverMap) {
  // One key names both the text and the animation, so the two can't tell different things.
  const char* const way = isOverMap ? "slg_leave" : "slg_enter";
  const bool isOpen = Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::SLG_MAP);
  Widget& button = buttonOf(bottom_, kWorldMap);
  write(button, {{"txtName11", stringCfgCom.content(way)}});
  Widget& place = get<Widget>(button, "panAnim11");
  // The sign of the last call goes first, or each update would lay another on top.
  place.removeAllChildren();
  const auto sign = Spine::create(way, {.ani = isOpen ? "idle" : "close"});
  if (!sign) return;
  place.addChild(sign);
  sign->fixParentCenterPos();
}

void HudEntries::refreshPassDupNum() {
  write(bottom_, {{"pan1/passDupNum", DungeonConfig.name(Game->dungeonCom->getDB().getShowId())}});
}

void HudEntries::updatePanFlowerSpine() {
  // The same test as at the tap, so the flowers show while there is a record to open.
  get<Widget>(buttonOf(bottom_, kFriends), "panFlowerSpine")
      .setVisible(Game->friendDB->getUnreadFlowerRecord() != 0);
}
