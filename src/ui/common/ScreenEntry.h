#pragma once

#include <functional>
#include <map>
#include <string>

/// One line beside a screen's class makes it known to `./play --open PATH` and to the test that opens every
/// screen. The function opens it as a player would, with a sample of what it needs:
///
///     static const ScreenEntry mailBoxEntry("ui.mail.MailBox", "MailBox",
///                                          [] { Game->mailCom->openMailBox(); });
class ScreenEntry {
 public:
  using Open = std::function<void()>;
  ScreenEntry(const std::string& path, std::string className, Open open);

  struct Screen {
    std::string className;
    Open open;
  };
  /// By module path.
  static const std::map<std::string, Screen>& all();
};
