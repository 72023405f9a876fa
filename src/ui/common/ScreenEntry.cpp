/*
 * Keeps one registry of screens by path, filled by the constructor and read through `all`.
 */
#include "ui/common/ScreenEntry.h"

#include "util/Register.h"

namespace {

// The map is built on first use, so static entries of other source files can register before it
// would otherwise exist.
std::map<std::string, ScreenEntry::Screen>& screens() {
  static std::map<std::string, ScreenEntry::Screen> registered;
  return registered;
}

}  // namespace

ScreenEntry::ScreenEntry(const std::string& path, std::string className, Open open) {
  registerOnce(screens(), path, Screen{std::move(className), std::move(open)});
}

const std::map<std::string, ScreenEntry::Screen>& ScreenEntry::all() { return screens(); }
