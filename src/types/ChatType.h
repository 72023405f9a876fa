#pragma once

namespace E_CHAT_CHANNEL {
enum Type {
  CN_WORLD = 0,
  CN_LEAGUE = 1,
  CN_FRIEND = 2,  // one to one
  CN_SYSTEM = 3,
  NOTICE = 4,
};
}  // namespace E_CHAT_CHANNEL

namespace E_MSG_TYPE {
enum Type {
  PERSONAL = 0,
  SYS = 1,
  VOICE = 2,
};
}  // namespace E_MSG_TYPE
