#pragma once

#include "ui/activity/ActivityDB.h"

namespace engine {
class Widget;
}

/// Shows who has won something, in copies of `ui/activity/logRow.xml`: in the panel's list "lv", or its
/// "txtEmpty" while there is nobody. The sentence is a row of `LanguageConfig`.
void showWinners(engine::Widget& panel, engine::Widget& model, const ActivityLog& log, int sentence);
