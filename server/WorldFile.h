#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Object.h"
#include "engine/system/FolderLock.h"
#include "server/KeptWorld.h"

namespace server {

/// Keeps a world in a folder, which belongs to one server at a time. Two files take turns, so that the one
/// before stays until the new one is whole.
class WorldFile : public engine::Object {
 public:
  /// Throws when another server has the folder.
  explicit WorldFile(std::string folder);

  /// The last one that is whole, or a new one. What is broken is set aside; throws when one is there and
  /// can't be read, as it may be whole.
  KeptWorld read();
  /// Writes it beside the main thread, unless nothing has changed; after the one that is still on its way.
  void write(const KeptWorld& world);
  /// Waits until it is on the disk.
  void writeLast(const KeptWorld& world);

 private:
  std::string pathOf(std::int64_t number) const;
  void finish(const std::string& problem);

  std::string folder_;
  engine::FolderLock lock_;
  std::int64_t number_ = 0;  // of the last one that is whole
  KeptWorld last_;           // the same, or what is on its way
  bool isWriting_ = false;
  std::optional<KeptWorld> next_;  // has come meanwhile
  std::string problem_;
};

}  // namespace server
