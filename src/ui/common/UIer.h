#pragma once

#include <string>

#include "NotBuilt.h"
#include "engine/scene/Node.h"

/// The kind of a screen.
enum class ViewType { fullScr, modal, pageScr, partScr };

/// Base of all screens.
class UIer : public engine::Node {
 public:
  explicit UIer(std::string className, ViewType viewType = ViewType::partScr)
      : className_(std::move(className)), viewType_(viewType) {}

  /// The name by which others find the open screen.
  const std::string& getClassName() const { return className_; }
  ViewType getViewType() const { return viewType_; }

  /// Several requests give one `refresh`, at the next poll.
  void requestRefresh() { NOT_BUILT(); }
  /// Starts the poll that answers requests to refresh.
  void scheduleInner() { NOT_BUILT(); }

 private:
  std::string className_;
  ViewType viewType_;
};
