// Prints one figure a line: what the engine and the client cost on this machine. With GALLIUM_NOOP=1 Mesa
// draws nothing, and our own cost stands alone.

#include <GLES2/gl2.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <ctime>
#include <fstream>
#include <functional>
#include <numeric>

#include "Client.h"
#include "Settings.h"
#include "data/ConfigCom.h"
#include "engine/Engine.h"
#include "engine/anim/Skeleton.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Files.h"
#include "engine/system/SdlScreen.h"
#include "engine/text/Fonts.h"
#include "engine/text/Label.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Protocol.h"
#include "util/component/RecordList.h"

using namespace engine;

namespace {

constexpr int kWarmUp = 30;
constexpr int kFrames = 300;
constexpr int kSprites = 5000;
constexpr int kLabels = 1000;

// Adds up the work of all threads and leaves out waiting, so it can be more than the wall time as
// well as less.
double processorTime() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

/// A frame's cost once the scene has settled.
void measure(const std::string& name, Engine& engine, const std::function<void()>& change) {
  double wall = 0;
  double processor = 0;
  for (int i = 0; i < kWarmUp + kFrames; ++i) {
    if (i == kWarmUp) {
      wall = deviceClock().steady();
      processor = processorTime();
    }
    change();
    engine.frame(1.0 / 60);
    // Waits until the picture is drawn; otherwise part of the work would fall into a later frame,
    // or after the last reading of the clock.
    glFinish();
  }
  // Seconds over 300 frames become milliseconds for one: 1.5 s gives 1.5 * 1000 / 300 = 5 ms.
  fmt::print("{}: {:.3f} ms a frame, {:.3f} ms of processor time\n", name,
             (deviceClock().steady() - wall) * 1000 / kFrames,
             (processorTime() - processor) * 1000 / kFrames);
}

/// Sixteen pictures in one texture.
std::vector<Picture> makeAtlas() {
  const auto texture = std::make_shared<Texture>(128, 128);
  std::vector<std::uint8_t> pixels(std::size_t{128} * 128 * 4, 200);
  texture->update(0, 0, 128, 128, pixels.data());
  std::vector<Picture> pictures;
  for (int i = 0; i < 16; ++i) {
    // Four by four cells of 32 pixels: picture 6 lies at x = 2 * 32 = 64, y = 1 * 32 = 32.
    pictures.push_back({texture, {static_cast<float>(i % 4 * 32), static_cast<float>(i / 4 * 32), 32, 32}});
  }
  return pictures;
}

float chance(double low, double high) { return static_cast<float>(randomSource().real(low, high)); }

void measureSprites(Engine& engine, float size, bool moving) {
  const auto scene = std::make_shared<Scene>();
  const auto atlas = makeAtlas();
  std::vector<std::shared_ptr<Sprite>> sprites;
  for (std::size_t i = 0; i < kSprites; ++i) {
    // Neighbours differ in their picture but share the texture, so no change of texture is needed
    // between them.
    auto sprite = std::make_shared<Sprite>(atlas[i % atlas.size()]);
    sprite->setContentSize({size, size});
    sprite->setPosition({chance(0, 640), chance(0, 1136)});
    scene->addChild(sprite);
    sprites.push_back(std::move(sprite));
  }
  director().replaceScene(scene);
  int step = 0;
  // Moves each sprite in each frame, so that none stays as it was drawn last. The lambda refers to
  // locals, which outlive it because measure runs all its frames before it returns.
  const auto move = [&] {
    ++step;
    for (std::size_t i = 0; i < sprites.size(); ++i) {
      Sprite& sprite = *sprites[i];
      const Vec2 place = sprite.getPosition();
      sprite.setPosition({place.x > 640 ? 0 : place.x + 1, place.y});
      sprite.setRotation(static_cast<float>(step + static_cast<int>(i)));
      // The casts wrap at 256: step 300 gives 44.
      sprite.setColor({static_cast<std::uint8_t>(step), static_cast<std::uint8_t>(i), 255});
    }
  };
  // Still sprites get an empty change, which leaves the engine's own cost for a scene that stays
  // the same.
  measure(
      fmt::format("{} {} sprites of {} pixels", kSprites, moving ? "moving" : "still", size), engine,
      moving ? std::function<void()>(move) : [] {});
}

void measureLabels(Engine& engine) {
  const auto scene = std::make_shared<Scene>();
  std::vector<std::shared_ptr<Label>> labels;
  for (int i = 0; i < kLabels; ++i) {
    auto label = std::make_shared<Label>("", TextStyle{.size = 20});
    label->setPosition({chance(0, 540), chance(0, 1100)});
    scene->addChild(label);
    labels.push_back(std::move(label));
  }
  director().replaceScene(scene);
  // 330 frames of 1000 labels count up to 10,330,000, so each text is new and yet keeps its eight
  // digits.
  int number = 10'000'000;
  measure(fmt::format("{} changing labels", kLabels), engine, [&] {
    for (const auto& label : labels) label->setString(std::to_string(++number));
  });
}

/// Companions that stand and breathe, on the screen and then also far outside it.
void measureFigures(Engine& engine) {
  constexpr int kModels = 12;
  constexpr int kFigures = 48;
  constexpr int kUnseen = 2000;
  const auto scene = std::make_shared<Scene>();
  const double start = deviceClock().steady();
  // Loads the twelve models before any figure uses them, so that this time is loading alone and
  // stays out of the frames below.
  for (int i = 0; i < kModels; ++i) skeletons().load(fmt::format("battle/model/{}/skeleton", 2201 + i));
  fmt::print("figures: {:.1f} ms to load one\n", (deviceClock().steady() - start) * 1000 / kModels);
  const auto add = [&scene](int number, Vec2 place) {
    const auto data = skeletons().load(fmt::format("battle/model/{}/skeleton", 2201 + number % kModels));
    const auto figure = std::make_shared<Skeleton>(data, 0.25F);
    figure->setAnimation("idle", true);
    figure->setPosition(place);
    scene->addChild(figure);
  };
  for (int i = 0; i < kFigures; ++i)
    add(i, {static_cast<float>(i % 8 * 80 + 40), static_cast<float>(i / 8 * 180)});
  director().replaceScene(scene);
  measure(fmt::format("{} figures", kFigures), engine, [] {});
  // These join the scene that is already running. They start at x = 5000, far right of the screen,
  // so what they add to the previous result is the cost of unseen figures.
  for (int i = 0; i < kUnseen; ++i) add(i, {chance(5000, 9000), chance(0, 9000)});
  measure(fmt::format("{} figures and {} outside the screen", kFigures, kUnseen), engine, [] {});
}

/// Rows with a picture, a button and words of their own, a new one in almost every frame.
void measureList(Engine& engine) {
  constexpr int kRows = 5000;
  // The layout goes into the writable folder, and the search path lets ui/List.xml be found there,
  // so both steps must come before the load.
  const std::string folder = files().getWritablePath();
  files().createDirectory(folder + "ui");
  files().write(folder + "ui/List.xml", R"(<panel width="640" height="1136">
    <scroll name="list" width="640" height="1136"/>
    <panel name="row" style="row" width="600" height="96">
      <image src="gameres/pieces/cell-purple.png" cut="24" room="8" width="72" height="72" left="12" top="12"/>
      <text name="txtName" style="heading" left="100" top="14"/>
      <text name="txtTip" style="note" left="100" top="54"/>
      <button style="smallPrimary" text="前往" width="104" right="12" top="24"/>
    </panel>
  </panel>)");
  files().addSearchPathInFront(folder);
  std::vector<int> numbers(kRows);
  std::iota(numbers.begin(), numbers.end(), 1);

  const auto scene = std::make_shared<Scene>();
  const auto root = layouts().load("ui/List.xml");
  scene->addChild(root);
  director().replaceScene(scene);
  auto& view = get<ScrollView>(*root, "list");
  const auto fill = [](Widget& row, int number) {
    get<Text>(row, "txtName").setString(fmt::format("第{}名", number));
    get<Text>(row, "txtTip").setString(fmt::format("战力 {}", 9'000'000 - number));
  };
  const auto& list = showList(view, get<Widget>(*root, "row"), numbers, {&view, fill});
  measure(fmt::format("scrolling a list of {} rows, {} of which exist", kRows, list.getItems().size()),
          engine, [&view] {
            // Rows are 96 high, so 80 a frame brings a new one in about five of six frames. The
            // 330 frames go down 26,400, far from the end of 5000 * 96 = 480,000.
            view.jumpTo(view.getOffset() + Vec2{0, 80});
          });
}

/// A leaderboard page of 20 players, from bytes to record.
void measureMessages() {
  constexpr int kMessages = 20'000;
  protocol.load(files());
  const Value player = Value::record({{"id", 10'000'123},
                                      {"name", "青崖"},
                                      {"nick", "云海听松"},
                                      {"value", 98'765},
                                      {"subvalue", 3},
                                      {"rank", 1}});
  const Value page = Value::record({{"info", Value::List(20, player)}});
  // Encoded once and before the clock starts, so that only reading and decoding are timed.
  const std::string bytes = Frame{1, 0, protocol.encode("s2c_activity_rank", page)}.toBytes();
  FrameReader reader;
  const double start = deviceClock().steady();
  for (int i = 0; i < kMessages; ++i) {
    reader.add(bytes);
    // Each add brings one whole frame, so next() has exactly one to give.
    protocol.decode("s2c_activity_rank", reader.next()->payload);
  }
  fmt::print("messages: {:.0f} decoded a second\n", kMessages / (deviceClock().steady() - start));
}

double residentMegabytes() {
  long total = 0;
  long resident = 0;
  // statm counts in pages and puts the total size before the resident one; total is read only to
  // get past it.
  std::ifstream("/proc/self/statm") >> total >> resident;
  return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

/// The client itself, from the moment at which the program began.
void measureStart(Engine& engine, double begin) {
  settings().load(files().getFullPath("settings.json"));
  // The client goes at the end of this function, so what is measured later runs without it.
  Client client;
  client.start();
  engine.frame(1.0 / 60);
  glFinish();
  fmt::print("start: {:.0f} ms until the logo shows\n", (deviceClock().steady() - begin) * 1000);
  fmt::print("memory: {:.0f} MB resident with the logo\n", residentMegabytes());
}

std::size_t allocatedBytes() {
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks are mapped on their own and appear only in hblkhd; without it they would be
  // missing from the sum.
  return heap.uordblks + heap.hblkhd;
}

void measureTables() {
  const std::size_t before = allocatedBytes();
  const double start = deviceClock().steady();
  ConfigCom::InitAll();
  fmt::print("tables: {:.0f} ms to load all, which hold {:.1f} MB\n", (deviceClock().steady() - start) * 1000,
             static_cast<double>(allocatedBytes() - before) / (1 << 20));
}

}  // namespace

int main() {
  // Taken before platform, screen and engine are made, so that their setup counts as part of the
  // start.
  const double begin = SystemClock().steady();
  Platform platform = makeDevicePlatform({.data = "/tmp/qingya-benchmark/", .sound = false});
  platform.screen = std::make_unique<SdlScreen>("benchmark", Size{640, 1136}, false);
  Engine engine(std::move(platform));
  // Must come first, as whatever ran before it would be added to the start time and the memory.
  measureStart(engine, begin);
  measureTables();
  // The labels of measureLabels give a size but no font, and so depend on this default.
  fonts().setDefaults({"gameres/fonts/gamefont.ttf"});
  measureMessages();
  measureSprites(engine, 32, true);
  // The same number of sprites with 1/256 of the area, 2 * 2 against 32 * 32: the difference to
  // the line above shows what filling pixels costs.
  measureSprites(engine, 2, true);
  measureLabels(engine);
  measureFigures(engine);
  measureList(engine);
  // To be held against the first sprite figure, which moves as many of the same size.
  measureSprites(engine, 32, false);
}
