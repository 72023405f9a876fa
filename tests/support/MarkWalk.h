#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "BuildSettings.h"
#include "support/TapTest.h"

class MarkTest;

/// How the red mark of a system is lit, in each way that there is, and tapped away again. Each type of system
/// whose `SystemEntry` counts what waits has one:
///
///     const MarkWalk mail(E_SYSTEM_TYPE::MAIL, [](MarkTest& he) {
///       he.enter();
///       he.clickOn("MailBox", "panMain/panFoot/btnTake");
///     });
class MarkWalk {
 public:
  using Walk = std::function<void(MarkTest& he)>;
  MarkWalk(int type, Walk walk);
  static std::map<int, Walk>& all();
};

/// Who follows the mark: somebody to whom nearly everything is open.
class MarkTest : public TapTest, public testing::WithParamInterface<int> {
 public:
  MarkTest();
  /// Some marks only show with other settings, which their walks choose.
  ~MarkTest() override { setUpBuild(); }

  /// What the system's entry counts.
  std::int64_t waiting() const;
  /// Something waits there: he goes in, as its button does.
  void enter();
  /// The tab, or another choice, with this tag.
  void choose(const char* screen, const char* tabs, int tag);
  /// The red marks that he sees.
  static std::multiset<std::string> visibleMarks();

  server::Player& player() { return server_.player(); }
  server::GameServer& server() { return *server_.operator->(); }
  using OnScreen::find;
  using OnScreen::isOpen;
  using OnScreen::row;
  using OnScreen::tap;
  using OnScreen::visitShown;
  using PlayTest::play;
  using TapTest::clickOn;
  using TapTest::closeNews;
  using TapTest::confirm;
  using TapTest::fightOut;
  using TapTest::setAmount;
  using TapTest::setPower;
  using TapTest::standAfter;
  using TapTest::until;
  using TapTest::untilOpen;
};
