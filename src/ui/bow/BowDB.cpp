#include "ui/bow/BowDB.h"

#include "GameClass.h"
#include "engine/core/Value.h"

static const GameModule gameModule("ui.bow.BowDB", &GameClass::bowDB);

void BowDB::clear() {
  sloganId_ = 1;
  sloganWords_.clear();
}

void BowDB::onProtocol(int command, const engine::Value& data) {
  if (command != 26021) return;
  sloganId_ = data["id"].toInt<int>(1);
  sloganWords_ = data["words"].toText();
}
