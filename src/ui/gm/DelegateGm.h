#pragma once

#include <span>
#include <string>
#include <string_view>

/// The commands of the developer console. Those with a minus before them are for the server, which knows who
/// may use them; those with a plus are carried out by the client, where it is one for developers.
namespace DelegateGm {

struct Command {
  const char* commond;
  const char* des;
};
/// The console offers these.
std::span<const Command> getGmList();

/// Any other text does nothing.
void sendGm(const std::string& text);
/// As the server reads it: its words, with single blanks between them.
std::string translateGm(std::string_view text);

}  // namespace DelegateGm
