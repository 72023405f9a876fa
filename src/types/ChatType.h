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

/// Kinds of battle records that can be shared.
namespace E_SHARE_REOCRD_TYPE {
enum Type {
  BOW = 0,  // of the ladder or the rank arena
};
}  // namespace E_SHARE_REOCRD_TYPE
