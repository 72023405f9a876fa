/*
 * Declares the reward dialog, which keeps its goods and the caller's callback from construction
 * until `destroy` uses them.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "types/Triple.h"
#include "ui/common/UIer.h"

/// The rewards of a finished fight.
class DupJieSuan : public UIer {
 public:
  DupJieSuan(const std::vector<Triple>& goods, const std::string& text, engine::Callback onClosed);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  std::vector<Triple> goods_;
  engine::Callback onClosed_;
};
