/*
 * Shows the player's league on one screen with three pages, tasks, members and the record, and
 * opens that screen. A tapped tab puts its tag into page_, and showPage then shows the matching
 * panels and fills them from leagueDB. A set of league commands is bound to the same showPage, so
 * tabs and new data take one path. The members' column heads and the record's kind tabs skip it
 * and refill just their own list.
 */
#include <array>

#include "GameClass.h"
#include "config/LeagueJobConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"
#include "ui/mail/MailCom.h"
#include "ui/role/PlayerDB.h"
#include "util/RichTextUtil.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// In hours, as far back as three days; with its colour.
std::pair<std::string, engine::Color> getOnlineState(const LeagueMemberData& member) {
  constexpr engine::Color kThere{0x2F, 0x6A, 0x4C};
  constexpr engine::Color kAway{0x66, 0x58, 0x4A};
  constexpr engine::Color kLongAway{0xB5, 0x40, 0x2C};
  constexpr int kMost = 72;
  if (member.is_online) return {stringCfgCom.content("common_online"), kThere};
  // The difference is in seconds: 9000 seconds away make 2.5 hours, shown as 2 because the cast
  // below cuts the fraction. Less than an hour shows 0, and from exactly 72 hours on the text
  // stays at >72.
  const double hours = (TimeUtil->getCurTimeStamp() - member.timestamp) / 3600;
  const std::string unit = stringCfgCom.content("common_hour");
  if (hours >= kMost) return {engine::formatText(">%d%s", kMost, unit), kLongAway};
  return {engine::formatText("%d%s", static_cast<std::int64_t>(hours), unit), kAway};
}

/// The members of the player's league, its tasks and its record.
class LeagueInfoUI : public MemberScreen {
 public:
  // The values have to match the tags of the tabs in the layout, because a tapped tab's tag is
  // stored in page_ as it is.
  enum Page { Tasks = 1, Members = 2, Record = 3 };
  explicit LeagueInfoUI(Page page = Members);

 private:
  void showPage();
  void showLeague();
  void showMembers(int sort = E_LEAGUE_SORT_TYPE::DEFAULT);
  static void showMember(Widget& cell, const LeagueMemberData& member);
  void showTasks();
  static void showTask(Widget& cell, const LeagueTaskData& task);
  void showRecord();
  static void showLine(Widget& cell, const LeagueRecordData& record);

  void sortBy(int& order);
  /// Opens it for those whose job has the right; all others learn that theirs hasn't.
  engine::Callback forThoseWho(LeagueRight right, std::function<void()> open) const;

  int page_;
  int kind_ = E_RECORD_TYPE::OTHER;
  // What the next tap on each column's head gives.
  std::array<int, 3> orders_{E_LEAGUE_SORT_TYPE::JOB, E_LEAGUE_SORT_TYPE::ACTIVE_SCORE,
                             E_LEAGUE_SORT_TYPE::TOTAL_CONTRIBUTION};
};

LeagueInfoUI::LeagueInfoUI(Page page) : MemberScreen("LeagueInfoUI"), page_(page) {
  loadFullCsb("ui/league/leagueInfoUI.csb");
  // The element of orders_ is passed by reference at the tap, so sortBy both reads it and leaves
  // the next code in it.
  const auto sort = [this](std::size_t column) {
    return engine::Callback{this, [this, column] { sortBy(orders_[column]); }};
  };
  const auto invite = [] { Game->mailCom->openContactUI(E_CONTACT_MODE::FOR_LEAGUE); };
  const auto openSettings = [] { Game->leagueCom->openLeagueSettingUI(); };
  const auto openApplicants = [] { Game->leagueCom->openLeagueApplyListUI(); };
  bindWidgetList(
      *root_,
      {
          {"panMain/panMembers/btnJob", sort(0)},
          {"panMain/panMembers/btnActive", sort(1)},
          {"panMain/panMembers/btnDonated", sort(2)},
          {"panMain/panMembers/btnInvite", forThoseWho(&LeagueJobConfigRow::invite, invite)},
          {"panMain/panMembers/btnSetting", forThoseWho(&LeagueJobConfigRow::change_condition, openSettings)},
          {"panMain/panMembers/btnApply", forThoseWho(&LeagueJobConfigRow::accept_apply, openApplicants)},
      });
  const auto choosePage = [this](engine::CheckBox& tab, bool) {
    page_ = tab.getTag();
    showPage();
  };
  RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choosePage}})
      .setRadioSelected(page_, false);
  const auto chooseKind = [this](engine::CheckBox& tab, bool) {
    kind_ = tab.getTag();
    showRecord();
  };
  auto& kinds = RadioDecorator::decorate(get<Widget>(*root_, "panMain/panRecord/panKinds"),
                                         {.callback = {this, chooseKind}});
  // The starting kind is found by its tag; when no child carries that tag, none is selected here.
  for (engine::CheckBox* kind : kinds.getRadioChildren()) {
    if (kind->getTag() == kind_) kinds.setSelectedNode(*kind, false);
  }
  redrawOn({{{Cmd::league, Cmd::league_answer_applicants, Cmd::my_league, Cmd::league_items,
              Cmd::my_league_items, Cmd::league_new_log},
             [this] { showPage(); }}});
}

engine::Callback LeagueInfoUI::forThoseWho(LeagueRight right, std::function<void()> open) const {
  // The job is looked up at the tap and not when the button is bound, so a new job counts while
  // the screen stays open. The action is moved into the callback, which outlives this call.
  return {this, [right, open = std::move(open)] {
            if (hasLeagueRight(Game->leagueDB->getMyData().my_job_id, right)) return open();
            Game->tipMsg(stringCfgCom.content("league_no_right"));
          }};
}

void LeagueInfoUI::showPage() {
  get<Widget>(*root_, "panMain/panLeague").setVisible(page_ != Record);
  get<Widget>(*root_, "panMain/panTasks").setVisible(page_ == Tasks);
  get<Widget>(*root_, "panMain/panMembers").setVisible(page_ == Members);
  get<Widget>(*root_, "panMain/panRecord").setVisible(page_ == Record);
  // Both marks follow the same check and are refreshed whatever page is open, so the members' tab
  // can point to applicants while another page is shown.
  for (const char* const mark : {"panMain/panTabs/tabMembers/badge", "panMain/panMembers/btnApply/badge"}) {
    showDot(get<Widget>(*root_, mark), Game->leagueDB->checkHasApplyPlayer());
  }
  showLeague();
  if (page_ == Tasks) showTasks();
  // Called without a sort code, so a redraw of the page lists the members in the default order;
  // orders_ stays as it is.
  if (page_ == Members) showMembers();
  if (page_ == Record) showRecord();
}

void LeagueInfoUI::showLeague() {
  const LeagueData& league = Game->leagueDB->getLeagueData();
  // The places that the next level would add: with a limit of 30 now and 34 at lv + 1, this is 4.
  const int more = leagueMemberLimit(league.lv + 1) - league.member_limit;
  auto& panel = get<Widget>(*root_, "panMain/panLeague");
  write(panel, {{"txtLevel", stringCfgCom.contentfmt("common_lv3", league.lv)},
                {"txtActive", std::to_string(Game->leagueDB->getMyData().active)},
                {"txtLimit", stringCfgCom.contentfmt("league_tips_17", league.member_limit, more)}});
  setProgress(get<engine::LoadingBar>(panel, "barExp"), static_cast<double>(league.exp),
              static_cast<double>(league.exp_limit));
}

// --- members ---

void LeagueInfoUI::sortBy(int& order) {
  // A head alternates between its code and ten times that code. A stored 3 is used at the first
  // tap and becomes 30; the next tap uses 30 and brings back 3. The starting codes must lie
  // between 1 and 9: 0 would stay 0, and 10 or more would be divided first.
  constexpr int kReverse = 10;
  showMembers(order);
  order = order < kReverse ? order * kReverse : order / kReverse;
}

void LeagueInfoUI::showMembers(int sort) {
  showList(get<engine::ScrollView>(*root_, "panMain/panMembers/scvMembers"),
           get<Widget>(*root_, "panMain/panMembers/member"), Game->leagueDB->getSortMemberList(sort),
           {this, &showMember});
}

void LeagueInfoUI::showMember(Widget& cell, const LeagueMemberData& member) {
  const auto [state, color] = getOnlineState(member);
  write(cell, {{"row/txtJob", LeagueJobConfig.name(member.job_id)},
               {"row/txtName", member.name},
               {"row/txtActive", std::to_string(member.active_score)},
               {"row/txtDonated", std::to_string(member.total_contribution)},
               {"row/txtState", state}});
  get<engine::ImageView>(cell, "row/imgJob").loadTexture(LeagueJobConfig.icon(member.job_id));
  changeColor(get<engine::Text>(cell, "row/txtName"), PlayerDB::getDHNameColor(member.dh_id), ColorMode::C2);
  changeColor(get<engine::Text>(cell, "row/txtState"), color);
  get<Widget>(cell, "row/panOwn").setVisible(Game->playerDB->isPlayerSelf(member.player_id));
  // The member is copied into the callback, so a later tap doesn't depend on the list that the
  // reference came from. The function is static and has no this, hence leagueCom as the first
  // argument.
  bindClickFunc(get<Widget>(cell, "row"),
                {Game->leagueCom, [member] { Game->leagueCom->openLeagueMemberDetailUI(member); }});
}

// --- tasks ---

void LeagueInfoUI::showTasks() {
  showList(get<engine::ScrollView>(*root_, "panMain/panTasks/scvTasks"),
           get<Widget>(*root_, "panMain/panTasks/task"), Game->leagueDB->getMyData().task_list,
           {this, &showTask}, {.hint = &get<Widget>(*root_, "panMain/panTasks/txtEmpty")});
}

void LeagueInfoUI::showTask(Widget& cell, const LeagueTaskData& task) {
  write(cell, {{"row/txtTitle", task.name},
               {"row/txtNote", stringCfgCom.contentfmt("league_task_score", task.score)},
               {"row/txtTimes", engine::formatText("%s/%s", task.value, task.limit)}});
  get<engine::ImageView>(cell, "row/imgIcon").loadTexture(task.icon);
  auto& go = get<Widget>(cell, "row/btnGo");
  // The callback relies on the button being hidden for an empty Goto, as front() needs at least
  // one element.
  go.setVisible(!task.Goto.empty());
  // The first number gives the system and an optional second one its argument: {12, 3} jumps to
  // system 12 with argument 3, {12} with argument 0.
  bindClickFunc(go, {Game->leagueCom, [way = task.Goto] {
                       Game->gameSystemCom->jump({.system = static_cast<int>(way.front()),
                                                  .argument = static_cast<int>(way.size() > 1 ? way[1] : 0)});
                     }});
}

// --- the record ---

void LeagueInfoUI::showRecord() {
  showList(get<engine::ScrollView>(*root_, "panMain/panRecord/scvLines"),
           get<Widget>(*root_, "panMain/panRecord/line"), Game->leagueDB->getLeagueRecordByType(kind_),
           {this, &showLine}, {.hint = &get<Widget>(*root_, "panMain/panRecord/txtEmpty")});
}

/// The row is as high as its words.
void LeagueInfoUI::showLine(Widget& cell, const LeagueRecordData& record) {
  constexpr float kLine = 34;
  constexpr float kAround = 60;
  write(cell, {{"txtTime", TimeEx::FormatTime1(record.time)}});
  auto& words = get<Widget>(cell, "panWords");
  // Sets the panel to the height of one line before the text is made, so that a height left from
  // earlier doesn't count as the starting point.
  words.setContentHeight(kLine);
  const auto style = E_CONTENT_TYPE::RECORD_FOR_LEAGUE_INFO;
  Game->richTextUtil->createByParams(words, RichMessage{record.content, style, record.param, {style}},
                                     {.bIsC2 = true});
  // Has to follow the making of the text, since the panel's height is read back here: words 102
  // high give a row of 162. The layout is refreshed last, once the new height is set.
  cell.setContentHeight(words.getContentHeight() + kAround);
  cell.refreshLayout();
}

}  // namespace

// Game is looked up inside the lambda, so it isn't needed while this static object is being built.
static const ScreenEntry leagueInfoUIEntry("ui.league.LeagueInfoUI", "LeagueInfoUI",
                                           [] { Game->leagueCom->openLeagueInfoUI(); });

void LeagueCom::openLeagueInfoUI() {
  // The first request just asks for the league's data; the creation of the screen is passed along
  // with the second one.
  reqLeagueData(Game->playerDB->getLeagueID());
  reqToRecord(opening([] { std::make_shared<LeagueInfoUI>()->addToScene(); }));
}
