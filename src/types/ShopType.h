#pragma once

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
