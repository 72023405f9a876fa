#include <gmock/gmock.h>

#include <filesystem>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/system/Files.h"
#include "engine/system/Worker.h"
#include "server/WorldFile.h"
#include "support/TemporaryFolder.h"
#include "support/TestEngine.h"

namespace {

using server::KeptWorld;
using server::WorldFile;

class WorldFileTest : public ::testing::Test {
 protected:
  /// A world at this time, with a state of its own.
  static KeptWorld at(double time) {
    return {.time = time, .states = {{"Clock", std::make_shared<std::string>(std::to_string(time))}}};
  }
  double read() { return WorldFile(world_).read().time; }
  std::string path(const std::string& name) const { return world_ + "/" + name; }

  TestEngine engine_;
  TemporaryFolder folder_;
  const std::string world_ = folder_.path() + "world";
};

TEST_F(WorldFileTest, TheLastWholeOneIsRead) {
  EXPECT_EQ(read(), 0);
  {
    WorldFile file(world_);
    EXPECT_THROW(WorldFile second(world_), engine::Error);
    for (const double time : {1, 2, 3}) file.writeLast(at(time));
  }
  EXPECT_EQ(read(), 3);

  // The third one is damaged, so the second one is taken.
  const std::string third = path("odd.world");
  std::string content = *engine::files().read(third);
  content[content.size() / 2] ^= 1;
  engine::files().write(third, content);
  EXPECT_EQ(read(), 2);
  EXPECT_TRUE(engine_.hasLogged(third));
  EXPECT_EQ(engine::files().read(third + ".broken"), content);

  engine::files().write(path("even.world"), "");
  EXPECT_EQ(read(), 0);
}

/// Such as a purchase.
TEST_F(WorldFileTest, WhatComesWhileAnotherOneIsWrittenFollows) {
  WorldFile file(world_);
  file.write(at(1));
  file.write(at(2));
  while (engine::worker().poll()) {
  }
  EXPECT_EQ(file.read().time, 2);
}

TEST_F(WorldFileTest, WhatCantBeWrittenIsWrittenLater) {
  WorldFile file(world_);
  file.writeLast(at(1));
  const std::string obstacle = path("even.world.new");
  std::filesystem::create_directory(obstacle);
  const KeptWorld second = at(2);
  file.writeLast(second);
  EXPECT_TRUE(engine_.hasLogged("can't be written"));
  std::filesystem::remove(obstacle);
  file.writeLast(second);
  EXPECT_EQ(file.read().time, 2);
}

/// It may be whole all the same, so nobody begins a new world in its place.
TEST_F(WorldFileTest, WhatCantBeReadStaysAsItIs) {
  WorldFile(world_).writeLast(at(1));
  std::filesystem::create_directory(path("even.world"));
  EXPECT_THROW(read(), std::system_error);
  std::filesystem::remove(path("even.world"));
  EXPECT_EQ(read(), 1);
}

/// Clients keep things by the numbers of their players.
TEST_F(WorldFileTest, EachNewWorldNumbersItsPlayersAnew) {
  const int first = WorldFile(world_).read().firstId;
  EXPECT_NE(WorldFile(world_).read().firstId, first);
}

}  // namespace
