/*
 * Fetches a file in stages, each started by the reply to the one before. start() asks for the
 * description; onDescription() compares it with what is already on the disk and goes on to
 * transfer() or straight to check(); a file that passes is unpacked, or moved to its target.
 * Success and failure both leave through end(), and destroying the object aborts a transfer that
 * is still running.
 */
#include "util/Download.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Worker.h"
#include "util/PlatformUtil.h"
#include "util/UpdateFolder.h"

namespace fs = std::filesystem;

namespace {

constexpr double kDescriptionTimeout = 8;
constexpr double kSilence = 30;  // seconds without a byte
constexpr std::size_t kLongestDescription = 1U << 20U;

constexpr std::chrono::hours kOld(7 * 24);

/// Where bytes are collected.
std::string getFolder() { return engine::files().getWritablePath() + "downloads/"; }

// No slash is allowed, so a name can't lead out of the folder. The unsigned parameter keeps
// isalnum() defined for bytes above 127.
bool isNameChar(unsigned char c) { return std::isalnum(c) != 0 || c == '.' || c == '_' || c == '-'; }

/// For the rest of a file, and again for what it holds. A transfer in vain may cost the player money.
bool hasRoom(std::int64_t size) {
  // If 60 MB are still to come, 120 MB must be free. When the space can't be read, the library
  // reports the largest unsigned number; halved, it still fits the signed type, so the answer is
  // yes.
  std::error_code ignored;
  return static_cast<std::int64_t>(fs::space(getFolder(), ignored).available / 2) >= size;
}

std::string getLocalFile(const std::string& url) {
  std::string name = Download::getFileName(url);
  if (name.empty()) return {};
  // A package is collected under another ending: game.apk becomes game.zip.
  if (const std::size_t package = name.find(".apk"); package != std::string::npos) {
    name.replace(package, 4, ".zip");
  }
  return getFolder() + name;
}

}  // namespace

void Download::removeOld() {
  // A missing folder sets the error, and the loop ends before its first round. An entry whose time
  // can't be read stays.
  std::error_code unreadable;
  for (fs::directory_iterator entry(getFolder(), unreadable), end; !unreadable && entry != end;
       entry.increment(unreadable)) {
    std::error_code error;
    const auto age = fs::file_time_type::clock::now() - fs::last_write_time(entry->path(), error);
    if (!error && age > kOld) engine::files().remove(entry->path());
  }
}

std::string Download::getFileName(const std::string& url) {
  std::string name = engine::withoutQuery(url);
  // Without a slash, rfind() gives npos and adding 1 wraps to 0, so nothing is cut off.
  name.erase(0, name.rfind('/') + 1);
  const bool isGood = !name.starts_with('.') && std::all_of(name.begin(), name.end(), isNameChar);
  return isGood ? name : std::string();
}

Download::Download(DownloadRequest request)
    : request_(std::move(request)), file_(getLocalFile(request_.url)) {}

Download::~Download() {
  if (transfer_) engine::http().abort(*transfer_);
}

std::int64_t Download::getRecvSize() const {
  // A file found complete on the disk reports its full size too, though nothing was transferred.
  if (isHere_) return description_.size;
  return transfer_ ? engine::http().getReceived(*transfer_) : 0;
}

void Download::send(engine::HttpRequest request, Reply next) {
  transfer_ = engine::http().send(std::move(request), {this, [this, next](const engine::HttpReply& reply) {
                                                         // Must come before the next step, which may store
                                                         // the id of a new transfer here or end this object.
                                                         transfer_.reset();
                                                         (this->*next)(reply);
                                                       }});
}

void Download::start(engine::Callback checked, engine::Handler<void(const std::string&)> done) {
  checked_ = std::move(checked);
  // Stored before the first test, because end() needs it: without a network, done runs before
  // start() has returned.
  done_ = std::move(done);
  if (platform_util::getCurrentNetType() == NET_STATE::NET_NO) return end("NET_NO");
  if (file_.empty()) return end("the address names no file");
  // hasRoom() later asks for the free space at this folder, so it has to exist by then.
  engine::files().createDirectory(getFolder());
  send({.url = FileDescription::getAddress(request_.url),
        .timeout = kDescriptionTimeout,
        .maxBody = kLongestDescription},
       &Download::onDescription);
}

void Download::onDescription(const engine::HttpReply& reply) {
  if (!reply.isOk()) {
    engine::printRelease("URL 地址错误，请检查后查看！");
    return end(reply.reason);
  }
  const auto description = FileDescription::read(reply.body);
  if (!description) return end("the file's description isn't signed by the maker");
  if (!description->isFor(request_.url, request_.leastVersion)) return end("another or an older file came");
  description_ = *description;
  const std::int64_t size = request_.resume ? engine::files().getSize(file_).value_or(0) : 0;
  // Of a file of 100 bytes, 40 on the disk are resumed and all 100 go straight to check(). 120
  // can't be a part of it, so the transfer starts over.
  isResumed_ = 0 < size && size <= description_.size;
  if (!hasRoom(description_.size - size)) return end("there is no room for it on the disk");
  return size == description_.size ? check() : transfer();
}

void Download::transfer() {
  send({.url = request_.url,
        .file = file_,
        .resume = isResumed_,
        .timeout = kSilence,
        .maxBody = static_cast<std::size_t>(description_.size)},
       &Download::onTransfer);
}

void Download::onTransfer(const engine::HttpReply& reply) {
  if (reply.isOk()) return check();
  // With resume, the part stays on the disk for the next attempt to continue.
  if (!request_.resume) engine::files().remove(file_);
  end(reply.reason);
}

void Download::check() {
  isHere_ = true;
  const auto onChecked = [this](const std::string& problem) {
    if (!problem.empty()) {
      engine::files().remove(file_);
      isHere_ = false;
      // What an earlier transfer had left may have been another file's.
      return std::exchange(isResumed_, false) ? transfer() : end(problem);
    }
    return request_.target.empty() ? unpack() : keep();
  };
  engine::worker().run([description = description_, file = file_] { return description.check(file); },
                       {this, onChecked});
}

void Download::unpack() {
  checked_();
  // The worker gets copies and doesn't touch this object. The archive is deleted even when
  // unpacking reports a problem.
  const auto unpackIt = [file = file_, description = description_, folder = UpdateFolder::getUnpackPath()] {
    const std::string problem = UpdateFolder::unpack(file, description, folder);
    fs::remove(file);
    return problem;
  };
  const auto onUnpacked = [this](const std::string& problem) {
    // moveIn() runs only if unpacking reported no problem; when it succeeds, the empty text is
    // passed on as success.
    end(!problem.empty() || UpdateFolder::moveIn() ? problem : "the update can't be moved in");
  };
  engine::worker().run(unpackIt, {this, onUnpacked});
}

void Download::keep() {
  engine::Files& files = engine::files();
  // The description is written beside the target first; if that fails, the file isn't moved.
  const bool isKept =
      files.write(request_.target + ".sig", description_.text) && files.rename(file_, request_.target);
  end(isKept ? "" : "can't move the file to " + request_.target);
}

// Has to be a caller's last step, since members may be gone when it returns.
void Download::end(const std::string& problem) {
  const auto done = done_;  // it may end this object
  done(problem);
}
