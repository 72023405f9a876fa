/*
 * Shows one companion with its figure and values, a page for the chosen tab and a strip of others
 * to turn to. `addDetail` checks and completes the request; the constructor then binds the
 * widgets, ties messages to the parts they redraw and opens the first page. `shown_` says whose
 * companion and which page is on view; pages receive it when opened and hear of a turn through
 * `setAttendantId`. Records are looked up again at each redraw, as the store replaces them. For
 * another player's companions the player's own controls are hidden.
 */
#include <algorithm>
#include <array>
#include <optional>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/attendant/Rebirth.h"
#include "ui/attendant/SpiritRefill.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ColorHSLComp.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployDB.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/wards/TavernDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// What the other player's lineup wears.
std::map<int, EquipSet> getOthersEquipment() {
  std::map<int, EquipSet> worn;
  for (const auto& [position, pieces] : Game->attendantCom->_other_tmp_equip_list) {
    worn[position] = EquipDB::fixEquipLstData(pieces);
  }
  return worn;
}

/// A companion, with a page for each way in which it grows and a strip of the others. Those of another player
/// can only be looked at.
class AttendantDetailUI : public UIer {
 public:
  using Shown = AttendantCom::Shown;
  explicit AttendantDetailUI(Shown shown);
  void destroy(const engine::Callback& afterClose = {}) override;
  void notify(const Value& command, const Value& data) override;

 private:
  // Asked anew each time instead of kept, because `AttendantDB` puts a new record in the place of
  // a changed one.
  AttendantPtr getData() const { return getShownCompanion(shown_); }

  // --- pages ---
  void choosePage(int page);
  void showPage();
  // Equipment has a place of its own; the other pages take turns in the shared one.
  Widget& getPagePlace() const { return shown_.page == AttendantCom::EQUIP ? *panEquip_ : *panSubSystem_; }
  void closePages();
  void openPage();
  void tintPellets(int quality);

  // --- the companion ---
  void turnTo(int tid);
  void showLooks();
  void showFigure(int skin);
  void showPower();
  void showSoldiers();
  void showSpirit();
  void showSkill();
  void showMarks();
  void toggleSkins();
  void onSecondEvent() override { showSpirit(); }

  // --- the strip ---
  void fillStrip();
  void fillCell(Widget& cell, const AttendantPtr& entry);

  Shown shown_;
  std::optional<std::int64_t> power_;     // as the player has seen it last
  std::optional<std::int64_t> soldiers_;  // the most that he has seen
  RadioDecorator* tabs_ = nullptr;

  std::shared_ptr<Widget> panTabs_;
  std::shared_ptr<Widget> panName_;
  std::shared_ptr<Widget> panHead_;
  std::shared_ptr<Widget> panSubSystem_;
  std::shared_ptr<Widget> panEquip_;
  std::shared_ptr<Widget> panSkill_;
  std::shared_ptr<Widget> panSkin_;
  std::shared_ptr<Widget> panSoldiers_;
  std::shared_ptr<ImageView> imgPellet_;
  std::shared_ptr<engine::ScrollView> scvCompanions_;
  std::shared_ptr<Widget> companion_;
};

AttendantDetailUI::AttendantDetailUI(Shown shown)
    : UIer("attendantDetailUI", Game->attendantCom), shown_(std::move(shown)) {
  loadFullCsb("ui/attendant/attendantDetailUI.csb");
  AttendantCom& com = *Game->attendantCom;
  const auto describeSkill = [this, &com] {
    const AttendantPtr companion = getData();
    com.openSkillDescUI(companion->skill, {.is_show_type = true, .attendant_id = companion->id});
  };
  bindWidgetList(*root_,
                 {
                     {"panMain/panTabs", panTabs_},
                     {"panMain/panName", panName_},
                     {"panMain/imgPellet", imgPellet_},
                     {"panMain/panSubSystem", panSubSystem_},
                     {"panMain/panEquip", panEquip_},
                     {"panMain/panHead", panHead_},
                     {"panMain/panHead/panSkill", panSkill_, {this, describeSkill}},
                     {"panMain/panHead/panSkin", panSkin_},
                     {"panMain/panHead/panState/panSoldiers", panSoldiers_},
                     {"panMain/panHead/panWays/btnAttList",
                      {this, [&com] { com.openAttendantUI(AttendantCom::ATLAS); }}},
                     {"panMain/panHead/panWays/btnAttLineup",
                      {this, [&com] { com.openAttendantUI(AttendantCom::LINEUPS); }}},
                     {"panMain/panHead/panButtons/btnSkin", {this, [this] { toggleSkins(); }}},
                     {"panMain/panHead/panButtons/btnComment",
                      {this, [this, &com] { com.openAttendantComment(shown_.tid); }}},
                     {"panMain/panHead/panButtons/btnReborth",
                      {this,
                       [this] {
                         // The record is read when the button is tapped, so this works on the
                         // companion shown then, not on the one the screen opened with.
                         askForRebirth(*getData(), {this, [this] { requestRefresh(); }});
                       }}},
                     {"panMain/panHead/panButtons/btnSpirit", {this, [this] { refillSpirit(*getData()); }}},
                     {"panMain/scvCompanions", scvCompanions_},
                     {"panMain/companion", companion_},
                 });
  for (const char* own : {"panWays", "panButtons", "panState/panSpirit"}) {
    get<Widget>(*panHead_, own).setVisible(!shown_.isOther);
  }
  // 0 is no known quality, so the first tint is used until `notify` gets one with
  // `pelletAllQuaUpdate`.
  tintPellets(0);
  const auto choose = [this](engine::CheckBox& tab, bool) { choosePage(tab.getTag()); };
  tabs_ = &RadioDecorator::decorate(*panTabs_, {.callback = {this, choose}});
  tabs_->setRadioSelected(shown_.page, false);

  // Each row ties messages to the one part they redraw: `on_breach_succeed`, for example, redraws
  // looks, power, soldiers, skill, marks and strip, but not spirit. The figure isn't in the table;
  // it is drawn on opening, on turning and on skin messages. A part that starts to read more data
  // needs the matching messages here.
  redrawOn({
      {{Cmd::companion_list, "on_breach_succeed"}, [this] { showLooks(); }},
      {{Cmd::companion_list, "on_attendant_upgrade", "on_breach_succeed", "on_upgrade_star_succeed"},
       [this] { showPower(); }},
      {{"on_attendant_upgrade", "on_breach_succeed"}, [this] { showSoldiers(); }},
      {{Cmd::companion_list, Cmd::companion_spirit}, [this] { showSpirit(); }},
      {{Cmd::companion_list, "on_breach_succeed"}, [this] { showSkill(); }},
      {{Cmd::companion_list, Cmd::new_skins, Cmd::activate_pellet, Cmd::recruit_companion, Cmd::tavern,
        Cmd::equip_list, Cmd::update_equip, Cmd::equip_refine_one, Cmd::equip_off, Cmd::equip_refine,
        Cmd::update_equip_queue, GlobalEvent::EQUIP_UPDATE, "on_attendant_upgrade", "on_breach_succeed",
        "on_upgrade_star_succeed"},
       [this] { showMarks(); }},
      {{Cmd::companion_list, Cmd::activate_pellet, "recruitSucceedUI_close", "on_attendant_upgrade",
        "on_breach_succeed", "on_upgrade_star_succeed"},
       [this] { fillStrip(); }},
  });
  scheduleUpdate();
  showFigure(getData()->skin_id);
  fillStrip();
  showPage();

  // The strip begins with the first ones, unless the companion stands further behind.
  constexpr std::ptrdiff_t kInView = 3;
  const auto place = std::ranges::find(shown_.companions, shown_.tid, &AttendantData::tid);
  // The start is held back to three before the end. Of ten companions, the ninth has place 8 and
  // the strip starts at 7; the third has place 2, which is below `kInView`, so nothing moves. With
  // four companions the limit is 1 and the strip stays too. `addDetail` has made sure that the
  // companion is in the list.
  const auto index = std::min(std::ssize(shown_.companions) - kInView, place - shown_.companions.begin());
  if (index >= kInView) CellWindow::of(*scvCompanions_)->jumpToItem(static_cast<std::size_t>(index), 0.5F);
}

// --- pages ---

void AttendantDetailUI::choosePage(int page) {
  static const std::map<int, int> kSystems{{AttendantCom::PELLET, E_SYSTEM_ID::ATTENDANT_PELLET},
                                           {AttendantCom::EQUIP, E_SYSTEM_ID::ATTENDANT_EQUIP}};
  const auto system = kSystems.find(page);
  // On refusal `shown_.page` stays as it was, so the tab can be set back to it and the open page
  // is left alone.
  if (system != kSystems.end() && !Game->gameSystemCom->isOpenBySystemId(system->second)) {
    Game->tipMsg(Game->gameSystemCom->getSystemOpenConditionStr(system->second));
    // The tab takes the focus after this function.
    doSthDelay({this, [this] { tabs_->setRadioSelected(shown_.page, false); }}, 0);
    return;
  }
  if (page == shown_.page) return;
  // INFO, BREACH and PELLET share one place, so the old page goes before the new one is added to
  // it.
  closePages();
  shown_.page = page;
  showPage();
}

void AttendantDetailUI::showPage() {
  const int page = shown_.page;
  scvCompanions_->setVisible(page != AttendantCom::EQUIP);
  panName_->setVisible(page == AttendantCom::PELLET);
  panHead_->setVisible(page == AttendantCom::INFO);
  imgPellet_->setVisible(page == AttendantCom::PELLET);
  openPage();
}

void AttendantDetailUI::closePages() {
  for (Widget* place : {panSubSystem_.get(), panEquip_.get(), panSkin_.get()}) {
    // A copy of the list, because `destroy` may take the page out of its parent while the loop
    // runs; the copied pointers also keep each page alive until the loop ends.
    const auto pages = place->getChildren();
    for (const engine::NodePtr& page : pages) {
      if (auto* screen = dynamic_cast<UIer*>(page.get())) screen->destroy();
    }
  }
}

void AttendantDetailUI::openPage() {
  AttendantCom& com = *Game->attendantCom;
  switch (shown_.page) {
    case AttendantCom::BREACH:
      return com.openBreachUI(shown_, getPagePlace());
    case AttendantCom::PELLET:
      return com.openComponentPelletUI(shown_, getPagePlace());
    case AttendantCom::EQUIP:
      if (shown_.isOther) return Game->equipCom->openCCEquipDeployUI(getPagePlace(), 1, getOthersEquipment());
      return Game->equipCom->openCCEquipDeployUI(getPagePlace());
    default:
      return com.openComponentInfoUI(shown_, getPagePlace());
  }
}

/// The pellet page lies on the colour of its quality.
void AttendantDetailUI::tintPellets(int quality) {
  struct Tint {
    float hue;
    float saturation;
  };
  // Qualities count from 1 and the table from 0: quality 3 takes the third entry, hue 202 and
  // saturation 0.5. Below 1 or above 6 the first entry serves, which keeps the index inside the
  // table.
  constexpr std::array<Tint, 6> kTints{
      {{24, 0.25F}, {116, 0.5F}, {202, 0.5F}, {273, 0.5F}, {24, 0.78F}, {360, 0.5F}}};
  const bool isKnown = quality >= 1 && quality <= std::ssize(kTints);
  const Tint& tint = kTints[isKnown ? static_cast<std::size_t>(quality - 1) : 0];
  ColorHSLComp::decorate(*imgPellet_).setHSL(tint.hue, tint.saturation, 0);
}

// --- the companion ---

void AttendantDetailUI::turnTo(int tid) {
  shown_.tid = tid;
  // What was remembered belongs to the last companion. Left there, going from a power of 5000 to
  // one of 8000 would look like a gain of 3000.
  power_.reset();
  soldiers_.reset();
  showFigure(getData()->skin_id);
  // Open pages stay and get the new id. The equipment place is left out: turning happens from the
  // strip, which is hidden while that page is open.
  for (Widget* place : {panSubSystem_.get(), panSkin_.get()}) {
    for (const engine::NodePtr& child : place->getChildren()) {
      if (auto* page = dynamic_cast<CompanionPage*>(child.get())) page->setAttendantId(tid);
    }
  }
  requestRefresh();
}

void AttendantDetailUI::showLooks() {
  const AttendantPtr companion = getData();
  const std::string race = getAttendantRaceIcon(companion->quality, companion->race);
  // The name stands in two places, one for the pellet page and one for the head. Both are kept
  // right whichever is visible, as a change of page only switches visibility and doesn't write
  // them again.
  for (Text* name : {&get<Text>(*panName_, "labName"), &get<Text>(*panHead_, "panTag/labTag")}) {
    name->setString(companion->name);
    changeColor(*name, getAttendantNameColor(companion->quality), ColorMode::C2);
  }
  get<ImageView>(*panName_, "imgRace").loadTexture(race);
  get<ImageView>(*panHead_, "imgTagRace").loadTexture(race);
  get<ImageView>(*panHead_, "imgGradation").loadTexture(getGradationTextIcon(getGradation(companion->tid)));
  get<ImageView>(*panHead_, "btnRarity/imgRarity").loadTexture(getAttendantRarityIconById(companion->tid));
  write(*panHead_, {{"panState/panApti/lab", std::to_string(companion->apti)}});
}

void AttendantDetailUI::showFigure(int skin) {
  // The skin is passed in, as it may be one that is only being tried on and not the one in the
  // record.
  showCompanionFigure(get<Widget>(*panHead_, "panSpine"), shown_.tid, skin);
}

/// Those that fight raise their master's power, which shows itself.
void AttendantDetailUI::showPower() {
  const AttendantPtr companion = getData();
  write(*panHead_, {{"panState/panPower/lab", common_util::unitConvert(companion->power)}});
  // The first call after opening or turning only remembers the power, so nothing plays. If it then
  // goes from 1200 to 1500, the change is played once and 1500 remembered, which keeps later
  // redraws quiet.
  if (!power_) power_ = companion->power;
  if (*power_ == companion->power || shown_.isOther || Game->deployDB->checkIsInDeploy(shown_.tid)) return;
  Game->tinyCom->playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::ATTENDANT, *power_, companion->power);
  power_ = companion->power;
}

void AttendantDetailUI::showSoldiers() {
  const std::int64_t now = getData()->max_soldier_num;
  write(*panSoldiers_, {{"lab", std::to_string(now)}});
  // On the first call nothing is remembered, so the gain is 0. With 100 seen and 130 now it is 30.
  // A fall from 100 to 90 gives -10 and shows nothing, and since the highest is kept, coming back
  // to 100 isn't taken for a gain.
  const std::int64_t gain = now - soldiers_.value_or(now);
  soldiers_ = std::max(now, soldiers_.value_or(now));
  if (gain <= 0) return;
  playEffect(*panSoldiers_, "att_add_soldier1");
  const auto& model = get<Text>(*panHead_, "labGain");
  // A copy floats away, so the model stays in its place for the next gain.
  const auto label = engine::copyOf(model);
  label->setVisible(true);
  label->setString(engine::formatText("+%d", gain));
  model.getParent()->addChild(label);
  ActionEx::moveUpAndFadeOut(*label, {.range = 50, .time = 0.6, .fade_time = 0.8});
}

void AttendantDetailUI::showSpirit() {
  // Worked out from the record and the present time, so it can be drawn again on each second event
  // without news from the server.
  const Spirit spirit = spiritOf(*getData(), TimeUtil->getCurTimeStamp());
  const auto most = SystemParamConfig.value(99)[0].toInt<int>();
  write(*panHead_, {{"panState/panSpirit/lab", fmt::format("{}/{}", spirit.points, most)},
                    {"labSpiritTime",
                     stringCfgCom.contentfmt("att_sprite_tips", TimeUtil->timeFormatStr(spirit.left))}});
  get<Widget>(*panHead_, "labSpiritTime").setVisible(!shown_.isOther && spirit.points < most);
}

void AttendantDetailUI::showSkill() {
  const AttendantPtr companion = getData();
  const SkillView skill = getSkillData(companion->skill);
  get<ImageView>(*panSkill_, "imgQuality").loadTexture(E_QUALITY_ICON_CRICLE[skill.quality]);
  get<ImageView>(*panSkill_, "imgSkill").loadTexture(skill.icon2);
  get<ImageView>(*panSkill_, "imgType").loadTexture(getAttendantTypeIcon(companion->tid));
  write(*panSkill_, {{"panTitle/labSkillName", skill.name},
                     {"panTitle/labSkillLv", stringCfgCom.contentfmt("common_lv3", skill.lv)},
                     {"labSkillDes", skill.desc}});
  changeColor(get<Text>(*panSkill_, "panTitle/labSkillName"), skill.name_color, ColorMode::C2);
}

void AttendantDetailUI::showMarks() {
  if (shown_.isOther) return;
  const AttendantPtr companion = getData();
  const auto markTab = [this](const char* tab, bool isMarked) {
    showDot(get<Widget>(*panTabs_, tab), isMarked);
  };
  markTab("cbInfo/badge", checkInfoPageRed(*companion));
  markTab("cbBreach/badge", checkBreachPageRed(*companion));
  // A closed system gets no mark, even if the pellets would call for one, since `choosePage` would
  // refuse the tab.
  markTab("cbPellet/badge", Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::ATTENDANT_PELLET) &&
                                checkPelletPageRed(*companion));
  // Takes no companion: the equipment's mark doesn't depend on which one is shown.
  markTab("cbEquip/badge", Game->equipDB->calcEquipAllRed());
  const auto mark = [this](const char* dot, bool isMarked) {
    get<Widget>(*panHead_, dot).setVisible(isMarked);
  };
  const TavernDB& atlas = *Game->tavernDB;
  mark("btnRarity/imgRed", checkAptiRed(*companion));
  mark("panWays/btnAttList/panRed", atlas.getAllSingleAtlasCanGetNum() + atlas.getCombiUngetNum() > 0);
  mark("panButtons/btnSkin/panRed", checkSkinsRed(companion->tid));
}

void AttendantDetailUI::toggleSkins() {
  // The same button closes a skin view that is open. The skill is hidden when the view opens and
  // comes back with `on_skin_view_close`, which `notify` handles.
  if (auto* skins = Game->attendantCom->getView("ComponentSkin")) return skins->destroy();
  panSkill_->setVisible(false);
  Game->attendantCom->openComponentSkinUI(shown_, *panSkin_);
}

// --- the strip ---

void AttendantDetailUI::fillStrip() {
  const auto fill = [this](Widget& cell, const AttendantPtr& entry) { fillCell(cell, entry); };
  showList(*scvCompanions_, *companion_, shown_.companions, {this, fill});
}

void AttendantDetailUI::fillCell(Widget& cell, const AttendantPtr& entry) {
  const int tid = entry->tid;
  // Entries of the player's own list may be out of date, since the store replaces records and the
  // list here isn't renewed with them; so the current one is fetched by id. Another player's
  // entries are used as they are.
  const AttendantPtr companion = shown_.isOther ? entry : Game->attendantDB->getAttendantDataByTid(tid);
  const bool canTurn = shown_.isOther || Game->attendantDB->isHaveAttendant(tid);
  engine::Callback turn;
  // The callback stays empty for a companion that the player hasn't got, so the strip can't turn
  // to it.
  if (canTurn) turn = {this, [this, tid] { turnTo(tid); }};
  showCompanionCard(get<Widget>(cell, "card"), *companion, {.isOther = shown_.isOther, .tap = turn});
  get<Widget>(cell, "card/imgSelected").setVisible(tid == shown_.tid);
}

// --- news ---

void AttendantDetailUI::notify(const Value& command, const Value& data) {
  if (command == Value("pelletAllQuaUpdate")) tintPellets(data.toInt<int>());
  if (command == Value("on_attendant_skin_change")) showFigure(data.toInt<int>());
  if (command == Value("on_skin_view_close")) {
    panSkill_->setVisible(true);
    showFigure(getData()->skin_id);  // the one that was tried on goes
  }
  if (command == Value("on_attendant_upgrade")) playEffect(get<Widget>(*panHead_, "panEffect"), "herolv_up");
  // `fillStrip` is tied to the same message, so the list is renewed before the message goes on to
  // `UIer::notify`. Another player's list doesn't depend on whom this player recruits.
  if (command == Value("recruitSucceedUI_close") && !shown_.isOther) {
    shown_.companions = getAttendantUIShowList();
  }
  UIer::notify(command, data);
}

void AttendantDetailUI::destroy(const engine::Callback& afterClose) {
  // Sent before the base class closes the screen, and not when `isDirty()` already holds.
  if (!isDirty()) engine::events().dispatch(GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE);
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry attendantDetailUIEntry("ui.attendant.attendantDetailUI", "attendantDetailUI",
                                                [] { Game->attendantCom->openAttendantDetailOnMain(); });

void AttendantCom::addDetail(const Shown& shown) {
  Shown whole = shown;
  // An empty list stands for the player's own companions; for another player it stays empty, and
  // the check below then opens nothing.
  if (whole.companions.empty() && !whole.isOther) whole.companions = getAttendantUIShowList();
  if (std::ranges::find(whole.companions, whole.tid, &AttendantData::tid) == whole.companions.end()) return;
  // Changes only the page that the screen opens on; `openPage` can still show the other player's
  // equipment when its tab is chosen.
  if (whole.isOther && whole.page == EQUIP) whole.page = INFO;
  std::make_shared<AttendantDetailUI>(whole)->addToScene();
}
