/*
 * Plays the opening of a chest in a modal window: its gains come out one per tap, and one more tap
 * closes it. All of this runs through next, where shown_ counts the gains already out and
 * acceptsTaps_ shuts out taps while something is still entering. TaskCom::openSlgAwardBoxOpenAnim
 * is the way in.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/slgAward/ChestLook.h"
#include "ui/task/TaskCom.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

/// A chest opens, and each tap brings the next thing out of it.
class CCSlgAwardBoxOpenAnim : public UIer {
 public:
  CCSlgAwardBoxOpenAnim(int chest, std::vector<Triple> gains);

 private:
  void next();
  void showGain(const Triple& gain);
  void writeLeft(const char* key);
  void acceptTapsAfter(double seconds);

  int chest_;
  std::vector<Triple> gains_;
  std::size_t shown_ = 0;
  bool acceptsTaps_ = false;
  Vec2 place_;  // of the thing
  std::shared_ptr<Spine> casket_;
};

CCSlgAwardBoxOpenAnim::CCSlgAwardBoxOpenAnim(int chest, std::vector<Triple> gains)
    : UIer("CCSlgAwardBoxOpenAnim", Game->taskCom), chest_(chest), gains_(std::move(gains)) {
  constexpr double kFirst = 0.2;
  constexpr float kLarge = 1.5F;
  setViewType(ViewType::modal);
  loadFullCsb("ui/slg/slgAward/CCSlgAwardBoxOpenAnim.csb");
  bindWidgetList(*root_, {{"panMain", {this, [this] { next(); }}}});
  Widget& item = get<Widget>(*root_, "panMain/item");
  // Taken before anything moves the item. showGain reckons from this point and not from where the
  // item last stopped, so the shifts do not add up from tap to tap.
  place_ = item.getPosition();
  item.setOpacity(0);
  get<Widget>(*root_, "panMain/txtClose").setVisible(false);
  writeLeft("slg_award_box_tips9");
  casket_ = addCasket(get<Widget>(*root_, "panMain/panSpine"));
  if (casket_) {
    casket_->setScale(kLarge);
    casket_->changeAnimation(chestAnimation(chest_, "go"));
  }
  acceptTapsAfter(kFirst);
}

// Locks at once and unlocks by a delayed call, so hasty taps are dropped, not queued.
void CCSlgAwardBoxOpenAnim::acceptTapsAfter(double seconds) {
  acceptsTaps_ = false;
  doSthDelay({this, [this] { acceptsTaps_ = true; }}, seconds);
}

// The difference is unsigned, but shown_ cannot pass the size, since next closes the window when
// the two are equal.
void CCSlgAwardBoxOpenAnim::writeLeft(const char* key) {
  get<engine::Text>(*root_, "panMain/txtLeft")
      .setRichText(stringCfgCom.contentfmt(key, std::to_string(gains_.size() - shown_)));
}

// With three gains, taps one to three leave 2, 1 and 0 to come; the third also shows the closing
// hint, and the fourth closes the window. The counter rises before isLast is tested, so the test
// already includes the gain just shown.
void CCSlgAwardBoxOpenAnim::next() {
  constexpr double kEntrance = 0.7;
  constexpr double kLast = 0.8;
  if (!acceptsTaps_) return;
  if (shown_ == gains_.size()) return destroy();
  showGain(gains_[shown_++]);
  const bool isLast = shown_ == gains_.size();
  writeLeft(isLast ? "slg_award_box_tips10" : "slg_award_box_tips9");
  get<Widget>(*root_, "panMain/txtClose").setVisible(isLast);
  acceptTapsAfter(isLast ? kLast : kEntrance);
}

/// It rises out of the chest.
void CCSlgAwardBoxOpenAnim::showGain(const Triple& gain) {
  // The item starts 160 below its place and ends 160 above it, a way of 320 in 0.3 seconds, and
  // reaches full size after 0.2.
  constexpr Vec2 kWay{0, 160};
  constexpr float kSmall = 0.3F;
  common_util::playSoundByConfig("all_use_item");
  Widget& item = addToolAttr(get<Widget>(*root_, "panMain/item"), gain, ItemTap::nothing);
  // The same item serves for each gain, so a motion left over from the last one must not pull
  // against the new one.
  item.stopAllActions();
  item.setPosition(place_ - kWay);
  item.setScale(kSmall);
  item.setOpacity(0);
  item.runAction(action::together(
      {action::fadeIn(0.3), action::moveTo(0.3, place_ + kWay), action::scaleTo(0.2, 1.0F)}));
  if (casket_) casket_->playSeq({chestAnimation(chest_, "op2"), chestAnimation(chest_, "opstand")}, {}, true);
}

}  // namespace

static const ScreenEntry ccSlgAwardBoxOpenAnimEntry(
    "ui.slg.slgAward.CCSlgAwardBoxOpenAnim", "CCSlgAwardBoxOpenAnim", [] {
      Game->taskCom->openSlgAwardBoxOpenAnim(1003, {{1, 1, 79000}, {1, 6, 400}, {7, 10996, 1}});
    });

// An empty list opens nothing; otherwise the first tap would find no gain to show and simply close
// the window.
void TaskCom::openSlgAwardBoxOpenAnim(int tid, const std::vector<Triple>& gains) {
  if (!gains.empty()) std::make_shared<CCSlgAwardBoxOpenAnim>(tid, gains)->addToScene();
}
