/*
 * Holds what panels about a map target share: the land picture, common rows, and the ways to scout
 * or march. The panel keeps only the unit type and tile of its target and asks the map each time
 * whether something still stands there. Questions and team choice may outlast the panel, so their
 * callbacks copy the target and hold the panel weakly. A march goes from the target check through
 * the due warnings to the team choice, where the target is checked once more before the order is
 * sent.
 */
#include "ui/slg/slgInfo/TargetPanel.h"

#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/AttrCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/PowerGrade.h"
#include "ui/common/WidgetEffects.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Weak;
using engine::Widget;

namespace {

// Looks only in the records for the target's own type, so something of another type on the same
// tile doesn't count. Types without a case here are never found.
bool standsThere(const Target& target) {
  const SlgMapCom& map = *Game->slgMapCom;
  switch (target.unit) {
    case SLG_UNIT_TYPE::Monster:
      return map.getWorldMonsterData(target.pos) != nullptr;
    case SLG_UNIT_TYPE::Mine:
      return map.getWorldMineData(target.pos) != nullptr;
    case SLG_UNIT_TYPE::Castle:
      return map.getWorldCastleData(target.pos) != nullptr;
    case SLG_UNIT_TYPE::Cave:
      return map.getWorldCaveData(target.pos) != nullptr;
    default:
      return false;
  }
}

}  // namespace

TargetPanel::TargetPanel(const std::string& className, Target target)
    : UIer(className, Game->slgCom), target_(target) {
  loadFullCsb("ui/slg/slgInfo/" + className + ".csb");
  setViewType(ViewType::partScr);
  constexpr int kLands = 6;
  // Keeps the picture number within 1 to 6, so an area of 0 still loads `land1.png`.
  const int area = std::clamp(calcGridAreaIdByKey(target.pos), 1, kLands);
  get<engine::ImageView>(*root_, "panMain/panScene/imgLand")
      .loadTexture(engine::formatText("gameres/slg/land%d.png", area));
}

void TargetPanel::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  if (command == Cmd::spent_spirit) showSpiritDrop(data["num"].toInt());
}

void TargetPanel::showPosition() {
  const SlgGrid tile = convertKeyToGrid(target_.pos);
  write(*root_,
        {{"panMain/panFacts/txtPos/labPosition", stringCfgCom.contentfmt("slg_pos", tile.x, tile.y)}});
}

void TargetPanel::showPower(std::int64_t recommended) {
  auto& label = get<Text>(*root_, "panMain/panFacts/txtPower/labPower");
  label.setString(std::to_string(recommended));
  setTextColor(label, colorOf(gradePower(Game->slgCom->getMaxIdleTeamPower(), recommended)));
}

// Shows the first step that the spent amount doesn't exceed, which needs the steps in rising
// order. With steps 100, 200 and 300, spending 120 shows 120/200 and spending exactly 100 shows
// 100/100. Beyond the last step that one stays, as in 350/300; without steps the goal is 0.
void TargetPanel::showSpiritDrop(std::int64_t spent) {
  std::int64_t next = 0;
  for (const Value& step : SystemParamConfig.value(128).items()) {
    next = step[0].toInt();
    if (next >= spent) break;
  }
  Widget& line = get<Widget>(*root_, "panMain/panSpriteDrop");
  write(line, {{"labDrop", engine::formatText("%d/%d", spent, next)}});
  bindClickFunc(get<Widget>(line, "btnHelp"),
                {this, [] { common_util::openComContentUI(stringCfgCom.content("slg_cost_sprite_drop")); }});
}

void TargetPanel::leaveOut(const char* row) {
  constexpr float kGap = 12;
  Widget& window = get<Widget>(*root_, "panMain");
  Widget& line = get<Widget>(window, row);
  line.setVisible(false);
  // The row's own height and the gap of 12 both go, and the layout is refreshed afterwards so that
  // it works with the new height.
  window.setContentHeight(window.getContentHeight() - line.getContentHeight() - kGap);
  window.refreshLayout();
}

// Static and with a weak panel, so that it can still run after the panel is gone. The player gets
// the message either way; closing is skipped if there is nothing left to close.
bool TargetPanel::checkTarget(const Target& target, const Weak<UIer>& panel) {
  if (standsThere(target)) return true;
  Game->tipMsg(stringCfgCom.content("slg_target_invalid"));
  if (UIer* const open = panel.get()) open->destroy();
  return false;
}

void TargetPanel::bookmark(const std::string& name) { Game->slgCom->openSlgAddFavoriteUI(target_.pos, name); }

void TargetPanel::spy(const Spying& options) {
  const std::vector<Triple> price = triplesOf(SystemParamConfig.value(117));
  // An empty price list would make `front` invalid, so it shows an amount of 0 and no name.
  const auto text = [price] {
    if (price.empty()) return stringCfgCom.contentfmt("slg_spy_cost_tips", 0, "");
    return stringCfgCom.contentfmt("slg_spy_cost_tips", price.front().amount,
                                   Game->attrCom->getName(price.front()));
  };
  const Weak<UIer> panel(this);
  const auto onReply = [panel, closes = options.closes] {
    if (UIer* const open = panel.get(); open && closes) open->destroy();
  };
  // The callbacks capture price, tile and weak panel by value instead of `this`, because the
  // answer may come after the panel has closed. The panel is closed on the reply only if the
  // options ask for it.
  Game->slgCom->ask(
      Game->slgCom,
      {.check = [target = target_, panel] { return checkTarget(target, panel); },
       .text = text,
       .cost = [price, checks = options.checksPurse] { return checks ? price : std::vector<Triple>(); },
       .send =
           [pos = target_.pos, onReply] {
             Game->slgCom->reqSpy(pos, engine::Callback{Game->slgCom, onReply});
           },
       .command = Cmd::spy});
}

void TargetPanel::march(const std::vector<Warning>& warnings) {
  if (checkTarget()) march(target_, this, warnings);
}

// Asks one due warning at a time and calls itself with the rest once the player agrees. If the
// second and third of three are due, the first call drops the first two and asks the second; the
// next asks the third; the last finds none and opens the team choice.
void TargetPanel::march(const Target& target, const Weak<UIer>& panel, std::vector<Warning> warnings) {
  const auto due = std::ranges::find_if(warnings, &Warning::isDue);
  if (due == warnings.end()) return pickTeam(target, panel);
  // Copied before the erase, which invalidates the iterator.
  const Warning warning = *due;
  warnings.erase(warnings.begin(), due + 1);
  Game->slgCom->ask(Game->slgCom, {.check = [target, panel] { return checkTarget(target, panel); },
                                   .text = [text = warning.text] { return text; },
                                   .send = [target, panel, warnings] { march(target, panel, warnings); },
                                   .silencedAs = warning.silencedAs});
}

void TargetPanel::pickTeam(const Target& target, const Weak<UIer>& panel) {
  const auto send = [target, panel](int team) {
    // Time passes while the player picks a team, so the target is checked again. False tells the
    // team window that no march was sent.
    if (!checkTarget(target, panel)) return false;
    Game->slgCom->reqWar(target.pos, team);
    if (UIer* const open = panel.get()) open->destroy();
    return true;
  };
  // Only a cave passes its type on to the team window; other targets pass 0.
  const int kind = target.unit == SLG_UNIT_TYPE::Cave ? target.unit : 0;
  Game->slgCom->openSlgTeamSelectView(SLG_TEAM_DEPLOY_TYPE::Atk, {Game->slgCom, send}, kind);
}
