/*
 * Switches the visibility of two named children of one parent, either of which may be missing.
 */
#include "framework/ChildLooks.h"

#include "engine/widgets/Lookup.h"

void switchChildren(engine::Node& parent, const char* usual, const char* second, bool isSecond) {
  engine::Node* first = engine::findNode(parent, usual);
  engine::Node* other = engine::findNode(parent, second);
  if (first) first->setVisible(!isSecond || !other);
  if (other) other->setVisible(isSecond);
}
