#pragma once

#include <map>
#include <string>

#include "server/WebServer.h"

namespace server {

/// The cloud storage for voice messages, which only takes what the maker's service has signed.
class VoiceStorage {
 public:
  static constexpr const char* kFolder = "/voice/";

  VoiceStorage();
  /// The leave to store one file here: address, signature and the form's boundary.
  std::string sign(const std::string& host, const std::string& name) const;
  /// Stores a file or gives it back.
  WebReply answer(const WebRequest& request);

 private:
  WebReply store(const WebRequest& request);

  std::string key_;
  std::map<std::string, std::string> files_;  // by path
};

}  // namespace server
