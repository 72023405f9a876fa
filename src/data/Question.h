#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "types/Triple.h"

/// What the player is asked before something is done; `BaseCom::ask` leads from his tap to the request. Time
/// passes while a question is open, so all of it is looked at again once he agrees.
struct Question {
  /// Whether it can be done, telling the player why not.
  std::function<bool()> check = {};
  /// Whether what the question speaks of is still as it was when he tapped, such as a building on its level.
  /// Otherwise he learns that it has changed.
  std::function<bool()> holds = {};
  /// Without a text nothing is asked.
  std::function<std::string()> text = {};
  /// What the server will take. When that has become more he is asked anew; who has too little learns where
  /// to get it.
  std::function<std::vector<Triple>()> cost = {};
  std::function<void()> send;
  /// What is sent. While the player's last one is unanswered he isn't asked again.
  int command = 0;
  /// He may silence the question for the rest of the day, under this tag.
  std::optional<std::string> silencedAs = {};
  std::string no = {};  // other titles for the buttons
  std::string yes = {};
};
