/*
 * Fills a row with what is known of a player, and opens that player on a tap. The brief is either
 * the player's own, read from his record, or one that the caller hands in. showPlayerWithCard
 * draws the row first and then binds its head to openPlayer, which compares the id with the
 * player's own to choose between his looks and the card from the chat.
 */
#include "ui/common/PlayerLine.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Text;

PlayerBrief ownBrief() {
  const PlayerDB& player = *Game->playerDB;
  return {.id = player.getPlayerUid().toInt(),
          .name = player.getPlayerName(),
          .dh = player.getCurDHId(),
          .avatar = player.getCurAvatarId(),
          .pendant = player.getCurPendantId(),
          .title = player.getCurTitleId(),
          .vip = player.getVip()};
}

void showPlayerLine(engine::Widget& line, const PlayerBrief& player) {
  const engine::Color color = PlayerDB::getDHNameColor(player.dh);
  const auto show = [&](const char* label, const std::string& text) {
    get<Text>(line, label).setString(text);
    changeColor(get<Text>(line, label), color, ColorMode::C2);
  };
  show("txtName", player.name);
  // A layout may do without the rank and the VIP level, so these two are looked up first; the name
  // and the head have to be there.
  if (engine::find<Text>(line, "txtRank")) show("txtRank", Game->playerDB->getDHName(player.dh));
  if (auto* const vip = engine::find<Text>(line, "txtVip")) {
    vip->setString(stringCfgCom.contentfmt("chat_tips_1", player.vip));
  }
  constexpr int kNoTitle = 3000;  // a line that is used again loses the title of the player before
  Game->componentRender->renderPanRoleHead(get<engine::Widget>(line, "panHead"),
                                           {.avatar_id = player.avatar,
                                            .pendant_id = player.pendant,
                                            .title = player.title == 0 ? kNoTitle : player.title,
                                            .title_scale = 0.75F});
}

void showPlayerWithCard(engine::Widget& line, const PlayerBrief& player) {
  showPlayerLine(line, player);
  // The tap keeps a copy of the id alone, as the brief may be gone by then.
  bindClickFunc(get<engine::Widget>(line, "panHead/pan"),
                {Game->playerDB, [id = player.id] { openPlayer(id); }});
}

void openPlayer(std::int64_t id) {
  if (Game->playerDB->isPlayerSelf(id)) {
    Game->playerCom->openRoleChangeShapeUI();
  } else {
    Game->chatCom->openChatInfoUI(id);
  }
}
