/*
 * Keeps a table of kinds that SystemEntry objects fill and systemKind reads.
 */
#include "data/SystemKind.h"

#include <map>

#include "GameClass.h"
#include "ui/common/UIManager.h"
#include "util/Register.h"

namespace {

std::map<int, SystemKind>& systemKinds() {
  // Built on first use, so static entries in other source files can register in whatever order
  // they are initialised.
  static std::map<int, SystemKind> table;
  return table;
}

}  // namespace

void SystemKind::enter(int page, int argument) const {
  if (closesOthers) Game->uiManager->closeAllView();
  // A kind that sets both functions runs both.
  if (open) open(page);
  if (openFor) openFor(argument);
}

SystemEntry::SystemEntry(int type, SystemKind kind) { registerOnce(systemKinds(), type, std::move(kind)); }

const SystemKind& systemKind(int type) {
  static const SystemKind none;
  const auto found = systemKinds().find(type);
  return found == systemKinds().end() ? none : found->second;
}
