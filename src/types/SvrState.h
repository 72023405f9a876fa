#pragma once

/// How a game server is doing.
namespace SvrState {
enum Type {
  SVR_HOT = 1,
  SVR_MAINTAIN = 2,
  SVR_WAITOPEN = 3,
  SVR_NEW = 4,
  SVR_OVERLOAD = 5,
  SVR_TUIJIAN = 99,  // recommended
};
}  // namespace SvrState
