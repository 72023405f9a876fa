/*
 * Keeps one walk for each system type and gives walks the steps they share: entering a system,
 * choosing a tab and listing the red marks on screen.
 */
#include "support/MarkWalk.h"

#include <algorithm>
#include <array>

#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Text.h"

// A second walk for the same type is dropped, since emplace keeps the first.
MarkWalk::MarkWalk(int type, Walk walk) { all().emplace(type, std::move(walk)); }

std::map<int, MarkWalk::Walk>& MarkWalk::all() {
  // Created on first use, so walks defined as globals in other sources can register in any order.
  static std::map<int, Walk> walks;
  return walks;
}

MarkTest::MarkTest() {
  constexpr int kFar = 200;
  standAfter(kFar);
  settleIn();
}

std::int64_t MarkTest::waiting() const { return systemKind(GetParam()).waiting(); }

void MarkTest::enter() {
  EXPECT_GT(waiting(), 0) << "nothing waits";
  Game->gameSystemCom->jump({GameSystemCom::getFirstId(GetParam()), 0});
  play(1);
}

void MarkTest::choose(const char* screen, const char* tabs, int tag) {
  for (const auto& child : find<engine::Widget>(screen, tabs).getChildren()) {
    if (child->getTag() == tag) return tap(dynamic_cast<engine::Widget&>(*child)), play(0.5);
  }
  throw engine::Error(std::string("no such choice in ") + screen);
}

std::multiset<std::string> MarkTest::visibleMarks() {
  constexpr std::array kNames{"badge", "dot", "imgRed", "panRed", "point"};
  std::multiset<std::string> marks;
  // A node "dot" under "panel" whose text reads 3 gives "panel/dot/ 3". The multiset keeps equal
  // paths apart, so rows with the same names still count separately.
  visitShown(*engine::director().getRunningScene(), [&](engine::Node& node) {
    if (std::ranges::count(kNames, node.getName()) == 0) return;
    const auto* const count = engine::find<engine::Text>(node, "txt");
    std::string path = count ? " " + count->getString() : "";
    for (const engine::Node* each = &node; each; each = each->getParent())
      path = each->getName() + "/" + path;
    marks.insert(path);
  });
  return marks;
}
