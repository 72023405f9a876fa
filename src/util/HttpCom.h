#pragma once

#include <string>

#include "engine/system/Http.h"
#include "util/DownloadQueue.h"

/// The client's HTTP service: downloads, and the plain requests that stand here. Each of these has 8 seconds
/// and exactly one outcome: `ok` with the reply's body as it came, or `fail` with a reason ("NET_NO" without
/// a network, "timeout", or the status text).
class HttpCom : public DownloadQueue {
 public:
  using Ok = engine::Handler<void(const std::string& body)>;
  using Fail = engine::Handler<void(const std::string& reason)>;

  /// What has no function of its own is told by a custom event.
  void httpGet(const std::string& url, Ok ok = {}, Fail fail = {});
  void httpPost(const std::string& url, std::string body, Ok ok = {}, Fail fail = {});

  /// An upload to cloud storage.
  struct YunPost {
    std::string Authorization;  // the signature that the maker's service gave
    std::string boundary;
    std::string data;  // multipart form data, sent unchanged
  };
  void yunPost(YunPost upload, const std::string& url, Ok ok = {}, Fail fail = {});

  /// Which of the addresses of the maker's service is in use.
  std::size_t url_index = 0;

 private:
  void send(engine::HttpRequest request, Ok ok, Fail fail);
};
