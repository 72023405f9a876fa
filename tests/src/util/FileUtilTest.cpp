/*
 * Checks the renaming of finished downloads and the making of folders on different platforms.
 */
#include "engine/system/Files.h"
#include "support/TestEngine.h"
#include "util/common_util/FileUtil.h"

namespace {

TEST(FileUtil, MovesAFinishedDownloadToItsPlace) {
  TestEngine engine;
  engine::Files& files = engine::files();
  const std::string path = files.getWritablePath() + "a.zip";
  files.write(path, "old");
  // Takes the temporary name and drops its ending. Without a source it fails, and a name without
  // .tmp is refused below.
  EXPECT_FALSE(common_util::renameFile(path + ".tmp"));
  files.write(path + ".tmp", "new");
  EXPECT_TRUE(common_util::renameFile(path + ".tmp"));
  EXPECT_EQ(files.read(path), "new");
  EXPECT_FALSE(files.exists(path + ".tmp"));
  EXPECT_FALSE(common_util::renameFile(path));
}

TEST(FileUtil, PhonesMakeFoldersThemselves) {
  TestEngine engine;
  const std::string folder = engine::files().getWritablePath() + "a/b";
  engine.phone().platform = "android";
  EXPECT_FALSE(common_util::checkDirNew(folder));
  EXPECT_EQ(engine.phone().calls.size(), 1);
  engine.phone().platform = "windows";
  // The first call makes the folder but answers false; the second finds it there and answers true.
  // On android the phone is called instead.
  EXPECT_FALSE(common_util::checkDirNew(folder));
  EXPECT_TRUE(common_util::checkDirNew(folder));
}

}  // namespace
