#pragma once

namespace engine {
class Widget;
}

/// How many soldiers the city could give to teams, and a way to more: `ui/slg/slgTeam/citySoldiers.xml`. It
/// changes with `Cmd::fill_soldiers`, `Cmd::soldiers` and `ON_SOLDIER_MAX_CHANGE`.
void showCitySoldiers(engine::Widget& panel);
