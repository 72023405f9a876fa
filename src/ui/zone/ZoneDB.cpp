/*
 * Each getter falls back when its name is empty, so setting an empty name brings the default back;
 * getNickToMe() needs Game->zoneCom for it.
 */
#include "ui/zone/ZoneDB.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "ui/zone/ZoneCom.h"

std::string ZoneDB::getNickToMe() const {
  return nickToMe_.empty() ? Game->zoneCom->getDefaultNick() : nickToMe_;
}

std::string ZoneDB::getNickToHim() const {
  return nickToHim_.empty() ? stringCfgCom.content("zone_pomeli") : nickToHim_;
}

std::string ZoneDB::getRemark() const {
  return remark_.empty() ? stringCfgCom.content("zone_tarnpomeli") : remark_;
}
