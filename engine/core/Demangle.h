#pragma once

#include <string>

namespace engine {

/// The name of a type or function as it stands in the code, from the compiler's form of it.
std::string demangle(const char* symbol);

}  // namespace engine
