#pragma once

/// How a box of rewards stands, as the server counts.
enum class BoxState {
  Got = 0,
  CanGet = 1,
  CantGet = 2,
};
