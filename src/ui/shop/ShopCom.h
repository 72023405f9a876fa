#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The shops. But for the last three they are also the pages of their goods.
namespace E_SHOP_TYPE {
enum Type {
  COMMON_SHOP = 1,
  TOOL_SHOP = 2,
  RANDOM = 3,
  BOW = 4,
  DEVILTOWN = 5,
  LEAGUE = 6,
  BALLON = 7,
  FISH_TRAVEL = 8,
  FISHING = 9,
  LUNDAO = 10,
  RANDOM_TAL = 21,
  SCORE = 100,           // the tab of the shops that take scores
  STERY_ALL = 101,       // the tab of the random shops
  SLG_CAVE_SHOP = 1000,  // the cave's id is added to it
};
}  // namespace E_SHOP_TYPE

/// The shops' controller.
class ShopCom : public Module {
 public:
  void reqShopData() { NOT_BUILT(); }
  void reqToBuyShopItem(int /*goods*/, int /*count*/ = 1) { NOT_BUILT(); }

  void openShopUI(int /*shop*/) { NOT_BUILT(); }
  /// The shops that have a screen of their own.
  void openComShopUI(int /*shop*/) { NOT_BUILT(); }
};
