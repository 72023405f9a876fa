/*
 * Hands out map objects by kind and name and takes them back for reuse. take() prefers a waiting
 * object and otherwise calls the kind's maker; homes_ remembers the shelf of each object, out or
 * waiting, so a return needs no key.
 */
#include "ui/slg/SlgMapObjPool.h"

#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "ui/common/Spine.h"
#include "ui/slg/slgActor/BaseActor.h"

namespace {

constexpr std::size_t kMostWaiting = 60;

}  // namespace

SlgMapObjPool::SlgMapObjPool() {
  makers_ = {
      {SLG_MAP_POOL_OBJ_TYPE::Sprite, [](const std::string&) { return std::make_shared<engine::Sprite>(); }},
      {SLG_MAP_POOL_OBJ_TYPE::Spine, [](const std::string& name) { return Spine::create(name); }},
  };
}

void SlgMapObjPool::setMapObjPoolFunc(SLG_MAP_POOL_OBJ_TYPE::Type kind, Make make) {
  makers_[kind] = std::move(make);
}

engine::NodePtr SlgMapObjPool::make(Shelf& shelf) {
  const auto maker = makers_.find(shelf.first.first);
  engine::NodePtr object = maker == makers_.end() ? nullptr : maker->second(shelf.first.second);
  // The shelf's address is kept, so shelves_ must be a container that doesn't move its entries.
  if (object) homes_[object.get()] = &shelf;
  return object;
}

engine::NodePtr SlgMapObjPool::take(const Shelf::first_type& key) {
  Shelf& shelf = *shelves_.try_emplace(key).first;
  if (shelf.second.empty()) return make(shelf);
  engine::NodePtr object = std::move(shelf.second.back());
  shelf.second.pop_back();
  return object;
}

void SlgMapObjPool::retMapObjToPool(const engine::NodePtr& object) {
  const auto home = homes_.find(object.get());
  if (home == homes_.end()) return engine::printError("An object came back to a pool that isn't its own");
  if (auto* const view = dynamic_cast<BaseActor*>(object.get())) view->onReturn();
  object->removeSelf();
  Objects& waiting = home->second->second;
  if (waiting.size() < kMostWaiting) {
    waiting.push_back(object);
  } else {
    // With 60 waiting, the next one isn't kept. Its entry must go, as a later object could get the
    // same address.
    homes_.erase(home);
  }
}

void SlgMapObjPool::initPoolObjCount(SLG_MAP_POOL_OBJ_TYPE::Type kind, int count, const std::string& name) {
  Shelf& shelf = *shelves_.try_emplace({kind, name}).first;
  for (int i = 0; i < count; ++i) {
    // A kind without a maker gives null, which isn't shelved. kMostWaiting isn't applied here.
    if (engine::NodePtr object = make(shelf)) shelf.second.push_back(std::move(object));
  }
}
