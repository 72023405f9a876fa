/*
 * Explicitly instantiates two handler types and the standard function type in this unit.
 */
#include "engine/core/Handler.h"

#include "engine/core/Value.h"

template class std::function<void(const engine::Value&)>;

namespace engine {

template class Handler<void()>;
template class Handler<void(const Value&)>;

}  // namespace engine
