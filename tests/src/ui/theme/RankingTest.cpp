/*
 * Opens the ranking window for a theme and checks its list, tabs and award button against the
 * standings that the server computes. The list arrives in pages: readOn goes to the end of the
 * first and asks for the next, and tests delay that command to see what a late page does.
 */
#include <string>
#include <vector>

#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/RadioDecorator.h"
#include "server/Boards.h"
#include "support/TapTest.h"
#include "types/ThemeType.h"
#include "ui/theme/ThemeCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Widget;
using namespace E_THEME_RANKING;

constexpr const char* kScreen = "Ranking";
// The command that fetches a page of the list; tests delay it through the server's behaviours.
constexpr int kAsk = 29001;

class RankingTest : public TapTest {
 protected:
  RankingTest() { skipTales(); }

  void open(int kind, int tab) {
    Game->themeCom->openCmRanking(kind, tab);
    untilOpen(kScreen);
    play();
  }
  static CellWindow& list() { return *CellWindow::of(find<engine::ScrollView>(kScreen, "panMain/lv")); }
  static std::string nameOf(Widget& line) { return engine::get<Text>(line, "txtName").getString(); }
  static std::string own(const char* text) {
    return find<Text>(kScreen, ("panMain/panBottom/" + std::string(text)).c_str()).getString();
  }
  void choose(int tab) {
    // Selects through the radio group of the tabs; no tap is involved.
    RadioDecorator::decorate(find<Widget>(kScreen, "panMain/panCb")).setRadioSelected(tab);
    play();
  }
  /// Reads on to the end and asks for what follows.
  void readOn() {
    // The first page fills the indices 0 to kPage - 1, so index kPage is the line after it, which
    // asks for more when tapped.
    list().jumpToItem(ThemeCom::kPage, 1);
    play(0.2);
    tap(*list().getItems().back());
  }
  std::vector<server::Standing> standings(int tab) {
    // Reads the boards of BOSS whatever window is open, so it suits only tests that opened that
    // one.
    return server::standingsOf(*server_.operator->(), typeOf(BOSS, tab));
  }
};

TEST_F(RankingTest, PagesFollowEachOther) {
  open(BOSS, PERSONAL);
  EXPECT_EQ(nameOf(*list().getItems().front()), standings(PERSONAL).front().player->name);
  EXPECT_EQ(own("txt1"), "无") << "he has never fought";
  EXPECT_FALSE(find<Widget>(kScreen, "panMain/panBottom/btnAward").isVisible()) << "nobody tells of awards";
  const std::string last = standings(PERSONAL).back().player->name;
  ask(
      kAsk, [this] { readOn(); },
      [this, last] {
        // The index of the last standing can be reached only when the pages before it have been
        // loaded.
        list().jumpToItem(standings(PERSONAL).size() - 1, 1);
        play(0.2);
        return nameOf(*list().getItems().back()) == last;
      });
}

TEST_F(RankingTest, ALatePageStaysOutOfTheOtherTab) {
  open(BOSS, PERSONAL);
  server_->behaviours[kAsk] = {.delay = 1.5};
  readOn();
  choose(LEAGUE);
  // Outlasts the delay of 1.5, so the page of the personal tab has arrived while the league tab is
  // shown.
  play(4);
  EXPECT_EQ(nameOf(*list().getItems().front()), standings(LEAGUE).front().name);
  // The exact size matters: lines of the late page added at the end would leave the first name
  // right.
  EXPECT_EQ(list().getItems().size(), standings(LEAGUE).size());
}

TEST_F(RankingTest, OnlyTheBubbleGameTellsWhatPlacesEarn) {
  open(BUBBLE, PERSONAL);
  tap(kScreen, "panMain/panBottom/btnAward");
  untilOpen("AwardPreview");
  leave("AwardPreview", "panMain/btnClose");
  // The button has to work in both tabs, so the preview is closed and opened again.
  choose(LEAGUE);
  tap(kScreen, "panMain/panBottom/btnAward");
  untilOpen("AwardPreview");
}

}  // namespace
