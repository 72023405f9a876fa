#pragma once

#include "engine/core/Handler.h"
#include "types/Jump.h"
#include "types/SystemFuncType.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// Makes a widget the entry of a system: a tap opens it, or says what it still takes. While the system is
/// closed the widget is grey and shows its child "imgLock"; its child "panRed" tells that something waits
/// there, and how much if it has a number. What a system opens and what waits in it is known from its
/// `SystemEntry`. The jump's argument and `open`, in place of the system's screen, are for entries that lead
/// to a certain place.
///
///     bindSystem(*btnMail_, E_SYSTEM_TYPE::MAIL);
void bindSystem(engine::Widget& button, E_SYSTEM_TYPE::Type type, const engine::Callback& open = {});
/// The same for a certain row of `GameSystemConfig`.
void bindSystem(engine::Widget& button, const Jump& way, const engine::Callback& open = {});

/// While they are held, what the HUD is told of (`NOTIFY_HUD`) waits for all entries below this node. Then
/// each looks once.
void holdNotices(engine::Node& root, bool held);
