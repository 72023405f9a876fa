/*
 * Turns a value into bytes and back with the protocol's packing, for the templates in `Kept.h`.
 */
#include "server/Kept.h"

#include "lib/protocol/Packing.h"

namespace server {

std::string packValue(const engine::Value& value) {
  std::string bytes;
  packing::add(bytes, value);
  return bytes;
}

engine::Value unpackValue(std::string_view bytes) { return packing::take(bytes); }

}  // namespace server
