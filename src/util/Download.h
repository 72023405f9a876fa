#pragma once

#include <optional>
#include <string>

#include "engine/core/Handler.h"
#include "engine/core/Object.h"
#include "engine/system/Http.h"
#include "util/FileDescription.h"

/// What to fetch, and what becomes of it.
struct DownloadRequest {
  std::string url;
  /// Where the file goes. Without a target it is an archive, which is unpacked into the update folder.
  std::string target = {};
  bool resume = false;  // goes on where an earlier transfer has ended
  bool once = false;    // an archive that was unpacked since the start isn't fetched again
  /// An older file is refused.
  std::string leastVersion = {};
};

/// One file on its way to this device: first its signed description, then its bytes, which are checked before
/// anything is done with them. It ends with this object.
class Download : public engine::Object {
 public:
  explicit Download(DownloadRequest request);
  ~Download() override;

  /// At the start: removes what was begun long ago and never came to an end.
  static void removeOld();
  /// The file's name at this address; empty when it isn't one that a file may have here.
  static std::string getFileName(const std::string& url);

  /// `checked` runs when an archive is good and is about to be unpacked; `done` when all has ended, with what
  /// went wrong or the empty text.
  void start(engine::Callback checked, engine::Handler<void(const std::string& problem)> done);

  const DownloadRequest& request() const { return request_; }
  const std::string& file() const { return file_; }
  /// In bytes; 0 until it is known.
  std::int64_t getTotalSize() const { return description_.size; }
  std::int64_t getRecvSize() const;

 private:
  using Reply = void (Download::*)(const engine::HttpReply&);
  void send(engine::HttpRequest request, Reply next);
  void onDescription(const engine::HttpReply& reply);
  void transfer();
  void onTransfer(const engine::HttpReply& reply);
  void check();
  void unpack();
  void keep();
  void end(const std::string& problem);

  DownloadRequest request_;
  std::string file_;
  FileDescription description_;
  std::optional<engine::Http::Id> transfer_;
  bool isResumed_ = false;
  bool isHere_ = false;
  engine::Callback checked_;
  engine::Handler<void(const std::string&)> done_;
};
