/*
 * Shows a castle's owner and its state on the map, and offers what the player may do with it.
 * Opening starts with a request for the owner's data; only a reply that holds them creates the
 * panel. The reply stays fixed while the panel lives, whereas the castle record is read anew from
 * the map by its tile. The head is drawn from the reply in the constructor, and three redraw
 * groups follow server commands and resource events. Scouting, bookmarking and marching go through
 * the base class, the other actions through the managers in `Game`.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgInfo/SampleTarget.h"
#include "ui/slg/slgInfo/TargetPanel.h"
#include "ui/slg/slgTeam/MarchActions.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Somebody's castle on the world map: his own, one of his league, or another one.
class CCSlgPlayerInfo : public TargetPanel {
 public:
  // Both arguments are copied into members, so the caller's castle record need not outlive the
  // call.
  CCSlgPlayerInfo(const Value& owner, const CastleInfo& castle);

 private:
  void updateHeadInfo();
  void updatePlayerInfo();
  void updateBotInfo();
  void updateSelfCanBeRobRes();

  const CastleInfo& getCastle();
  // Compares player ids and not tiles, so the stored copy is enough and the map need not be asked.
  bool isOwn() const { return Game->playerDB->isPlayerSelf(castle_.player_id); }
  bool isAlly();
  void goHome();
  void writeMail();
  void chat();
  void help();
  void endHelp();
  void attack();

  // What the server told about the owner when the panel opened. Nothing renews it, so name, league
  // name and the like stay as they were at that moment.
  const Value owner_;
  // The last known record of the castle. `getCastle` overwrites it, while code that needs just the
  // player's id reads it directly.
  CastleInfo castle_;
};

CCSlgPlayerInfo::CCSlgPlayerInfo(const Value& owner, const CastleInfo& castle)
    : TargetPanel("CCSlgPlayerInfo", {SLG_UNIT_TYPE::Castle, castle.pos}), owner_(owner), castle_(castle) {
  const auto explain = [] { common_util::openComContentUI(stringCfgCom.content("slg_player_lingqi")); };
  // The scout is ordered with `checksPurse` off, so the question names the price in its text but
  // passes an empty cost.
  bindWidgetList(
      *root_,
      {
          {"panMain/panProsp/btnTips", {this, explain}},
          {"panMain/panSelf/btnBuyLingqi", {this, [] { Game->ccBuildingCom->checkBuyLingqi(); }}},
          {"panMain/panSelf/btnOpenShield", {this, [] { Game->ccBuildingCom->openPingZhangPanel(); }}},
          {"panMain/panSelf/btnGoBack", {this, [this] { goHome(); }}},
          {"panMain/panAnther/btnFriend",
           {this, [uid = castle.player_id] { Game->friendCom->addOrDelete(uid); }}},
          {"panMain/panAnther/btnMail", {this, [this] { writeMail(); }}},
          {"panMain/panAnther/btnChat", {this, [this] { chat(); }}},
          {"panMain/panAnther/btnSave", {this, [this] { bookmark(owner_["name"].toText()); }}},
          {"panMain/panAnther/btnCheck", {this, [this] { spy({.checksPurse = false}); }}},
          {"panMain/panAnther/btnHelp", {this, [this] { help(); }}},
          {"panMain/panAnther/btnCancleHelp", {this, [this] { endHelp(); }}},
          {"panMain/panAnther/btnAck", {this, [this] { attack(); }}},
      });
  updateHeadInfo();
  // `world_castles` stands in two groups because a new castle record can change the prosperity as
  // well as the league, and the league decides which buttons are visible. Friend and help news
  // touch the buttons alone.
  redrawOn({
      {{Cmd::prosperity, Cmd::world_castles}, [this] { updatePlayerInfo(); }},
      {{Cmd::team_help, Cmd::friend_list, Cmd::update_friend, Cmd::world_castles},
       [this] { updateBotInfo(); }},
      {{GlobalEvent::ON_RESOURCES_UPDATE}, [this] { updateSelfCanBeRobRes(); }},
  });
}

/// As the map knows it now.
const CastleInfo& CCSlgPlayerInfo::getCastle() {
  // The map may have no record for the tile, and then the last copy stays in use. The reference
  // returned is to the panel's own member: it stays valid as long as the panel, but a later call
  // can change what it refers to.
  if (const CastleInfo* const now = Game->slgMapCom->getWorldCastleData(getTarget().pos)) castle_ = *now;
  return castle_;
}

bool CCSlgPlayerInfo::isAlly() {
  // The test for a league above 0 keeps two players without one from passing as allies: 0 equals
  // 0, but it is no common league.
  const std::int64_t league = Game->playerDB->getLeagueID();
  return league > 0 && league == getCastle().league_id;
}

// --- what it shows ---

void CCSlgPlayerInfo::updateHeadInfo() {
  // Reads a whole number from the owner's record by the name of its field.
  const auto number = [this](const char* field) { return owner_[field].toInt<int>(); };
  showPlayerLine(get<Widget>(*root_, "panMain/line"), {.id = castle_.player_id,
                                                       .name = owner_["name"].toText(),
                                                       .dh = number("dh"),
                                                       .avatar = number("avatar"),
                                                       .pendant = number("pendant"),
                                                       .title = number("title")});
  // An owner without a league has an empty name here, and the line then shows the text for none.
  const std::string& league = owner_["league_name"].toText();
  write(*root_, {{"panMain/line/fntVip", stringCfgCom.contentfmt("chat_tips_1", number("vip"))},
                 {"panMain/panFacts/txtGender/labGender", Game->playerDB->getGenderName(number("sex"))},
                 {"panMain/panFacts/txtLeague/labLeague",
                  league.empty() ? stringCfgCom.content("common_none") : league}});
  showPosition();
}

/// The city knows best how the player's own castle stands.
void CCSlgPlayerInfo::updatePlayerInfo() {
  const CastleInfo& castle = getCastle();
  // For the player's own castle total and rest both come from the city; for another castle both
  // come from the map record. Mixing the two sources could give a rest that doesn't fit its total.
  const std::int64_t all = isOwn() ? Game->ccBuildingCom->getProsperity().total : castle.totle_prosperity;
  // The rest is kept between 0 and the total. With a total of 500 and a reduction of 620 the
  // difference is -120, which shows as 0. The upper bound is itself kept from going below 0, since
  // `std::clamp` has no defined result when its bounds are reversed.
  const std::int64_t left = std::clamp<std::int64_t>(
      isOwn() ? Game->ccBuildingCom->getCurProsperity() : castle.totle_prosperity - castle.reduce_prosperity,
      0, std::max<std::int64_t>(all, 0));
  // The loss is worked out from the clamped rest, so with a total of 0 or more it can neither be
  // negative nor exceed the total. In the example above it is 500, not 620.
  const bool isRuined = checkCastleIsRuins(all - left, all);
  initCastleFigure(get<Widget>(*root_, "panMain/panScene/panFigure"), castle.lv, isRuined);
  get<Widget>(*root_, "panMain/txtReduce").setVisible(isRuined);
  write(*root_, {{"panMain/panFacts/txtLevel/labLevel", std::to_string(castle.lv)}});
  Widget& line = get<Widget>(*root_, "panMain/panProsp");
  write(line, {{"panNum/labProsp", std::to_string(left)},
               {"panNum/labTotalProsp", engine::formatText("/%d", all)}});
  // 150 left of 600 fills the bar to 25 percent. A total of 0 gives an empty bar instead of a
  // division by zero.
  get<engine::LoadingBar>(line, "sliderProsp")
      .setPercent(all > 0 ? static_cast<float>(100.0 * static_cast<double>(left) / static_cast<double>(all))
                          : 0);
}

// Switches between the row for the player's own castle and the row for others, then sets the
// buttons of the second. Those are set for an own castle too, which does no harm because their
// parent is hidden.
void CCSlgPlayerInfo::updateBotInfo() {
  get<Widget>(*root_, "panMain/panSelf").setVisible(isOwn());
  Widget& others = get<Widget>(*root_, "panMain/panAnther");
  others.setVisible(!isOwn());
  const bool isFriend = Game->friendDB->isFriendToMine(castle_.player_id);
  setTitleString(get<Widget>(others, "btnFriend"),
                 stringCfgCom.content(isFriend ? "chat_tips_2" : "chat_tips_3"));
  // The help info holds one player id, so at most one castle counts as helped at a time.
  const bool isHelped = Game->slgCom->getMyHelpInfo().player_id == castle_.player_id;
  // An ally can't be attacked from here. He gets exactly one of the two help buttons, depending on
  // whether the player's help already stands with him; for anyone else both are hidden.
  get<Widget>(others, "btnAck").setVisible(!isAlly());
  get<Widget>(others, "btnHelp").setVisible(isAlly() && !isHelped);
  get<Widget>(others, "btnCancleHelp").setVisible(isAlly() && isHelped);
  // Visibility and use are separate: a help button may be visible and still disabled while
  // `checkDefTeamOpen` says no.
  for (const char* name : {"btnHelp", "btnCancleHelp"}) {
    changeEnabled(get<Widget>(others, name), Game->slgCom->checkDefTeamOpen());
  }
}

// Runs on resource events whoever owns the castle, so it leaves at once for a castle that isn't
// the player's.
void CCSlgPlayerInfo::updateSelfCanBeRobRes() {
  if (!isOwn()) return;
  const std::vector<Triple> stock = Game->ccBuildingCom->getCanBeRobRes();
  // An empty list counts as safe, and so does one whose amounts are all 0 or less; a single
  // positive amount is enough to show the other text.
  const bool isSafe = std::ranges::none_of(stock, [](const Triple& resource) { return resource.amount > 0; });
  write(*root_, {{"panMain/panSelf/txtStock",
                  stringCfgCom.content(isSafe ? "slg_castle_safe" : "slg_castle_stock")}});
  // Fills one cell with icon, tips and shortened amount; `fillPlaces` is handed it together with
  // the list.
  const auto show = [](Widget& cell, const Triple& resource) {
    initTinyIconAndTips(get<engine::ImageView>(cell, "imgRes"), resource);
    write(cell, {{"lanResCount", common_util::unitConvert(resource.amount)}});
  };
  fillPlaces(*root_, "panMain/panSelf/lvAward/panResItem", stock, show);
}

// --- what can be done ---

void CCSlgPlayerInfo::goHome() {
  Game->slgMapCom->closeSlgMap();
  destroy();
}

// Id and name are handed to the mail window before the panel is destroyed, since both live in the
// panel.
void CCSlgPlayerInfo::writeMail() {
  Game->mailCom->openWriteMailUI(castle_.player_id, owner_["name"].toText());
  destroy();
}

// The panel closes only when `talkTo` reports success; otherwise it stays open for another choice.
void CCSlgPlayerInfo::chat() {
  if (Game->chatCom->talkTo(castle_.player_id)) destroy();
}

// Goes through the conditions one by one and tells the player about the first that fails. Nothing
// is sent from here: when all hold, the window for the league's help opens.
void CCSlgPlayerInfo::help() {
  if (!checkTarget()) return;
  const auto toast = [](const char* key) { Game->tipMsg(stringCfgCom.content(key)); };
  const std::int64_t most = SystemParamConfig.value(186).toInt();
  const std::int64_t helped = Game->slgCom->getMyHelpInfo().player_id;
  // This test has to come before the one for any helped player. A player already helping this
  // castle also has an id above 0 and would otherwise get the message meant for helping somebody
  // else.
  if (helped == castle_.player_id) return toast("slg_help_tips3");
  if (helped > 0) return toast("slg_help_tips4");
  if (!Game->slgCom->checkInHelpDistance(getTarget().pos)) return toast("slg_help_tips7");
  if (Game->slgCom->getMyDefTeamAttInfo() == 0) return toast("slg_help_tips5");
  // The limit itself already refuses: with a limit of 5, four helpers leave room for one more,
  // five don't.
  if (Game->slgMapCom->getHelpersCount(getTarget().pos) >= most) {
    return Game->tipMsg(stringCfgCom.contentfmt("slg_help_tips6", most));
  }
  Game->slgCom->openLeagueHelpUI(castle_.player_id, getTarget().pos);
}

// The help info is read again at the click, because it may have changed since the buttons were
// last drawn. If the help is no longer with this castle, the player just gets a message.
void CCSlgPlayerInfo::endHelp() {
  if (Game->slgCom->getMyHelpInfo().player_id == castle_.player_id) return endHelpGiven();
  Game->tipMsg(stringCfgCom.content("slg_help_tips9"));
}

// A shielded target ends the attack at once with an error, while a full store or the player's own
// remaining safe time only leads to questions he can agree to.
void CCSlgPlayerInfo::attack() {
  constexpr double kAlmostOver = 1;
  constexpr int kIsShielded = 31101002;
  // Asks through `getCastle`, so a shield that the map has learned of since the panel opened
  // counts too.
  if (getCastle().safe_state != 0) return Game->tipError(kIsShielded);
  const CCBuildingCom& city = *Game->ccBuildingCom;
  bool isFull = false;
  // Walks the enum from `SPRING` to `CRYSTAL`, which relies on the values between them being
  // consecutive resources. After the first full one the `||` skips further calls.
  for (int resource = E_BUILDING_SOURCE::SPRING; resource <= E_BUILDING_SOURCE::CRYSTAL; ++resource) {
    isFull = isFull || city.isResFull(resource);
  }
  // The order here is the order of the questions. The first carries the key `robRes` for silencing
  // it, the second has none. A safe time of exactly 1 or less brings no question.
  march({{.isDue = isFull, .text = stringCfgCom.content("slg_attack_tips1"), .silencedAs = "robRes"},
         {.isDue = city.getSafeLeftTime() > kAlmostOver, .text = stringCfgCom.content("slg_ack_tips1")}});
}

}  // namespace

// Uses the player's own tile as the sample. The castle is looked up only after the map's answer,
// and without a record there nothing opens.
static const ScreenEntry ccSlgPlayerInfoEntry("ui.slg.slgInfo.CCSlgPlayerInfo", "CCSlgPlayerInfo", [] {
  findSampleTarget({.unit = SLG_UNIT_TYPE::Castle}, [](int pos) {
    if (const auto* castle = Game->slgMapCom->getWorldCastleData(pos)) {
      Game->slgCom->openSlgPlayerCastleInfo(*castle);
    }
  });
});

// The reply comes later, when the caller's reference may be gone, so the callback keeps a copy of
// the castle. A reply without `mirror_player` opens no panel.
void SlgBaseCom::openSlgPlayerCastleInfo(const CastleInfo& castle) {
  const auto open = [castle](const Value& reply) {
    if (reply.has("mirror_player")) {
      std::make_shared<CCSlgPlayerInfo>(reply["mirror_player"], castle)->addToScene();
    }
  };
  Game->playerCom->reqPlayerDataByID(castle.player_id, opening(open));
}
