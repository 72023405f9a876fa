#pragma once

/// What a player does beside the game: for his account, or with others.
struct AccountTask {
  const char* title = "task_goto";  // a key of the language file
  void (*act)() = [] {};
};
/// By the `E_ACT_CONTENT_TYPE` that asks for it.
AccountTask accountTaskOf(int type);
