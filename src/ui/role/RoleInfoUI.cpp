/*
 * Shows the player's page with two tabs, base information and ranks, and redraws it as player data
 * comes in. The constructor settles the tab, loads the layout, builds the board and the upgrade
 * that works on it, and registers the redraws. From then on showTab makes one panel visible, fills
 * it and ends with the red marks. The upgrade gets the first word on a change and can hold back
 * the redraw. The red marks can also be redrawn alone, since they don't depend on the tab.
 */
#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SpineScale.h"
#include "types/SystemFuncType.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/DhBoard.h"
#include "ui/role/DhUpgrade.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/setting/SettingCom.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// The player's own page: who he is, and his rank of cultivation.
class RoleInfoUI : public UIer {
 public:
  explicit RoleInfoUI(int tab);
  void notify(const Value& command, const Value& data) override;

 private:
  void showTab();
  void showPlayer();
  void showFigures();
  void showMarks();

  int tab_;
  RadioDecorator* tabs_ = nullptr;
  std::unique_ptr<DhBoard> board_;
  // Built with a reference to the board, so it is declared after it and destroyed before it.
  std::unique_ptr<DhUpgrade> upgrade_;
};

RoleInfoUI::RoleInfoUI(int tab) : UIer("roleInfoUI", Game->playerCom), tab_(tab) {
  const bool hasRanks = Game->gameSystemCom->checkSystemOpenBySysId(E_SYSTEM_ID::DH_RANK);
  // An unknown tab becomes Rank while ranks are open, and every tab becomes About while they are
  // closed: asked for Rank with ranks closed, the page opens on About.
  if (!hasRanks || tab_ != PlayerCom::About) tab_ = hasRanks ? PlayerCom::Rank : PlayerCom::About;
  loadFullCsb("ui/role/roleInfoUI.csb");
  board_ = std::make_unique<DhBoard>(get<Widget>(*root_, "panMain/panDH"),
                                     get<Widget>(*root_, "panMain/panDhExpAnimGrp"));
  upgrade_ = std::make_unique<DhUpgrade>(*this, *board_, get<Widget>(*root_, "panMain/panDH/btnUpgrade"));
  // The click handler copies this triple, because it runs after the constructor has returned.
  const Triple exp{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP};
  bindWidgetList(
      *root_, {
                  {"panMain/panBaseInfo/btnSetting", {this, [] { Game->settingCom->openSettingUI(); }}},
                  {"panMain/panBaseInfo/btnChange", {this, [] { Game->playerCom->openRoleChangeShapeUI(); }}},
                  {"panMain/panDH/btnUpgrade", {this, [this] { upgrade_->start(); }}},
                  {"panMain/panDH/btnGainDh", {this, [exp] { Game->toolCom->openGainWayUI(exp); }}},
                  {"panMain/panDH/btnBless", {this, [] { Game->playerCom->openPrayUI(); }}},
                  {"panMain/panDH/btnWorship", {this, [] { Game->playerCom->openWorshipUI(); }}},
                  {"panMain/panDH/btnTips", {this, [] { Game->playerCom->openDHAttrTipsUI(); }}},
              });
  const auto choose = [this](engine::CheckBox& chosen, bool) {
    tab_ = chosen.getTag();
    showTab();
  };
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}});
  tabs_->setRadioSelected(tab_, false);
  if (!hasRanks) {  // the other tab takes its place
    Widget& btnOffice = get<Widget>(*root_, "panMain/panTabs/btnOffice");
    btnOffice.setVisible(false);
    get<Widget>(*root_, "panMain/panTabs/btnInfo").setPosition(btnOffice.getPosition());
  }
  engine::events().listen(GlobalEvent::ON_ROLE_ATTR_ADD,
                          {this, [this](const Value& change) { board_->onRoleAttrAdd(change); }}, *this);
  // Commands such as up_dh stand in both groups, so the marks are redrawn even when the upgrade
  // keeps showTab from running. Others, such as pray and rename, stand in the first group alone
  // and reach the marks through showTab.
  redrawOn({
      {{GlobalEvent::ON_GET_PLAYER_DATA, Cmd::update_player_attr, Cmd::exterior_wear, Cmd::rename, Cmd::pray,
        Cmd::up_dh, Cmd::get_worship, Cmd::red_values, Cmd::dh_worship, Cmd::update_exterior},
       [this] {
         if (!upgrade_->takeResult()) showTab();
       }},
      {{GlobalEvent::ROLE_RED_NOTIFY, Cmd::update_player_attr, Cmd::up_dh, Cmd::red_values, Cmd::dh_worship},
       [this] { showMarks(); }},
  });
  // Called once for the life of the page: a second call would add a second set of figures on top
  // of the first.
  showFigures();
}

void RoleInfoUI::notify(const Value& command, const Value& data) {
  if (command == Value("get_dh_exp_award")) board_->showGain();
  if (command == Value("onDhUpgradeUiClose")) upgrade_->tellGains(data.toInt<int>());
  UIer::notify(command, data);
}

void RoleInfoUI::showTab() {
  get<Widget>(*root_, "panMain/panBaseInfo").setVisible(tab_ == PlayerCom::About);
  get<Widget>(*root_, "panMain/panDH").setVisible(tab_ == PlayerCom::Rank);
  if (tab_ == PlayerCom::Rank) {
    board_->showCurrent();
  } else {
    // Also reached when the base tab is merely redrawn, so it must bear being called again with
    // nothing left to release.
    upgrade_->releaseMessages();
    showPlayer();
  }
  showMarks();
}

void RoleInfoUI::showPlayer() {
  const PlayerDB& player = *Game->playerDB;
  // Fight data may lack a field, which then reads as 0 instead of failing: without an hp entry the
  // label shows 0.
  const auto value = [&player](const char* field) {
    const auto found = player.getFightData().find(field);
    return std::to_string(found == player.getFightData().end() ? 0 : found->second);
  };
  // No league and a league whose name is still empty look the same below: both show the
  // common_none text.
  const std::string league = player.isInLeague() ? Game->leagueDB->getLeagueNameForSDK() : "";
  Widget& page = get<Widget>(*root_, "panMain/panBaseInfo");
  write(page, {{"panRoleInfo/labName", player.getPlayerName()},
               {"panRoleInfo/labGender", player.getGenderName()},
               {"panRoleInfo/labLeague", league.empty() ? stringCfgCom.content("common_none") : league},
               {"panRoleInfo/labDH", player.getDHName()}});
  for (const char* name : {"panRoleInfo/labName", "panRoleInfo/labDH"}) {
    changeColor(get<engine::Text>(page, name), player.getDHNameColor(), ColorMode::C2);
  }
  write(page, {{"panFightInfo/labPower", std::to_string(player.getRoleFightPower())},
               {"panFightInfo/labUpperHand", value("upper_hand")},
               {"panFightInfo/labHP", value("hp")},
               {"panFightInfo/labCrit", value("mdf")},
               {"panFightInfo/labDefense", value("def")},
               {"panFightInfo/labAttack", value("atk")},
               {"panFightInfo/labDamLv", value("dam_level")},
               {"panFightInfo/labResistLv", value("resist_level")}});
}

void RoleInfoUI::showFigures() {
  const auto stand = [this](const char* path, const std::shared_ptr<Actor>& figure) {
    Widget& place = get<Widget>(*root_, path);
    figure->setPosition({place.getContentWidth() / 2, 0});
    place.addChild(figure);
  };
  const Actor::Params idle{.ani = "idle", .scale = SpineScale::other};
  stand("panMain/panBaseInfo/panSpine", std::make_shared<Actor>(PlayerDB::getGenderFigure(), idle));
  // Gender 1 gets figure 160; any other value, 0 included, gets 150.
  stand("panMain/panDH/panSlot/panFigure",
        Actor::create(Game->playerDB->getGender() == 1 ? "160" : "150", idle));
  // The mist may fail to load and is then left out. It is centred only once it has a parent to be
  // centred in.
  if (const auto mist = Spine::create("dh_slot_bg", {.ani = "xinxi"})) {
    get<Widget>(*root_, "panMain/panBaseInfo/panInfoBgSpine").addChild(mist);
    mist->fixParentCenterPos();
  }
}

// Marks on the hidden panel are set as well, so they are already right when the player switches to
// it.
void RoleInfoUI::showMarks() {
  const PlayerDB& player = *Game->playerDB;
  const int looks = player.getRoleChangeShapeRedNum();
  // Both must hold: a waiting prayer shows no mark while its system is closed.
  const bool canPray =
      player.isNotify(E_PLAYER_RED_TYPE::PRAY) && Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::PRAY);
  const auto mark = [this](const char* path, bool shown) { get<Widget>(*root_, path).setVisible(shown); };
  showBadge(get<Widget>(*root_, "panMain/panTabs/btnInfo/badge"), looks);
  showBadge(get<Widget>(*root_, "panMain/panTabs/btnOffice/badge"), player.getOfficeRedNum());
  showBadge(get<Widget>(*root_, "panMain/panBaseInfo/btnChange/badge"), looks);
  mark("panMain/panDH/btnWorship/imgRed", player.isSHowWorshipRed());
  mark("panMain/panDH/btnUpgrade/imgRed", player.checkDHCanUpgrade());
  mark("panMain/panDH/btnBless/imgRed", canPray);
}

}  // namespace

static const ScreenEntry roleInfoUIEntry("ui.role.roleInfoUI", "roleInfoUI",
                                         [] { Game->playerCom->openRoleInfoUI(PlayerCom::Rank); });

// The page is made in the callback of the red value request, while nothing here waits for the
// league data. A league name that comes late appears with the next redraw of the base tab.
void PlayerCom::openRoleInfoUI(int tab) {
  Game->leagueCom->reqPlayerLeagueData();
  reqToGetRedValue(opening([tab] { std::make_shared<RoleInfoUI>(tab)->addToScene(); }));
}
