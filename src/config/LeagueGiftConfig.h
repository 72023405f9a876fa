#pragma once

#include "config/LeagueGiftConfigBase.h"

class LeagueGiftConfigTable : public LeagueGiftConfigBase {
 public:
  /// As other tables of rewards call it.
  const std::string& name(Key id) const { return sName(id); }
};

extern LeagueGiftConfigTable LeagueGiftConfig;
