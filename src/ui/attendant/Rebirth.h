#pragma once

#include "engine/core/Handler.h"
#include "types/AttendantData.h"

/// Lets a companion begin anew once the player has agreed, or says why it can't.
void askForRebirth(const AttendantData& companion, const engine::Callback& onReborn);
