/*
 * Makes the token by which others notice an object's end, when first asked for.
 */
#include "engine/core/Object.h"

namespace engine {

Object::Object() = default;
// The copy gets no token: callbacks of the original don't belong to it.
Object::Object(const Object&) {}
Object::~Object() = default;

std::weak_ptr<const void> Object::life() const {
  if (!life_) life_ = std::make_shared<char>();
  return life_;
}

void Object::expire() { life_.reset(); }

}  // namespace engine
