#pragma once

struct GameServer;

namespace engine {
class Node;
}

/// Fills an entry that shows a server: "txtName", "icon", and the state, a `SvrState`, as a word in the text
/// of this name.
void showServer(engine::Node& entry, const GameServer& server, int state, const char* stateText);
