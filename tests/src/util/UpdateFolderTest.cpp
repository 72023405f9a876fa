/*
 * Checks how an update gets from a signed archive into the folder that the client reads, and what
 * a start does with whatever an interruption or damage left behind. An archive is unpacked aside,
 * made ready and then moved in; recover() finishes or drops what it finds. The tests build these
 * states by hand in folders next to each other under the writable path, and then look at which
 * files and which version remain.
 */
#include <filesystem>

#include "ClientVersion.h"
#include "engine/system/Files.h"
#include "server/Downloads.h"
#include "support/TestEngine.h"
#include "util/FileDescription.h"
#include "util/UpdateFolder.h"

namespace {

using Contents = std::map<std::string, std::string>;

class UpdateFolderTest : public ::testing::Test {
 protected:
  // The update folder is searched first, so its files hide those of the same name that came with
  // the app.
  UpdateFolderTest() { files_.addSearchPathInFront(getUpdatePath()); }
  /// What a download does once the archive has come.
  bool install(const Contents& files, const std::string& version = "100.1") {
    const std::string archive = data_ + version + ".zip";
    server::Downloads maker;
    // The maker's own code packs and signs the files, so the description read below is one that
    // the client accepts.
    maker.putUpdate("/a.zip", files, version);
    files_.write(archive, maker.answer({.path = "/a.zip"})->body);
    const auto description = FileDescription::read(maker.answer({.path = "/a.zip.sig"})->body);
    EXPECT_EQ(UpdateFolder::unpack(archive, *description, UpdateFolder::getUnpackPath()), "");
    return UpdateFolder::moveIn();
  }
  void put(const std::string& path, const std::string& content) {
    // The folders above the file are made first, so a test can name any path.
    files_.createDirectory(std::filesystem::path(data_ + path).parent_path());
    files_.write(data_ + path, content);
  }
  /// A folder in which nothing can be made, as on a disk without any room.
  void fill(const std::string& folder) {
    files_.remove(data_ + folder);
    // The link leads into a folder of the kernel, where no file can be created whatever rights the
    // test runs with.
    std::filesystem::create_directory_symlink("/proc/self", data_ + folder);
  }
  std::string read(const std::string& path) const { return files_.read(data_ + path).value_or(""); }
  /// Nothing is left of an update, and nothing is begun.
  bool isClean() const {
    for (const char* name :
         {"update/Version.txt", "update/res/a.txt", "update.part", "update.ready", "update.dropped"}) {
      if (files_.exists(data_ + name)) return false;
    }
    return true;
  }

  TestEngine engine_;
  engine::Files& files_ = engine::files();
  const std::string data_ = files_.getWritablePath();
};

TEST_F(UpdateFolderTest, AnInterruptedMoveIsFinished) {
  put("update/old.txt", "old");
  put("update/folder/a.txt", "a");
  put("update/file", "a");
  // An update.ready folder means that unpacking was complete, so the move can go on from here. The
  // three entries cover a file over a file, a file over a folder and a folder over a file.
  put("update.ready/old.txt", "newer");
  put("update.ready/folder", "now a file");
  put("update.ready/file/b.txt", "now a folder");
  // An update.part folder may hold half an archive, so it is thrown away and never moved in.
  put("update.part/half", "half");
  UpdateFolder::recover();
  EXPECT_EQ(read("update/old.txt"), "newer");
  EXPECT_EQ(read("update/folder"), "now a file");
  EXPECT_EQ(read("update/file/b.txt"), "now a folder");
  EXPECT_FALSE(files_.exists(data_ + "update/half"));
  EXPECT_FALSE(files_.exists(data_ + "update.part"));
  EXPECT_FALSE(files_.exists(data_ + "update.ready"));
}

TEST_F(UpdateFolderTest, AnInterruptedRemovalIsFinished) {
  // An update.dropped folder means that a removal had begun. It outweighs update.ready, which
  // would otherwise bring back a part of what was being removed.
  put("update.dropped/res/a.txt", "broken");
  put("update.ready/Version.txt", "\"100.1\"");  // the rest of a move that couldn't be finished
  UpdateFolder::recover();
  EXPECT_TRUE(isClean());
}

TEST_F(UpdateFolderTest, AnUpdateThatNeverGotReadyTakesNothing) {
  install({{"Version.txt", "\"100.1\""}, {"place", "a file"}});
  // The second update needs the folder res/ui, which can't be made now. The move has to fail
  // before it touches "place", which it would turn from a file into a folder.
  fill("update/res");
  const Contents second{{"Version.txt", "\"100.2\""}, {"place/b.txt", "b"}, {"res/ui/a.xml", "a"}};
  EXPECT_FALSE(install(second, "100.2"));
  EXPECT_EQ(read("update/place"), "a file");
  // With the obstacle gone the same update goes in, so the failed try has left nothing that stands
  // in its way.
  files_.remove(data_ + "update/res");
  EXPECT_TRUE(install(second, "100.2"));
  EXPECT_EQ(read("update/place/b.txt"), "b");
}

TEST_F(UpdateFolderTest, AFullDiskLeavesNoMixture) {
  const Contents files{{"Version.txt", "\"100.2\""}, {"old.txt", "newer"}, {"res/ui/a.xml", "a"}};
  install({{"Version.txt", "\"100.1\""}, {"old.txt", "old"}});
  fill("update/res");
  EXPECT_FALSE(install(files, "100.2"));
  EXPECT_EQ(read("update/old.txt"), "old");  // there was no room for the folders
  EXPECT_FALSE(files_.exists(data_ + "update.part"));

  put("update/res/../old.txt", "old");
  // This time the folder res is there already, so making folders succeeds and only moving a file
  // into it fails, when the move is under way. The version still reads 100.1 then.
  const Contents flat{{"Version.txt", "\"100.2\""}, {"old.txt", "newer"}, {"res/a.txt", "a"}};
  EXPECT_FALSE(install(flat, "100.2"));
  EXPECT_EQ(readUpdateVersion(), "100.1");
  UpdateFolder::recover();  // still in place only in part
  EXPECT_TRUE(isClean());
  EXPECT_TRUE(install(flat, "100.2"));
  EXPECT_EQ(readUpdateVersion(), "100.2");
}

TEST_F(UpdateFolderTest, WhatIsDamagedIsDroppedAsAWhole) {
  const Contents first{
      {"Version.txt", "\"100.1\""}, {"res/ui/a.xml", "a"}, {"res/ui/b.xml", "b"}, {"a.png", "a"}};
  const Contents second{{"Version.txt", "\"100.2\""}, {"res/ui/b.xml", "newer"}};
  // The flag tells whether the update survives the damage. A missing picture is tolerated, but a
  // missing or changed xml file costs the whole update. Files of the first update still count
  // after the second: a.xml is only in the first. For b.xml the second one's content counts, so
  // the former "b" is damage.
  const std::map<std::string, std::pair<bool, std::function<void()>>> cases = {
      {"nothing", {true, [] {}}},
      {"a picture that has gone", {true, [&] { files_.remove(data_ + "update/a.png"); }}},
      {"another content", {false, [&] { put("update/res/ui/a.xml", "x"); }}},
      {"a shorter file", {false, [&] { put("update/res/ui/b.xml", ""); }}},
      {"a file that has gone", {false, [&] { files_.remove(data_ + "update/res/ui/a.xml"); }}},
      {"what the former update had", {false, [&] { put("update/res/ui/b.xml", "b"); }}},
      {"another description", {false, [&] { put("update/signed/any", "{}\n0\n"); }}},
  };
  for (const auto& [name, damage] : cases) {
    // Both are installed anew for every case, since a dropped update leaves nothing and a kept one
    // still carries the last damage.
    install(first, "100.1");
    install(second, "100.2");
    damage.second();
    UpdateFolder::recover();
    EXPECT_EQ(readUpdateVersion(), damage.first ? "100.2" : ClientAppVersion) << name;
    EXPECT_EQ(isClean(), !damage.first) << name;
  }
}

TEST_F(UpdateFolderTest, WhatCantBeRemovedIsLeftOut) {
  install({{"Version.txt", "\"100.1\""}, {"res/ui/a.xml", "a"}});
  // The changed file makes recover() want to drop the update, and the link below keeps it from
  // doing so.
  put("update/res/ui/a.xml", "x");
  files_.rename(data_ + "update", data_ + "elsewhere");
  std::filesystem::create_directory_symlink(data_ + "elsewhere", data_ + "update");
  UpdateFolder::recover();
  EXPECT_TRUE(files_.exists(data_ + "update/Version.txt"));
  // A bare name is looked up in the search paths, so this shows that the update folder is no
  // longer among them, though its files still exist.
  EXPECT_FALSE(files_.exists("Version.txt"));
  EXPECT_EQ(readUpdateVersion(), ClientAppVersion);
}

TEST_F(UpdateFolderTest, AnUpdateOlderThanTheAppIsDropped) {
  for (const auto& [version, isKept] : std::map<std::string, bool>{{"19.1.1.0", false},
                                                                   {"9.9", false},
                                                                   {ClientAppVersion, true},
                                                                   {"19.1.1.10", true},
                                                                   {"100", true}}) {
    install({{"Version.txt", '"' + version + '"'}}, version);
    UpdateFolder::recover();
    EXPECT_EQ(files_.exists(data_ + "update/Version.txt"), isKept) << version;
  }
}

}  // namespace
