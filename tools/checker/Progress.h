#pragma once

#include "References.h"

/// Plays the conditions of stages, buildings, technologies, systems and tasks from a new account on, and
/// names what can never be reached and what players are asked for too early.
void checkProgress(const Sheets& sheets, Findings& findings);
