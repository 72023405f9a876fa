#pragma once

#include "ui/common/UIer.h"

/// Why the chosen server is closed: a web page of its own.
class ContentViewMaintain : public UIer {
 public:
  ContentViewMaintain();
};
