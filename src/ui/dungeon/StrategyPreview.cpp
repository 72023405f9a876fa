/*
 * Lists the turns of a lineup, one row for each, with the companion, his skill, stars and type. A
 * turn is a record with "at_id" for the companion and "skill_id" for the skill; its place in the
 * queue is its round. The constructor fits the sheet to the number of rows and then fills the list
 * through showTurn. DungeonCom::openStrategyPreview puts it into the scene, and StrategyView calls
 * that with the queue of a recorded fight.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/dungeon/DungeonCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// The skills of a lineup in the order of its rounds.
class StrategyPreview : public UIer {
 public:
  explicit StrategyPreview(const Value& queue);

 private:
  static void showTurn(Widget& row, const Value& turn, std::size_t round);
};

/// The sheet is as high as its rows, up to its height in the layout.
StrategyPreview::StrategyPreview(const Value& queue) : UIer("StrategyPreview", Game->dungeonCom) {
  constexpr float kMargin = 30;
  setViewType(ViewType::partScr);
  loadFullCsb("ui/dungeon/strategyPreview.csb");
  auto& sheet = get<Widget>(*root_, "panMain");
  auto& row = get<Widget>(sheet, "row");
  // For example, 3 rows of 100 need 3 * 100 + 30 = 330, and a sheet of 600 shrinks to that. 8 rows
  // would need 830, so the sheet keeps its 600 and the rows scroll. An empty queue leaves just the
  // margin.
  const float height = static_cast<float>(queue.size()) * row.getContentHeight() + kMargin;
  sheet.setContentHeight(std::min(sheet.getContentHeight(), height));
  sheet.refreshLayout();
  // The index starts at 0, but rounds are counted from 1.
  showList<Value>(
      get<engine::ScrollView>(sheet, "scv"), row, queue.items(),
      {this, [](Widget& cell, const Value& turn, std::size_t i) { showTurn(cell, turn, i + 1); }});
}

void StrategyPreview::showTurn(Widget& row, const Value& turn, std::size_t round) {
  static const std::map<std::int64_t, const char*> kTypes{{1, "gameres/fonts/word/font_7.png"},
                                                          {2, "gameres/fonts/word/font_12.png"},
                                                          {3, "gameres/fonts/word/font_11.png"},
                                                          {4, "gameres/fonts/word/font_8.png"}};
  const std::int64_t companion = turn["at_id"].toInt();
  // This has to come before the name is read: the text that labSkillName holds afterwards gets the
  // companion's name and a colon in front. Prefixing again without a new showSkill would repeat
  // the companion's name.
  showSkill(row, turn["skill_id"].toInt<int>());
  auto& name = get<engine::Text>(row, "labSkillName");
  name.setString(BaseAttendantConfig.name(companion) + ":" + name.getString());
  write(row, {{"txtRound", stringCfgCom.contentfmt("dup_x_round", round)}});

  const auto stars = engine::family<Widget>(row, "panStars/imgStar");
  // Each star is switched on or off, whatever it was before. A companion with 3 stars shows those
  // with index 0 to 2; a number above the count of widgets just shows them all.
  for (std::size_t i = 0; i < stars.size(); ++i) {
    stars[i]->setVisible(static_cast<std::int64_t>(i) < BaseAttendantConfig.star(companion));
  }
  auto& type = get<engine::ImageView>(row, "imgType");
  // A type without a picture in the table hides the image instead of leaving the one from the
  // layout.
  const auto picture = kTypes.find(BaseAttendantConfig.type(companion));
  type.setVisible(picture != kTypes.end());
  if (picture != kTypes.end()) type.loadTexture(picture->second);
}

}  // namespace

static const ScreenEntry strategyPreviewEntry("ui.dungeon.StrategyPreview", "StrategyPreview", [] {
  const auto turn = [](int companion, int skill) {
    return Value::record({{"at_id", companion}, {"skill_id", skill}});
  };
  Game->dungeonCom->openStrategyPreview(
      Value::list({turn(2101, 311110), turn(2107, 330710), turn(2102, 310210)}));
});

void DungeonCom::openStrategyPreview(const Value& queue) {
  std::make_shared<StrategyPreview>(queue)->addToScene(UIZorder::PopWin);
}
