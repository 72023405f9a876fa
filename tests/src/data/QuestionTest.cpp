/*
 * Checks that a question put through Game->tinyCom->ask is judged again when the player agrees.
 * The callbacks read the fixture's fields at the time they are called, so a test changes those
 * between offer() and agree() and counts in bought_ what was sent.
 */
#include "data/GameCom.h"
#include "data/Question.h"
#include "support/TapTest.h"
#include "types/AttrType.h"

namespace {

/// A thing with a price, about which the player is asked.
class QuestionTest : public TapTest {
 protected:
  void offer() {
    Game->tinyCom->ask(
        this, {.check = [this] { return canBuy_; },
               .holds = [this] { return isThere_; },
               .text = [this] { return std::to_string(price_) + "?"; },
               .cost =
                   [this] {
                     return std::vector<Triple>{{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, price_}};
                   },
               .send = [this] { ++bought_; }});
  }
  void agree() {
    clickOn("ModalDialog", "panel/btn2");
    play(0.5);
  }

  bool canBuy_ = true;
  bool isThere_ = true;
  double price_ = 10;
  int bought_ = 0;
};

TEST_F(QuestionTest, WhatThePlayerAgreesToIsLookedAtAgain) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1000);
  play(0.5);
  canBuy_ = false;
  offer();
  EXPECT_FALSE(isOpen("ModalDialog"));

  canBuy_ = true;
  offer();
  agree();
  EXPECT_EQ(bought_, 1);

  offer();
  price_ = 5;  // he won't mind
  agree();
  EXPECT_EQ(bought_, 2);

  offer();
  // 20 is more than the 10 he was shown, so nothing is sent and he is asked anew. The second
  // agree() then fails on canBuy_.
  price_ = 20;
  agree();
  EXPECT_EQ(bought_, 2);
  ASSERT_TRUE(isOpen("ModalDialog")) << "it has become dearer";
  canBuy_ = false;
  agree();
  EXPECT_EQ(bought_, 2);

  canBuy_ = true;
  offer();
  // When holds gives false the question is dropped: nothing is sent and no dialog stays.
  isThere_ = false;
  agree();
  EXPECT_EQ(bought_, 2);
  EXPECT_FALSE(isOpen("ModalDialog"));
}

}  // namespace
