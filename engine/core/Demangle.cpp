/*
 * Asks the C++ ABI for the readable name, frees its buffer, and falls back to the symbol itself on
 * failure.
 */
#include "engine/core/Demangle.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string demangle(const char* symbol) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                    std::free);
  return name ? name.get() : symbol;
}

}  // namespace engine
