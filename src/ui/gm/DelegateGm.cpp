/*
 * Turns a line of console text into an action by its first sign. After a minus, the text goes
 * through translateGm and on to the server by way of debugCom; after a plus, runClientCommand
 * looks it up here and calls the module concerned. The list that the console shows is a separate
 * table from the one that carries client commands out, so a new client command needs an entry in
 * both to be offered and to work. Text with no match is dropped silently.
 */
#include "ui/gm/DelegateGm.h"

#include <algorithm>
#include <array>
#include <functional>

#include "GameClass.h"
#include "data/LoginDB.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "engine/draw/Picture.h"
#include "engine/system/Files.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/debugger/DebugCom.h"
#include "ui/guide/GuideMgr.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slgMapEdite/CCslgMapEditeUI.h"
#include "ui/slgMapEdite/GenSlgBigMap.h"
#include "ui/wards/TavernCom.h"
#include "util/common_util/Text.h"

namespace {

// The size must equal the number of entries: with a larger one the array would end in null
// pointers, which the console would write into its rows. The position of an entry is also its
// number when the console selects it.
constexpr std::array<DelegateGm::Command, 46> kCommands{{
    {"-add gold 5000", "加5000金币"},
    {"-add mana 10000", "加10000灵力"},
    {"-add silver 1000000", "加1000000银币"},
    {"-add seyen 1000000", "加1000000精元"},
    {"-attbat 2101 2102", "侍从打侍从"},
    {"-add fish_pic 101", "加照片101"},
    {"-recharge 3", "1是月卡，2季卡，3十元"},
    {"-add item 10003 10", "加道具add item Tid Num"},
    {"-add att 2101", "加侍从add att id"},
    {"-add fetter 500", "加侍从羁绊值"},
    {"-add allex", "加称号"},
    {"-add tal 3001", "加法宝"},
    {"-real travel", "开始旅行"},
    {"-next travel", "下一个旅行"},
    {"-clear assest", ""},
    {"-add att all", "加所有可招募侍从"},
    {"-add dlv [count]", "升级道行N次"},
    {"-add equip [id] [count]", "获取新装备"},
    {"-add dh 100000", "增加道行经验"},
    {"-add ach 10", "增加成就点"},
    {"-send_mail player_id title content [{7,10001,1},{7,30011,10}]", "发送带附件邮件"},
    {"-delete mail all", "删除所有邮件"},
    {"-clear bg", "清理背包道具"},
    {"-task 1 101", "完成任务type id"},
    {"-task trigger 10060", "跳转到任务id"},
    {"-add leaves 100", "加叶子"},
    {"-reset", "系统重置"},
    {"-pay 1", "充值 对应Recharge表id"},
    {"-dup 10", "打10副本的怪"},
    {"-battle 10001 10002", "怪物 打 怪物"},
    {"-battle 5 5", "随机怪物数量对生成测试战斗"},
    {"+OPEN STORY", "打开剧情测试界面"},
    {"+OPEN DEBUGGER", "打开调试器界面"},
    {"+START GUIDE 4701", "启动指引"},
    {"-add fallen 1000", "加1000落叶"},
    {"-add league devote 1000", "增加山门贡献"},
    {"-add league exp 1000", "增加山门经验"},
    {"-add jiaju 1401", "加家具 id"},
    {"+home debug test", "开启榴仔之家调试画线"},
    {"-skip story", "跳过剧情"},
    {"+test", "test"},
    {"+fps", "关闭fps等信息显示"},
    {"+SLG", "打开slg"},
    {"+SLGMAP", "打开slg地图编辑器"},
    {"+GENSLGMAP", "生成slg大地图数据"},
    {"+GUIDE", "引导调试"},
}};

void reloadRecruits() {
  Game->tavernCom->reqTavernData();
  Game->attendantCom->reqAttendantsList();
}

/// Both files lie where the client keeps its own, for whoever works on the map to take.
void makeWorldMap() {
  // The names are appended as they are, so the folder must end with its own separator.
  const std::string folder = engine::files().getWritablePath();
  const bool isWritten = GenSlgBigMap(folder + "data_world_map.lua", folder + "data_world_map_server.lua");
  Game->tipMsg(isWritten ? "生成slg大地图数据成功，请提交数据" : "slg大地图数据写入失败");
}

/// Statistics of frames, which "+FPS" hides, never show.
const struct {
  // Compared whole and by case. The texts are in capitals because the console raises what is
  // typed: "+slg" arrives as "+SLG" and can't be taken for "+SLGMAP".
  const char* text;
  std::function<void()> run;
} kClientCommands[] = {
    {"+OPEN STORY", [] { Game->guideMgr->openStorySelect(); }},
    {"+OPEN DEBUGGER", [] { Game->debugCom->openDebugView(); }},
    {"+START GUIDE 4701", [] { Game->opCom->forceStartGuide(4701); }},
    {"+HOME DEBUG TEST", [] { Game->notify("home_debug_test"); }},
    {"+MEM", [] { engine::printRelease("%s", engine::pictures().describe()); }},
    {"+TEST", reloadRecruits},
    {"+SLG", [] { Game->slgMapCom->openSlgMap(); }},
    {"+SLGMAP", openMapEditor},
    {"+GENSLGMAP", makeWorldMap},
};

// The console can open before there is a player, but its client commands then do nothing.
void runClientCommand(const std::string& text) {
  const bool isInGame = Game->playerDB != nullptr;  // the modules are there
  if (!isInGame || !Game->loginDB->isForDevelopers()) return;
  const auto command = std::ranges::find(kClientCommands, text, [](const auto& each) { return each.text; });
  if (command != std::end(kClientCommands)) return command->run();
  // The one command with a free number, so it can't be matched whole. "+GUIDE 4701" hands over
  // 4701, and "+GUIDE" alone hands over 0, with which no step is being debugged.
  const auto words = common_util::split_string(text, " ");
  if (words.empty() || words[0] != "+GUIDE") return;
  Game->opCom->setDebugGuideId(words.size() > 1 ? engine::Value(words[1]).toNumber().toInt<int>() : 0);
}

// The minus counts as part of a word, which keeps negative numbers whole. Bytes beyond ASCII don't
// count.
bool isCommand(char letter) {
  constexpr std::string_view kOthers = "_-";
  return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
         (letter >= '0' && letter <= '9') || kOthers.find(letter) != std::string_view::npos;
}

}  // namespace

std::span<const DelegateGm::Command> DelegateGm::getGmList() { return kCommands; }

// Each run of other characters becomes one blank, and none is left at either end: "task
// [{7,10001}]" becomes "task 7 10001".
std::string DelegateGm::translateGm(std::string_view text) {
  std::string words;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (!isCommand(text[i])) continue;
    // A word begins where the character before was left out. Once words has content, i is at least
    // 1, so looking back stays inside the text.
    if (!words.empty() && !isCommand(text[i - 1])) words += ' ';
    words += text[i];
  }
  return words;
}

void DelegateGm::sendGm(const std::string& text) {
  // The minus is cut off first, since translateGm would keep it as a part of the first word.
  if (text.starts_with('-')) Game->debugCom->netSendGm(translateGm(std::string_view(text).substr(1)));
  if (text.starts_with('+')) runClientCommand(text);
}
