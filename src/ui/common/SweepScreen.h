#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "types/Triple.h"

class BaseCom;

/// What is swept: beaten once, it gives its rewards again without a battle. Each feature says what differs.
struct SweepRun {
  /// A row for each thing that was beaten.
  using Rows = std::vector<std::vector<Triple>>;
  using Answer = engine::Handler<void(const engine::Value& reply)>;
  /// As most replies bring it.
  static Rows oneRow(const engine::Value& reply);

  std::string screen;                                 // its class name, for guides
  BaseCom* owner = nullptr;                           // the controller that it belongs to
  std::string title = {};                             // in place of the usual one
  std::vector<Triple> awards = {};                    // what a sweep can bring
  std::optional<Triple> wanted = {};                  // what the player collects; it shows in their place
  std::vector<Triple> costs = {};                     // of one sweep
  engine::Handler<int()> getLeft;                     // how many may still be made today
  int leftChangesOn = 0;                              // the command that tells of it
  int aDay = 0;                                       // shown beside what is left
  bool offersAll = false;                             // all that are left, also when the player can't pay
  int batch = 0;                                      // in place of that always so many at once, or none
  engine::Callback buyMore = {};                      // leads to more of them, where that is offered here
  double pause = 0;                                   // in seconds, before each one is asked for
  double suspense = 0.5;                              // before a row tells what it has brought
  double step = 0.2;                                  // between its things, and before the next sweep
  bool saysEnd = false;                               // by a toast
  bool isSingle = false;                              // one sweep does it all, so none follows by itself
  const char* rowTitle = "sweep_row";                 // a key of the language file, with the row's number
  const char* busy = "sweep_busy";                    // another one, for rows that have nothing to tell yet
  engine::Handler<void(const Answer& answer)> sweep;  // asks the server for one
  Rows (*read)(const engine::Value& reply) = oneRow;  // what it has brought
  engine::Callback onEnd = {};                        // after the last row, or when the screen closes before
};

/// Sweeps once, or as often as the player can pay for, and lists what each sweep brings.
void openSweepScreen(SweepRun run);
