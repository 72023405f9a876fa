#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "types/SlgType.h"

namespace engine {
class Node;
}

/// What has left the world map and waits to appear elsewhere: panning would otherwise make objects all the
/// time. Whoever takes one sets it up anew.
class SlgMapObjPool {
 public:
  /// Some kinds exist under several names, such as skeletons.
  using Make = std::function<std::shared_ptr<engine::Node>(const std::string& name)>;

  /// Knows sprites and skeletons from the start.
  SlgMapObjPool();
  void setMapObjPoolFunc(SLG_MAP_POOL_OBJ_TYPE::Type kind, Make make);

  /// The one that came back last, or a new one; null when there is no such thing.
  template <class Object>
  std::shared_ptr<Object> getMapObjFromPool(SLG_MAP_POOL_OBJ_TYPE::Type kind, const std::string& name = {}) {
    return std::static_pointer_cast<Object>(take({kind, name}));
  }
  /// It leaves the scene.
  void retMapObjToPool(const std::shared_ptr<engine::Node>& object);
  /// Makes so many ahead.
  void initPoolObjCount(SLG_MAP_POOL_OBJ_TYPE::Type kind, int count, const std::string& name = {});

 private:
  using Objects = std::vector<std::shared_ptr<engine::Node>>;
  using Shelf = std::pair<const std::pair<SLG_MAP_POOL_OBJ_TYPE::Type, std::string>, Objects>;

  std::shared_ptr<engine::Node> take(const Shelf::first_type& key);
  std::shared_ptr<engine::Node> make(Shelf& shelf);

  std::map<SLG_MAP_POOL_OBJ_TYPE::Type, Make> makers_;
  std::map<std::pair<SLG_MAP_POOL_OBJ_TYPE::Type, std::string>, Objects> shelves_;
  std::unordered_map<const engine::Node*, Shelf*> homes_;  // of all objects that it has made
};
