/*
 * Lists the battles that BowDB holds for one arena, each with its attacker and defender, and lets
 * the player replay or share them. The arena is fixed when the screen is made and decides which
 * mark is cleared and how a result is told. showRecords fills the list, showRecord one cell and
 * showSide each half of it. At most one record offers its channels at a time: sharing_ holds its
 * battle_id, and chooseChannel draws the list again when that changes. The records are asked for
 * before the screen exists.
 */
#include <string>
#include <utility>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/ChatType.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// The player's last battles in one of the arenas.
class BowRecordUI : public UIer {
 public:
  explicit BowRecordUI(Arena arena);

 private:
  void showRecords();
  void showRecord(Widget& cell, const BowRecord& record);
  void showSide(Widget& half, const BowRecord& record, bool isAttacker);
  static void showPlaces(Widget& half, std::int64_t from, std::int64_t to);
  static void showPoints(Widget& half, std::int64_t points);
  /// In which record the player chooses a channel to share it in; 0 for none.
  void chooseChannel(std::int64_t battle);
  void share(const BowRecord& record, int channel);

  Arena arena_;
  std::int64_t sharing_ = 0;
};

BowRecordUI::BowRecordUI(Arena arena) : UIer("BowRecordUI", Game->bowCom), arena_(arena) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/bow/bowRecordUI.csb");
  // A touch on the panel or the list withdraws the offered channels as it begins, without waiting
  // for the finger to lift.
  const auto onTouch = [this](Widget&, engine::TouchPhase phase) {
    if (phase == engine::TouchPhase::Began) chooseChannel(0);
  };
  for (const char* name : {"panMain", "panMain/lv"})
    get<Widget>(*root_, name).setTouchFunction({this, onTouch});
  // Records that arrive while the screen is open count as seen too, since showRecords clears the
  // mark on each run.
  redrawOn({{{Cmd::arena_battles}, [this] { showRecords(); }}});
}

/// What has come since the last look is seen now.
void BowRecordUI::showRecords() {
  if (arena_ == Arena::ladder) {
    Game->bowDB->resetBowDefLoseRed();
  } else {
    Game->bowDB->clearBowSsRecordRed();
  }
  const auto fill = [this](Widget& cell, const BowRecord& record) { showRecord(cell, record); };
  // getBowRecord returns a new vector, so the records passed to the cells belong to this call and
  // not to BowDB.
  showList<BowRecord>(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/record"),
                      Game->bowDB->getBowRecord(arena_), {this, fill},
                      {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
}

void BowRecordUI::showRecord(Widget& cell, const BowRecord& record) {
  write(cell, {{"txtTime", TimeEx::FormatTime1(record.time)}});
  get<Widget>(cell, "imgWin").setVisible(record.isWin);
  get<Widget>(cell, "imgFail").setVisible(!record.isWin);
  showSide(get<Widget>(cell, "panAttacker"), record, true);
  showSide(get<Widget>(cell, "panDefender"), record, false);

  // The buttons and the channels take turns in the same cell, and sharing_ alone decides which of
  // them shows.
  const bool isSharing = sharing_ == record.battle_id;
  get<Widget>(cell, "panButtons").setVisible(!isSharing);
  get<Widget>(cell, "panShare").setVisible(isSharing);
  // The handlers outlive this call, so they hold a copy of the id or of the record and no
  // reference to it.
  bindWidgetList(
      cell,
      {
          {"panButtons/btnPlay", {this, [id = record.battle_id] { Game->battleCom->reqToReviewBattle(id); }}},
          {"panButtons/btnShare", {this, [this, id = record.battle_id] { chooseChannel(id); }}},
          {"panShare/btnWorld", {this, [this, record] { share(record, E_CHAT_CHANNEL::CN_WORLD); }}},
          {"panShare/btnLeague", {this, [this, record] { share(record, E_CHAT_CHANNEL::CN_LEAGUE); }}},
      });
}

/// Of the player's points on the ladder, or of both places in the rank arena, it tells how they have changed.
void BowRecordUI::showSide(Widget& half, const BowRecord& record, bool isAttacker) {
  const BowRecord::Side& side = isAttacker ? record.a_player : record.b_player;
  write(half, {{"txtName", side.name}, {"txtPower", std::to_string(side.force)}});
  changeColor(get<Text>(half, "txtName"), PlayerDB::getDHNameColor(side.dh), ColorMode::C2);
  // A tap on a companion does the same as a touch on the panel: it withdraws the offered channels.
  const auto showCompanion = [this](Widget& place, const BowRecord::Side::Companion& companion) {
    showCompanionCard(
        place, *getAttendantInitDataByTid(companion.attendant_id, 1, 1, companion.breach),
        {.isOther = true, .isMarked = false, .isDark = false, .tap = {this, [this] { chooseChannel(0); }}});
  };
  fillPlaces(half, "panTeam/item", side.att_tid_list, showCompanion);
  // One pair of numbers serves both sides. If the attacker went from place 12 to 7, his half shows
  // 12 to 7 and the defender's half 7 to 12, so the defender's arguments are swapped.
  if (record.battle_type == Arena::ranks) {
    isAttacker ? showPlaces(half, record.old_rank, record.new_rank)
               : showPlaces(half, record.new_rank, record.old_rank);
  } else {
    // On the ladder old_rank is the attacker's change and new_rank the defender's. The other
    // player's half gets 0, which showPoints turns into an empty text.
    const bool isOwn = Game->playerDB->isPlayerSelf(side.player_id);
    showPoints(half, !isOwn ? 0 : isAttacker ? record.old_rank : record.new_rank);
  }
}

void BowRecordUI::showPlaces(Widget& half, std::int64_t from, std::int64_t to) {
  const auto nameOf = [](std::int64_t place) {
    return place == 0 ? stringCfgCom.content("bow_no_place") : std::to_string(place);
  };
  // A smaller number is a better place, but 0 means none and must not count as the best. From 0 to
  // 50 is a rise, from 12 to 7 as well, while from 7 to 0 is a fall.
  const bool isHigher = to != 0 && (from == 0 || to < from);
  write(half, {{"txtChange", from == to ? stringCfgCom.content("bow_ss_tips_3") : ""}});
  auto& places = get<Widget>(half, "panPlaces");
  // Without a change the text in txtChange stands alone and the two places are hidden, so the
  // arrow set below doesn't show.
  places.setVisible(from != to);
  write(places, {{"txtOld", nameOf(from)}, {"txtNew", nameOf(to)}});
  setTextColor(get<Text>(places, "txtNew"), colorOfEnough(isHigher));
  get<Widget>(places, "imgUp").setVisible(isHigher);
  get<Widget>(places, "imgDown").setVisible(!isHigher);
  // Comes last, as the texts and arrows set above decide how much room each part takes.
  AlignDecorator::decorate(places, {.d = 8}).format();
}

void BowRecordUI::showPoints(Widget& half, std::int64_t points) {
  auto& label = get<Text>(half, "txtChange");
  // A loss is passed on with its minus sign: -15 goes into bow_tips_11 as -15.
  label.setString(points == 0 ? ""
                              : stringCfgCom.contentfmt(points > 0 ? "bow_tips_12" : "bow_tips_11", points));
  setTextColor(label, colorOfEnough(points > 0));
}

void BowRecordUI::chooseChannel(std::int64_t battle) {
  // The exchange stores the new choice and returns the old one. The same choice again draws
  // nothing, so touches with no channels open cost no redraw.
  if (std::exchange(sharing_, battle) != battle) showRecords();
}

void BowRecordUI::share(const BowRecord& record, int channel) {
  chooseChannel(0);
  Game->chatCom->reqToShareRecord(E_SHARE_REOCRD_TYPE::BOW, channel, record.battle_id);
}

}  // namespace

// Entering by name brings no arena along, so the rank arena is taken.
static const ScreenEntry bowRecordUIEntry("ui.bow.BowRecordUI", "BowRecordUI",
                                          [] { Game->bowCom->openBowRecordUI(Arena::ranks); });

void BowCom::openBowRecordUI(Arena arena) {
  // The screen is made in the callback given to the request, not at once.
  reqBowRecord(opening([arena] { std::make_shared<BowRecordUI>(arena)->addToScene(); }));
}
