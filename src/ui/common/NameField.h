#pragma once

#include <string>

namespace engine {
class Text;
class TextField;
}  // namespace engine

// Where the player writes the name of something or somebody, above a line that says what is wrong with it.

/// The line goes as soon as he deletes a character.
void bindNameField(engine::TextField& field, engine::Text& fault);
/// The name; empty when it won't do, and then the line says why. `ifEmpty` is the text for no name at all.
std::string takeName(const engine::TextField& field, engine::Text& fault, const char* ifEmpty);
