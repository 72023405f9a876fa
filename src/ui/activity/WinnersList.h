#pragma once

#include "ui/activity/ActivityDB.h"

namespace engine {
class ScrollView;
class Widget;
}  // namespace engine

/// Shows who has won something, in copies of `ui/activity/logRow.xml`. The sentence is a row of
/// `LanguageConfig`.
void showWinners(engine::ScrollView& list, engine::Widget& model, const ActivityLog& log, int sentence);
