/*
 * Checks lookup along search paths, reading, writing, moving and the locking of folders on the
 * real file system. The tests use a Files object of their own, with resources and data in two
 * folders below the engine's writable path. Relative names are looked up in the search paths,
 * while full paths name one place.
 */
#include "engine/core/Guard.h"
#include "engine/system/Files.h"
#include "engine/system/FolderLock.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using ::testing::Optional;

class FilesTest : public ::testing::Test {
 protected:
  TestEngine engine_;
  std::string folder_ = engine::files().getWritablePath();
  Files files_{folder_ + "res", folder_ + "data"};
};

TEST_F(FilesTest, TheFrontmostSearchPathWins) {
  const std::string update = files_.getWritablePath() + "update/res/";
  files_.createDirectory(folder_ + "res/ui");
  files_.createDirectory(update + "ui");
  files_.write(folder_ + "res/ui/a.xml", "installed");
  files_.addSearchPathInFront(update);
  EXPECT_THAT(files_.read("ui/a.xml"), Optional(std::string("installed")));

  // The cached answer doesn't hide a file that comes later, nor keep one that goes.
  files_.write(update + "ui/a.xml", "updated");
  EXPECT_THAT(files_.read("ui/a.xml"), Optional(std::string("updated")));
  // Removes the folder with what is in it, so the lookup has to fall back to the installed file.
  files_.remove(update);
  EXPECT_THAT(files_.read("ui/a.xml"), Optional(std::string("installed")));
  EXPECT_TRUE(files_.exists("ui"));
}

TEST_F(FilesTest, WhatIsNoFileCantBeRead) {
  // A folder of that name exists, yet it has neither content nor size to give.
  files_.createDirectory(folder_ + "res/folder");
  for (const char* name : {"", "absent", "folder", "/absent"}) {
    EXPECT_EQ(files_.read(name), std::nullopt) << name;
    EXPECT_EQ(files_.getSize(name), std::nullopt) << name;
  }
}

TEST_F(FilesTest, AFailedWriteKeepsTheOldFile) {
  const std::string path = files_.getWritablePath() + "a";
  ASSERT_TRUE(files_.write(path, "old"));
  // New content goes to this name first and replaces the old file only when complete, so a failure
  // here leaves the old one whole.
  files_.createDirectory(path + ".new");  // in the way of the new content
  EXPECT_FALSE(files_.write(path, "new"));
  EXPECT_THAT(files_.read(path), Optional(std::string("old")));
  EXPECT_FALSE(files_.write(files_.getWritablePath() + "no folder/a", "new"));
}

TEST_F(FilesTest, AFolderIsLockedForOneAtATime) {
  const std::string folder = folder_ + "new/data";
  {
    // The folder doesn't exist yet. The lock holds even against a second one in the same process,
    // and ends with its scope.
    const FolderLock lock(folder);
    EXPECT_THROW(FolderLock second(folder), Error);
  }
  EXPECT_NO_THROW(FolderLock next(folder));
  EXPECT_NO_THROW(FolderLock unwritable("/proc/self"));
}

TEST_F(FilesTest, MovesFilesToOtherDisks) {
  // On Linux this is usually a file system of its own, where a plain rename fails and the content
  // has to be copied.
  const std::string there = "/dev/shm/qingya-moved";
  files_.write(folder_ + "here", "new");
  EXPECT_TRUE(files_.rename(folder_ + "here", there));
  EXPECT_THAT(files_.read(there), Optional(std::string("new")));
  EXPECT_FALSE(files_.exists(folder_ + "here"));
  // The file lies outside the test's folder, so it is removed by hand.
  files_.remove(there);
}

}  // namespace
}  // namespace engine
