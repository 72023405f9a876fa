#pragma once

namespace E_TIME_ACT_STATE {
enum Type {
  OPEN = 1,
  PRE_OPEN = 2,  // announced
  CLOSE = 3,
};
}  // namespace E_TIME_ACT_STATE

namespace E_TIME_ACT_TYPE {
enum Type {
  BOSS = 1,
};
}  // namespace E_TIME_ACT_TYPE
