#pragma once

#include <cstdint>
#include <memory>

#include "ui/common/UIer.h"

struct TalismanData;

/// A page of the screen that shows one talisman of the player.
class TalismanPage : public UIer {
 public:
  /// Shows another one, as if it had just been opened.
  virtual void changeTalisman(std::int64_t id) = 0;

  static std::shared_ptr<TalismanPage> makeInfo(std::int64_t id);
  static std::shared_ptr<TalismanPage> makeStar(std::int64_t id);

 protected:
  explicit TalismanPage(const char* className);
};
