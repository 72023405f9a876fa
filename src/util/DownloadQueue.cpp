/*
 * Runs one download at a time from a waiting list, driven by a timer with ten ticks a second. A
 * request only joins the list; a tick takes the front one, lets a short countdown pass, starts it
 * and from then on tells of its progress. The end comes back through `onEnd`, which frees the
 * place for the next tick, except after a package that came in whole: it keeps the place until
 * `prepareNewDownload`.
 */
#include "util/DownloadQueue.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "lib/SubPkgHandler.h"

namespace {

constexpr double kTick = 0.1;
constexpr int kStartTicks = 2;

}  // namespace

void DownloadQueue::requestUpdatePkg(DownloadRequest request) {
  const auto isSame = [&](const DownloadRequest& other) { return other.url == request.url; };
  if (current_ && isSame(current_->request())) return;
  if (std::any_of(waiting_.begin(), waiting_.end(), isSame)) return;
  waiting_.push_back(std::move(request));
  // A package is large: it lets others go first, and then goes on where it was.
  if (current_ && !current_->request().target.empty() && !isArrived_) {
    // With B waiting and package P under way, a request for A leaves the order B, A, P.
    waiting_.push_back(current_->request());
    waiting_.back().resume = true;
    current_.reset();
  }
  if (!tick_.isRunning())
    tick_ = engine::realTimeScheduler().every(kTick, {this, [this](double) { tick(); }});
}

void DownloadQueue::prepareNewDownload() {
  if (!std::exchange(isArrived_, false)) return;
  current_.reset();
}

void DownloadQueue::tick() {
  if (!current_) {
    if (waiting_.empty()) return tick_.stop();
    current_ = std::make_shared<Download>(std::move(waiting_.front()));
    waiting_.pop_front();
    // The tick that picks a download only sets this to 2, the next makes it 1 and the one after
    // starts it, 0.2 seconds later.
    countdown_ = kStartTicks;
  } else if (countdown_ > 0) {
    if (--countdown_ == 0) startCurrent();
  } else if (current_->getTotalSize() > 0) {
    tell(HttpEvent::HTTP_PROCESS_EVENT,
         {{"totalSize", current_->getTotalSize()}, {"recvSize", current_->getRecvSize()}});
  }
}

void DownloadQueue::startCurrent() {
  if (current_->request().once && unpacked_.contains(current_->file())) {
    // Copied, since the download may die with this statement, and its request with it.
    const std::string url = std::exchange(current_, nullptr)->request().url;
    Game->subPkgHandler->onFinishUrl(url);
    return;
  }
  current_->start({this, [this] { tell(HttpEvent::HTTP_UNZIP_EVENT); }},
                  {this, [this](const std::string& problem) { onEnd(problem); }});
}

void DownloadQueue::onEnd(const std::string& problem) {
  const auto ended = current_;  // it is still running
  const DownloadRequest& request = ended->request();
  if (!problem.empty()) {
    engine::printRelease("The download of %s fails: %s", engine::withoutQuery(request.url), problem);
    current_.reset();  // before the event: whoever hears it may ask again
    Game->dispatchCustomEvent(
        HttpEvent::HTTP_FAIL_EVENT,
        engine::Value::record({{"url", request.url}, {"file", ended->file()}, {"msg", problem}}));
    return;
  }
  if (request.once) unpacked_.insert(ended->file());
  // Set before the event, so that a request made by a listener doesn't push the finished package
  // back into the list.
  isArrived_ = !request.target.empty();
  tell(HttpEvent::HTTP_FINISH_EVENT);
  if (!isArrived_) current_.reset();
  Game->subPkgHandler->onFinishUrl(request.url);
}

void DownloadQueue::tell(const char* event, engine::Value::Record more) const {
  more.insert({{"url", current_->request().url}, {"file", current_->file()}});
  Game->dispatchCustomEvent(event, std::move(more));
}
