#include "ui/common/PlayerLine.h"

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/ComponentRender.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Text;

void showPlayerLine(engine::Widget& line, const PlayerBrief& player) {
  const engine::Color color = PlayerDB::getDHNameColor(player.dh);
  const auto show = [&](const char* label, const std::string& text) {
    get<Text>(line, label).setString(text);
    changeColor(get<Text>(line, label), color, ColorMode::C2);
  };
  show("txtName", player.name);
  show("txtRank", Game->playerDB->getDHName(player.dh));
  Game->componentRender->renderPanRoleHead(get<engine::Widget>(line, "panHead"),
                                           {.avatar_id = player.avatar, .pendant_id = player.pendant});
}
