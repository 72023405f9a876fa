#pragma once

namespace engine {
class Widget;
}

/// Shows what an activity is about in a copy of `ui/activity/header.xml`.
void showActHeader(engine::Widget& header, int activity);
/// Only when it runs, which counts down for some.
void showActTime(engine::Widget& header, int activity);
