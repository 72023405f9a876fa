#pragma once

#include <cstdint>
#include <string>
#include <utility>

struct SlgTeam;
struct WorldUnit;
namespace engine {
class Widget;
}

// How targets of the world map show on screens. A figure is any widget with these children, of which it may
// lack some: the picture "ImgIcon", "panSpine" for a skeleton, "labName", "labLv" and the bar
// "panLoading/loadingbar". `ui/slg/target.xml` is the usual one.

/// All of it. Whoever has it shows by name, in the colour of his rank.
void updateWidgetByUnitInfo(engine::Widget& figure, const WorldUnit& unit);
/// Where the team gathers or where it marches; nothing for one at home.
void updateWidgetByTeamInfo(engine::Widget& figure, const SlgTeam& team);
void updateWidgetByMyDongfuData(engine::Widget& figure);

/// What it is called, and its level; 0 for a mine that somebody holds, unless it is the mine that counts.
std::pair<std::string, std::int64_t> getFigureInfoByUnitInfo(const WorldUnit& unit, bool useTable = false);

/// One that is only there for a while, for whoever finds it.
bool isRareMonster(const WorldUnit& unit);

// --- the picture alone; without a row of the table nothing changes ---
void initMonsterFigure(engine::Widget& figure, int monster);
/// The same for a kind of them, and for one of mines.
void showFigure(engine::Widget& figure, const std::string& skeleton);
void showPicture(engine::Widget& figure, const std::string& picture);
void initCastleFigure(engine::Widget& figure, int level, bool isRuined);
/// A cave as screens show it; on the map it has the one of its row.
std::string getCavePicture(int cave);
/// Two sides that fight over a cave.
void initCaveAttackSpine(engine::Widget& place);
