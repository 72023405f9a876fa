#pragma once

/// Where a mail belongs: also the tabs of the mailbox.
namespace E_MAIL_TYPE {
enum Type {
  SYSMAIL = 0,
  MYSENDMAIL = 1,
  USERMAIL = 2,   // from other players
  SLGREPORT = 3,  // battles and spies on the world map
};
}  // namespace E_MAIL_TYPE

namespace E_MAIL_DEL_TYPE {
enum Type {
  DEL_BY_TYPE = 0,  // all that aren't locked
  DEL_ONE_MAIL = 1,
};
}  // namespace E_MAIL_DEL_TYPE

namespace E_CONTACT_MODE {
enum Type {
  FOR_MAIL = 1,
  FOR_LEAGUE = 2,
};
}  // namespace E_CONTACT_MODE
