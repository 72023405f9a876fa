#pragma once

#include "types/AttendantData.h"

namespace engine {
class Widget;
}

/// A companion in the rows of the training ground: portrait, name, level, and how far he has come in it.
/// Answers whether he can learn nothing more for now.
bool showTrainee(engine::Widget& row, const AttendantData& companion);
