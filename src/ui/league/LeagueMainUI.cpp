#include <functional>

#include "GameClass.h"
#include "config/LeagueJobConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/TextInput.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "types/GlobalEvent.h"
#include "types/SpineScale.h"
#include "ui/common/Actor.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/ChatTicker.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

namespace {

/// A way on from the hall, and whether something waits there.
struct Way {
  const char* button;
  std::function<void()> open;
  std::function<bool()> isWaiting = [] { return false; };
};

void openBanquet() {
  if (Game->leaguePartyDB->getPartyOpen()) return Game->leaguePartyCom->openLeaguePartyUI();
  Game->tipMsg(stringCfgCom.content("league_party_open_tips_1"));
}

const std::vector<Way>& ways() {
  static const std::vector<Way> kWays{
      {"btnInfo", [] { Game->leagueCom->openLeagueInfoUI(); },
       [] { return Game->leagueDB->checkHasApplyPlayer(); }},
      {"btnParty", openBanquet, [] { return Game->leaguePartyDB->isWaiting(); }},
      {"btnRank", [] { Game->leagueCom->openLeagueListUI(); }},
      {"btnDonate", [] { Game->leagueCom->openLeagueDonateUI(); },
       [] { return Game->leagueDB->isCanDonate(); }},
      {"btnShop", [] { Game->shopCom->openShopUI(E_SHOP_TYPE::LEAGUE); }},
      {"btnSkill", [] { Game->leagueCom->openLeagueSkillUI(); },
       [] { return Game->leagueDB->isShowLeagueSkillRed(); }},
      {"btnGift", [] { Game->leagueCom->openLeagueGiftUI(); },
       [] { return Game->leagueDB->isLeagueGiftRed(); }},
      {"btnGround", [] { Game->leagueCom->openLeagueEnterUI(); }},
      {"btnLeaveGround", [] { Game->leagueCom->leaveLeagueEnterUI(); }},
  };
  return kWays;
}

/// The hall of the player's league: what there is to know of it, and the ways on.
class LeagueMainUI : public MemberScreen {
 public:
  explicit LeagueMainUI(std::optional<LeagueCom::HallMode> mode);

  void redraw(const engine::Value& trigger) override;

 private:
  void bind();
  void showPage(int page);
  void showLeague();
  void showNotice();
  void showWays();
  void showNewRecord();

  // --- the league's notice, which some may write ---
  void edit(bool isEditing);
  void save();

  /// The steward tells what is new, or just talks.
  void speak();

  BubbleComp& bubble_;
  ChatTicker chat_;
  std::shared_ptr<engine::TextField> tfNotice_;
  std::shared_ptr<engine::Text> txtNotice_;
  bool isEditing_ = false;
};

LeagueMainUI::LeagueMainUI(std::optional<LeagueCom::HallMode> mode)
    : MemberScreen("LeagueMainUI"),
      bubble_(get<Widget>(loadFullCsb("ui/league/leagueMainUI.csb"), "bubble").attach<BubbleComp>(340.0F)),
      chat_(get<Widget>(*root_, "panChat")) {
  bind();
  get<Widget>(*root_, "panFigure")
      .addChild(Actor::create("102", {.ani = "idle", .scale = SpineScale::other}));
  if (mode == LeagueCom::Buttons) Game->leagueDB->setShowBtn(true);
  const auto choose = [this](engine::CheckBox& tab, bool) { showPage(tab.getTag()); };
  const int page = Game->leagueDB->getShowBtn() ? LeagueCom::Buttons : LeagueCom::Notice;
  RadioDecorator::decorate(get<Widget>(*root_, "panFoot/panTabs"), {.callback = {this, choose}})
      .setRadioSelected(page, false);
  showPage(page);

  redrawOn({
      {{Cmd::league, Cmd::my_league, Cmd::league_items, Cmd::my_league_items},
       [this] {
         showLeague();
         showNotice();
         speak();
       }},
      {{Cmd::league, Cmd::my_league, Cmd::league_items, Cmd::my_league_items, Cmd::league_donate,
        Cmd::league_party_move, Cmd::league_skills, Cmd::league_gift_changes,
        GlobalEvent::ON_LEAGUE_GIFT_UPDATE, GlobalEvent::ON_TOOL_UPDATE},
       [this] { showWays(); }},
      {{Cmd::league_log, Cmd::league_new_log}, [this] { showNewRecord(); }},
      {{Cmd::chat}, [this] { chat_.initChat(); }},
  });
  ActionEx::FadeInAndFadeOut(get<Widget>(*root_, "bubble"),
                             {.delay_time_1 = 6, .delay_time_2 = 6, .callBack = {this, [this] { speak(); }}});
}

void LeagueMainUI::bind() {
  bindWidgetList(*root_, {
                             {"panFoot/panNotice/panText/tfNotice", tfNotice_},
                             {"panFoot/panNotice/panText/txtNotice", txtNotice_},
                             {"panFoot/panNotice/btnChange", {this, [this] { edit(true); }}},
                             {"panFoot/panNotice/btnSave", {this, [this] { save(); }}},
                         });
  TextInput::of(*tfNotice_);
  for (const Way& way : ways()) {
    bindClickFunc(get<Widget>(get<Widget>(*root_, "panFoot/panWays"), way.button), {this, way.open});
  }
  const bool isOnGround = Game->uiManager->isOpen("LeagueEnterUi");
  get<Widget>(*root_, "panFoot/panWays/btnGround").setVisible(!isOnGround);
  get<Widget>(*root_, "panFoot/panWays/btnLeaveGround").setVisible(isOnGround);
}

/// A donation has let the league grow.
void LeagueMainUI::redraw(const engine::Value& trigger) {
  MemberScreen::redraw(trigger);
  if (trigger == engine::Value(Cmd::league_donate)) {
    Game->leagueCom->reqToUpdateLeagueData({E_LEAGUE_UPDATE_ID::LEAGUE_EXP});
  }
}

void LeagueMainUI::showPage(int page) {
  Game->leagueDB->setShowBtn(page == LeagueCom::Buttons);
  get<Widget>(*root_, "panFoot/panNotice").setVisible(page == LeagueCom::Notice);
  get<Widget>(*root_, "panFoot/panWays").setVisible(page == LeagueCom::Buttons);
}

void LeagueMainUI::showLeague() {
  const LeagueData& league = Game->leagueDB->getLeagueData();
  write(*root_,
        {{"panHead/txtLevel", std::to_string(league.lv)},
         {"panHead/txtName", league.name},
         {"panHead/txtMembers", engine::formatText("%s/%s", league.member_num(), league.member_limit)}});
  setProgress(get<engine::LoadingBar>(*root_, "panHead/barExp"), static_cast<double>(league.exp),
              static_cast<double>(league.exp_limit));
}

void LeagueMainUI::showNotice() {
  const LeagueMyData& own = Game->leagueDB->getMyData();
  write(*root_, {{"panFoot/panNotice/txtJob", LeagueJobConfig.name(own.my_job_id)},
                 {"panFoot/panNotice/txtDonated",
                  engine::formatText("%s/%s", own.cur_contribution, own.total_contribution)}});
  txtNotice_->setString(Game->leagueDB->getLeagueData().announcement);
  edit(isEditing_ && hasLeagueRight(own.my_job_id, &LeagueJobConfigRow::change_announcement));
}

void LeagueMainUI::showWays() {
  for (const Way& way : ways()) {
    showDot(get<Widget>(get<Widget>(*root_, "panFoot/panWays"), std::string(way.button) + "/panRed"),
            way.isWaiting());
  }
  showDot(get<Widget>(*root_, "panFoot/panTabs/tabWays/badge"), Game->leagueDB->getRedNum() > 0);
}

void LeagueMainUI::showNewRecord() {
  auto& line = get<Widget>(*root_, "panFoot/panRecord");
  const std::optional<LeagueRecordData> record = Game->leagueDB->getNewRecord();
  if (!record) return;
  const auto style = E_CONTENT_TYPE::RECORD_FOR_LEAGUE_MAIN;
  Game->richTextUtil->createByParams(line, RichMessage{record->content, style, record->param, {style}},
                                     {.is_one_line = true, .bIsC2 = true});
}

// --- the notice ---

/// What is being written stays as it is.
void LeagueMainUI::edit(bool isEditing) {
  const bool mayWrite =
      hasLeagueRight(Game->leagueDB->getMyData().my_job_id, &LeagueJobConfigRow::change_announcement);
  if (!isEditing_ && isEditing) tfNotice_->setString(Game->leagueDB->getLeagueData().announcement);
  isEditing_ = isEditing;
  tfNotice_->setVisible(isEditing);
  txtNotice_->setVisible(!isEditing);
  get<Widget>(*root_, "panFoot/panNotice/btnChange").setVisible(mayWrite && !isEditing);
  get<Widget>(*root_, "panFoot/panNotice/btnSave").setVisible(mayWrite && isEditing);
}

/// The league has the new words a moment later.
void LeagueMainUI::save() {
  const std::string text = tfNotice_->getString();
  const auto onSaved = [this, text](const engine::Value&) {
    edit(false);
    txtNotice_->setString(text);
  };
  Game->leagueCom->reqToChangeAnnouncement(text, {this, onSaved});
}

// --- the steward ---

void LeagueMainUI::speak() {
  std::vector<const char*> lines;
  if (!Game->leagueDB->getLeagueData().apply_list.empty()) lines.push_back("league_new_apply_tips");
  if (Game->leaguePartyDB->getPartyOpen()) lines.push_back("league_party_open_tips");
  if (lines.empty()) {
    for (const char* line : {"league_default_dialog_1", "league_default_dialog_2", "league_default_dialog_3"})
      lines.push_back(line);
  }
  const auto line = engine::randomSource().whole(0, std::ssize(lines) - 1);
  bubble_.setText(stringCfgCom.content(lines[static_cast<std::size_t>(line)]));
}

}  // namespace

static const ScreenEntry leagueMainUIEntry("ui.league.LeagueMainUI", "LeagueMainUI",
                                           [] { Game->leagueCom->openLegaueMainUI(); });

void LeagueCom::openLegaueMainUI(std::optional<HallMode> mode) {
  reqToRecord();
  reqToUpdateLeagueData({E_LEAGUE_UPDATE_ID::PARTY});
  reqLeagueData(Game->playerDB->getLeagueID(),
                opening([mode] { std::make_shared<LeagueMainUI>(mode)->addToScene(); }));
}
