/*
 * Shows one cave's picture, name, level, bonus and output, with the contest's rules below. The
 * constructor writes it all from the cave it is handed, so the window is a picture of that moment
 * and does not follow later news.
 */
#include <sstream>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgContest/CaveFacts.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// What a cave gives at its level, and the rules of the contest.
class CCSlgCaveTips : public UIer {
 public:
  explicit CCSlgCaveTips(const ContestCave& cave) : UIer("CCSlgCaveTips", Game->slgCom) {
    loadFullCsb("ui/slg/slgContest/CCSlgCaveTips.csb");
    setViewType(ViewType::partScr);
    get<engine::ImageView>(*root_, "panMain/panCave/imgIcon").loadTexture(getCavePicture(cave.id));
    write(*root_, {{"panMain/panCave/labName", WorldFairyLandConfig.sName(cave.id)},
                   {"panMain/panCave/labLv", describeCaveLevel(cave)},
                   {"panMain/panCave/labAdd", describeCaveBonus(cave.id, cave.fl_level)}});
    showCaveOutput(get<Widget>(*root_, "panMain/panOutput"), cave.id, cave.fl_level);
    showRules();
  }

 private:
  // The rules are one text, cut at its line breaks into one cell per line. A blank line in between
  // becomes a blank cell, while a break at the very end adds none.
  void showRules() {
    std::vector<std::string> lines;
    std::istringstream rules(stringCfgCom.content("slg_cave_info_tips"));
    for (std::string line; std::getline(rules, line);) lines.push_back(line);
    const auto show = [](Widget& cell, const std::string& line) {
      constexpr float kGap = 14;
      auto& label = get<Text>(cell, "txt");
      label.setString(line);
      // The label's height depends on its text, so the text is set first: a label 40 high makes a
      // cell of 54. The layout is refreshed last, to take up the new height.
      cell.setContentHeight(label.getContentHeight() + kGap);
      cell.refreshLayout();
    };
    showList<std::string>(get<engine::ScrollView>(*root_, "panMain/scvRules"),
                          get<Widget>(*root_, "panMain/panLine"), lines, {this, show});
  }
};

}  // namespace

static const ScreenEntry ccSlgCaveTipsEntry("ui.slg.slgContest.CCSlgCaveTips", "CCSlgCaveTips",
                                            [] { Game->slgCom->openCaveTips(1); });

void SlgBaseCom::openCaveTips(int cave) {
  // A copy, so that setting the id leaves slgCom's own record alone. Picture, name and output are
  // looked up by this id.
  ContestCave known = getCave(cave);
  known.id = cave;  // also before the server has told of it
  std::make_shared<CCSlgCaveTips>(known)->addToScene();
}
