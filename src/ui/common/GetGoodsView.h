#pragma once

#include <string>
#include <vector>

#include "types/Triple.h"
#include "ui/common/UIer.h"

/// What the player has gained, with up to two lines of text. Whoever waits for its end hears the notification
/// "GetGoodsViewClosed".
class GetGoodsView : public UIer {
 public:
  GetGoodsView(BaseCom* owner, const std::vector<Triple>& goods, const std::string& text,
               const std::string& text2);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  std::vector<Triple> goods_;
};
