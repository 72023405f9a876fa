/*
 * Turns a line of text into a call of one function from a fixed table. runDebugScript() cuts the
 * statement at its parentheses, looks the name up in `kOperations` and reads what lies between as
 * a list of literals. The operation then picks its arguments by position through at(). A new
 * command needs just a row in the table, and help() lists it from there.
 */
#include "ui/debugger/DebugScript.h"

#include <algorithm>
#include <functional>
#include <string>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "lib/NetCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/guide/GuideMgr.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/mainhall/HallCom.h"
#include "ui/movie/MovieCom.h"
#include "ui/roleCreator/RcCom.h"
#include "ui/tool/ToolCom.h"

using engine::Value;

namespace {

// Declared ahead because the table calls it and it reads the table.
void listOperations();

void openScreen(const std::string& path) {
  const auto screen = ScreenEntry::all().find(path);
  if (screen == ScreenEntry::all().end()) return engine::printError("There is no screen %s", path);
  screen->second.open();
}

using Arguments = Value::List;
// An argument that was left out reads as an empty value instead of running past the list. That
// value is static, so the returned reference stays valid.
const Value& at(const Arguments& arguments, std::size_t place) {
  static const Value nothing;
  return place < arguments.size() ? arguments[place] : nothing;
}

const struct Operation {
  const char* name;
  // Shown by help() and not checked; the number and kind of arguments are up to `run`.
  const char* arguments;
  std::function<void(const Arguments&)> run;
} kOperations[] = {
    {"help", "", [](const Arguments&) { listOperations(); }},
    {"Game.openScreen", "path", [](const Arguments& a) { openScreen(at(a, 0).toText()); }},
    {"Game.openGameWithIdx", "scene",
     [](const Arguments& a) { Game->openGameWithIdx(at(a, 0).toInt<int>()); }},
    {"Game.tipMsg", "text", [](const Arguments& a) { Game->tipMsg(at(a, 0).print()); }},
    {"Game.notify", "command, data", [](const Arguments& a) { Game->notify(at(a, 0), at(a, 1)); }},
    {"Game.dispatchCustomEvent", "name, data",
     [](const Arguments& a) { Game->dispatchCustomEvent(at(a, 0).toText(), at(a, 1)); }},
    {"netCom.send", "command, payload",
     [](const Arguments& a) { netCom->send(at(a, 1), at(a, 0).toInt<int>()); }},
    {"uiManager.closeAllView", "", [](const Arguments&) { Game->uiManager->closeAllView(); }},
    {"gameSystemCom.jump", "system, argument",
     [](const Arguments& a) {
       Game->gameSystemCom->jump({at(a, 0).toInt<int>(), at(a, 1).toInt<int>()});
     }},
    {"toolCom.openGainWayUI", "type, id",
     [](const Arguments& a) {
       Game->toolCom->openGainWayUI({at(a, 0).toInt<int>(), at(a, 1).toInt<int>()});
     }},
    {"hallCom.openHomeView", "", [](const Arguments&) { Game->hallCom->openHomeView(); }},
    {"rcCom.play", "", [](const Arguments&) { Game->rcCom->play(); }},
    {"movieCom.play", "row", [](const Arguments& a) { Game->movieCom->play(at(a, 0).toInt<int>()); }},
    {"storyCom.run", "story",
     [](const Arguments& a) { Game->storyCom->run(at(a, 0).toInt<int>(), {}, true); }},
    {"opCom.forceStartGuide", "step",
     [](const Arguments& a) { Game->opCom->forceStartGuide(at(a, 0).toInt<int>()); }},
};

void listOperations() {
  for (const Operation& each : kOperations) engine::printRelease("%s(%s)", each.name, each.arguments);
}

}  // namespace

bool runDebugScript(std::string_view statement) {
  // Without a parenthesis find() gives npos, which becomes the length here, so the whole statement
  // counts as the name and the check below turns it down.
  const std::size_t open = std::min(statement.find('('), statement.size());
  // The last closing parenthesis counts, so a text argument may contain some. In
  // "movieCom.play(4001)" `open` is 13 and `close` is 18, which leaves the 4 characters from 14
  // on.
  const std::size_t close = statement.rfind(')');
  const auto operation = std::ranges::find(kOperations, statement.substr(0, open),
                                           [](const auto& each) { return std::string_view(each.name); });
  // This has to come before the arguments are cut out: with `open` at the end of the statement,
  // substr(open + 1) would throw.
  if (operation == std::end(kOperations) || close == std::string_view::npos || close < open) {
    engine::printError("There is no operation %s; help() lists them", statement);
    return false;
  }
  // The braces make one list of the arguments: "4001" is read as "{4001}", and nothing at all as
  // the empty list "{}".
  const auto arguments =
      engine::readLiteral(engine::formatText("{%s}", statement.substr(open + 1, close - open - 1)));
  if (!arguments) {
    engine::printError("The arguments of %s are no literals", statement);
    return false;
  }
  operation->run(arguments->items());
  // Means that the operation was run, not that it achieved anything: openScreen() may have logged
  // an unknown path.
  return true;
}
