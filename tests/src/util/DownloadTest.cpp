/*
 * Runs the client's download queue against a maker's server in the same process and thread. The
 * constructor offers an archive and a package and puts an old file into the update folder. A fetch
 * frees the queue, sends one request, plays a second of frames and hands over the events heard
 * meanwhile. The tests then compare these events with the files on disk, which a failed update
 * must leave as they were.
 */
#include <asio/io_context.hpp>
#include <chrono>
#include <filesystem>

#include "ClientVersion.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"
#include "server/MakerService.h"
#include "support/SystemLimit.h"
#include "support/TestGame.h"
#include "util/HttpCom.h"
#include "util/UpdateFolder.h"

namespace {

using engine::Value;
using server::Downloads;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr const char* kArchive = "/update/19.2.zip";
constexpr const char* kPackage = "/app/game.apk";

/// A client and the maker's service, with an update and a new app.
class DownloadTest : public ::testing::Test, public engine::Object {
 protected:
  DownloadTest() {
    // Polling never blocks, so server and client take turns within the engine's frames. The result
    // tells whether the server had anything to do.
    game_.engine.peers.push_back([this] { return context_.poll() > 0; });
    for (const char* name :
         {HttpEvent::HTTP_UNZIP_EVENT, HttpEvent::HTTP_FINISH_EVENT, HttpEvent::HTTP_FAIL_EVENT}) {
      engine::events().listen(name, {this, [this, name](const Value& data) {
                                       const std::string url = data["url"].toText();
                                       // Keeps the address from its last slash on, so an entry
                                       // reads HTTP_FINISH_EVENT/19.2.zip. An address without a
                                       // slash would make substr throw.
                                       heard_.push_back(name + url.substr(url.rfind('/')));
                                     }});
    }
    maker_.downloads.put(kArchive, Downloads::makeArchive({{"res/new.txt", "new"}, {"old.txt", "newer"}}),
                         "19.2");
    maker_.downloads.put(kPackage, package_, "20.1");
    engine::files().createDirectory(getUpdatePath());
    // The archive holds a file of the same name, so a test can tell a replaced file from an
    // untouched one.
    engine::files().write(getUpdatePath() + "old.txt", "old");
  }

  std::string url(const char* path) const { return maker_.address() + path; }
  /// What was heard until the download had ended.
  std::vector<std::string> fetch(DownloadRequest request) {
    // A finished package holds the queue until this call, so without it a second fetch could wait
    // forever.
    Game->httpCom->prepareNewDownload();
    Game->httpCom->requestUpdatePkg(std::move(request));
    game_.engine.play(1, 0.05);
    // Empties the list as well, so the next fetch begins with no events from this one.
    return std::exchange(heard_, {});
  }
  std::vector<std::string> fetchArchive(const std::string& leastVersion = {}) {
    return fetch({.url = url(kArchive), .leastVersion = leastVersion});
  }
  std::string updated(const std::string& file) const {
    // A missing file reads as empty text, which isUnchanged relies on for res/new.txt.
    return engine::files().read(getUpdatePath() + file).value_or("");
  }
  /// Neither half an update nor anything that would fill the disk.
  bool isUnchanged() const {
    const engine::Files& files = engine::files();
    return updated("old.txt") == "old" && updated("res/new.txt").empty() &&
           !files.exists(UpdateFolder::getUnpackPath()) && !files.exists(downloads_ + "19.2.zip");
  }

  const std::string package_ = std::string(100'000, 'p');
  std::vector<std::string> heard_;
  TestGame game_;
  const std::string downloads_ = engine::files().getWritablePath() + "downloads/";
  // Must stand before maker_, which is built on it and, as members go in reverse order, is
  // destroyed before it.
  asio::io_context context_;
  server::MakerService maker_{context_, engine::realTimeScheduler(), 0, ""};
};

TEST_F(DownloadTest, UnpacksAnArchiveIntoTheUpdateFolder) {
  EXPECT_THAT(fetchArchive("19.1.9"), ElementsAre("HTTP_UNZIP_EVENT/19.2.zip", "HTTP_FINISH_EVENT/19.2.zip"));
  EXPECT_EQ(updated("res/new.txt"), "new");
  EXPECT_EQ(updated("old.txt"), "newer");
  EXPECT_FALSE(engine::files().exists(downloads_ + "19.2.zip"));
}

TEST_F(DownloadTest, WhatIsNotTheMakersFileChangesNothing) {
  const std::string sig = std::string(kArchive) + ".sig";
  // Takes the bytes straight from the store, without the network or the behaviours. The path must
  // be known, since the answer is dereferenced unchecked.
  const auto get = [this](const std::string& path) { return maker_.downloads.answer({.path = path})->body; };
  const std::string good = get(sig);
  // The same bytes and version under another name, so that its description differs from the right
  // one by belonging to another file.
  maker_.downloads.put("/update/other.zip", get(kArchive), "19.2");
  std::string changed = good;
  // The description must contain the version: if find failed, replace would throw.
  changed.replace(changed.find("19.2"), 4, "19.9");
  std::string broken = get(kArchive);
  // Flips one bit and keeps the length, so a comparison of sizes alone would not notice it.
  broken[40] ^= 1;

  using Behaviour = server::MakerService::Behaviour;
  const std::map<std::string, std::map<std::string, Behaviour>> cases = {
      {"a changed archive", {{kArchive, {.body = broken}}}},
      {"a longer archive", {{kArchive, {.body = get(kArchive) + "more"}}}},
      {"a changed description", {{sig, {.body = changed}}}},
      {"another file's description", {{sig, {.body = get("/update/other.zip.sig")}}}},
      {"no description", {{sig, {.status = 404}}}},
      {"a broken connection", {{kArchive, {.cut = 50}}}},
      {"an error page", {{kArchive, {.status = 500}}}},
  };
  // Each behaviour replaces the answer for its own path only; the other paths are answered as
  // usual. Every case must end in a single failure, without the event for unpacking.
  for (const auto& [name, behaviours] : cases) {
    maker_.behaviours = behaviours;
    EXPECT_THAT(fetchArchive(), ElementsAre("HTTP_FAIL_EVENT/19.2.zip")) << name;
    EXPECT_TRUE(isUnchanged()) << name;
  }
  maker_.behaviours.clear();
  // Versions are compared part by part as numbers: 10 is more than 2, so 19.2 is older than 19.10,
  // although as text it would sort after it.
  EXPECT_THAT(fetchArchive("19.10"), ElementsAre("HTTP_FAIL_EVENT/19.2.zip")) << "an older archive";
  // Shows that the refusals came from the changed answers and left nothing behind that blocks a
  // good download.
  EXPECT_THAT(fetchArchive(), Contains("HTTP_FINISH_EVENT/19.2.zip"));
}

TEST_F(DownloadTest, AnArchiveStaysInTheUpdateFolder) {
  // The names try to leave the folder by a parent step, an absolute path, a parent step further in
  // and a backslash.
  for (const char* name : {"../evil.txt", "/tmp/evil.txt", "res/../../evil.txt", "..\\evil.txt"}) {
    // The harmless res/new.txt comes along to show that one bad name keeps the whole archive out.
    maker_.downloads.put(kArchive, Downloads::makeArchive({{"res/new.txt", "new"}, {name, "evil"}}), "19.2");
    EXPECT_THAT(fetchArchive(), Contains("HTTP_FAIL_EVENT/19.2.zip")) << name;
    EXPECT_TRUE(isUnchanged()) << name;
  }
}

TEST_F(DownloadTest, AFullDiskChangesNothing) {
  const std::map<std::string, std::string> files = {{"res/new.txt", "new"},
                                                    {"large", std::string(1 << 20, 'x')}};
  maker_.downloads.put(kArchive, Downloads::makeArchive(files), "19.2");
  for (const rlim_t room : {500, 100'000}) {  // for less than the archive, and for less than its files
    // RLIMIT_FSIZE caps the size of any file that this process writes. The limit ends with each
    // round, so the last fetch below has room again.
    const SystemLimit disk(RLIMIT_FSIZE, room);
    EXPECT_THAT(fetchArchive(), Contains("HTTP_FAIL_EVENT/19.2.zip"));
    EXPECT_TRUE(isUnchanged());
  }
  EXPECT_THAT(fetchArchive(), Contains("HTTP_FINISH_EVENT/19.2.zip"));
  EXPECT_EQ(updated("large").size(), 1U << 20U);
}

TEST_F(DownloadTest, OldPartsAreRemoved) {
  engine::Files& files = engine::files();
  files.createDirectory(downloads_);
  files.write(downloads_ + "old.zip", "part");
  files.write(downloads_ + "new.zip", "part");
  // Only the time of old.zip is set back, by eight days; new.zip keeps the time at which it was
  // just written.
  std::filesystem::last_write_time(downloads_ + "old.zip",
                                   std::filesystem::file_time_type::clock::now() - std::chrono::days(8));
  Download::removeOld();
  EXPECT_FALSE(files.exists(downloads_ + "old.zip"));
  EXPECT_TRUE(files.exists(downloads_ + "new.zip"));
}

TEST_F(DownloadTest, APackageGoesOnWhereItWasCutOff) {
  const std::string target = engine::files().getWritablePath() + "new.apk";
  // The part lies under the package's name but with the ending .zip; the size check at the end of
  // this test reads it there.
  const std::string part = downloads_ + "game.zip";
  engine::files().createDirectory(downloads_);
  const DownloadRequest request{.url = url(kPackage), .target = target, .resume = true};
  const std::map<std::string, std::string> before = {
      {"nothing", ""},
      {"a part", package_.substr(0, 30'000)},
      {"the whole", package_},
      {"too much", package_ + "more"},
      {"a part of another", std::string(500, 'x')},
      {"another of the same size", std::string(package_.size(), 'x')},
  };
  // Whatever the part held, the target must end up as the true package. The two cases made of x
  // show that neither a part's presence nor its right size proves that it belongs to this package.
  for (const auto& [name, content] : before) {
    // Otherwise the file from the round before could pass for this round's result.
    engine::files().remove(target);
    engine::files().write(part, content);
    EXPECT_THAT(fetch(request), ElementsAre("HTTP_FINISH_EVENT/game.apk")) << name;
    EXPECT_EQ(engine::files().read(target), package_) << name;
    EXPECT_TRUE(isAuthentic(target));
  }
  engine::files().write(target, "changed");
  EXPECT_FALSE(isAuthentic(target));

  // The connection ends after 40,000 bytes. The download fails, but the part keeps exactly these
  // bytes for a later request to go on from.
  maker_.behaviours[kPackage].cut = 40'000;
  EXPECT_THAT(fetch(request), ElementsAre("HTTP_FAIL_EVENT/game.apk"));
  EXPECT_EQ(engine::files().getSize(part), 40'000);
}

TEST_F(DownloadTest, OneAfterAnotherAndPackagesLast) {
  // The late answer keeps the package under way while the archives are asked for.
  maker_.behaviours[kPackage].delay = 0.5;
  Game->httpCom->requestUpdatePkg(
      {.url = url(kPackage), .target = engine::files().getWritablePath() + "new.apk", .resume = true});
  game_.engine.play(0.5, 0.05);
  Game->httpCom->requestUpdatePkg({.url = url(kArchive)});
  // Asking twice for the same address must give one download, hence a single pair of events for
  // the archive below.
  Game->httpCom->requestUpdatePkg({.url = url(kArchive)});
  game_.engine.play(3, 0.05);
  EXPECT_THAT(heard_, ElementsAre("HTTP_UNZIP_EVENT/19.2.zip", "HTTP_FINISH_EVENT/19.2.zip",
                                  "HTTP_FINISH_EVENT/game.apk"));
  // The queue waits until somebody has made use of the package.
  Game->httpCom->requestUpdatePkg({.url = url(kArchive)});
  // Forgets the events so far; the archive requested just before must then stay unheard for a
  // whole second.
  heard_.clear();
  game_.engine.play(1, 0.05);
  EXPECT_THAT(heard_, IsEmpty());
  // Lets the queue go on with the waiting archive; it need not be requested again.
  Game->httpCom->prepareNewDownload();
  game_.engine.play(1, 0.05);
  EXPECT_THAT(heard_, Contains("HTTP_FINISH_EVENT/19.2.zip"));
}

TEST_F(DownloadTest, AServerThatFallsSilentEndsTheDownload) {
  maker_.behaviours[kArchive].silent = true;
  EXPECT_THAT(fetchArchive(), IsEmpty());
  // Nothing was heard in the first second; the failure has to come within these thirty.
  game_.engine.play(30, 0.5);
  EXPECT_THAT(heard_, ElementsAre("HTTP_FAIL_EVENT/19.2.zip"));
}

TEST_F(DownloadTest, AddressesNameFilesThatMayBeHere) {
  // Query and fragment are cut off. An empty result refuses the address: names with a leading dot,
  // an escaped slash or a space, and addresses without a name.
  const std::map<std::string, std::string> names = {
      {"http://host/a/19.2_b-1.zip?time=1#x", "19.2_b-1.zip"},
      {"http://host/.profile", ""},
      {"http://host/..", ""},
      {"http://host/a%2Fb.zip", ""},
      {"http://host/a b.zip", ""},
      {"http://host/", ""},
      {"", ""},
  };
  for (const auto& [address, name] : names) EXPECT_EQ(Download::getFileName(address), name) << address;
}

}  // namespace
