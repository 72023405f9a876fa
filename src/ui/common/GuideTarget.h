#pragma once

#include <string>

#include "engine/core/Value.h"

namespace engine {
class Node;
class ScrollView;
}  // namespace engine

class UIer;

// How guides find what they point at, and bring it into view.

/// Where a node that code has made keeps its guide id: `row.setExData(guideKey, task.id)`.
inline constexpr const char* guideKey = "__id";

/// The screen's first node with this tag, which is that of its layout, its name or its guide id. With a list
/// key the tag names a list or a scroll view, and the result is the node in it that has the item's name and
/// that guide id.
engine::Node* getWidgetByTag(UIer& screen, const engine::Value& tag, const engine::Value& listKey = {},
                             const std::string& itemName = {});

/// A list has no widget for a record out of view. The screen's list that has one with this guide id goes
/// there; false when there is none.
bool jumpToRecord(UIer& screen, const engine::Value& id);

/// The nearest view that scrolls the node; it may be the node itself.
engine::ScrollView* isInScvAndGet(engine::Node& node);
/// Scrolls until the node is in the middle, as far as the view's ends allow.
void moveToWidget(engine::Node& node);
/// The same once the layout has settled.
void delayMoveToWidget(engine::Node& node);
