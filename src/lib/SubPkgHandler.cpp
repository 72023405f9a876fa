/*
 * Keeps a list of wanted addresses and downloads them one at a time through the HTTP service.
 * Models go to the front and listed packages to the back; `feed` starts the first, and
 * `onFinishUrl` or `onHttpFailEvent` ends it and lets the next begin. An address stays in
 * `wanted_` while it is under way, which keeps it from being listed twice. The single steps of
 * `doCreatDirOrDown` go past this list and ask the service directly.
 */
#include "lib/SubPkgHandler.h"

#include <fmt/format.h>

#include <algorithm>

#include "BuildSettings.h"
#include "ClientVersion.h"
#include "GameClass.h"
#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "engine/system/Files.h"
#include "engine/system/Phone.h"
#include "types/GlobalEvent.h"
#include "ui/dungeon/DungeonCom.h"
#include "util/HttpCom.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"
#include "util/common_util/FileUtil.h"

using engine::Value;

namespace action = engine::action;

static const GameModule subPkgHandlerModule("lib.SubPkgHandler", &GameClass::subPkgHandler);

namespace {

constexpr int kPackages = 13;
// Stages of the main dungeon after which packages are fetched one by one, and all.
constexpr int kFewFrom = 4;
constexpr int kAllFrom = 41;

std::string getHost() { return settings().text("download_host"); }

// The result also identifies the file in `wanted_` and `underWay_`, so the same name must give the
// same address each time.
std::string getPackageUrl(const std::string& file) {
  const bool isInner = platform_util::getAppInfo().QZTMOB_ChanleId == "12299";
  const bool isApple = engine::phone().getPlatform() == "ios";
  return fmt::format("{}/subpkg/{}/{}/{}/{}", getHost(), ClientAppVersion, isInner ? "inner" : "release_qzt",
                     isApple ? "ios" : "aos", file);
}

/// The installed version of a package; it comes with the package.
std::optional<std::string> getInstalled(const std::string& file) {
  return engine::files().read("subPkgVerFile/" + file + ".txt");
}

/// The id of a model is the first number in its path.
std::string getModelUrl(const std::string& path) {
  // "battle/model/2103/skeleton" gives 2103 and so 2103.zip. Without a later slash the rest of the
  // path is taken; without a digit the result is empty, and nothing is fetched.
  const std::size_t start = path.find_first_of("0123456789");
  if (start == std::string::npos) return {};
  return getHost() + "/game_model/" + path.substr(start, path.find('/', start) - start) + ".zip";
}

int getBeatId() { return Game->dungeonCom ? Game->dungeonCom->getMaxPassDupId() : 1; }

}  // namespace

SubPkgHandler::SubPkgHandler() {
  if (!isInUse()) return;
  const auto onPass = [this] {
    if (getBeatId() >= kFewFrom) doCreatDirOrDown();
  };
  engine::events().listen(GlobalEvent::ON_DUP_PASS, engine::Callback{this, onPass});
  engine::events().listen(HttpEvent::HTTP_FAIL_EVENT,
                          {this, [this](const Value& data) { onHttpFailEvent(data["url"].toText()); }});
  getSubPkgFileList();
}

double SubPkgHandler::Pause::next() {
  constexpr double kLongest = 60;
  // Gives the present pause and doubles the next: 1, 2, 4, 8, 16, 32, then 60 until the reset.
  return std::exchange(seconds_, std::min(2 * seconds_, kLongest));
}

bool SubPkgHandler::isInUse() { return isPhone() || DebugCfg.WinTestSubPkgDL; }

// --- the list of packages ---

void SubPkgHandler::getSubPkgFileList() {
  const auto tryAgain = [this] {
    engine::realTimeScheduler().after(listPause_.next(), {this, [this] { getSubPkgFileList(); }});
  };
  Game->httpCom->httpGet(getPackageUrl("sub_pkg_cfg.txt"),
                         {this, [this](const std::string& body) { onFileList(body); }},
                         {this, [tryAgain](const std::string&) { tryAgain(); }});
}

void SubPkgHandler::onFileList(const std::string& body) {
  listPause_.reset();
  packages_.clear();
  const Value list = engine::readJson(body).value_or(Value());
  for (const Value& package : list.items()) {
    const std::string& file = package["file"].toText();
    // The name goes into both the address and the path of the version file, so it has to be a bare
    // file name.
    if (!file.empty() && Download::getFileName(file) == file) {
      packages_.push_back({file, package["ver"].print()});
    } else {
      engine::printRelease("A sub-package can't be called %s", file);
    }
  }
}

bool SubPkgHandler::checkAllSubPkgFinish() const {
  // True as well while the list is empty, as it is before it has come.
  return std::all_of(packages_.begin(), packages_.end(),
                     [](const Package& package) { return getInstalled(package.file).has_value(); });
}

void SubPkgHandler::getSubPkgFile() {
  if (!isInUse()) return;
  const int beatId = getBeatId();
  for (const auto& [file, version] : packages_) {
    const std::string url = getPackageUrl(file);
    if (getInstalled(file) == version || std::find(wanted_.begin(), wanted_.end(), url) != wanted_.end()) {
      continue;
    }
    // From stage 41 on, each missing or old package is queued. From 4 to 40 each one leads to a
    // single step instead, which works on the lowest missing number and not on `file`: three such
    // packages make three steps.
    if (beatId >= kAllFrom) {
      wanted_.push_back(url);
    } else if (beatId >= kFewFrom) {
      doCreatDirOrDown();
    }
  }
  feed();
}

// --- one step at a time ---

void SubPkgHandler::doCreatDirOrDown() {
  // Looks for the lowest number without a version file, so an old package is passed over.
  int number = 1;
  while (number <= kPackages && getInstalled(fmt::format("{}.zip", number))) ++number;
  if (number > kPackages) return;
  const std::string text =
      engine::files().read(fmt::format("subPkgVerFile/subdir{}.txt", number)).value_or("");
  const Value folders = engine::readJson(text).value_or(Value());
  for (const Value& folder : folders.items()) {
    // One call makes at most one folder. If three are lacking, three calls make them and the
    // fourth asks for the archive.
    if (!common_util::checkDirNew(getUpdatePath() + folder.toText())) return;
  }
  Game->httpCom->requestUpdatePkg({.url = getPackageUrl(fmt::format("{}.zip", number)), .once = true});
}

void SubPkgHandler::JustDoRepeatCreateOrDown(int count) {
  for (int i = 0; i < count && isInUse(); ++i) doCreatDirOrDown();
}

void SubPkgHandler::repeatCreateOrDown(engine::Node& node, int count, double interval) {
  if (!isInUse()) return;
  const auto step = action::call({this, [this] { doCreatDirOrDown(); }});
  // With a count of 3 and an interval of 2, the steps come at 0.5, 2.5 and 4.5.
  node.runSeq({action::delay(0.5), action::repeat(count, action::sequence({step, action::delay(interval)}))});
}

// --- models ---

bool SubPkgHandler::checkSpineFilesExist(const std::string& path) {
  const auto exists = [&](const char* extension) { return engine::files().exists(path + extension); };
  return exists(".atlas") && exists(".png") && exists(".skel");
}

void SubPkgHandler::checkFilePathForDL(const std::string& path) {
  if (path.find("battle/model/") == std::string::npos || checkSpineFilesExist(path)) return;
  pushToFront(getModelUrl(path));
}

void SubPkgHandler::checkSubPkgSpine(const std::string& path, engine::Callback done) {
  const std::string url = getModelUrl(path);
  if (!isInUse() || url.empty()) return done();
  // Entered before the request, so that even an immediate end finds it. Callers for the same
  // address share one download.
  waiting_[url].push_back(std::move(done));
  pushToFront(url);
}

void SubPkgHandler::pushToFront(const std::string& url) {
  if (!isInUse() || url.empty()) return;
  if (std::find(wanted_.begin(), wanted_.end(), url) != wanted_.end()) return;
  wanted_.push_front(url);
  // A new model needn't sit out the pause after a failed file; `feed` does nothing while that
  // timer runs.
  retry_.stop();
  feed();
}

// --- the list of what is wanted ---

void SubPkgHandler::feed() {
  if (wanted_.empty() || !underWay_.empty() || retry_.isRunning()) return;
  underWay_ = wanted_.front();
  const auto package = std::find_if(packages_.begin(), packages_.end(), [this](const Package& listed) {
    return getPackageUrl(listed.file) == underWay_;
  });
  const std::string installed = package == packages_.end() ? "" : getInstalled(package->file).value_or("");
  Game->httpCom->requestUpdatePkg({.url = underWay_, .once = true, .leastVersion = installed});
}

void SubPkgHandler::onFinishUrl(const std::string& url) {
  if (!isInUse()) return;
  engine::printRelease("Finish URL download : [%s]", engine::withoutQuery(url));
  // The address may be another than the one under way, such as that of a single step; `underWay_`
  // and the pause then stay as they are.
  std::erase(wanted_, url);
  if (url == underWay_) {
    underWay_.clear();
    filePause_.reset();
  }
  release(url);
  feed();
}

void SubPkgHandler::release(const std::string& url) {
  // Taken out first, so a callback that asks for the same model again starts a new list.
  const auto waiting = waiting_.extract(url);
  if (!waiting) return;
  for (const engine::Callback& goOn : waiting.mapped()) goOn();
}

void SubPkgHandler::onHttpFailEvent(const std::string& url) {
  engine::printRelease(">>> Failure URL download : [%s]!!! <<<", engine::withoutQuery(url));
  if (url != underWay_) return;
  underWay_.clear();
  // The others go first, and there is a pause: the file may be missing for good.
  std::erase(wanted_, url);
  wanted_.push_back(url);
  // Set before `release`, so that a callback asking for another model can cut the pause short.
  retry_ = engine::realTimeScheduler().after(filePause_.next(), {this, [this] { feed(); }});
  release(url);  // figures have a stand-in
}
