#pragma once

/// The places of the home view, rows of `HomeViewConfig`. Each shows some of the city's buildings, which are
/// of an `E_BUILDING_TYPE`, or none.
namespace E_BUILDING {
enum Type {
  DOUFATAI = 1,  // duel platform
  SHANMEN = 2,   // mountain gate
  DONGFU = 3,    // cave, with warehouse and smithy
  JIJIE = 4,     // barrier
  JULINGTAI = 5,
  GUSHU = 6,
  ZIKUANG = 7,
  SHANGDIAN = 8,  // shop
  XIANCAO = 9,
  DAOHANG = 10,
  XIANQUAN = 11,
  TARNPOMELI = 12,  // talisman desk, where the protagonist stands
  PEN = 13,
  BOOK = 14,
};
}  // namespace E_BUILDING
