#pragma once

#include "engine/core/Value.h"

/// A short battle as the server sends it: two companions against two of a player's, two rounds, and side A
/// wins. `changes` replace fields of the report.
engine::Value sampleBattle(const engine::Value::Record& changes = {});
