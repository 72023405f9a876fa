/*
 * Turns the runs that parseMarkup finds into a short line of text and compares it with the
 * expected one. Only what differs from the default look is written. A text without runs is told
 * apart from one that isn't markup: the first gives an empty string, the second "no markup".
 */
#include "engine/text/Markup.h"

using namespace engine;

namespace {

std::string describe(const std::optional<std::vector<TextRun>>& runs) {
  if (!runs) return "no markup";
  std::string all;
  for (const TextRun& run : *runs) {
    all += "[" + run.text;
    // A colour that can't be read, such as red, leaves the default and so prints nothing.
    if (run.color != Color()) {
      all += " " + std::to_string(run.color.r) + "," + std::to_string(run.color.g) + "," +
             std::to_string(run.color.b);
    }
    if (run.style.size != 24) all += " size " + std::to_string(static_cast<int>(run.style.size));
    if (run.outlineWidth > 0) all += " outlined";
    if (run.style.bold) all += " bold";
    if (run.underlined) all += " underlined";
    all += "]";
  }
  return all;
}

}  // namespace

TEST(Markup, GivesEachPartItsLook) {
  const std::map<std::string, std::string> cases{
      {"青崖", "[青崖]"},
      {"得<font color='#FF8000' size='30'>青<b>霜</b></font>剑",
       "[得][青 255,128,0 size 30][霜 255,128,0 size 30 bold][剑]"},
      {"<outline color='#000000' size='2'>剑</outline>", "[剑 outlined]"},
      {"一<br/>二 <u>三</u>", "[一][\n][二 ][三 underlined]"},
      {"<font color='red'>剑</font>", "[剑]"},
      {"&lt;剑&gt; &amp; AT&T", "[<剑> & AT&T]"},
      {"", ""},
      // What isn't well formed means itself.
      {"a < b", "no markup"},
      {"<font>剑", "no markup"},
      {"<剑客>来了", "no markup"},
      {"<name>来了</name>", "no markup"},
      {"</text><text>", "no markup"},
  };
  for (const auto& [text, runs] : cases) EXPECT_EQ(describe(parseMarkup(text, {})), runs) << text;
}

TEST(Markup, NamesFromOutsideStandForThemselves) {
  // Unescaped, this would close the font element early and open a bold one. Its &lt; must also
  // come back as four characters, not as one.
  const std::string name = "</font><b>&lt;'\"剑";
  EXPECT_EQ(describe(parseMarkup("<font>" + escapeMarkup(name) + "</font>", {})), "[" + name + "]");
}
