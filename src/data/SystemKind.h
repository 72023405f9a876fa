#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/Value.h"

/// The way into the systems of one type, an `E_SYSTEM_TYPE`. A feature adds its own beside its controller:
///
///     static const SystemEntry mailComSystem(E_SYSTEM_TYPE::MAIL, {
///         .open = [](int page) { Game->mailCom->openMailBox(page); },
///         .waiting = [] { return Game->mailDB->getAllRedNum(); },
///     });
///
/// Links then lead there, and `bindSystem` makes a button of any screen its entry.
struct SystemKind {
  /// Opens its screen on the page of the system's row.
  std::function<void(int page)> open = {};
  /// In place of it: for the argument of the jump, such as a stage.
  std::function<void(int argument)> openFor = {};
  /// All other screens close first.
  bool closesOthers = false;
  /// For what comes and goes, such as an event: its button on the HUD shows only while this holds,
  std::function<bool()> isOn = {};
  /// and counts down to the end, a time of the server.
  std::function<double()> endsAt = {};
  /// How much waits there for the player. His stores know; they tell of a change by `NOTIFY_HUD`.
  std::function<std::int64_t()> waiting = {};
  /// What else changes it: custom events, and commands that open screens are notified of.
  std::vector<engine::Value> waitingChangesOn = {};

  void enter(int page, int argument) const;
};

/// Adds a type to the table of kinds. A feature with several has an array of them.
class SystemEntry {
 public:
  SystemEntry(int type, SystemKind kind);
};

/// For types that have no screen of their own one that does nothing.
const SystemKind& systemKind(int type);
