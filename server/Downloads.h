#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/core/Value.h"
#include "server/WebServer.h"

namespace server {

/// The files that clients download. Beside each, at its address with ".sig", stands its signed description.
class Downloads {
 public:
  /// A zip archive of these files by their paths.
  static std::string makeArchive(const std::map<std::string, std::string>& files);

  void put(const std::string& path, std::string content, const std::string& version);
  /// An archive of these files, whose description also names those that a client checks at each start.
  void putUpdate(const std::string& path, const std::map<std::string, std::string>& files,
                 const std::string& version);
  /// A part of the sub-packages that clients of this version look for, and the list of them.
  void putSubPackages(const std::string& appVersion);
  /// An archive for each model that has a folder there.
  void putModels(const std::string& folder);
  /// Nothing when there is no such file.
  std::optional<WebReply> answer(const WebRequest& request) const;

 private:
  struct File {
    std::string content;
    std::string description;
  };
  void putSigned(const std::string& path, std::string content, const std::string& version,
                 const engine::Value& needed);

  std::map<std::string, File> files_;
};

}  // namespace server
