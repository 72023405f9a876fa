/*
 * Runs HTTP requests with curl's multi interface, on the thread that calls `poll`. Sending only
 * registers a Transfer; `poll` lets curl work, and curl hands headers and body to that Transfer,
 * which fills the reply or the file. A transfer that has ended or is late leaves the map before
 * its handler is called. Aborting takes it out the same way, but calls no handler.
 */
#include "engine/system/Http.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"

namespace engine {
namespace {

/// One request under way. Curl calls its two functions with what arrives.
class Transfer {
 public:
  // Curl keeps pointers to this object, its error buffer and the request's body, so a Transfer
  // must stay at one address while curl uses it.
  Transfer(Http::Id number, HttpRequest asked, Handler<void(const HttpReply&)> handler, double now)
      : id(number), request(std::move(asked)), done(std::move(handler)), lastHeard_(now) {
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // ending a request never waits for its name lookup
    set(CURLOPT_ERRORBUFFER, error_.data());
    set(CURLOPT_HEADERFUNCTION, &Transfer::onHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &Transfer::onBody);
    set(CURLOPT_WRITEDATA, this);
    // Methods other than HEAD and POST go out as GET.
    if (request.method == "HEAD") set(CURLOPT_NOBODY, 1L);
    // The size is given explicitly because a body may contain null bytes, at which curl would
    // otherwise stop.
    if (request.method == "POST") {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      set(CURLOPT_POSTFIELDS, request.body.data());
    }
    for (const auto& [name, value] : request.headers) addHeader(name + ": " + value);
    // With 1000 bytes present, the header is "Range: bytes=1000-". A missing or empty file leaves
    // `resumeFrom_` at 0, and the whole resource is asked for.
    if (request.resume) {
      std::error_code absent;
      const auto size = std::filesystem::file_size(request.file, absent);
      if (!absent) resumeFrom_ = static_cast<std::int64_t>(size);
    }
    if (resumeFrom_ > 0) addHeader(fmt::format("Range: bytes={}-", resumeFrom_));
    set(CURLOPT_HTTPHEADER, headers_.get());
  }

  CURL* handle() const { return handle_.get(); }
  std::int64_t received() const { return received_; }

  // For a file, each look that finds a changed count starts the time again. Otherwise it runs from
  // sending: with a timeout of 10, a request sent at 5 is late at 15, however much has arrived.
  bool isLate(double now) {
    if (!request.file.empty() && std::exchange(heard_, received_) != received_) lastHeard_ = now;
    return request.timeout > 0 && now - lastHeard_ >= request.timeout;
  }

  /// The outcome, once curl has ended the transfer with this result.
  HttpReply finish(CURLcode result) {
    reply_.status = statusCode();
    // A successful reply without a body never reached `keep`, so its file is opened here, which
    // creates or empties it. Flushing brings out write errors that the stream's buffer still
    // hides.
    if (result == CURLE_OK && writesFile() && !(openFile() && file_.flush())) result = CURLE_WRITE_ERROR;
    if (result != CURLE_OK) {
      // The most exact reason wins: our own finding, then curl's message for this transfer, then
      // its general text for the result. The status stays 0 in such a reply.
      const char* reason = error_.front() ? error_.data() : curl_easy_strerror(result);
      return {.reason = problem_.empty() ? reason : problem_};
    }
    curl_off_t length = 0;
    curl_easy_getinfo(handle(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    // Curl answers -1 for an unknown length, which becomes 0.
    reply_.length = std::max<std::int64_t>(length, 0);
    return std::move(reply_);
  }

  const Http::Id id;
  const HttpRequest request;
  const Handler<void(const HttpReply&)> done;

 private:
  template <class T>
  void set(CURLoption option, T value) {
    curl_easy_setopt(handle(), option, value);
  }

  void addHeader(const std::string& line) {
    headers_.reset(curl_slist_append(headers_.release(), line.c_str()));
  }

  int statusCode() const {
    long status = 0;
    curl_easy_getinfo(handle(), CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
  }

  /// The page that explains an error doesn't belong into the file.
  bool writesFile() const { return !request.file.empty() && HttpReply{.status = statusCode()}.isOk(); }

  // Opens the file at the first bytes of a good reply, so an error page leaves a partial file
  // untouched. Only a 206 appends; a server that ignores the range answers 200, and the file is
  // started anew.
  bool openFile() {
    if (file_.is_open()) return true;
    const bool continues = resumeFrom_ > 0 && statusCode() == 206;
    if (continues) {
      curl_header* range = nullptr;
      // The dash matters: after 1000 bytes "bytes 1000-1999/2000" fits, while a range from 10000
      // doesn't.
      const std::string start = fmt::format("bytes {}-", resumeFrom_);
      if (curl_easy_header(handle(), "Content-Range", 0, CURLH_HEADER, -1, &range) != CURLHE_OK ||
          !std::string_view(range->value).starts_with(start)) {
        problem_ = "the server continues the file at another place";
        return false;
      }
      // From here on the count includes the old part, for the progress shown as well as for
      // `maxBody`.
      received_ = resumeFrom_;
    }
    file_.open(request.file, std::ios::binary | (continues ? std::ios::app : std::ios::trunc));
    if (!file_) problem_ = "can't write " + request.file;
    return file_.is_open();
  }

  bool keep(std::string_view bytes) {
    const bool isFile = writesFile();
    if (isFile && !openFile()) return false;
    const std::size_t size = isFile ? static_cast<std::size_t>(received_) : reply_.body.size();
    // Checked before anything is stored, so a piece that would cross the limit is refused whole.
    if (size + bytes.size() > request.maxBody) {
      problem_ = "the reply is too long";
      return false;
    }
    if (isFile) {
      if (!file_.write(bytes.data(), static_cast<std::streamsize>(bytes.size()))) {
        problem_ = "can't write " + request.file;
        return false;
      }
    } else {
      reply_.body += bytes;
    }
    received_ += static_cast<std::int64_t>(bytes.size());
    return true;
  }

  // Curl always passes 1 as the item size, so `count` is the number of bytes. Answering fewer than
  // that makes curl end the transfer with a write error.
  static std::size_t onBody(const char* data, std::size_t, std::size_t count, void* transfer) {
    return static_cast<Transfer*>(transfer)->keep({data, count}) ? count : 0;
  }

  /// Takes the status text from "HTTP/1.1 404 Not Found".
  static std::size_t onHeader(const char* data, std::size_t, std::size_t count, void* transfer) {
    const std::string_view line(data, count);
    if (line.starts_with("HTTP/")) {
      // In the example, the second space is at 12 and the text ends at 22, which leaves 9
      // characters from 13: "Not Found". After a redirect the next status line overwrites this
      // one.
      const std::size_t text = line.find(' ', line.find(' ') + 1);
      const std::size_t end = line.find_last_not_of("\r\n") + 1;
      static_cast<Transfer*>(transfer)->reply_.reason = line.substr(std::min(text + 1, end), end - text - 1);
    }
    return count;
  }

  struct Free {
    void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
  };
  // Declared before the handle and so destroyed after it, as curl needs the list for as long as
  // the handle uses it.
  std::unique_ptr<curl_slist, Free> headers_;
  std::unique_ptr<CURL, Free> handle_{curl_easy_init()};
  std::array<char, CURL_ERROR_SIZE> error_{};
  std::ofstream file_;
  std::int64_t resumeFrom_ = 0;
  std::int64_t received_ = 0;
  std::int64_t heard_ = 0;  // what `received_` was at the last look
  double lastHeard_;
  std::string problem_;  // what we found wrong ourselves
  HttpReply reply_;
};

class CurlHttp : public Http {
 public:
  explicit CurlHttp(const Clock& clock) : clock_(clock), multi_(curl_multi_init()) {}

  // Each transfer has to leave the multi handle before that is cleaned up. Their handlers are not
  // called.
  ~CurlHttp() override {
    while (!transfers_.empty()) take(transfers_.begin()->first);
    curl_multi_cleanup(multi_);
  }

  Id send(HttpRequest request, Handler<void(const HttpReply&)> done) override {
    // Counts from 1, so 0 is never the number of a request.
    const Id id = ++lastId_;
    auto transfer = std::make_unique<Transfer>(id, std::move(request), std::move(done), clock_.steady());
    curl_multi_add_handle(multi_, transfer->handle());
    transfers_.emplace(id, std::move(transfer));
    return id;
  }

  void abort(Id id) override { take(id); }

  std::int64_t getReceived(Id id) const override {
    const auto transfer = transfers_.find(id);
    return transfer == transfers_.end() ? 0 : transfer->second->received();
  }

  bool poll() override {
    if (transfers_.empty()) return false;
    int running = 0;
    curl_multi_perform(multi_, &running);
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      // Copied first, because the message is no longer valid once `take` has removed the handle.
      const CURLcode result = message->data.result;
      Transfer* ended = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &ended);
      // Out of the map before the handler runs, so the handler may send or abort requests, even
      // this one.
      const auto transfer = take(ended->id);
      report(*transfer, transfer->finish(result));
    }
    // Searches from the start each time, since a handler may have changed the map.
    while (const auto late = findLate()) {
      const auto transfer = take(*late);
      report(*transfer, {.reason = "timeout", .timedOut = true});
    }
    int ready = 0;
    // With a time of 0 this only asks which sockets are ready and never waits. A timer that is due
    // at 0 also means that curl has work now.
    curl_multi_wait(multi_, nullptr, 0, 0, &ready);
    long due = -1;
    curl_multi_timeout(multi_, &due);
    return ready > 0 || due == 0;
  }

 private:
  static void report(const Transfer& transfer, const HttpReply& reply) {
    guarded([&] { transfer.done(reply); });
  }

  std::optional<Id> findLate() const {
    for (const auto& [id, transfer] : transfers_) {
      if (transfer->isLate(clock_.steady())) return id;
    }
    return std::nullopt;
  }

  // Passes ownership to the caller, or null for an unknown number, which makes aborting a finished
  // request harmless.
  std::unique_ptr<Transfer> take(Id id) {
    auto found = transfers_.extract(id);
    if (!found) return nullptr;
    curl_multi_remove_handle(multi_, found.mapped()->handle());
    return std::move(found.mapped());
  }

  const Clock& clock_;
  CURLM* multi_;
  std::map<Id, std::unique_ptr<Transfer>> transfers_;
  Id lastId_ = 0;
};

}  // namespace

std::unique_ptr<Http> makeHttp(const Clock& clock) {
  // Runs once for the program; the result is kept, so later calls throw again if it failed.
  static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (ready != CURLE_OK) throw Error("curl can't be used");
  return std::make_unique<CurlHttp>(clock);
}

std::string withoutQuery(const std::string& url) { return url.substr(0, url.find_first_of("?#")); }

}  // namespace engine
