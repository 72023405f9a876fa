/*
 * Checks how text templates are filled, and that a template which can't be filled comes back
 * unchanged and is logged.
 */
#include <gtest/gtest.h>

#include "engine/core/Format.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

TEST(Format, FillsTemplatesAsPeopleWriteNumbers) {
  // "%d" cuts 3.9 down to 3, and the text "8" passes as a number.
  const std::pair<std::string, std::string> cases[] = {
      {formatText("%s升到%d级", "阿狸", 3.9), "阿狸升到3级"},
      {formatText("%s %s", 3.0, 0.5), "3 0.5"},
      {formatText("%02d:%.2d %5.1f%%", 7, "8", 12.34), "07:08  12.3%"},
      {formatText("%s", std::string(1000, 'x')), std::string(1000, 'x')},
      {formatText("%d", 9007199254740993), "9007199254740993"},
      {formatText("one", 1), "one"},
  };
  for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST(Format, GivesTheRawTextWhenArgumentsDontFit) {
  const TestEngine engine;
  // Wrong kind, too few arguments, then percent signs that begin no accepted placeholder.
  for (const char* format : {"%d", "%s %s", "100%", "%n", "100%的"}) {
    EXPECT_EQ(formatText(format, "word"), format);
    EXPECT_TRUE(engine.hasLogged(format));
  }
}

}  // namespace
}  // namespace engine
