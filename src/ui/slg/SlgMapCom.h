#pragma once

#include "NotBuilt.h"
#include "ui/slg/SlgMapCache.h"

/// The world map's block cache and view subscription.
class SlgMapCom : public SlgMapCache {
 public:
  void openSlgMap() { NOT_BUILT(); }
  /// Whether the map shows, and the server tells what happens there.
  bool isInSlgMap() const { NOT_BUILT({}); }
  /// Opens the map, or closes it.
  void switchSlgMap();
  /// Shows the cell of a key, x × 1000 + y, once the player has agreed, or at once.
  void jumpToSlgMapPosByKey(int /*key*/, const engine::Callback& /*done*/ = {}, bool /*atOnce*/ = false) {
    NOT_BUILT();
  }
  /// Closes the world map when it is open, and says so once the home view shows again.
  void closeSlgMap(const engine::Handler<void(bool wasOpen)>& closed = {}) {
    closed(false);
    NOT_BUILT();
  }
};
