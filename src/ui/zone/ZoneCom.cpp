/*
 * Keeps names_ in step with the server and puts the names into texts. A full answer replaces all
 * three names and a rename changes one, while decorateStr() reads them through getters that supply
 * a default for an empty one.
 */
#include "ui/zone/ZoneCom.h"

#include "GameClass.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "framework/ColorMarks.h"
#include "lib/protocol/Commands.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Text.h"

static const GameModule zoneComModule("ui.zone.ZoneCom", &GameClass::zoneCom);

namespace {

// The uid keeps accounts on one device apart: player 1001 has the key "1001__nick".
std::string nickKey() { return Game->playerDB->getPlayerUid().print() + "__nick"; }

}  // namespace

ZoneCom::ZoneCom() {
  const auto onNames = [this](const Reply& reply) {
    names_.setRemark(reply.data["marked"].toText());
    names_.setNickToMe(reply.data["called"].toText());
    names_.setNickToHim(reply.data["name"].toText());
  };
  commands({
      {Cmd::nicknames, {onNames, callback()}},
      {Cmd::set_nickname, {[this](const Reply& reply) { onNameSet(reply); }, callback()}},
  });
}

void ZoneCom::onNameSet(const Reply& reply) {
  // The name comes from the request that was sent, so it is stored with the answer and not when
  // the request goes out.
  const std::string& name = reply.sent["name"].toText();
  switch (reply.sent["type"].toInt()) {
    case ToHim:
      return names_.setNickToHim(name);
    case ToMe:
      return names_.setNickToMe(name);
    // Type 2, the remark, lands here, as would any number other than 0 and 1.
    default:
      return names_.setRemark(name);
  }
}

std::string ZoneCom::getDefaultNick() const {
  const std::string chosen = Game->localDB->getStringForKey(nickKey());
  if (!chosen.empty()) return chosen;
  return stringCfgCom.content(Game->playerDB->getGender() == 1 ? "zone_father" : "zone_mother");
}

void ZoneCom::setDefaultNick(const std::string& name) { Game->localDB->setStringForKey(nickKey(), name); }

std::string ZoneCom::decorateStr(std::string text) const {
  // Names go through escapeMarks() before they are inserted; marks that belong to the text itself
  // are left alone.
  text = common_util::replaceAll(std::move(text), "#N0", escapeMarks(names_.getNickToHim()));
  text = common_util::replaceAll(std::move(text), "#N1", escapeMarks(names_.getNickToMe()));
  return common_util::replaceAll(std::move(text), "#N2", escapeMarks(names_.getRemark()));
}
