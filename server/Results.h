#pragma once

namespace server {

// Result codes that many features have; `MsgConfig` tells them all.
constexpr int kFailed = 1;
constexpr int kNobody = 2;
constexpr int kNoTools = 100;
constexpr int kNoMana = 109;
constexpr int kNoLineup = 111;

}  // namespace server
