/*
 * Saves the world as a checksum followed by packed bytes, in two files that take turns by the
 * parity of a rising number. Reading takes the whole file with the higher number, and the next
 * write then goes to the other one. Packing and writing run on the worker with a copy of the
 * world, while the bookkeeping stays in write and finish, with one write under way at a time.
 */
#include "server/WorldFile.h"

#include <fmt/format.h>

#include <chrono>
#include <filesystem>
#include <thread>
#include <utility>

#include "engine/Engine.h"
#include "engine/core/Crypto.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/system/FileWriter.h"
#include "engine/system/Files.h"
#include "engine/system/Worker.h"

namespace server {
namespace {

namespace fs = std::filesystem;

/// What stands in a file, behind its own sum.
struct Numbered {
  std::int64_t number = 0;  // rises with each
  KeptWorld world;
};
KEPT(Numbered, number, world)

constexpr std::size_t kSumSize = 64;

/// Answers what went wrong. Runs beside the main thread.
std::string store(const std::string& path, const Numbered& world) {
  // The old file is replaced only after the new one has been finished without an error, so a
  // failure leaves it as it was.
  const std::string fresh = path + ".new";
  const std::string bytes = pack(world);
  engine::FileWriter file(fresh);
  file.write(engine::sha256(bytes));
  file.write(bytes);
  std::error_code error = file.finish();
  if (!error) fs::rename(fresh, path, error);
  if (!error) return {};
  std::error_code ignored;
  fs::remove(fresh, ignored);
  return error.message();
}

Numbered load(std::string_view content) {
  // Content shorter than a sum leaves no bytes here and fails the comparison below.
  const std::string_view bytes = content.substr(std::min(kSumSize, content.size()));
  if (content.substr(0, kSumSize) != engine::sha256(bytes)) throw std::runtime_error("its sum is wrong");
  Numbered world;
  unpack(bytes, world);
  return world;
}

/// Clients keep things by the numbers of their players, so each world has others.
int drawFirstId() {
  constexpr int kNumbers = 1000;  // that a world has for itself
  // A draw of 123 gives 123001, and the next world's numbers begin at 124001.
  return static_cast<int>(engine::randomSource().whole(100, 9999)) * kNumbers + 1;
}

}  // namespace

WorldFile::WorldFile(std::string folder) : folder_(std::move(folder)), lock_(folder_) {}

std::string WorldFile::pathOf(std::int64_t number) const {
  return fmt::format("{}/{}.world", folder_, number % 2 == 0 ? "even" : "odd");
}

KeptWorld WorldFile::read() {
  number_ = 0;
  last_ = {};
  for (const std::int64_t turn : {0, 1}) {
    const std::string path = pathOf(turn);
    if (!fs::exists(path)) continue;
    std::string content;
    if (const std::error_code error = engine::readFile(path, content)) throw std::system_error(error, path);
    try {
      Numbered found = load(content);
      // With 8 in one file and 7 in the other, 8 wins and the next write, 9, replaces 7.
      if (found.number > number_) std::tie(number_, last_) = std::tie(found.number, found.world);
    } catch (const std::exception& problem) {
      engine::printRelease("%s: %s", path, problem.what());
      engine::files().setAside(path);
    }
  }
  if (number_ == 0) last_.firstId = drawFirstId();
  return last_;
}

void WorldFile::write(const KeptWorld& world) {
  if (isWriting_) {
    // Only the newest waits; one that waited before is dropped.
    next_ = world;
    return;
  }
  if (world.isLike(last_)) return;
  isWriting_ = true;
  last_ = world;
  // The number rises only on success, so another try after a failure goes to the same file and
  // spares the good one.
  const auto work = [path = pathOf(number_ + 1), all = Numbered{number_ + 1, world}] {
    return store(path, all);
  };
  engine::worker().run(work, {this, [this](const std::string& problem) { finish(problem); }});
}

void WorldFile::finish(const std::string& problem) {
  isWriting_ = false;
  if (problem.empty()) {
    ++number_;
  } else {
    last_ = {};  // tries again
    // A problem that repeats is printed once.
    if (problem != problem_) engine::printRelease("The world can't be written to %s: %s", folder_, problem);
  }
  problem_ = problem;
  if (const auto next = std::exchange(next_, {})) write(*next);
}

void WorldFile::writeLast(const KeptWorld& world) {
  write(world);
  // Finish starts a waiting write before it returns, so the loop sees that one through as well.
  while (isWriting_) {
    engine::worker().poll();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

}  // namespace server
