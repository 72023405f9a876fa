/*
 * Measures a long list that scrolls and the layout of rich chat messages. The list is measured
 * over whole frames through measureFrames, the messages only by the time that it takes to create
 * them. For the list, a layout is written to the writable folder and loaded from there like any
 * other.
 */
#include <fmt/format.h>

#include <numeric>
#include <vector>

#include "GameClass.h"
#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "util/RichTextUtil.h"
#include "util/component/RecordList.h"

using namespace engine;

namespace {

/// Rows with a picture, a button and words of their own, a new one in almost every frame.
void measureScrolling() {
  constexpr int kRows = 5000;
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
  // Must come before the layout is loaded: ui/List.xml lies in the writable folder, which is
  // searched first from now on.
  files().addSearchPathInFront(folder);
  std::vector<int> numbers(kRows);
  // The rows' data are just their ranks, 1 to 5000; fill makes both texts from them.
  std::iota(numbers.begin(), numbers.end(), 1);

  const auto scene = std::make_shared<Scene>();
  const auto root = layouts().load("ui/List.xml");
  scene->addChild(root);
  director().replaceScene(scene);
  auto& view = get<ScrollView>(*root, "list");
  // Runs for a row with the number that it is to show. The second text falls as the rank grows:
  // rank 1 gets 8,999,999.
  const auto fill = [](Widget& row, int number) {
    get<Text>(row, "txtName").setString(fmt::format("第{}名", number));
    get<Text>(row, "txtTip").setString(fmt::format("战力 {}", 9'000'000 - number));
  };
  // The list tells how many row widgets there are, for the figure's name. The name is put together
  // before the first measured frame, so it's the count at the start.
  const auto& list = showList(view, get<Widget>(*root, "row"), numbers, {&view, fill});
  measureFrames(fmt::format("scrolling a list of {} rows, {} of which exist", kRows, list.getItems().size()),
                [&view] {
                  // A row is 96 high, so steps of 80 bring a new one in most frames. 330 frames go
                  // 26,400 far, of at least 480,000 for all rows: the end isn't reached.
                  view.jumpTo(view.getOffset() + Vec2{0, 80});
                });
}

/// Chat lines with colours, links and emojis.
void measureRichMessages() {
  constexpr int kMessages = 1000;
  const auto scene = std::make_shared<Scene>();
  director().replaceScene(scene);
  // No frame is played until the time is printed, so drawing isn't in it, but making the bubbles
  // is.
  const double start = wallTime();
  for (int i = 0; i < kMessages; ++i) {
    const auto bubble = std::make_shared<Panel>();
    bubble->setContentSize({400, 40});
    scene->addChild(bubble);
    // The number in the text makes each message different from the others.
    const RichMessage message{
        .content = fmt::format("[1]在第{}关得了[2]，诸位道友同喜[012]，改日山门一叙[003]", i),
        .richtext_type = E_CONTENT_TYPE::CONTENT_FOR_CHAT,
        .param = {{E_CONTENT_TYPE::PLAYER_NAME, {"云海听松", 10'000'123}}, {E_CONTENT_TYPE::TOOL, {10001}}}};
    Game->richTextUtil->createByParams(*bubble, message);
  }
  fmt::print("rich messages: {:.3f} ms to lay one out\n", (wallTime() - start) * 1000 / kMessages);
}

}  // namespace

void measureLists() {
  measureScrolling();
  measureRichMessages();
}
