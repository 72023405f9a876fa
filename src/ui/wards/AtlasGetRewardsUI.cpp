/*
 * Lists the stars a companion can reach, with the progress towards each and a button that claims
 * its reward. Everything hangs on tid_: it selects the companion's data and, joined with a star's
 * level, forms the key by which the reward is claimed and looked up as taken. The constructor ties
 * the two drawing methods to server commands, so the screen follows the data in attendantDB and
 * tavernDB and doesn't change its rows by itself after a claim.
 */
#include "GameClass.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "data/AttrHelper.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/WardsCom.h"
#include "util/common_util/Sound.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// What the atlas gives for each star of a companion.
class AtlasGetRewardsUI : public UIer {
 public:
  explicit AtlasGetRewardsUI(int tid);

 private:
  void showCompanion();
  void showStars();
  void showStar(Widget& cell, const AttendantStarConfigRow& star);
  void claim(const AttendantStarConfigRow& star);
  /// By which the server knows the reward.
  int keyOf(const AttendantStarConfigRow& star) const { return tid_ * 100 + static_cast<int>(star.lv); }

  int tid_;
  std::shared_ptr<Widget> panMain_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panItem_;
};

AtlasGetRewardsUI::AtlasGetRewardsUI(int tid) : UIer("atlasGetRewardsUI", Game->wardsCom), tid_(tid) {
  loadFullCsb("ui/wards/atlasGetRewardsUI.csb");
  bindWidgetList(*root_, {{"panMain", panMain_}, {"panMain/lv", lv_}, {"panMain/panItem", panItem_}});
  // The rows depend on both commands, since showStar() reads the star reached from attendantDB and
  // the rewards taken from tavernDB. The figure and the name need only the companion's data.
  redrawOn({{{Cmd::companion_list}, [this] { showCompanion(); }},
            {{Cmd::companion_list, Cmd::tavern}, [this] { showStars(); }}});
  common_util::playSound(BaseAttendantConfig.sound_normal(tid));
}

void AtlasGetRewardsUI::showCompanion() {
  // The result is dereferenced unchecked, here and in showStar(), so tid_ must belong to a
  // companion that attendantDB can supply.
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid_);
  showCompanionFigure(get<Widget>(*panMain_, "panSpine"), *companion, FigureScale::reveal);
  write(*panMain_, {{"labTitle", companion->name},
                    {"labDesc", stringCfgCom.content("wards_tips_1")},
                    {"labGradation", getGradationStr(getGradation(tid_))}});
  changeColor(get<Text>(*panMain_, "labTitle"), getAttendantNameColor(companion->quality), ColorMode::C2);
  AttendantCom::dealWithRarity(*panMain_, companion->rarity);
}

void AtlasGetRewardsUI::showStars() {
  const auto& rows = AttendantStarConfig.getRows();
  const auto fill = [this](Widget& row, const AttendantStarConfigRow& star) { showStar(row, star); };
  showList(*lv_, *panItem_, std::vector<AttendantStarConfigRow>(rows.begin(), rows.end()), {this, fill});
}

void AtlasGetRewardsUI::showStar(Widget& cell, const AttendantStarConfigRow& star) {
  auto& row = get<Widget>(cell, "panShow");
  const int reached = Game->attendantDB->getAttendantDataByTid(tid_)->star;
  const bool isReached = star.lv <= reached;
  // For companion 2101 and star 3 the key is 2101 * 100 + 3 = 210103. Levels have to stay below
  // 100, or the keys of neighbouring companions would overlap.
  const bool isTaken = Game->tavernDB->singleAtalsHasGain(keyOf(star));
  write(row, {{"labDesc", star.desc}, {"labValue", engine::formatText("(%s/%s)", reached, star.lv)}});
  changeColor(get<Text>(row, "labValue"), colorOfEnough(isReached));
  // A count up to 1 tells the player nothing, so the first star goes without it.
  get<Widget>(row, "labValue").setVisible(star.lv > 1);
  // With 3 stars reached, the row for star 5 shows "(3/5)" and 60%. The level is the divisor, so
  // the configuration must not hold a level of 0.
  get<engine::LoadingBar>(row, "loadingBar")
      .setPercent(static_cast<float>(reached) * 100 / static_cast<float>(star.lv));
  addToolAttr(get<Widget>(row, "pan"),
              {E_ROLE_ATTR_TYPE::FIGHT, E_FIGHT_ATTR::UPPER_HAND, static_cast<double>(star.up_hand)});
  auto& button = get<Widget>(row, "btnGet");
  // A reward is in one of three states: taken, with the mark in place of the button; reached, with
  // the button enabled; or not reached, with the button disabled.
  button.setVisible(!isTaken);
  changeEnabled(button, isReached);
  // The star is captured by value, because the vector that showStars() passes to the list is a
  // temporary and a click comes later.
  bindClickFunc(button, {this, [this, star] { claim(star); }});
  get<Widget>(row, "imgGot").setVisible(isTaken);
}

void AtlasGetRewardsUI::claim(const AttendantStarConfigRow& star) {
  // Only the gain is copied out, so the callback doesn't depend on the row, which may have been
  // redrawn by then.
  const auto celebrate = [gain = static_cast<double>(star.up_hand)] {
    common_util::playSoundByConfig("tavern_att_get");
    Game->tinyCom->playCustomAttrTip(
        {{.val = gain, .type = E_ROLE_ATTR_TYPE::FIGHT, .sub_type = E_FIGHT_ATTR::UPPER_HAND}});
  };
  Game->wardsCom->reqToGetAtlasRewards(WardsCom::SINGLE, keyOf(star), engine::Callback{this, celebrate});
}

}  // namespace

static const ScreenEntry atlasGetRewardsUIEntry("ui.wards.atlasGetRewardsUI", "atlasGetRewardsUI",
                                                [] { Game->wardsCom->openAtlasGetRewardsUI(2101); });

void WardsCom::openAtlasGetRewardsUI(int tid) { std::make_shared<AtlasGetRewardsUI>(tid)->addToScene(); }
