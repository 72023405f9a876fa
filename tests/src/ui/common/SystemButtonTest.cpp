/*
 * Binds a button to a system made for these tests and checks its lock, its red dot and what a tap
 * does. The system's entry works on the shared variables: it notes the pages opened and how often
 * it is asked for the number waiting. Changes arrive as dispatched events or as notified commands,
 * and the button shows the new number after play(). The fixture opens the system before each test,
 * and a test that wants the lock closes it again.
 */
#include "config/GameSystemConfig.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "engine/widgets/Text.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/common/SystemButton.h"

namespace {

using engine::Widget;

constexpr auto kType = E_SYSTEM_TYPE::QUICK_FIGHT;  // no feature leads there
constexpr int kReply = 99001;

// These lie outside the fixture because the entry below does too, and its functions use them.
int waiting = 0;
int counts = 0;
std::vector<int> opened;

// The changes are of two kinds, an event that is dispatched and the number of a reply that is
// notified.
const SystemEntry systemButtonTestSystem(kType, {.open = [](int page) { opened.push_back(page); },
                                                 .waiting =
                                                     [] {
                                                       ++counts;
                                                       return waiting;
                                                     },
                                                 .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE, kReply}});

/// A button with a red dot that has a number.
class SystemButtonTest : public PlayTest, public OnScreen {
 protected:
  SystemButtonTest() {
    // The variables outlive a test, so each one starts by resetting them.
    waiting = counts = 0;
    opened.clear();
    button_->setContentSize({64, 64});
    // bindSystem is given nothing but the button, so the parts must have their names and places
    // before it is called.
    dot_->setName("panRed");
    number_->setName("txt");
    lock_->setName("imgLock");
    dot_->addChild(number_);
    button_->addChild(dot_);
    button_->addChild(lock_);
    game_.enterScene().addChild(button_);
    setOpen(true);
  }

  void setOpen(bool open) {
    // Clearing leaves the system locked; the update that follows opens it.
    Game->gameSystemCom->clear();
    if (open) Game->gameSystemCom->onSystemStateUpdate();
  }

  std::shared_ptr<Widget> button_ = std::make_shared<Widget>();
  std::shared_ptr<Widget> dot_ = std::make_shared<Widget>();
  std::shared_ptr<engine::Text> number_ = std::make_shared<engine::Text>();
  std::shared_ptr<Widget> lock_ = std::make_shared<Widget>();
};

TEST_F(SystemButtonTest, ATapOpensTheSystemOrSaysWhatItTakes) {
  waiting = 3;
  setOpen(false);
  bindSystem(*button_, kType);
  EXPECT_TRUE(lock_->isVisible());
  // Three are waiting, but a locked system doesn't show its dot.
  EXPECT_FALSE(dot_->isVisible());
  tap(*button_);
  EXPECT_TRUE(isOpen("TipsView"));
  EXPECT_THAT(opened, testing::IsEmpty());

  setOpen(true);
  // There is no second bindSystem: the bound button notices the opening by itself.
  play();
  EXPECT_FALSE(lock_->isVisible());
  EXPECT_TRUE(dot_->isVisible());
  tap(*button_);
  EXPECT_THAT(opened, testing::ElementsAre(GameSystemConfig.page(GameSystemCom::getFirstId(kType))));
}

TEST_F(SystemButtonTest, CountsAnewOnceAFrameWhateverChanges) {
  bindSystem(*button_, kType);
  EXPECT_FALSE(dot_->isVisible());
  // NOTIFY_HUD isn't among the changes of the entry, but makes the button count as well.
  for (const auto& change : std::vector<std::function<void()>>{
           [] { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "mail"); },
           [] { Game->dispatchCustomEvent(GlobalEvent::ON_TOOL_UPDATE); },
           [] { Game->notify(kReply); },
       }) {
    ++waiting;
    counts = 0;
    change();
    // Made twice before the frame, to be counted once.
    change();
    play();
    EXPECT_EQ(counts, 1);
    EXPECT_EQ(number_->getString(), std::to_string(waiting));
  }
  counts = 0;
  // A number that waitingChangesOn doesn't name costs no count.
  Game->notify(kReply + 1);
  play();
  EXPECT_EQ(counts, 0);
}

TEST_F(SystemButtonTest, WhatTheHudIsToldWaitsWhileHeld) {
  bindSystem(*button_, kType);
  holdNotices(*button_, true);
  counts = 0;
  for (const char* key : {"mail", "task"}) Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, key);
  play();
  EXPECT_EQ(counts, 0);
  Game->notify(kReply);  // all others don't wait
  play();
  EXPECT_EQ(counts, 1);
  holdNotices(*button_, false);
  play();
  // The two notices held back lead to one count on release, which makes two with that of the
  // reply.
  EXPECT_EQ(counts, 2);
}

TEST_F(SystemButtonTest, AnEntryMayLeadToACertainPlace) {
  bool hasOpened = false;
  // The callback takes the place of the entry's own open function.
  bindSystem(*button_, kType, {this, [&] { hasOpened = true; }});
  tap(*button_);
  EXPECT_TRUE(hasOpened);
  EXPECT_THAT(opened, testing::IsEmpty());
}

}  // namespace
